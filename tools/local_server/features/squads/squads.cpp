// The squads in which members of a clan go into a battle together. The servers call them parties.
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

struct ClanParty {
  UniqueId id, clanId, modeId;
  std::optional<UniqueId> mapId;
  Mates mates;
  // Real members in a battle, until their clients ask for the parties again.
  std::vector<UniqueId> away;
  int plan = 0;
  FIELDS(id, clanId, modeId, mapId, mates, away, plan)
};

struct ClanParties {
  static constexpr char kKey[] = "clanParties";
  std::vector<ClanParty> all;
  FIELDS(all)
};

UniqueId ClanOf(Transaction& transaction, UniqueId player) {
  return IdIn(transaction.Peek(player)["clanId"]);
}

ClanParty* Find(Transaction& transaction, UniqueId id) {
  std::vector<ClanParty>& parties = transaction.Shared<ClanParties>().all;
  const auto party = std::ranges::find(parties, id, &ClanParty::id);
  return party == parties.end() ? nullptr : &*party;
}

ClanParty* PartyOfPlayer(Transaction& transaction, UniqueId player) {
  std::vector<ClanParty>& parties = transaction.Shared<ClanParties>().all;
  const auto party = std::ranges::find_if(
      parties, [player](ClanParty& each) { return FindMate(each.mates, player); });
  return party == parties.end() ? nullptr : &*party;
}

bool IsAway(const ClanParty& party, UniqueId player) {
  return std::ranges::count(party.away, player) > 0;
}

// As this player sees it. A leader is always ready, unless he is still in a battle.
Json RecordFor(Transaction& transaction, const ClanParty& party, UniqueId player) {
  FriendlyBattleParty::Party record{
      .party = party.id, .modeId = party.modeId, .mapId = party.mapId};
  for (const Mate& mate : IsMate(party.mates, player) ? party.mates : SeenByOthers(party.mates)) {
    record.members.push_back(MemberOf(transaction, mate));
    record.members.back().ready = mate.ready && !IsAway(party, mate.player);
  }
  return WriteJson(record);
}

void Plan(Transaction& transaction, ClanParty& party);

void Push(Transaction& transaction, ClanParty& party) {
  ChooseTanks(transaction, {&party.mates});
  for (const UniqueId player : transaction.RealPlayers()) {
    if (ClanOf(transaction, player) == party.clanId && !IsAway(party, player))
      transaction.Push(player, "party.update",
                       Json::Object{{"action", RecordFor(transaction, party, player)}});
  }
}

void Tell(Transaction& transaction, ClanParty& party) {
  Plan(transaction, party);
  Push(transaction, party);
}

void Dissolve(Transaction& transaction, ClanParty& party) {
  party.mates.clear();
  Push(transaction, party);
  std::erase_if(transaction.Shared<ClanParties>().all,
                [id = party.id](const ClanParty& each) { return each.id == id; });
}

// The leader may start before all are ready; then the others stay behind. Without him nobody
// starts. The party stays together for the next battle.
bool Start(Transaction& transaction, ClanParty& party) {
  const Def<ModeData> mode = Catalogue::Current().modes.Get(party.modeId);
  if (!CanPayEntry(transaction, *LeaderOf(party.mates), *mode)) return false;
  Mates fighters = party.mates;
  std::erase_if(fighters, std::not_fn(&Mate::ready));
  const bool starts = WithdrawWhoCannotPay(transaction, fighters, party.modeId);
  if (starts)
    SendGroupToBattle(transaction, fighters, party.modeId, party.mapId.value_or(UniqueId::Empty));
  for (Mate& mate : party.mates) {
    const Mate* fighter = FindMate(fighters, mate.player);
    const bool leaves = starts && fighter && !IsMadeUp(mate.player);
    if (leaves) party.away.push_back(mate.player);
    mate.ready = mate.leader || (fighter && fighter->ready && !leaves);
  }
  Tell(transaction, party);
  return starts;
}

// Of the clan's members who are in no party, the nearest in score to the leader comes.
void LetOneJoin(Transaction& transaction, ClanParty& party) {
  std::vector<UniqueId> candidates;
  for (const MadeUpPlayer& player : MadeUpPlayers()) {
    if (ClanOf(transaction, player.id) == party.clanId && !PartyOfPlayer(transaction, player.id))
      candidates.push_back(player.id);
  }
  if (candidates.empty()) return;
  party.mates.push_back({NearestInScore(transaction, LeaderOf(party.mates)->player, candidates)});
  Tell(transaction, party);
}

bool IsIdle(const Mate& mate) { return IsMadeUp(mate.player) && !mate.ready; }

const Timer kLife("parties.life", [](Transaction& transaction, const Json& arguments) {
  ClanParty* party = Find(transaction, IdIn(arguments["party"]));
  if (!party || party->plan != arguments["plan"].AsInt()) return;
  if (const auto idle = std::ranges::find_if(party->mates, IsIdle); idle != party->mates.end()) {
    idle->ready = true;
    Tell(transaction, *party);
  } else if (IsMadeUp(LeaderOf(party->mates)->player) && AllReady(party->mates)) {
    Start(transaction, *party);
  } else {
    LetOneJoin(transaction, *party);
  }
});

// A place stays free for a real member of the clan who may still come.
size_t MostMatesNow(Transaction& transaction, ClanParty& party) {
  const bool mayCome = std::ranges::any_of(transaction.RealPlayers(), [&](UniqueId player) {
    return transaction.host.isOnline(player) && ClanOf(transaction, player) == party.clanId &&
           !FindMate(party.mates, player);
  });
  return mayCome ? kMostMates - 1 : kMostMates;
}

void Plan(Transaction& transaction, ClanParty& party) {
  ++party.plan;
  double next = kToJoin;
  if (std::ranges::any_of(party.mates, IsIdle))
    next = kToGetReady;
  else if (IsMadeUp(LeaderOf(party.mates)->player) && AllReady(party.mates))
    next = kToStart;
  else if (party.mates.size() >= MostMatesNow(transaction, party))
    return;
  kLife.Set(transaction, transaction.now.AddSeconds(next),
            Json::Object{{"party", party.id}, {"plan", party.plan}});
}

UniqueId OwnClan(Call& call) {
  const UniqueId clan = ClanOf(call, call.PlayerId());
  if (clan.IsEmpty() || clan != IdIn(call.body["clanId"])) throw Refusal{"not in this clan"};
  return clan;
}

ClanParty& OwnParty(Call& call, bool asLeader = false) {
  ClanParty* party = PartyOfPlayer(call, call.PlayerId());
  if (!party || party->id != IdIn(call.body["partyId"])) throw Refusal{"not in this party"};
  std::erase(party->away, call.PlayerId());
  if (asLeader && LeaderOf(party->mates)->player != call.PlayerId())
    throw Refusal{"only the leader may do this"};
  return *party;
}

void ChooseMode(Call& call, ClanParty& party) {
  const Def<ModeData> mode = Catalogue::Current().modes.Get(IdIn(call.body["modeId"]));
  if (!mode || !mode->IsTeam() || mode->ClanWarSyncBattle()) throw Refusal{"no mode for a party"};
  const UniqueId map = IdIn(call.body["mapId"]);
  party.modeId = IdOf(mode);
  party.mapId = map.IsEmpty() ? std::nullopt : std::optional(map);
}

Json CreateParty(Call& call) {
  ClanParty party{.id = UniqueId::Generate(),
                  .clanId = OwnClan(call),
                  .mates = {{call.PlayerId(), true, true}}};
  ChooseMode(call, party);
  CheckEntry(call.PlayerLedger(), *Catalogue::Current().modes.Get(party.modeId));
  LeaveParty(call, call.PlayerId());
  Tell(call, call.Shared<ClanParties>().all.emplace_back(std::move(party)));
  return {};
}

Json JoinParty(Call& call) {
  const UniqueId clan = OwnClan(call), id = IdIn(call.body["partyId"]), player = call.PlayerId();
  ClanParty* wanted = Find(call, id);
  if (!wanted || wanted->clanId != clan) throw Refusal{"no such party"};
  if (!IsMate(wanted->mates, player)) {
    if (!MakeRoom(wanted->mates)) throw Refusal{"the party is full"};
    LeaveParty(call, player);
    ClanParty& party = *Find(call, id);  // Leaving may have removed a party, and moved the others.
    party.mates.push_back({player});
    Tell(call, party);
  }
  return RecordFor(call, *Find(call, id), player);
}

Json LeaveOwnParty(Call& call) {
  const ClanParty* own = PartyOfPlayer(call, call.PlayerId());
  if (own && IsAway(*own, call.PlayerId())) GiveUpSeat(call);
  OwnParty(call);
  LeaveParty(call, call.PlayerId());
  return {};
}

Json ChangeState(Call& call) {
  const bool ready = call.body["ready"].AsBool();
  // The party has left before it heard that he is not ready. He stays behind.
  const ClanParty* own = PartyOfPlayer(call, call.PlayerId());
  if (own && !ready && IsAway(*own, call.PlayerId())) GiveUpSeat(call);
  ClanParty& party = OwnParty(call);
  Mate& mate = *FindMate(party.mates, call.PlayerId());
  if (ready) CheckEntry(call.PlayerLedger(), *Catalogue::Current().modes.Get(party.modeId));
  mate.ready = ready || mate.leader;
  Tell(call, party);
  return {};
}

Json ShowEquipment(Call& call) {
  Push(call, OwnParty(call));
  return {};
}

Json UpdateMap(Call& call) {
  ClanParty& party = OwnParty(call, true);
  ChooseMode(call, party);
  Tell(call, party);
  return {};
}

Json GetParties(Call& call) {
  const UniqueId clan = OwnClan(call), player = call.PlayerId();
  if (ClanParty* own = PartyOfPlayer(call, player); own && std::erase(own->away, player) > 0)
    Push(call, *own);
  Json::Array parties;
  for (const ClanParty& party : call.Shared<ClanParties>().all) {
    if (party.clanId == clan) parties.push_back(RecordFor(call, party, player));
  }
  return Json::Object{{"parties", std::move(parties)}};
}

// After a pause of the line, a leader's first request may arrive together with his next one. Only
// the first takes the party into a battle.
Json GetRoomServer(Call& call) {
  const ClanParty* own = PartyOfPlayer(call, call.PlayerId());
  bool starts = own && IsAway(*own, call.PlayerId());
  if (!starts) {
    ClanParty& party = OwnParty(call, true);
    if (party.mates.size() < kFewestMates) throw Refusal{"the party is too small"};
    starts = Start(call, party);
  }
  return Json::Object{{"success", starts}, {"jid", UniqueId::Generate()}};
}

const Routes kPartyRoutes("metagame.battleHandler", {{"createParty", Once(CreateParty)},
                                                     {"joinParty", Once(JoinParty)},
                                                     {"leaveParty", Once(LeaveOwnParty)},
                                                     {"changeStateOnParty", ChangeState},
                                                     {"updateEquippedPowerUps", ShowEquipment},
                                                     {"updatePartyMap", UpdateMap},
                                                     {"getPartiesForClan", GetParties},
                                                     {"getRoomServer", Once(GetRoomServer)}});

// A player who has lost his connection in a battle may still return into it.
const Timer kLost("parties.lost", [](Transaction& transaction, const Json& arguments) {
  const UniqueId player = IdIn(arguments["player"]);
  const ClanParty* party = PartyOfPlayer(transaction, player);
  if (party && !IsAway(*party, player) && !transaction.host.isOnline(player))
    LeaveParty(transaction, player);
});
void ExpectBack(Transaction& transaction, UniqueId player, double seconds = kGrace) {
  kLost.Set(transaction, transaction.now.AddSeconds(seconds), Json::Object{{"player", player}});
}

void ExpectFromBattle(Ledger& ledger) {
  const UniqueId player = ledger.user.id;
  ClanParty* party = PartyOfPlayer(ledger.transaction, player);
  if (!party || ledger.transaction.host.isOnline(player)) return;
  std::erase(party->away, player);
  ExpectBack(ledger.transaction, player, kGraceAfterBattle);
}
const OnBattleEnd kAfterBattle([](Ledger& ledger, const BattleEnd&) { ExpectFromBattle(ledger); });
const OnBattleLeft kAfterLoss([](Ledger& ledger, const Seating&) { ExpectFromBattle(ledger); });
const OnEntryReturned kOnTheWay([](Ledger& ledger, const Json&) { ExpectFromBattle(ledger); });

// Players who were online when the server was stopped may not come back, so they are treated as
// lost. All battles ended with the server, and the way home from one takes a while.
const OnServerStart kExpectAll([](Transaction& transaction) {
  for (ClanParty& party : transaction.Shared<ClanParties>().all) {
    party.away.clear();
    for (const Mate& mate : party.mates)
      if (!IsMadeUp(mate.player)) ExpectBack(transaction, mate.player, kGraceAfterBattle);
  }
});
const OnDisconnect kForget([](Transaction& transaction, UniqueId player) {
  if (PartyOfPlayer(transaction, player)) ExpectBack(transaction, player);
  // A place may have been kept for him.
  const UniqueId clan = ClanOf(transaction, player);
  if (clan.IsEmpty()) return;
  for (ClanParty& party : transaction.Shared<ClanParties>().all) {
    if (party.clanId == clan) Plan(transaction, party);
  }
});

}  // namespace

void LeaveParty(Transaction& transaction, UniqueId player) {
  ClanParty* party = PartyOfPlayer(transaction, player);
  if (!party) return;
  RemoveMate(party->mates, player);
  std::erase(party->away, player);
  HasRealMate(party->mates) ? Tell(transaction, *party) : Dissolve(transaction, *party);
}

void ShowToParty(Transaction& transaction, UniqueId player) {
  if (ClanParty* party = PartyOfPlayer(transaction, player)) Push(transaction, *party);
}

}  // namespace LocalServer
