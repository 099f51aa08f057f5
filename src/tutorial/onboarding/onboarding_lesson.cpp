/*
 * Runs the first battle as one coroutine: it waits for the flow and the player's tank, then
 * teaches driving, aiming and firing in turn, and ends with the victory. A teaching step opens its
 * part of the controls through the flow, starts the flow's timed check for tips and waits until
 * its goal is met. The flow answers with events, which `BindTips` ties to the guide's hands, so
 * the steps themselves only have to hide a hand that is left over.
 */
#include "tutorial/onboarding/onboarding_lesson.h"

#include "battle/cameras/new_kill_cam.h"
#include "battle/input/key_hint.h"
#include "battle/staging/enter_trigger_event.h"
#include "battle/staging/follow_path_tank_controller.h"
#include "battle/tank/tank_controller.h"
#include "battle/visual/tank_body.h"
#include "engine/canvas/canvas.h"
#include "engine/physics/rigidbody.h"
#include "engine/world/component_class.h"
#include "match/hud/guns/gun_controls.h"
#include "tutorial/onboarding/cutscene.h"
#include "tutorial/onboarding/message_sequence_window.h"
#include "tutorial/onboarding/onboarding_flow.h"
#include "tutorial/onboarding/onboarding_guide.h"
#include "tutorial/onboarding/onboarding_signal_enemy.h"
#include "tutorial/onboarding/onboarding_tank_explosion.h"
#include "ui/build.h"

REGISTER_COMPONENT(OnboardingLesson);

Routine OnboardingLesson::Teach() {
  _flow = GetComponent<OnboardingFlow>();
  // The HUD and the tank may appear later than this component, so they are polled each frame. The
  // code below uses both without asking again.
  co_await WaitUntil([this] {
    const GameHud* hud = GameHud::Find();
    return _flow->IsReady() && hud && hud->LocalPlayerTank();
  });
  SceneObject& holder = Object().AddChild("Voice");
  holder.AddComponent<Canvas>().SetSortingOrder(12);
  _voice = &ui::Build<MessageSequenceWindow>(&holder);
  _voice->SetActive(true);
  GameHud::Find()->ShowControlsOnly();
  BindTips();

  co_await _flow->Raised(_opening->_cutSceneEnded);
  co_await TeachDriving();
  co_await TeachAiming();
  co_await TeachFiring();
  co_await ShowVictory();
}

void OnboardingLesson::BindTips() {
  OnboardingGuide& guide = _flow->Guide();
  // The handlers keep a reference to the guide itself, and `swipe` makes one handler for each
  // direction.
  const auto hide = [guide = Ref(&guide)] { guide->HideHands(); };
  const auto swipe = [guide = Ref(&guide)](bool right) {
    return [guide, right] { guide->ShowSwipe(right); };
  };
  _flow->_noMovementEvent.Bind(this, &OnboardingLesson::ShowMoveTip);
  _flow->_movedEvent2.Bind(this, hide);
  _flow->_dragLeftTipsEvent.Bind(this, swipe(false));
  _flow->_dragRightTipsEvent.Bind(this, swipe(true));
  _flow->_dragTipsHideEvent.Bind(this, hide);
  _flow->_fireTipsEvent.Bind(this, [this] {
    _flow->Guide().PointAt(GameHud::Find()->Guns().FireButton(),
                           TextForControls("lesson.fire.tip"));
  });
  _flow->_fireTipsHideEvent.Bind(this, hide);
  // These two go the other way: the player's shots and the enemy's hits are reported to the flow.
  _player->Fired().Bind(_flow.Get(), &OnboardingFlow::Fire);
  _enemy->HitReceivedEvent().Bind(_flow.Get(), &OnboardingFlow::EnemyHitPos);
}

void OnboardingLesson::ShowMoveTip() {
  const auto* stick = World::Current().FindFirst<VirtualJoystick>();
  if (!stick) return;
  // With a keyboard the hand points at the W label beside the stick, and at the stick itself if
  // there is no such label.
  SceneObject* key = HasMouseAndKeys() ? stick->Object().Parent()->Find("DriveKeys/W") : nullptr;
  _flow->Guide().PointAt(key ? *key : stick->Object(), TextForControls("lesson.drive.tip"));
}

// Teaches to drive to the goal. After a while the lesson goes on even if the player drives
// elsewhere.
Routine OnboardingLesson::TeachDriving() {
  constexpr float kFirstTip = 5, kEnoughSeconds = 20, kEnoughWay = 12;
  _voice->GoTo(Drive);
  _goal->SetActive(true);
  _flow->JoystickState(true);
  _flow->JoystickEffectState(true);
  if (auto* arrows = World::Current().FindFirst<OnboardingSignalEnemy>())
    arrows->PointTo(_goal->Object());
  _flow->StartCheckMoveTask(kFirstTip);

  // The handler stays bound to the lesson after this routine has ended, so the flag is shared with
  // it instead of being a local that would be gone.
  auto arrived = std::make_shared<bool>(false);
  _goal->_onTriggerEnter.Bind(this, [arrived] { *arrived = true; });
  float way = 0, driving = 0;
  for (Vector3 last = _player->Position(); !*arrived;) {
    co_await NextFrame{};
    const float step = glm::distance(last, _player->Position());
    last = _player->Position();
    way += step;
    // Only frames in which the tank has moved count as driving, so standing still never uses up
    // the time.
    if (step > 0) driving += Time::DeltaTime();
    if (way > 1) _flow->JoystickEffectState(false);
    // Both limits must be passed. After 25 seconds of driving over 10 units the loop goes on;
    // after 21 seconds and 13 units it ends without the goal.
    if (driving > kEnoughSeconds && way > kEnoughWay) break;
  }
  _flow->StopCheckScheduledTask();
  _flow->JoystickEffectState(false);
  _flow->Guide().HideHands();
  _goal->SetActive(false);
}

Routine OnboardingLesson::TeachAiming() {
  constexpr float kFirstTip = 4, kRestingTime = 0.3f;
  _voice->GoTo(WellDriven);
  if (auto* arrows = World::Current().FindFirst<OnboardingSignalEnemy>())
    arrows->PointTo(_enemy->Object());
  _driver->TurretFollow(_player->Object());
  _driver->StartMove();
  _flow->TurrentState(true);
  _flow->SetEnemyEnergyBar(true);
  _flow->StartCheckDargTask(kFirstTip);
  // Runs beside the wait below, and moves the enemy into view if the player does not find it.
  const RoutineHandle help = Start("BringEnemy", BringEnemy());
  _flow->StartCheckAnimEnemy(kRestingTime);
  co_await _flow->Raised(_flow->_aimToEnemyEvent);
  // `BringEnemy` has no end of its own. Left running, it would set the enemy moving again after
  // `StopMove`.
  help.Stop();
  _driver->StopMove();
  _flow->StopCheckScheduledTask();
  _flow->Guide().HideHands();
}

// Every 15 seconds, unless the player aims at the tank, the enemy is sent to a point 20 units
// ahead of the turret. With the player at (5, 0, 5) and the turret facing (0, 0, 1), that is (5,
// 0, 25). The point stays as it is until the next round, even if the turret turns meanwhile.
Routine OnboardingLesson::BringEnemy() {
  constexpr float kPatience = 15, kDistance = 20;
  for (;;) {
    co_await Seconds{kPatience};
    if (_flow->AimsAtTank()) continue;
    _driver->ResumeMove();
    _driver->MoveToTarget(_player->Position() + _player->Turret().Forward() * kDistance);
  }
}

Routine OnboardingLesson::TeachFiring() {
  constexpr float kFirstTip = 2.5f;
  _voice->GoTo(Fire);
  _flow->ShotButtonState(true);
  _flow->StartCheckFireTask(kFirstTip);
  const int energy = _enemy->Energy();
  const RoutineHandle help = Start("BringEnemy", BringEnemy());
  while (_enemy->IsAlive()) {
    // The first loss of energy changes the message, and the check of the current message keeps
    // this from running again. From here on the enemy shoots back.
    if (_enemy->Energy() < energy && _voice->Current() == Fire) {
      _voice->GoTo(OnceMore);
      _driver->Fire(true);
    }
    co_await NextFrame{};
  }
  help.Stop();
}

// Shows the last shell's flight once more in slow motion. The enemy explodes only at its end.
Routine OnboardingLesson::ShowVictory() {
  constexpr float kWreckSeconds = 3.2f, kRoomForFlight = 14;
  _voice->GoTo(Quiet);
  _voice->EndSkipping();
  _flow->StopCheckScheduledTask();
  _flow->FinishTutorial();
  _flow->Guide().HideHands();
  _driver->Fire(false);
  _flow->EnemyDead(_enemy->Object());
  _flow->HideHud();
  _flow->DisableOrbitCamera();
  _flow->DisableTankTotation();
  // At 14 units or less the kill camera is left out, and the enemy breaks at once.
  const bool hasRoom = glm::distance(_player->Position(), _enemy->Position()) > kRoomForFlight;
  if (auto* camera = World::Current().FindFirst<NewKillCam>(); camera && hasRoom) {
    _flow->StartKillCam();
    co_await _flow->Raised(camera->_OnFinish);
  }
  BreakEnemy();
  _voice->GoTo(Victory);
  _flow->EnemyKilled(kWreckSeconds);
  co_await _flow->Raised(_flow->_killedDelayEvent);
  _voice->SetActive(false);
  _flow->ShowReward();
}

void OnboardingLesson::BreakEnemy() {
  auto* body = dynamic_cast<TankBody*>(&_enemy->TankVisual());
  // Another kind of visual has no parts to throw here, and just explodes.
  if (!body) return _enemy->Explode();
  // Parts without a mass of their own are effects.
  for (SceneObject* part : body->Object().Children()) {
    // The tag has to be set before the explosion below, which would otherwise give the effects a
    // body and throw them too.
    if (!part->GetComponent<Rigidbody>()) part->tag = "IgnoreExplosion";
  }
  body->LeaveExplosionToScene();
  _enemy->Explode();
  body->Object().GetOrAddComponent<OnboardingTankExplosion>().Explode();
}
