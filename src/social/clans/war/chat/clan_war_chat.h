#pragma once

#include "app/managers.h"
#include "core/types/unique_id.h"
#include "engine/world/event.h"
#include "social/chat/chat_message_info.h"

enum class ChatConnectionState;

// The room in which both clans of a war talk. It joins the room of the current war and leaves it
// afterwards, whether or not anybody looks; `ClanWarChatPanel` shows it.
class ClanWarChat final : public Component {
 public:
  static constexpr size_t _maxMessages = 40;

  // The newest comes first.
  const std::vector<ChatMessageInfo>& Messages() const { return _messages; }
  Event<> Changed;

  // Nothing happens while a room is joined.
  void Connect(std::string chatId);
  void Disconnect();
  // Empty while no room is joined.
  std::string ChatTopic() const;
  // False if nothing was sent.
  bool SendMessage(std::string_view text);

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void UpdateRoom();
  void ClearMessages();
  void OnConnectionChanged(ChatConnectionState state);
  void AddMessage(const ChatMessage& message);
  void HistoryReceived(const std::vector<ChatMessage>& messages);
  bool Accept(const ChatMessageObject& message, bool isNewest);

  std::vector<ChatMessageInfo> _messages;
  std::string _chatId;
  UniqueId _clanId;
};
