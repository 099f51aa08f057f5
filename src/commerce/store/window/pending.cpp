/*
 * Holds placeholder bodies for the store window, its list items and several VIP and subscription
 * windows. Each body passes the same text to Pending and uses none of its arguments. Those with a
 * result then return an empty value, so callers can be built and linked against the real
 * signatures.
 */
#include "engine/base/pending.h"

#include "commerce/store/cards/chest_store_list_item.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/packs/new_currency_popup.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/powerups/powerup_rarity_label.h"
#include "commerce/store/window/store_window.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "commerce/vip/vip_level_info_window.h"
#include "commerce/vip/vip_notices.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

// Registration does not depend on a body below: VipExpireWindow, VipLevelUpWindow and
// VipPointAnimPopup are registered here without any method of theirs being defined.
REGISTER_COMPONENT(StoreWindow);
REGISTER_COMPONENT(StoreListItem);
REGISTER_COMPONENT(ChestStoreListItem);
REGISTER_COMPONENT(NewCurrencyPopup);
REGISTER_COMPONENT(PowerupRarityLabel);
REGISTER_COMPONENT(VipLevelInfoWindow);
REGISTER_COMPONENT(VipExpireWindow);
REGISTER_COMPONENT(VipLevelUpWindow);
REGISTER_COMPONENT(VipRewardExpireWindow);
REGISTER_COMPONENT(VipPointAnimPopup);
REGISTER_COMPONENT(SubscriptionOfferPopUp);

void StoreWindow::GotoTab(PackCategory) { Pending("the store window"); }
void StoreWindow::ShowHard() { Pending("the store window"); }
void StoreWindow::ShowAmmo(const AmmoData&) { Pending("the store window"); }
void StoreWindow::ShowOffer(UniqueId) { Pending("the store window"); }
// ShowExchange calls this to choose its first pack; the call has no effect on the window beyond
// Pending.
void StoreWindow::ShowChest(UniqueId) { Pending("the store window"); }
void StoreWindow::RefreshPacks() { Pending("the store window"); }
void StoreWindow::ReloadDate() { Pending("the store window"); }
void StoreWindow::RefreshFreeTag() { Pending("the store window"); }
bool StoreWindow::IsNew() {
  Pending("the store window");
  // The empty braces give false, so a caller reads this as nothing new. The other yes-or-no
  // questions here answer the same way.
  return {};
}
bool StoreWindow::HasDailyDealAlert() {
  Pending("the store window");
  return {};
}
bool StoreWindow::HasUnseenChestPack() {
  Pending("the store window");
  return {};
}
std::vector<Def<PackItemData>> StoreWindow::NewTipPackItems() {
  Pending("the store window");
  // An empty list, which callers can loop over without a special case.
  return {};
}
void StoreListItem::Setup(std::shared_ptr<PackItem>, const LocalizationKey&) {
  Pending("the store window");
}
// Places no order and takes no payment, so no order event follows from a call.
void StoreListItem::Buy() { Pending("the store window"); }
void StoreListItem::ConfirmFree() { Pending("the store window"); }
void ChestStoreListItem::BuyChests(std::shared_ptr<PackItem>, int) { Pending("the store window"); }
void NewCurrencyPopup::Setup(std::shared_ptr<PackItem>) { Pending("the store window"); }
void PowerupRarityLabel::SetUp(const PowerUpCardData&) { Pending("the store window"); }
void VipLevelInfoWindow::VipPointUp() { Pending("the store window"); }
bool VipLevelInfoWindow::HasDiscount() {
  Pending("the store window");
  // False here means that no discount is announced, whatever the player's VIP level.
  return {};
}
bool VipLevelInfoWindow::OnReceive() {
  Pending("the store window");
  return {};
}
void VipLevelInfoWindow::DailyboxOpen() { Pending("the store window"); }
void VipLevelInfoWindow::ShowCurrentVipLevel(Def<VipLevelData>, Def<VipLevelData>) {
  Pending("the store window");
}
bool VipRewardExpireWindow::FiltrateCoupon() {
  Pending("the store window");
  return {};
}
void SubscriptionOfferPopUp::Init(PopUpType, std::string, Def<PlayerLevelData>) {
  Pending("the store window");
}
