// The battle session: one object for the client's side, for the side that runs a match, and for an
// offline match, which is neither client nor server and does the work of both. An offline match:
//   1. `StartOfflineClient` has the host load the scene, and makes the player's tank and the bots
//   2. each step the tanks apply their inputs; a shot comes here as `TankFired`, a hit as
//      `TankCheckKill`, and a kill goes on to the client's `OnKilled`
//   3. the match's clock runs out and calls `NotifyBattleFinished`
//   4. `NotifyTimeout` grants the rewards, shows the results and takes the tanks away
// Each section below names the file that holds its bodies.
#pragma once

#include <memory>
#include <optional>
#include <ranges>
#include <set>
#include <span>

#include "battle/fwd.h"
#include "battle/records/join_messages.h"
#include "battle/records/match_info.h"
#include "battle/records/messages.h"
#include "battle/session/client/client_state.h"
#include "battle/session/participant.h"
#include "battle/tank/tank_session.h"
#include "core/types/atomic_id.h"
#include "data/catalogue.h"
#include "data/modes/game_rules.h"
#include "engine/base/ordered_map.h"
#include "engine/netplay/network_manager.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"

class IntegralLootSpawner;
class MatchStanding;
struct NewBot;
namespace TankNetwork {
struct KeptPlace;
}

class TankNetworkManager final : public NetworkManager, public TankSession {
 public:
  using Client = BattleParticipant;
  using ClientPtr = std::shared_ptr<Client>;
  using BattleProfile = TankNetwork::BattleProfile;
  using ProfilePtr = std::shared_ptr<BattleProfile>;
  using PlayerScore = TankNetwork::PlayerScore;
  using Ranking = std::span<const PlayerScore>;
  using TankList = std::vector<std::shared_ptr<TankItem>>;
  using Deck = std::vector<Def<PowerUpCardData>>;
  using EntryPtr = std::shared_ptr<ChampionshipEntryData>;

  static constexpr int16_t ErrorNone = 0, ErrorInvalidToken = 1, ErrorServerNotReady = 2,
                           ErrorMatchNotReady = 3, ErrorTimeout = 4, ErrorLostConnection = 5,
                           ErrorReconnectionTimeout = 6;
  // For how many seconds a room keeps the place of a player whose connection was lost.
  static constexpr float kPlaceKeptSeconds = 60;
  static constexpr UniqueId chaffeeId = "de64fbe1-8df5-2455-fbaf-9b5cf0547b9a"_id;
  static constexpr UniqueId is7TankId = "87715b57-ad17-9474-9991-c8877f50f1ba"_id;
  static constexpr UniqueId t26TankId = "dcd28201-3219-c4c6-2b1f-11128e590042"_id;

  // The session of the current world, which is created at the first call. It is not destroyed with
  // a scene.
  static TankNetworkManager& Current();

  Event<bool, int16_t> ConnectToServerResultEvent;
  // Raised with the target and the power-up's number.
  Event<int16_t, int16_t> PowerUpHitEvent;
  Event<const TankNetwork::ChatMessage&> ReceivedMessageEvent;

  // The settings of the battle (properties.cpp). The code that leads into a battle sets them.
  auto& MatchInfo(this auto& self) { return self._matchInfo; }
  void SetMatchInfo(std::optional<TankNetwork::MatchInfo> info) { _matchInfo = std::move(info); }
  const Def<::PlayData>& PlayData() const { return _playData; }
  void SetPlayData(Def<::PlayData> play) { _playData = std::move(play); }
  bool OfflineMode() const override { return _offlineMode; }
  void SetOfflineMode(bool offline) { _offlineMode = offline; }
  // This device decides what happens: it is the server, or the match is offline.
  bool HasAuthority() const { return _offlineMode || IsServerActive(); }
  bool StopRegisteringInputs() const override { return _stopRegisteringInputs; }
  void SetStopRegisteringInputs(bool stop) { _stopRegisteringInputs = stop; }
  bool SpectatorMode = false;
  int PartyMembers = 0;
  std::vector<UniqueId> BountyWarTanks;
  UniqueId BountyWarId, CommanderId, CommanderStageId;
  EntryPtr ChampionshipEntry, BountyWarChampionshipEntry;
  ::ClientState& ClientState() const { return *_clientState; }

  // The rules of the battle. While no play is set, `GameRules` is null and the others are false.
  const TankNetwork::GameRulesInfo* GameRules() const override;
  bool IsMode(GameMode mode) const { return GameRules() && GameRules()->Mode() == mode; }
  bool IsTeams() const { return GameRules() && GameRules()->IsTeams(); }
  bool IsTeamMatchMode() const { return IsMode(GameMode::TeamMatch); }
  bool IsBountyWarMode() const { return IsMode(GameMode::BountyWarMatch); }
  bool IsIntegralWarMode() const { return IsMode(GameMode::IntegralWar); }
  bool IsPveMode() const { return IsMode(GameMode::PVEBattle); }
  // The other modes rank players by kills or points alone.
  bool CountsScores() const {
    return !IsTeamMatchMode() && !IsBountyWarMode() && !IsIntegralWarMode();
  }
  bool IsNormalFreeAll() const;
  Def<TournamentData> Tournament() const;
  // The highest tier that a team match admits; 0 without a limit.
  int TeamMatchModeLimitTier() const;
  int EquippedAvailableTankCountInBattle() const;
  static float BattleScoreMultiplier();
  static bool HasBattleScoreMultiplier();
  // All other lists are the `Catalogue`'s.
  static const auto& Tanks() { return Catalogue::Current().tanks; }
  static const auto& Ammo() { return Catalogue::Current().ammo; }
  static const auto& PowerUps() { return Catalogue::Current().powerUps; }
  static const auto& PowerUpCards() { return Catalogue::Current().powerUpCards; }
  static Def<AmmoData> StandardAmmo() { return Catalogue::Current().StandardAmmo(); }

  // The participants of the match, by player id and in the order of arrival. The views allocate
  // nothing.
  const OrderedMap<int, ClientPtr>& SpawnedOnServer() const { return _spawnedOnServer; }
  auto ValidClients() const {
    return _spawnedOnServer | std::views::values | std::views::filter(&Client::IsValid);
  }
  auto ValidBots() const { return ValidClients() | std::views::filter(&Client::IsBot); }
  auto ValidPlayers() const { return ValidClients() | std::views::filter(&Client::IsPlayer); }
  auto ValidBotControllers() const {
    return ValidBots() | std::views::transform(&Client::TankController);
  }
  auto ValidPlayerControllers() const {
    return ValidPlayers() | std::views::transform(&Client::TankController);
  }
  int Count() const;
  int BotsCount() const;
  int PlayersCount() const;
  bool HasBots() const override;
  bool HasPlayers() const;
  bool ServerFull() const { return PlayersCount() >= _maxPlayers; }
  int MaxCount() const { return _maxPlayers; }
  int MaxTeamCount() const { return _maxPlayers / 2; }
  // The player whose arrival started the match. The bots are made to suit him.
  const ClientPtr& FirstClient() const { return _firstClient; }
  void SetFirstClient(ClientPtr client) { _firstClient = std::move(client); }
  Client* FindClient(int playerId) const;
  // The tanks that this client knows; a destroyed one leaves an empty entry.
  const std::vector<Ref<TankController>>& SpawnedOnClient() const { return _spawnedOnClient; }
  TankController* TankControllerFromId(int16_t id) const override;
  // The player's own, online or offline.
  TankController* LocalController() const;
  TankController* FindLocalController() const { return LocalController(); }
  GameTeam LocalPlayerTeam() const { return _localPlayerTeam; }
  // How many bots take part.
  int ActiveJandaias() const;
  const std::vector<Ref<TankSpawnPoint>>& SpawnPoints() const { return _spawnPoints; }
  auto& TeamScores(this auto& self) { return self._teamScores; }
  const Ref<PlayerStatsController>& StatsController() const { return _playerStatsController; }
  const Ref<GameStatus>& Status() const { return _gameStatus; }
  bool IsMatchOver() const { return _isMatchOver; }

  // The connection to a room (client_connection.cpp). `ConnectToServerResultEvent` tells how it
  // went.
  void Connect(const std::string& host, int port);
  // The address that was last passed to `Connect`.
  const std::string& NetworkAddress() const { return _networkAddress; }
  int NetworkPort() const { return _networkPort; }
  // Acts only while the status is `Disconnected`.
  void Reconnect();

  // The way back into a match after the program was closed during it (comeback.cpp):
  //   1. `PlaceToKeep` tells what to store while the match runs
  //   2. `AskForPlace` asks the room; `IsAskingForPlace` is true until it answers or can't be
  //      reached
  //   3. `HoldsPlace` is true while the room keeps the place and the player decides
  //   4. `TakePlace` leads into the match, `StopClient` gives it up
  TankNetwork::KeptPlace PlaceToKeep() const;
  // True once the player has driven his tank in this match.
  bool HasDriven() const;
  // Does nothing while a client runs.
  void AskForPlace(const std::string& host, int port, const TankNetwork::KeptPlace& place);
  bool HoldsPlace() const {
    return _comeback == Comeback::Asking && !_matchInfo->PlayDataId.IsEmpty();
  }
  bool IsAskingForPlace() const { return _comeback == Comeback::Asking && !HoldsPlace(); }
  void TakePlace();

  // The way into a match on the client (online_start.cpp, match_start.cpp).
  Def<::PlayData> SetupMatch(TankNetwork::MatchInfo info);
  // The play of the onboarding battle if the id is unknown.
  static Def<::PlayData> GetPlayData(UniqueId id);
  Routine LoadTankVisual(Vector3 position, Ref<TankController> tank, Def<TankData> data);
  void SetModeText(const ::PlayData& play);
  void TankInitializedClient(TankController& tank);
  Vector3 GetConquestAreaRandomPos() const;

  // A match without a server (offline_match.cpp).
  void StartOfflineClient(TankNetwork::MatchInfo matchInfo, Deck powerUpCards = {});
  void SetupOfflineTank(TankController& tank, bool isBot);
  // Sets up a tank that stands in a scripted scene: its profile, skills and model.
  void InitOfflineTank(TankController& tank, TankList tanks, GameTeam team, std::string_view name,
                       bool hideEnergyBar, ITankVisual* visual);
  void SetOfflineGameStatus(bool pause);
  // Creates a profile for an offline tank. If `flag` is null, a random European flag is used.
  ProfilePtr GenerateBotUserProfile(std::string_view name, std::string_view clanName, GameTeam team,
                                    TankList tanks, Def<FlagData> flag,
                                    std::span<const Def<RankData>> randomRanks = {});
  ProfilePtr GeneratePlayerUserProfile(std::shared_ptr<User::Profile> profile, GameTeam team);

  // Running a match (match_setup.cpp).
  // Replaces a record with the same player id.
  ClientPtr Register(Client client);
  // Null, and logged, if there is no tank or no spawn point. The caller must register and spawn it.
  TankController* InstantiateTank(ProfilePtr profile, bool getFirstPoint);
  // The free spawn point that is farthest from the other tanks; it is then in use for a while. Null
  // if there is none.
  SceneObject* SelectSpawnPoint(GameTeam team, bool getFirstPoint) override;
  void CollectSpawnPoints();
  void InitMatch();
  // Does nothing unless `mode` is the one that is being played.
  void UpdateServerTeamScore(GameMode mode, GameTeam team, int score);
  void ResetTeamScores();

  // The players of a room server (server_session.cpp).
  Client* GetClient(const NetworkConnection& connection) const;
  // True when the player's place is kept for a rejoin.
  bool RegisterDisconnection(const ConnectionPtr& connection);
  void RemoveConnection(const ConnectionPtr& connection);
  void RemovePlayer(Client* client);
  // In the points war, a player who leaves drops his points, and the booster if he has it.
  void LeavePunishment(TankController* tank);
  void OnServerReceiveInputs(NetworkMessage& message);
  void SendServerChangeEquippedTankFotBot(int16_t playerId, int index) override;
  // Appends a line to "log.txt" in the working folder.
  static void AppendToLogFile(std::string_view info);
  void ResetSession();
  Routine EnsureSessionReset();
  void DisconnectAll();

  // Bots come (bot_creation.cpp) and go (bot_balance.cpp).
  void ServerAddBot();
  void ServerAddBot(const NewBot& bot);
  // A bot that takes part in place of this player.
  void ServerAddBotFor(std::shared_ptr<User::Profile> player, GameTeam team);
  void HanderServerAddBot();
  // The tank of this definition in the local player's inventory, else a new item.
  static std::shared_ptr<TankItem> TankDataToItem(const Def<TankData>& data);
  float TankAverageTier() const;
  // True when the next bot should join team B.
  bool AutoBalanceTeams() const;
  void CheckNeedRemoveBot();
  void ServerRemoveBot();
  void ServerRemoveBotTeam(GameTeam team, int amount);
  void RemoveBot(Client* bot);
  void RemoveAllBots();
  Routine SpawnBots();

  // Shots and effects, on the side with authority (shots.cpp). An absent tank is ignored.
  Shot LatencyCompensation(TankController& who);
  void TankFired(TankController& who, const Def<AmmoData>& ammo);
  void TankSubWeaponFired(TankController& who, const Def<AmmoData>& ammo);
  // A damage of `max` kills in any case.
  void PowerUpHit(TankController* who, TankController* target, float damageMultiplier, int id,
                  bool max);
  void DronePowerUpHit(TankController* who, TankController* target, int damage);
  void SkillActivation(TankController& who, TankController* target, UniqueId skillId, int number,
                       bool active) override;
  void SendWorldEvents();

  // Kills (kills.cpp).
  void TankCheckKill(TankController& target, const Hit& hit);
  void GiveKillScore(TankController& player);

  // The points war, items and revenge (points_war.cpp).
  int CollectedIntegralLoot(TankController& tank, MapItemType type) override;
  void SpawnSpecialIntegralLoot(Vector3 spawnPos, bool init, bool normalLoot);
  void BeginIntegralCountDown(float countDown, bool normalLoot);
  void IntegralWarFinished(bool isServer);
  // The items that bots may pick up. The list is valid until the next call.
  std::span<SceneObject* const> GetAllSpawnedItems();
  std::span<SceneObject* const> GetIntegralWarAllSpawnedItems();
  static int GetRevengeCost(int revengeCount, const Def<RankData>& currentRank);
  static Def<PowerUpCardData> VerifyRevengeCard(UniqueId cardId);
  // Adds one of the three fixed tanks that a beginner's bots drive, if the catalogue has it.
  static void AddFixedBotTank(int index, std::vector<Def<TankData>>& possibleSpawns);

  // Cards and drones (power_ups.cpp). The first three return the card's object, or null.
  SceneObject* UseOfflinePowerUp(const Def<PowerUpCardData>& card, TankController& tank,
                                 Vector3 position) override;
  SceneObject* UsePowerUp(const Def<PowerUpCardData>& card, TankController& tank, Vector3 position);
  SceneObject* UsePowerUp(const Def<PowerUpCardData>& card, TankController& tank);
  void ActivateRespawnShield(TankController& tank) override;
  void ActivateRevengeShield(TankController& tank);
  void ActivateDrone(TankController& tank, const Def<DronePowerUpData>& drone) override;
  void SpwanActivateDrone(TankController& tank, const Def<DronePowerUpData>& drone);
  void ActivatePowerUpCardEnergyIcon(int16_t casterId, UniqueId cardId,
                                     SceneObject& controller) override;
  // The card's mark on the minimap, which follows `target`.
  void CreatePowerUpIcon(const PowerUpCardData& card, const TankController& caster,
                         SceneObject& target);
  bool SpendBountyWarStock(UniqueId itemId) override;

  // The handlers of messages to the client (client_shots.cpp, client_answers.cpp,
  // client_events.cpp).
  void OnWorldEvents(const NetworkMessageList<TankNetwork::WorldEvent>& events);
  void OnShotReceived(const TankNetwork::WorldEvent& event);
  void OnShotFired(const TankNetwork::WorldEvent& event);
  void DroneFiredMiss(const TankNetwork::WorldEvent& event);
  void OnPowerUpHit(const TankNetwork::WorldEvent& event);
  void OnDronePowerUpHit(const TankNetwork::WorldEvent& event);
  void OnSkillActivation(const TankNetwork::WorldEvent& event);
  void OnTankLoot(const TankNetwork::PowerUpEvent& event);
  void OnUpdateSpecialIntegral(const TankNetwork::UpdateSpecialIntegralEvent& event);
  void OnChangeEquippedTank(const TankNetwork::ChangeEquippedTankEvent& event);
  void RemoveTankFlames(const TankNetwork::UserMessage& message);
  void RemoveTankElectroMagnetic(const TankNetwork::UserMessage& message);
  void OnMessageReceived(const TankNetwork::ChatMessage& message) {
    NotifyMessageReceived(message);
  }
  void NotifyMessageReceived(const TankNetwork::ChatMessage& message) {
    ReceivedMessageEvent.Raise(message);
  }
  void OnPowerUpActivation(const TankNetwork::PowerUpActivationResponse& answer);
  void OnPackPurchased(const TankNetwork::PackPurchaseResponse& answer);
  void DeliverLocalPack(const PackItemData& pack);
  void OnRevenge(const TankNetwork::RevengeResponse& answer);
  void OnBattleFinished(const TankNetwork::MatchResult& result);
  void OnKilled(const TankNetwork::KillEvent& event);
  void OnSpawnIntegralLoot(const TankNetwork::WorldEvent& event);
  void OnBeginIntegralCountDown(const TankNetwork::IntegralLootEvent& event);
  void HandleSkillActivation(int16_t whoId, int16_t targetId, UniqueId skillId, int number,
                             bool active);
  void StartKillCam(TankController& killer, TankController& victim);

  // The player's requests (client_requests.cpp). In an offline match they take effect at once.
  // False means that nothing was done, so the player must not be charged.
  bool SendServerInstantRespawn(int cost);
  void SendServerChangeEquippedTank(int index);
  void SendServerSubWeaponReload() override;
  void SendServerSubWeaponAmmoChange(const Def<AmmoData>& ammo) override;
  // These two need a room, which answers through the HUD. False when nothing was sent.
  bool SendServerPurchasePack(const PackItemData& pack);
  bool SendServerRevenge();

  // The end (match_end.cpp, match_report.cpp); the rewards are in battle_rewards.h.
  void NotifyBattleFinished(bool isServer, Ranking scores);
  void NotifyTimeout(bool isServer, int teamA, int teamB, Ranking scores, int randomSeed);
  std::shared_ptr<TankNetwork::MatchEndBattleHistoryInfo> GenerateUserInfo(
      UniqueId userId, const BattleProfile& card, bool isBot, int rank,
      const MatchStanding& standing, int teamMatchRank = -1) const;
  static void ClampOfflineBattleResult(BattleProfile& card);
  // Raised before the participants are removed, so that a room server can report the result.
  Event<const MatchStanding&> ServerMatchEnded;

 private:
  void OnCreated() override;
  void OnPhysics() override;
  void OnFrame() override;
  void OnPause(bool paused) override;

  using JoinAnswer = NetworkResponseMessage<TankNetwork::ConnectionResponse>;
  void ForgetLastMatch(const std::string& host, int port);
  void Dial();
  void AddRejoiningPlayer();
  void OnStartClient() override;
  void OnClientConnect() override;
  void OnClientDisconnect() override;
  void OnClientError(int errorCode) override;
  void OnStopClient() override;
  void RegisterClientHandlers();
  void OnClientAuthorizationResult(const JoinAnswer& answer);
  void OnClientReconnectionResult(const JoinAnswer& answer);
  void ConnectionTimeout();
  void FailConnection(ClientError error, int16_t code);
  Routine StartMatch(TankNetwork::MatchInfo info, ConnectionPtr connection);
  void RegisterEntries(const ::PlayData& play);
  void SetUpWaitingPanel(const ::PlayData& play);
  void BountyWarWaitingPanel();
  NetworkObject* SpawnHandler(Vector3 position, const Def<TankData>& data);
  void UnspawnHandler(NetworkObject& object);
  void OnWorldEvent(const TankNetwork::WorldEvent& event);

  void OnServerAddPlayer(const ConnectionPtr& connection, NetworkReader* extraMessage) override;
  void OnServerDisconnect(const ConnectionPtr& connection) override;
  void OnServerError(const ConnectionPtr& connection, int errorCode) override;
  void OnServerRemovePlayer(const ConnectionPtr& connection) override;
  // False if the connection must be closed.
  bool AddNewPlayer(Client& client);
  bool AddRejoinedPlayer(Client& client, NetworkReader& message);
  void RemoveOverduePlayer();

  Routine StartOfflineMatch(TankNetwork::MatchInfo matchInfo, Deck powerUpCards);
  bool AddOfflinePlayer(const Deck& powerUpCards);
  bool InitSceneTanks();
  int16_t NextPlayerId();
  void ForgetParticipants();
  void Equip(TankController& tank, ProfilePtr profile);
  void ClearSpawners();
  void ChargeEntry(TankController& tank);

  void ResolveShot(TankController& who, const Def<AmmoData>& ammo, bool subWeapon);
  void Announce(const TankNetwork::WorldEvent& event, int16_t messageId, TankController& to);
  void ScoreKill(TankController& killer, TankController& victim, const Hit& hit,
                 TankNetwork::KillEvent& event);
  void ScoreAssist(TankController& killer, TankController& victim, TankNetwork::KillEvent& event);
  // True when the kill has decided the match.
  bool ScoreOneLifeModes(TankController& killer, TankController& victim);
  void DropLoot(TankController& killer, TankController& victim, bool killCam);
  void DropBooster(TankController& tank, Vector3 direction);
  void EndMatchOnClient(const MatchStanding& standing, int randomSeed);

  std::optional<TankNetwork::MatchInfo> _matchInfo;
  Def<::PlayData> _playData;
  std::shared_ptr<::ClientState> _clientState = std::make_shared<::ClientState>();
  bool _offlineMode = false, _stopRegisteringInputs = false;
  enum class Comeback { None, Asking, Entering } _comeback = Comeback::None;
  bool _isEntryPaid = false;  // Whether the match that is rejoined was paid for.
  std::string _networkAddress;
  int _networkPort = 0;
  std::optional<DateTime> _pauseTime;
  DateTime _lostAt;  // When the room last sent something before the connection was lost.
  int _maxPlayers = 8;
  GameTeam _localPlayerTeam = GameTeam::None;
  std::vector<Ref<TankController>> _spawnedOnClient;
  // The players whose arrival was announced. A rejoin creates all tanks anew, but must not announce
  // them again.
  std::set<int16_t> _announced;
  // The number of each tank's newest request for a model, by its object: an older request may
  // finish later, and is then ignored.
  OrderedMap<int, int> _visualRequests;

  OrderedMap<int, ClientPtr> _spawnedOnServer;
  ClientPtr _firstClient;
  AtomicId _playerId{0, 100};
  float _waitTimeSeconds = 0;
  bool _matchStarted = false, _isMatchOver = false, _matchFirstBlood = false;
  OrderedMap<GameTeam, int> _teamScores;
  TankNetwork::NetworkMessageList<TankNetwork::WorldEvent> _worldEventMessageList;
  float _sendElapsedTime = 0;

  std::vector<Ref<TankSpawnPoint>> _spawnPoints;
  Ref<GameStatus> _gameStatus;
  Ref<SceneObject> _conquestArea;
  Ref<PlayerStatsController> _playerStatsController;
  Ref<ItemsSpawner> _itemSpawner;
  Ref<LootSpawner> _lootSpawner;
  Ref<IntegralLootSpawner> _integralLootSpawner;
  // Members only so that a step need not allocate them.
  std::vector<TankSpawnPoint*> _spawnCandidates;
  std::vector<SceneObject*> _spawnedItems;
};

inline TankNetworkManager& Session() { return TankNetworkManager::Current(); }
