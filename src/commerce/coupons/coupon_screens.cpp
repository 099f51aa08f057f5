#include "commerce/coupons/coupon_screens.h"

#include "engine/base/pending.h"

GameScreen::Window* App::CouponsListWindow() {
  Pending("the coupon windows");
  return nullptr;
}

void App::ShowVipCouponsInInventory() { Pending("the inventory"); }
