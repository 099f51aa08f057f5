/*
 * Shows the open teams two to a row and offers the ways into one: joining a listed team, a fast
 * join, creating a team, or gathering the last one again. Once the checks for such a step have
 * passed, it goes on to `TeamLobbyController` or to the edit popup; a refusal is explained
 * instead. Results come back as events: a new list reaches `ShowTeams`, and a team of one's own
 * leads to `GoToTeamPanel`, which replaces this screen with the level selection. `Show` draws what
 * is already known, and `Refresh` sends the requests, again for each new profile while the window
 * is active. The list requests share `_currentTier`.
 */
#include "social/teams/lobby/team_lobby_window.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/time_texts.h"
#include "data/catalogue.h"
#include "data/competitions/position_rewards.h"
#include "data/modes/mode_data.h"
#include "data/progress/flag_data.h"
#include "data/tanks/tank_utils.h"
#include "data/tokens/token_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/home/garage_home.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/teams/rankings/team_rankings_popup.h"
#include "social/teams/team_edit_popup.h"
#include "social/teams/team_tips_popup.h"
#include "social/teams/team_utils.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/windows/filter_popup.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamLobbyCellView);
REGISTER_COMPONENT(TeamLobbyComposeItem);
REGISTER_COMPONENT(TeamLobbyWindow);

using TeamBattleParty::StateEnum;
using enum TeamInfoCheckData::CheckType;

void TeamLobbyCellView::Wire(Wiring& w) { w.Click(_joinButton, &TeamLobbyCellView::Join); }

void TeamLobbyCellView::Setup(const TeamBattleParty::TeamInfo& team) {
  const Catalogue& catalogue = Catalogue::Current();
  // A tier text that is not a number counts as 0, and the reward is hidden if there is no tier
  // data for it.
  const int tier = ParseNumber<int>(team.tier).value_or(0);
  _team = team;
  _teamNameText->SetText(team.name);
  _leaderNameText->SetText(team.leaderName);
  _membersText->SetText(team.membernum + "/4");
  _tierText->SetText(LocalizationKey("tankList.tier").GetLocalized(tier));
  _tierBg->SetColor(Utils::ConvertTierColor(tier));
  _flag->SetSprite(catalogue.flags.Get(team.countryFlagId, catalogue.flags[0])->Sprite());
  SetRewardInfo(tier);
}

// Both reward widgets are switched on or off each time, so a cell that is set up again keeps
// nothing of its former team.
void TeamLobbyCellView::SetRewardInfo(int tier) {
  const Def<TeamTierData> data = TeamUtils::TierData(tier);
  // The order of the tests matters: `front()` must not be called on an empty list, neither here
  // nor below.
  const bool pays = data && !data->Rewards().empty() && !data->Rewards().front().tokens.empty();
  _rewardItem->SetActive(pays);
  _rewardIcon->SetActive(pays);
  if (!pays) return;
  _rewardItem->SetText(data->ToString());
  _rewardIcon->SetSprite(data->Rewards().front().tokens.front().tankTokenData->Thumbnail());
}

void TeamLobbyCellView::Join() {
  if (App::UserProfile().HasDebt()) return LevelSelectController::ShowDebtPopup();
  const std::vector<Def<ModeData>> modes = TeamUtils::TeamModes();
  // A second click while the checks are still running is ignored; it would reset the check data
  // under the first one.
  if (_team.teamId.IsEmpty() || modes.empty() || _joinCheckData.IsAsking()) return;
  _joinCheckData.Reset(_team.teamId, modes.front());
  // The answer may come after the cell is gone, hence the test of `self`. The id is copied, so the
  // team that was clicked is joined even if the cell shows another one by then.
  _joinCheckData.OnFinished([self = Ref(this), id = _team.teamId](StateEnum state) {
    if (!self) return;
    if (state == StateEnum::SUCCESS) return App::Get<TeamLobbyController>().JoinTeam(id);
    TeamUtils::ExplainRefusal(state, self->_joinCheckData.ModeData());
  });
  // Here the team is known, so its members, its tier and its own black list are checked too,
  // unlike in the window's other ways into a team.
  _joinCheckData.AddCheck({TeamEnergyCheck, HardCurrencyCheck, MembersCheck, TankTierCheck,
                           TankTierLimit, LobbyBlackListCheck, TeamBlackListCheck});
  _joinCheckData.OnStart();
}

// With an odd number of teams the last pair has no second half; that cell is hidden and not set
// up.
void TeamLobbyComposeItem::Setup(const Pair& teams) {
  for (const auto& [half, team] :
       {std::pair(_left, &teams.first), std::pair(_right, &teams.second)}) {
    half->SetActive(team->has_value());
    if (*team) half->Setup(**team);
  }
}

void TeamLobbyWindow::Wire(Wiring& w) {
  using Self = TeamLobbyWindow;
  w.Click(_reacquireButton, &Self::ReacquireTeamInfos);
  w.Click(_filterButton, &Self::FilterTeam);
  w.Control("CreateTeam", &Self::CreateTeam);
  w.Control("FastJoin", &Self::FastJoinTeam);
  w.Control("GatherAgain", &Self::GatherAgain);
  w.Control("Rankings", &Self::OpenRankingsPopup);
  // The pairs end with the loop, so the handler captures its own copy of the button. It needs it
  // to pass the button's rectangle to the popup.
  for (const auto& [button, type] : {std::pair(_targetHard, ItemType::HardCurrency),
                                     std::pair(_targetTankToken, ItemType::TankToken)}) {
    w.Click(button,
            [button, type] { RewardItemTipsPopup::Get()->ShowItem(type, &RectOf(button)); });
  }
}

void TeamLobbyWindow::OnAssembled() {
  Window::OnAssembled();
  _allTeam.Bind(_teamScroller, _teamCellTemplate, &TeamLobbyComposeItem::Setup);
}

// The bindings stay while the window is closed, so the handlers that navigate or send requests
// test `Active()` first.
void TeamLobbyWindow::OnCreated() {
  Window::OnCreated();
  TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  lobby.RefreshAllTeamAction.Bind(this, &TeamLobbyWindow::ShowTeams);
  lobby.RefreshTeamWeekRanksAction.Bind(this, &TeamLobbyWindow::ShowBest);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // The event belongs to one profile, so it has to be bound anew for each profile that arrives.
    profile.CurrentTeamChanged.Bind(this, [this] {
      if (Active() && App::UserProfile().HasTeam()) GoToTeamPanel();
    });
    if (Active()) Refresh();
  });
  App::TeamTimeUpdated().Bind(this, [this] {
    if (Active()) ShowClock();
  });
  // The chosen tier survives visits to other screens and is dropped once the garage home is the
  // active screen again.
  App::ScreenManager()->HideScreenEvent.Bind(this, [this] {
    if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) _currentTier = 0;
  });
}

// `Refresh` gives up while no open screen holds the window, so it is put off by a call with no
// delay. The loading panel covers the time until then.
void TeamLobbyWindow::Show() {
  Window::Show();
  ShowFilter();
  ShowClock();
  InitModeInfo();
  ShowBest();
  ShowLastTeam();
  _loadingPanel->SetActive(true);
  _noTeamPanel->SetActive(false);
  Invoke("Load", 0, [this] { Refresh(); });  // The screen is open by then.
}

void TeamLobbyWindow::Dismiss() {
  // Read before the base class changes the state. A repeated dismissal thus does not leave the
  // lobby twice, and a player with a team does not leave it at all.
  const bool wasActive = Active() && !Dismissing();
  Window::Dismiss();
  if (wasActive && !App::UserProfile().HasTeam()) App::Get<TeamLobbyController>().LeaveTeamLobby();
}

// If the connection is lost, this is called again for the new profile.
void TeamLobbyWindow::Refresh() {
  _loadingPanel->SetActive(true);
  _noTeamPanel->SetActive(false);
  const auto isOpen = [this](const Ref<GameScreen::UIScreen>& screen) {
    return screen && screen->Holds(this);
  };
  // Without a connection the loading panel stays up; the next profile calls this again if the
  // window is still active.
  if (!App::IsMetagameConnected() || std::ranges::none_of(App::ScreenManager()->Screens(), isOpen))
    return;
  TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  lobby.JoinTeamLobbyAndGetTeams(_currentTier);
  lobby.GetTeamWeekRanks();
  // Draws the ranking as it was last fetched. `RefreshTeamWeekRanksAction` draws it again when the
  // request has ended.
  ShowBest();
  _nextReacquireTime = App::ServerTime().AddSeconds(kRefreshPause);
  ShowRefreshButton();
}

void TeamLobbyWindow::ShowBest() {
  const TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  // The last argument lets the cells tell an empty ranking from one that has not been answered
  // yet.
  TeamRankingsItemBase::ShowBest(_rankingCells, lobby.RankingInfos(), lobby.KnowsRanking());
}

void TeamLobbyWindow::ShowTeams(const std::vector<TeamBattleParty::TeamInfo>& teams) {
  if (!Active()) return;
  if (App::UserProfile().HasTeam()) return GoToTeamPanel();
  std::vector<TeamLobbyComposeItem::Pair> rows;
  // Five teams give three rows: 0 and 1, 2 and 3, then 4 with an empty right half.
  for (size_t i = 0; i < teams.size(); i += 2)
    rows.emplace_back(teams[i], i + 1 < teams.size() ? std::optional(teams[i + 1]) : std::nullopt);
  _loadingPanel->SetActive(false);
  // Must come before the rows are moved into the list below.
  _noTeamPanel->SetActive(rows.empty());
  _allTeam.SetRows(std::move(rows));
}

// The profile's event and a new list can both lead here for the same team. The running routine
// keeps the second call from popping and showing the screens again.
void TeamLobbyWindow::GoToTeamPanel() {
  if (!_entering.IsRunning()) _entering = Start(EnterTeamRoom());
}

// The level selection shows the player's team.
Routine TeamLobbyWindow::EnterTeamRoom() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  // Waits until the lobby is the active screen and may be dismissed. Losing the team ends the wait
  // too, or the routine would hang on and block the next entry.
  co_await WaitUntil([&screens] {
    return !App::UserProfile().HasTeam() ||
           (screens.CanDismiss() && screens.IsActiveScreen(Screens::TeamLobbyScreen));
  });
  // The wait ends for either of two reasons, so the team is tested again.
  if (!App::UserProfile().HasTeam()) co_return;
  screens.Pop(Screens::TeamLobbyScreen);
  screens.ShowScreen(Screens::LevelSelection);
  ui::Get<LevelSelectController>()->TeamSelected();
}

void TeamLobbyWindow::ReacquireTeamInfos() {
  ui::Sounds().PlayBattleButtonSound();
  _nextReacquireTime = App::ServerTime().AddSeconds(kRefreshPause);
  ShowRefreshButton();
  App::Get<TeamLobbyController>().GetTeams(_currentTier);
}

// The button comes back after the pause, whether or not a list has come: one may have been lost.
void TeamLobbyWindow::ShowRefreshButton() {
  const bool waits = _nextReacquireTime > App::ServerTime();
  _reacquireButton->SetInteractable(!waits);
  if (!waits) return _reacquireText->SetText(LocalizationKey("team.refresh").GetLocalized());
  // The fraction is cut off: 4.8 seconds left are shown as 4.
  const auto seconds = [](TimeSpan left) {
    return fmt::format("{}{}", static_cast<int>(left.TotalSeconds()),
                       Service<Utils::TimeUnits>().second);
  };
  // When the countdown ends, this method runs again, finds the time past and enables the button.
  ui::StartCountdown(_reacquireText, _nextReacquireTime,
                     {.format = seconds, .ended = [this] { ShowRefreshButton(); }});
}

void TeamLobbyWindow::ShowClock() {
  const DateTime end = TeamUtils::GetCurrentTeamTime().endTime;
  const auto leave = [this] {
    _currentTier = 0;
    App::ScreenManager()->Close(this);
    TeamUtils::TellOfClosing();
  };
  // There are three cases: a known end is counted down to; periods without a current end mean that
  // the lobby is closed; with no periods yet nothing happens, and `TeamTimeUpdated` calls this
  // again. The closing is put off because `Show` may still be running.
  if (end.IsSet())
    _timeText->CountTo(end, {.ended = leave});
  else if (App::TeamPeriods())
    Invoke("Closed", 0, leave);
}

void TeamLobbyWindow::FilterTeam() {
  const Ref<FilterPopup> filter = ui::Get<FilterPopup>();
  filter->OnFilterComplete.Bind(this, &TeamLobbyWindow::OnTierChosen);
  App::ScreenManager()->AppendWindow(filter);
}

// The tier is stored before the request, so later refreshes ask for the same one. The pause of the
// refresh button is not touched.
void TeamLobbyWindow::OnTierChosen(int tier) {
  _currentTier = tier;
  ShowFilter();
  _loadingPanel->SetActive(true);
  App::Get<TeamLobbyController>().GetTeams(tier);
}

void TeamLobbyWindow::ShowFilter() {
  _filterTierText->SetText(_currentTier < 1
                               ? LocalizationKey("filter.all").GetLocalized()
                               : LocalizationKey("tankList.tier").GetLocalized(_currentTier));
}

void TeamLobbyWindow::InitModeInfo() {
  const std::vector<Def<ModeData>> modes = TeamUtils::TeamModes();
  const auto& tiers = Catalogue::Current().teamTierDatas;
  _hardCostObj->SetActive(!modes.empty());
  _rewardObj->SetActive(!modes.empty() && !tiers.empty());
  if (modes.empty()) return;
  // `minmax` needs a range that is not empty, hence the return above. Modes that cost 10, 20 and
  // 30 give "10-30".
  const auto [cheapest, dearest] = std::ranges::minmax(modes, {}, &ModeData::HardCurrency);
  _hardCostText->SetText(fmt::format("{}-{}", cheapest->HardCurrency(), dearest->HardCurrency()));
  if (tiers.empty()) return;
  const auto [lowest, highest] = std::ranges::minmax(tiers, {}, &TeamTierData::Tier);
  const auto tokens = [](const LocalAnnex& reward) {
    return reward.tokens.empty() ? 0 : reward.tokens.front().amount;
  };
  // The range runs from the last reward of the lowest tier to the first reward of the highest; a
  // reward without tokens counts as 0.
  if (!lowest->Rewards().empty() && !highest->Rewards().empty())
    _rewardAmountText->SetText(
        fmt::format("{}-{}", tokens(lowest->Rewards().back()), tokens(highest->Rewards().front())));
}

// More than a query: it also opens the debt popup, so callers just return on true.
bool TeamLobbyWindow::HasDebt() {
  if (App::UserProfile().HasDebt()) LevelSelectController::ShowDebtPopup();
  return App::UserProfile().HasDebt();
}

void TeamLobbyWindow::CreateTeam() {
  if (HasDebt()) return;
  // Captures nothing of the window, so it can still run if the answer comes after the window has
  // closed.
  const auto open = [] {
    const Ref<TeamEditPopup> popup = ui::Get<TeamEditPopup>();
    popup->SetupCreateTeam(App::UserProfile().Nickname());
    App::ScreenManager()->AppendWindow(popup);
  };
  const std::vector<Def<ModeData>> modes = TeamUtils::TeamModes();
  // Without a mode there is nothing to check against, and the popup opens at once.
  if (modes.empty()) return open();
  _createTeamCheckData.Reset({}, modes.front());
  _createTeamCheckData.OnFinished([open, mode = modes.front()](StateEnum state) {
    state == StateEnum::SUCCESS ? open() : TeamUtils::ExplainRefusal(state, mode);
  });
  _createTeamCheckData.AddCheck({TeamEnergyCheck, HardCurrencyCheck, LobbyBlackListCheck});
  _createTeamCheckData.OnStart();
}

void TeamLobbyWindow::FastJoinTeam() {
  ui::Sounds().PlayPopUpOpen();
  const std::vector<Def<ModeData>> modes = TeamUtils::TeamModes();
  // The debt is tested first, so its popup appears even when there are no modes.
  if (HasDebt() || modes.empty()) return;
  _fastJoinTeamCheckData.Reset({}, modes.front());
  _fastJoinTeamCheckData.OnFinished([mode = modes.front()](StateEnum state) {
    state == StateEnum::SUCCESS ? App::Get<TeamLobbyController>().FastJoinTeam()
                                : TeamUtils::ExplainRefusal(state, mode);
  });
  _fastJoinTeamCheckData.AddCheck({TeamEnergyCheck, HardCurrencyCheck, LobbyBlackListCheck});
  _fastJoinTeamCheckData.OnStart();
}

void TeamLobbyWindow::ShowLastTeam() {
  const auto& team = App::Get<StartBattleController>().LastTeam();
  _lastTeam->SetActive(team != nullptr);
  if (team) _lastTeamName->SetText(team->name);
}

void TeamLobbyWindow::GatherAgain() {
  ui::Sounds().PlayPopUpOpen();
  const auto team = App::Get<StartBattleController>().LastTeam();
  // The mode is that of the last team, not the first of the team modes. If the catalogue lacks it,
  // the click does nothing.
  const Def<ModeData> mode = team ? Catalogue::Current().modes.Get(team->modeId) : nullptr;
  if (HasDebt() || !mode) return;
  // Receives the answer to the join itself, after the checks. On success the change of the own
  // team leads on to its room. Any refusal but ERROR makes the last team be forgotten, even if the
  // window is gone; only the redraw needs it.
  const auto answered = [self = Ref(this)](StateEnum answer) {
    if (answer == StateEnum::SUCCESS) return;
    TeamUtils::ExplainRefusal(answer, {});
    if (answer == StateEnum::ERROR) return;  // He can try again.
    App::Get<StartBattleController>().ForgetLastTeam();
    if (self) self->ShowLastTeam();
  };
  _gatherCheckData.Reset({}, mode);
  // A failed check is only explained; the last team is kept, so the player can try again later.
  _gatherCheckData.OnFinished([mode, answered, id = team->teamId](StateEnum state) {
    state == StateEnum::SUCCESS ? App::Get<TeamLobbyController>().JoinInviteTeam(id, answered)
                                : TeamUtils::ExplainRefusal(state, mode);
  });
  _gatherCheckData.AddCheck({TeamEnergyCheck, HardCurrencyCheck, LobbyBlackListCheck});
  _gatherCheckData.OnStart();
}

void TeamLobbyWindow::OpenRankingsPopup() {
  ui::Get<TeamRankingsPopup>()->HasEntered = true;
  App::ScreenManager()->AppendWindow(ui::Get<TeamRankingsPopup>());
}

void TeamLobbyWindow::InfoButton() {
  App::ScreenManager()->AppendWindow(ui::Get<TeamBattleExplainTipPopup>());
}
