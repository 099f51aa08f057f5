// What a tap on a card of the inventory opens.
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/use_member_discounts.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/progression.h"
#include "data/customs/timed_gear.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_kinds.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/fragment_popups.h"
#include "garage/customs/custom_cards.h"
#include "garage/inventory/loadout/equip_popups.h"
#include "garage/inventory/use/consumption_window.h"
#include "garage/inventory/use/exchange_token_popup.h"
#include "garage/inventory/window/inventory_window.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace {

using HeldType = HandlerResponses::ConsumableType;

// The popup gets its contents before the screen manager receives it, so it is never appended half
// set up.
template <class Popup>
void OpenPopup(auto setUp) {
  const Ref<Popup> popup = ui::Get<Popup>();
  setUp(*popup);
  App::ScreenManager()->AppendWindow(popup);
}

// Gear goes on the troop's first tank, so it must fit that one.
void OpenGear(const HeldItem& item) {
  // This must come before the tank is read. In the other order the tier check would judge
  // whichever tank had been equipped until now.
  App::UseFirstTank();
  const auto& tank = App::UserProfile().EquippedTank();
  const int tier = item.entry.requiredTier;
  // A required tier of 0 fits any tank, and without an equipped tank there is nothing to compare.
  // With a required tier of 5, a tank of tier 7 leads to the popup about the wrong tier, and one
  // of tier 5 to the popup that uses the item.
  if (tier != 0 && tank && tank->Tier() != tier)
    OpenPopup<WrongTierCustomItemPopup>([&](auto& popup) { popup.Setup(item.entry); });
  else
    OpenPopup<ConsumeCustomItemPopup>([&](auto& popup) { popup.Setup(item); });
}

}  // namespace

// The item's data is tried first, as a power-up card and then as ammo, and only then does its type
// decide. Both of those branches return even when the player may not use the item yet, so such a
// tap opens no popup instead of falling through to the general one at the end.
void InventoryWindow::HandleButtonClicked(const HeldItem& item) {
  Analytics::InventoryItemClicked(item.entry.itemId);
  UpdateNotification();
  if (const auto card = item.data.As<PowerUpCardData>()) {
    if (App::UserProfile().MaxTankTier() >= card->Tier())
      OpenPopup<EquipPowerUpPopup>([&](auto& popup) { popup.Init(card); });
    return;
  }
  if (const auto ammo = item.data.As<AmmoData>()) {
    if (App::UserProfile().AmmoUnlocked(ammo))
      OpenPopup<EquipAmmoItemPopup>([&](auto& popup) { popup.Init(ammo); });
    return;
  }
  switch (item.type) {
    case HeldType::None:
      return;
    case HeldType::Pattern:
    case HeldType::Decal:
    case HeldType::Drone:
    case HeldType::TankTrail:
      return OpenGear(item);
    case HeldType::CashCoupon:
      // A coupon that the catalogue does not know opens nothing, because the popup is built from
      // the catalogue's entry.
      if (const auto coupon = App::IapDiscountCashCoupons().Get(item.entry.itemId))
        OpenPopup<UseMemberDiscounts>(
            [&](auto& popup) { popup.SetupCashCoupon(*coupon->CreateItem(), item.entry); });
      return;
    case HeldType::Token:
      if (const auto token = item.data.As<TankTokenData>())
        return OpenPopup<ExchangeTokenPopup>([&](auto& popup) { popup.Setup(token); });
      break;
    // Only a fragment whose commander is already at full level is offered for conversion. Any
    // other one leaves the switch and gets the general popup, as does a token without token data.
    case HeldType::CommanderFragment:
      if (const auto fragment = item.data.As<CommanderFragmentData>();
          App::Get<CommanderController>().IsFullLevelByFragment(fragment))
        return OpenPopup<ConvertCommanderFragmentPopup>(
            [&](auto& popup) { popup.Setup(fragment); });
      break;
    default:
      break;
  }
  OpenPopup<ConsumeEnergyItemPopup>([&](auto& popup) { popup.Setup(item); });
}

void InventoryWindow::OpenStoreAtChests() { OpenStore(PackCategory::ChestPack); }
void InventoryWindow::OpenStoreAtAmmo() { OpenStore(PackCategory::Ammo); }

void InventoryWindow::OpenStore(PackCategory category) {
  // Both buttons are disabled, not just the tapped one, so that a second tap cannot choose another
  // tab while the store opens.
  _goStoreChests->SetInteractable(false);
  _goStoreAmmo->SetInteractable(false);
  ui::Get<StoreWindow>()->GotoTab(category);
  App::ScreenManager()->ShowScreen(Screens::Store);
}
