#pragma once

#include "battle/fwd.h"
#include "engine/animation/curve.h"
#include "engine/world/component.h"

class ShellChase;
namespace engine {
class AudioSource;
class Camera;
class MotionBlur;
}  // namespace engine

// Shows the shot that decides a match: the main camera flies beside the shell in slow motion, turns
// to the victim as it arrives, and shakes. It keeps the camera afterwards. Where something would
// stand in the way, it looks from the clearest side instead.
class NewKillCam final : public Component {
 public:
  // Takes the camera from the battle and hides the HUD; the victim explodes as the shell arrives.
  void ShowKill(TankController& killer, TankController& victim);
  void StartKillCam(Vector3 from, Vector3 to);
  // Plays the flight between the scene's two marker objects.
  void StartKillCam();

  // Raised when the shell has arrived. Afterwards the event's listeners are removed.
  Event<> _OnFinish;

 private:
  void OnFrame() override;
  void OnDisabled() override;

  Routine GoKillCamRoutine(Vector3 from, Vector3 to);
  Routine Fly(Vector3 from, Vector3 to);
  bool IsClear(ShellChase chase, Vector3 from, Vector3 to) const;
  void TurnTo(Vector3 target);
  void Dress(float progress, float startFov);
  Routine ShakeOut();

  Ref<Camera> _mainCam;
  Ref<MotionBlur> _motionBlur;
  bool _flying = false;

  Ref<SceneObject> _bulletObject, _moveFrom, _moveTo;
  Ref<AudioSource> _bulletAudioSource;
  float _time = 1;  // Seconds, in slowed game time.
  float _shakeIntensity = 2, _shakeTime = 2;
  float _camFOVIntensity = 0, _blurIntensity = 0, _soundVolumeDecay = 1;
  // Curves over the flight's progress from 0 to 1.
  Curve _timeScale{{0, 1}}, _bullet = Curve::Linear(0, 0, 1, 1);
  Curve _motionBlurCurve, _interpolateMainCamToBullet, _camFov;
  FIELDS(_bulletObject, _moveFrom, _moveTo, _bulletAudioSource, _time, _shakeIntensity, _shakeTime,
         _camFOVIntensity, _blurIntensity, _soundVolumeDecay, _timeScale, _bullet, _motionBlurCurve,
         _interpolateMainCamToBullet, _camFov)
};
