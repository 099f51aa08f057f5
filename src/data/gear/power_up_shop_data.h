#pragma once

#include <algorithm>
#include <vector>

#include "core/definitions/definition_asset.h"
#include "data/interfaces.h"
#include "data/overridable.h"

// The prices of the power-up shop. A card costs the base price of its rarity, times the multiplier
// for each time that it was bought.
class PowerUpShopData final : public DefinitionAsset, public IOverridable {
 public:
  struct Item {
    std::string rarity;
    int basePrice = 0, buyLimitation = 0;
    FIELDS(rarity, basePrice, buyLimitation)
  };

  int PriceMultiplier() const { return _priceMultiplier; }
  void SetPriceMultiplier(int multiplier) { _priceMultiplier.Override(multiplier); }
  std::optional<float> TankTierPriceMultiplier() const { return _tankTierPriceMultiplier.Get(); }
  void SetTankTierPriceMultiplier(std::optional<float> multiplier) {
    _tankTierPriceMultiplier.Override(multiplier);
  }
  const std::vector<Item>& Items() const { return _items; }
  void SetItems(std::optional<std::vector<Item>> items) { _items.Override(std::move(items)); }

  // An empty entry for a rarity that has none.
  Item FindByRarity(std::string_view rarity) const {
    const auto found = std::ranges::find(Items(), rarity, &Item::rarity);
    return found == Items().end() ? Item() : *found;
  }

 private:
  Overridable<int> _priceMultiplier;
  OverridableUnlessEmpty<std::optional<float>> _tankTierPriceMultiplier;
  Overridable<std::vector<Item>> _items;
  FIELDS(_priceMultiplier, _tankTierPriceMultiplier, _items)
};
