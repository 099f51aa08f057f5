/*
 * Runs one match for expected guests and raises a bill for whatever becomes of each. `Expect`
 * gives a guest a place, `Open` starts the session once the map is loaded, and `OnPhysics` then
 * compares each place with the session's client in every step. A place is billed through flags
 * that are set once, so the same news does not go out twice. Whoever leaves early is billed by
 * `TellIfLeft`, and whoever is there at the end by `ReportResults`; `_ended` keeps the two apart.
 */
#include "room_server/room.h"

#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/records/match_end_info.h"
#include "battle/scene/map_loader.h"
#include "battle/session/match/match_standing.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/play_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "engine/fields/mapping.h"
#include "metagame/records/competition/battle_history.h"
#include "profile/ammo_locks.h"

namespace RoomServer {
namespace {

// Time limits in seconds: for a new connection to join, for an expected player to bring his tank,
// and for entering a match that has begun.
constexpr double kTimeToJoin = 10, kTimeToArrive = 60, kLatestEntry = 30;

// In modes with respawns, a tank that arrives late has missed little.
bool AdmitsTanks(double until) {
  // Before the match rolls, tanks are let in whatever `until` is. After that only modes that can
  // reset early take them, and with INFINITY they do so up to the end.
  const Ref<GameStatus>& status = Session().Status();
  return !status || !status->IsGameRolling() ||
         (Session().GameRules()->CanResetEarly() && status->CurrentTime() < until);
}

// The results of all players, in the form in which the players' battle histories keep them.
Json Scoreboard(const MatchStanding& standing) {
  HandlerResponses::PastMatchResult result;
  if (Session().IsTeams()) result.teamsScores = {{"0", standing.teamA}, {"1", standing.teamB}};
  for (const TankNetwork::PlayerScore& score : standing.finalScores) {
    // Scores whose client is gone are left out, but the others keep their places, which come from
    // the standing.
    const BattleParticipant* client = Session().FindClient(score.playerId);
    if (!client) continue;
    const TankNetwork::BattleProfile& card = *client->UserProfile;
    const bool isVip = card.IsVip() && !card.IsVipHide();
    const int place = standing.IndexOf(score.playerId) + 1;
    const auto line =
        Session().GenerateUserInfo(client->UserId, card, client->IsBot, place, standing, -1);
    auto& lines = client->IsBot ? result.botsResults : result.playersResults;
    // Lines are filed under the public id, as other players get to see them.
    lines.push_back({card.PublicId(),
                     {.battlefieldRank = place,
                      .battleHistoryScore = line->BattleHistoryScore,
                      .kills = line->Kills,
                      .deaths = line->Deaths,
                      .team = line->Team,
                      .isBot = client->IsBot,
                      .flagId = IdOf(card.CountryFlag()),
                      .rankId = IdOf(card.Rank()),
                      .skillId = line->SkillId,
                      .nickname = card.Nickname(),
                      .clanName = card.ClanName(),
                      .isPrime = isVip,
                      .vipInfo = {.isVip = isVip, .vipLevel = card.VipLevel()}}});
  }
  return WriteJson(result);
}

std::string IdsOf(const auto& definitions) {
  std::vector<std::string> ids;
  for (const auto& definition : definitions.Items()) ids.push_back(IdOf(definition).ToString());
  return fmt::format("{}", fmt::join(ids, ","));
}

}  // namespace

// Shells that no level is needed for count as unlocked.
bool Guest::HasUnlocked(const Def<AmmoData>& ammo) const {
  const Def<PlayerLevelData> needed = User::LevelNeededFor(ammo);
  return !needed || profile->Level() >= needed->Level();
}

TankNetwork::MatchConfig Room::DefaultConfig() {
  auto config = TankNetwork::MatchConfig::Offline();
  config.botsSkillChance = 0.3f;
  // These chances are 1, since the tables themselves contain entries for "no decoration".
  config.botsDecalChance = config.botsPatternChance = 1;
  const Catalogue& catalogue = Catalogue::Current();
  config.botsDecalList = IdsOf(catalogue.tankDecals);
  config.botsPatternList = IdsOf(catalogue.tankPatterns);
  config.botsPowerUpCardsList = IdsOf(catalogue.powerUpCards);
  config.reconnectionEnabled = true;
  config.reconnectionTimeout = TankNetworkManager::kPlaceKeptSeconds;
  return config;
}

void Room::OnStart() {
  MapLoader& map = Object().AddComponent<MapLoader>(_play->MapSceneData());
  // Loading goes on after this method, so the session is started only in `Open`. If loading fails
  // the room counts as ended, and `IsOver` can then become true.
  map.EventFinishedLoadingScenes.Bind(this, &Room::Open);
  map.EventFailedLoadingScenes.Bind(this, [this] { _ended = true; });
}

void Room::Open() {
  // The match is filled in completely before `SetupMatch`, which it is moved into.
  TankNetwork::MatchInfo match(IdOf(_play));
  match.BattleId = UniqueId::Generate();
  match.Config = _config;
  if (const Def<TournamentData>& challenge = _play->Mode()->Tournament()) {
    match.Config->isChallenge = true;
    match.Config->botsTier = challenge->Tier();
  }

  TankNetworkManager& session = Session();
  session.StartServer();
  session.SetupMatch(std::move(match));
  session.CollectSpawnPoints();
  session.ResetTeamScores();
  session.ServerMatchEnded.Bind(this, &Room::ReportResults);
  ListenAtDoor();
  ListenToRequests();
  Start(KeepBotsComing());
  // Comes last, when the session is set up and the room listens.
  _ready = true;
}

// Runs beside the physics steps until the match ends. Nothing is added before the first client has
// come.
Routine Room::KeepBotsComing() {
  TankNetworkManager& session = Session();
  while (!_ended) {
    if (session.FirstClient()) {
      // Only now does the session know which tanks its match admits.
      for (auto& [profile, team] : std::exchange(_hired, {})) {
        // The list was swapped for an empty one, so each hired bot is tried once, and one that
        // finds no tank is dropped. Bots hired later are taken up in a later step.
        if (Troop::ChooseFirstTank(*profile)) session.ServerAddBotFor(std::move(profile), team);
      }
    }
    // Asked anew in each round, as tanks come and go while `SpawnBots` is awaited. Without
    // respawns no bots are added once the match rolls.
    if (session.FirstClient() && session.Count() < session.MaxCount() && AdmitsTanks(INFINITY))
      co_await session.SpawnBots();
    co_await PhysicsStep{};
  }
}

void Room::OnPhysics() {
  DropStrangers();
  BillShells();
  SetBotLevels();
  for (Place& place : _places) {
    BattleParticipant* client = place.Client();
    // A place whose tank has been here is never late, however long its player is away.
    const bool isLate = !place.hadTank && Time::Real() - place.since > kTimeToArrive;
    if (!client) {
      // `Dismiss` removes an element of the list that this loop walks through, so the step has to
      // end here. The other places get their turn in the next one.
      if (isLate) return Dismiss(place.guest.userId);
      // Does nothing for a guest who has not come yet, since `TellIfLeft` asks for `hadTank`.
      TellIfLeft(place);
      continue;
    }
    if (client->IsValid()) {
      place.hadTank = true;
      place.isConnected = client->Connected();
      // Before that, the game may have been killed behind its loading screen.
      if (client->TankController->ServerState().tick > 0) TellOfUse(place);
      // Cleared as soon as he sees the match again, and set only by `DismissIfAbsent`.
      place.isInMenus &= !place.Sees(*client);
      NotePlaceWhenOut(place, *client->TankController);
      KeepRotation(place, *client->TankController);
    } else if (isLate) {
      // Ends the step for the same reason as above: the place is removed.
      return MakeWatcher(place, *client);
    }
  }
  // The watchers' connections would keep `IsOver` false, so they are cut when nobody plays any
  // more.
  if (_watchers.empty() || !IsDeserted()) return;
  for (const ConnectionPtr& watcher : std::exchange(_watchers, {})) watcher->Disconnect();
}

// Whoever brings no tank would hold a place, and the room, for ever, and could enter the match at
// its very end. If he has the map he may stay to watch, for as long as others play.
void Room::MakeWatcher(const Place& place, BattleParticipant& client) {
  // The client is taken out of the session first, as `Dismiss` cuts the line of any connected
  // client that it still finds for the place. Without a ready connection there is nobody to watch,
  // and `Dismiss` does it all.
  if (client.Connected() && client.Connection()->IsReady()) {
    _watchers.push_back(client.Connection());
    Session().RemovePlayer(&client);
  }
  Dismiss(place.guest.userId);
}

void Room::DropStrangers() {
  // A connection leaves the list when it has become a client or is down. One that has been here
  // for more than 10 seconds is cut first.
  std::erase_if(_strangers, [](const auto& stranger) {
    const auto& [connection, since] = stranger;
    if (Session().GetClient(*connection)) return true;
    if (Time::Real() - since > kTimeToJoin) connection->Disconnect();
    return !connection->IsConnected();
  });
}

// Bots take none of these places: with 10 players at most and 3 guests, 7 are free. A newcomer is
// let into a rolling match only in its first 30 seconds, and only with respawns.
int Room::FreePlaces() const {
  if (_ended || IsDeserted() || !AdmitsTanks(kLatestEntry)) return 0;
  return _play->Mode()->MaxPlayers() - static_cast<int>(_places.size());
}

// A guest without a card counts for 60 seconds from `Expect`, and one with a card for as long as
// he plays. A room without places is deserted too.
bool Room::IsDeserted() const {
  const auto counts = [](const Place& place) {
    return place.card ? place.IsPlaying() : Time::Real() - place.since <= kTimeToArrive;
  };
  return std::ranges::none_of(_places, counts);
}

bool Room::IsOver() const {
  // After the end the room stays until `_answersUntil`, for players who were cut off and may come
  // back for their results. In either case an open connection keeps it.
  return (_ended ? Time::Real() >= _answersUntil : IsDeserted()) && Session().Connections().empty();
}

// False once the user's tank has been here or his client is connected. It is also true for a user
// who has no place here.
bool Room::Awaits(UniqueId userId) const {
  return std::ranges::none_of(_places, [userId](const Place& place) {
    const BattleParticipant* client = place.Client();
    return place.guest.userId == userId && (place.hadTank || (client && client->Connected()));
  });
}

void Room::Expect(Guest guest) {
  // Removes an older place of the same player first, so that he has one at most.
  Dismiss(guest.userId);
  // His client counts his battles towards his level, whatever level his record names.
  User::Profile& player = *guest.profile;
  player.SetPlayerLevel(Catalogue::Current().playerLevels.GetByBattles(player.Stats().Battles));
  // Locked shells stay at home: so neither the room nor his client can load one. A bounty war lends
  // its shells to everybody.
  if (guest.seating.lent) Lend(player, *guest.seating.lent);
  for (auto& [ammo, held] : player.Ammo()) {
    // Lent shells are spared, whatever level they need.
    if (!guest.seating.lent && !guest.HasUnlocked(ammo)) held = 0;
  }
  // The time starts the 60 seconds that the guest has to bring his tank.
  _places.push_back({std::move(guest), Time::Real()});
}

// Only puts the bot on a list. `KeepBotsComing` brings it in when the first client is there.
void Room::Hire(std::shared_ptr<User::Profile> profile, GameTeam team) {
  _hired.emplace_back(std::move(profile), team);
}

// The id is a copy, since callers pass it from the very place that is removed here.
void Room::Dismiss(UniqueId userId) {
  _places.remove_if([this, userId](Place& place) {
    if (place.guest.userId != userId) return false;
    // Billed before the place and its client go. At most one of the two calls raises a bill for
    // leaving or not using the seat, as they ask for opposite values of `hadTank`.
    TellIfUnused(place);
    TellIfLeft(place);
    BattleParticipant* client = place.Client();
    if (client && client->Connected()) client->Connection()->Disconnect();
    Session().RemovePlayer(client);
    return true;
  });
}

void Room::DismissIfAbsent(UniqueId userId) {
  for (Place& place : _places) {
    if (place.guest.userId != userId) continue;
    // Whoever has had a tank keeps his place and is only marked as being in the menus. Whoever is
    // still on his way, with a connection but no tank, keeps it too.
    place.isInMenus = place.hadTank;
    const BattleParticipant* client = place.Client();
    const bool isComing = client && client->Connected();
    if (place.hadTank && isComing && client->Connection()->IsReady())
      place.lostConnection = client->Connection()->Id();
    // Returns at once, because `Dismiss` changes the list.
    return place.hadTank || isComing ? void() : Dismiss(userId);
  }
}

void Room::TellOfUse(Place& place) {
  if (!std::exchange(place.isUsed, true))
    Billed.Raise({.userId = place.guest.userId,
                  .battleId = Session().MatchInfo()->BattleId,
                  .seating = place.guest.seating,
                  .isUsed = true});
}

// A client pays the entry fee when its tank appears. So it has not paid if it only watches,
// downloads the map or cannot join.
void Room::TellIfUnused(Place& place) {
  if (!place.hadTank && !std::exchange(place.isGivenUp, true))
    Billed.Raise({.userId = place.guest.userId, .seating = place.guest.seating, .isUnused = true});
}

void Room::TellIfLeft(Place& place) {
  // The exchange stands last, so `hasLeft` is set only when a bill follows. After the end nothing
  // is raised, as `ReportResults` has done the billing.
  if (_ended || !place.hadTank || std::exchange(place.hasLeft, true)) return;
  // Covers a player who goes before `OnPhysics` has seen his tank's first tick. `isConnected` is
  // what the last step with a valid client found.
  if (place.isConnected) TellOfUse(place);
  if (place.placeWhenOut > 0) return PayWhoIsOut(place);
  Billed.Raise({.userId = place.guest.userId, .seating = place.guest.seating, .hasLeft = true});
}

// The match can neither give nor take anything from him any more, so he gets his rewards at once.
void Room::PayWhoIsOut(const Place& place) {
  // Builds a standing that is just long enough to hold his place. For place 4 it has three entries
  // with the id -1 and then his own. `placeWhenOut` must be above 0, or `back()` would have no
  // element.
  std::vector<TankNetwork::PlayerScore> scores(place.placeWhenOut);
  for (auto& score : scores) score.playerId = -1;
  // Uses the card kept with the place, as his client may have left the session.
  scores.back().playerId = place.card->PlayerId();
  const MatchStanding standing(*Session().GameRules(), 0, 0, scores);
  const auto result = Session().GenerateUserInfo(place.guest.userId, *place.card, false,
                                                 place.placeWhenOut, standing, -1);
  Billed.Raise({.userId = place.guest.userId,
                .playId = IdOf(_play),
                .result = result->CreatePlayerJson(),
                .battleId = Session().MatchInfo()->BattleId,
                .seating = place.guest.seating,
                .scoreboard = place.scoreboardWhenOut,
                .isUnseen = true,
                .isMissed = place.isInMenus});
}

// In modes without respawns, a player's place is known as soon as he has no tank left.
void Room::NotePlaceWhenOut(Place& place, const TankController& tank) {
  const auto isOut = [](const TankController& each) { return each.IsDead() && each.DontRespawn(); };
  // The place is noted once, and later steps do not change it.
  if (place.placeWhenOut > 0 || !Session().IsMode(GameMode::LastManStanding) || !isOut(tank))
    return;
  place.placeWhenOut = 1;
  // One more than the tanks still in the match: with three left he is fourth. His own is out and
  // does not count, and two that are out by the same step share a place.
  for (const auto& other : Session().ValidClients())
    place.placeWhenOut += !isOut(*other->TankController);
  // Brings the scores up to date before they are read. The scoreboard is kept, since the payment
  // may come much later.
  Session().Status()->SyncScores();
  place.scoreboardWhenOut =
      Scoreboard(MatchStanding(*Session().GameRules(), 0, 0, Session().Status()->Scores()));
}

// Bills what is already certain and leaves those alone who still play. It can be called again, as
// the flags stop a second bill.
void Room::Settle() {
  BillShells();
  for (Place& place : _places) {
    TellIfUnused(place);
    if (place.placeWhenOut > 0) TellIfLeft(place);
  }
}

void Room::Close() {
  Settle();
  // Those who were out have been paid by `Settle`, and `hasLeft` makes this call pass them over.
  for (Place& place : _places) TellIfLeft(place);
}

bool Room::Place::Sees(const BattleParticipant& client) const {
  // A connection that is still loading does not count, nor does the one that he had when he went
  // to the menus.
  return client.Connected() && client.Connection()->IsReady() &&
         client.Connection()->Id() != lostConnection;
}

// Null if no guest has this public id. The pointer is good until that place is dismissed.
Room::Place* Room::PlaceOf(UniqueId publicId) {
  const auto found = std::ranges::find(
      _places, publicId, [](const Place& place) { return place.guest.profile->PublicId(); });
  return found == _places.end() ? nullptr : &*found;
}

void Room::ReportResults(const MatchStanding& standing) {
  BillShells();
  // From here on `TellIfLeft` stays silent, so a player who leaves now is not billed a second
  // time.
  _ended = true;
  StopAll();
  const Json scoreboard = Scoreboard(standing);
  int winners = 0, rank = 0;
  for (const TankNetwork::PlayerScore& score : standing.finalScores) {
    // Counted before anyone is skipped, so that bots and players who are gone still take up their
    // ranks.
    ++rank;
    const BattleParticipant* client = Session().FindClient(score.playerId);
    if (!client) continue;
    if (client->IsPlayer() && client->Disconnected())
      _answersUntil = Time::Real() + TankNetworkManager::kPlaceKeptSeconds;
    // Numbers the winners from 0 in the order of the standing, bots included; losers get -1. Won,
    // lost, won gives 0, -1, 1, which is why bots are skipped only after this.
    const int amongWinners = standing.HasWon(*client->UserProfile) ? winners++ : -1;
    if (client->IsBot) continue;
    const auto result = Session().GenerateUserInfo(client->UserId, *client->UserProfile, false,
                                                   rank, standing, amongWinners);
    result->RandomSeed = standing.randomSeed;
    // Null for a player whose place has been removed. His bill then has a default seating and
    // counts as unseen.
    const Place* place = PlaceOf(client->UserPublicId);
    Billed.Raise({.userId = client->UserId,
                  .playId = IdOf(_play),
                  .result = result->CreatePlayerJson(),
                  .battleId = Session().MatchInfo()->BattleId,
                  .seating = place ? place->guest.seating : LocalServer::Seating(),
                  .scoreboard = scoreboard,
                  .isUnseen = !place || !place->Sees(*client),
                  .isMissed = place && place->isInMenus && !place->Sees(*client)});
  }
}

}  // namespace RoomServer
