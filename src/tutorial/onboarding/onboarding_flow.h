#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "tutorial/onboarding/onboarding_checks.h"

// The first battle of a new player. The flow has the pieces; the lesson on the same object puts
// them in their order. It begins with everything taken away.
class OnboardingFlow final : public OnboardingChecks {
 public:
  Hook<> _scopeEnableEvent, _killedDelayEvent;

  void ScopeButtonState(bool state) { ScopeState(state); }
  void HideSubWeapon();
  void DisableTankTotation();
  void SetLimitForwardMove(bool limit);
  // Shows or hides the enemy's energy bar, and not the player's own.
  void SetEnemyEnergyBar(bool show);
  void UseAmmo();
  void CancelScopeState();

  void StartCheckScopeState();

  // The target of the kill camera. If this is called several times, the last call counts.
  void EnemyHitPos(const Def<AmmoData>& ammo, Vector3 hitPos, Vector3 normal);
  void EnemyDead(SceneObject& enemy) { _lastEnemyHitPos = enemy.Position(); }
  void StartKillCam();
  void EnemyKilled(float time);
  void Killed() { _killedDelayEvent.Raise(); }

  void StartCameraAnim();
  void ShowRewardDelay();
  void ShowReward();
  void ShowCamera();

 private:
  void OnStart() override;
  void SetUp() override;

  Routine CameraIterationsAnim();
  Routine CheckScope();
  Routine ShowEnemyBars(bool show);
  Routine ActivateSettlementCamera();
  Routine GradualChangeImage();

  Vector3 _lastEnemyHitPos{0};

  Link<TankController> _playerTankController;
  Link<SceneObject> _killCamFrom;
  Link<SceneObject> _settlementCamera, _endCameraTransform;
  Def<AmmoData> _ammoData;
  Curve _animationCurveSpread{{0, 1.2f}, {3, 0}};
  FIELDS_AND(OnboardingChecks, _scopeEnableEvent, _killedDelayEvent, _playerTankController,
             _killCamFrom, _settlementCamera, _endCameraTransform, _ammoData, _animationCurveSpread)
};
