/*
 * Passes the request for the VIP coupons on to `Pending`.
 */
#include "commerce/coupons/coupon_screens.h"

#include "engine/base/pending.h"

void App::ShowVipCouponsInInventory() { Pending("the inventory window"); }
