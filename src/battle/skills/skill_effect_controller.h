#pragma once

#include <optional>

#include "core/fwd.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"
#include "engine/world/component.h"

namespace engine {
class AudioClip;
class ObjectTemplate;
}  // namespace engine
class SkillControllerBase;
class TankController;

// The look and sound of a skill. It stands in the skill's template, whose events call `Play` and
// `Stop`, and follows the tank's drawn body or its drone. It never becomes the body's child: a
// model may be replaced while the skill lives on. A server loads nothing.
class SkillEffectController : public Component {
 public:
  enum class Anchor { Body, Drone };

  // From the beginning, with its sound.
  void Play();
  // What is in the air fades.
  void Stop();
  bool Running() const { return _running; }
  // A copy that stays at a place in the world, for `seconds` or else its own time.
  void PlayAt(Vector3 position, float seconds = 0) const;

 protected:
  void OnLateFrame() override;
  // Fits the effect to this use, each time before it is shown.
  virtual void Prepare(SceneObject& instance) const;
  // A wreck, a cloak and a disposed skill show nothing.
  virtual bool IsHidden() const;
  bool Faded() const;
  const SkillControllerBase* Skill() const;

  // The skill's, unless it is set.
  Ref<TankController> _tank;
  Ref<SceneObject> _instance;
  // How long it plays; with 0, until it is stopped.
  float _seconds = 0;

 private:
  void Follow();
  void Show();

  Asset<ObjectTemplate> _effect;
  Asset<AudioClip> _sound;
  std::optional<Color> _color;
  Anchor _anchor = Anchor::Body;

  bool _running = false, _starting = false;
  float _played = 0;
  FIELDS(_effect, _sound, _color, _anchor, _seconds)
};
