/*
 * Works out what a tank can do now: the base attributes from its parts, times one change gathered
 * from customs, skills, power-ups, drones, trail, commander and clan cards. `SetTank` loads the
 * base values and then caches the product, and a change in one of the attribute modifiers caches
 * it again. That step merely reads the clan card changes, so they must be filled in before it.
 * Energy is limited to the maximum that results.
 */
#include "battle/powerups/skill_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_modifier.h"

namespace {

// What a clan card of this type adds to the tank in this slot. Only the first such card counts.
TankAttributesChange ClanCardChange(const TankNetwork::BattleProfile& owner, int slot,
                                    std::string_view kind) {
  for (const auto& entry : owner.ClanCardsBattleProfile()) {
    if (entry.Slot != slot || entry.CardTypeStr != kind) continue;
    const Def<SocialCardItemData> card = TankController::FindClanCard(entry.CardId);
    // An unknown card ends the search too: the slot gets no change, even if a later entry of this
    // type would fit.
    if (!card) break;
    // Buyers above the card's limit don't count: with a limit of 50, 80 buyers give the attribute
    // of 50.
    return card->CreateItem(slot, std::min(entry.Buyer, card->BuyerLimit()))->CurrentAttribute;
  }
  return TankAttributesChange::One;
}

}  // namespace

Def<SocialCardItemData> TankController::FindClanCard(UniqueId id) {
  const Def<ClanData>& clan = Catalogue::Current().clan;
  if (!clan || id.IsEmpty()) return nullptr;
  for (const Def<SocialCardItemData>& card : clan->Store().cards) {
    if (IdOf(card) == id) return card;
  }
  return nullptr;
}

void TankController::SetTank(std::shared_ptr<TankItem> tank) {
  _tank = std::move(tank);
  _baseAttributes = _tank->UpgradedAttributes();
  _weaponAttributes = _tank->UpgradedAccessoryWeaponAttributes();
  _mass = _tank->Mass();
  _subWeaponUnlocked = _tank->AccessoryWeaponUnlock();
  // Comes before caching, because the calculator asks the tank for its commander attribute.
  InitTankCommanderModifier();
  CacheAttributes();
  ResetSecondEnergy();
}

void TankController::ChangeEquippedTankByIndex(int index) {
  // `AddSkill` passes over skills that the tank still has, so the old ones are disposed before the
  // new tank's are added.
  ClearSkill(SkillClassify::Tech);
  SetTank(_profile->Profile().ChangeEquippedTankByIndex(index));
  SetAssetId(_tank->TemplateAssetId().ToByteArray());  // For later joiners.
  AddSkill(GetAllSkillDatas());
  InitCommander();  // Also for its cards.
}

ChangeCalculator<TankAttributesChange> TankController::AttributeChangeCalculator() const {
  ChangeCalculator<TankAttributesChange> calculator;
  if (!_tank) return calculator;
  calculator.Multiplicative(_tank->CustomsAttributesChange());
  calculator.Multiplicative(SkillAttributeModifiers.Current());
  calculator.Multiplicative(PowerUpAttributeModifiers.Current());
  calculator.Additive(PowerUpDropAttributeModifiers.Current());
  calculator.Additive(_tank->DronesAttributesChange());
  calculator.Additive(_tank->TrailAttributesChange());
  calculator.Additive(_tank->CommanderAttribute());
  calculator.Additive(DroneSkillAttributeModifiers.Current());
  if (_profile && !IsBountyWar()) {
    const size_t slot = _profile->Profile().EquippedTankIndex();
    // The conversion to size_t makes a negative index huge, so this test turns it away as well.
    if (slot < ClanCardAttributes.size()) calculator.Additive(ClanCardAttributes[slot]);
  }
  return calculator;
}

// The present energy stays as it is, even if the maximum changes. The next call of `SetEnergy`
// limits it.
void TankController::CacheAttributes() {
  // Starts from the base values each time, so repeated calls don't pile up.
  _currentAttributes = _baseAttributes * AttributeChangeCalculator().Calculate();
}

// Needs a profile. The result takes effect at the next `CacheAttributes`.
void TankController::InitClanCardAttributes() {
  for (int slot = 0; slot < std::ssize(ClanCardAttributes); ++slot) {
    ClanCardAttributes[slot] =
        TankAttributesChange::One.Addition(ClanCardChange(*_profile, slot, "flag"))
            .Addition(ClanCardChange(*_profile, slot, "decorate"));
  }
}

void TankController::InitTankCommanderModifier() {
  if (!_profile) return;
  const auto& commanders = _profile->Profile().CommanderModifier();
  _tank->SetCommanderModifier(commanders);
  commanders->SetUpAttributesChange(_profile->CurTankEquipCommander());
}

void TankController::InitCommander() {
  const User::ICommanderModifier& commanders = *_profile->Profile().CommanderModifier();
  PowerUpTimeModifier.Put(commanders.Id(), commanders.CardUseTime());
  PowerUpCdModifier.Put(commanders.Id(), commanders.CardCd());
}

void TankController::SetEnergy(int energy) {
  _energy = Clamp(energy, 0, MaxEnergy());
  // Raised even if the limits leave the energy as it was.
  EnergyChanged.Raise(*this);
}

float TankController::EnergyRatio() const {
  // Without the casts, 150 of 200 would give 0 instead of 0.75.
  return static_cast<float>(_energy) / static_cast<float>(MaxEnergy());
}

void TankController::FullRecover() {
  SetEnergy(MaxEnergy());
  ClearAssists();
}

void TankController::ResetSecondEnergy() {
  SecondEnergy = SecondMaxEnergy = 0;
  SetIsEnableUseCard(false);
}
