/*
 * Holds one connection to the MQTT broker and passes what arrives to the listeners of each topic.
 * Each frame first handles what the client has gathered, then acts on a change of state, and last
 * runs the queued actions. The topics outlive the connection, so joined ones are subscribed again
 * after every connect. A confirmed subscription starts the request for the topic's history, and
 * its delivery ends with the action given at registration.
 */
#include "social/chat/chat_controller.h"

#include <charconv>

#include "app/session.h"
#include "app/sync/clan_sync.h"
#include "core/crypto/digests.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"
#include "engine/net/web_request.h"
#include "metagame/link/certificate_validator.h"
#include "metagame/session/connection_result.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

LIVES_WITH_GARAGE(ChatController);

namespace {

constexpr double kConnectSeconds = 8, kRetrySeconds = 5;

std::string UserName() { return fmt::format("velkrand:{}", App::UserProfile().Id()); }

std::string Password() {
  return Utils::CalculateHMACSHA1Hash(App::UserProfile().Id().ToString(), "velkrand");
}

// Splits at the last colon: "name:1883" gives "name" and 1883. Without a colon or a readable
// number the port stays 0, which StartConnecting refuses.
std::pair<std::string, int> HostAndPort(const std::string& address) {
  const size_t colon = address.rfind(':');
  int port = 0;
  if (colon != address.npos)
    std::from_chars(address.data() + colon + 1, address.data() + address.size(), port);
  return {address.substr(0, colon), port};
}

}  // namespace

void ChatController::OnCreated() {
  _banList.Load();
  App::GetMetagameHandlerClient().ChatMustDisconnect.Bind(this, &ChatController::Disconnect);
}

void ChatController::OnDestroyed() { Disconnect("the chat ends"); }

void ChatController::OnFrame() {
  HandleHappenings();
  CheckConnection();
  // The list is swapped out before it runs, so an action queued by another action waits for the
  // next frame.
  for (const auto& action : std::exchange(_actions, {})) Guarded("[Chat]", action);
}

// Listeners.

void ChatController::SetOnMessageReceived(const std::string& topic, MessageListener listener,
                                          bool notifies) {
  // The index creates a missing entry, so listeners can be set before the topic is joined.
  _topics[topic].message = std::move(listener);
  _topics[topic].notifies = notifies;
}

void ChatController::SetOnHistoryReceived(const std::string& topic, HistoryListener listener) {
  _topics[topic].history = std::move(listener);
}

void ChatController::SetOnChatUnsubscribed(const std::string& topic, std::function<void()> action) {
  _topics[topic].unsubscribed = std::move(action);
}

void ChatController::CleanListenersForTopic(const std::string& topic) {
  const auto found = _topics.find(topic);
  if (found == _topics.end()) return;
  // A joined topic must keep its entry, because OnConnected goes through these entries to
  // subscribe again. Then only the listeners are removed.
  if (!found->second.joined) {
    _topics.erase(found);
    return;
  }
  found->second.message = {};
  found->second.history = {};
  found->second.unsubscribed = {};
  found->second.notifies = false;
}

// Rooms.

void ChatController::Subscribe(const std::string& name, Topic& topic) {
  Log::Info("Subscribing to {}", name);
  topic.subscription = _client->Subscribe(name);
}

void ChatController::RegisterSubscription(const std::string& topic,
                                          std::function<void()> subscribed) {
  Topic& room = _topics[topic];
  room.subscribed = std::move(subscribed);
  // Joining is noted even without a connection; OnConnected then makes up for the subscription.
  room.joined = true;
  if (_isConnected) Subscribe(topic, room);
}

void ChatController::UnsubscribeFromTopic(const std::string& topic) {
  const auto found = _topics.find(topic);
  if (found == _topics.end() || !found->second.joined) return;
  found->second.joined = false;
  // With the number gone, a confirmation that still arrives finds no topic and loads no history.
  found->second.subscription = 0;
  if (_isConnected) _client->Unsubscribe(topic);
  Log::Info("unsubscribed from topic {}", topic);
  // The action is copied into the queue, so it still runs if the caller cleans the topic's
  // listeners right afterwards.
  if (found->second.unsubscribed) _actions.push_back(found->second.unsubscribed);
}

bool ChatController::PublishSomething(const std::string& topic, const ChatMessageObject& message) {
  // False also covers a message that cannot be turned into JSON and one that the client does not
  // take.
  if (!_isConnected || topic.empty()) return false;
  const std::optional<Json> json = CreateMessageJson(message);
  return json && _client->Publish(topic, json->ToString());
}

// What the broker tells.

void ChatController::HandleHappenings() {
  if (!_client) return;
  for (const MqttClient::Happening& happening : _client->Take()) {
    using enum MqttClient::Happening::Kind;
    if (!_client) return;  // A listener has closed the connection.
    if (happening.kind == Connected) OnConnected();
    if (happening.kind == Subscribed) OnSubscribed(happening.subscription);
    if (happening.kind == Message) OnMessage(happening);
    if (happening.kind == Lost) {
      // The state is read before OnConnectionLost changes it. A loss during an attempt is logged
      // more quietly, since the connecting routine gives its own warning.
      if (_connectionState == ChatConnectionState::Starting)
        Log::Debug("chat connection fail know exception: {}", happening.error);
      else
        Log::Warning("[Chat] {}", happening.error);
      OnConnectionLost();
    }
  }
}

void ChatController::OnConnected() {
  _isConnected = true;
  SetState(ChatConnectionState::Connected);
  Log::Info("[Chat] client_Connected");
  for (auto& [name, topic] : _topics)
    if (topic.joined) Subscribe(name, topic);
}

void ChatController::OnConnectionLost() {
  // Without the client, the loop that called this ends at its next step. The new state is seen by
  // CheckConnection in the same frame. If a connecting routine is still running, it notices the
  // missing client and tries again itself.
  _client.reset();
  _isConnected = false;
  SetState(ChatConnectionState::Disconnected);
  Log::Info("[Chat] client_ConnectionLost");
}

void ChatController::OnSubscribed(int subscription) {
  for (auto& [name, topic] : _topics) {
    // The number matches a confirmation with its topic; zero means that none is awaited. The
    // function returns right after the match, so the loop does not go on.
    if (topic.subscription != subscription) continue;
    topic.subscription = 0;
    return GetChatHistory(name, topic.subscribed);
  }
}

void ChatController::OnMessage(const MqttClient::Happening& arrived) {
  const auto found = _topics.find(arrived.topic);
  if (found == _topics.end() || !found->second.message) return;
  std::optional<ChatMessageObject> object = ParseMessageJson(arrived.payload);
  if (!object) return;
  const ChatMessage message(arrived.topic, std::move(*object));
  // The listener may change the rooms, so nothing of this one is used after it.
  const bool notifies = found->second.notifies;
  const MessageListener listener = found->second.message;
  Guarded("[Chat]", [&] { listener(message); });
  if (notifies) OnPossibleNotification.Raise(message.Message);

  const UniqueId clan = App::UserProfile().ClanId();
  // Messages of another type than normal in the clan's own topic may mean that the clan has
  // changed. While one refresh is waiting, no other is added, so a burst of such messages leads to
  // one.
  if (message.Message.type != ChatMessageType::Normal && !clan.IsEmpty() &&
      arrived.topic == ChatRoom::ClanTopic(clan) && !IsInvoking("RefreshClan"))
    Invoke("RefreshClan", 1, App::UpdatePlayerClan);
}

void ChatController::GetChatHistory(const std::string& topic, std::function<void()> finished) {
  Log::Info("GetChatHistory {}", topic);
  const std::string url = fmt::format("{}/history/{}?userid={}&limit=40",
                                      App::ChatHostInfo().HistoryServer, topic, UserName());
  // The answer may have at most 4 << 20 = 4,194,304 bytes. If the request fails, neither the
  // history listener nor the final action is called.
  WebRequest::Fetch({.url = url, .maxBytes = 4 << 20}, this,
                    [this, topic, finished = std::move(finished)](WebRequest& request) {
                      if (request.Succeeded())
                        return DeliverHistory(topic, request.Response().body, finished);
                      Log::Warning("Error getting chat history {}", request.ErrorText());
                    });
}

void ChatController::DeliverHistory(const std::string& topic, const std::string& answer,
                                    const std::function<void()>& finished) {
  const Expected<Json> json = Json::Parse(answer);
  // A text that is not JSON is turned into the same kind of failure as records of the wrong shape,
  // so one check handles both.
  const auto records = json
                           ? FromJson<std::vector<ChatHistoryMessage>>(*json)
                           : Expected<std::vector<ChatHistoryMessage>>(Failure("{}", json.error()));
  if (!records) return Log::Warning("Error getting chat history {}", records.error());
  std::vector<ChatMessage> messages;
  // A record with an unreadable payload is left out, and the others are still delivered.
  for (const ChatHistoryMessage& record : *records)
    if (auto message = ParseMessageJson(record.payload))
      messages.emplace_back(record.topic, std::move(*message));
  const auto found = _topics.find(topic);
  // The player may have left the room while the request was running; its history is then dropped.
  if (found == _topics.end() || !found->second.joined) return;
  // The listener is copied, because it may change the topics and with them the entry it came from.
  if (const HistoryListener listener = found->second.history) listener(messages);
  if (finished) _actions.push_back(finished);
}

// The connection.

void ChatController::SetState(ChatConnectionState state) {
  if (state == _connectionState) return;
  _prevConnectionState = std::exchange(_connectionState, state);
  // Listeners are not told here but in CheckConnection, so several changes within a frame reach
  // them as one event.
  _stateChanged = true;
}

void ChatController::CheckConnection() {
  // While the player may not use the chat, the change flag is left alone and is acted on once he
  // may.
  if (!App::UserProfile().CanUseChat()) return;
  // This step brings about the first connection: it counts as a change, and the branch below
  // starts the routine.
  if (_connectionState == ChatConnectionState::None) SetState(ChatConnectionState::Disconnected);
  if (!std::exchange(_stateChanged, false)) return;
  if (_connectionState == ChatConnectionState::Disconnected) {
    if (_prevConnectionState == ChatConnectionState::Connected) Log::Info("[Chat] reconnect");
    // A running routine repeats its attempts by itself, and a second one would replace its client.
    if (!_connectRoutine.IsRunning()) _connectRoutine = Start(MqttBrokerConnect());
  }
  MqttConnectionStateChanged.Raise(_connectionState);
}

// The state is left as it was, so no new attempt follows from this alone. Reconnect is what sets
// it to Disconnected.
void ChatController::Disconnect(const std::string& reason) {
  if (_client) Log::Info("[Chat] Disconnect for: {}", reason);
  _isConnected = false;
  _client.reset();
}

void ChatController::Reconnect() {
  _isConnected = false;
  SetState(ChatConnectionState::Disconnected);
  // During an attempt the client belongs to the running routine and is left to it.
  if (!_connectRoutine.IsRunning()) _client.reset();
}

bool ChatController::KnowsBroker() {
  return App::IsMetagameConnected() && App::ChatHostInfo().IsValid() &&
         !App::UserProfile().Id().IsEmpty();
}

// True means only that a client has been created. Whether the broker accepts it shows later, in
// what the client reports.
bool ChatController::StartConnecting() {
  Disconnect("clean before connect");
  const auto [host, port] = HostAndPort(App::ChatHostInfo().ChatServer);
  // The highest port is 0xFFFF, which is 65535; 0 stands for an address without a usable port.
  if (port <= 0 || port > 0xFFFF) {
    Log::Warning("chat connection fail unknow exception: the broker's address has no port");
    return false;
  }
  MqttClient::Options options{.host = host,
                              .port = port,
                              .clientId = App::UserProfile().PublicId().ToString(),
                              .userName = UserName(),
                              .password = Password()};
  if (App::ChatHostInfo().UseSsl) {
    // The closure keeps its own copy of the keys, so the check does not depend on this function's
    // variables.
    options.trusts = [keys =
                          Service<MetagameLink::Client::TrustedKeys>()](const Certificate& shown) {
      return keys.ValidateServerCertificate(shown);
    };
  }
  _client = std::make_unique<MqttClient>(std::move(options));
  return true;
}

// The deadline covers everything up to the broker's answer, since a broker may also keep silent.
Routine ChatController::MqttBrokerConnect() {
  for (;;) {
    SetState(ChatConnectionState::Starting);
    Log::Debug("[Chat] client_Starting");
    // This wait has no limit and lies before the clock starts, so a late login does not use up the
    // time for the attempt.
    co_await WaitUntil{KnowsBroker};
    Log::Debug("Start chat connect task");
    if (StartConnecting()) {
      const RealTime start = Time::Real();
      // The flag is set by OnFrame, so the routine has to give way each frame. It stops early if
      // the client has been dropped. With a silent broker, an attempt begun at 0 seconds ends at
      // about 8, and the next begins at about 13.
      while (_client && !_isConnected && Time::Real() - start < kConnectSeconds)
        co_await NextFrame{};
      if (_isConnected) co_return Log::Debug("[Chat] Connected to the mqtt broker success!");
      Log::Debug("[Chat] Connected to the mqtt broker failed!");
      Log::Warning("[Chat] Couldn't connect to mqtt broker");
      // The client is dropped before the pause, so a late answer cannot mark an abandoned attempt
      // as connected.
      Disconnect("Couldn't connect to mqtt broker, clean now.");
    }
    co_await RealSeconds{kRetrySeconds};
  }
}
