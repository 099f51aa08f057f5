#pragma once

#include "battle/effects/effects.h"
#include "engine/world/component.h"

class SkillControllerBase;
class TankController;

// The look and sound of a skill. It stands in the skill's template, whose events call `Play` and
// `Stop`, and follows the tank's drawn body or its drone. It never becomes the body's child: a
// model may be replaced while the skill lives on. A server loads nothing.
class SkillEffectController : public Component {
 public:
  enum class Anchor { Body, Drone };

  // Plays the effect from its beginning, with its sound.
  void Play();
  void PlayFor(float seconds);
  // Particles that are in the air already fade out.
  void Stop();
  bool Running() const { return _running; }
  bool IsShown() const { return _shown; }
  // True for an effect that covers the view of the tank's own player. A cloak does not remove that.
  virtual bool CoversView() const { return false; }
  // The playing speed of the particles; 1 is the normal one.
  void SetSpeed(float speed);
  // Plays a copy that stays at a place in the world, for `seconds` or, with 0, for its own
  // duration.
  void PlayAt(Vector3 position, float seconds = 0) const;

 protected:
  void OnLateFrame() override;
  void OnDisabled() override { Hide(); }

  virtual void Show();
  virtual void Hide();
  // True for a dead or cloaked tank and a disposed skill.
  virtual bool IsHidden() const;
  SkillControllerBase* Skill() const;

  // The tank that wears the effect: the skill's, unless another was set.
  Ref<TankController> _tank;
  Ref<SceneObject> _instance;
  // The duration in seconds. With 0, the effect plays until it is stopped.
  float _seconds = 0;
  float _scale = 1;
  std::optional<Color> _color;

 private:
  void Follow();
  void Sound(Vector3 position) const;

  Asset<ObjectTemplate> _effect;
  // A name for `Effects::Sound`.
  std::string _sound;
  Anchor _anchor = Anchor::Body;

  bool _running = false, _starting = false, _shown = false;
  float _played = 0, _speed = 1;
  FIELDS(_effect, _sound, _scale, _color, _anchor, _seconds)
};
