// Which tanks the collection lists, and in which order.
#pragma once

#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"

struct CollectionRow {
  enum class Type {
    Garage,
    Unlock,       // The player owns the tank.
    NotObtained,  // The player does not meet a condition yet.
    Lock,         // The player can buy the tank.
    Collection    // A row of the collection, whoever owns the tank.
  };

  std::string Title;         // Empty for a tank.
  Def<::TankData> TankData;  // Null for a heading.
  Type DataType = Type::Garage;
  // The heading of a filtered list shows the filter.
  bool ShowFilter = false;
};

using CollectionRows = std::vector<CollectionRow>;
using CollectionTanks = std::vector<Def<TankData>>;

// The troop by falling power, then the other owned tanks, the buyable ones, and the rest. Each of
// these goes by tier and then by power without upgrades. Tier 0 stands for all.
CollectionTanks TanksOfGarage(int tier);
// Adds a heading, unless the list is that of the garage, and a row for each tank. Nothing is added
// for no tanks.
void AddRows(CollectionRows& rows, const CollectionTanks& tanks, const std::string& title,
             CollectionRow::Type type, bool showFilter);
