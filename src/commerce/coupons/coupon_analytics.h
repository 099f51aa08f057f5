#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"

class PackItem;

namespace App {

// Reports each kind of cash coupon whose count has changed since the last call.
void CashCouponAnalytics();
// The first cash coupon that turns some pack into this one, or none.
Def<PackCouponData> GetCashCouponData(const PackItem& pack);

}  // namespace App
