#pragma once

#include <map>
#include <optional>

#include "battle/visual/tank_look_settings.h"
#include "engine/world/component.h"

namespace engine {
class ObjectTemplate;
class Renderer;
}  // namespace engine
class DroneBulletBase;

// A drone's model on a client: its gun, its cloak, and the effects that skills put on it.
class DroneVisual final : public Component {
 public:
  enum class VisualMode { Base, Cloak };

  SceneObject& DroneTrans() const { return _droneTrans ? *_droneTrans : Object(); }
  SceneObject& BulletStartPos() const { return _bulletStartPos ? *_bulletStartPos : DroneTrans(); }
  // Also shows the muzzle's flash, and plays the sound.
  void Shoot(DroneBulletBase* bullet, Vector3 destination) const;

  // In both cases, the drone fades.
  void ApplyCloak();
  void RemoveCloak();
  VisualMode Mode() const { return _isCloaked ? VisualMode::Cloak : VisualMode::Base; }

  // An effect is seen from `ShowEffect` to `StopEffect`, but never under the cloak. It starts
  // hidden, and replaces an earlier one of its key.
  void InitEffect(std::string_view key, SceneObject& effect, const SceneObject& reference);
  bool HasEffect(std::string_view key = {}) const;
  // Null when there is none.
  SceneObject* ShowEffect(std::string_view key = {}) { return Switch(key, true); }
  void StopEffect(std::string_view key = {}) { Switch(key, false); }
  void RemoveEffect(std::string_view key = {});

 private:
  struct Part {
    Ref<Renderer> renderer;
    std::shared_ptr<Material> base, cloak;
  };
  struct Effect {
    Ref<SceneObject> object;
    bool shown = false;
  };

  void OnCreated() override;
  void OnFrame() override;
  void SetCloaked(bool cloaked);
  SceneObject* Switch(std::string_view key, bool shown);

  // A template may leave these empty: then they are the drone's own object and its child "Muzzle".
  Ref<SceneObject> _droneTrans, _bulletStartPos;
  std::optional<TankCloakSettings> _cloakSettings = TankCloakSettings();
  std::vector<Ref<SceneObject>> _objectsToDisableWhenCloaked;
  Asset<ObjectTemplate> _shootEffect = "drones/muzzle_flash";
  std::string _shotSound = "bullet";

  std::vector<Part> _parts;
  bool _isCloaked = false, _wantsToUncloak = false;
  float _charge = 1;  // 0 is unseen.
  std::map<std::string, Effect, std::less<>> _effects;
  FIELDS(_droneTrans, _bulletStartPos, _cloakSettings, _objectsToDisableWhenCloaked, _shootEffect,
         _shotSound)
};
