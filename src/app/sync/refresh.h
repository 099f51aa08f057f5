// What the features fetch anew after every connect. A manager names its function in its own .cpp:
//   REFRESH_AFTER_SYNC(FreeItem, App::RefreshFreeItem);
#pragma once

#define REFRESH_AFTER_SYNC(order, function) APP_DECLARE_REFRESH(order, function, __COUNTER__)

#define APP_DECLARE_REFRESH(order, function, number) APP_DECLARE_REFRESH_AS(order, function, number)
#define APP_DECLARE_REFRESH_AS(order, function, number) \
  [[maybe_unused]] static const bool kRefresh##number = \
      ::App::DeclareRefresh(::App::RefreshOrder::order, #function, function)

namespace App {

// The order in which the server is asked. This list does not grow: a new refresh takes `Last`, and
// those run in the order of their names.
enum class RefreshOrder {
  Championship,
  RechargeRebateOffers,
  RemoteOffers,
  Recharge,
  DiscountsRemoteOffers,
  UserOffers,
  TowerOfFortune,
  FreeItem,
  WarAidOffers,
  CashCoupons,
  Gashapon,
  Commanders,
  IntegralShop,
  Clan,
  Last,
};

// Called by the macro below.
bool DeclareRefresh(RefreshOrder order, const char* name, void (*refresh)());

// Whether a connect is under way that will raise `ServerSyncDone`. What is fetched after every
// connect need not be fetched before that.
bool AwaitsServerSync();

// From now on the refreshes run after every connect. A second call adds nothing.
void RefreshAfterEverySync();

}  // namespace App
