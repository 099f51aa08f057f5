#pragma once

#include "core/fwd.h"
#include "engine/animation/curve.h"
#include "engine/world/component.h"

namespace engine {
class Camera;
}

// A kill camera for staged scenes, with a rig of cameras of its own:
//   1. it chases the shell to the target in slow motion, swaying from side to side
//   2. at the hit it jumps back, and raises `Finished`
//   3. it shakes, and flies to `_endPos` or, without one, drifts around the target
class KillCam final : public Component {
 public:
  void Show(SceneObject& target) { Show(Object(), target, Vector3(0)); }
  // `hitPoint` is in the target's local space.
  void Show(const SceneObject& start, SceneObject& target, Vector3 hitPoint);
  void ShowDelay(SceneObject& target);
  void Hide() { SetActive(false); }
  // Restores the game's speed, and hides the camera at the end of the frame.
  void Reset();

  bool Running() const { return _running; }
  // The share of its way that the shell has made.
  float NormalPosition() const { return _shot.normalPosition; }
  Camera& MainCamera() const;
  float HitableExtraPullBack() const { return isHitable ? _hitableExtraPullback : 1; }
  float HitableEndTimeScale() const { return isHitable ? _hitableEndTimeScale : 1; }

  Event<> Finished;

 private:
  // The state of one showing, which is reset for the next.
  struct Shot {
    Ref<SceneObject> target;
    Vector3 hitPoint{0}, startPosition{0};
    float normalPosition = 0, bulletSpeed = 0;
    Vector3 camOffset{0}, camOffsetVelocity{0};
    Vector3 velocity{0}, restoreStartPos{0};
    Quaternion restoreStartRot, deathLookTarget;
    float deathTime = 0, restoreTime = 0;

    Vector3 Aim() const { return target->TransformPoint(hitPoint); }
  };

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

  Routine HideAfterFrame();
  void MoveShell(float realSeconds);
  void ChaseShell(float realSeconds);
  void Hit(float realSeconds);
  void Restore();
  void Drift(float realSeconds);
  void Shake();
  void SetBlurs(float radial, float spread);
  void SetFieldOfView(float degrees);

  Ref<SceneObject> _bullet;
  std::vector<Ref<Camera>> _cameras;
  float _camStartFOV = 60;
  bool _running = false, _death = false;
  Shot _shot;

  Ref<SceneObject> _baseCamera, _startPos;
  Optional<SceneObject> _endPos;
  Template<SceneObject> _bulletTemplate;
  bool isHitable = false;

  // The flight; its curves run over the shell's progress.
  Vector3 _startOffset{0}, _startOffsetVelocity{0}, _bulletVelocity{0};
  float _bulletSpeed = 1.5f, _bulletAcceleration = 6, _bulletStartOffset = 0;
  Vector2 _camSideAmplitude{0.6f, 0.3f};
  float _camSideFriction = 6, _camSideSpeed = 1, _camRoll = 0.2f;
  float _camLookSpeed = 8, _camLookForward = 4, _camEndFOV = 45;
  Curve _timeScaleCurve{{0, 0.3f}}, _followDistance{{0, 3}}, _motionBlurCurve, _blurCurve;

  // After the hit; its curves run over seconds.
  float _hitViewPullback = 0.05f, _hitableExtraPullback = 150, _hitableEndTimeScale = 0.9f;
  float _timeScaleRecoverSpeed = 2, _deathFOVSpeed = 1, _deathFOVIntensity = 45;
  float _deathCamFriction = 2, _deathCamEvade = -6, _deathCamRotate = 4, _detahCamDirection = 1;
  float _deathCamMaxDistance = 20, _deathCamLookDuration = 3;
  float _deathCamShakeIntensity = 0.2f, _deathCamShakeDuration = 0.5f;
  Curve _deathFOVCurve{{0, 1}}, _restoreCurve = Curve::EaseInOut(0, 0, 1, 1);

  FIELDS(_baseCamera, _startPos, _endPos, _bulletTemplate, isHitable, _startOffset,
         _startOffsetVelocity, _bulletVelocity, _bulletSpeed, _bulletAcceleration,
         _bulletStartOffset, _camSideAmplitude, _camSideFriction, _camSideSpeed, _camRoll,
         _camLookSpeed, _camLookForward, _camEndFOV, _timeScaleCurve, _followDistance,
         _motionBlurCurve, _blurCurve, _hitViewPullback, _hitableExtraPullback,
         _hitableEndTimeScale, _timeScaleRecoverSpeed, _deathFOVSpeed, _deathFOVIntensity,
         _deathCamFriction, _deathCamEvade, _deathCamRotate, _detahCamDirection,
         _deathCamMaxDistance, _deathCamLookDuration, _deathCamShakeIntensity,
         _deathCamShakeDuration, _deathFOVCurve, _restoreCurve)
};

// Shows a kill camera five seconds into its scene.
class StartKillCam final : public Component {
  void OnStart() override;

  Ref<KillCam> _killCam;
  Ref<SceneObject> _start, _end;
  FIELDS(_killCam, _start, _end)
};
