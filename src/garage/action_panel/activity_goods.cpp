// Names the activity that gives an item away, for items that the store does not sell.
#include "app/session.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_manager.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/action_panel/offer_choice.h"
#include "garage/customs/customs_sources.h"
#include "garage/destinations.h"
#include "garage/inventory/inventory_entries.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/quick_equip/quick_equip_tank_popup.h"
#include "profile/local_profile.h"

namespace {

// The text key of the activity's name, which is inserted into "Get it in {0}".
const char* NameOf(ActityCustomsType type) {
  using enum ActityCustomsType;
  // The switch has no default, so a compiler can warn about an enumerator without a case. The
  // empty string below is for a value outside the listed cases.
  switch (type) {
    case Passport:
      return "upgrades.from.pass";
    case BuyThreeFreeOne:
    case BuyThreeFreeOneTank:
      return "upgrades.from.bundles";
    case HolidayGiftBag:
      return "upgrades.from.holiday";
    case Recharge:
      return "upgrades.from.recharge";
    case Gashapon:
      return "upgrades.from.prizeDraw";
    case BountyWar:
      return "upgrades.from.bountyWar";
    case SpringOffer:
      return "upgrades.from.offers";
    case IntegralWarStore:
      return "upgrades.from.pointsStore";
    case ClanMission:
      return "upgrades.from.clanMissions";
    case ClanStore:
      return "upgrades.from.clanStore";
    case Null:
      return "upgrades.from.events";
  }
  return "";
}

// Gives a default id for a null item and for one that isn't `IUniquelyIdentified`, since the cast
// yields null for both.
UniqueId DefinitionOf(const std::shared_ptr<IBuyable>& item) {
  const auto* identified = dynamic_cast<const IUniquelyIdentified*>(item.get());
  return identified ? identified->UniqueId() : UniqueId();
}

// The activity's name. For an item of the running bounty war, it includes the place that wins the
// item.
std::string SourceText(ActityCustomsType type, UniqueId item) {
  // The championship is asked for only if the type is the bounty war, so any other type keeps a
  // null war.
  const auto war = type == ActityCustomsType::BountyWar
                       ? App::ChampionshipManager().BountyWarChampionship()
                       : nullptr;
  // Only a positive place gets the text with a number: 3 is inserted into the place text, while 0,
  // or the -1 that stands for no war, falls back to the plain name.
  const int place = war ? war->GetPostionByCustomId(item) : -1;
  return place > 0 ? LocalizationKey("upgrades.from.bountyWarPlace").GetLocalized(place)
                   : LocalizationKey(NameOf(type)).GetLocalized();
}

}  // namespace

// The clan card must be tested first. `SetupClanCardAttribute` leaves `_tankUnlockingInfo` null,
// so the cast below would report `Null` for a card.
ActityCustomsType BuyButtonWindow::GetActivityCustomsType() const {
  if (_currentVending == BuyRegionVeding::ClanCard) return ActityCustomsType::ClanStore;
  const auto* gear = dynamic_cast<const TimedGearItem*>(_tankUnlockingInfo.get());
  return gear ? SourceOf(KindOf(*gear), gear->UniqueId()) : ActityCustomsType::Null;
}

// An unused piece that the player already holds comes before any activity. `ActityCustomsGoto`
// tests in a matching order, so that the text names the place the button leads to.
void BuyButtonWindow::SetActivityCustomsTipButtonText() {
  if (HoldsUnused(_tankUnlockingInfo.get())) {
    const bool isInInventory = TabWithUnused(_tankUnlockingInfo.get()).has_value();
    _activityCutomsText->SetText(
        LocalizationKey(isInInventory ? "upgrades.inInventory" : "upgrades.inTroopSetup")
            .GetLocalized());
    // Returning here keeps the rule at the end, which may disable the button, from applying to a
    // piece the player holds.
    return _activityButton->SetInteractable(true);
  }
  const ActityCustomsType type = GetActivityCustomsType();
  _activityCutomsText->SetText(
      LocalizationKey("upgrades.getIn")
          .GetLocalized(SourceText(type, DefinitionOf(_tankUnlockingInfo))));
  // The button leads nowhere for a holiday gift bag, or if no running activity gives the item away.
  _activityButton->SetInteractable(type != ActityCustomsType::Null &&
                                   type != ActityCustomsType::HolidayGiftBag);
}

void BuyButtonWindow::ActityCustomsGoto() {
  // The places are looked up again at the tap instead of being remembered from when the text was
  // set.
  if (const auto tab = TabWithUnused(_tankUnlockingInfo.get()))
    return App::ShowInventoryScreen(*tab);
  // An unused piece without an inventory tab is reached through the equipped tank's popup, which
  // has to be shown before its trail tab is selected.
  if (HoldsUnused(_tankUnlockingInfo.get())) {
    QuickEquip::ShowTankPopup(App::UserProfile().EquippedTankIndex(), QuickEquip::Tab::Decorate);
    return ui::Get<QuickEquipTankPopup>()->SelectDecorateTab(CustomsKind::Trail);
  }
  // A card's id comes from `_clanCard`, because `DefinitionOf` would only give the default id for
  // the null item beside it.
  Destinations::ShowActivity(GetActivityCustomsType(),
                             _clanCard ? _clanCard->UniqueId() : DefinitionOf(_tankUnlockingInfo));
}
