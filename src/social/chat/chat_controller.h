#pragma once

#include <functional>
#include <map>

#include "app/managers.h"
#include "engine/net/mqtt_client.h"
#include "social/chat/chat_message.h"
#include "social/chat/player_ban_list.h"

enum class ChatConnectionState { None, Starting, Connected, Disconnected };

// The one connection to the chat's broker. It connects by itself as soon as the player may chat,
// and again whenever the line is lost. A room is its topic; once joined it stays joined, also over
// lost lines, until `UnsubscribeFromTopic`:
//   chat.SetOnMessageReceived(topic, [this](const ChatMessage& message) { ... }, false);
//   chat.SetOnHistoryReceived(topic, [this](const std::vector<ChatMessage>& messages) { ... });
//   chat.RegisterSubscription(topic);
// Whoever sets listeners removes them with `CleanListenersForTopic` before it is destroyed.
class ChatController final : public Component {
 public:
  using ChatMessageObject = ::ChatMessageObject;
  using ChatMessage = ::ChatMessage;
  using ChatHistoryMessage = ::ChatHistoryMessage;
  using MessageListener = std::function<void(const ChatMessage&)>;
  using HistoryListener = std::function<void(const std::vector<ChatMessage>&)>;

  // There is one listener of each kind for a topic, and a later one replaces it. With `notifies`,
  // each message also raises `OnPossibleNotification`.
  void SetOnMessageReceived(const std::string& topic, MessageListener listener, bool notifies);
  // The listener gets the last messages of the room, each time that the room has been joined or
  // joined again.
  void SetOnHistoryReceived(const std::string& topic, HistoryListener listener);
  void SetOnChatUnsubscribed(const std::string& topic, std::function<void()> action);
  void CleanListenersForTopic(const std::string& topic);

  // Joins the room now, or as soon as there is a connection. `subscribed` runs after the history.
  void RegisterSubscription(const std::string& topic, std::function<void()> subscribed = {});
  void UnsubscribeFromTopic(const std::string& topic);
  // False if nothing was sent. A message that was sent also comes back from the broker.
  bool PublishSomething(const std::string& topic, const ChatMessageObject& message);

  // Closes the connection. The next one comes from `Reconnect`.
  void Disconnect(const std::string& reason);
  void Reconnect();
  ChatConnectionState ConnectionState() const { return _connectionState; }
  ChatConnectionState PrevConnectionState() const { return _prevConnectionState; }
  bool IsConnected() const { return _isConnected; }

  // Asks for the last messages of a room. `finished` runs only if they have come.
  void GetChatHistory(const std::string& topic, std::function<void()> finished = {});

  PlayerBanList& BanList() { return _banList; }
  Event<const ChatMessageObject&> OnPossibleNotification;
  Event<ChatConnectionState> MqttConnectionStateChanged;

  // Returns nothing if the message lacks data that other clients need to show it: the sender's or
  // the clan's metadata, or the clan's badge. The message gets a new id, the current time and the
  // current version.
  static std::optional<Json> CreateMessageJson(const ChatMessageObject& message);
  // Nothing, and a warning, for a text that is no message.
  static std::optional<ChatMessageObject> ParseMessageJson(std::string_view text);

 private:
  struct Topic {
    MessageListener message;
    HistoryListener history;
    std::function<void()> subscribed, unsubscribed;
    bool notifies = false;
    bool joined = false;   // Whether the player wants to be in the room.
    int subscription = 0;  // The request that the broker has not answered yet.
  };

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

  void HandleHappenings();
  void OnMessage(const MqttClient::Happening& arrived);
  void OnSubscribed(int subscription);
  void OnConnected();
  void OnConnectionLost();
  void CheckConnection();
  void SetState(ChatConnectionState state);
  void Subscribe(const std::string& name, Topic& topic);
  void DeliverHistory(const std::string& topic, const std::string& answer,
                      const std::function<void()>& finished);

  Routine MqttBrokerConnect();
  // Whether the server has told where the broker is.
  static bool KnowsBroker();
  bool StartConnecting();

  std::map<std::string, Topic> _topics;
  std::vector<std::function<void()>> _actions;  // Called at the end of the frame.
  ChatConnectionState _connectionState = ChatConnectionState::None;
  ChatConnectionState _prevConnectionState = ChatConnectionState::None;
  bool _stateChanged = false, _isConnected = false;
  std::unique_ptr<MqttClient> _client;
  RoutineHandle _connectRoutine;
  PlayerBanList _banList;
};

namespace App {

inline ::ChatController& ChatController() { return Get<::ChatController>(); }

}  // namespace App
