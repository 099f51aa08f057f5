/*
 * Runs the onboarding battle as one chain of routines, in which each step is awaited before the
 * next begins. A step says its message, gives the player one more control through the flow, starts
 * a check there and then waits for an event, a time limit or the end of a fight. The last step
 * takes the controls away again, replays the shot if there is room, breaks the enemy and hands
 * over to the reward.
 */
#include "tutorial/onboarding/lessons/onboarding_lesson.h"

#include "battle/cameras/new_kill_cam.h"
#include "battle/staging/follow_path_tank_controller.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/tank_body.h"
#include "engine/physics/rigidbody.h"
#include "engine/world/component_class.h"
#include "match/hud/guns/gun_controls.h"
#include "tutorial/onboarding/lessons/message_sequence_window.h"
#include "tutorial/onboarding/onboarding_flow.h"
#include "tutorial/onboarding/onboarding_tank_explosion.h"

REGISTER_COMPONENT(OnboardingLesson);

void OnboardingLesson::Prepare() {
  _flow = GetComponent<OnboardingFlow>();
  // Each hit stores its place in the flow, but `ShowVictory` replaces it with the enemy's own
  // position before it starts the kill camera.
  _enemy->HitReceivedEvent().Bind(_flow.Get(), &OnboardingFlow::EnemyHitPos);
}

Routine OnboardingLesson::Teach() {
  Say(Drive);
  co_await TeachDriving();
  co_await TeachAiming();
  co_await TeachScope();
  co_await TeachFiring();
  co_await ShowVictory();
}

Routine OnboardingLesson::TeachAiming() {
  constexpr float kFirstTip = 4, kRestingTime = 0.3f;
  Say(WellDriven);
  _flow->PointArrowsTo(_enemy->Object());
  _driver->TurretFollow(_player->Object());
  _driver->StartMove();
  _flow->TurrentState(true);
  _flow->SetEnemyEnergyBar(true);
  _flow->StartCheckDargTask(kFirstTip);
  // Runs beside the aiming check, so the handle is kept to end it as soon as the player has aimed.
  const RoutineHandle help = Start("BringEnemy", BringEnemy(_driver));
  _flow->StartCheckAnimEnemy(kRestingTime);
  // The check needs at least one physics step to pass, so its event cannot come before this line
  // listens.
  co_await _flow->Raised(_flow->_aimToEnemyEvent);
  help.Stop();
  _driver->StopMove();
  EndTips();
}

// One tap on the scope shows the enemy from near. Then the player can fire as he likes.
Routine OnboardingLesson::TeachScope() {
  constexpr float kPatience = 10, kLookSeconds = 1.5f;
  Say(Scope);
  _flow->ScopeButtonState(true);
  _flow->Guide().PointAt(GameHud::Find()->Guns().ScopeButton().Object(), "");
  // Shared, because the handler stays bound when the player lets the time run out, and may then be
  // called after this routine has ended.
  const auto opened = std::make_shared<bool>(false);
  _flow->_scopeEnableEvent.BindOnce(this, [opened] { *opened = true; });
  _flow->StartCheckScopeState();
  // The scope is offered but not demanded: after ten seconds the lesson goes on without it, and
  // then the extra look of 1.5 seconds is left out.
  for (float waited = 0; !*opened && waited < kPatience; waited += Time::DeltaTime())
    co_await NextFrame{};
  EndTips();
  if (*opened) co_await Seconds{kLookSeconds};
  _flow->CancelScopeState();
}

Routine OnboardingLesson::TeachFiring() {
  constexpr float kFirstTip = 2.5f;
  Say(Fire);
  _flow->ShotButtonState(true);
  _flow->StartCheckFireTask(kFirstTip);
  co_await Fight(_driver, OnceMore);
}

// Shows the last shell's flight once more in slow motion. The enemy explodes only at its end.
Routine OnboardingLesson::ShowVictory() {
  constexpr float kWreckSeconds = 3.2f, kRoomForFlight = 14;
  Say(Quiet);
  _flow->CancelScopeState();
  Voice().EndSkipping();
  EndTips();
  _flow->FinishTutorial();
  _flow->EnemyDead(_enemy->Object());
  _flow->HideHud();
  _flow->DisableOrbitCamera();
  _flow->DisableTankTotation();
  // A shell that flies 14 units or less gives too short a replay, so the enemy then breaks at
  // once.
  const bool hasRoom = glm::distance(_player->Position(), _enemy->Position()) > kRoomForFlight;
  if (auto* camera = World::Current().FindFirst<NewKillCam>(); camera && hasRoom) {
    _flow->StartKillCam();
    co_await _flow->Raised(camera->_OnFinish);
  }
  BreakEnemy();
  Say(Victory);
  _flow->EnemyKilled(kWreckSeconds);
  // The wreck stays in view for 3.2 seconds, until `EnemyKilled` has led to this event.
  co_await _flow->Raised(_flow->_killedDelayEvent);
  Voice().SetActive(false);
  _flow->ShowReward();
}

void OnboardingLesson::BreakEnemy() {
  // Only a `TankBody` can be taken apart. Any other visual gets the plain explosion.
  auto* body = dynamic_cast<TankBody*>(&_enemy->TankVisual());
  if (!body) return _enemy->Explode();
  // Parts without a mass of their own are effects.
  for (SceneObject* part : body->Object().Children()) {
    if (!part->GetComponent<Rigidbody>()) part->tag = "IgnoreExplosion";
  }
  body->LeaveExplosionToScene();
  _enemy->Explode();
  body->Object().GetOrAddComponent<OnboardingTankExplosion>().Explode();
}
