/*
 * Shows one recruiting message in the chat, keeps its team up to date and lets the player join.
 * Setup fills the row from the message and looks up the team; ShowTeam displays the answer and
 * plans the next look, which closes the loop. A click on the join button runs the checks of
 * TeamInfoCheckData, and JoinCheckResult then joins, explains the refusal or first asks the player
 * to leave his present team. Answers arrive late and a row can be given another message meanwhile,
 * so callbacks compare the team id before they touch it.
 */
#include "social/teams/team_recruit_message_item.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/time_texts.h"
#include "data/modes/mode_data.h"
#include "data/tanks/tank_utils.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/chat/chat_controller.h"
#include "social/chat/sender_look.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/popups/forbidden_speech_popup.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_utils.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamRecruitMessageItem);

using TeamBattleParty::StateEnum;
using enum TeamInfoCheckData::CheckType;

namespace {

// The day of an older message does not matter, only how long ago it was.
std::string TimeOf(DateTime sent) {
  // Counts from today's local midnight back to the sending, so a message of today gives a negative
  // number. One sent yesterday at 20:00 gives about 0.17 and shows its clock time; one sent at
  // noon two days ago gives 1.5, which is cut to one day.
  const double days = (App::ServerTime().ToLocal().Date() - sent.ToLocal()).TotalDays();
  return days > 1 ? Utils::FormatTimeSpanCountDown(TimeSpan::FromDays(static_cast<int>(days)))
                  : sent.ToLocal().Format("HH:mm");
}

// The team comes by push. Until then the player may still be in another one.
Routine OpenTeamRoom(UniqueId teamId) {
  // There is no time limit: the wait ends when the profile holds this team or when the screen
  // manager has gone.
  co_await WaitUntil([teamId] {
    const auto& team = App::UserProfile().CurrentTeam();
    return !App::ScreenManager() || (team && team->teamId == teamId);
  });
  // The wait also ends without a screen manager, and then there is no screen to open.
  if (!App::ScreenManager()) co_return;
  App::ScreenManager()->ShowScreen(Screens::LevelSelection);
  ui::Get<LevelSelectController>()->TeamSelected();
}

}  // namespace

void TeamRecruitMessageItem::Wire(Wiring& w) {
  w.Click(_joinButton, &TeamRecruitMessageItem::Join);
  w.Click(_muteButton, &TeamRecruitMessageItem::ShowForbiddenSpeechPopup);
}

// The direct call after the binding sets the colour at once, without waiting for the next change
// of the ban list.
void TeamRecruitMessageItem::OnEnabled() {
  auto* chat = App::Find<ChatController>();
  if (!chat) return;
  chat->BanList().BanSpeak.Bind(this, &TeamRecruitMessageItem::IsSpeak);
  IsSpeak();
}

// Without a chat controller the sender counts as not muted.
void TeamRecruitMessageItem::IsSpeak() {
  auto* chat = App::Find<ChatController>();
  const bool muted = chat && chat->BanList().IsBanned(_messageInfo.requestorPublicID);
  _blockImage->SetColor(muted ? ui::Theme::kRed : ui::Theme::kText);
}

// The message has to be stored first, because IsSpeak and LookForTeam read it. What an earlier
// message has left in the row, such as the note that its team has gone, is reset here.
void TeamRecruitMessageItem::Setup(const MessageInfo& info) {
  _messageInfo = info;
  const bool vip = info.isVip && !info.isVipHide;
  const bool isOwn = info.requestorPublicID == App::UserProfile().PublicId();
  _joinButton->SetActive(!isOwn);
  _hasGone->SetActive(false);
  _muteButton->SetActive(!isOwn);
  _timeText->SetText(TimeOf(info.timestamp));
  _name->Setup(Utils::EscapeTags(info.playerName), info.isPrime);
  _name->IsVip(vip);
  _vipContent->SetActive(vip);
  _vipLevelText->SetText(std::to_string(info.vipLevel));
  _flag->SetSprite(SenderLook::Flag(info.flagID));
  _rank->SetSprite(SenderLook::Rank(info.rankID));
  _clanName->SetActive(info.legionName.has_value());
  _clanBadge->SetActive(info.legionName.has_value());
  _clanName->SetText(info.legionName.value_or(""));
  ClanBadge::ShowIn(*_clanBadge, info.clanBadgeInfo);
  const std::vector<LocalizationKey> texts = TeamLobbyController::TeamRecruitKeys();
  const int last = static_cast<int>(texts.size()) - 1;
  _recruitMessageText->SetText(texts[Clamp(info.teamMessageIndex, 0, last)].GetLocalized());
  IsSpeak();
  _battleType->SetText(_titleKey.GetLocalized());
  // Placeholders until the lookup answers. They must come before LookForTeam, or an answer given
  // within that call would be overwritten. The 1 merely picks the colour of the tier.
  ShowTierAndMembers(1, "-", "-");
  LookForTeam(false);
}

// With `anew` the team is requested through GetTeamAsItIsNow, otherwise through GetLocalTeam. Both
// answers end in ShowTeam, provided that the row still exists and still shows the same team.
void TeamRecruitMessageItem::LookForTeam(bool anew) {
  const auto show = [self = Ref(this),
                     id = _messageInfo.teamId](const TeamBattleParty::TeamInfo* team) {
    if (self && self->_messageInfo.teamId == id) self->ShowTeam(team);
  };
  TeamLobbyController& lobby = App::Get<TeamLobbyController>();
  anew ? lobby.GetTeamAsItIsNow(_messageInfo.teamId, show)
       : lobby.GetLocalTeam(_messageInfo.teamId, show);
}

// The server tells only the visitors of the lobby when a team changes, so the row asks now and
// then.
void TeamRecruitMessageItem::ShowTeam(const TeamBattleParty::TeamInfo* team) {
  // Names the timer, so that a new answer replaces the planned look instead of adding a second
  // one.
  constexpr const char* kLook = "Look";
  constexpr float kSeconds = 10;
  SetTeamInfo(team);
  const bool isOwn = _messageInfo.requestorPublicID == App::UserProfile().PublicId();
  // An own message gets neither the button nor the note; for others, exactly one of the two is
  // visible.
  _joinButton->SetActive(!isOwn && team);
  _hasGone->SetActive(!isOwn && !team);
  // Cancelled before the null test, so that looking ends once the team has gone.
  CancelInvoke(kLook);
  if (!team) return;
  Invoke(kLook, kSeconds, [this] {
    // A row that is hidden when the timer fires does not ask, and its looking rests until ShowTeam
    // runs again.
    if (ActiveInHierarchy()) LookForTeam(true);
  });
}

// Without a team the numbers from the message itself are shown. A tier that cannot be parsed
// becomes 1, a member count 0.
void TeamRecruitMessageItem::SetTeamInfo(const TeamBattleParty::TeamInfo* team) {
  const int tier = team ? ParseNumber<int>(team->tier).value_or(1) : _messageInfo.teamTier;
  const int members =
      team ? ParseNumber<int>(team->membernum).value_or(0) : _messageInfo.teamMemberCount;
  ShowTierAndMembers(tier, Format("{0:R}", tier), std::to_string(members));
}

void TeamRecruitMessageItem::ShowTierAndMembers(int tier, const std::string& tierName,
                                                std::string members) {
  _tierText->SetText(LocalizationKey("tankList.tier").GetLocalized(tierName));
  _tierBg->SetColor(Utils::ConvertTierColor(tier));
  _membersText->SetText(std::move(members));
}

// Debt is dealt with before any check. The order of the list decides which refusal the player
// hears, since the first one ends the run: a locked level is told before a full team.
void TeamRecruitMessageItem::Join() {
  if (App::UserProfile().HasDebt()) return LevelSelectController::ShowDebtPopup();
  Check({LevelUnlockCheck, TeamOpenTimeCheck, HaveTeamCheck, TeamEnergyCheck, HardCurrencyCheck,
         MembersCheck, TankTierCheck, TankTierLimit, LobbyBlackListCheck, TeamBlackListCheck});
}

void TeamRecruitMessageItem::Check(std::initializer_list<TeamInfoCheckData::CheckType> checks) {
  const std::vector<Def<ModeData>> modes = TeamUtils::TeamModes();
  // While an answer is awaited, a second click must not reset the data or queue its checks again.
  if (modes.empty() || _joinCheckData.IsAsking()) return;
  // The first team mode is just a start value; the mode of the fetched team replaces it before the
  // checks run.
  _joinCheckData.Reset(_messageInfo.teamId, modes.front());
  // Set before OnStart, which may already deliver the result.
  _joinCheckData.OnFinished([self = Ref(this), id = _messageInfo.teamId](StateEnum state) {
    if (!self || self->_messageInfo.teamId != id) return;  // The row may show another team by now.
    self->LookForTeam(false);
    self->JoinCheckResult(state);
  });
  _joinCheckData.AddCheck(checks);
  _joinCheckData.OnStart();
}

void TeamRecruitMessageItem::JoinCheckResult(StateEnum state) {
  if (state == StateEnum::ALREADYJOINED) return LeaveFirst();
  if (state != StateEnum::SUCCESS)
    return TeamUtils::ExplainRefusal(state, _joinCheckData.ModeData());
  // Captures the id and not the row, because the answer may come after the row has gone. For the
  // same reason the routine is started on the app.
  const auto joined = [id = _messageInfo.teamId](StateEnum answer) {
    if (answer == StateEnum::SUCCESS) return void(App::GetInstance().Start(OpenTeamRoom(id)));
    // No mode is passed along, so a LEVELLOCKED from the server stays without a message.
    TeamUtils::ExplainRefusal(answer, {});
  };
  App::Get<TeamLobbyController>().JoinInviteTeam(_messageInfo.teamId, joined);
}

void TeamRecruitMessageItem::LeaveFirst() {
  const User::LocalProfile& player = App::UserProfile();
  // HasTeam is tested first because the player may be in a party without a team, which also counts
  // as ALREADYJOINED.
  if (player.HasTeam() && player.CurrentTeam()->teamId == _messageInfo.teamId) {
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("team.inRoom").GetLocalized());
  }
  const auto join = [self = Ref(this)] {
    if (self) self->OnJoinTeam();
  };
  // The second question is put only if the first call returns false, so the player does not get
  // both.
  App::AskToLeaveParty(join) || App::AskToChangeTeam(join);
}

// HaveTeamCheck is left out: if the profile still held the old team, it would refuse again and
// lead back to the same question. After a stop at HaveTeamCheck in Join, seven checks are still
// queued, and these eight run behind them.
void TeamRecruitMessageItem::OnJoinTeam() {
  Check({TeamOpenTimeCheck, TeamEnergyCheck, HardCurrencyCheck, MembersCheck, TankTierCheck,
         TankTierLimit, LobbyBlackListCheck, TeamBlackListCheck});
}

void TeamRecruitMessageItem::ShowForbiddenSpeechPopup() {
  auto* chat = App::Find<ChatController>();
  if (!chat) return;
  const UniqueId sender = _messageInfo.requestorPublicID;
  if (!chat->BanList().IsBanned(sender)) {
    const Ref<ForbiddenSpeechPopup> popup = ui::Get<ForbiddenSpeechPopup>();
    popup->Setup(sender, &chat->BanList(), _messageInfo.playerName);
    return App::ScreenManager()->AppendWindow(popup);
  }
  // Runs when the player confirms, so it fetches the controller again and carries the sender by
  // value. The mute is lifted by a Ban with a default DateTime; Save follows the change.
  const auto unseal = [sender] {
    PlayerBanList& muted = App::Get<ChatController>().BanList();
    muted.Ban(sender, DateTime());
    muted.Save();
  };
  PopUp::Build()
      .WithConfirmation(LocalizationKey("team.unmuteTitle"), LocalizationKey("team.unmute"), unseal)
      .Show();
}
