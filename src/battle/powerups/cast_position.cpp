/*
 * Answers two questions about a card before it is played: where it would land, and whether it
 * would be wasted.
 */
#include "battle/powerups/cast_position.h"

#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/navigation/nav_mesh.h"
#include "engine/world/world.h"

namespace {

// This is more than the distance from the middle of the largest building to the street.
constexpr float kReach = 25;

}  // namespace

std::optional<Vector3> CheckCastPosition(Vector3 wished) {
  const NavSurface* ground = World::Current().FindFirst<NavSurface>();
  const NavMesh* mesh = NavSurface::Current();
  if (!ground || !mesh || !std::isfinite(glm::length(wished))) return std::nullopt;
  const Vector3 offset = glm::abs(wished - ground->Object().Position());
  // `size` is the full extent, and its y is the depth along z. A width of 200 allows 100 to each
  // side of the centre.
  if (offset.x > ground->size.x / 2 || offset.z > ground->size.y / 2) return std::nullopt;

  // The wished height is ignored, and the mesh's own height is dropped too, so the place is at
  // height 0.
  std::optional<Vector3> place = mesh->SamplePosition({wished.x, 0, wished.z}, kReach);
  if (place) place->y = 0;
  return place;
}

bool WouldBeWasted(const PowerUpCardData& card, const TankController& caster) {
  const auto* support = dynamic_cast<const SupportCardData*>(&card);
  return support && support->ShellIncrease() > 0 && caster.AmmoutUiShowShells() > 0;
}
