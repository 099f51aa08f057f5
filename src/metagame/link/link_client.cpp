/*
 * Runs one connection to the server, from connecting through the handshake to requests, pushes and
 * its end. The transporter's news comes in through the main thread dispatcher: `TakeNews` queues
 * the packages and `ProcessArrived` handles them in order. The calls go `initClient`, then
 * `connect` once connected, then requests. `checkTimeout` must be called regularly, since
 * deadlines and retries advance only there. `_state` decides what may be sent or accepted, while
 * `_netWorkState` is what listeners are told.
 */
#include "metagame/link/link_client.h"

#include "core/analytics/events/connection.h"
#include "core/analytics/sinks.h"
#include "core/app/main_thread_dispatcher.h"
#include "core/text/player_texts.h"
#include "engine/base/strings.h"
#include "metagame/link/handshake.h"
#include "metagame/link/transporter.h"

namespace MetagameLink::Client {
namespace {

using enum NetWorkState;
using enum PackageType;

// A kick must be reported even if its body can't be read. Otherwise the client would reconnect, and
// end the session on the player's other device.
Json KickData(std::string_view body) {
  const Json data = Json::Parse(body).value_or(Json());
  return data["reason"].IsNull() ? Json::Object{{"reason", "kick"}} : data;
}

// A server may pass on whatever players have written. Members like "clanName" hold a name.
void CleanTexts(Json& data, std::string_view key = {}) {
  if (data.IsString())
    data = ToLower(key).ends_with("name") ? Utils::CleanName(data.AsString())
                                          : Utils::CleanText(data.AsString());
  // The items of an array are cleaned under the array's own key, so the strings in a "clanName"
  // list count as names too.
  if (data.IsArray())
    for (Json& item : data.MakeArray()) CleanTexts(item, key);
  if (data.IsObject())
    for (auto& [member, value] : data.MakeObject()) CleanTexts(value, member);
}

// A routine that awaits an answer wakes up one frame after it, or two.
constexpr int kFramesOfAnAnswer = 2;

}  // namespace

LinkClient::LinkClient() = default;
LinkClient::~LinkClient() = default;

void LinkClient::initClient(Endpoint endpoint, std::function<void(NetWorkState)> callback,
                            int timeoutMSec) {
  if (_netWorkState != CLOSED) throw InvalidOperationError("A LinkClient connects only once");
  // Catches a client that was disposed before it ever connected: its `_netWorkState` is still
  // CLOSED and passes the test above.
  RequireOpen();
  _initCallback = std::move(callback);
  _deadline.emplace(timeoutMSec / 1000.0);
  // The callback holds only a weak pointer, so queued news neither keeps the client alive nor
  // reaches one that is gone.
  auto onNews = [queue = ZRV::Modules::MainThreadDispatcher::Queue(), weak = weak_from_this()] {
    queue->Dispatch([weak] {
      if (const auto self = weak.lock()) self->TakeNews();
    });
  };
  _transporter = std::make_unique<Transporter>(std::move(endpoint), onNews);
  NetWorkChanged(CONNECTING);
}

bool LinkClient::connect(Json user, ResponseCallback handshakeCallback) {
  // Only `Connected` sets `start`, so a call that is too early or repeated is refused. Its
  // callback is then dropped without being called; the result is the only sign.
  if (_state != ProtocolState::start) {
    Log::Error("[LinkClient] cannot shake hands in the state {}", EnumName(_state));
    Analytics::ConnectAbnormal();
    return false;
  }
  _transporter->send(PKG_HANDSHAKE, HandShakeService::Request(std::move(user)));
  _state = ProtocolState::handshaking;
  _handshakeCallback = std::move(handshakeCallback);
  // The field that timed the connecting now times the handshake: 8000 ms gives 8 seconds.
  _deadline.emplace(HandShakeService::timeoutMSec / 1000.0);
  return true;
}

void LinkClient::request(std::string route, Json msg, ResponseCallback action, int retryCount,
                         double timeoutSeconds) {
  Send({std::move(route), std::move(msg), std::move(action), retryCount, timeoutSeconds});
}

void LinkClient::request(std::string route, ResponseCallback action) {
  request(std::move(route), Json::Object{}, std::move(action));
}

void LinkClient::notify(const std::string& route, const Json& msg) {
  RequireOpen();
  // `NextId` never returns 0, so no request waits under this id. Before the handshake has ended,
  // nothing is sent and no error is raised.
  if (Expected<> sent = Transmit(route, 0, msg); !sent) throw ArgumentError(sent.error());
}

void LinkClient::on(const std::string& eventName, PushHandler action) {
  RequireOpen();
  _eventManager.AddOnEvent(eventName, std::move(action));
}

void LinkClient::checkTimeout() {
  // A callback may drop the last outside reference to this client; this one keeps it alive until
  // the method ends.
  const auto self = shared_from_this();
  if (_deadline && _deadline->HasPassed()) {
    // A handshake that runs out of time only gives its callback no answer. The connection stays
    // open, and the callback decides what follows.
    _state == ProtocolState::unconnected ? FailToConnect(TIMEOUT, "no connection in time")
                                         : EndHandshake(std::nullopt);
  }
  // The answer may have arrived already, and be waiting behind a push.
  if (_arrived.empty())
    _eventManager.CheckTimeout([this](PendingRequest request) { Send(std::move(request)); });
}

void LinkClient::Pause(bool paused) {
  // Kept as well as passed on, because the heartbeat may start later; `ProcessHandshake` then
  // hands it over.
  _paused = paused;
  if (_transporter) _transporter->Pause(paused);
}

void LinkClient::disconnect() { End(DISCONNECTED); }

void LinkClient::kick(const Json& data) { End(KICKED, data); }

void LinkClient::Dispose() {
  // The state changes before any callback runs, so a callback that disconnects again returns here.
  if (std::exchange(_state, ProtocolState::closed) == ProtocolState::closed) return;
  const auto self = shared_from_this();
  if (_transporter) Log::Warning("[Transporter] close.");
  _transporter.reset();
  try {
    // Still set only if the client ends while connecting by another way than `FailToConnect`,
    // which takes the callback out first.
    if (auto callback = std::exchange(_initCallback, {})) callback(ERROR);
    EndHandshake(std::nullopt);
  } catch (...) {
    Log::Error("[LinkClient] dispose error: {}", Fault::Current().ToString());
  }
  // Stands outside the `try`, so waiting requests are concluded even if a callback above has
  // thrown.
  _eventManager.Dispose();
}

void LinkClient::TakeNews() {
  if (!_transporter) return;
  Transporter::News news = _transporter->TakeNews();
  // Must come before the packages, which are judged by the state that it sets.
  if (news.connected) Connected();
  std::ranges::move(news.packages, std::back_inserter(_arrived));
  // Packages go before the failure, so a kick that arrived just before the socket broke is
  // reported as a kick. Pushes don't wait in that case, since `disconnect` would leave them
  // unhandled.
  ProcessArrived(!news.failure);
  if (!news.failure || !_transporter) return;
  if (_state == ProtocolState::unconnected) return FailToConnect(ERROR, *news.failure);
  Log::Error("{}", *news.failure);
  disconnect();
}

// Handles the news in their order. A push waits until the answer before it has been handled, since
// that would otherwise undo what the push has changed.
void LinkClient::ProcessArrived(bool pushesWait) {
  // A package may end the connection, which resets the transporter; the rest of the queue is then
  // left alone.
  while (_transporter && !_arrived.empty()) {
    const bool isPush =
        _arrived.front().type == PKG_DATA && MessageProtocol::IsPush(_arrived.front().body);
    // After an answer in frame 100, a push waits until frame 102. Whatever arrived behind it waits
    // too, which keeps the order.
    if (isPush && pushesWait && Time::FrameCount() < _frameOfLastAnswer + kFramesOfAnAnswer)
      return ZRV::Modules::MainThreadDispatcher::Dispatch([weak = weak_from_this()] {
        if (const auto self = weak.lock()) self->ProcessArrived(true);
      });
    const Package package = std::move(_arrived.front());
    _arrived.pop_front();
    Guarded("[LinkClient] a package", [&] { ProcessPackage(package); });
  }
}

void LinkClient::Connected() {
  const auto callback = std::exchange(_initCallback, {});
  _deadline.reset();
  // Set before the event is raised, so a listener can call `connect` at once.
  _state = ProtocolState::start;
  NetWorkChanged(CONNECTED);
  if (callback) Guarded("[initClient]", [&] { callback(CONNECTED); });
}

void LinkClient::FailToConnect(NetWorkState state, std::string_view error) {
  const std::string text = fmt::format("[initClient] error: {}", error);
  Log::Info("{}", text);
  Analytics::LogEvent(text);
  // Taken out before `End`; otherwise `Dispose` would call it with ERROR, even after a timeout.
  const auto callback = std::exchange(_initCallback, {});
  End(state);
  if (callback) callback(state);
}

// A kick counts in any state. The other types count only in the state that expects them, so a
// second handshake answer is ignored.
void LinkClient::ProcessPackage(const Package& package) {
  if (package.type == PKG_KICK) {
    kick(KickData(package.body));
  } else if (package.type == PKG_HANDSHAKE && _state == ProtocolState::handshaking) {
    ProcessHandshake(package.body);
  } else if (package.type == PKG_DATA && _state == ProtocolState::working) {
    ProcessData(package.body);
  }
}

void LinkClient::ProcessHandshake(std::string_view body) {
  std::optional<HandShakeService::Answer> answer = HandShakeService::ReadAnswer(body);
  // The handshake callback stays in place here, and gets its empty answer when the deadline
  // passes.
  if (!answer) return Log::Error("Handshake error! Please check your handshake config.");
  _messageProtocol = std::move(answer->messageProtocol);
  if (answer->heartbeat.count() > 0) _transporter->StartHeartbeat(answer->heartbeat, _paused);
  // The acknowledgement goes out before the state becomes `working`, which is what lets `Transmit`
  // send data. The callback comes last, so its requests are sent directly.
  _transporter->send(PKG_HANDSHAKE_ACK);
  _state = ProtocolState::working;
  EndHandshake(std::move(answer->user));
}

void LinkClient::ProcessData(std::string_view body) {
  Expected<std::optional<Message>> decoded = _messageProtocol.decode(body);
  if (!decoded) return Log::Error("[LinkClient] {}", decoded.error());
  if (!*decoded) return;
  Message& message = **decoded;
  CleanTexts(message.data);
  if (message.type == MessageType::MSG_PUSH)
    return _eventManager.InvokeOnEvent(message.route, message.data);
  _frameOfLastAnswer = Time::FrameCount();
  _eventManager.InvokeCallBack(message.id, std::move(message.data));
}

void LinkClient::EndHandshake(std::optional<Json> user) {
  _deadline.reset();
  // The exchange makes the callback run at most once, though an answer, the deadline and `Dispose`
  // all lead here.
  if (auto callback = std::exchange(_handshakeCallback, {})) callback(std::move(user));
}

std::string TextWithoutSecrets(const Json& body) {
  constexpr std::string_view kBlank = "***";
  Json shown = body;
  std::string userId;
  for (const auto& [key, value] : body.Members()) {
    const bool isUser = key == "userId" || key == "uid";
    if (isUser) userId = value.AsString();
    if (isUser || key.ends_with("Token")) shown.Set(key, kBlank);
  }
  return userId.empty() ? shown.ToString() : Replace(shown.ToString(), userId, kBlank);
}

void LinkClient::Send(PendingRequest request) {
  // `Dispose` called directly leaves `_netWorkState` at CONNECTED, so the first request after it
  // reports the disconnection, and later ones find it reported.
  if (_state == ProtocolState::unconnected || _state == ProtocolState::closed) {
    Analytics::AttemptRequestWithDisposedClient(request.route, TextWithoutSecrets(request.msg),
                                                EnumName(_netWorkState));
    // If the end of the connection has been reported already, its reason stays: a kick must not
    // turn into a plain disconnection.
    if (_netWorkState == CLOSED || _netWorkState == CONNECTED) NetWorkChanged(DISCONNECTED);
    return request.Conclude(std::nullopt);
  }
  // A request first sent as 5 is resent as 5 + `kRepeat`, then 5 + 2 * `kRepeat`, clear of new
  // ids, which stay below `kRepeat`. One held back by the handshake keeps `id` 0, so its first
  // real sending gets a new id.
  const uint32_t id = request.id ? request.id + kRepeat : _eventManager.NextId();
  if (Expected<> sent = Transmit(request.route, id, request.msg); !sent) {
    Log::Error("[LinkClient] cannot send {:.80}: {}", request.route, sent.error());
    // Given up without using its retries, as the same message would be encoded again.
    return request.Conclude(std::nullopt);
  }
  ++request.sends;
  if (_state == ProtocolState::working) request.id = id;
  _eventManager.AddCallBack(id, std::move(request));
}

// Nothing is sent before the end of the handshake. A request is then sent by its retry.
Expected<> LinkClient::Transmit(const std::string& route, uint32_t id, const Json& msg) {
  if (_state != ProtocolState::working) return {};
  const Expected<std::string> bytes = _messageProtocol.encode(route, id, msg);
  if (!bytes) return std::unexpected(bytes.error());
  _transporter->send(PKG_DATA, *bytes);
  return {};
}

void LinkClient::End(NetWorkState state, const Json& data) {
  const auto self = shared_from_this();
  // Set before `Dispose`, so that a request made by one of its callbacks finds the reason in place
  // and does not report a plain disconnection. Listeners are told last, when the client is closed.
  _netWorkState = state;
  Dispose();
  NetWorkChanged(state, data);
}

void LinkClient::NetWorkChanged(NetWorkState state, const Json& data) {
  _netWorkState = state;
  NetWorkStateChangedEvent.Raise(state, data);
}

void LinkClient::RequireOpen() const {
  if (_state == ProtocolState::closed)
    throw ObjectDisposedError("LinkClient: client was already disposed!");
}

}  // namespace MetagameLink::Client
