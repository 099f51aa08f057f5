/*
 * Runs the chat window: it chooses the room, turns its messages into list rows, decides which
 * panels cover the list, and sends what the player types. The open tab is kept in
 * MessagesController, so ShowTab sets it there first, and the other methods read it back. Events
 * from the rooms, the squads and the clan war mostly set _listDue or _panelsDue, and OnFrame then
 * calls Reload or ShowPanels. _autoScroll is shared by scrolling, sending and reloading, and says
 * whether the list follows new messages. _firstInteraction keeps the terms at the top of the list
 * until the player accepts them, scrolls past them or sends a message.
 */
#include "social/chat/window/chat_window.h"

#include "app/clock.h"
#include "app/links.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/time_texts.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "metagame/session/connection_result.h"
#include "platform/localization/localization_manager.h"
#include "platform/localization/time_localization.h"
#include "profile/local_profile.h"
#include "social/chat/battle_invites_message_controller.h"
#include "social/chat/chat_controller.h"
#include "social/chat/chat_entry.h"
#include "social/chat/mentions_input_field.h"
#include "social/chat/old_message_item.h"
#include "social/chat/window/battle_message.h"
#include "social/chat/window/message_item.h"
#include "social/clans/mentions/mention_controller.h"
#include "social/clans/war/chat/clan_war_chat.h"
#include "social/clans/war/chat/clan_war_chat_panel.h"
#include "social/profiles/profile_entries.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_recruit_message_item.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChatBanBlockPanel);
REGISTER_COMPONENT(ChatTermsCell);
REGISTER_COMPONENT(ChatDateLine);
REGISTER_COMPONENT(ChatWindow);

namespace {

constexpr std::string_view kFirstInteraction = "FirstInteraction";
// Tabs and their buttons are matched by index. CLAN_WAR has to stay last, because ShowBadges hides
// the last button when there is no clan war room.
constexpr ChatState::Type kTabs[] = {ChatState::GLOBAL, ChatState::LOCAL, ChatState::CLAN,
                                     ChatState::FRIENDLY_BATTLE, ChatState::CLAN_WAR};
constexpr int kLongestMessage = 300;
constexpr size_t kMostSuggestions = 4;
// If the list is scrolled closer to its end than this, it follows new messages.
constexpr float kNearEnd = 90;
constexpr double kForeverDays = 365;

// The clan war's room exists until the next war begins.
bool HasClanWarRoom() {
  const auto* room = App::Find<ClanWarChat>();
  return room && !room->ChatTopic().empty();
}

// To the lower levels of the clan, an application is one of the clan's events.
bool SeesApplications() {
  constexpr int kLowestLevel = 3;
  const User::LocalProfile& player = App::UserProfile();
  // A player without a clan passes too. At level 3 an application is an ordinary message row,
  // while at level 2 RowsOf makes it a notice.
  return !player.PlayerClan() ||
         player.PlayerClan()->GetPlayerLevel(player.PublicId()) >= kLowestLevel;
}

// The first message speaks for the whole group. Rows without messages, such as the terms or a
// date, have an empty group and are nobody's own.
bool IsOwn(const MessagesController::MessageGroup& group) {
  return !group.empty() && group.front().requestorPublicID == App::UserProfile().PublicId();
}

}  // namespace

void ChatBanBlockPanel::UpdateRemaningTime(TimeSpan left) {
  // A ban with exactly 365 days left still shows the time that remains. Anything longer reads as a
  // ban forever.
  _bannedEndTimeText->SetText(left.TotalDays() <= kForeverDays
                                  ? _termBan.GetLocalized(Utils::FormatTimeSpan(left))
                                  : _foreverBan.GetLocalized());
}

void ChatTermsCell::Wire(ui::Wiring& w) {
  w.Click(_acceptButton, [this] { Accepted.Raise(); });
}

void ChatDateLine::Setup(DateTime day) {
  // The day passed in must be a local date without a time, as RowsOf makes it, or it would not
  // equal today's date.
  const bool isToday = day == App::ServerTime().ToLocal().Date();
  _date->SetText(isToday ? LocalizationKey("chat.today").GetLocalized() : Utils::DayText(day));
}

void ChatWindow::Defaults() {
  _tabs.resize(std::size(kTabs));
  _suggestions.resize(kMostSuggestions);
}

void ChatWindow::Wire(Wiring& w) {
  for (int i = 0; i < std::ssize(_tabs); ++i)
    w.Click(_tabs[i].button, [this, i] { OpenTab(kTabs[i]); });
  w.Click(_sendButton, &ChatWindow::SendMessage);
  w.On(_inputField->Submitted, &ChatWindow::SendMessage);
  w.On(_inputField->Changed, &ChatWindow::SuggestNames);
  // The button's text object is captured, not its present text, so a tap completes whichever name
  // SuggestNames last put there.
  for (const Suggestion& suggestion : _suggestions)
    w.Click(suggestion.button,
            [this, name = suggestion.name] { _inputField->Complete(name->GetText()); });
  w.Click(_regionButton, &ChatWindow::ToggleRegionWorldChat);
  w.Click(_unreadMessagesButton, &ChatWindow::ScrollToBottomLinear);
  w.Click(_rulesButton, &ChatWindow::OpenRulePopup);
  w.Click(_closeRulesButton, &ChatWindow::CloseRulePopup);
  for (const auto& button : {_createSquadButton, _firstSquadButton, _ownSquadButton})
    w.Click(button, &ChatWindow::ShowLegionModeSelectPopup);
  w.Click(_joinClanButton, &ChatWindow::ShowSocialScreen);
  w.Click(_facebookButton, &ChatWindow::OpenFacebookPlatform);
  w.Click(_discordButton, &ChatWindow::OpenDiscordPlatform);
  w.StartsHidden(_reconnectingPanel, _chatLockedPanel, _noClanPanel, _createPartyPanel,
                 _loadingProfilePanel, _chatRulesOfService, _unreadMessagesButton, _bannedPanel,
                 _squadsPanel, _squadsRoom, _noSquadsPanel, _ownSquadPanel, _clanWarPanel,
                 _suggestionsPanel);
}

void ChatWindow::OnCreated() {
  Window::OnCreated();
  // The default of 1 means that a player with no saved value still gets the terms.
  _firstInteraction = Service<Settings>().GetInt(kFirstInteraction, 1) != 0;
  BindRows();
  _list->Scrolled.Bind(this, &ChatWindow::OnScroll);
  auto* rooms = App::Find<MessagesController>();
  if (!rooms) return;
  // A change in another room needs no new rows here, because opening its tab reloads the list
  // anyway.
  rooms->ListChanged.Bind(this, [this](ChatState::Type tab) {
    if (tab == App::MessagesController().Tab()) _listDue = true;
  });
  rooms->Refreshed.Bind(this, [this] { _panelsDue = true; });
  App::BattleInvites().AddOrRemovePartyAction.Bind(this, [this] { _panelsDue = true; });
  App::Get<ClanWarChat>().Changed.Bind(this, [this] { _panelsDue = true; });
}

void ChatWindow::Show() {
  Window::Show();
  auto* rooms = App::Find<MessagesController>();
  if (!rooms) return;
  if (auto* teams = App::Find<TeamLobbyController>()) teams->ForgetTeamsInChat();
  const ChatState::Type last = rooms->PreviousTab();
  // The last tab may be that of a war room which no longer exists, and then the window opens on
  // the global room.
  const bool isGone = last == ChatState::CLAN_WAR && !HasClanWarRoom();
  OpenTab(last == ChatState::NONE || isGone ? ChatState::GLOBAL : last);
}

void ChatWindow::Dismiss() {
  Window::Dismiss();
  // With no tab set, OnFrame returns at once, so a dismissed window does no more work until Show
  // opens a room.
  if (auto* rooms = App::Find<MessagesController>()) rooms->SetTab(ChatState::NONE);
}

// The sound is kept out of ShowTab, so that switching between region and world does not play it.
void ChatWindow::OpenTab(ChatState::Type tab) {
  if (tab != ChatState::FRIENDLY_BATTLE) ui::Sounds().PlayTabsAndJoinButtons();
  ShowTab(tab);
}

void ChatWindow::ShowTab(ChatState::Type tab) {
  // This has to come first, since SetTab decides which room the calls below will read.
  App::MessagesController().SetTab(tab);
  _inputField->ShowMentions = tab == ChatState::CLAN;
  // Other clients cut off longer messages in the clan war's room.
  _inputField->characterLimit =
      tab == ChatState::CLAN_WAR ? OldMessageItem::kLongestText : kLongestMessage;
  for (int i = 0; i < std::ssize(_tabs); ++i) _tabs[i].on->SetActive(kTabs[i] == tab);
  _squadsPanel->SetOpen(false);
  SuggestNames();
  // Panels go before the list, because Reload makes rows only if the list is active, and
  // ShowPanels decides that.
  ShowPanels();
  Reload(true);
}

void ChatWindow::ToggleRegionWorldChat() {
  ShowTab(App::MessagesController().Tab() == ChatState::GLOBAL ? ChatState::LOCAL
                                                               : ChatState::GLOBAL);
}

// The list.

void ChatWindow::BindRows() {
  // This is the binding for rows that none of the BindWhere conditions below picks out.
  _rows.Bind(_list, _messageItem, [this](MessageItem& cell, const Row& row) {
    cell.Show(row.group);
    cell.EventItemClicked.Bind(this, &ChatWindow::OpenProfileWindow);
    cell.EventReportClicked.Bind(this, &ChatWindow::OpenReportWindow);
    cell.EventYesClicked.Bind(this, &ChatWindow::AcceptApplication);
    cell.EventNoClicked.Bind(this, &ChatWindow::DeclineApplication);
    // A message counts as seen when its row is given a cell, not as soon as its room is opened.
    App::MessagesController().MarkSeen(App::MessagesController().Tab(), row.group);
  });
  _rows.BindWhere([](const Row& row) { return row.kind == Row::Notice; }, _clanWarsMessage,
                  [](ChatClanMemberStatus& cell, const Row& row) {
                    cell.Setup(row.group.front());
                    App::MessagesController().MarkSeen(ChatState::CLAN, row.group);
                  });
  _rows.BindWhere([](const Row& row) { return row.kind == Row::Team; }, _teamRecruitItem,
                  [](TeamRecruitMessageItem& cell, const Row& row) {
                    cell.Setup(row.group.front());
                    App::MessagesController().MarkSeen(App::MessagesController().Tab(), row.group);
                  });
  _rows.BindWhere([](const Row& row) { return row.kind == Row::Terms; }, _termsOfService,
                  [this](ChatTermsCell& cell, const Row&) {
                    // The list uses its cells again, so an earlier binding is dropped first.
                    // Otherwise one tap could accept the terms several times.
                    cell.Accepted.RemoveAll(this);
                    cell.Accepted.Bind(this, &ChatWindow::AcceptTermsOfService);
                  });
  _rows.BindWhere([](const Row& row) { return row.kind == Row::Day; }, _dateLine,
                  [](ChatDateLine& cell, const Row& row) { cell.Setup(row.day); });
  // Rows are identified by their first message, because the oldest messages are removed when a room
  // is full.
  _rows.idOf = [](const Row& row) {
    return row.group.empty() ? UniqueId() : row.group.front().messageId;
  };
  // The list needs heights before it has cells. Only message rows vary with their content, and the
  // others have fixed heights.
  _rows.sizeOf = [](const Row& row) {
    return row.kind == Row::Terms    ? ChatTermsCell::kHeight
           : row.kind == Row::Day    ? ChatDateLine::kHeight
           : row.kind == Row::Notice ? ChatClanMemberStatus::kHeight
           : row.kind == Row::Team   ? TeamRecruitMessageItem::kHeight
                                     : MessageItem::HeightOf(row.group);
  };
}

std::vector<ChatWindow::Row> ChatWindow::RowsOf(const MessagesController::Room& room) const {
  std::vector<Row> rows;
  if (_firstInteraction) rows.push_back({.kind = Row::Terms});
  // The day starts at its default value, so the first group gets a date line as well. Two groups
  // from 1 May and one from 2 May give date, group, group, date, group.
  DateTime day;
  for (const MessagesController::MessageGroup& group : room.groups) {
    if (group.empty()) continue;
    const DateTime sent = group.front().timestamp.ToLocal().Date();
    if (sent != std::exchange(day, sent)) rows.push_back({.kind = Row::Day, .day = sent});
    const ChatMessageType type = group.front().type;
    // Notices are checked first, so they win over the other kinds. An application becomes one only
    // for players who may not answer it.
    const bool isNotice =
        IsClanEvent(type) || (type == ChatMessageType::MembershipCreated && !SeesApplications());
    rows.push_back({.kind = isNotice                               ? Row::Notice
                            : type == ChatMessageType::TeamRecruit ? Row::Team
                                                                   : Row::Messages,
                    .group = group});
  }
  return rows;
}

void ChatWindow::Reload(bool toEnd) {
  const MessagesController::Room* room =
      App::MessagesController().RoomOf(App::MessagesController().Tab());
  // A list that is covered or hidden gets no rows, even if its room has messages.
  const bool shown = room && _list->ActiveInHierarchy();
  std::vector<Row> rows = shown ? RowsOf(*room) : std::vector<Row>();
  const bool isEmpty = rows.empty();
  // The list also jumps to the end if its last row is the player's own and there are hidden
  // messages. Having rows implies that the room exists, so its hidden count can be read here.
  toEnd = toEnd || _autoScroll || (!isEmpty && room->hidden > 0 && IsOwn(rows.back().group));
  _rows.SetRows(std::move(rows));
  // While the terms are still in the list, it does not jump, or they would be scrolled out of view
  // at the top.
  if (toEnd && !_firstInteraction) ScrollToBottomLinear();
  if (shown && isEmpty)
    _status->ShowEmpty("chat.quiet", "chat");
  else
    _status->Hide();
}

void ChatWindow::ScrollToBottomLinear() {
  _autoScroll = true;
  const int last = static_cast<int>(_rows.Rows().size()) - 1;
  // Offsets of 1 line up the end of the last row with the end of the view. An empty list has no
  // row to jump to, but its hidden count is still cleared below.
  if (last >= 0) _list->JumpTo(last, {.scrollerOffset = 1, .cellOffset = 1});
  App::MessagesController().ClearHidden(App::MessagesController().Tab());
  ShowBadges();
}

void ChatWindow::ScrollToTop() { _list->SetPosition(0); }
void ChatWindow::UpdateScroller() { _list->RefreshActiveCells(); }

void ChatWindow::OnScroll() {
  // With a scroll size of 1000, position 910 still follows new messages and 909 does not.
  _autoScroll = _list->Position() >= _list->ScrollSize() - kNearEnd;
  if (_autoScroll) App::MessagesController().ClearHidden(App::MessagesController().Tab());
  // Scrolling past the full height of the terms counts as being done with them, just like
  // accepting them.
  if (_firstInteraction && _list->Position() > ChatTermsCell::kHeight) EndFirstInteraction();
  // The button that leads to the newest message depends on _autoScroll, so the panels and badges
  // are refreshed on the next frame.
  _panelsDue = true;
}

void ChatWindow::EndFirstInteraction() {
  // Sending a message calls this each time, but only the first call gets past this line and writes
  // the settings.
  if (!std::exchange(_firstInteraction, false)) return;
  Service<Settings>().SetInt(kFirstInteraction, 0);
  Service<Settings>().Save();
  // The call can come from the terms cell itself or from scrolling, so the rows are not rebuilt
  // here but in OnFrame.
  _listDue = true;
}

void ChatWindow::AcceptTermsOfService() {
  // This is set before the call below, because the settings are saved there.
  Service<Settings>().SetInt("CheckTermsOfServiceSaveKey", 1);
  EndFirstInteraction();
}

void ChatWindow::OnFrame() {
  if (!App::Find<MessagesController>() || App::MessagesController().Tab() == ChatState::NONE)
    return;
  // This is checked in each frame, because the war's room can disappear while its tab is open.
  if (App::MessagesController().Tab() == ChatState::CLAN_WAR && !HasClanWarRoom()) SetClanActive();
  App::MessagesController().CheckEndOfBan();
  // No event is raised when the chat ends because the connection to the game's server has broken.
  const bool isConnected = App::ChatController().IsConnected();
  // The exchange compares with the state of the previous frame and stores the new one, so the
  // panels are redrawn only when the connection changes.
  if (std::exchange(_wasConnected, isConnected) != isConnected) _panelsDue = true;
  // Each flag is cleared before its work begins. A request made during that work is therefore kept
  // for the next frame instead of being lost.
  if (std::exchange(_listDue, false)) Reload(false);
  if (std::exchange(_panelsDue, false)) ShowPanels();
  // A squad that opens above the list takes some of its height.
  const float height = _list->ViewportSize();
  if (std::exchange(_listHeight, height) != height && _autoScroll) ScrollToBottomLinear();
  // The time that remains has to count down, so it is written again in each frame while the panel
  // is shown.
  if (_bannedPanel->ActiveSelf()) UpdateBan();
}

// What covers the list.

void ChatWindow::ShowPanels() {
  const MessagesController& rooms = App::MessagesController();
  const User::LocalProfile& player = App::UserProfile();
  const ChatState::Type tab = rooms.Tab();
  const bool isSquadsTab = tab == ChatState::FRIENDLY_BATTLE;
  const bool isClanTab = tab == ChatState::CLAN || isSquadsTab;
  // The obstacles are ranked: a locked chat, then a missing clan, then a ban. Each one requires
  // the earlier ones to be absent, so no more than one of their panels is shown.
  const bool locked = !player.CanUseChat() || App::Shield();
  const bool hasChat = App::ChatHostInfo().IsValid();
  const bool needsClan = isClanTab && !player.HasClan();
  const bool banned = !locked && !needsClan && rooms.IsUserBanned();
  // The squads tab has no messages of its own, so it never counts as talking, and the list and the
  // input stay hidden there.
  const bool talks = !isSquadsTab && !locked && !needsClan && !banned;

  _chatLockedPanel->SetActive(locked);
  const auto& limits = App::ChatHostInfo();
  // With a minimum of 10 battles, a player who has fought 9 reads how many battles are needed, and
  // one who has fought 10 reads about kills instead.
  _lockedText->SetText(player.Stats().Battles < limits.MinBattles
                           ? LocalizationKey("chat.locked").GetLocalized(limits.MinBattles)
                           : LocalizationKey("chat.lockedKills").GetLocalized(limits.MinKills));
  _bannedPanel->SetActive(banned);
  _noClanPanel->SetActive(!locked && needsClan);
  _noClanText->SetText(
      LocalizationKey(isSquadsTab ? "chat.squadsNeedClan" : "chat.noClan").GetLocalized());
  // This also shows if there is no valid chat host at all. The text then says so, instead of
  // promising a connection.
  _reconnectingPanel->SetActive(talks && !App::ChatController().IsConnected());
  _reconnectingText->SetText(
      LocalizationKey(hasChat ? "chat.connecting" : "chat.none").GetLocalized());
  _list->SetActive(talks && tab != ChatState::CLAN_WAR);
  _clanWarPanel->SetActive(talks && tab == ChatState::CLAN_WAR);
  // The input needs a host but not a live connection, so it does not vanish while the chat
  // reconnects.
  _inputFieldPanel->SetActive(talks && hasChat);
  const bool noSquadsYet =
      isSquadsTab && !locked && !needsClan && !banned && App::LegionModeTimeLocked();
  // If the room can talk, the status is left alone, because Reload decides there whether to call
  // the room quiet.
  if (noSquadsYet)
    _status->ShowEmpty("chat.squadsLater", "friends");
  else if (!talks)
    _status->Hide();

  // The clan tab shows either the strip of squads or the panel for creating one. The squads tab
  // shows either its full page or the panel for having none, and a ban hides both of those.
  const bool squads = isClanTab && player.HasClan() && !locked && !App::LegionModeTimeLocked();
  const bool hasSquads = App::BattleInvites().GetPartiesNumber() > 0;
  _createPartyPanel->SetActive(squads && !hasSquads && !isSquadsTab);
  _squadsPanel->SetActive(squads && hasSquads && !isSquadsTab);
  _noSquadsPanel->SetActive(squads && !hasSquads && isSquadsTab && !banned);
  _squadsRoom->SetActive(squads && hasSquads && isSquadsTab && !banned);
  // This reads the state that the line above has just set, so it has to follow it.
  _ownSquadPanel->SetActive(_squadsRoom->ActiveSelf() && !player.HasParty());

  const bool isRegional = tab == ChatState::LOCAL;
  _regionButton->SetActive(isRegional || tab == ChatState::GLOBAL);
  _regionLabel->SetText(LocalizationKey(isRegional ? "chat.region" : "chat.world").GetLocalized());
  // The badges come last, because the button to the newest message depends on whether the list was
  // made active above.
  ShowBadges();
}

void ChatWindow::ShowBadges() {
  const MessagesController& rooms = App::MessagesController();
  _tabs.back().button->SetActive(HasClanWarRoom());
  for (int i = 0; i < std::ssize(_tabs); ++i) {
    const MessagesController::Room* room = rooms.RoomOf(kTabs[i]);
    const bool isSquads = kTabs[i] == ChatState::FRIENDLY_BATTLE;
    // A tab without a message room has nothing unread. The squads tab counts the open squads
    // instead, and the others show zero.
    const int count = room ? room->unread : isSquads ? App::BattleInvites().GetPartiesNumber() : 0;
    _tabs[i].unread->ShowCount(kTabs[i] == rooms.Tab() ? 0 : count);
  }
  const MessagesController::Room* shown = rooms.RoomOf(rooms.Tab());
  const int hidden = shown ? shown->hidden : 0;
  // The button is offered whenever the list is away from its end, even if nothing new is hidden.
  // In that case its text only offers the way to the newest message.
  _unreadMessagesButton->SetActive(_list->ActiveSelf() && !_autoScroll);
  _unreadMessages->SetText(hidden > 0 ? LocalizationKey("chat.newMessages").GetLocalized(hidden)
                                      : LocalizationKey("chat.toNewest").GetLocalized());
}

void ChatWindow::UpdateBan() {
  const std::optional<DateTime> end = App::UserProfile().BannedFromChatUntil();
  // The time left is measured by the server's clock, not the device's. Without an end date the
  // text stays as it was.
  if (end) _bannedPanel->UpdateRemaningTime(*end - App::ServerTime());
}

// What the player does.

void ChatWindow::SendMessage() {
  if (App::MessagesController().Tab() == ChatState::CLAN_WAR) {
    // The clan war's room sends through its own chat. If that refuses the message, the typed text
    // stays in the field.
    if (!App::Get<ClanWarChat>().SendMessage(_inputField->GetText())) return;
    ui::Sounds().PlaySideBarButtons();
    return _inputField->ResetState();
  }
  // Mentions are collected only in the clan's room. Elsewhere the list stays empty.
  std::vector<UniqueId> mentioned;
  if (App::MessagesController().Tab() == ChatState::CLAN) mentioned = _inputField->Mentions();
  // The field is cleared only after the message has been taken, so a refused one can be corrected
  // and sent again.
  if (!App::MessagesController().SendMessage(_inputField->GetText(),
                                             MentionController::GetMentionsList(mentioned)))
    return;
  _inputField->ResetState();
  // The player must see his own message, even if he has not closed the welcome panel.
  EndFirstInteraction();
  // Even if the player was reading older messages, the next Reload will jump to the end, where the
  // new message appears.
  _autoScroll = true;
}

void ChatWindow::SuggestNames() {
  const std::vector<std::string> names = _inputField->Suggestions();
  // The two are equal exactly when the panel is about to open or close: it is shown without names,
  // or hidden with some. This has to be compared before SetActive changes the state.
  if (_suggestionsPanel->ActiveSelf() == names.empty()) _listDue = true;  // The list gets resized.
  _suggestionsPanel->SetActive(!names.empty());
  // The number of buttons is fixed. With two names, the first two are filled and the rest hidden,
  // and names beyond the last button are left out.
  for (size_t i = 0; i < _suggestions.size(); ++i) {
    _suggestions[i].button->SetActive(i < names.size());
    if (i < names.size()) _suggestions[i].name->SetText(names[i]);
  }
}

void ChatWindow::OpenProfileWindow(UniqueId publicId, const std::string& text) {
  App::ShowProfileOf(publicId, _loadingProfilePanel, {}, text);
}

void ChatWindow::AcceptApplication(MessageItem& application) {
  // The application is a message sent by the applicant, so its sender is the one to accept.
  App::MessagesController().AcceptApplication(application.Sender());
}

void ChatWindow::DeclineApplication(MessageItem& application) {
  App::MessagesController().DeclineApplication(application.Sender());
}

void ChatWindow::OpenReportWindow(UniqueId publicId, const std::string& text) {
  App::OpenReportWindow(publicId, text);
}
