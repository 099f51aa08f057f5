/*
 * Fills the small mission card on the home screen and runs the routine that makes it appear and
 * vanish in turn. Updates from the manager, enabling the widget and changes of windows all lead to
 * Init, which checks the conditions and starts RotationMission if they hold. A single routine is
 * kept in _rotation, and stopping it goes together with hiding the card. ShowNextMission picks the
 * content and also decides which of the two buttons lies on the card.
 */
#include "events/missions/window/mission_in_home_item.h"

#include "app/catalogue.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "data/missions/main_mission_data.h"
#include "data/missions/new_mission_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/missions/mission_entries.h"
#include "events/missions/mission_rules.h"
#include "events/missions/missions_manager.h"
#include "events/missions/window/missions_window.h"
#include "events/missions/window/new_mission_item.h"
#include "garage/home/garage_home.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/window.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MissionInHomeItem);
REGISTER_COMPONENT(AssistantController);

using HandlerResponses::NewMissionState;

// Time for the "vanish" animation. It is taken out of endTime and does not lengthen the cycle.
static constexpr float kLeaveSeconds = 0.25f;

void MissionInHomeItem::Setup(const NewMissionState& data) {
  const auto definition = App::NewMissions().Get(data.missionId);
  // An id that the catalogue does not know leaves the card with its earlier content.
  if (!definition) return;
  const auto [done, target] = NewMissionItem::ProgressOf(*definition, data);
  Show(NewMissionItem::TitleOf(*definition, data), done, target);
}

void MissionInHomeItem::Setup(const HandlerResponses::MainMissionState& data,
                              const Def<MainMissionData>& definition) {
  Show(definition->DescriptionWithParams({std::to_string(data.target)}), data.progress,
       data.target);
}

void MissionInHomeItem::Show(std::string title, int progress, int target) {
  const bool canCollect = progress >= target;
  _titleText->SetText(std::move(title));
  // The text is clamped to the target, so 7 of 5 reads as 5 / 5.
  _progressText->SetText(Format("{0:N0} / {1:N0}", std::clamp(progress, 0, target), target));
  // A target of zero would divide by zero and is shown as a full bar instead. With 3 of 4 the bar
  // is filled to 0.75.
  _progressSlider->SetFillAmount(
      target > 0 ? static_cast<float>(progress) / static_cast<float>(target) : 1);
  _canCollectGo->SetActive(canCollect);
  _backgroundImage->SetColor(canCollect ? _collectBackgroundColor : _normalBackgroundColor);
}

void AssistantController::Wire(Wiring& w) {
  w.Click(_openButton, &AssistantController::ShowMissions);
  w.Click(_openMainButton, &AssistantController::ShowMainMissions);
  w.StartsHidden(_Assistant, _openMainButton);
}

void AssistantController::OnCreated() {
  App::MissionsManager().NewMissionsUpdated.Bind(this, &AssistantController::SetUp);
  App::MissionsManager().MainMissionsUpdated.Bind(this, &AssistantController::SetUp);
  App::ScreenManager()->ShowWindowEvent.Bind(this, &AssistantController::TaskAnimReset);
}

void AssistantController::OnEnabled() { Init(false); }

void AssistantController::OnDisabled() {
  // The card is hidden as well, because the stopped routine can no longer do it.
  StopAll();
  SetIn(false);
}

// A list of new missions is needed even if the card would show the main mission.
bool AssistantController::MissionRotation() {
  return !App::MissionsManager().AllNewMission().empty() &&
         App::GetTutorialsDate(TutorialType::Missions, 2);
}

void AssistantController::SetUp() {
  // The call also refreshes the card, so a rotation that is already running goes on with the new
  // content and keeps its timing.
  if (!ShowNextMission()) {
    _rotation.Stop();
    SetIn(false);
  } else if (!_rotation.IsRunning()) {
    Init(false);
  }
}

// Shows the main mission first. Without one, shows a mission whose reward can be collected, or else
// one that is not finished.
bool AssistantController::ShowNextMission() {
  const MissionsManager& manager = App::MissionsManager();
  const auto* main = manager.MainMission();
  // The mission and its definition are both needed, because the card's title comes from the
  // definition.
  const bool showsMain = main && manager.MainMissionDefinition();
  _openMainButton->SetActive(showsMain);
  _openButton->SetActive(!showsMain);
  if (showsMain) {
    newMissionItemGo->Setup(*main, manager.MainMissionDefinition());
    return true;
  }
  // A copy, since the next step removes missions that are already collected and those that stand
  // for finishing the others.
  std::vector<NewMissionState> open = manager.AllNewMission();
  std::erase_if(open, [](const NewMissionState& mission) {
    return mission.rewardCollected || MissionRules::IsCompletion(mission);
  });
  if (open.empty()) return false;
  const auto ready = std::ranges::find_if(open, MissionRules::IsReady);
  // If the second of three open missions is ready, it is shown. If none is ready, the first one
  // is.
  newMissionItemGo->Setup(ready == open.end() ? open.front() : *ready);
  return true;
}

void AssistantController::Init(bool isTutorial) {
  // ShowNextMission stands last because it changes the card, which is pointless if the rotation
  // may not run.
  if (!ActiveInHierarchy() || !MissionRotation() || !ShowNextMission()) return;
  // The first appearance comes after one second for the tutorial, and otherwise after onShowTime.
  onShowTimeTemp = isTutorial ? 1 : onShowTime;
  // The old routine must end first, or two of them would show and hide the same card.
  _rotation.Stop();
  _rotation = Start(RotationMission());
}

Routine AssistantController::RotationMission() {
  // With the default values the card first appears after 6 seconds. It then stays for 8, takes
  // 0.25 to vanish and is away for 11.75, so it returns every 20 seconds.
  co_await Seconds{onShowTimeTemp};
  while (true) {
    // Chosen anew in each round. The result can be ignored, because SetUp stops the rotation when
    // an update leaves nothing to show.
    ShowNextMission();
    SetIn(true);
    ui::Animate(*_Assistant, "pop");
    co_await Seconds{startTime};
    ui::Animate(*_Assistant, "vanish");
    // The object must stay active until the animation has played, so SetIn(false) comes after this
    // pause.
    co_await Seconds{kLeaveSeconds};
    SetIn(false);
    co_await Seconds{endTime - kLeaveSeconds};
  }
}

void AssistantController::SetIn(bool isIn) {
  _animPlayingStatus = isIn;
  _Assistant->SetActive(isIn);
}

void AssistantController::TaskAnimReset(bool reset) {
  // True stops and hides the card at once. False starts it again, but only on the garage's home
  // and if no rotation is running, so that the timing is not reset.
  if (reset) {
    _rotation.Stop();
    SetIn(false);
  } else if (!_rotation.IsRunning() && App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) {
    Init(false);
  }
}

void AssistantController::ShowMissions() {
  App::RecordTutorialDate("DailyMissionTutorial");
  ui::Sounds().PlayPopUpOpen();
  App::ShowMissionsScreen();
}

void AssistantController::ShowMainMissions() {
  ShowMissions();
  // Fetched after ShowMissions has asked for the screen, so that the choice of tab follows its
  // opening.
  const auto page = ui::Get<MissionsWindow>();
  page->DailyMissions();
  page->ChoseTab(0);
}
