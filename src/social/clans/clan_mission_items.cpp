/*
 * Fills the clan mission's card, its table of levels and the rows of member contributions, and
 * animates progress on the card. `Setup` queues snapshots, and `ShowNext` makes the next one
 * `Data`. A snapshot without animation is drawn in its final state at once; one with animation is
 * drawn in its old state, and `AnimateToData` moves it to the new one before it fetches the next.
 * `_hasAnimationToShow` holds the queue back in the meantime.
 */
#include "social/clans/clan_mission_items.h"

#include "app/clock.h"
#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "data/missions/clan_mission_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/rewards/popups/daily_mission_reward.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/kit/ranking.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanMissionLevelRewardItem);
REGISTER_COMPONENT(ClanMissionListItem);
REGISTER_COMPONENT(ClanMissionContributionItem);

using Transition = ClanMissionTransition;

namespace {

// Groups the digits: 12500 becomes 12,500 where the comma is the separator.
std::string Grouped(int number) { return Format("{0:N0}", number); }

}  // namespace

void ClanMissionLevelRewardItem::SetUp(int rewardLevel, std::string condition, int rewardGoldNumber,
                                       bool reached) {
  _rewardLevelText->SetText(LocalizationKey("missions.week.level").GetLocalized(rewardLevel));
  _reachConditionText->SetText(std::move(condition));
  _rewardGoldNumberText->SetText(std::to_string(rewardGoldNumber));
  _reachedMark->SetActive(reached);
}

void ClanMissionListItem::Wire(Wiring& w) {
  w.Click(_collectButton, &ClanMissionListItem::CollectReward);
  w.Click(_gotoButton, &ClanMissionListItem::GoToScreen);
}

void ClanMissionListItem::OnDisabled() {
  // Hiding the card cuts the animation short. If one was pending, the card jumps to its final
  // state, so that it doesn't come back with a half-moved bar.
  _animation.Stop();
  if (!_hasAnimationToShow || !Data) return;
  // Must be cleared, or `ShowNext` would take nothing more from the queue.
  _hasAnimationToShow = false;
  SetUIHard();
}

void ClanMissionListItem::Setup(const ClanMissionUIData& data) {
  if (!data.mission) return;
  // Data equal to what is shown doesn't enter the queue. It renews the mission and the collect
  // controls, and leaves a running animation alone.
  if (Data == data) {  // The reward may have been collected.
    Data->mission = data.mission;
    return SetCollectUI();
  }
  // A screen may pass the same snapshot several times while it waits; it is queued once, so its
  // animation doesn't repeat.
  if (std::ranges::count(_queuedDatas, data) == 0) _queuedDatas.push_back(data);
  ShowNext();
  Animate();
}

// Goes through the queue up to the first snapshot that needs an animation. With a plain one, a
// level-up and a third waiting, the plain one is drawn, the level-up is shown in its old state,
// and the third waits until the animation ends.
void ClanMissionListItem::ShowNext() {
  while (!_hasAnimationToShow && !_queuedDatas.empty()) {
    Data = _queuedDatas.front();
    _queuedDatas.pop_front();
    _hasAnimationToShow =
        Data->type == Transition::Progressed10Percent || Data->type == Transition::LeveledUp;
    _hasAnimationToShow ? SetUISoft() : SetUIHard();
  }
}

// Shows the old state, from which the animation starts.
void ClanMissionListItem::SetUISoft() {
  const ClanMissionItem& mission = *Data->mission;
  const int level = mission.Level();
  _icon->SetSprite(mission.Data()->Sprite());
  _missionLevelText->SetText(LocalizationKey("missions.week.levelOf")
                                 .GetLocalized(level, mission.Data()->MaxMissionLevel()));
  _rewardTimes->SetText(fmt::format("{}{}", mission.IsComplete() ? "X" : "", mission.GetReward()));
  _nextRewardText->SetText(std::to_string(mission.NextLevelReward()));
  // A reward that can be claimed comes first, then a mission completed while members still
  // contribute; otherwise the text names the current goal.
  _description->SetText(mission.CanClaim
                            ? LocalizationKey("missions.week.reached").GetLocalized(level)
                        : mission.IsComplete() && mission.IsContributionTime()
                            ? LocalizationKey("missions.week.complete").GetLocalized()
                            : mission.Data()->DescriptionWithParams({Grouped(Data->currentGoal)}));
  FillLevels();
  ShowBar(Data->lastProgress, Data->lastAttribute, Data->lastGoal);
  SetCollectUI();
}

void ClanMissionListItem::SetUIHard() {
  // Everything but the bar is the same in both states, so the old state is drawn first and the bar
  // is then set to its final values.
  SetUISoft();
  ShowBar(Data->currentProgress, Data->currentAttribute, Data->currentGoal);
}

// A complete mission shows a full bar with its total and ignores the values passed in, also during
// an animation.
void ClanMissionListItem::ShowBar(float progress, int attribute, int goal) {
  if (Data->mission->IsComplete())
    _progressBar->ShowShare(1, Grouped(Data->mission->AccumulatedProgress));
  else
    _progressBar->ShowShare(progress, Format("{0:N0} / {1:N0}", attribute, goal));
}

// Rows are created when they are first needed and then reused. After a mission with 10 levels, one
// with 7 hides the last 3 rows.
void ClanMissionListItem::FillLevels() {
  const ClanMissionItem& mission = *Data->mission;
  const int levels = mission.Data()->MaxMissionLevel();
  while (std::ssize(_levelRewardItems) < levels)
    _levelRewardItems.emplace_back(&Instantiate(*_levelRewardItem, _levelParent.Get()));
  for (int row = 0; row < std::ssize(_levelRewardItems); ++row) {
    // Rows count from 0, but levels and rewards from 1: row 0 shows level 1. At level 3 the rows
    // 0, 1 and 2 carry the mark.
    _levelRewardItems[row]->SetActive(row < levels);
    if (row < levels)
      _levelRewardItems[row]->SetUp(
          row + 1, mission.Data()->DescriptionWithParams({Grouped(mission.GetLevelTarget(row))}),
          mission.GetReward(row + 1), row < mission.Level());
  }
}

// The reward is paid when the days of contributing are over.
void ClanMissionListItem::SetCollectUI() {
  const ClanMissionItem& mission = *Data->mission;
  const bool contributes = mission.IsContributionTime();
  const bool helpsOther = !App::UserProfile().ContributingToClan();
  _notContributingPanel->SetActive(helpsOther);
  _collectedImage->SetActive(mission.RewardCollected);
  // A mission completed early shows its button, but the button can't be pressed until the days of
  // contributing are over.
  const bool waits = mission.IsComplete() && contributes;
  _collectButton->SetActive((mission.CanClaim || waits) && !mission.RewardCollected);
  _collectButton->SetInteractable(!contributes);
  _nextRewardIconPanel->SetActive(mission.CanContribute());
  _gotoButton->SetActive(mission.CanContribute() && !helpsOther);
  // Shown after the contributing days when there is nothing to claim and nothing was collected.
  _waitToCollectText->SetActive(!mission.CanClaim && !mission.RewardCollected && !contributes);
  _phaseText->SetText(LocalizationKey(contributes ? "missions.week.endsIn" : "missions.week.nextIn")
                          .GetLocalized());
  // The countdown wants a moment, not a span, so the time left is added to the server's clock.
  _clanMissionTimeLeft->CountTo(
      App::ServerTime() + App::MissionsManager().ClanMissionTimeRemaining(), {});
}

// Starts no second routine: a running one takes the later snapshots itself through `ShowNext`.
void ClanMissionListItem::Animate() {
  if (_hasAnimationToShow && ActiveInHierarchy() && !_animation.IsRunning())
    _animation = Start(AnimateToData());
}

Routine ClanMissionListItem::MoveBar(float from, float to, int fromAttribute, int toAttribute,
                                     int goal) {
  for (float time = 0; time < _sliderAnimationDeltaTime; time += Time::UnscaledDeltaTime()) {
    // Starts fast and slows towards the end: at half the time `eased` is 0.5 * 1.5 = 0.75, so a
    // bar going from 100 to 200 already reads 175.
    const float share = time / _sliderAnimationDeltaTime, eased = share * (2 - share);
    ShowBar(from + (to - from) * eased,
            fromAttribute + TruncateToInt(static_cast<float>(toAttribute - fromAttribute) * eased),
            goal);
    co_await NextFrame{};
  }
  // The loop ends before the share reaches 1, so the exact final values are set here. With a
  // duration of 0 this is the whole move.
  ShowBar(to, toAttribute, goal);
}

Routine ClanMissionListItem::AnimateToData() {
  while (_hasAnimationToShow) {
    // A copy, so the numbers stay the same across the waits below.
    const ClanMissionUIData data = *Data;
    if (data.type == Transition::LeveledUp) {
      // A level-up takes two moves, because the goal changes. From 80 of 100 to 30 of 200, the bar
      // first fills up to 1 against the old goal, then starts at 0 and runs to 0.15 against the
      // new one.
      co_await MoveBar(data.lastProgress, 1, data.lastAttribute, data.lastGoal, data.lastGoal);
      ui::Animate(_missionLevelText->Object(), "bump");
      ui::Sounds().PlayRewardSound();
      co_await MoveBar(0, data.currentProgress, 0, data.currentAttribute, data.currentGoal);
    } else {
      co_await MoveBar(data.lastProgress, data.currentProgress, data.lastAttribute,
                       data.currentAttribute, data.currentGoal);
    }
    SetCollectUI();
    // Cleared before `ShowNext`, which does nothing while it is set. If the next snapshot needs an
    // animation, `ShowNext` sets it again and the loop goes on.
    _hasAnimationToShow = false;
    ShowNext();
  }
}

// The missions manager books and shows the reward.
void ClanMissionListItem::CollectReward() {
  ui::Sounds().PlayRewardSound();
  App::MissionsManager().CollectClanMissionReward(&*_dailyMissionRewardAnim);
}

void ClanMissionListItem::GoToScreen() {
  App::Get<StartBattleController>().NextBattle();
  ui::Sounds().PlayBottomBarButtons();
}

void ClanMissionListItem::ShowLevels(bool shown) { _levelTable->SetActive(shown); }

void ClanMissionContributionItem::Wire(Wiring& w) {
  // `_publicId` is read at the tap, so a row that was set up again reports the member it shows
  // now.
  w.Click(_row->AsButton(), [this] { Tapped.Raise(_publicId); });
}

void ClanMissionContributionItem::Setup(int position, const PlayerClanMember& member,
                                        bool canContribute) {
  _publicId = member.publicId;
  // There may be no clan mission, or one without its data; the score then appears without an icon.
  // A member who can't contribute gets a dash and no icon.
  const ClanMissionUIData* weekly = App::MissionsManager().ClanMission();
  _row->Show({.place = position,
              .placeMark = "º",
              .name = member.name,
              .detail = LocalizedTextsCommon::Instance().ClanMembershipsKeys.Get(member.level),
              .score = canContribute ? Grouped(member.missionContribution) : "-",
              .scoreIcon = canContribute && weekly && weekly->mission
                               ? weekly->mission->Data()->DeedSprite()
                               : nullptr,
              .vip = member.vipinfo.isVip,
              .isSelf = member.publicId == App::UserProfile().PublicId(),
              .vipLevel = member.vipinfo.vipLevel});
}
