#pragma once

#include <optional>
#include <string>

#include "core/types/currency.h"
#include "core/types/unique_id.h"

namespace Analytics {

// What is sold for real money.
struct Product {
  std::string id;
  double expectedPriceDollars = 0;
  bool isSubscription = false;
};

// What an order is for.
struct Goods {
  enum class Kind {
    Other,
    Tank,
    Ammo,
    PowerUpCard,
    Pattern,
    Decal,
    TechUpgrade,
    Pack,
    PartUpgrade
  };
  enum class PackCategory { Other, EnergyPack, StarterPack };

  Kind kind = Kind::Other;
  // For a tech-tree upgrade, the node's id and the title of its type; for a part upgrade, the title
  // of the part; for a pack, its original title.
  UniqueId id;
  std::string titleCn;
  std::optional<Product> product;

  PackCategory packCategory = PackCategory::Other;
  bool isChestPack = false;
  // Of a chest pack: the discounted base prices, 0 where it has none.
  int softPrice = 0, hardPrice = 0;
};

}  // namespace Analytics
