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

  // From the beginning, with its sound.
  void Play();
  // What is in the air fades.
  void Stop();
  bool Running() const { return _running; }
  bool IsShown() const { return _shown; }
  // Whether it lies over the view of the tank's own player. A cloak does not clear that.
  virtual bool CoversView() const { return false; }
  // Of its particles; 1 is as they were made.
  void SetSpeed(float speed);
  // A copy that stays at a place in the world, for `seconds` or else its own time.
  void PlayAt(Vector3 position, float seconds = 0) const;

 protected:
  void OnLateFrame() override;
  void OnDisabled() override { Hide(); }

  virtual void Show();
  virtual void Hide();
  // A wreck, a cloak and a disposed skill show nothing.
  virtual bool IsHidden() const;
  SkillControllerBase* Skill() const;

  // The skill's, unless it is set.
  Ref<TankController> _tank;
  Ref<SceneObject> _instance;
  // How long it plays; with 0, until it is stopped.
  float _seconds = 0;
  float _scale = 1;
  std::optional<Color> _color;

 private:
  void Follow();
  void Sound(Vector3 position) const;

  Asset<ObjectTemplate> _effect;
  // By its name among the battle's sounds.
  std::string _sound;
  Anchor _anchor = Anchor::Body;

  bool _running = false, _starting = false, _shown = false;
  float _played = 0, _speed = 1;
  FIELDS(_effect, _sound, _scale, _color, _anchor, _seconds)
};
