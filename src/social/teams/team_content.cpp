/*
 * Draws the player's team in the level selection and turns its buttons into requests to the lobby
 * controller. Each team update goes through UpdateTeamInfo, which redraws rows and buttons and, on
 * the leader's client, schedules the automatic start if StartAutoMatch agrees. AnnounceStart then
 * sends a message. When such a message arrives, OnRefreshAutoMatchAction opens the countdown
 * popup, and the popup's end leads to OnStartMatch, where only the leader goes on to the battle.
 * Any other message state closes the popup.
 */
#include "social/teams/team_content.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "data/catalogue.h"
#include "data/competitions/position_rewards.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_utils.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/toasts/game_events_controller.h"
#include "match/start_battle_controller.h"
#include "profile/local_profile.h"
#include "social/profiles/profile_entries.h"
#include "social/teams/lobby/auto_match_popup.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/team_members_item.h"
#include "social/teams/rankings/team_rankings_popup.h"
#include "social/teams/team_edit_popup.h"
#include "social/teams/team_utils.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamContent);

using TeamBattleParty::NoticeReadyType;

namespace {

// Sets both the number of member rows and the least team size for the automatic start, so the two
// cannot drift apart.
constexpr size_t kWholeTeam = 4;
// The pending start is scheduled and cancelled under this one key.
constexpr char kStartTask[] = "StartAutoMatchTimeTaskKey";

void Toast(std::string text) { App::GameEventsController().PlainTextPrompt(std::move(text)); }

}  // namespace

void TeamContent::Defaults() {
  // Wire and ShowTeam use each row without a null check, so all four must be filled.
  _teamMembersItems.resize(kWholeTeam);
  _rankingCells.resize(1);
}

void TeamContent::Wire(Wiring& w) {
  using Self = TeamContent;
  w.Click(_teamEditButton, &Self::OpenTeamEditPopup);
  w.Click(_leaveTeamButton, &Self::LeaveTeam);
  w.Click(_teamBattleButton, [] { ui::Get<LevelSelectController>()->StartTeamBattle(); });
  w.Click(_readyTeamButton, &Self::TeamReady);
  w.Click(_cancelReadyTeamButton, &Self::CancelTeamReady);
  w.Control("Rankings", &Self::OpenRankingsPopup);
  for (const auto& item : _teamMembersItems)
    w.On(item->EventItemClicked,
         [this](UniqueId player) { App::ShowProfileOf(player, _loadingPanel); });
  w.StartsHidden(_loadingPanel);
}

void TeamContent::OnCreated() {
  TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  lobby.RefreshAutoMatchAction.Bind(this, &TeamContent::OnRefreshAutoMatchAction);
  lobby.PrepareTipMessageAciton.Bind(this, &TeamContent::OnRefreshPrepareTipMessageAciton);
  lobby.RefreshTeamWeekRanksAction.Bind(this, &TeamContent::OnRefreshTeamWeekRanksAction);
  // The periods may arrive after the panel was enabled, so the clock is worked out again then.
  App::TeamTimeUpdated().Bind(this, &TeamContent::ShowClock);
}

void TeamContent::OnEnabled() {
  // The action at the end of the countdown does nothing while the panel is hidden, so a period
  // that ended meanwhile has to be noticed here.
  ShowClock();
  // If the player has joined the team from the chat, the ranking has not been loaded by the lobby.
  if (!App::IsValid() || !App::UserProfile().HasTeam()) return;
  TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  // A filled ranking is not requested again. An empty one is requested each time the panel is
  // enabled.
  if (lobby.RankingInfos().empty()) lobby.GetTeamWeekRanks();
}

// The room closes with the period. After a connect, the periods are unknown for a moment.
void TeamContent::ShowClock() {
  // Runs later than it is created, so it tests everything at the moment of closing: the panel may
  // be hidden, the team gone or another screen in front.
  const auto leave = [this] {
    GameScreen::ScreenManager& screens = *App::ScreenManager();
    if (!ActiveInHierarchy() || !App::UserProfile().HasTeam() ||
        !screens.IsActiveScreen(Screens::LevelSelection))
      return;
    screens.Close(ui::Get<LevelSelectController>());
    TeamUtils::TellOfClosing();
  };
  const DateTime end = TeamUtils::GetCurrentTeamTime().endTime;
  _timeText->SetActive(end.IsSet());
  // An unset end has two meanings. With known periods, none is running and the room closes. With
  // unknown periods it proves nothing, so only the clock is hidden.
  if (end.IsSet())
    _timeText->CountTo(end, {.ended = leave});
  else if (App::TeamPeriods() && ActiveInHierarchy())
    Invoke("Closed", 0, leave);
}

// If a member leaves this page, he is set to "not ready", so that the others don't wait for him.
void TeamContent::OnDisabled() {
  // A hidden page must not announce a start. The next UpdateTeamInfo schedules it again if the
  // team still qualifies.
  CancelInvoke(kStartTask);
  // A click on a member hands this panel to the profile request, so it may still be showing when
  // the page goes away.
  _loadingPanel->SetActive(false);
  // CancelTeamReady takes the lobby controller for granted, so its existence is tested first.
  if (!App::IsValid() || !App::Find<TeamLobbyController>()) return;
  const TeamBattleParty::PartyMember* own = App::UserProfile().CurrentTeamMembers();
  // A leader has no ready button, so there is nothing to withdraw. During a search the ready state
  // has to stay as it is.
  if (!own || own->leader || !own->ready || App::Get<StartBattleController>().IsSearching()) return;
  CancelTeamReady();
  Toast(LocalizationKey("team.readyWithdrawn").GetLocalized());
}

void TeamContent::Reset() {
  for (const auto& button :
       {_teamBattleButton, _leaveTeamButton, _readyTeamButton, _cancelReadyTeamButton})
    button->SetActive(false);
}

void TeamContent::Refresh() {
  UpdateTeamInfo();
  OnRefreshTeamWeekRanksAction();
}

void TeamContent::OnRefreshTeamWeekRanksAction() {
  const TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  TeamRankingsItemBase::ShowBest(_rankingCells, lobby.RankingInfos(), lobby.KnowsRanking());
}

void TeamContent::UpdateTeamInfo() {
  // Each update restarts the delay. If the team is complete at second 0 and another update comes
  // at second 3, the announcement moves from second 5 to second 8.
  CancelInvoke(kStartTask);
  const auto team = App::UserProfile().CurrentTeam();
  if (!team) {
    // The leave is complete once the team is gone, so LeaveTeam accepts clicks again for the next
    // team.
    _teamLeaving = false;
    return;
  }
  ShowTeam(*team);
  ShowButtons(*team);
  if (StartAutoMatch()) Invoke(kStartTask, StartAutoMatchDelayTime, [this] { AnnounceStart(); });
}

void TeamContent::ShowTeam(const TeamBattleParty::Party& team) {
  const int tier = TeamUtils::TierOf(team);
  // Rows without a member get null: with two members, rows 0 and 1 are filled and rows 2 and 3 are
  // set up empty.
  for (size_t i = 0; i < _teamMembersItems.size(); ++i)
    _teamMembersItems[i]->Setup(i < team.members.size() ? &team.members[i] : nullptr, tier);
  _titleText->SetText(team.name);
  _tierBg->SetColor(Utils::ConvertTierColor(tier));
  _tierText->SetText(LocalizationKey("tankList.tier").GetLocalized(tier));
  if (const Def<ModeData> mode = Catalogue::Current().modes.Get(team.modeId))
    _hardCostText->SetText(fmt::format("-{}", mode->HardCurrency()));
  if (const Def<TeamTierData> reward = TeamUtils::TierData(tier))
    _rewardAmountText->SetText(reward->ToString());
}

void TeamContent::ShowButtons(const TeamBattleParty::Party& team) {
  const TeamBattleParty::PartyMember* own = App::UserProfile().CurrentTeamMembers();
  // A player who is not found among the members counts as neither leader nor ready. Exactly one of
  // the battle, ready and cancel buttons is therefore shown in every case.
  const bool leads = own && own->leader, ready = own && own->ready;
  _leaveTeamButton->SetActive(true);
  _teamEditButton->SetActive(leads);
  _teamBattleButton->SetActive(leads);
  _readyTeamButton->SetActive(!leads && !ready);
  _cancelReadyTeamButton->SetActive(!leads && ready);
  // Lifts the lock that TeamReady sets while it waits for the server.
  _readyTeamButton->SetInteractable(true);
}

void TeamContent::TeamReady() {
  const User::LocalProfile& player = App::UserProfile();
  const auto team = player.CurrentTeam();
  // Without a team the mode is null too, so the next test covers both.
  const Def<ModeData> mode = team ? Catalogue::Current().modes.Get(team->modeId) : nullptr;
  if (!mode) return;
  if (TeamUtils::TierLimit(*team)) return Toast(LocalizationKey("team.tankTooHigh").GetLocalized());
  if (TeamUtils::TierDiscontent(*team))
    return Toast(LocalizationKey("team.noTankOfTier").GetLocalized());
  if (TeamUtils::HardDiscontent(*team))
    return TeamLobbyController::ShowNoHardTip(mode->HardCurrency(), mode->Tier().value_or(0));
  if (!player.HasEnoughEnergy(mode->EnergyCost())) return LevelSelectController::ShowOutOfEnergy();
  // Comes after all checks, so that a refusal leaves the selected tank alone.
  App::UserProfile().TeamBattleTrySwitchToAvailableTank();
  _readyTeamButton->SetInteractable(false);  // Until the server sends the team.
  // The state is a plain number: 1 for ready here, 0 in CancelTeamReady.
  App::Get<TeamLobbyController>().UpdateStateTeam(team->teamId, 1);
}

void TeamContent::CancelTeamReady() {
  if (const auto& team = App::UserProfile().CurrentTeam())
    App::Get<TeamLobbyController>().UpdateStateTeam(team->teamId, 0);
}

void TeamContent::LeaveTeam() {
  if (_teamLeaving) return;
  App::AskToLeaveTeam([self = Ref(this)] {
    // Runs after the question, when the panel may be gone. The flag is only set while there still
    // is a team, because UpdateTeamInfo clears it when the team disappears.
    if (self) self->_teamLeaving = App::UserProfile().HasTeam();
  });
}

void TeamContent::OpenTeamEditPopup() {
  App::ScreenManager()->AppendWindow(ui::Get<TeamEditPopup>());
}

void TeamContent::OpenRankingsPopup() {
  ui::Get<TeamRankingsPopup>()->HasEntered = true;
  App::ScreenManager()->AppendWindow(ui::Get<TeamRankingsPopup>());
}

// True on the leader's client while the team is whole, ready and able to fight.
bool TeamContent::StartAutoMatch() const {
  const User::LocalProfile& player = App::UserProfile();
  const auto& team = player.CurrentTeam();
  // The size test is needed beside the ready test: two members who are both ready would pass the
  // latter. The ready test includes the leader's own entry.
  return team && player.IsTeamLeader() && team->members.size() >= kWholeTeam &&
         !App::AsksToLeave() &&
         std::ranges::all_of(team->members, &TeamBattleParty::PartyMember::ready) &&
         std::ranges::count(_closeAutoMatchTeams, team->teamId) == 0 &&
         !TeamUtils::TierDiscontent(*team) && !TeamUtils::HardDiscontent(*team);
}

void TeamContent::AnnounceStart() {
  if (!StartAutoMatch()) return;  // Somebody has stopped the countdown meanwhile.
  // The message carries a point in server time, not a duration, so a client that gets it a second
  // late still ends with the others.
  App::Get<TeamLobbyController>().Notify(TeamUtils::CreateAutoMatchMessage(
      NoticeReadyType::STARTMATCH, App::ServerTime().AddSeconds(StartAutoMatchTime)));
}

void TeamContent::OnRefreshAutoMatchAction(const TeamBattleParty::AutoMatch& match) {
  const User::LocalProfile& player = App::UserProfile();
  if (match.state == NoticeReadyType::STARTMATCH) {
    if (!player.HasTeam() || App::Get<StartBattleController>().IsSearching()) return;
    // The player is about to leave, which the server did not know when it started the countdown.
    if (App::AsksToLeave())
      return App::Get<TeamLobbyController>().Notify(
          TeamUtils::CreateAutoMatchMessage(NoticeReadyType::LEAVECANCELMATCH));
    GameScreen::ScreenManager& screens = *App::ScreenManager();
    // The battle is started from the level selection, so that screen is brought up beneath the
    // popup, with the team selected.
    if (!screens.IsActiveScreen(Screens::LevelSelection)) {
      screens.ShowScreen(Screens::LevelSelection);
      ui::Get<LevelSelectController>()->TeamSelected();
    }
    const Ref<AutoMatchPopup> countdown = ui::Get<AutoMatchPopup>();
    countdown->Setup(match, [self = Ref(this)] {
      if (self) self->OnStartMatch();
    });
    return screens.AppendWindow(countdown);
  }
  if (match.state == NoticeReadyType::CANCELMATCH) {
    // Makes StartAutoMatch false for this team from now on. Only the leader needs the entry, since
    // StartAutoMatch is false for everybody else.
    if (player.IsTeamLeader()) _closeAutoMatchTeams.push_back(player.CurrentTeam()->teamId);
    // The name is empty if that player is no longer in the team, and then no message is shown.
    if (const std::string name = GetMemberNickname(match.cancelPId); !name.empty())
      Toast(LocalizationKey("team.countdownStopped").GetLocalized(Utils::EscapeTags(name)));
  }
  CloseAutoMatchPopup();
}

void TeamContent::CloseAutoMatchPopup() {
  const Ref<AutoMatchPopup> countdown = ui::Find<AutoMatchPopup>();
  if (countdown && countdown->Active()) countdown->Close();
}

// The other members' popups close when they receive the leader's message.
void TeamContent::OnStartMatch() {
  // The popup calls this on each member's client, but only one of them may start the battle.
  if (!App::UserProfile().IsTeamLeader()) return;
  App::Get<TeamLobbyController>().Notify(TeamUtils::CreateAutoMatchMessage(NoticeReadyType::CLOSE));
  CloseAutoMatchPopup();
  ui::Get<LevelSelectController>()->StartTeamBattle();
}

void TeamContent::OnRefreshPrepareTipMessageAciton(const TeamBattleParty::PrepareTipMessage& tip) {
  if (tip.state == TeamBattleParty::PrepareType::SHOW && App::UserProfile().HasTeam())
    Toast(LocalizationKey("team.getReady").GetLocalized(Utils::EscapeTags(tip.name)));
}

std::string TeamContent::GetMemberNickname(UniqueId publicId) const {
  const auto& team = App::UserProfile().CurrentTeam();
  if (!team) return {};
  // Looks in the current team only, so someone who has already left yields an empty name.
  const auto member =
      std::ranges::find(team->members, publicId, &TeamBattleParty::PartyMember::publicId);
  return member == team->members.end() ? "" : member->name;
}
