/*
 * Fills one row of the missions page from a mission's state and the definition found by its id.
 * Setup stores both, and the animation and the button later work from what it stored, so they
 * depend on the last Setup. The title and the progress are computed by static functions that need
 * no row. Whether a mission is ready or finished is decided by MissionRules, not here.
 */
#include "events/missions/window/new_mission_item.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/analytics/events/tutorial.h"
#include "core/text/format.h"
#include "data/missions/new_mission_data.h"
#include "data/progress/rank_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/missions/mission_rewards.h"
#include "events/missions/mission_rules.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(NewMissionItem);

using HandlerResponses::NewMissionState;

namespace {

const char* MissionIcon(NewMissionType type) {
  using enum NewMissionType;
  switch (type) {
    case NEWBUILDTANKSOLT:
    case NEWKILL:
    case NEWHASTANK:
    case NEWGETCHALLENGE:
    case NEWLEAGUE:
    case NEWMILITARY:
      return "trophy";
    case NEWCLAIMSEVEN:
      return "calendar";
    case NEWADDCLAN:
    case NEWAPPLYCLANHELP:
      return "clan";
    case NEWUPGRADETANK:
    case NEWUPGRADETECH:
      return "wrench";
    case NEWOPENCHEST:
    case NEWFREECLAIMCHEST:
    case NEWCHEST:
    case NEWOPENSENIORCHEST:
      return "chest";
    case NEWADDTOWER:
      return "dice";
    case NEWUSEPROP:
      return "cards";
    case NEWUSEAMMO:
      return "ammo";
    case NEWWATCHADS:
      return "video";
    case NEWRECHARGE:
      return "cart";
    case NEWCOMPLETE:
      return "star";
    // A type without a case of its own gets this icon, so a new type still shows something.
    default:
      return "swords";
  }
}

}  // namespace

std::string NewMissionItem::TitleOf(const NewMissionData& definition,
                                    const NewMissionState& mission) {
  // The text of this mission contains its score. The texts of similar missions contain the rank for
  // that score.
  static constexpr std::string_view kPlainScore = "96c924b9-cdc1-4b1d-8bd1-6fd45347ff49";
  // The target is the only argument unless a branch below changes the list.
  FormatArguments parameters{Format("{0:N0}", mission.target)};
  if (mission.type == "newMilitary") {
    const auto rank = App::Ranks().GetByScore(mission.trigger);
    // The number also stands in when no rank matches the score, which keeps the null rank from
    // being read below.
    const bool plain = mission.missionId == UniqueId::ParseOrEmpty(kPlainScore) || !rank;
    parameters = {plain ? std::to_string(mission.trigger) : rank->Title()};
  } else if (mission.trigger >= 1 && mission.type != "newChallengeVictory") {
    // The trigger goes in front, so the target becomes the second argument. Trigger 3 and target
    // 10 give "3", "10"; trigger 0 gives just "10". Translated texts depend on this order.
    parameters.insert(parameters.begin(), std::to_string(mission.trigger));
  }
  return definition.DescriptionWithParams(parameters);
}

std::pair<int, int> NewMissionItem::ProgressOf(const NewMissionData& definition,
                                               const NewMissionState& mission) {
  // Progress beyond the goal is cut, so 12 of 10 shows as 10 of 10. The target must not be
  // negative, since std::clamp needs ordered bounds.
  const int done = std::clamp(mission.progress, 0, mission.target);
  if (definition.MissionType() != NewMissionType::NEWHASTANK) return {done, mission.target};
  // This mission has only one step, so the shown progress is the number of the player's tanks.
  const auto tanks = std::ssize(App::UserProfile().Inventory().Items<TankItem>());
  const bool finished = MissionRules::IsFinished(mission);
  // With a trigger of 5, three tanks give 3 of 5 and seven give 5 of 5. A finished mission shows 5
  // of 5 whatever the inventory holds now, so it cannot seem to go backwards.
  return {finished ? mission.trigger : std::min(static_cast<int>(tanks), mission.trigger),
          mission.trigger};
}

void NewMissionItem::Wire(Wiring& w) { w.Click(_goToButtonGo, &NewMissionItem::GoToButtonAction); }

void NewMissionItem::Setup(const NewMissionState& data) {
  // The hand must stay if only the mission's progress has changed.
  if (data.missionId != newMission.missionId) SetTutorial(false);
  newMission = data;
  newMissionData = App::NewMissions().Get(data.missionId);
  // An id without a definition hides the row and leaves its old texts untouched. The stored
  // definition is then empty, which the button and the animation check for.
  if (!newMissionData) return SetActive(false);

  const bool ready = MissionRules::IsReady(data), finished = MissionRules::IsFinished(data);
  _titleText->SetText(TitleOf(*newMissionData, data));
  _icon->SetSprite(ui::Theme::Icon(MissionIcon(newMissionData->MissionType())));
  const auto [done, target] = ProgressOf(*newMissionData, data);
  _progress->Show(done, target);
  _readyGlow->SetActive(ready);
  _collectedPanelGo->SetActive(finished);
  // The mask depends on the collected flag alone, while the panel above and the button below
  // follow IsFinished.
  _mask->SetActive(data.rewardCollected);
  _goToButtonGo->SetActive(!finished);

  Rewards::ShowWithTips(_rewards,
                        MissionRewards::RowOf(MissionRewards::OfNewMission(data.missionId)),
                        ready ? ui::RewardState::Ready : ui::RewardState::Plain);
}

void NewMissionItem::SetNext(bool isNext) {
  ui::Theme::Apply(*_goToButtonGo,
                   isNext ? ui::Theme::ButtonStyle::Primary : ui::Theme::ButtonStyle::Secondary);
}

void NewMissionItem::PlayRewardAnim() {
  // The stored state must still be the ready one, so this has to run before Setup receives the
  // state with the reward collected.
  if (!newMissionData || !MissionRules::IsReady(newMission)) return;
  for (const auto& reward : _rewards)
    if (reward->ActiveSelf()) ui::Animate(reward->Object(), "bump");
  ui::Animate(*_collectedPanelGo, "stamp");
}

void NewMissionItem::GoToButtonAction() {
  ui::Sounds().PlayBottomBarButtons();
  // The sound plays in any case, but without a definition there is nowhere to go.
  if (newMissionData) newMissionData->GoToScreen();
}

void NewMissionItem::SetTutorial(bool show) {
  _handTip->SetActive(show);
  // Only showing the hand is reported. Setup and OnDisabled call this with false, often with no
  // hand on screen, and must not count as tutorial steps.
  if (show) Analytics::FinishMissionTutorial();
}
