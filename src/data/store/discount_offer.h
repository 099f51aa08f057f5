#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "data/store/discount.h"
#include "engine/world/event.h"

// Discounts that the server grants a player for a time. At the very end it is both active and
// expired.
struct DiscountOffer {
  enum class Type { Custom, Upgrade, Tank, PowerUp, Chest };
  enum class DiscountOpenCondition { All = 1, Pay = 2, Unpay = 3, None = 99 };

  // The players for whom the offer is meant.
  struct Condition {
    int playerLevel = 0;
    DiscountOpenCondition payState = DiscountOpenCondition::All;
    std::vector<int> tankTier;
  };

  struct Alert {
    struct Interstitial {
      LocalizationKey titleKey, descriptionKey;
    };

    Type type = Type::Custom;
    std::shared_ptr<const IDiscount> discount;  // The number that is shown.
    std::optional<Interstitial> interstitial;
  };

  bool Active() const;
  bool Expired() const;
  // Negative after the end.
  TimeSpan RemainingTime() const;
  // The first alert that has one, or null.
  const Alert* Interstitial() const;
  // The first discount that matches, or null.
  std::shared_ptr<const IDiscount> For(const IBuyable& buyable) const;

  ::UniqueId UniqueId;
  DateTime StartDate, EndDate;
  std::vector<std::shared_ptr<const IDiscount>> Discounts;
  std::vector<Alert> Alerts;
  std::optional<Condition> ActiveCondition;
};

// A player's offers. Of several active ones only the first counts.
class DiscountCollection {
 public:
  const std::vector<std::shared_ptr<const DiscountOffer>>& Offers() const { return _offers; }
  std::shared_ptr<const DiscountOffer> ActiveOffer() const;
  std::vector<std::shared_ptr<const IDiscount>> ActiveDiscounts() const;
  std::shared_ptr<const IDiscount> For(const IBuyable& buyable) const;

  void AddOffer(DiscountOffer offer);
  void ClearOffers(const std::function<bool(const DiscountOffer&)>& predicate);
  // Runs in every frame. It takes ended offers away, and tells of one that has started.
  void Update();
  void OnChanged() const { Changed.Raise(); }
  std::string ToString() const;

  // Raised when offers go or start; not when one is added.
  Event<> Changed;

 private:
  std::vector<std::shared_ptr<const DiscountOffer>> _offers;
  std::shared_ptr<const DiscountOffer> _active;  // The offer that the listeners were told of last.
};
