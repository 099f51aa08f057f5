/*
 * Registers the change factories and defines the item getters that need a complete factory class,
 * which the header cannot offer at the point where the items are declared. The getters hold no
 * values: they go through Data() to the factory, so they follow any later change to it.
 */
#include "data/packs/change_factories.h"

#include "core/definitions/definition_class.h"

REGISTER_DEFINITION(ClaimableFactoryInjectableData);
REGISTER_DEFINITION(CurrencyFactoryData);
REGISTER_DEFINITION(EnergyFactoryData);
REGISTER_DEFINITION(FreeEnergyFactoryData);
REGISTER_DEFINITION(NicknameFactoryData);
REGISTER_DEFINITION(PiggyBankFactoryData);
REGISTER_DEFINITION(TechPointsFactoryData);
REGISTER_DEFINITION(VipFactoryData);
REGISTER_DEFINITION(VipPointsFactoryData);

std::string ChangeItem::ToString() const {
  return fmt::format("{} ({})", Name(), TypeName(typeid(*this)));
}

bool EnergyItem::MaxOut() const { return Data()->EnergyChange().MaxOut(); }

int EnergyItem::Energy() const { return Data()->EnergyChange().Energy(); }

TimeSpan FreeEnergyItem::Duration() const { return Data()->FreeEnergyChange().Duration(); }

int TechPointsItem::TechPoints() const { return Data()->TechPointsChange(); }

int VipPointsItem::VipPoints() const { return Data()->VipPointsChange(); }

TimeSpan VipItem::Duration() const { return Data()->VipChange().Duration(); }

std::string CurrencyFactoryData::ToString() const {
  return fmt::format("{} (CurrencyFactoryData) [SoftCurrency={}, HardCurrency={}]", AssetName(),
                     SoftCurrency(), HardCurrency());
}

// Keeps the injected object itself, not a copy of its amounts. If the cast gives null, the
// previous load stays, so `_currencyChange` does not become null here.
void PiggyBankFactoryData::InjectData(const std::shared_ptr<IProfileChange>& change) {
  if (auto currency = std::dynamic_pointer_cast<ICurrencyChange>(change))
    _currencyChange = std::move(currency);
}
