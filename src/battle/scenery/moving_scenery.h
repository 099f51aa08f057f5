// Things of a map that move, and decide nothing.
#pragma once

#include "core/fwd.h"
#include "engine/math/random.h"
#include "engine/storage/asset.h"
#include "engine/storage/object_template.h"

// Drives straight ahead, and destroys `self` after `maxLifeTime`.
class TrainMove final : public Component {
 public:
  Ref<SceneObject> self;
  float speed = 0;  // In units of 5 m/s.
  float maxLifeTime = 0;

 private:
  void OnStart() override;
  void OnFrame() override;

  FIELDS(self, speed, maxLifeTime)
};

// Sends a train off from its place at an interval.
class TrainSwarpAnimation final : public Component {
 public:
  Asset<ObjectTemplate> Train;
  float durationTime = 0;

 private:
  void OnStart() override { _swarpTime = Time::Now(); }
  void OnFrame() override;

  GameTime _swarpTime;
  FIELDS(Train, durationTime)
};

// Turns about its own axes, in degrees a second.
class TurnHelices final : public Component {
  void OnFrame() override;

  float _xRotation = 0, _yRotation = 0, _zRotation = 0;
  FIELDS(_xRotation, _yRotation, _zRotation)
};

// Moves along its own axes, ever faster. The speed is the step of one frame, at 60 frames a second,
// after the first second.
class ObjectMoveAnimator final : public Component {
  void OnFrame() override;

  float _speed = 5;
  Vector3 _dir{0, -1, 0};
  float _time = 0;
  FIELDS(_speed, _dir)
};

// Has its object's `Animator` flash a muzzle, with pauses of up to four seconds.
class RandomAnimation final : public Component {
  void OnEnabled() override { Start("Flash", Flash()); }
  void OnDisabled() override { Stop("Flash"); }
  Routine Flash();

  Random _random;
};

// Lets its object's `Cloth` float: it takes half of gravity away.
class Example final : public Component {
  void OnStart() override;
};

// Puts a template below its object as soon as the world has a display, so that a room server spends
// nothing on scenery that nobody sees.
class WhenWatched final : public Component {
 public:
  explicit WhenWatched(Asset<ObjectTemplate> scenery) : _scenery(std::move(scenery)) {}

 private:
  void OnFrame() override;

  Asset<ObjectTemplate> _scenery;
};
