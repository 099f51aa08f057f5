#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "tutorial/onboarding/onboarding_switches.h"

class OnboardingGuide;
class OnboardingSignalEnemy;

// The first battle of a new player. The flow has the pieces; the lesson on the same object puts
// them in their order. It begins with everything taken away.
//
// A check watches what the player does, and raises an event. A *scheduled* check raises the event
// of its tip whenever he has not done the expected thing for a while.
class OnboardingFlow final : public OnboardingSwitches {
 public:
  enum class TipsType { MOVE, DRAG, FIRE };

  Hook<> _movedEvent, _aimToEnemyEvent, _scopeEnableEvent;
  Hook<> _noMovementEvent, _movedEvent2;
  Hook<> _dragLeftTipsEvent, _dragRightTipsEvent, _dragTipsHideEvent;
  Hook<> _fireTipsEvent, _fireTipsHideEvent;
  Hook<> _killedDelayEvent;

  void ScopeButtonState(bool state) { ScopeState(state); }
  void HideSubWeapon();
  void DisableTankTotation();
  void SetLimitForwardMove(bool limit);
  // Shows or hides the enemy's energy bar, and not the player's own.
  void SetEnemyEnergyBar(bool show);
  void UseAmmo();
  void CancelScopeState();

  void StartCheckMove();
  // The check is passed when the sight has rested on a tank for this long.
  void StartCheckAnimEnemy(float time);
  void StartCheckScopeState();
  // A negative period brings the first tip at once.
  void StartCheckMoveTask(float time) { StartScheduled(TipsType::MOVE, time); }
  void StartCheckDargTask(float time) { StartScheduled(TipsType::DRAG, time); }
  void StartCheckFireTask(float time) { StartScheduled(TipsType::FIRE, time); }
  // Ends all running checks.
  void StopCheckScheduledTask() { ++_checkScheduledTask; }
  void Fire() { _fired = true; }

  // The target of the kill camera. If this is called several times, the last call counts.
  void EnemyHitPos(const Def<AmmoData>& ammo, Vector3 hitPos, Vector3 normal);
  void EnemyDead(SceneObject& enemy) { _lastEnemyHitPos = enemy.Position(); }
  void StartKillCam();
  void EnemyKilled(float time);
  void Killed() { _killedDelayEvent.Raise(); }

  // Marks the stick, and shows which way to push it.
  void JoystickEffectState(bool state);
  void StartCameraAnim();
  void ShowRewardDelay();
  void ShowReward();
  void ShowCamera();
  // From now on, no arrow points to the enemy.
  void FinishTutorial() { _step4Finished = true; }
  bool TutorialFinished() const { return _step4Finished; }
  OnboardingGuide& Guide() const;
  bool AimsAtTank() const;

 private:
  void OnStart() override;
  void SetUp() override;

  Routine CameraIterationsAnim();
  Routine CheckFirstMove();
  Routine CheckAim(float time);
  Routine CheckScope();
  Routine ShowEnemyBars(bool show);
  void StartScheduled(TipsType type, float time);
  Routine CheckScheduled(TipsType type, float time);
  bool IsReach(TipsType type) const;
  void RaiseTip(TipsType type) const;
  void RaiseHide(TipsType type);
  Vector3 TurretAngles() const;
  Routine ActivateSettlementCamera();
  Routine GradualChangeImage();

  int _checkScheduledTask = 0;  // Counts the stops, so a new check does not revive an old one.
  bool _fired = false, _step4Finished = false;
  Vector3 _lastEnemyHitPos{0}, _laseTurretEuler{0};
  Ref<OnboardingGuide> _guide;

  Link<TankController> _playerTankController;
  Link<SceneObject> _killCamFrom;
  Link<SceneObject> _settlementCamera, _endCameraTransform;
  Link<OnboardingSignalEnemy> _onboardingSignalEnemy;
  Def<AmmoData> _ammoData;
  Vector2 _joystickSizeOffset{1.7f, 1.7f};  // The glow's size, in sizes of the stick.
  Curve _animationCurveSpread{{0, 1.2f}, {3, 0}};
  FIELDS(_movedEvent, _aimToEnemyEvent, _scopeEnableEvent, _noMovementEvent, _movedEvent2,
         _dragLeftTipsEvent, _dragRightTipsEvent, _dragTipsHideEvent, _fireTipsEvent,
         _fireTipsHideEvent, _killedDelayEvent, _playerTankController, _killCamFrom,
         _settlementCamera, _endCameraTransform, _onboardingSignalEnemy, _ammoData,
         _joystickSizeOffset, _animationCurveSpread)
};
