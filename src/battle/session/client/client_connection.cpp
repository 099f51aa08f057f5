// The client's connection to a room: the join, the rejoin, and all that can end it.
#include "battle/battle_host.h"
#include "battle/drones/drone_controller.h"
#include "battle/hud.h"
#include "battle/modes/game_status.h"
#include "battle/powerups/in_game_power_up_card_controller.h"
#include "battle/records/tank_rests.h"
#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/connection.h"
#include "core/analytics/events/match.h"
#include "data/tanks/tank_data.h"
#include "engine/netplay/enet_link.h"
#include "profile/local_profile.h"

using namespace TankNetwork;
using namespace TankNetworkEvents;
using StatusType = ClientState::StatusType;
using ErrorType = ClientError::ErrorType;

namespace {

// The name under which the timer is started and cancelled. The calls must agree on it, or an
// answered join would still time out.
constexpr std::string_view kTimeout = "ConnectionTimeout";
// The first is the time from the start of the client to the room's answer, so it covers the
// dialling as well. The second is the longest pause of the app, in seconds, that a connection
// survives.
constexpr float kAnswerSeconds = 10, kLongestPause = 10;

// The match whose connection was lost, and which the player may rejoin.
struct LostMatch {
  // Infinity stands for an unknown remaining time: no absence is longer, so such a match is never
  // taken to be over on that ground.
  double secondsLeft = INFINITY;
};

// Ties a message id to a method, and the method's parameter decides as what type the body is read.
// A body that can't be read is dropped without a call. The session is captured by reference, so it
// must outlive the handler.
template <class Body>
void Handle(TankNetworkManager& session, int16_t messageId,
            void (TankNetworkManager::*handler)(const Body&)) {
  session.RegisterHandler(messageId, [&session, handler](NetworkMessage& message) {
    if (const auto body = message.Read<Body>()) (session.*handler)(*body);
  });
}

// An answer that accepts the player but names no match is treated as an error.
int16_t RefusalOf(const NetworkResponseMessage<ConnectionResponse>& answer) {
  // Callers test the result as a condition, which relies on `ErrorNone` being zero. Codes below 1
  // are not refusals by themselves, but the answer must then bring a match.
  if (answer.ErrorCode >= 1) return answer.ErrorCode;
  return answer.Data && answer.Data->matchInfo ? TankNetworkManager::ErrorNone
                                               : TankNetworkManager::ErrorMatchNotReady;
}

}  // namespace

void TankNetworkManager::Connect(const std::string& host, int port) {
  // A new battle takes precedence over the question whether to return to the last one.
  if (_comeback == Comeback::Asking) StopClient();
  // A second call during a running connection changes nothing. The question about the last battle
  // is closed above this check, or its own connection would block the new one.
  if (ClientConnection() || IsServerActive())
    return Log::Error("Client is already connected or connecting");
  ForgetLastMatch(host, port);
  Analytics::ConnectRoom(host, std::to_string(port));
  Dial();
}

// Everything stops before the state is replaced, so that what `OnStopClient` writes goes to the
// old `ClientState`. The new one has no token, status or error from the last match, and the
// address is kept for later calls of `Dial`.
void TankNetworkManager::ForgetLastMatch(const std::string& host, int port) {
  StopAll();
  _offlineMode = false;
  _clientState = std::make_shared<::ClientState>();
  _spawnedOnClient.clear();
  _visualRequests.clear();
  ForgetParticipants();
  _networkAddress = host;
  _networkPort = port;
}

// Uses the address, the match and the token that the lost connection has left behind. It does
// nothing unless the client is disconnected and the match still runs.
void TankNetworkManager::Reconnect() {
  if (_clientState->Status() != StatusType::Disconnected || _isMatchOver) return;
  StopClient();
  // The status is set after `StopClient`, since `OnStopClient` sets it to `Disconnected`.
  // `FailConnection` needs to see `Reconnecting` to judge whether another try makes sense.
  _clientState->SetStatus(StatusType::Reconnecting);
  Dial();
}

void TankNetworkManager::Dial() {
  StartClient(Service<Dialer>().Dial(_networkAddress, _networkPort));
}

void TankNetworkManager::OnStartClient() {
  Log::Info("OnStartClient");
  RegisterClientHandlers();
  for (const Def<TankData>& data : Tanks()) {
    // Each tank type has its own pair of handlers, found by the id of its template. `data` is
    // captured by value because the handlers are used long after this loop has ended.
    RegisterSpawnHandler(
        data->TemplateAssetId().ToByteArray(),
        [this, data](Vector3 position) { return SpawnHandler(position, data); },
        [this](NetworkObject& object) { UnspawnHandler(object); });
  }
  InGamePowerUpCardController::RegisterSpawnHandlers(*this);
  DroneController::RegisterSpawnHandlers(*this);
  Analytics::OnStartClientRoom();
  // An answer to the join or rejoin cancels this timer, and so does `OnStopClient`.
  Invoke(kTimeout, kAnswerSeconds, [this] { ConnectionTimeout(); });
}

void TankNetworkManager::RegisterClientHandlers() {
  using Self = TankNetworkManager;
  Handle(*this, ClientServerAuthorization, &Self::OnClientAuthorizationResult);
  Handle(*this, ClientServerReconnection, &Self::OnClientReconnectionResult);
  Handle(*this, ServerWorldEvents, &Self::OnWorldEvents);
  Handle(*this, ServerShotReceived, &Self::OnShotReceived);
  Handle(*this, ServerShotFired, &Self::OnShotFired);
  // The two kinds of miss differ only in whom the room tells, and `DroneFiredMiss` shows them
  // alike.
  Handle(*this, ServerMissedReceivedForTarget, &Self::DroneFiredMiss);
  Handle(*this, ServerMissedReceivedForWho, &Self::DroneFiredMiss);
  Handle(*this, ServerKilled, &Self::OnKilled);
  Handle(*this, ServerBattleFinished, &Self::OnBattleFinished);
  Handle(*this, ServerTankPickUpItem, &Self::OnTankLoot);
  Handle(*this, ServerPowerUpHit, &Self::OnPowerUpHit);
  Handle(*this, ServerDronePowerUpHit, &Self::OnDronePowerUpHit);
  Handle(*this, ServerSkillActivation, &Self::OnSkillActivation);
  Handle(*this, ServerMessageSent, &Self::OnMessageReceived);
  Handle(*this, ServerPowerUpActivation, &Self::OnPowerUpActivation);
  Handle(*this, ServerPackPurchase, &Self::OnPackPurchased);
  Handle(*this, ServerRemoveFlames, &Self::RemoveTankFlames);
  Handle(*this, ServerChangeEquippedTank, &Self::OnChangeEquippedTank);
  Handle(*this, ServerRevenge, &Self::OnRevenge);
  Handle(*this, ServerSpawnIntegralLoot, &Self::OnSpawnIntegralLoot);
  Handle(*this, ServerUpdateSpecialIntegral, &Self::OnUpdateSpecialIntegral);
  Handle(*this, ServerBeginIntegralCountDown, &Self::OnBeginIntegralCountDown);
  Handle(*this, ServerRemoveElectroMagnetic, &Self::RemoveTankElectroMagnetic);
  // A refused respawn gives its price back to the local profile: with 50 left and a cost of 10,
  // the player has 60 again.
  RegisterHandler(ServerRespawnRefused, [](NetworkMessage& message) {
    User::LocalProfile& player = *User::LocalProfile::Current();
    if (const auto refused = message.Read<NetworkRespwanCostMessage>())
      player.SetHardCurrency(player.HardCurrency() + refused->Cost);
  });
  RegisterHandler(ServerTankRests, [](NetworkMessage& message) {
    if (const auto told = message.Read<TankRests>()) Service<TankRestNews>().Arrived.Raise(*told);
  });
}

// The link is open, but the room doesn't know yet who is calling. This sends either a rejoin or a
// new join, and the matching result handler goes on from there.
void TankNetworkManager::OnClientConnect() {
  Log::Info("OnClientConnect");
  const UniqueId player = User::LocalProfile::Current()->PublicId();
  // A rejoin needs the match as well as the right to return, since its message names the battle.
  if (_clientState->CanReconnect() && _matchInfo) {
    Log::Info("Match already started, reconnecting client");
    SendToServer(ClientServerReconnection,
                 RejoinMessage{{player}, _matchInfo->BattleId, _clientState->ReconnectionToken});
    return;
  }
  Log::Info("Match started, registering new client");
  Analytics::OnClientConnect();
  SendToServer(ClientServerAuthorization,
               JoinMessage{player, BountyWarId, BountyWarTanks, CommanderId, CommanderStageId,
                           BattleHost::Current().AllEquipCommanders()});
}

void TankNetworkManager::OnClientAuthorizationResult(const JoinAnswer& answer) {
  CancelInvoke(kTimeout);
  if (const int16_t code = RefusalOf(answer)) {
    Log::Info("Failed to connect with error {}", code);
    // The client is stopped before the listeners hear of the refusal, so one that starts a new
    // connection doesn't have it closed again here.
    StopClient();
    ConnectToServerResultEvent.Raise(false, code);
    return Analytics::StartMatchError(code);
  }
  // Kept for comparison, because a listener of the event below may close or replace the
  // connection. The token, the status and the start of the match belong to this connection alone.
  const ConnectionPtr connection = ClientConnection();
  ConnectToServerResultEvent.Raise(true, ErrorNone);
  if (connection != ClientConnection()) return;  // A listener has closed it.
  _clientState->ReconnectionToken = answer.Data->reconnectionToken;
  // From here on a loss counts as the loss of a running match: `OnStopClient` notes its time only
  // in this status.
  _clientState->SetStatus(StatusType::Connected);
  Analytics::StartMatch();
  Start(StartMatch(*answer.Data->matchInfo, connection));
}

void TankNetworkManager::OnClientReconnectionResult(const JoinAnswer& answer) {
  CancelInvoke(kTimeout);
  if (const int16_t code = RefusalOf(answer)) {
    Log::Info("Failed to reconnect with error {}", code);
    Analytics::ReconnectionMatchError(code);
    _clientState->Error = {ErrorType::Error, code};
    // Without the token the refused place isn't asked for again.
    _clientState->ReconnectionToken.clear();
    // Stop at once, or the room would close the connection first, and "connection lost" would
    // replace the reason that the player is shown.
    return StopClient();
  }
  _clientState->SetStatus(StatusType::Connected);
  // While the player is still being asked whether to return, only the match is remembered. Nothing
  // is set up and no player is added.
  if (_comeback == Comeback::Asking) {
    _matchInfo = answer.Data->matchInfo;
    return;
  }
  SetupMatch(*answer.Data->matchInfo);
  AddRejoiningPlayer();
}

// The same message type as in the rejoin request, but with only the token filled in. It goes along
// with the request to add the player.
void TankNetworkManager::AddRejoiningPlayer() {
  NetworkWriter proof;
  proof.Write(RejoinMessage{.token = _clientState->ReconnectionToken});
  AddPlayer(proof.Bytes());
}

void TankNetworkManager::OnClientDisconnect() {
  FailConnection({ErrorType::Disconnection, 0}, ErrorLostConnection);
  Analytics::OnClientDisconnect();
}

void TankNetworkManager::OnClientError(int errorCode) {
  FailConnection({ErrorType::Error, errorCode}, ErrorLostConnection);
  Analytics::OnClientError(errorCode);
}

// Called when `kAnswerSeconds` have passed since the client's start without an answer. A rejoin
// that times out may still get a more exact reason in `FailConnection`.
void TankNetworkManager::ConnectionTimeout() {
  FailConnection({ErrorType::Error, ErrorTimeout}, ErrorTimeout);
  Analytics::ConnectionTimeout();
}

// All failures of an open or attempted connection meet here. `error` is what the client state
// keeps and may be replaced below, while the listeners get `code` unchanged.
void TankNetworkManager::FailConnection(ClientError error, int16_t code) {
  _clientState->Error = error;
  // A room closes after its match, or when all players have left. Then there is nobody to refuse
  // the rejoin, so the reason is worked out here.
  if (_clientState->Status() == StatusType::Reconnecting) {
    // Counted from the first loss, since failed rejoins leave `_lostAt` as it is.
    const double away = (Time::Device().Utc() - _lostAt).TotalSeconds();
    // If the connection was lost with 90 seconds to play and a rejoin fails 120 seconds later, the
    // match is over. This reason takes precedence over the others. A refused link keeps the error
    // it came with.
    const bool isOver = away > Service<LostMatch>().secondsLeft,
               isGone = error.code == LinkError::kRefused;
    if (isOver)
      _clientState->Error = {ErrorType::Error, ErrorMatchNotReady};
    else if (away > kPlaceKeptSeconds && !isGone)
      _clientState->Error = {ErrorType::Error, ErrorReconnectionTimeout};
    // Any of the three makes a further try pointless, so the token goes. In other cases, such as a
    // short failure of the network, it stays for the next rejoin.
    if (isOver || isGone || away > kPlaceKeptSeconds) _clientState->ReconnectionToken.clear();
  }
  // The order matters to listeners: `OnStopClient` sets the status to `Disconnected`, which
  // `Reconnect` demands, and the final error is already in place.
  StopClient();
  ConnectToServerResultEvent.Raise(false, code);
}

void TankNetworkManager::OnStopClient() {
  // A timer left running would later end a connection that it wasn't started for.
  CancelInvoke(kTimeout);
  _pauseTime.reset();
  _comeback = Comeback::None;
  // A failed rejoin comes here as `Reconnecting` and is passed over, so the time of the real loss
  // and the remaining time of the match survive repeated tries.
  if (_clientState->Status() == StatusType::Connected) {
    // The loss dates from the last sign of the room, which may lie well before the moment it was
    // noticed.
    _lostAt = LastHeard();
    // Until the first record of the match has come, a client's clock stands at zero and
    // `IsGameRolling` is false.
    const auto* status = World::Current().FindFirst<GameStatus>();
    const bool knowsTime = status && status->IsGameRolling();
    // If the clock can't be relied on, the default of infinity is stored, so the match isn't
    // declared over too early.
    Service<LostMatch>() = {knowsTime ? status->GameTime() : LostMatch().secondsLeft};
  }
  _clientState->SetStatus(StatusType::Disconnected);
}

void TankNetworkManager::OnFrame() {
  if (_offlineMode)
    Hud().SetPing(0);
  else if (ClientConnection())
    Hud().SetPing(ClientConnection()->RoundTripMilliseconds());
}

// Measured with the device's date, since the steady clock stops while a phone sleeps.
void TankNetworkManager::OnPause(bool paused) {
  if (!ClientConnection()) return;
  const DateTime now = Time::Device().Utc();
  // Going into the pause stores its start, and coming back takes that start out again. A return
  // without a noted pause gives an empty `since` and is ignored below.
  const auto since = std::exchange(_pauseTime, paused ? std::optional(now) : std::nullopt);
  // After 8 seconds away the connection is kept, and also after exactly 10. After 12 it is given
  // up.
  if (paused || !since || now - *since <= TimeSpan::FromSeconds(kLongestPause)) return;
  // Listeners that wait for the result of the join must be told.
  FailConnection({ErrorType::Disconnection, 0}, ErrorLostConnection);
}
