/*
 * Collects candidate places on the ground plane, the centre first and then rings around it,
 * leaving out those too near to loot that lies there. `Take` draws from them at random and drops
 * what cannot be reached. The candidates and the count of rings last from call to call, so no
 * place is offered twice.
 */
#include "battle/modes/loot_places.h"

#include "battle/battle_random.h"

namespace {

constexpr int kMostExpansions = 10;
constexpr float kRoomToEdge = 0.1f;

}  // namespace

LootPlaces::LootPlaces(const IntegralLootData& rules, Vector3 centre, Vector3 direction,
                       std::vector<Vector3> taken)
    : _rules(rules), _centre(centre * Vector3(1, 0, 1)), _taken(std::move(taken)) {
  direction.y = 0;  // Zero if the tank has killed itself.
  _direction = direction == Vector3(0) ? kForward : glm::normalize(direction);
  Offer(_centre);
  LayRings();
}

std::optional<Vector3> LootPlaces::Take() {
  while (_expansions < kMostExpansions) {
    if (_candidates.empty()) {
      // Counted before the rings are laid, since the radius depends on it. If the growth is too
      // small for another ring, the loop simply expands again.
      ++_expansions;
      LayRings();
      continue;
    }
    const int drawn = BattleRandom::Current().Range(0, static_cast<int>(_candidates.size()));
    const Vector3 point = _candidates[drawn];
    _candidates.erase(_candidates.begin() + drawn);
    if (CanBeReached(point)) return point;
  }
  return std::nullopt;
}

void LootPlaces::LayRings() {
  const float spacing = _rules.NormalLootDiameter();
  const float radius = _rules.SpawnNormalLootRadius() +
                       static_cast<float>(_expansions) * _rules.SpawnNormalLootExpansionRadius();
  // With a spacing of 2 and a radius of 5, rings 1 and 2 are laid. An expansion by 3 makes the
  // radius 8 and adds only rings 3 and 4.
  while (_rings < FloorToInt(radius / spacing)) {
    const auto ring = static_cast<float>(++_rings);
    // The rings hold 6, 12, 18 places and so on, which keeps neighbours about one spacing apart.
    const float count = std::floor(ring * glm::two_pi<float>());
    for (float index = 0; index < count; ++index)
      Offer(_centre + Euler({0, 360 * index / count, 0}) * _direction * (ring * spacing));
  }
}

void LootPlaces::Offer(Vector3 point) {
  const auto isTooNear = [&](Vector3 loot) {
    return glm::distance(loot * Vector3(1, 0, 1), point) < _rules.NormalLootDiameter();
  };
  if (std::ranges::none_of(_taken, isTooNear)) _candidates.push_back(point);
}

// Paths and edges are measured from the nearest point of the mesh, which for a place inside a wall
// is on the edge.
bool LootPlaces::CanBeReached(Vector3 point) {
  const NavMesh* mesh = NavSurface::Current();
  // Without a mesh nothing can be reached. An incomplete path means that the place is cut off from
  // the centre.
  return mesh && mesh->DistanceToEdge(point, 1) >= kRoomToEdge &&
         mesh->CalculatePath(_centre, point, _path) && _path.complete;
}
