// Which rooms the player is in.
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "app/sync/clan_sync.h"
#include "data/clans/player_clan_data.h"
#include "engine/storage/settings.h"
#include "platform/localization/localization_manager.h"
#include "profile/local_profile.h"
#include "social/chat/chat_controller.h"
#include "social/chat/messages_controller.h"

LIVES_WITH_GARAGE(MessagesController);

void MessagesController::OnCreated() {
  ::ChatController& chat = App::ChatController();
  chat.MqttConnectionStateChanged.Bind(this, &MessagesController::OnMqttConnectionStateChanged);
  chat.OnPossibleNotification.Bind(this, &MessagesController::ShowNotificationIfNecessary);
  // When the list of muted players changes, the history is loaded again and filtered by the new
  // list.
  chat.BanList().BanSpeak.Bind(this, &MessagesController::ConnectToChatChannels);
  LocalizationManager::LanguageChanged().Bind(this, &MessagesController::OnLanguageChanged);
  App::ServerSyncDone().Bind(this, &MessagesController::OnServerSyncDone);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanChanged.Bind(this, &MessagesController::OnClanChanged);
    profile.ClanUpdated.Bind(this, &MessagesController::UpdateApplications);
  });
  // The sync may already be over by now, so its handler runs once directly and joins the rooms.
  OnServerSyncDone();
}

void MessagesController::OnDestroyed() { Service<Settings>().Save(); }

// Null if no room has this tab. The handlers for the clan use the result unchecked, so the list
// must hold a clan room.
MessagesController::Room* MessagesController::FindRoom(ChatState::Type tab) {
  const auto found = std::ranges::find(_rooms, tab, &Room::tab);
  return found == _rooms.end() ? nullptr : &*found;
}

const MessagesController::Room* MessagesController::RoomOf(ChatState::Type tab) const {
  return const_cast<MessagesController*>(this)->FindRoom(tab);
}

void MessagesController::SetTab(ChatState::Type tab) {
  _chatState.Set(tab);
  if (tab == ChatState::NONE) Service<Settings>().Save();
  // Without force, only a room whose topic has changed is touched.
  for (Room& room : _rooms) Connect(room, false);
  CalculateUnread();
}

// The topic that the room should have now. Empty means that there is nothing to join, as for a
// player without a clan.
std::string MessagesController::TopicOf(const Room& room) const {
  if (room.tab == ChatState::GLOBAL) return std::string(ChatRoom::kWorldTopic);
  if (room.tab == ChatState::LOCAL)
    return ChatRoom::RegionalTopic(LocalizationManager::CurrentLanguage());
  const UniqueId clan = App::UserProfile().ClanId();
  return clan.IsEmpty() ? "" : ChatRoom::ClanTopic(clan);
}

// These three rely on the order of the rooms: global, local, clan.
void MessagesController::ConnectToGlobal(bool force) { Connect(_rooms[0], force); }
void MessagesController::ConnectToLocal(bool force) { Connect(_rooms[1], force); }
void MessagesController::ConnectToClan(bool force) { Connect(_rooms[2], force); }

void MessagesController::ConnectToChatChannels() {
  for (Room& room : _rooms) Connect(room, true);
}

// The same topic without force does nothing. With force, the room is left and joined again and
// keeps its messages until the history arrives. A new topic also clears the room. When the player
// leaves his clan, the new topic is empty, so the room is left and cleared and nothing is joined.
void MessagesController::Connect(Room& room, bool force) {
  const std::string topic = TopicOf(room);
  const bool moves = topic != room.topic;
  if (!moves && !force) return;
  // Disconnect reads and then empties the room's topic, so the comparison above is made before it
  // and the new topic is stored after it.
  if (!room.topic.empty()) Disconnect(room);
  if (moves) ClearRoom(room);
  room.topic = topic;
  if (topic.empty()) return;

  ::ChatController& chat = App::ChatController();
  const bool isClan = room.tab == ChatState::CLAN;
  // The listeners are set before the subscription, which may go out at once. They hold a reference
  // to the room, so the rooms must not move in memory while listeners are registered.
  chat.SetOnMessageReceived(
      topic, [this, &room](const ChatMessage& message) { AddMessage(room, message); }, isClan);
  chat.SetOnHistoryReceived(
      topic, [this, &room](const std::vector<ChatMessage>& all) { AddHistory(room, all); });
  // The clan may have changed while the player was not listening.
  chat.RegisterSubscription(topic, isClan ? App::UpdatePlayerClan : std::function<void()>());
}

void MessagesController::Disconnect(Room& room) {
  ::ChatController& chat = App::ChatController();
  // The order matters: the chat drops its entry for a topic only when the topic is no longer
  // joined.
  chat.UnsubscribeFromTopic(room.topic);
  chat.CleanListenersForTopic(room.topic);
  room.topic.clear();
}

void MessagesController::ClearRoom(Room& room) {
  room.groups.clear();
  room.hidden = 0;
  CalculateUnread();
  ListChanged.Raise(room.tab);
}

void MessagesController::OnServerSyncDone() {
  ::ChatController& chat = App::ChatController();
  const bool banned = IsUserBanned();
  // The member still holds the state of the previous sync, so a ban that has ended since then also
  // leads to a new connection. It must be read before the next line replaces it.
  if (!banned && (_banned || !chat.IsConnected())) chat.Reconnect();
  _banned = banned;
  // The clan may have changed while there was no connection; the first sync only joins the room.
  if (!FindRoom(ChatState::CLAN)->topic.empty()) OnClanChanged();
  for (Room& room : _rooms) Connect(room, false);
  Refreshed.Raise();
}

void MessagesController::OnClanChanged() {
  Room& clan = *FindRoom(ChatState::CLAN);
  // An unchanged clan must stop here, or the mark of what has been read would be reset although
  // the messages are old.
  if (TopicOf(clan) == clan.topic) return;
  Connect(clan, false);
  // All that is said in the next clan is new.
  Service<Settings>().SetString(clan.seenKey, "0");
  Service<Settings>().Save();
  CalculateUnread();
}

void MessagesController::OnLanguageChanged() { ConnectToLocal(false); }

bool MessagesController::IsUserBanned() const {
  const std::optional<DateTime> end = App::UserProfile().BannedFromChatUntil();
  return end && *end > App::ServerTime();
}

void MessagesController::CheckEndOfBan() {
  // Goes on only at the moment a known ban has run out. Clearing the flag first keeps the next
  // call from asking for another sync.
  if (!_banned || IsUserBanned()) return;
  _banned = false;
  App::ResyncServer();
  Refreshed.Raise();
}

void MessagesController::OnMqttConnectionStateChanged(ChatConnectionState state) {
  // The clan's list starts afresh with the next history, since members may have gone meanwhile.
  if (state == ChatConnectionState::Disconnected) ClearRoom(*FindRoom(ChatState::CLAN));
  Refreshed.Raise();
}
