// The synchronised battles of a clan war:
//   1. members of both clans gather in a lobby, and all members hear who has come
//   2. if too few real ones come, made-up ones do
//   3. all of them go into one room, and the lobby is free again
//   4. the victory raises the clan's score in the war
#include "data/catalogue.h"
#include "data/clans/clan_war_data.h"
#include "data/modes/play_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/features/clans/war.h"
#include "local_server/options.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/standings.h"
#include "local_server/world/hooks.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

// In seconds. Made-up players leave friends some time to come, and more when there are some who may
// be reading the call in the chat. Then they come one by one.
constexpr double kForFriends = 8, kForReaders = 25, kForNext = 2;
constexpr double kBetweenCalls = 300;

const ClanWarData& WarRules() { return *Catalogue::Current().clanWarData; }

Def<ModeData> ClanBattle() { return Catalogue::Current().Find<ModeData>("ClanBattle"); }

bool IsOpen(const ClanWar& war, DateTime now) {
  return WarRules().AllowsSyncBattle(std::ssize(war.victories), war.end - now);
}

void TellLobby(Transaction& transaction, const ClanWar& war) {
  for (const UniqueId player : AudienceOf(transaction, war)) {
    const UniqueId clan = IdIn(transaction.Peek(player)["clanId"]);
    transaction.Push(player, "syncbattle.update",
                     Json::Object{{"action", WriteJson(ToldSyncBattle(transaction, war, clan))}});
  }
}

// Empty when no real player waits.
UniqueId FirstRealPlayerIn(const ClanWar& war) {
  for (const ClanWarSide& side : war.sides) {
    const auto real = std::ranges::find_if(side.lobby, std::not_fn(IsMadeUp), &Mate::player);
    if (real != side.lobby.end()) return real->player;
  }
  return {};
}

// Adds a made-up member of the clan to its side. For a fair battle, it is the one whose score is
// nearest to that of a real player. False if there is none left.
bool LetOneJoin(Transaction& transaction, const ClanWar& war, ClanWarSide& side) {
  std::vector<UniqueId> candidates;
  for (const ClanWarSide::Fighter& fighter : side.fighters) {
    if (IsMadeUp(fighter.player) && !FindMate(side.lobby, fighter.player))
      candidates.push_back(fighter.player);
  }
  if (candidates.empty()) return false;
  side.lobby.push_back({NearestInScore(transaction, FirstRealPlayerIn(war), candidates), true});
  return true;
}

// A player who is offline, has left the clan or cannot pay stays behind.
void DropWhoCannotFight(Transaction& transaction, ClanWarSide& side) {
  WithdrawWhoCannotPay(transaction, side.lobby, IdOf(ClanBattle()));
  std::erase_if(side.lobby, [&](const Mate& mate) {
    return !IsMadeUp(mate.player) && (!mate.ready || !transaction.host.isOnline(mate.player) ||
                                      IdIn(transaction.Peek(mate.player)["clanId"]) != side.clan);
  });
}

void SendToRoom(Transaction& transaction, ClanWar& war, UniqueId leader) {
  std::vector<UniqueId> players = {leader};
  for (const ClanWarSide& side : war.sides)
    for (const Mate& mate : side.lobby)
      if (!IsMadeUp(mate.player)) players.push_back(mate.player);
  const Plays plays = PlaysForAll(transaction, players, IdOf(ClanBattle()));
  Seating seating{.privateRoom = UniqueId::Generate(), .stake = Json::Object{{"clanWar", war.id}}};
  // A room that expects no real player closes at once, so the leader's clan comes first.
  const int first = FindMate(war.sides[0].lobby, leader) ? 0 : 1;
  for (const int side : {first, 1 - first}) {
    seating.side = side + 1;
    SeatGroup(transaction, war.sides[side].lobby, plays, seating, "syncBattle.start");
  }
}

void StartBattle(Transaction& transaction, ClanWar& war) {
  for (ClanWarSide& side : war.sides) DropWhoCannotFight(transaction, side);
  const UniqueId leader = FirstRealPlayerIn(war);
  if (!leader.IsEmpty()) {
    for (ClanWarSide& side : war.sides)
      while (side.lobby.size() < kMostMates && LetOneJoin(transaction, war, side)) continue;
    ChooseTanks(transaction, {&war.sides[0].lobby, &war.sides[1].lobby});
    TellLobby(transaction, war);
    SendToRoom(transaction, war, leader);
  }
  for (ClanWarSide& side : war.sides) side.lobby.clear();
  TellLobby(transaction, war);
}

void Plan(Transaction& transaction, ClanWar& war, double seconds);

const Timer kLobby("clans.syncBattle", [](Transaction& transaction, const Json& arguments) {
  ClanWar& war = transaction.State<ClanWar>(IdIn(arguments["war"]));
  if (war.lobbyPlan != arguments["plan"].AsInt() || FirstRealPlayerIn(war).IsEmpty()) return;
  for (ClanWarSide& side : war.sides) {
    if (std::ssize(side.lobby) >= WarRules().SyncBattleMinPlayersPerTeam() ||
        !LetOneJoin(transaction, war, side))
      continue;
    TellLobby(transaction, war);
    return Plan(transaction, war, kForNext);
  }
  StartBattle(transaction, war);
});

void Plan(Transaction& transaction, ClanWar& war, double seconds) {
  kLobby.Set(transaction, transaction.now.AddSeconds(seconds),
             Json::Object{{"war", war.id}, {"plan", ++war.lobbyPlan}});
}

bool MoreFriendsMayCome(Transaction& transaction, ClanWar& war) {
  return std::ranges::any_of(AudienceOf(transaction, war), [&](UniqueId player) {
    return transaction.host.isOnline(player) && !FindMate(war.sides[0].lobby, player) &&
           !FindMate(war.sides[1].lobby, player);
  });
}

void CallMembers(Ledger& ledger, ClanWarSide& side) {
  if (ledger.now < side.called.AddSeconds(kBetweenCalls)) return;
  side.called = ledger.now;
  TellClan(ledger.transaction, OwnClan(ledger), ChatMessageType::SyncBattleCall, ledger.user.id);
}

void Join(Ledger& ledger, ClanWar& war) {
  ClanWarSide& side = war.SideOf(ledger.user.clanId);
  if (FindMate(side.lobby, ledger.user.id)) return;
  if (std::ranges::count(side.fighters, ledger.user.id, &ClanWarSide::Fighter::player) == 0)
    throw Refusal{"new members wait for the next war"};
  if (!ledger.transaction.host.options.rooms || !IsOpen(war, ledger.now))
    throw Refusal{"no battle is left"};
  if (side.lobby.size() >= kMostMates) throw Refusal{"the lobby is full"};
  CheckEntry(ledger, *ClanBattle());
  side.lobby.push_back({ledger.user.id, true});
  CallMembers(ledger, side);
  Plan(ledger.transaction, war,
       MoreFriendsMayCome(ledger.transaction, war) ? kForReaders : kForFriends);
  TellLobby(ledger.transaction, war);
}

void Leave(Transaction& transaction, ClanWar& war, UniqueId player) {
  bool wasThere = false;
  for (ClanWarSide& side : war.sides) {
    wasThere |= FindMate(side.lobby, player) != nullptr;
    RemoveMate(side.lobby, player);
  }
  if (!wasThere) return;
  if (FirstRealPlayerIn(war).IsEmpty())
    for (ClanWarSide& side : war.sides) side.lobby.clear();
  TellLobby(transaction, war);
}

Json SetSyncBattleParticipation(Ledger& ledger, const Json& body) {
  Clan& clan = OwnClan(ledger);
  if (IdIn(body["clanId"]) != clan.id) throw Refusal{"another clan"};
  ClanWar* war = LatestWarOf(ledger.transaction, clan);
  if (!war) throw Refusal{"no war"};
  const bool takesPart = body["participate"].AsBool();
  takesPart ? Join(ledger, *war) : Leave(ledger.transaction, *war, ledger.user.id);
  return Json::Object{{"participating", takesPart}};
}

const Routes kSyncBattleRoutes("metagame.clanHandler", {{"setSyncBattleParticipation",
                                                         Booked(SetSyncBattleParticipation)}});

const OnDisconnect kForget([](Transaction& transaction, UniqueId player) {
  const UniqueId clan = IdIn(transaction.Peek(player)["clanId"]);
  if (clan.IsEmpty()) return;
  if (ClanWar* war = LatestWarOf(transaction, ClanWith(transaction, clan)))
    Leave(transaction, *war, player);
});

// Each player of the battle brings its result, and the first one counts.
const OnBattleEnd kCountVictory([](Ledger& ledger, const BattleEnd& battle) {
  if (!battle.mode.ClanWarSyncBattle()) return;
  ClanWar& war = ledger.transaction.State<ClanWar>(IdIn(battle.seating.stake["clanWar"]));
  const Json& scores = battle.scoreboard["teamsScores"];
  const int first = scores["0"].AsInt(), second = scores["1"].AsInt();
  if (first == second || ledger.now >= war.end ||
      std::ssize(war.victories) >= WarRules().SyncBattleMaxBattles() ||
      std::ranges::count(war.victories, battle.battleId, &ClanWar::Victory::battle) > 0)
    return;
  war.victories.push_back({battle.battleId, war.sides[second > first].clan});
});

}  // namespace
}  // namespace LocalServer
