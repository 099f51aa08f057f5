// The squads in which members of a clan go into a battle together. The requests call them parties.
#include "local_server/features/squads/squads.h"

#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/groups/group.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/standings.h"
#include "local_server/world/hooks.h"
#include "local_server/world/timers.h"

namespace LocalServer {
namespace {

constexpr size_t kFewestMates = 2;
// In seconds.
constexpr double kToGetReady = 3, kToJoin = 12, kToStart = 5, kGrace = 20, kGraceAfterBattle = 60;

struct Squad {
  UniqueId id, clanId, modeId;
  std::optional<UniqueId> mapId;
  Mates mates;
  // Real members in a battle, until their clients ask for the squads again.
  std::vector<UniqueId> away;
  UniqueId room;  // The one of its last battle.
  int plan = 0;
  FIELDS(id, clanId, modeId, mapId, mates, away, room, plan)
};

struct Squads {
  static constexpr char kKey[] = "clanParties";
  std::vector<Squad> all;
  FIELDS(all)
};

UniqueId ClanOf(Transaction& transaction, UniqueId player) {
  return IdIn(transaction.Peek(player)["clanId"]);
}

Squad* Find(Transaction& transaction, UniqueId id) {
  std::vector<Squad>& squads = transaction.Shared<Squads>().all;
  const auto squad = std::ranges::find(squads, id, &Squad::id);
  return squad == squads.end() ? nullptr : &*squad;
}

Squad* SquadOf(Transaction& transaction, UniqueId player) {
  std::vector<Squad>& squads = transaction.Shared<Squads>().all;
  const auto squad =
      std::ranges::find_if(squads, [player](Squad& each) { return FindMate(each.mates, player); });
  return squad == squads.end() ? nullptr : &*squad;
}

bool IsAway(const Squad& squad, UniqueId player) {
  return std::ranges::count(squad.away, player) > 0;
}

// As this player sees it. A leader is always ready, unless he is still in a battle.
Json RecordFor(Transaction& transaction, const Squad& squad, UniqueId player) {
  FriendlyBattleParty::Party record{
      .party = squad.id, .modeId = squad.modeId, .mapId = squad.mapId};
  for (const Mate& mate : IsMate(squad.mates, player) ? squad.mates : SeenByOthers(squad.mates)) {
    record.members.push_back(MemberOf(transaction, mate));
    record.members.back().ready = mate.ready && !IsAway(squad, mate.player);
  }
  return WriteJson(record);
}

void Plan(Transaction& transaction, Squad& squad);

void Push(Transaction& transaction, Squad& squad) {
  ChooseTanks(transaction, {&squad.mates});
  for (const UniqueId player : transaction.RealPlayers()) {
    if (ClanOf(transaction, player) == squad.clanId && !IsAway(squad, player))
      transaction.Push(player, "party.update",
                       Json::Object{{"action", RecordFor(transaction, squad, player)}});
  }
}

void Tell(Transaction& transaction, Squad& squad) {
  Plan(transaction, squad);
  Push(transaction, squad);
}

void Dissolve(Transaction& transaction, Squad& squad) {
  squad.mates.clear();
  Push(transaction, squad);
  std::erase_if(transaction.Shared<Squads>().all,
                [id = squad.id](const Squad& each) { return each.id == id; });
}

// The leader may start before all are ready; then the others stay behind. Without him nobody
// starts. The squad stays together for the next battle.
bool Start(Transaction& transaction, Squad& squad) {
  const Def<ModeData> mode = Catalogue::Current().modes.Get(squad.modeId);
  if (!CanPayEntry(transaction, *LeaderOf(squad.mates), *mode)) return false;
  Mates fighters = squad.mates;
  std::erase_if(fighters, std::not_fn(&Mate::ready));
  const bool starts = WithdrawWhoCannotPay(transaction, fighters, squad.modeId);
  if (starts)
    squad.room = SendGroupToBattle(transaction, fighters, squad.modeId,
                                   squad.mapId.value_or(UniqueId::Empty));
  for (Mate& mate : squad.mates) {
    const Mate* fighter = FindMate(fighters, mate.player);
    const bool leaves = starts && fighter && !IsMadeUp(mate.player);
    if (leaves) squad.away.push_back(mate.player);
    mate.ready = mate.leader || (fighter && fighter->ready && !leaves);
  }
  Tell(transaction, squad);
  return starts;
}

// Of the clan's members who are in no squad, the nearest in score to the leader comes.
void LetOneJoin(Transaction& transaction, Squad& squad) {
  std::vector<UniqueId> candidates;
  for (const MadeUpPlayer& player : MadeUpPlayers()) {
    if (ClanOf(transaction, player.id) == squad.clanId && !SquadOf(transaction, player.id))
      candidates.push_back(player.id);
  }
  if (candidates.empty()) return;
  squad.mates.push_back({NearestInScore(transaction, LeaderOf(squad.mates)->player, candidates)});
  Tell(transaction, squad);
}

bool IsIdle(const Mate& mate) { return IsMadeUp(mate.player) && !mate.ready; }

const Timer kLife("parties.life", [](Transaction& transaction, const Json& arguments) {
  Squad* squad = Find(transaction, IdIn(arguments["party"]));
  if (!squad || squad->plan != arguments["plan"].AsInt()) return;
  if (const auto idle = std::ranges::find_if(squad->mates, IsIdle); idle != squad->mates.end()) {
    idle->ready = true;
    Tell(transaction, *squad);
  } else if (IsMadeUp(LeaderOf(squad->mates)->player) && AllReady(squad->mates)) {
    Start(transaction, *squad);
  } else {
    LetOneJoin(transaction, *squad);
  }
});

// A place stays free for a real member of the clan who may still come.
size_t MostMatesNow(Transaction& transaction, Squad& squad) {
  const bool mayCome = std::ranges::any_of(transaction.RealPlayers(), [&](UniqueId player) {
    return transaction.host.isOnline(player) && ClanOf(transaction, player) == squad.clanId &&
           !FindMate(squad.mates, player);
  });
  return mayCome ? kMostMates - 1 : kMostMates;
}

void Plan(Transaction& transaction, Squad& squad) {
  ++squad.plan;
  double next = kToJoin;
  if (std::ranges::any_of(squad.mates, IsIdle))
    next = kToGetReady;
  else if (IsMadeUp(LeaderOf(squad.mates)->player) && AllReady(squad.mates))
    next = kToStart;
  else if (squad.mates.size() >= MostMatesNow(transaction, squad))
    return;
  kLife.Set(transaction, transaction.now.AddSeconds(next),
            Json::Object{{"party", squad.id}, {"plan", squad.plan}});
}

UniqueId OwnClan(Call& call) {
  const UniqueId clan = ClanOf(call, call.PlayerId());
  if (clan.IsEmpty() || clan != IdIn(call.body["clanId"])) throw Refusal{"not in this clan"};
  return clan;
}

Squad& OwnSquad(Call& call, bool asLeader = false) {
  Squad* squad = SquadOf(call, call.PlayerId());
  if (!squad || squad->id != IdIn(call.body["partyId"])) throw Refusal{"not in this squad"};
  std::erase(squad->away, call.PlayerId());
  if (asLeader && LeaderOf(squad->mates)->player != call.PlayerId())
    throw Refusal{"only the leader may do this"};
  return *squad;
}

void ChooseMode(Call& call, Squad& squad) {
  const Def<ModeData> mode = Catalogue::Current().modes.Get(IdIn(call.body["modeId"]));
  if (!mode || !mode->IsTeam() || mode->ClanWarSyncBattle()) throw Refusal{"no mode for a squad"};
  const UniqueId map = IdIn(call.body["mapId"]);
  squad.modeId = IdOf(mode);
  squad.mapId = map.IsEmpty() ? std::nullopt : std::optional(map);
}

Json CreateSquad(Call& call) {
  Squad squad{.id = UniqueId::Generate(),
              .clanId = OwnClan(call),
              .mates = {{call.PlayerId(), true, true}}};
  ChooseMode(call, squad);
  CheckEntry(call.PlayerLedger(), *Catalogue::Current().modes.Get(squad.modeId));
  LeaveSquad(call, call.PlayerId());
  Tell(call, call.Shared<Squads>().all.emplace_back(std::move(squad)));
  return {};
}

Json JoinSquad(Call& call) {
  const UniqueId clan = OwnClan(call), id = IdIn(call.body["partyId"]), player = call.PlayerId();
  Squad* wanted = Find(call, id);
  if (!wanted || wanted->clanId != clan) throw Refusal{"no such squad"};
  if (!IsMate(wanted->mates, player)) {
    if (!MakeRoom(wanted->mates)) throw Refusal{"the squad is full"};
    LeaveSquad(call, player);
    Squad& squad = *Find(call, id);  // Leaving may have removed a squad, and moved the others.
    squad.mates.push_back({player});
    Tell(call, squad);
  }
  return RecordFor(call, *Find(call, id), player);
}

Json LeaveOwnSquad(Call& call) {
  const Squad* own = SquadOf(call, call.PlayerId());
  if (own && IsAway(*own, call.PlayerId())) GiveUpSeat(call);
  OwnSquad(call);
  LeaveSquad(call, call.PlayerId());
  return {};
}

Json ChangeState(Call& call) {
  const bool ready = call.body["ready"].AsBool();
  // The squad has left before it heard that he is not ready. He stays behind.
  const Squad* own = SquadOf(call, call.PlayerId());
  if (own && !ready && IsAway(*own, call.PlayerId())) GiveUpSeat(call);
  Squad& squad = OwnSquad(call);
  Mate& mate = *FindMate(squad.mates, call.PlayerId());
  if (ready) CheckEntry(call.PlayerLedger(), *Catalogue::Current().modes.Get(squad.modeId));
  mate.ready = ready || mate.leader;
  Tell(call, squad);
  return {};
}

Json ShowEquipment(Call& call) {
  Push(call, OwnSquad(call));
  return {};
}

Json UpdateMap(Call& call) {
  Squad& squad = OwnSquad(call, true);
  ChooseMode(call, squad);
  squad.room = {};  // The leader wants another battle.
  Tell(call, squad);
  return {};
}

Json GetParties(Call& call) {
  const UniqueId clan = OwnClan(call), player = call.PlayerId();
  if (Squad* own = SquadOf(call, player); own && std::erase(own->away, player) > 0)
    Push(call, *own);
  Json::Array squads;
  for (const Squad& squad : call.Shared<Squads>().all) {
    if (squad.clanId == clan) squads.push_back(RecordFor(call, squad, player));
  }
  return Json::Object{{"parties", std::move(squads)}};
}

// True if the member is on his way into the squad's battle. After a pause of the line, a leader's
// first request may arrive together with his next one, and only the first takes the squad there. If
// a member has not reached the battle, he comes after the others.
bool IsOnTheWay(Call& call, Squad& squad) {
  if (IsAway(squad, call.PlayerId())) return true;
  if (!FollowGroup(call.PlayerLedger(), squad.room, squad.modeId)) return false;
  squad.away.push_back(call.PlayerId());
  Tell(call, squad);
  return true;
}

Json GetRoomServer(Call& call) {
  Squad* own = SquadOf(call, call.PlayerId());
  bool starts = own && IsOnTheWay(call, *own);
  if (!starts) {
    Squad& squad = OwnSquad(call, true);
    if (squad.mates.size() < kFewestMates) throw Refusal{"the squad is too small"};
    starts = Start(call, squad);
  }
  return Json::Object{{"success", starts}, {"jid", UniqueId::Generate()}};
}

const Routes kSquadRoutes("metagame.battleHandler", {{"createParty", Once(CreateSquad)},
                                                     {"joinParty", Once(JoinSquad)},
                                                     {"leaveParty", Once(LeaveOwnSquad)},
                                                     {"changeStateOnParty", ChangeState},
                                                     {"updateEquippedPowerUps", ShowEquipment},
                                                     {"updatePartyMap", UpdateMap},
                                                     {"getPartiesForClan", GetParties},
                                                     {"getRoomServer", Once(GetRoomServer)}});

// A player who has lost his connection in a battle may still return into it.
const Timer kLost("parties.lost", [](Transaction& transaction, const Json& arguments) {
  const UniqueId player = IdIn(arguments["player"]);
  const Squad* squad = SquadOf(transaction, player);
  if (squad && !IsAway(*squad, player) && !transaction.host.isOnline(player))
    LeaveSquad(transaction, player);
});
void ExpectBack(Transaction& transaction, UniqueId player, double seconds = kGrace) {
  kLost.Set(transaction, transaction.now.AddSeconds(seconds), Json::Object{{"player", player}});
}

void ExpectFromBattle(Ledger& ledger) {
  const UniqueId player = ledger.user.id;
  Squad* squad = SquadOf(ledger.transaction, player);
  if (!squad || ledger.transaction.host.isOnline(player)) return;
  std::erase(squad->away, player);
  ExpectBack(ledger.transaction, player, kGraceAfterBattle);
}
const OnBattleEnd kAfterBattle([](Ledger& ledger, const BattleEnd&) { ExpectFromBattle(ledger); });
const OnBattleLeft kAfterLoss([](Ledger& ledger, const Seating&) { ExpectFromBattle(ledger); });
const OnEntryReturned kOnTheWay([](Ledger& ledger, const Json&) { ExpectFromBattle(ledger); });

// Players who were online when the server was stopped may not come back, so they are treated as
// lost. All battles ended with the server, and the way home from one takes a while.
const OnServerStart kExpectAll([](Transaction& transaction) {
  for (Squad& squad : transaction.Shared<Squads>().all) {
    squad.away.clear();
    for (const Mate& mate : squad.mates)
      if (!IsMadeUp(mate.player)) ExpectBack(transaction, mate.player, kGraceAfterBattle);
  }
});
const OnDisconnect kForget([](Transaction& transaction, UniqueId player) {
  if (SquadOf(transaction, player)) ExpectBack(transaction, player);
  // A place may have been kept for him.
  const UniqueId clan = ClanOf(transaction, player);
  if (clan.IsEmpty()) return;
  for (Squad& squad : transaction.Shared<Squads>().all) {
    if (squad.clanId == clan) Plan(transaction, squad);
  }
});

}  // namespace

void LeaveSquad(Transaction& transaction, UniqueId player) {
  Squad* squad = SquadOf(transaction, player);
  if (!squad) return;
  RemoveMate(squad->mates, player);
  std::erase(squad->away, player);
  HasRealMate(squad->mates) ? Tell(transaction, *squad) : Dissolve(transaction, *squad);
}

void ShowToSquad(Transaction& transaction, UniqueId player) {
  if (Squad* squad = SquadOf(transaction, player)) Push(transaction, *squad);
}

}  // namespace LocalServer
