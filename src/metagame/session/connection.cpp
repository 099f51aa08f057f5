// How `MetagameHandlerClient` connects, and what it does each frame while it is connected.
#include "core/analytics/events/connection.h"

#include "core/analytics/module.h"
#include "core/device/build_info.h"
#include "core/device/region.h"
#include "core/server_clock.h"
#include "engine/device/device.h"
#include "engine/world/component_class.h"
#include "metagame/link/link_client.h"
#include "metagame/link/stream.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"

namespace {

using namespace MetagameLink::Client;
using Framework::ActionTask;
using Framework::MakeTask;

// Milliseconds, so opening a connection gets 8 seconds; `Open` hands this to the client.
constexpr int kConnectTimeoutMSec = 8000;
// Two hosts may point at each other.
constexpr int kMostRedirects = 5;

// `BeginSession` registers these on each new client, because handlers belong to the client and are
// not carried over. A push on a route that is not listed here never enters `_pushes`.
constexpr const char* kPushRoutes[] = {"clan.match",
                                       "clan.update",
                                       "clan.clanHelpChange",
                                       "clan.clanGiftReceived",
                                       "clan.clanChestReceived",
                                       "game.newVersion",
                                       "party.update",
                                       "clanwar.setParticipation",
                                       "syncbattle.update",
                                       "syncBattle.start",
                                       "singleLifeBattle.ended",
                                       "battle.start",
                                       "chest.deliver",
                                       "team.update",
                                       "team.startBattle",
                                       "gashapon.prize",
                                       "gashapon.prize.luck",
                                       "championship.msg",
                                       "web.pay",
                                       "clan.notice"};

// Describes the app, the device and the player to the server. `userId` is the GUID of the
// environment, which `Knock` also keeps as `_signInId`.
Json HandshakeUser(const std::string& userId) {
  return Json::Object{{"v", ZRV::Core::BuildInfo::AppVersion()},
                      {"platform", Service<Device>().platform},
                      {"build", ZRV::Core::BuildInfo::BuildNumber()},
                      {"userId", userId},
                      {"locale", ZRV::Region::Locale()},
                      {"fiu", ZRV::Modules::Analytics::FirstInstallId()},
                      {"adid", ZRV::Modules::Analytics::AdId()}};
}

// No value means that the state is not a lost connection, as with `CONNECTED`;
// `ReportDisconnection` then stays silent.
std::optional<DisconnectReason> ReasonOf(NetWorkState state) {
  switch (state) {
    case NetWorkState::CLOSED:
      return DisconnectReason::Closed;
    case NetWorkState::DISCONNECTED:
      return DisconnectReason::Disconnected;
    case NetWorkState::TIMEOUT:
      return DisconnectReason::Timeout;
    case NetWorkState::ERROR:
      return DisconnectReason::Error;
    case NetWorkState::KICKED:
      return DisconnectReason::Kicked;
    default:
      return std::nullopt;
  }
}

// Wraps the callback of the client in a task, so that the routine can wait for it. The client is
// taken by value: the shared pointer keeps it alive during the wait even if `_client` is replaced.
RoutineOf<bool> Open(std::shared_ptr<LinkClient> client, Endpoint endpoint) {
  const auto outcome = MakeTask<ActionTask<NetWorkState>>();
  client->initClient(
      std::move(endpoint), [outcome](NetWorkState state) { outcome->Complete(state); },
      kConnectTimeoutMSec);
  co_await outcome;
  if (outcome->Result() == NetWorkState::CONNECTED) co_return true;
  Analytics::FailedToConnectToServer(EnumName(outcome->Result()));
  Log::Warning("Couldn't init client connection");
  co_return false;
}

// Sends the user data and waits for the answer. An answer without a value gives a failure;
// otherwise the JSON is read as a connection result, and that reading may fail as well.
RoutineOf<Expected<ConnectorConnectionResult>> ShakeHands(std::shared_ptr<LinkClient> client,
                                                          Json user) {
  const auto answer = MakeTask<ActionTask<std::optional<Json>>>();
  auto complete = [answer](std::optional<Json> json) { answer->Complete(std::move(json)); };
  // When `connect` returns false, the task is completed by hand with no value, so the wait below
  // ends with a failure.
  if (!client->connect(std::move(user), complete)) complete(std::nullopt);
  co_await answer;
  if (!answer->Result()) co_return Failure("connectTask is null");
  Analytics::SuccessConnectToMetagameTutorial();
  co_return ConnectorConnectionResult::Read(*answer->Result());
}

}  // namespace

REGISTER_COMPONENT(MetagameHandlerClient);

TaskPtr<ConnectionResult> MetagameHandlerClient::Connect(const AppEnvironment& env) {
  // Two connecting routines would replace each other's connection.
  if (const TaskPtr<> earlier = _connecting.lock()) earlier->Cancel();
  // `_connecting` is only a weak reference to the task: it allows a later call to cancel it but
  // does not keep it alive.
  const TaskPtr<ConnectionResult> task = StartNetworkTask(*this, ConnectTask(env));
  _connecting = task;
  CountUntilFinished(*task);
  return task;
}

// Moves the task from the count under way to the count ended once it finishes.
void MetagameHandlerClient::CountUntilFinished(Framework::Task<>& task) {
  ++_tasksUnderWay;
  task.OnFinished(this, [this](Framework::Task<>&) {
    --_tasksUnderWay;
    ++_tasksEnded;
  });
}

// Resets the state of the previous session, then knocks at one host after another until an answer
// is not a redirect. Only `Success` begins a session; any other final status goes back to the
// caller as it is.
RoutineOf<ConnectionResult> MetagameHandlerClient::ConnectTask(AppEnvironment env) {
  // The lock is taken out of the member first, so the member is already empty while `Dispose`
  // runs.
  std::exchange(_profileLock, {}).Dispose();
  _fetchesTurn.reset();
  _connected = false;
  _currentState = NetWorkState::DISCONNECTED;
  _user = std::make_shared<::User::NullUser>();

  std::string host = env.HostUrl();
  // Counts from 0 to 5 inclusive: the first host and up to five more it leads to.
  for (int redirects = 0; redirects <= kMostRedirects; ++redirects) {
    std::optional<ConnectorConnectionResult> answer = co_await Knock(env, host);
    if (!answer) co_return ConnectionResult::ConnectionError;
    const ConnectionResult status = answer->Status;
    // Must be read before `BeginSession`, which is given the answer by move.
    host = answer->RedirectUrl;
    if (status == ConnectionResult::Success) BeginSession(std::move(*answer));
    if (status != ConnectionResult::Redirect) co_return status;
  }
  Log::Warning("[ConnectTask] still redirected after {} hosts", kMostRedirects);
  // The last host redirected as well, but its connection is still open and has to be closed.
  Disconnect();
  co_return ConnectionResult::ConnectionError;
}

// Makes one attempt at one host, with a new client each time. No value means that either the
// connection or the handshake failed; a redirect is still an answer and is left to `ConnectTask`.
RoutineOf<std::optional<ConnectorConnectionResult>> MetagameHandlerClient::Knock(AppEnvironment env,
                                                                                 std::string host) {
  Log::Warning("[ConnectTask] disconnect before connect to {}.", env.Name());
  Disconnect();
  co_await NextFrame{};

  // The old client may live on in a routine that holds it; without this its late state changes
  // would overwrite those of the new one.
  if (_client) _client->NetWorkStateChangedEvent.Clear();
  _client = std::make_shared<LinkClient>();
  // `OnPause` tells only the client of that moment, so a new one must be given the current state.
  _client->Pause(World::Current().IsPaused());
  // Only stores the state. `ReportDisconnection` acts on it in the next frame, so listeners do not
  // run inside the client's callback.
  _client->NetWorkStateChangedEvent.Bind(this, [this](NetWorkState state, const Json& data) {
    _currentState = state;
    _currentStateData = data;
  });
  Log::Info("Connecting to env {}", env.ToString());
  Analytics::ConnectingToServer(env.HostUrl());

  Endpoint endpoint{std::move(host), env.Port()};
  if (env.UseSSL()) endpoint.tls = Service<TrustedKeys>();
  if (!co_await Open(_client, std::move(endpoint))) co_return std::nullopt;
  Analytics::SuccessConnectToServerTutorial();

  _signInId = env.GUID();
  Expected<ConnectorConnectionResult> answer =
      co_await ShakeHands(_client, HandshakeUser(_signInId));
  if (answer) co_return std::move(*answer);
  Analytics::FailedToConnectToMetagame(answer.error());
  Log::Warning("Couldn't connect to metagame handler");
  Log::Info("[ConnectTask] {}", answer.error());
  co_return std::nullopt;
}

// Takes over what the handshake brought. `_connected` is set last, so a connection lost in the
// meantime is reported only after the session data is in place.
void MetagameHandlerClient::BeginSession(ConnectorConnectionResult answer) {
  _chatHostInfo = std::move(answer.ChatHostInfo);
  _accessToken = std::move(answer.AccessToken);
  _serverMetagameHash = std::move(answer.MetagameHash);
  _httpAddress = std::move(answer.HttpAddress);
  Log::Info("Connected to metagame handler!");
  Analytics::ConnectedToMetagame();

  // Drops pushes left from the previous connection before the new handlers can add any.
  _pushes.clear();
  for (const char* route : kPushRoutes) RegisterForPush(route);
  Service<ServerClock>().Synchronise(answer.ServerTime);
  Log::Info("Server time offset: {}", Service<ServerClock>().Offset().ToString());
  _connected = true;
}

// Clearing `_connected` first makes this silent: the state change that follows raises no
// `EventServerDisconnected`. Without a client it does nothing.
void MetagameHandlerClient::Disconnect() {
  if (!_client) return;
  _connected = false;
  _client->disconnect();
  ChatMustDisconnect.Raise("metagame disconnect");
}

void MetagameHandlerClient::RegisterForPush(const std::string& route) {
  // The connection may have been lost right after the handshake. The next frame reports that.
  if (!_client || _client->State() != NetWorkState::CONNECTED) return;
  // The push is only queued here, with its route, and raised later by `ConsumePushes`.
  _client->on(route, [this, route](const Json& data) { _pushes.emplace_back(route, data); });
}

void MetagameHandlerClient::ConsumePushes() {
  // The queue is swapped for an empty one before the loop. A listener that causes new pushes
  // cannot disturb the iteration; those wait for the next call.
  for (const auto& [route, data] : std::exchange(_pushes, {})) {
    Guarded(route, [&] { EventPushReceived.Raise(route, data); });
  }
}

// Raises the event once for each lost session, since `_connected` is cleared before listeners run.
// A `TIMEOUT` while still connecting raises nothing, as `_connected` is not yet set.
void MetagameHandlerClient::ReportDisconnection() {
  const std::optional<DisconnectReason> reason = ReasonOf(_currentState);
  if (!_connected || !reason) return;
  _connected = false;
  EventServerDisconnected.Raise(*reason, std::exchange(_currentStateData, {}));
}

// The loss is reported first, and pushes that arrived before it are still delivered afterwards. A
// change of state found by `checkTimeout` has to wait for the next frame.
void MetagameHandlerClient::OnFrame() {
  ReportDisconnection();
  ConsumePushes();
  if (_client) _client->checkTimeout();
}

void MetagameHandlerClient::OnPause(bool paused) {
  if (_client) _client->Pause(paused);
}

void MetagameHandlerClient::OnDestroyed() {
  if (!_client) return;
  Log::Warning("[MetagameHandlerClient] OnDestroy disconnect client.");
  _client->Dispose();
}

// The port is added only from 1 up: with 8080 the host is followed by ":8080", with 0 it stands
// alone.
std::string MetagameHandlerClient::MetagameServerHttpUrl() const {
  const auto& [host, port] = _httpAddress;
  return port >= 1 ? fmt::format("http://{}:{}", host, port) : "http://" + host;
}

// The path is appended unchanged, so it must begin with a slash.
std::string MetagameHandlerClient::BuildMetagameServerHttpUrl(std::string_view path) const {
  return MetagameServerHttpUrl().append(path);
}

// Before a user is set, a default `UniqueId` takes the place of the public id.
std::string MetagameHandlerClient::BuildCaptchaHttpUrl() const {
  return BuildMetagameServerHttpUrl("/captcha/" +
                                    (_user ? _user->PublicId() : UniqueId()).ToString());
}

DateTime MetagameHandlerClient::ServerTime() const { return ServerClock::Now(); }

// Relies on the server clock, which `BeginSession` synchronises with the time in the handshake
// answer.
DateTime MetagameHandlerClient::ToServerTime(DateTime deviceTime) const {
  return Service<ServerClock>().ToServerTime(deviceTime);
}

DateTime MetagameHandlerClient::FromServerTime(DateTime serverTime) const {
  return Service<ServerClock>().FromServerTime(serverTime);
}
