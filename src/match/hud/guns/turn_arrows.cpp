/*
 * Lights the arrow for what the stick will do to the hull. SetTankReturn gets the stick and the
 * gun's angle and lights a turn arrow at once if they mean a turn; a routine, started on enabling,
 * looks twice a second and otherwise sees to the six driving arrows. _rotation tells the routine
 * to leave the turn arrows alone.
 */
#include "match/hud/guns/turn_arrows.h"

#include "app/menu_flags.h"
#include "engine/world/component_class.h"
#include "match/settings/control_mode.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TurnArrows);

std::optional<TurnArrows::Turn> TurnArrows::TurnFor(Vector2 direction, float muzzle, bool classic) {
  struct Row {
    float from, to;
    Vector2 left;  // The opposite direction turns right.
  };
  constexpr Row kClassic[] = {{-3, 3, {-1, 0}},   {-50, -40, {-1, 1}},  {40, 50, {-1, -1}},
                              {85, 95, {0, -1}},  {-95, -85, {0, 1}},   {-180, -175, {1, 0}},
                              {175, 180, {1, 0}}, {-140, -130, {1, 1}}, {130, 140, {1, -1}}};
  constexpr Row kStandard[] = {{-180, 180, {-1, 0}}};
  for (const Row& row :
       classic ? std::span<const Row>(kClassic) : std::span<const Row>(kStandard)) {
    // The classic rows leave gaps: at -45 degrees the stick {-1, 1} turns left and {1, -1} right,
    // but at 20 no row fits and the result is empty.
    if (muzzle < row.from || muzzle > row.to) continue;
    if (direction == row.left) return Left;
    if (direction == -row.left) return Right;
  }
  return {};
}

void TurnArrows::Wire(Wiring& w) {
  for (const Ref<SceneObject>& icon : _tankReturnIcon) w.StartsHidden(icon);
}

void TurnArrows::OnEnabled() {
  if (App::OpenTankRotationTip()) Start("SetTankTipDir", SetTankTipDir());
}

void TurnArrows::SetTankReturn(Vector2 direction, float muzzle) {
  _tankDir = direction;
  const std::optional<Turn> turn = TurnFor(direction, muzzle, App::Modekey() == 0);
  _rotation = turn.has_value();
  if (!turn) return;
  for (const Turn each : {Left, Right}) _tankReturnIcon[each]->SetActive(each == turn);
}

int TurnArrows::WayOf(float angle) const {
  const float size = std::abs(angle);
  if (size <= 0.3f) return 0;
  if (size >= 179.7f) return 3;
  if (size == 90) return -1;
  // 45 gives 1, -45 gives 2, 135 gives 4 and -135 gives 5.
  return (size < 90 ? 1 : 4) + (angle < 0);
}

Routine TurnArrows::SetTankTipDir() {
  for (;; co_await Seconds{0.5}) {
    const bool drives = !_rotation && _tankDir != Vector2(0);
    const int way = drives ? WayOf(_returnAngle) : -1;
    for (int i = 0; i < kWays; ++i) _tankReturnIcon[i]->SetActive(i == way);
    // The loop's step still runs after this, so the wait isn't skipped.
    if (!drives) continue;
    for (const Turn each : {Left, Right}) _tankReturnIcon[each]->SetActive(false);
  }
}
