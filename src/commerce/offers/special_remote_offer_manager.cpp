/*
 * Links three refreshes that follow a sync to the manager of timed offers, through free functions
 * in `App` that fetch the manager and call one method each. The manager's queries answer that no
 * offer runs: null pointers, empty lists, false or empty values. Callers therefore have to test a
 * result before they use it. The refresh methods return nothing and leave the offer lists as they
 * are.
 */
#include "commerce/offers/special_remote_offer_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"
#include "metagame/records/user/user_state.h"

LIVES_WITH_APPLICATION(SpecialRemoteOfferManager);
// The names do not match one to one on the way to the manager: `RefreshRecharge` ends in
// `BuyRefreshRecharge`, and `RefreshDiscountsRemoteOffers` ends in the general `RefreshOffers`.
REFRESH_AFTER_SYNC(RechargeRebateOffers, App::RefreshRechargeRebateOffers);
REFRESH_AFTER_SYNC(Recharge, App::RefreshRecharge);
REFRESH_AFTER_SYNC(DiscountsRemoteOffers, App::RefreshDiscountsRemoteOffers);

void SpecialRemoteOfferManager::RefreshOffers() { Pending("the special offers"); }
void SpecialRemoteOfferManager::BuyRefreshRecharge() { Pending("the special offers"); }
void SpecialRemoteOfferManager::RefreshRechargeRebateOffers() { Pending("the special offers"); }

std::vector<SpecialRemoteOfferManager::OfferPtr> SpecialRemoteOfferManager::ActiveDiscountOffers()
    const {
  Pending("the special offers");
  return {};
}

// `TryGetValue` forwards here, so both give the same answer for a type, and a null pointer is a
// normal result for either.
SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::GetOfferBuyType(
    OfferType type) const {
  Pending("the special offers");
  return {};
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::ActiveVIPOffer() const {
  Pending("the special offers");
  return {};
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::ActiveRegressionActivities() const {
  Pending("the special offers");
  return {};
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::ActiveRecharge() const {
  Pending("the special offers");
  return {};
}

SpecialRemoteOfferManager::OfferPtr SpecialRemoteOfferManager::ActiveTank() const {
  Pending("the special offers");
  return {};
}

bool SpecialRemoteOfferManager::Any(const std::vector<OfferType>& types) const {
  Pending("the special offers");
  return false;
}

bool SpecialRemoteOfferManager::HasTierSpecialRemoteOffer(OfferType type, int tier) const {
  Pending("the special offers");
  return false;
}

// Static, so it can judge an offer without the manager.
bool SpecialRemoteOfferManager::Condition(const Offer* offer, int tier) {
  Pending("the special offers");
  return false;
}

// Null means that the full price applies, so callers test the pointer before they read a discount
// from it.
std::shared_ptr<const IDiscount> SpecialRemoteOfferManager::For(const IBuyable& buyable) const {
  Pending("the special offers");
  return nullptr;
}

std::shared_ptr<const IDiscount> SpecialRemoteOfferManager::Matches(const IBuyable& buyable,
                                                                    bool claim) const {
  Pending("the special offers");
  return nullptr;
}

// The pointer is not the caller's to delete, and null is a normal answer.
const User::AccRechargeActivity* SpecialRemoteOfferManager::GetRechargeActivity() {
  Pending("the special offers");
  return nullptr;
}

// The empty time span goes with the null from `GetRechargeActivity`: no event, no time left.
TimeSpan SpecialRemoteOfferManager::GetRechargeRemainingTime() const {
  Pending("the special offers");
  return {};
}

bool SpecialRemoteOfferManager::HasRewardUpgrageToken(const TokenItem& token) {
  Pending("the special offers");
  return false;
}

void SpecialRemoteOfferManager::TryRefreshOffers() { Pending("the special offers"); }

void SpecialRemoteOfferManager::TryRefreshUpgradeDiscountOffers() { Pending("the special offers"); }

void SpecialRemoteOfferManager::TryRefreshVIPPackOffers() { Pending("the special offers"); }

void SpecialRemoteOfferManager::TryRegressionActivities() { Pending("the special offers"); }

void SpecialRemoteOfferManager::TryRefreshRechargeOffers() { Pending("the special offers"); }

void SpecialRemoteOfferManager::Remove(const std::vector<UniqueId>& ids) {
  Pending("the special offers");
}

// Within `App`, the name `SpecialRemoteOfferManager` finds the accessor function before the class.
// The call below therefore reaches the shared manager and does not build a temporary one.
void App::RefreshRechargeRebateOffers() {
  Log::Info("Refreshing RefreshRechargeRebateActivity metadata");
  SpecialRemoteOfferManager().RefreshRechargeRebateOffers();
}

void App::RefreshRecharge() {
  Log::Info("Refreshing discounts remote offers");
  SpecialRemoteOfferManager().BuyRefreshRecharge();
}

void App::RefreshDiscountsRemoteOffers() {
  Log::Info("Refreshing discounts remote offers");
  SpecialRemoteOfferManager().RefreshOffers();
}

// An empty optional, not a record of zeros, stands for no running event, so test it before reading
// the sum or the targets.
std::optional<HandlerResponses::UserAccRechargeData> SpecialRemoteOfferManager::RechargeData()
    const {
  Pending("the special offers");
  return {};
}

void SpecialRemoteOfferManager::RefreshUpgradeDiscountOffers() { Pending("the special offers"); }

void SpecialRemoteOfferManager::RefreshVIPPackOffers() { Pending("the special offers"); }

void SpecialRemoteOfferManager::RefreshRegressionActivities() { Pending("the special offers"); }

void SpecialRemoteOfferManager::RefreshRechargeOffers() { Pending("the special offers"); }
