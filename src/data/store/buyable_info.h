#pragma once

#include <optional>
#include <string>

#include "core/definitions/def.h"
#include "data/store/currency.h"
#include "engine/time/time_span.h"
#include "metagame/records/game_data/purchase_info.h"

class IapId;

// All the prices of one thing: `BuyableInfo{._hardCurrencyCost = 50}`. The getters scale them by
// the player's highest tank tier, and attach the discount.
struct BuyableInfo {
  using PurchaseInfo = HandlerResponses::Metagame::PurchaseInfo;

  // Rounds half to even. Unchanged without a profile, or without a multiplier above 0.
  static std::optional<int> ApplyTankTierPriceMultiplier(std::optional<int> price,
                                                         std::optional<float> multiplier);
  std::optional<int> ApplyTankTierPriceMultiplier(std::optional<int> price) const {
    return ApplyTankTierPriceMultiplier(price, _tankTierPriceMultiplier);
  }

  CurrencyValue SoftCurrency() const { return Scaled(_softCurrencyCost); }
  CurrencyValue HardCurrency() const { return Scaled(_hardCurrencyCost); }
  CurrencyValue TankShredCurrency() const { return Scaled(_tankShredsCost); }
  CurrencyValue PointCurrency() const { return Scaled(_currencyPointsCost); }
  CurrencyValue TechPoints() const { return CurrencyValue(_techPointsCost, Discount()); }
  CurrencyValue TokenCostCurrency() const;
  // One of the six above; no value for any other currency.
  CurrencyValue PriceIn(::Currency currency) const;
  // The price after the discount. For `Iap` it is the product's price tier.
  int GetCost(::Currency currency) const;
  // What confirmations show: -1 for real money, -2 for a free product, -3 for no price.
  int ShownCost() const;

  // The currency that `_currencyType` names, if there is a price in that currency.
  ::Currency PayType() const;
  // The currency in which the price is paid, unless the buyer chooses another. `Unknown` for
  // something that cannot be bought.
  ::Currency Currency() const;
  // The currency in which the store asks for the price. While the point mode is on, that is points,
  // if there is a price in points. `CurrencyPayType` makes an exception for things that cost hard
  // currency; `CurrencyPayTypeCanHasHard` does not.
  ::Currency CurrencyPayType() const;
  ::Currency CurrencyPayTypeCanHasHard() const;

  // Null if the discount comes from an offer that is not meant for this player.
  std::shared_ptr<const IDiscount> Discount() const;
  void SetDiscount(std::shared_ptr<const IDiscount> discount) { _discount = std::move(discount); }
  const std::string& DiscountType() const { return _discountType; }
  void SetDiscountType(std::string type) { _discountType = std::move(type); }

  const std::string& CurrencyType() const { return _currencyType; }
  const std::optional<PurchaseInfo::TokenCost>& TokenCost() const { return _tokenCost; }
  const Def<::IapId>& IapId() const { return _iapId; }
  std::optional<bool> FreeIap() const { return _freeIap; }
  std::optional<bool> PrimeExclusive() const { return _primeExclusive; }
  std::optional<bool> IsVipMultiplier() const { return _isVipMultiplier; }
  std::optional<float> TankTierPriceMultiplier() const { return _tankTierPriceMultiplier; }
  std::optional<int> Quantity() const { return _quantity; }
  bool IsPrimeExclusive() const { return _primeExclusive.value_or(false); }
  bool IsVipMultiplierValue() const { return _isVipMultiplier.value_or(false); }
  TimeSpan DeliveryTime() const { return _deliveryTime; }
  bool AutoClaim() const { return _deliveryTime == TimeSpan::Zero(); }

  // These prices with the server's values laid over them. The five costs always come from the
  // server: if it leaves one out, there is no price in that currency. The product always comes from
  // this record.
  BuyableInfo MergedWith(const PurchaseInfo& server) const;

  std::string ToString() const;
  std::string ToStr() const;
  void Check(ContentCheck& check) const;

  std::optional<int> _softCurrencyCost, _hardCurrencyCost, _techPointsCost, _tankShredsCost,
      _currencyPointsCost;
  std::optional<PurchaseInfo::TokenCost> _tokenCost;
  std::optional<bool> _freeIap;
  std::optional<float> _tankTierPriceMultiplier;
  std::optional<int> _quantity;
  std::optional<bool> _primeExclusive, _isVipMultiplier;
  Def<::IapId> _iapId;
  TimeSpan _deliveryTime;
  std::string _currencyType;  // "iap", "hard" or "token".
  std::shared_ptr<const IDiscount> _discount;
  std::string _discountType;  // "tank", "pattern", "decal" or "upgrade".

 private:
  CurrencyValue Scaled(std::optional<int> price) const {
    return CurrencyValue(ApplyTankTierPriceMultiplier(price), Discount());
  }

  FIELDS(_softCurrencyCost, _hardCurrencyCost, _techPointsCost, _tankShredsCost,
         _currencyPointsCost, _tokenCost, _freeIap, _tankTierPriceMultiplier, _quantity,
         _primeExclusive, _isVipMultiplier, _iapId, _deliveryTime, _currencyType)
};

// One bracket of what it costs to end a delivery early: hard currency for each second of the
// remaining time above `_start`.
struct SkipDeliveryCost {
  static bool LongestFirst(const SkipDeliveryCost& a, const SkipDeliveryCost& b) {
    return a._start > b._start;
  }

  TimeSpan Start() const { return _start; }
  float CostPerSecond() const { return _costPerSecond; }

  TimeSpan _start;
  float _costPerSecond = 0;
  FIELDS(_start, _costPerSecond)
};
