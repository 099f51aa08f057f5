/*
 * Teaches in a fixed order: turning the turret, a close look at the raider, firing, and last
 * driving. Each step unlocks the controls it needs, starts its tips and waits for an event of the
 * flow or for the end of a fight. The next begins only when that wait is over, so an event that
 * never comes would hold up the lesson.
 */
#include "tutorial/onboarding/lessons/inverted_lesson.h"

#include "battle/staging/follow_path_tank_controller.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"
#include "tutorial/onboarding/onboarding_flow_inverted.h"

REGISTER_COMPONENT(InvertedLesson);

void InvertedLesson::Prepare() {
  _flow = GetComponent<OnboardingFlowInverted>();
  _flow->AccoladeState(false);  // Its banners would lie below the messages.
}

Routine InvertedLesson::Teach() {
  co_await TeachTurning();
  co_await ShowRaider();
  co_await TeachFiring();
  Say(Drive);
  co_await TeachDriving();
  _flow->FinishedStep3();
  EndWith(Victory, 2);
  _flow->ShowRewardDelay();
}

Routine InvertedLesson::TeachTurning() {
  constexpr float kFirstTip = 3;
  Say(Turn);
  _flow->TurrentState(true);
  _flow->StartCheckDargTask(kFirstTip);
  // Runs beside the wait and loops without end, so it must be stopped once the angle is reached.
  const RoutineHandle help = Start(TurnForPlayer());
  co_await _flow->Raised(_flow->_angleReachedEvent);
  help.Stop();
  EndTips();
  _flow->TurrentState(false);
  _flow->FinishedStep1();
}

// Whoever turns to the right gets there too, the long way round. For whoever does nothing, the
// turret turns by itself after a while.
Routine InvertedLesson::TurnForPlayer() {
  constexpr float kPatience = 20, kDegreesPerSecond = 40;
  const Ref<InputController> controls = World::Current().FindFirst<InputController>();
  for (float clock = 0;; co_await NextFrame{}) {
    clock += Time::DeltaTime();
    const float angle = controls->TurretRotation();
    // 200 degrees become -160: the same direction, counted to the other side.
    if (angle > 180)
      controls->ForceInput(angle - 360, false);
    else if (clock > kPatience)
      controls->ForceInput(angle - kDegreesPerSecond * Time::DeltaTime(), false);
  }
}

Routine InvertedLesson::ShowRaider() {
  Say(Quiet);
  _driver->TurretFollow(_player->Object());
  _driver->StartMove();
  _flow->HideHud();
  _closeUp->SetActive(true);
  // The close-up lasts until the event awaited next; everything changed above for the view is put
  // back after it.
  _flow->RestoreCameraDelay();
  co_await _flow->Raised(_flow->_restoreCameraEvent);
  _closeUp->SetActive(false);
  _flow->ShowHud();
  _flow->ReleaseTurretLock();
}

Routine InvertedLesson::TeachFiring() {
  constexpr float kFirstTip = 2.5f, kWreckSeconds = 1.5f;
  Say(Fire);
  _flow->PointArrowsTo(_enemy->Object());
  _flow->TurrentState(true);
  _flow->ShotButtonState(true);
  _flow->StartCheckFireTask(kFirstTip);
  // The driver and the enemy belong to the same tank: Fight takes the driver and finds the tank's
  // controller through it.
  co_await Fight(_driver, OnceMore);
  EndTips();
  _flow->FinishedStep2();
  Say(Hit);
  co_await Seconds{kWreckSeconds};

  // The player's controls are locked while the turret is brought forward, so that his input can't
  // work against it. They return before the driving lesson.
  _flow->TurrentState(false);
  _flow->ShotButtonState(false);
  _flow->PlayerTankLookForward();
  co_await _flow->Raised(_flow->_forwardRotationFinishedEvent);
  _flow->TurrentState(true);
  _flow->ShotButtonState(true);
}
