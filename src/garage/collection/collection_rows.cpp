/*
 * Builds the contents of the collection's list in two steps. `TanksOfGarage` filters the catalogue
 * by tier and puts the player's troop in front; `AddRows` turns a list of tanks into rows, whose
 * type tells a card what to show.
 */
#include "garage/collection/collection_rows.h"

#include "app/session.h"
#include "data/catalogue.h"
#include "data/tanks/tank_item.h"
#include "garage/tank_list/tank_facts.h"
#include "profile/local_profile.h"

CollectionTanks TanksOfGarage(int tier) {
  struct Entry {
    Def<TankData> tank;
    int place, tier, power;
  };
  const auto& troop = App::UserProfile().EquippedTanks();
  std::vector<Entry> others, equipped;
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    if (tier != 0 && tank->Tier() != tier) continue;
    const bool inTroop = std::ranges::any_of(
        troop, [&](const auto& item) { return item && item->UniqueId() == tank->UniqueId(); });
    // A newly created item carries no upgrades, so even the troop is ordered by its power without
    // them.
    const Entry entry{tank, static_cast<int>(Standing(tank)), tank->Tier(),
                      CurrentTankPower(*tank->CreateItem())};
    (inTroop ? equipped : others).push_back(entry);
  }
  // Tuples compare from the left: an owned tank (0, 5, 900) comes before a buyable one (1, 2, 300)
  // despite its higher tier.
  std::ranges::stable_sort(others, {}, [](const Entry& entry) {
    return std::tuple(entry.place, entry.tier, entry.power);
  });
  std::ranges::stable_sort(equipped, {}, &Entry::power);

  CollectionTanks tanks;
  // The troop was sorted by rising power and is read backwards: 300, 500, 700 becomes 700, 500,
  // 300.
  for (const Entry& entry : std::views::reverse(equipped)) tanks.push_back(entry.tank);
  for (const Entry& entry : others) tanks.push_back(entry.tank);
  return tanks;
}

void AddRows(CollectionRows& rows, const CollectionTanks& tanks, const std::string& title,
             CollectionRow::Type type, bool showFilter) {
  using enum CollectionRow::Type;
  if (tanks.empty()) return;
  if (type != Garage) rows.push_back({.Title = title, .DataType = type, .ShowFilter = showFilter});
  for (const Def<TankData>& tank : tanks) {
    constexpr std::array kTypes{Unlock, Lock, NotObtained};  // In the order of `TankStanding`.
    // `at` throws if `Standing` gives a value that `kTypes` lacks, instead of reading past the
    // array.
    rows.push_back({.TankData = tank,
                    .DataType = type == Collection
                                    ? Collection
                                    : kTypes.at(static_cast<size_t>(Standing(tank)))});
  }
}
