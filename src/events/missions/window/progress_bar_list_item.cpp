/*
 * Drives the mission rows: the state of a progress object is copied onto the bar, the buttons and
 * the alert mark, and a routine that runs while the row is enabled slides the bar to its new
 * value. The setup calls draw only the old progress; the movement starts once Animate finds the
 * last progress below the current one and Ready is true. The last progress lives in the data
 * object, not in the row, so a rebuilt row goes on from where the bar stood.
 */
#include "events/missions/window/progress_bar_list_item.h"

#include <algorithm>

#include "app/managers.h"
#include "app/scenes.h"
#include "app/services.h"
#include "core/analytics/events/commerce/store.h"
#include "data/missions/mission_data.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/missions/mission_entries.h"
#include "events/missions/mission_rewards.h"
#include "events/missions/missions_manager.h"
#include "events/missions/missions_set.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "garage/troop/troop_screens.h"
#include "match/start_battle_controller.h"
#include "ui/garage_audio.h"
#include "ui/kit/reward_tile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ProgressBarListItem);
REGISTER_COMPONENT(MissionListItem);
REGISTER_COMPONENT(MissionStepItem);

void ProgressBarListItem::Wire(Wiring& w) {
  w.Click(_collectButton, [this] { CollectReward(); });
  w.Click(_Goto, [this] { GoToScreen(); });
}

// Disabling the row in mid-movement loses nothing: the last progress holds the point reached, and
// the routine started by the next enabling goes on from there.
void ProgressBarListItem::OnEnabled() { Start(Animate()); }
void ProgressBarListItem::OnDisabled() { StopAll(); }

void ProgressBarListItem::Setup(const BarPtr& data) {
  if (!data) return;
  _data = data;
  UpdateAll();
}

void ProgressBarListItem::SetUpAssitant(const BarPtr& data, std::string_view taskName) {
  if (!data) return;
  // The name is stored before Setup, because UpdateAll reads it to choose between its two layouts.
  _taskName = taskName;
  Setup(data);
}

void ProgressBarListItem::SetUpAddedTask(const BarPtr& data, int index) {
  if (data) UpdataCollect(data, index);
}

void ProgressBarListItem::UpdateAll() {
  SetBar(ShownProgress());
  if (_taskName.contains("completeMission")) {
    _collectButton->SetActive(false);
    UpdateAlert(false);
    return _Goto->SetActive(_data->CanCollect());
  }
  _collectButton->SetActive(_data->CanCollect());
  UpdateAlert(_data->CanCollect());
  // A reward that can be collected shows the collect button, a collected one shows neither button,
  // and before that the way to the mission is offered.
  _Goto->SetActive(!_data->CanCollect() && !_data->Collected());
  ShowCollected(_data->Collected());
  _barPanel->SetActive(_data->ShowProgressBar() || _progressBarShow);
}

void ProgressBarListItem::UpdataCollect(const BarPtr& bar, int index) {
  _data = bar;
  SetBar(ShownProgress());
  _collectButton->SetActive(bar->CanCollect());
  UpdateAlert(bar->CanCollect());
  _Goto->SetActive(false);
  ShowCollected(bar->Collected());
  _barPanel->SetActive(_progressBarShow);
}

void ProgressBarListItem::ShowCollected(bool collected) {
  constexpr float kDimmed = 0.3f;
  if (_canvasGroup) _canvasGroup->SetAlpha(collected ? kDimmed : 1);
  _collectedSp->SetActive(collected);
  _collectedBg->SetActive(_data->CanCollect());
}

// The bar never starts above the current progress. That could happen if a mission of an earlier day
// had more progress.
float ProgressBarListItem::ShownProgress() const {
  // With a last progress of 0.8 and a current one of 0.3 this gives 0.3, which SetBar also stores,
  // so Animate sees no gap to cross.
  return std::min(_data->LastProgress(), _data->Progress());
}

void ProgressBarListItem::SetBar(float progress) {
  _progressBar->SetFillAmount(progress);
  _data->SetLastProgress(progress);
}

// The mark is shown if the player can collect the reward of any of the first four steps.
void ProgressBarListItem::UpdateAlert(bool show) {
  const MissionsSet* daily = App::MissionsManager().DailyMissions();
  // Without a daily set or completion steps the mark keeps the state it had, whatever `show` says.
  if (!_alert || !daily) return;
  const auto steps = daily->CompletionSteps();
  if (steps.empty()) return;
  _alert->SetActive(show ||
                    std::ranges::any_of(steps | std::views::take(4), &MissionItem::CanCollect));
}

void ProgressBarListItem::CollectReward() {
  // Hidden at once, so a second tap can't ask for the same reward before the next setup.
  _collectButton->SetActive(false);
  UpdateAlert(false);
}

Routine ProgressBarListItem::Animate() {
  while (true) {
    if (Ready && _data && _data->LastProgress() < _data->Progress()) {
      const float base = _data->LastProgress(), way = _data->Progress() - base;
      // This copy keeps the old data alive and lets the loop notice that the row has been given
      // other data, in which case it stops before writing to the new one.
      const BarPtr moving = _data;
      for (float time = 0; time < _sliderAnimationDeltaTime && moving == _data;
           time += Time::UnscaledDeltaTime()) {
        const float share = time / _sliderAnimationDeltaTime;
        // Starts fast and slows down: halfway through the time the factor is 0.5 * 1.5 = 0.75, so
        // a move from 0.2 to 0.6 already stands at 0.5.
        SetBar(base + way * share * (2 - share));
        co_await NextFrame{};
      }
      // The loop ends short of the full share, so the exact end is set here; otherwise a gap would
      // remain and start another movement.
      if (moving == _data) SetBar(_data->Progress());
    }
    co_await NextFrame{};
  }
}

void MissionListItem::Setup(const BarPtr& data) {
  SetupMission(data);
  ProgressBarListItem::Setup(data);
}

void MissionListItem::SetUpAssitant(const BarPtr& data, std::string_view taskName) {
  SetupMission(data);
  ProgressBarListItem::SetUpAssitant(data, taskName);
}

void MissionListItem::SetUpAddedTask(const BarPtr& data, int index) {
  SetupMission(data);
  ProgressBarListItem::SetUpAddedTask(data, index);
}

void MissionListItem::SetupMission(const BarPtr& data) {
  _mission = std::dynamic_pointer_cast<MissionItem>(data);
  // Data of another type leaves the texts and rewards as they were, and makes GoToScreen do
  // nothing.
  if (!_mission) return;
  _titleText->SetText(
      _mission->Data()->DescriptionWithParams({std::to_string(_mission->GoalAttribute)}));
  _currentProgress->SetText(
      fmt::format("{} / {}", _mission->CurrentAttribute, _mission->GoalAttribute));
  Rewards::ShowWithTips(_Rewards, MissionRewards::DailyRowOf(_mission->Data()->Rewards()),
                        _mission->CanCollect()  ? ui::RewardState::Ready
                        : _mission->Collected() ? ui::RewardState::Claimed
                                                : ui::RewardState::Plain);
}

void MissionListItem::CollectReward() {
  ProgressBarListItem::CollectReward();
  ui::Sounds().PlayRewardSound();
  if (!_mission) return;
  App::MissionsManager().CollectDailyMissionReward(_mission->UniqueId(), &*_missionRewardAnim);
}

void MissionListItem::GoToScreen() {
  if (!_mission) return;
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  using enum MissionData::GotoScreen;
  switch (_mission->Data()->MissionGotoScreen()) {
    case Upgrade:
      App::ShowUpgradeStore();
      Analytics::OpenCustomsStore();
      break;
    case Challenge:
      screens.ShowScreen(Screens::LevelSelection);
      // The screen is shown before its controller is asked for the tournament, and the return
      // skips the sound below.
      return ui::Get<LevelSelectController>()->TournamentSelected();
    case TaskProgress:
      App::ShowMissionsScreen();
      break;
    case FreeForAll:
      App::GoToOfflineFreeMode();
      break;
    case Conquest:
      App::GoToConquestMode();
      break;
    case DeathMatch:
      App::GoToDeathMatchMode();
      break;
    default:
      App::Get<StartBattleController>().NextBattle();
  }
  ui::Sounds().PlayBottomBarButtons();
}
