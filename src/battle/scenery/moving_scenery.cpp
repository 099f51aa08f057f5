/*
 * Moves, turns and spawns the decorative parts of a map, mostly by small steps in `OnFrame` scaled
 * with the frame time. Trains are instantiated at an interval by one component and driven by
 * another, which also limits their lifetime. `RandomAnimation` runs as a routine instead, and
 * `WhenWatched` acts once and then switches itself off.
 */
#include "battle/scenery/moving_scenery.h"

#include "engine/animation/animator.h"
#include "engine/graphics/cloth.h"
#include "engine/physics/physics.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(TrainMove);
REGISTER_COMPONENT(TrainSwarpAnimation);
REGISTER_COMPONENT(TurnHelices);
REGISTER_COMPONENT(ObjectMoveAnimator);
REGISTER_COMPONENT(RandomAnimation);
REGISTER_COMPONENT(Example);

void TrainMove::OnStart() {
  if (self) self->Destroy(maxLifeTime);
}

void TrainMove::OnFrame() {
  Object().SetPosition(Object().Position() + Object().Forward() * (speed * 5 * Time::DeltaTime()));
}

void TrainSwarpAnimation::OnFrame() {
  if (Time::Now().seconds - _swarpTime.seconds <= durationTime) return;
  // The interval restarts from the present time, so a late frame shifts the later trains too.
  _swarpTime = Time::Now();
  if (const auto train = Train.Get())
    Instantiate(train->Root(), Object().Position(), train->Root().Rotation());
}

void TurnHelices::OnFrame() {
  const Vector3 turn = Vector3(_xRotation, _yRotation, _zRotation) * Time::DeltaTime();
  // Multiplying on the right turns about the object's own axes; normalizing keeps rounding errors
  // from building up over many frames.
  Object().SetLocalRotation(glm::normalize(Object().LocalRotation() * Euler({turn.x, 0, 0}) *
                                           Euler({0, turn.y, 0}) * Euler({0, 0, turn.z})));
}

void ObjectMoveAnimator::OnFrame() {
  constexpr float kTunedRate = 60;
  _time += Time::DeltaTime();
  // `_time` keeps growing, so the speed does too: with `_speed` 5 it is 150 units a second after
  // half a second and 300 after one.
  const float step = _speed * _time * kTunedRate * Time::DeltaTime();
  Object().SetPosition(Object().Position() + Object().Rotation() * _dir * step);
}

Routine RandomAnimation::Flash() {
  const Ref<Animator> animator = GetComponent<Animator>();
  while (animator) {
    animator->SetTrigger(_random.Range(0, 2) == 0 ? "Muzzle_flash2" : "Muzzle_flash3");
    // Waits at least one frame before looking at the state, as the animator may still be in the
    // neutral state right after the trigger is set.
    do co_await NextFrame{};
    while (animator && !animator->IsIn("NeutralState"));
    co_await Seconds{_random.Range(0.f, 4.f)};
  }
}

void Example::OnStart() {
  if (auto* cloth = GetComponent<Cloth>())
    cloth->externalAcceleration = -Service<Physics>().gravity / 2.f;
}

void WhenWatched::OnFrame() {
  if (!Object().GetWorld().On(Phase::Render).HasHandlers()) return;
  if (const auto scenery = _scenery.Get()) Instantiate(scenery->Root(), &Object());
  // Without this, another copy would be added on the next frame.
  SetEnabled(false);
}
