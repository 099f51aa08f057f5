#include "commerce/coupons/coupon_entries.h"

#include "engine/base/pending.h"

GameScreen::Window* App::NewItemExpirePopup(const HandlerResponses::UserInventoryItem& coupon) {
  Pending("the inventory window");
  return nullptr;
}
