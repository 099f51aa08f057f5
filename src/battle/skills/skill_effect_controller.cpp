/*
 * Turns requests to play a skill's effect into particles and a sound. `Play` only sets flags;
 * `OnLateFrame` then finds the tank, checks whether the effect may be seen, moves this object to
 * its anchor and calls `Show` or `Hide`. `_instance` holds the attached effect in between.
 * `PlayAt` stands apart: it creates its own object and leaves this state alone.
 */
#include "battle/skills/skill_effect_controller.h"

#include "battle/drones/drone_visual.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "engine/graphics/particle_system.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(SkillEffectController)
    .Operation("Play", &SkillEffectController::Play)
    .Operation("Stop", &SkillEffectController::Stop);

void SkillEffectController::Play() {
  _running = _starting = true;
  _played = 0;
}

void SkillEffectController::PlayFor(float seconds) {
  _seconds = seconds;
  Play();
}

void SkillEffectController::Stop() {
  _running = _starting = false;
  Hide();
}

void SkillEffectController::SetSpeed(float speed) {
  _speed = speed;
  // The speed is kept even without an instance, as `Show` passes it on to the next one.
  if (!_instance) return;
  _instance->Walk(Search::Active, [&](const SceneObject& part) {
    if (auto* particles = part.GetComponent<ParticleSystem>()) particles->simulationSpeed = speed;
    return true;
  });
}

void SkillEffectController::PlayAt(Vector3 position, float seconds) const {
  const float time = seconds > 0 ? seconds : _seconds;
  auto& spot = World::Current().Create("Effect").AddComponent<Component>();
  spot.Object().SetPosition(position);
  const Ref<SceneObject> effect = Effects::Attach(_effect, spot.Object(), {_scale, _color});
  // The object outlives the release by 3 seconds, so that the particles can fade: with a `time` of
  // 2, the effect is released at 2 seconds and the object destroyed at 5.
  spot.Invoke("Release", time, [effect] { Effects::Release(effect.Get()); });
  constexpr float kFadeTime = 3;
  spot.Object().Destroy(time + kFadeTime);
  Sound(position);
}

SkillControllerBase* SkillEffectController::Skill() const {
  return Object().GetComponentInParent<SkillControllerBase>();
}

bool SkillEffectController::IsHidden() const {
  const SkillControllerBase* skill = Skill();
  // `Follow` dereferences the drone's visual, so the test for it has to come first.
  return _tank->IsDead() || _tank->InCloak || !_tank->ShowEffect() ||
         (skill && skill->IsDisposed()) || (_anchor == Anchor::Drone && !_tank->DroneVisual);
}

void SkillEffectController::OnLateFrame() {
  if (!_running) return;
  if (const SkillControllerBase* skill = _tank ? nullptr : Skill()) _tank = skill->Tank();
  if (!_tank || _tank->IsServer() || (_seconds > 0 && _played >= _seconds)) return Stop();
  // Time spent hidden counts too, so a cloak does not prolong the effect.
  _played += Time::DeltaTime();

  // Used up before the check below, so an effect that starts hidden makes no sound when it appears
  // later.
  const bool starting = std::exchange(_starting, false);
  if (IsHidden()) {
    if (_instance) _instance->SetActive(false);
    return Hide();
  }
  Follow();
  if (starting) {
    // Clears `_shown`, so that `Show` attaches a fresh effect even if one is still playing.
    Hide();
    Sound(Object().Position());
  }
  if (!std::exchange(_shown, true)) Show();
}

void SkillEffectController::Follow() {
  const SceneObject& anchor =
      _anchor == Anchor::Drone ? _tank->DroneVisual->Object() : _tank->TankBody();
  Object().SetPosition(anchor.Position());
  Object().SetRotation(anchor.Rotation());
}

void SkillEffectController::Sound(Vector3 position) const {
  if (!_sound.empty()) Effects::Sound(_sound, position);
}

void SkillEffectController::Show() {
  _instance = Effects::Attach(_effect, Object(), {_scale, _color});
  SetSpeed(_speed);
}

void SkillEffectController::Hide() {
  _shown = false;
  Effects::Release(std::exchange(_instance, nullptr).Get());
}
