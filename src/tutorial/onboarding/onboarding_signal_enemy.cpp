/*
 * Each frame, picks the left or the right arrow from where the target lies as seen by the main
 * camera, or by the turret if there is no camera. It does nothing until `Show` has handed over the
 * flow and the guide.
 */
#include "tutorial/onboarding/onboarding_signal_enemy.h"

#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"
#include "tutorial/onboarding/onboarding_checks.h"
#include "tutorial/onboarding/onboarding_guide.h"

REGISTER_COMPONENT(OnboardingSignalEnemy);

void OnboardingSignalEnemy::Show(OnboardingChecks& flow, OnboardingGuide& guide) {
  _onboardingFlow = &flow;
  _guide = &guide;
}

const SceneObject& OnboardingSignalEnemy::View() const {
  const Camera* camera = Camera::Main();
  return camera ? camera->Object() : *_playerTurret;
}

Vector3 OnboardingSignalEnemy::Direction() const {
  return Normalized(_target->Position() - _playerTurret->Position());
}

float OnboardingSignalEnemy::TargetAngle() const {
  return _target && _playerTurret ? glm::dot(View().Right(), Direction()) : 0;
}

bool OnboardingSignalEnemy::ArrowDisable() const { return !_guide || !_guide->ShowsArrow(); }

void OnboardingSignalEnemy::OnFrame() {
  if (!_guide) return;
  // At 0.6 an arrow comes up when the target is more than about 53 degrees off the view's centre.
  // At 90 degrees to the right the product is 0 and the side is 1, so the right arrow shows.
  const bool points = _target && _target->ActiveInHierarchy() && _playerTurret &&
                      !_onboardingFlow->TutorialFinished() &&
                      glm::dot(View().Forward(), Direction()) < _cosineOffsetMagnitude;
  const float side = points ? TargetAngle() : 0;
  _guide->ShowArrows(side < 0, side > 0);
}
