#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

class OnboardingChecks;
class OnboardingGuide;

// Points to the enemy while the player looks elsewhere.
class OnboardingSignalEnemy final : public Component {
 public:
  void Show(OnboardingChecks& flow, OnboardingGuide& guide);
  void PointTo(SceneObject& target) { _target = Ref(&target); }
  // True if no arrow is shown, since the player sees the enemy.
  bool ArrowDisable() const;
  // Below 0 when the enemy is to the left.
  float TargetAngle() const;

 private:
  void OnFrame() override;
  const SceneObject& View() const;
  Vector3 Direction() const;

  Ref<OnboardingChecks> _onboardingFlow;
  Ref<OnboardingGuide> _guide;

  Link<SceneObject> _playerTurret, _target;
  float _cosineOffsetMagnitude = 0.6f;  // Share of half the view.
  FIELDS(_playerTurret, _target, _cosineOffsetMagnitude)
};
