#pragma once

#include <optional>
#include <vector>

#include "data/competitions/integral_loot_data.h"
#include "engine/navigation/nav_mesh.h"

// Hands out random places for pieces of loot around a centre. The candidates lie on rings. To test
// whether a candidate can be reached is expensive, so only those that are drawn are tested, and
// further rings are added only when all candidates are used up.
class LootPlaces {
 public:
  // The rings begin in `direction`; `taken` are the places where loot lies already.
  LootPlaces(const IntegralLootData& rules, Vector3 centre, Vector3 direction,
             std::vector<Vector3> taken);

  // None once the area has grown as far as it may.
  std::optional<Vector3> Take();

 private:
  void LayRings();
  void Offer(Vector3 point);
  bool CanBeReached(Vector3 point);

  const IntegralLootData& _rules;
  Vector3 _centre, _direction;
  std::vector<Vector3> _taken, _candidates;
  NavPath _path;
  int _rings = 0, _expansions = 0;
};
