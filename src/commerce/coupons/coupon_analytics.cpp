#include "commerce/coupons/coupon_analytics.h"

#include "app/sync/refresh.h"
#include "engine/base/pending.h"

REFRESH_AFTER_SYNC(CashCoupons, App::CashCouponAnalytics);

void App::CashCouponAnalytics() { Pending("the coupon windows"); }
