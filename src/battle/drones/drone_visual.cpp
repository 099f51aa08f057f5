/*
 * Holds the look of a drone's model: its shots, its fading cloak and the effects attached by key.
 * Cloaking swaps each renderer's material for a copy whose charge OnFrame moves, and uncloaking
 * restores the base material only once the fade has ended. Effects remember whether they are
 * wanted, so they come back after the cloak.
 */
#include "battle/drones/drone_visual.h"

#include "battle/drones/drone_bullet.h"
#include "battle/drones/drone_flight.h"
#include "battle/effects/effects.h"
#include "engine/graphics/renderer.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(DroneVisual);

void DroneVisual::OnCreated() {
  if (!_bulletStartPos) _bulletStartPos = DroneTrans().Find("Muzzle");
  for (auto* renderer : DroneTrans().GetComponentsInChildren<MeshRenderer>(Search::IncludeInactive))
    _parts.push_back({renderer, renderer->SharedMaterial()});
}

void DroneVisual::Shoot(DroneBulletBase* bullet, Vector3 destination) const {
  const Vector3 muzzle = BulletStartPos().Position();
  // Without a bullet, the flash and the sound still play.
  if (bullet) bullet->StartBullet(muzzle, destination, DroneFlight::kBulletSeconds);
  Effects::Play(_shootEffect, muzzle);
  Effects::Sound(_shotSound, muzzle);
}

void DroneVisual::ApplyCloak() {
  const auto look = _cloakSettings ? _cloakSettings->Material().Get() : nullptr;
  if (!look) return;
  for (Part& part : _parts) {
    // The copy is made once and used again for later cloaks.
    if (!part.cloak) part.cloak = CloakCopy(*part.base, *look);
  }
  // Cancels an uncloaking under way; the fade turns back from its present charge.
  _wantsToUncloak = false;
  SetCloaked(true);
}

// Only asks for it: OnFrame fades the model in and then takes the cloak off.
void DroneVisual::RemoveCloak() { _wantsToUncloak = _isCloaked; }

void DroneVisual::OnFrame() {
  if (!_isCloaked) return;
  // The settings are present here, since only ApplyCloak sets the cloak, after checking them.
  const float whole = _cloakSettings->TransitionTime();
  // With a transition of 2 s, a frame of 0.02 s moves the charge by 0.01. A transition of zero
  // finishes in one frame.
  _charge = MoveTowards(_charge, _wantsToUncloak ? 1.0f : 0.0f,
                        whole > 0 ? Time::DeltaTime() / whole : 1);
  for (const Part& part : _parts) part.cloak->SetFloat("_Charge", _charge);
  if (_wantsToUncloak && _charge == 1) SetCloaked(false);
}

void DroneVisual::SetCloaked(bool cloaked) {
  _isCloaked = cloaked;
  for (const Part& part : _parts) {
    if (part.renderer) part.renderer->SetMaterial(cloaked ? part.cloak : part.base);
  }
  for (const Ref<SceneObject>& object : _objectsToDisableWhenCloaked) {
    if (object) object->SetActive(!cloaked);
  }
  for (const auto& [key, effect] : _effects) Switch(key, effect.shown);
}

void DroneVisual::InitEffect(std::string_view key, SceneObject& effect,
                             const SceneObject& reference) {
  // Needed because emplace would leave an existing entry as it is.
  RemoveEffect(key);
  effect.SetParent(&DroneTrans());
  effect.SetLocalPosition(reference.LocalPosition());
  effect.SetRotation(reference.Rotation());
  effect.SetLocalScale(reference.LocalScale());
  effect.SetActive(false);
  _effects.emplace(key, Effect{&effect});
}

bool DroneVisual::HasEffect(std::string_view key) const {
  const auto found = _effects.find(key);
  // The entry can outlive its object, so both are checked.
  return found != _effects.end() && found->second.object;
}

SceneObject* DroneVisual::Switch(std::string_view key, bool shown) {
  if (!HasEffect(key)) return nullptr;
  Effect& effect = _effects.find(key)->second;
  // Stored even under the cloak, so that SetCloaked can apply it again later.
  effect.shown = shown;
  effect.object->SetActive(shown && !_isCloaked);
  return effect.object.Get();
}

void DroneVisual::RemoveEffect(std::string_view key) {
  const auto found = _effects.find(key);
  if (found == _effects.end()) return;
  if (found->second.object) found->second.object->Destroy();
  _effects.erase(found);
}
