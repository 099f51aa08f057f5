// Each has a feature's manager fetch its data anew, and reports nothing.
#pragma once

namespace App {

// From now on they run after every connect. A second call adds nothing.
void RefreshAfterEverySync();

void RefreshRemoteOffers();
void RefreshTankOffers();
void RefreshRecharge();
void RefreshDiscountsRemoteOffers();
void RefreshRechargeRebateOffers();
void RefreshUserOffers();
void RefreshUserWarAidOffers();
void RefreshFreeItem();
void RefreshChampionship();
inline void RefreshChampionshipTemp() { RefreshChampionship(); }
void RefreshGashaponMetadata();
void RefreshIntegralMetadata();
void RefreshCommanderMetadata();
void RefreshClanData();
// These two have nothing to fetch.
void RefreshUserMilitaryRankOffers();
void RefreshTowerOfFortuneMetadata();

// Reports each kind of cash coupon whose count has changed since the last call.
void CashCouponAnalytics();

}  // namespace App
