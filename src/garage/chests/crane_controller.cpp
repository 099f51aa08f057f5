/*
 * Drives a crane along x to a slot, runs the hook through its height curve, pauses, and runs the
 * curve backwards. Events tell listeners when the hook starts and when it has reached the curve's
 * end. A new call of PlayAnimation stops the current run and sets out from where the trolley is.
 */
#include "garage/chests/crane_controller.h"

#include "engine/time/clock.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(CraneController);
REGISTER_COMPONENT(BoxStateInfo);
REGISTER_COMPONENT(BoxesState);

void CraneController::PlayAnimation(Vector3 slotPosition) {
  const Vector3 trolley = _engine->Position();
  _run.Stop();
  _run = Start(Carry({slotPosition.x, trolley.y, trolley.z}));
}

Ref<SceneObject> CraneController::PivotFor(ChestType type) const {
  // The order must match the values of ChestType, which serve as indices. A type beyond Diamond
  // has no pivot.
  const std::array pivots{_bronzePivot, _silverPivot, _goldPivot, _platinumPivot, _diamondPivot};
  return type <= ChestType::Diamond ? pivots[std::to_underlying(type)] : nullptr;
}

void CraneController::SetHook(float time) {
  const Vector3 hook = _hook->LocalPosition();
  _hook->SetLocalPosition({hook.x, _curve.Evaluate(time), hook.z});
}

Routine CraneController::Carry(Vector3 target) {
  constexpr float kSpeed = 5, kPause = 0.5f;
  const Vector3 start = _engine->Position();
  const float duration = std::abs(target.x - start.x) / kSpeed;
  const Curve ease = Curve::EaseInOut(0, 0, 1, 1);
  // Time is added inside the pass, so a trolley that is already in place still gets one pass, with
  // a share of 1 instead of a division by 0.
  for (float time = 0; time <= duration; co_await NextFrame{}) {
    time += Time::DeltaTime();
    _engine->SetPosition(Lerp(start, target, duration > 0 ? ease.Evaluate(time / duration) : 1));
  }
  EventPlayAudio.Raise();
  for (float time = 0; time <= _curve.LastTime(); co_await NextFrame{})
    SetHook(time += Time::DeltaTime());
  co_await Seconds{kPause};
  // Raised before the hook goes back, so listeners can act while it is still at the slot.
  EventFinishedCraneAnim.Raise();
  co_await Seconds{kPause};
  for (float time = _curve.LastTime(); time >= 0; co_await NextFrame{})
    SetHook(time -= Time::DeltaTime());
}

void BoxStateInfo::OnCreated() {
  WorldToScreenHudItem::OnCreated();
  // Without a box no target is set here, but the offset below still applies.
  if (_followBox) SetTarget(*_followBox, false);
  SetOffset({0, 2.5f, 0});
}
