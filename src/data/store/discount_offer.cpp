/*
 * Decides by the server's clock which offer applies, and finds the discount in it for a buyable.
 * DiscountCollection searches its offers anew for each question, and keeps _active only so that
 * Update can notice a change. Update has to run regularly, since it drops ended offers and raises
 * Changed when another offer becomes the active one.
 */
#include "data/store/discount_offer.h"

#include "core/server_clock.h"

bool DiscountOffer::Active() const {
  const DateTime now = ServerClock::Now();
  return StartDate <= now && now <= EndDate;
}

bool DiscountOffer::Expired() const { return ServerClock::Now() >= EndDate; }

TimeSpan DiscountOffer::RemainingTime() const { return EndDate - ServerClock::Now(); }

const DiscountOffer::Alert* DiscountOffer::Interstitial() const {
  const auto found = std::ranges::find_if(
      Alerts, [](const Alert& alert) { return alert.interstitial.has_value(); });
  return found == Alerts.end() ? nullptr : &*found;
}

std::shared_ptr<const IDiscount> DiscountOffer::For(const IBuyable& buyable) const {
  const auto found = std::ranges::find_if(
      Discounts, [&](const auto& discount) { return discount->Matches(buyable); });
  return found == Discounts.end() ? nullptr : *found;
}

std::shared_ptr<const DiscountOffer> DiscountCollection::ActiveOffer() const {
  const auto found = std::ranges::find_if(_offers, &DiscountOffer::Active);
  return found == _offers.end() ? nullptr : *found;
}

std::vector<std::shared_ptr<const IDiscount>> DiscountCollection::ActiveDiscounts() const {
  if (const auto offer = ActiveOffer()) return offer->Discounts;
  return {};
}

// If nothing in the first active offer matches, the result is null, even when a later active offer
// has a match.
std::shared_ptr<const IDiscount> DiscountCollection::For(const IBuyable& buyable) const {
  const auto offer = ActiveOffer();
  return offer ? offer->For(buyable) : nullptr;
}

void DiscountCollection::AddOffer(DiscountOffer offer) {
  _offers.push_back(std::make_shared<DiscountOffer>(std::move(offer)));
  // Stored without raising Changed, so the next Update does not report an offer that was already
  // running when it was added.
  _active = ActiveOffer();
}

void DiscountCollection::ClearOffers(const std::function<bool(const DiscountOffer&)>& predicate) {
  if (std::erase_if(_offers, [&](const auto& offer) { return predicate(*offer); }) == 0) return;
  // Set before OnChanged, so that Update, which compares right after this, does not raise Changed
  // a second time for the same change.
  _active = ActiveOffer();
  OnChanged();
}

void DiscountCollection::Update() {
  ClearOffers(&DiscountOffer::Expired);
  const auto active = ActiveOffer();
  if (std::exchange(_active, active) != active) OnChanged();
}

std::string DiscountCollection::ToString() const {
  return fmt::format("[DiscountCollection: Offers={}]", _offers.size());
}
