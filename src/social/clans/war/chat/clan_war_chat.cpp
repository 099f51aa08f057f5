/*
 * Follows the room of the current war and keeps its recent messages. UpdateRoom compares the war's
 * chat id and the player's clan with those last used, and on a difference leaves the old room,
 * empties the list and joins the new one. Live messages and the history both pass through Accept,
 * which filters them and limits the list; Changed then tells the listeners. A non-empty _chatId
 * stands for a joined room, and the topic is derived from it.
 */
#include "social/clans/war/chat/clan_war_chat.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "metagame/records/clans/clan_war.h"
#include "profile/local_profile.h"
#include "social/chat/chat_controller.h"
#include "social/chat/messages_controller.h"
#include "social/clans/clan_state.h"

LIVES_WITH_GARAGE(ClanWarChat);

void ClanWarChat::OnCreated() {
  App::ClanWarUpdated().Bind(this, &ClanWarChat::UpdateRoom);
  App::ChatController().MqttConnectionStateChanged.Bind(this, &ClanWarChat::OnConnectionChanged);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanChanged.Bind(this, &ClanWarChat::UpdateRoom);
    UpdateRoom();
  });
}

void ClanWarChat::OnDestroyed() { Disconnect(); }

void ClanWarChat::UpdateRoom() {
  const auto& war = App::ClanWar();
  const std::string chatId = war && war->chatId ? war->chatId->ToString() : "";
  const UniqueId clan = App::UserProfile().ClanId();
  // An update that leaves both the room and the clan alone ends here, so the messages stay.
  if (chatId == _chatId && clan == _clanId) return;
  _clanId = clan;
  // Has to come before Connect, which does nothing while _chatId is set.
  Disconnect();
  ClearMessages();
  if (!chatId.empty()) Connect(chatId);
}

void ClanWarChat::Connect(std::string chatId) {
  if (!_chatId.empty()) return;
  _chatId = std::move(chatId);
  const std::string topic = ChatTopic();
  ::ChatController& chat = App::ChatController();
  // The listeners are in place before the subscription, so that nothing it brings is missed.
  chat.SetOnMessageReceived(
      topic, [this](const ChatMessage& message) { AddMessage(message); }, false);
  chat.SetOnHistoryReceived(topic,
                            [this](const std::vector<ChatMessage>& all) { HistoryReceived(all); });
  chat.RegisterSubscription(topic);
}

void ClanWarChat::Disconnect() {
  if (_chatId.empty()) return;
  // This also runs from OnDestroyed, when the chat controller may be gone, hence Find and the
  // test. _chatId is cleared last, because ChatTopic() needs it.
  if (auto* chat = App::Find<::ChatController>()) {
    chat->UnsubscribeFromTopic(ChatTopic());
    chat->CleanListenersForTopic(ChatTopic());
  }
  _chatId.clear();
}

std::string ClanWarChat::ChatTopic() const {
  return _chatId.empty() ? "" : ChatRoom::ClanWarTopic(_chatId);
}

void ClanWarChat::ClearMessages() {
  _messages.clear();
  Changed.Raise();
}

// The chat joins the room again by itself, and the history fills the list.
void ClanWarChat::OnConnectionChanged(ChatConnectionState state) {
  if (state != ChatConnectionState::Connected) ClearMessages();
}

bool ClanWarChat::Accept(const ChatMessageObject& message, bool isNewest) {
  // The client's clock may be slow by the duration of the login, so messages may seem to come from
  // the future.
  constexpr double kClockTolerance = 10;
  // Live messages and the history can overlap, so an id that is already held is refused. With the
  // server at 12:00:00, a message stamped 12:00:08 passes and one stamped 12:00:11 does not.
  if (std::ranges::count(_messages, message.id, &ChatMessageInfo::messageId) > 0 ||
      message.timestamp > App::ServerTime().AddSeconds(kClockTolerance) ||
      (message.requestor && App::ChatController().BanList().IsBanned(message.requestor->publicID)))
    return false;
  std::optional<ChatMessageInfo> info = MessagesController::CreateMessageInfo(message);
  if (!info) return false;
  _messages.insert(isNewest ? _messages.begin() : _messages.end(), std::move(*info));
  // At the limit of 40, a live message put in front pushes out the one at the end.
  if (_messages.size() > _maxMessages) _messages.pop_back();
  return true;
}

void ClanWarChat::AddMessage(const ChatMessage& message) {
  if (Accept(message.Message, true)) Changed.Raise();
}

void ClanWarChat::HistoryReceived(const std::vector<ChatMessage>& messages) {
  for (const ChatMessage& message : messages) Accept(message.Message, false);
  // Live messages may have come before the history, so the whole list is sorted again, the latest
  // timestamp first. Messages of the same time keep their order.
  std::ranges::stable_sort(_messages, std::greater(), &ChatMessageInfo::timestamp);
  Changed.Raise();
}

bool ClanWarChat::SendMessage(std::string_view text) {
  return !_chatId.empty() && App::MessagesController().SendTo(ChatTopic(), text);
}
