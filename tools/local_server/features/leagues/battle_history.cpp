// Each player's last battles in rooms, with everybody's lines.
#include "metagame/records/competition/battle_history.h"

#include "data/modes/play_data.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/entries.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

constexpr size_t kBattlesKept = 20;

struct LastBattles {
  static constexpr char kKey[] = "lastBattles";

  std::vector<HandlerResponses::PastBattle> battleHistories;
  FIELDS(battleHistories)
};

void KeepBattle(Ledger& ledger, const BattleEnd& battle) {
  // Offline battles, and those without a scoreboard object, leave no entry.
  if (battle.IsOffline() || !battle.scoreboard.IsObject()) return;
  auto& kept = ledger.State<LastBattles>().battleHistories;
  // The newest battle goes to the front, and the client gets the list in that order. A scoreboard
  // that cannot be read gives empty match results, but the battle is still kept with its own pay
  // and score.
  kept.insert(kept.begin(),
              {.battleId = battle.battleId,
               .modeId = battle.mode.UniqueId(),
               .mapId = IdOf(battle.play),
               .matchResults = FromJson<HandlerResponses::PastMatchResult>(battle.scoreboard)
                                   .value_or(HandlerResponses::PastMatchResult()),
               .matchEndDate = ledger.now,
               .softCurrency = battle.coins,
               .hardCurrency = battle.gems,
               .techTreePoints = battle.techPoints,
               .score = battle.score});
  // Cuts from the end, where the oldest are: the 21st battle pushes out the first.
  if (kept.size() > kBattlesKept) kept.resize(kBattlesKept);
}

// Only one's own: the client asks for no other.
Json GetBattleHistory(Call& call) {
  // The list is the one that KeepBattle fills, sent as it is stored; a player without battles in
  // rooms gets an empty one.
  return WriteJson(
      HandlerResponses::UserBattleHistory{call.State<LastBattles>(call.PlayerId()).battleHistories,
                                          LastReturnedEntry(call.PlayerLedger())});
}

const OnBattleEnd kKeepBattle(KeepBattle);
const Routes kHistoryRoutes("metagame.metagameHandler", {{"getBattleHistory", GetBattleHistory}});

}  // namespace
}  // namespace LocalServer
