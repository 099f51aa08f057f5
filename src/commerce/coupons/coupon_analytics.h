#pragma once

namespace App {

// Reports each kind of cash coupon whose count has changed since the last call.
void CashCouponAnalytics();

}  // namespace App
