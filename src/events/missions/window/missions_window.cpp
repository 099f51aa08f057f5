/*
 * Runs the missions page with its daily, senior and clan tabs, and collects finished missions by
 * itself. Events from the manager lead to Setup, which rebuilds the content from the manager's
 * lists, while SwitchMissionPanel changes the tab and starts CliamReward. That routine animates
 * the rows, waits and then sends the claims, and the result returns through OnNewMissionsClaimed.
 * canSwitchPaging locks the tabs in the meantime. A second routine, CollectSteps, collects the
 * step rewards and stands back while a claim is running.
 */
#include "events/missions/window/missions_window.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "data/missions/clan_mission_data.h"
#include "data/missions/main_mission_data.h"
#include "data/missions/new_mission_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/missions/mission_rewards.h"
#include "events/missions/mission_rules.h"
#include "events/missions/missions_manager.h"
#include "events/missions/missions_set.h"
#include "events/missions/victory_gift.h"
#include "events/missions/window/main_mission_item.h"
#include "events/missions/window/new_mission_item.h"
#include "events/missions/window/progress_bar_list_item.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "garage/rewards/claims/reward_display.h"
#include "profile/local_profile.h"
#include "social/clans/clan_mission_items.h"
#include "social/clans/social_window.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/kit/list_status.h"
#include "ui/kit/marks.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MissionsWindow);

using HandlerResponses::ClaimMissions;
using HandlerResponses::NewMissionsResultData;
using HandlerResponses::NewMissionState;

namespace {

// The time between the start of the animation and the claim, in seconds. Leaving the page within
// it prevents the claim.
constexpr float kCelebrationSeconds = 2;
constexpr std::string_view kSecondSound = "SecondRewardSound";

// A list that has not arrived counts as having nothing ready.
int CountReady(const std::shared_ptr<NewMissionsResultData>& list) {
  return list ? static_cast<int>(std::ranges::count_if(list->missions, MissionRules::IsReady)) : 0;
}

// The order of the missions: first those with a reward to collect, then unfinished ones with the
// most progress first, then collected ones.
float RankOf(const NewMissionState& mission) {
  // Smaller numbers stand higher. An unfinished mission at 3 of 4 gets 1.25, one at 1 of 4 gets
  // 1.75 and one without progress gets 2, so they stay between the ready ones at 0 and the
  // collected ones at 3.
  if (mission.rewardCollected) return 3;
  if (MissionRules::IsReady(mission)) return 0;
  return 2 - static_cast<float>(mission.progress) / static_cast<float>(mission.target);
}

}  // namespace

void MissionsWindow::Defaults() {
  // Wire, SwitchMissionPanel and AlertShow all rely on three tabs in the order daily, senior,
  // clan.
  _tabs.resize(3);
  _completionRewards.resize(3);
}

void MissionsWindow::Wire(Wiring& w) {
  w.Click(_tabs[0].button, &MissionsWindow::SwitchDailyMission);
  w.Click(_tabs[1].button, &MissionsWindow::SeniorMission);
  w.Click(_tabs[2].button, &MissionsWindow::LegionMissions);
  w.Click(_ruleCloseBtn, &MissionsWindow::CloseRulePopup);
  w.Click(_clanMissionItem->InfoButton, &MissionsWindow::OnPressClanMissionInfo);
  w.Click(_findClanButton, [] { App::ScreenManager()->ShowScreen(Screens::Social); });
  w.StartsHidden(_tipPanel, _mainMissionsPanel, _contributions, _loadingPanel, _normalTopAnim,
                 _seniorTopAnim);
}

void MissionsWindow::OnCreated() {
  Window::OnCreated();
  _contributors.Bind(_clanContributionsScroller, _clanMissionContributionItem,
                     [this](ClanMissionContributionItem& cell, const Contributor& row) {
                       cell.Setup(row.place, row.member, row.canContribute);
                       cell.Tapped.Bind(this, &MissionsWindow::OpenProfileWindow);
                     });
  // Heading rows use the panel as it is, so there is nothing to fill in.
  _contributors.BindWhere(&Contributor::isHeading, _notContributingPlayersPanel,
                          [](ListCell&, const Contributor&) {});
  // The list is bound before this point because it does not need the app's services, while the
  // manager does.
  if (!App::IsValid()) return;
  MissionsManager& manager = App::MissionsManager();
  manager.UpdatedClanContributions.Bind(this, &MissionsWindow::SetupContributions);
  manager.NewMissionsClaimed.Bind(this, &MissionsWindow::OnNewMissionsClaimed);
  manager.MissionsUpdated.Bind(this, &MissionsWindow::OnMissionsChanged);
  manager.NewMissionsUpdated.Bind(this, &MissionsWindow::OnMissionsChanged);
  manager.MainMissionsUpdated.Bind(this, &MissionsWindow::OnMainMissionsUpdated);
  // The missions stop counting as new once the page has fully opened, not as soon as it is asked
  // for.
  EventOnOpenTransitionFinished.Bind(this,
                                     [] { App::MissionsManager().SetHasNewMissionData(false); });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // After a connect, the clan's record does not contain the members' contributions yet.
    profile.ClanUpdated.Bind(this, [this] {
      // Asked for only while the contributions can be seen. OpenContributions is called when the
      // clan tab is opened.
      if (_contributions->ActiveInHierarchy()) App::MissionsManager().OnNeedContributions();
    });
  });
}

void MissionsWindow::Show() {
  Window::Show();
  // The player may have advanced a mission since the page was last open.
  if (App::IsValid()) App::MissionsManager().UpgateDoneMission();
  // The content is set up before a tab is chosen, and after UpgateDoneMission, so that the rows
  // already have the latest progress.
  Setup();
  // A requested tab is good for one opening, after which the default is the daily one again. It is
  // used up even if the page comes back to its earlier tab.
  const auto asked = std::exchange(prevMissionPaging, MissionToggleType::DailyMission);
  SwitchMissionPanel(std::exchange(_comesBack, false) ? currentMissionPaging : asked);
}

// When the player comes back from a mission's destination, the same tab is opened again.
void MissionsWindow::Dismiss() {
  // Must be read before Window::Dismiss, while the page still has the state it was left in.
  _comesBack = ActiveInHierarchy() && ui::ComesBack(Screens::MissionsScreen);
  Window::Dismiss();
  // What has been collected here may count for the gifts.
  if (App::IsValid() && App::IsMetagameConnected() && !App::ChangingScene())
    VictoryGift::TryGetLatestNoviceReward();
}

void MissionsWindow::OnDisabled() {
  Window::OnDisabled();
  // With no old tab, SwitchMissionPanel does its full work at the next opening even if the same
  // tab is chosen. Otherwise it would return early.
  oldMissionPaging = MissionToggleType::None;
  // The page may be closed while CliamReward has the tabs locked, and the next opening needs them
  // free.
  canSwitchPaging = true;
  // Steps that the server refused get another try when the page is opened again.
  _triedSteps.clear();
  _tipPanel->SetActive(false);
  _normalTopAnim->SetActive(false);
  _seniorTopAnim->SetActive(false);
}

// This is also called when a claim has ended, successfully or not. The tabs can then be used again.
void MissionsWindow::OnMissionsChanged() {
  if (!ActiveInHierarchy()) return;
  // Both tests are needed: the routine locks the tabs before the manager knows of any claim, and
  // the manager is still busy after the routine has ended.
  if (!App::MissionsManager().IsClaimNewMission() && !_claiming.IsRunning()) canSwitchPaging = true;
  // Read before Setup, which works out _awaits anew. If the missions have just arrived, the claim
  // is started here, because the one started with the tab found an empty list.
  const bool awaited = _awaits;
  Setup();
  if (awaited && !_awaits) _claiming = Start(CliamReward());
}

void MissionsWindow::SwitchMissionPanel(MissionToggleType type) {
  ui::Sounds().PlayTabsAndJoinButtons();
  // The sound above is played even if the switch is refused, either because the tab is already
  // open or because a claim is being prepared.
  if (type == oldMissionPaging || !canSwitchPaging) return;
  // Set before the calls below, which read the current tab to choose their list and panels.
  currentMissionPaging = oldMissionPaging = type;
  // In the same order as _tabs, since the index links the two.
  const MissionToggleType shown[] = {MissionToggleType::DailyMission,
                                     MissionToggleType::SeniorMission,
                                     MissionToggleType::LegionMission};
  for (size_t index = 0; index < _tabs.size(); ++index) {
    _tabs[index].on->SetActive(shown[index] == type);
    _tabs[index].panel->SetActive(shown[index] == type);
  }
  ShowStatus();
  FinishAllPagingMissionPanel();
  ShowEndTime();
  AlertShow(true);
  // Without a clan there are no contributions to load and no mission to animate.
  if (type == MissionToggleType::LegionMission && App::UserProfile().HasClan()) {
    OpenContributions();
    _clanMissionItem->Animate();
  }
  _claiming.Stop();
  // Can be started on any tab, because it ends at once if nothing is ready. The clan tab has no
  // list here, so it counts zero.
  _claiming = Start(CliamReward());
  StartCollectingSteps();
}

void MissionsWindow::SetOffButton(bool isShow) {
  for (const Tab& tab : _tabs) tab.button->SetActive(isShow);
}

void MissionsWindow::DailyMissions() { ui::Sounds().PlayTabsAndJoinButtons(); }

const std::shared_ptr<NewMissionsResultData>& MissionsWindow::CurrentList() const {
  // The function returns a reference, so the clan tab needs a null pointer that outlives the call.
  static const std::shared_ptr<NewMissionsResultData> kNone;
  const MissionsManager& manager = App::MissionsManager();
  return currentMissionPaging == MissionToggleType::DailyMission    ? manager.normalMissions
         : currentMissionPaging == MissionToggleType::SeniorMission ? manager.seniorMissions
                                                                    : kNone;
}

// Collecting: first the rows are animated, then the rewards are claimed. If the player leaves the
// page before that, nothing is claimed.
Routine MissionsWindow::CliamReward() {
  MissionsManager& manager = App::MissionsManager();
  if (manager.IsClaimNewMission() || CountReady(CurrentList()) == 0) co_return;
  // The tab must not change during the pause, because the list and the celebration belong to the
  // one that is open now.
  canSwitchPaging = false;
  for (const auto& row : Rows(currentMissionPaging)) row->PlayRewardAnim();
  ui::Sounds().PlayRewardSound();
  // Falls in the middle of the two seconds of celebration.
  Invoke(kSecondSound, 1, [] { ui::Sounds().GashaponTriggerLuckyTwo(); });
  const bool isDaily = currentMissionPaging == MissionToggleType::DailyMission;
  const bool isAllDone = isDaily ? manager.NormalAllFinish(false) : manager.SeniorAllFinish(false);
  SceneObject& top = isDaily ? *_normalTopAnim : *_seniorTopAnim;
  top.SetActive(isAllDone);
  co_await Seconds{kCelebrationSeconds};
  top.SetActive(false);

  // The list may have been replaced or have ended at midnight.
  std::vector<ClaimMissions> claims;
  // Read again after the pause, and copied so that the list lives on even if the manager replaces
  // its own.
  const auto list = CurrentList();
  for (const NewMissionState& mission : list ? list->missions : std::vector<NewMissionState>()) {
    // A mission missing from the catalogue is left out of the claim, although CountReady has
    // counted it.
    if (MissionRules::IsReady(mission) && App::NewMissions().Get(mission.missionId))
      claims.push_back({list->category, mission.missionId});
  }
  // With nothing to claim, no answer would come to free the tabs, so they are freed here.
  // Otherwise they stay locked until OnNewMissionsClaimed or OnMissionsChanged.
  canSwitchPaging = claims.empty();
  if (!claims.empty())
    manager.ClaimNewMission(
        claims, isDaily ? manager.NormalAllFinish(false) : manager.SeniorAllFinish(false));
}

// The next step with a reward. Each is tried once while the page is open, because the server may
// refuse.
MissionStepItem* MissionsWindow::StepToCollect() const {
  // A step must be visible, collectable and not yet tried. Rows left over from a longer list are
  // inactive and so drop out.
  const auto waits = [this](const Ref<MissionStepItem>& step) {
    return step->ActiveInHierarchy() && step->Mission()->CanCollect() &&
           std::ranges::count(_triedSteps, step->Mission()->UniqueId()) == 0;
  };
  const auto step = std::ranges::find_if(_steps, waits);
  return step == _steps.end() ? nullptr : step->Get();
}

void MissionsWindow::StartCollectingSteps() {
  // One routine is enough, as it goes on until no step is left. This makes it harmless to call the
  // method at every Setup.
  if (StepToCollect() && !_collecting.IsRunning()) _collecting = Start(CollectSteps());
}

// One after another, while nothing lies over the page, so that the player sees each reward.
Routine MissionsWindow::CollectSteps() {
  while (StepToCollect()) {
    co_await Seconds{1};
    // While something else is going on, the loop comes round again and waits another second, so
    // the step is put off and not lost.
    if (_claiming.IsRunning() || App::MissionsManager().IsClaimNewMission() ||
        !App::ScreenManager()->IsOnTop(this))
      continue;
    // Looked up again, because the rows may have been set up anew during the pause.
    if (MissionStepItem* step = StepToCollect()) {
      // Noted before the request. A step that is refused would otherwise be chosen again and
      // again, and the loop would not end.
      _triedSteps.push_back(step->Mission()->UniqueId());
      step->CollectReward();
    }
  }
}

// The manager has paid, whether or not this page is still open.
void MissionsWindow::OnNewMissionsClaimed(const std::vector<HandlerResponses::ChestRewards>& chests,
                                          bool isAllFinshAnim) {
  canSwitchPaging = true;
  // Shown before the test below, so the player sees the reward even after leaving the page.
  App::ShowAnnex(MissionRewards::Shown(App::MissionsManager().ClaimedRewards()), chests);
  if (!ActiveInHierarchy()) return;
  // Must come before the panel is tested, because it decides whether _showRewardPanel is visible.
  Setup();
  if (isAllFinshAnim && _showRewardPanel->ActiveInHierarchy())
    ui::Animate(*_showRewardPanel, "pop");
}

// The content.
void MissionsWindow::Setup() {
  ShowStatus();
  RefreshNewMission();
  SetupDaily();
  SetupClan();
  OnMainMissionsUpdated();
  // Comes after RefreshNewMission, which may append new rows to the list. The closing panels have
  // to be moved behind them.
  FinishAllPagingMissionPanel();
  ShowEndTime();
  AlertShow(true);
  StartCollectingSteps();
}

void MissionsWindow::RefreshNewMission() {
  SetupRows(App::MissionsManager().normalMissions, _newMissionLists, *_contentDailyMissions);
  SetupRows(App::MissionsManager().seniorMissions, _seniorMissionLists, *_contentSeniorMissions);
}

void MissionsWindow::SetupRows(const std::shared_ptr<NewMissionsResultData>& list,
                               std::vector<Ref<NewMissionItem>>& rows, SceneObject& content) {
  // A copy, because it is filtered and sorted here and the manager's list must keep its order. A
  // missing list gives no missions, which hides all rows.
  std::vector<NewMissionState> missions = list ? list->missions : std::vector<NewMissionState>();
  // The mission for finishing the others has its own panel at the end of the list.
  std::erase_if(missions, MissionRules::IsCompletion);
  // Stable, so that missions of equal rank keep the order of the list and do not jump about at
  // each refresh.
  std::ranges::stable_sort(missions, {}, RankOf);
  // Rows are added but not destroyed. If five exist and three are needed, the last two are hidden
  // below.
  while (rows.size() < missions.size())
    rows.emplace_back(&Instantiate(*_dailyMissionItem, &content));
  // The first unfinished mission in the sorted order. If all are finished, this is the end of the
  // list and no row is marked.
  const auto next = std::ranges::find_if_not(missions, MissionRules::IsFinished);
  for (size_t index = 0; index < rows.size(); ++index) {
    rows[index]->SetActive(index < missions.size());
    if (index >= missions.size()) continue;
    rows[index]->Setup(missions[index]);
    rows[index]->SetNext(missions.begin() + static_cast<std::ptrdiff_t>(index) == next);
  }
}

void MissionsWindow::SetupDaily() {
  const MissionsSet* daily = App::MissionsManager().DailyMissions();
  // Without a daily set there are no steps, and the rows from earlier are hidden by the loop
  // below.
  const auto steps = daily ? daily->CompletionSteps() : std::vector<MissionsSet::ItemPtr>();
  while (_steps.size() < steps.size())
    _steps.emplace_back(&Instantiate(*_stepItem, _stepParent.Get()));
  for (size_t index = 0; index < _steps.size(); ++index) {
    _steps[index]->SetActive(index < steps.size());
    if (index >= steps.size()) continue;
    _steps[index]->SetUpAddedTask(steps[index], static_cast<int>(index));
    _steps[index]->Ready = true;
  }
  // Picks an item of the set that is not a step, and gives it up for the next one as long as it is
  // already collected. With the first collected and the second open, the second is shown. If all
  // are collected, the last one is.
  MissionsSet::ItemPtr other;
  if (daily)
    for (const auto& item : daily->Items())
      if (std::ranges::count(steps, item) == 0 && (!other || other->Collected())) other = item;
  _missionOfTheDay->SetActive(other != nullptr);
  if (!other) return;
  _missionOfTheDay->Setup(other);
  _missionOfTheDay->Ready = true;
}

void MissionsWindow::ShowStatus() {
  const bool isClan = currentMissionPaging == MissionToggleType::LegionMission;
  // Waiting means that no missions have arrived. A player without a clan does not wait on the clan
  // tab, because nothing will come there.
  _awaits = !App::MissionsManager().HasMissions() && (!isClan || App::UserProfile().HasClan());
  _dailyPanel->SetActive(!_awaits && !isClan);
  _awaits ? _status->ShowWaiting() : _status->Hide();
}

void MissionsWindow::ShowEndTime() {
  const auto& list = CurrentList();
  // The clan tab has no list, so its countdown is hidden.
  _endTime->SetActive(list != nullptr);
  // A list lasts one day from its last update: one updated on Monday at 08:00 counts down to
  // Tuesday at 08:00.
  if (list) _endTime->CountTo(list->lastUpdate.AddDays(1), {});
}

void MissionsWindow::AlertShow(bool isAll) {
  const MissionsManager& manager = App::MissionsManager();
  const ClanMissionUIData* weekly = manager.ClanMission();
  // In the order of _tabs, since the same index is used for both.
  const bool alerts[] = {CountReady(manager.normalMissions) > 0,
                         CountReady(manager.seniorMissions) > 0,
                         weekly && weekly->mission && weekly->mission->CanClaim};
  for (size_t index = 0; index < _tabs.size(); ++index)
    if (isAll || _tabs[index].on->ActiveSelf()) _tabs[index].alert->SetActive(alerts[index]);
}

// Shows the mission for finishing all others of the list, or the panel that says that everything is
// done for today.
void MissionsWindow::FinishAllPagingMissionPanel() {
  const auto& list = CurrentList();
  const NewMissionState* completion = nullptr;
  int done = 0, total = 0;
  if (list) {
    for (const NewMissionState& mission : list->missions) {
      if (MissionRules::IsCompletion(mission)) {
        // The first such mission is used, and none of them is counted, since its own state is not
        // part of what it asks for.
        if (!completion) completion = &mission;
        continue;
      }
      if (!mission.refresh) continue;  // Not needed for the final reward.
      ++total;
      // Adds one for a finished mission and zero for another. With five missions that count, two
      // of them finished, the title reads "2 / 5".
      done += MissionRules::IsFinished(mission);
    }
  }
  // Null if the list has no such mission or the catalogue does not know it. A definition therefore
  // implies that completion is set, which the next line relies on.
  const auto definition =
      completion ? App::NewMissions().Get(completion->missionId) : Def<NewMissionData>();
  _completionPanel->SetActive(definition && !completion->rewardCollected);
  _showRewardPanel->SetActive(completion && completion->rewardCollected);
  // Both stand at the end of the list that is shown.
  SceneObject& content = currentMissionPaging == MissionToggleType::SeniorMission
                             ? *_contentSeniorMissions
                             : *_contentDailyMissions;
  for (const Ref<SceneObject>& panel : {_completionPanel, _showRewardPanel}) {
    // The two panels are shared by the daily and the senior list, so they move to the one on
    // display.
    if (panel->Parent() != &content) panel->SetParent(&content);
    // Moved to the end each time, because rows may have been added since. The second panel ends up
    // behind the first.
    panel->SetSiblingIndex(content.ChildCount() - 1);
  }
  if (!definition) return;
  _completionTitle->SetText(definition->Description());
  _completionProgress->SetText(fmt::format("{} / {}", done, total));
  LocalAnnex reward = MissionRewards::OfNewMission(completion->missionId);
  // Changes just this copy, so the tiles leave out the pass score while the reward itself stays
  // the same.
  reward.passScore = 0;
  Rewards::ShowWithTips(_completionRewards, MissionRewards::RowOf(reward));
}

void MissionsWindow::OnMainMissionsUpdated() {
  const MissionsManager& manager = App::MissionsManager();
  const auto* mission = manager.MainMission();
  const auto& definition = manager.MainMissionDefinition();
  _mainMissionsPanel->SetActive(mission && definition);
  if (!mission || !definition) return;
  // The flag adds one when it is set: at index 4 the text starts with 4 while the mission is open
  // and with 5 once it is done.
  _mainProgressText->SetText(fmt::format("{} / {}", definition->Index() + mission->rewardCollected,
                                         App::MainMissions().Count()));
  _mainMissionItem->Setup(*mission, definition);
}

const std::vector<Ref<NewMissionItem>>& MissionsWindow::Rows(MissionToggleType tab) const {
  // Any tab but the senior one gives the daily rows. CliamReward does not get this far on the clan
  // tab, where nothing is ready.
  return tab == MissionToggleType::SeniorMission ? _seniorMissionLists : _newMissionLists;
}

// Searches the daily rows only, from the top of the page down, and returns null if none has the
// type. The row stays the page's own.
NewMissionItem* MissionsWindow::GetMissionItem(NewMissionType type) const {
  for (const auto& row : _newMissionLists) {
    const auto definition = App::NewMissions().Get(row->Mission().missionId);
    // A hidden row still holds the mission it last showed, so it must not count as a match.
    if (row->ActiveSelf() && definition && definition->MissionType() == type) return row.Get();
  }
  return nullptr;
}

bool MissionsWindow::RankLimitReward() const { return MissionRewards::RankLimitReward(); }

// The panel stays open until CloseRulePopup is called or the page is disabled.
void MissionsWindow::OpenRulePopup() {
  _tipPanel->SetActive(true);
  ui::Sounds().PlayPopUpOpen();
}

void MissionsWindow::CloseRulePopup() {
  _tipPanel->SetActive(false);
  ui::Sounds().PlayBackWithoutAnimation();
}
