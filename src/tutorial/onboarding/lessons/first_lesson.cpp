/*
 * Runs the frame around a lesson: it waits for the battle, builds the message window, binds the
 * tips, lets the lesson prepare itself, and starts teaching when the opening flight has ended. The
 * other methods are the steps that lessons put together. Waiting steps are routines that look at
 * the battle once a frame, and helpers without an end of their own run beside them until they are
 * stopped.
 */
#include "tutorial/onboarding/lessons/first_lesson.h"

#include "battle/input/key_hint.h"
#include "battle/staging/enter_trigger_event.h"
#include "battle/staging/follow_path_tank_controller.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/canvas.h"
#include "engine/world/component_class.h"
#include "match/hud/guns/gun_controls.h"
#include "tutorial/onboarding/cutscene.h"
#include "tutorial/onboarding/lessons/message_sequence_window.h"
#include "tutorial/onboarding/onboarding_checks.h"
#include "tutorial/onboarding/onboarding_guide.h"
#include "ui/build.h"

REGISTER_COMPONENT(FirstLesson);

Routine FirstLesson::Run() {
  _checks = GetComponent<OnboardingChecks>();
  co_await WaitUntil([this] {
    // The HUD and the player's tank may appear later than this object, and the bindings below need
    // both.
    const GameHud* hud = GameHud::Find();
    return _checks->IsReady() && hud && hud->LocalPlayerTank();
  });
  SceneObject& holder = Object().AddChild("Voice");
  holder.AddComponent<Canvas>().SetSortingOrder(12);
  // Must be set before Prepare and Teach, because Say goes through it. The cast demands that the
  // layout's root is such a window.
  _voice = static_cast<MessageSequenceWindow*>(
      &ui::Build("MessageSequenceWindow", &holder, {.name = _words}));
  _voice->SetActive(true);
  GameHud::Find()->ShowControlsOnly();
  BindTips();
  Prepare();

  co_await _checks->Raised(_opening->_cutSceneEnded);
  co_await Teach();
}

void FirstLesson::Say(int message) { _voice->GoTo(message); }

void FirstLesson::EndTips() {
  // The checks stop first, so that none of them is left to bring back the hands hidden next.
  _checks->StopCheckScheduledTask();
  _checks->Guide().HideHands();
}

void FirstLesson::BindTips() {
  OnboardingGuide& guide = _checks->Guide();
  const auto hide = [guide = Ref(&guide)] { guide->HideHands(); };
  // Makes a handler for one direction. It holds its own Ref, since it is called long after this
  // method has returned.
  const auto swipe = [guide = Ref(&guide)](bool right) {
    return [guide, right] { guide->ShowSwipe(right); };
  };
  _checks->_noMovementEvent.Bind(this, &FirstLesson::ShowMoveTip);
  _checks->_movedEvent2.Bind(this, hide);
  _checks->_dragLeftTipsEvent.Bind(this, swipe(false));
  _checks->_dragRightTipsEvent.Bind(this, swipe(true));
  _checks->_dragTipsHideEvent.Bind(this, hide);
  _checks->_fireTipsEvent.Bind(this, [this] {
    _checks->Guide().PointAt(GameHud::Find()->Guns().FireButton(),
                             TextForControls("lesson.fire.tip"));
  });
  _checks->_fireTipsHideEvent.Bind(this, hide);
  _player->Fired().Bind(_checks.Get(), &OnboardingChecks::Fire);
}

void FirstLesson::ShowMoveTip() {
  const auto* stick = World::Current().FindFirst<VirtualJoystick>();
  if (!stick) return;
  // With a keyboard the tip points at the drawn W key, looked up beside the stick. If it isn't
  // found, the stick itself is used.
  SceneObject* key = HasMouseAndKeys() ? stick->Object().Parent()->Find("DriveKeys/W") : nullptr;
  _checks->Guide().PointAt(key ? *key : stick->Object(), TextForControls("lesson.drive.tip"));
}

Routine FirstLesson::TeachDriving() {
  constexpr float kFirstTip = 5, kEnoughSeconds = 20, kEnoughWay = 12;
  _goal->SetActive(true);
  _checks->JoystickState(true);
  _checks->JoystickEffectState(true);
  _checks->PointArrowsTo(_goal->Object());
  _checks->StartCheckMoveTask(kFirstTip);

  // Shared with the trigger's handler, which stays bound when this routine and its local variables
  // are gone.
  auto arrived = std::make_shared<bool>(false);
  _goal->_onTriggerEnter.Bind(this, [arrived] { *arrived = true; });
  float way = 0, driving = 0;
  for (Vector3 last = _player->Position(); !*arrived;) {
    co_await NextFrame{};
    const float step = glm::distance(last, _player->Position());
    last = _player->Position();
    way += step;
    // Only frames in which the tank moved count, so standing still brings the end no nearer.
    if (step > 0) driving += Time::DeltaTime();
    if (way > 1) _checks->JoystickEffectState(false);
    // Both limits must be passed. At half a unit per second the 20 seconds are over after 10
    // units, and the step goes on until the way exceeds 12, after about 24 seconds.
    if (driving > kEnoughSeconds && way > kEnoughWay) break;
  }
  EndTips();
  _checks->JoystickEffectState(false);
  _goal->SetActive(false);
}

Routine FirstLesson::BringEnemy(Ref<FollowPathTankController> enemy) {
  constexpr float kPatience = 15;
  // Has no end of its own; whoever starts it has to stop it.
  for (;;) {
    co_await Seconds{kPatience};
    if (_checks->AimsAtTank()) continue;
    enemy->ResumeMove();
    enemy->MoveToTarget(OpenPlace());
  }
}

// Straight ahead if nothing is in the way there, or else as little aside as possible.
Vector3 FirstLesson::OpenPlace() const {
  constexpr float kNearest = 10, kFarthest = 20, kRoom = 5, kStep = 20;
  const Vector3 view = _player->Turret().Forward();
  for (float aside = 0; aside < 180; aside += kStep) {
    for (const float turn : {aside, -aside}) {
      const Vector3 direction = Yaw(turn) * view;
      const auto wall = _player->FireInDirection(direction);
      // A wall at 18 leaves 13, and the tank is sent there. A wall at 12 leaves 7, which is too
      // near, so the next direction is tried. A wall at 40 leaves 35, cut to 20.
      const float room = wall ? wall->distance - kRoom : kFarthest;
      if (room >= kNearest) return _player->Position() + direction * std::min(room, kFarthest);
    }
  }
  // Everything is blocked up to 160 degrees on both sides: take the nearest distance ahead
  // regardless.
  return _player->Position() + view * kNearest;
}

Routine FirstLesson::Fight(Ref<FollowPathTankController> enemy, int afterHit) {
  const Ref<TankController> tank = enemy->GetComponent<TankController>();
  const int energy = tank->Energy();
  // Started under a name because a lesson that stops the routine around this fight never reaches
  // help.Stop() below, and must stop the helper by name, as ArenaLesson::EndHunt does.
  const RoutineHandle help = Start("BringEnemy", BringEnemy(enemy));
  for (bool hit = false; tank->IsAlive(); co_await NextFrame{}) {
    // Any change from the first energy counts as the hit. A tank that dies of it ends the loop
    // before the message is said.
    if (hit || tank->Energy() == energy) continue;
    hit = true;
    Say(afterHit);
    enemy->Fire(true);
  }
  help.Stop();
  enemy->Fire(false);
}

void FirstLesson::EndWith(int message, float seconds) {
  EndTips();
  _checks->FinishTutorial();
  // Comes before the last message, so that skipping is no longer offered while it is read.
  _voice->EndSkipping();
  Say(message);
  Invoke("LeaveField", seconds, [this] { LeaveField(); });
}

// Keys would still drive the tank behind the window.
void FirstLesson::LeaveField() {
  _voice->SetActive(false);
  _checks->JoystickState(false);
  _checks->TurrentState(false);
  _checks->ShotButtonState(false);
}
