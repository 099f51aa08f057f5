/*
 * Splits a battle pack into a definition, which holds the values, and an item, which wraps a `Def`
 * to it. The item keeps no values of its own: its getters read through `Data()`, so what a setter
 * changes on the definition shows in the items that point to it.
 */
#pragma once

#include "data/item.h"
#include "data/overridable.h"

class BattlePackItem;

// A pack that battles fill with points, and that hard currency opens.
class BattlePackData final : public IdentifiedDefinition, public IOverridable {
 public:
  using Item = BattlePackItem;

  // A count of 0 means none of that prize. `CrateOf` reads the five crate counts by these very
  // names, from bronze up, and takes the first above 0: with `silverCrate` 1 and `goldCrate` 2 it
  // returns the silver chest.
  struct BattlePackPrizes {
    int hardCurrency = 0, bronzeCrate = 0, silverCrate = 0, goldCrate = 0, platinumCrate = 0,
        diamondCrate = 0, techTreePoints = 0;
    ::UniqueId unlimitedEnergy;
    FIELDS(hardCurrency, bronzeCrate, silverCrate, goldCrate, platinumCrate, diamondCrate,
           techTreePoints, unlimitedEnergy)
  };

  std::shared_ptr<BattlePackItem> CreateItem();

  int Level() const { return _level; }
  void SetLevel(int value) { _level.Override(value); }
  int Points() const { return _points; }
  void SetPoints(int value) { _points.Override(value); }
  int Cost() const { return _cost; }
  void SetCost(int value) { _cost.Override(value); }
  // In seconds.
  int ExpirationTime() const { return _expirationTime; }
  void SetExpirationTime(int value) { _expirationTime.Override(value); }
  const BattlePackPrizes& Prizes() const { return _prizes; }
  void SetPrizes(BattlePackPrizes value) { _prizes.Override(std::move(value)); }

  void Check(ContentCheck& check) const override;

 private:
  Overridable<int> _level, _points, _cost, _expirationTime;
  Overridable<BattlePackPrizes> _prizes;
  FIELDS_AND(IdentifiedDefinition, _level, _points, _cost, _expirationTime, _prizes)
};

class BattlePackItem final : public DataItem {
 public:
  explicit BattlePackItem(Def<BattlePackData> data) : DataItem(std::move(data)) {}

  // Casts the base's definition back to the type that the constructor took, so both must name the
  // same class.
  Def<BattlePackData> Data() const { return DataAs<BattlePackData>(); }
  int Level() const { return Data()->Level(); }
  int ExpirationTime() const { return Data()->ExpirationTime(); }
  int Points() const { return Data()->Points(); }
  int Cost() const { return Data()->Cost(); }
  const BattlePackData::BattlePackPrizes& Prizes() const { return Data()->Prizes(); }
  std::string ToString() const override;
};
