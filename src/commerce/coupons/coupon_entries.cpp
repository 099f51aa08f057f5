/*
 * Builds the expiry popup for a cash coupon, after looking up its item id among the catalogue's
 * cash coupons; an id that is not there gives no popup.
 */
#include "commerce/coupons/coupon_entries.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "data/packs/coupon_data.h"
#include "garage/inventory/expired/expired_popups.h"
#include "metagame/records/user/inventory_item.h"
#include "ui/build.h"
#include "ui/screen_manager.h"

GameScreen::Window* App::NewItemExpirePopup(const HandlerResponses::UserInventoryItem& coupon) {
  const Def<PackCouponData> data = IapDiscountCashCoupons().Get(coupon.itemId);
  if (!data) return nullptr;
  auto& popup = ui::Build<ItemExpirePopup>(&ScreenManager()->Object());
  popup.Setup(data, coupon);
  return &popup;
}
