#pragma once

#include <array>

#include "app/managers.h"
#include "social/chat/chat_black_list.h"
#include "social/chat/chat_message_info.h"
#include "social/chat/chat_state.h"

enum class ChatConnectionState;

// The rooms of the garage's chat: world, regional and clan. It joins them, keeps their messages and
// counts the unread ones whether or not the chat is open; `ChatWindow` shows them.
class MessagesController final : public Component {
 public:
  using MessageInfo = ChatMessageInfo;
  // What is shown in one row: consecutive messages of one sender, or a single notice.
  using MessageGroup = std::vector<MessageInfo>;
  using MessageGroups = std::vector<MessageGroup>;

  static constexpr int kMaxMessages = 100;
  static constexpr double TeamRecruitCoolingTime = 60;

  struct Room {
    ChatState::Type tab;
    std::string_view seenKey;   // Stores the time of the newest message that the player has seen.
    std::string topic = {};     // Empty while the room is not joined.
    MessageGroups groups = {};  // The oldest first. An empty one at the end waits for a message.
    int unread = 0;
    int hidden = 0;  // New messages below the visible part of the list.
  };

  // Rooms (channels.cpp).
  const Room* RoomOf(ChatState::Type tab) const;
  ChatState::Type Tab() const { return _chatState.Get(); }
  ChatState::Type PreviousTab() const { return _chatState.GetPrevious(); }
  void SetTab(ChatState::Type tab);
  void ConnectToGlobal(bool force);
  void ConnectToLocal(bool force);
  void ConnectToClan(bool force);
  void ConnectToChatChannels();
  bool IsUserBanned() const;
  // Reconnects when a ban has ended, because a connection that broke during the ban was not
  // restored.
  void CheckEndOfBan();
  // `ListChanged` is raised when the messages of a room have changed. `Refreshed` is raised when a
  // count, the connection, or the player's right to chat has changed.
  Event<ChatState::Type> ListChanged;
  Event<> Refreshed;

  // Messages (message_list.cpp).
  void AddMessageGlobal(const ChatMessage& message) { AddMessage(_rooms[0], message); }
  void AddMessageLocal(const ChatMessage& message) { AddMessage(_rooms[1], message); }
  void AddMessageClan(const ChatMessage& message) { AddMessage(_rooms[2], message); }
  void GlobalHistoryReceived(const std::vector<ChatMessage>& all) { AddHistory(_rooms[0], all); }
  void LocalHistoryReceived(const std::vector<ChatMessage>& all) { AddHistory(_rooms[1], all); }
  void ClanHistoryReceived(const std::vector<ChatMessage>& all) { AddHistory(_rooms[2], all); }
  // False for a message that is not listed, such as one that is listed already. With `removeUrls`,
  // "***" stands for each web address in it.
  static bool AddToList(MessageGroups& groups, const ChatMessage& message, bool removeUrls = false);
  // None for a message that is not shown.
  static std::optional<MessageInfo> CreateMessageInfo(const ChatMessageObject& message);
  // The applications to the clan that this message answers.
  static std::vector<UniqueId> FindTriggerMessage(const ChatMessageObject& message,
                                                  const MessageGroups& groups);
  // Removes these, and tells how many they were.
  static int RemoveTriggerMessage(MessageGroups& groups, const ChatMessage& message);
  static void SortHistoryList(MessageGroups& groups);

  // Sending and counting (sending.cpp). These answer false when nothing was sent.
  bool SendMessage(std::string_view text, std::optional<std::vector<UniqueId>> mentions);
  // For a room that somebody else has joined.
  bool SendTo(const std::string& topic, std::string_view text,
              std::optional<std::vector<UniqueId>> mentions = {});
  bool CanSendTeamRecruitMessage(ChatState::Type channel) const;
  bool SendTeamRecruitMessage(ChatState::Type channel, int messageIndex, UniqueId teamId, int tier,
                              int memberCount);
  bool SendClanWarStateUpdateMessage(bool optIn);
  // Tells that the player sees these messages now.
  void MarkSeen(ChatState::Type tab, const MessageGroup& group);
  // The player has scrolled down to the newest messages.
  void ClearHidden(ChatState::Type tab);
  void CalculateUnread();
  bool HasUnread() const;
  void AcceptApplication(UniqueId applicant) { AnswerApplication(applicant, true); }
  void DeclineApplication(UniqueId applicant) { AnswerApplication(applicant, false); }

 private:
  void OnCreated() override;
  void OnDestroyed() override;

  Room* FindRoom(ChatState::Type tab);
  std::string TopicOf(const Room& room) const;
  void Connect(Room& room, bool force);
  void Disconnect(Room& room);
  void ClearRoom(Room& room);
  void OnServerSyncDone();
  void OnClanChanged();
  void OnLanguageChanged();
  void OnMqttConnectionStateChanged(ChatConnectionState state);
  void ShowNotificationIfNecessary(const ChatMessageObject& message);

  void AddMessage(Room& room, const ChatMessage& message);
  void AddHistory(Room& room, const std::vector<ChatMessage>& messages);
  void UpdateApplications();
  void Changed(Room& room, int added);

  static ChatMessageObject BuildMessage(std::string text,
                                        std::optional<std::vector<UniqueId>> mentions,
                                        ChatMessageType type);
  void AnswerApplication(UniqueId applicant, bool approve);

  std::array<Room, 3> _rooms{{{ChatState::GLOBAL, "LastGlobalMessageSeen"},
                              {ChatState::LOCAL, "LastLocalMessageSeen"},
                              {ChatState::CLAN, "LastClanMessageSeen"}}};
  ChatState _chatState{ChatState::NONE};  // The state while the chat is closed.
  ChatBlackList _blackList;
  bool _banned = false;
};

namespace App {

inline ::MessagesController& MessagesController() { return Get<::MessagesController>(); }

}  // namespace App
