/*
 * Reports a gain in items to analytics and turns certain tokens into new-item marks on the profile
 * host. `Inventory::Add` calls `ReportAddedItem` once the new amount is stored, passing the amount
 * held before. The item is then tested against each reported kind, and its definition against the
 * tokens that have a mark.
 */
#include "profile/inventory/item_reports.h"

#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/progression.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_kinds.h"
#include "profile/profile_host.h"

namespace User {
namespace {

// The cast both selects the kind and gives access to its `TitleCn`. An item of another kind sends
// nothing.
template <class Kind>
void ReportIfOfKind(const InventoryItem& item, int before, int amount) {
  if (const auto* kind = dynamic_cast<const Kind*>(&item))
    ReportObtained(item.UniqueId(), kind->TitleCn(), before, amount);
}

// An empty result means that this fragment type has no mark, and the caller then skips the
// marking.
std::optional<NewItemMark> FragmentMark(FragmentType type) {
  switch (type) {
    case FragmentType::CommanderSoyalaFragment:
      return NewItemMark::CommanderSoyalaFragment;
    case FragmentType::CommanderAaronFragment:
      return NewItemMark::CommanderAaronFragment;
    case FragmentType::CommanderAleahFragment:
      return NewItemMark::CommanderAleahFragment;
    case FragmentType::CommanderCommonFragment:
      return NewItemMark::CommanderCommonFragment;
    default:
      return std::nullopt;
  }
}

std::optional<NewItemMark> TokenMark(const Def<IdentifiedDefinition>& token) {
  // The type alone is not enough here: integral tokens with another id get no mark.
  if (token.As<IntegralTokenData>() && token->UniqueId() == IntegralTokenData::kWarPoints)
    return NewItemMark::IntegralStoreCurrency;
  // A fragment is settled here even when it has no mark; the medal test below is not reached.
  if (const auto fragment = token.As<CommanderFragmentData>())
    return FragmentMark(fragment->RoleFragmentType());
  if (token.As<CommanderMedalData>()) return NewItemMark::CommanderMedal;
  return std::nullopt;
}

std::optional<NewItemMark> UpgradeToolMark(const Def<IdentifiedDefinition>& token) {
  if (token.As<::PartUpgradeDiscountCard>()) return NewItemMark::PartUpgradeItem;
  if (token.As<::PartFinishUpgradeCard>()) return NewItemMark::PartUpgradeFinsihItem;
  if (token.As<::PartReduceWaitTimeCard>()) return NewItemMark::PartReduceWaitTime3h;
  return std::nullopt;
}

}  // namespace

void ReportObtained(UniqueId definitionId, std::string_view titleCn, int before, int amount) {
  // The total is widened before adding, so it cannot overflow: 3 held and 2 gained sends 2, 3 and
  // 5.
  Analytics::SendItemChangeThinkingLogEvent(definitionId.ToString(), titleCn, "obtain", amount,
                                            before, int64_t{before} + amount, "", "unKnow");
}

void ReportAddedItem(const InventoryItem& item, int before, int amount) {
  Log::Debug("<color=#00ff00>InventoryAdd----itemType:{}</color>", TypeName(typeid(item)));
  ReportIfOfKind<DroneItem>(item, before, amount);
  ReportIfOfKind<TankItem>(item, before, amount);
  ReportIfOfKind<AmmoItem>(item, before, amount);
  ReportIfOfKind<PowerUpCardItem>(item, before, amount);

  if (const auto mark = TokenMark(item.Definition()))
    ProfileHost::Current().MarkNewItem(*mark, amount, item.UniqueId());
  // Upgrade tools are marked like the tokens above, but also send an analytics event of their own.
  if (const auto mark = UpgradeToolMark(item.Definition())) {
    ProfileHost::Current().MarkNewItem(*mark, amount, item.UniqueId());
    Analytics::GetPartItemThinkingLogEvent(item.UniqueId(), amount);
  }
}

}  // namespace User
