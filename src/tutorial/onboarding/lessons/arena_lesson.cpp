#include "tutorial/onboarding/lessons/arena_lesson.h"

#include "battle/session/tank_network_manager.h"
#include "battle/staging/follow_path_tank_controller.h"
#include "battle/tank/tank_controller.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "tutorial/onboarding/lessons/message_sequence_window.h"
#include "tutorial/onboarding/onboarding_flow_arena.h"
#include "ui/build.h"

REGISTER_COMPONENT(ArenaSteps);
REGISTER_COMPONENT(ArenaLesson);

namespace {

constexpr float kLastWords = 3;

}  // namespace

void ArenaLesson::Prepare() {
  _flow = GetComponent<OnboardingFlowArena>();
  for (const auto& raider : _raiders)
    raider->GetComponent<TankController>()->KilledEvent().Bind(this, &ArenaLesson::CountKill);
}

void ArenaLesson::ShowTask() {
  SceneObject& holder = Object().AddChild("Steps");
  holder.AddComponent<Canvas>().SetSortingOrder(10);
  _flow->SetSteps(ui::Build<ArenaSteps>(&holder).Marks());
  GameHud::Find()->ShowGameTimeOnly();
  GameHud::Find()->UpdateGameTime(Session().GameRules()->TimeSeconds());
}

Routine ArenaLesson::Teach() {
  ShowTask();
  Say(Drive);
  co_await AwaitFirstMove();
  _flow->FinishedStep0();
  Say(Hunt);
  _flow->_timeUpEvent.Bind(this, [this] { Start(ShowTimeIsUp()); });
  _flow->StartGameTime();
  Start("ShowHowToFight", ShowHowToFight());
  Start("SendRaiders", SendRaiders());
}

// The clock waits for the player, but not for ever.
Routine ArenaLesson::AwaitFirstMove() {
  constexpr float kFirstTip = 4, kPatience = 20;
  auto moved = std::make_shared<bool>(false);
  _flow->_movedEvent.BindOnce(this, [moved] { *moved = true; });
  _flow->JoystickEffectState(true);
  _flow->StartCheckMove();
  _flow->StartCheckMoveTask(kFirstTip);
  for (float clock = 0; !*moved && clock < kPatience; clock += Time::DeltaTime())
    co_await NextFrame{};
  _flow->JoystickEffectState(false);
  EndTips();
}

// Each raider drives to the player when the one before is destroyed.
Routine ArenaLesson::SendRaiders() {
  for (const auto& raider : _raiders) {
    _flow->PointArrowsTo(raider->Object());
    raider->TurretFollow(_player->Object());
    raider->StartMove();
    co_await Fight(raider, Quiet);
  }
}

Routine ArenaLesson::ShowHowToFight() {
  constexpr float kFirstTip = 4, kRestingTime = 0.3f, kFirstFireTip = 2.5f;
  _flow->StartCheckDargTask(kFirstTip);
  _flow->StartCheckAnimEnemy(kRestingTime);
  co_await _flow->Raised(_flow->_aimToEnemyEvent);
  EndTips();
  _flow->StartCheckFireTask(kFirstFireTip);
}

void ArenaLesson::CountKill() {
  if (_flow->TutorialFinished()) return;  // A last shell may arrive when the time is up.
  Stop("ShowHowToFight");
  EndTips();
  _flow->FinishedStep1();
  _flow->IncrementScore();
  _flow->ShowStep(++_kills);
  // He may have found another raider than the one that was sent to him.
  if (_kills < std::ssize(_raiders)) return Say(Quiet);
  EndHunt(Victory);
  _flow->ShowRewardDelay();
}

Routine ArenaLesson::ShowTimeIsUp() {
  EndHunt(TimeUp);
  _flow->ShotButtonState(false);
  co_await Seconds{kLastWords};
  _flow->ShowReward();
}

void ArenaLesson::EndHunt(int message) {
  for (const char* routine : {"SendRaiders", "ShowHowToFight", "BringEnemy"}) Stop(routine);
  for (const auto& raider : _raiders) {
    raider->Fire(false);
    raider->StopMove();
  }
  _flow->AccoladeState(false);  // Its banners would lie below the message.
  // The clock has stopped. The words beside its last number would stay.
  GameHud::Find()->ShowGameTimeOnly();
  EndWith(message, kLastWords);
}
