#include "battle/skills/skill_effect_controller.h"

#include "battle/drones/drone_visual.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/particle_system.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(SkillEffectController)
    .Operation("Play", &SkillEffectController::Play)
    .Operation("Stop", &SkillEffectController::Stop);

namespace {

constexpr float kFadeTime = 2;

// An effect's particle systems are its top one and those below it.
ParticleSystem* ParticlesOf(const Ref<SceneObject>& instance) {
  return instance ? instance->GetComponent<ParticleSystem>() : nullptr;
}

void Sound(SceneObject& at, const Asset<AudioClip>& clip) {
  if (!clip) return;
  AudioSource& source = at.GetOrAddComponent<AudioSource>();
  source.spatialBlend = 1;
  source.maxDistance = 90;
  source.PlayOneShot(clip);
}

}  // namespace

void SkillEffectController::Play() {
  _running = _starting = true;
  _played = 0;
}

void SkillEffectController::Stop() {
  _running = _starting = false;
  if (ParticleSystem* particles = ParticlesOf(_instance)) particles->Stop();
}

void SkillEffectController::PlayAt(Vector3 position, float seconds) const {
  const auto stored = _effect.Get();
  if (!stored) return;
  SceneObject& copy = Instantiate(stored->Root(), position, Quaternion());
  Prepare(copy);
  Sound(copy, _sound);
  const float time = seconds > 0 ? seconds : _seconds;
  if (ParticleSystem* particles = ParticlesOf(&copy))
    particles->Invoke("Stop", time, [particles] { particles->Stop(); });
  copy.Destroy(time + kFadeTime);
}

const SkillControllerBase* SkillEffectController::Skill() const {
  return Object().GetComponentInParent<SkillControllerBase>();
}

bool SkillEffectController::IsHidden() const {
  const SkillControllerBase* skill = Skill();
  return _tank->IsDead() || _tank->InCloak || !_tank->ShowEffect() ||
         (skill && skill->IsDisposed()) || (_anchor == Anchor::Drone && !_tank->DroneVisual);
}

bool SkillEffectController::Faded() const {
  const ParticleSystem* particles = ParticlesOf(_instance);
  return !_running && !(particles && particles->IsAlive());
}

void SkillEffectController::OnLateFrame() {
  if (!_running && !(_instance && _instance->ActiveSelf())) return;
  if (const SkillControllerBase* skill = _tank ? nullptr : Skill()) _tank = skill->Tank();
  if (!_tank || _tank->IsServer()) return Stop();

  _played += Time::DeltaTime();
  if (_running && !_starting && _seconds > 0 && _played >= _seconds) Stop();
  if (Faded() || IsHidden()) {
    if (_instance) _instance->SetActive(false);
    _starting = false;
    // A flash that nobody saw is not shown later.
    if (_seconds > 0) _running = false;
    return;
  }
  Follow();
  if (_running) Show();
}

void SkillEffectController::Follow() {
  const SceneObject& anchor =
      _anchor == Anchor::Drone ? _tank->DroneVisual->Object() : _tank->TankBody();
  Object().SetPosition(anchor.Position());
  Object().SetRotation(anchor.Rotation());
}

void SkillEffectController::Show() {
  const bool starting = std::exchange(_starting, false);
  if (starting) Sound(Object(), _sound);
  if (!_instance) {
    const auto stored = _effect.Get();
    _instance = stored ? &Instantiate(stored->Root(), &Object()) : &Object().AddChild("No effect");
  } else if (!starting && _instance->ActiveSelf()) {
    return;
  }
  Prepare(*_instance);
  _instance->SetActive(true);
  if (ParticleSystem* particles = ParticlesOf(_instance)) {
    particles->Stop();
    particles->Play();
  }
}

void SkillEffectController::Prepare(SceneObject& instance) const {
  instance.Walk(Search::Active, [&](SceneObject& part) {
    auto* particles = part.GetComponent<ParticleSystem>();
    if (particles && _color) particles->startColor = *_color;
    if (particles && _tank && particles->shape.kind == EmissionShape::Kind::Mesh)
      particles->shape.mesh = _tank->TankBody().GetComponentInChildren<MeshRenderer>();
    return true;
  });
}
