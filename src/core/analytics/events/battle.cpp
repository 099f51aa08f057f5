/*
 * Gathers parameters from the match, the player and the battle's record, and sends them as start
 * and finish events. The team and free-for-all finishes share the helper for profile and record,
 * so those keys agree between them. The detailed start and common finish also send attribution
 * events, while the forms with ready-made texts send their fields unchanged and nothing else.
 */
#include "core/analytics/events/battle.h"

#include <fmt/ranges.h>

#include "core/analytics/player_facts.h"
#include "engine/fields/mapping.h"

namespace Analytics {
namespace {

constexpr int kMilestoneBattle = 7;

// Side A is reported as the allies, so the caller must put the player's own side there. Without
// teams the split is 0 but the total remains: sides of 5 and 4 give 9, 0 and 0.
Params PlayersInBattleInfo(const BattleSides& sides) {
  return {{"NumTotal", sides.teamA + sides.teamB},
          {"NumAllies", sides.isTeams ? sides.teamA : 0},
          {"NumEnemies", sides.isTeams ? sides.teamB : 0}};
}

// Cards a and b become "a-b"; an empty list becomes "none", so the parameter is not blank.
std::string CardNames(const std::vector<std::string>& cards) {
  return cards.empty() ? "none" : fmt::to_string(fmt::join(cards, "-"));
}

// The count is widened to 64 bits before multiplying, so the product of two int values cannot
// overflow.
int64_t Worth(int64_t pickUps, int each) { return pickUps * each; }

Params PlayerBattleInfo(const Player& player, const std::optional<BattleRecord>& record) {
  Params parameters = PlayerProfileInfo(player);
  // Without a record the battle keys are absent, not zero, which keeps a missing tank apart from a
  // battle without a hit.
  if (!record) return parameters;
  // The value before the VIP multiplier, which is applied below to this currency alone. Ten
  // pick-ups worth 5 give 50, or 75 with a multiplier of 1.5.
  const int64_t soft = Worth(record->collectedSoft, player.drops.soft);
  parameters.Add({
      {"BattleScore", record->score},
      {"BattleKills", record->kills},
      {"BattleDeaths", record->deaths},
      {"FrontHits", record->frontHits},
      {"BackHits", record->backHits},
      {"SideHits", record->sideHits},
      {"BattlesCounts", player.battles},
      {"DistanceDriven", record->distanceDriven},
      {"CollectSoft", player.hasVip ? RoundToInt(soft * player.vipBattleRewardMultiplier) : soft},
      {"CollectHard", Worth(record->collectedHard, player.drops.hard)},
      {"CollectEnergy", Worth(record->collectedGas, player.drops.gas)},
      {"CollectScore", Worth(record->collectedScore, player.drops.score)},
      {"Decal", record->decal},
      {"Pattern", record->pattern},
      {"Skill", record->skill},
      {"UsedCards", CardNames(record->usedCards)},
      {"BattleDeck", CardNames(record->deck)},
  });
  // These keys come from data, so the set of parameters varies between battles: 12 shots of an
  // ammunition named shell go out as UsedAmmo_shell with 12.
  for (const auto& [name, shots] : record->usedAmmo) parameters.Set("UsedAmmo_" + name, shots);
  return parameters;
}

// Empty slots are numbered but not sent, so an id keeps its slot's number. With the second of
// three slots empty, the ids go under 1 and 3 and the count is 2.
void AddDroensInfoParams(Params& eventParams, const Player& player) {
  int slot = 0, occupied = 0;
  for (const UniqueId& drone : player.droneSlots) {
    ++slot;
    if (drone.IsEmpty()) continue;
    ++occupied;
    eventParams.Set(fmt::format("equippedpanel_planeid{}", slot), drone);
    Log::Debug("<color=#ff0000>drone_{}:{}</color>", slot, drone);
  }
  eventParams.Set("equippedpanel_panelcount", occupied);
}

// Unfolds the top level alone: a list such as tank_list stays one parameter.
Params ParamsOf(const Json& record) {
  Params parameters;
  for (const auto& [key, value] : record.Members()) parameters.Set(key, value);
  return parameters;
}

}  // namespace

void SendBattleStartThinkingLogEvent(const Match& match, const BattleStart& start) {
  const Player player = PlayerOrBlank();
  // The tank is dereferenced below, so this test must stay ahead of that. It also holds back the
  // attribution event.
  if (!player.tank) return;
  const Text mode = GameModeToString(match.mode);

  Params parameters{{"Ping", start.ping}};
  AddUserInfo(parameters, player);
  // The player's own tank is in the count. A count of 1 therefore marks a new battle with 0
  // others, and a count of 4 is reported as 3.
  parameters.Add({
      {"battle_sub_mode", mode},
      {"RankingPoints", player.score},
      {"PlayerLevel", player.level},
      {"NewBattle", start.playingPlayers == 1},
      {"NumTotal", start.playingPlayers - 1},
  });
  AddMatchInfoParams(parameters, match);
  parameters.Add({
      {"ServerRegion", start.serverRegion},
      {"PartyMembers", match.partyMembers},
      {"Challenge", match.tournament.value_or("none")},
      {"TankArmor", player.tank->armor},
      {"TankAttack", player.tank->attack},
      {"TankFireRate", player.tank->fireSpeed},
      {"TankSpeed", player.tank->movement},
  });
  AddDroensInfoParams(parameters, player);
  ThinkingLogEvent("battle_start", std::move(parameters));
  SendBattleStartLogEventToKochava(mode, player.battles);
}

void SendBattleFinishThinkingLogEvent(const Match& match, const BattleSides& sides,
                                      const std::optional<BattleRecord>& record, bool win) {
  const Player player = PlayerOrBlank();
  const Text mode = GameModeToString(match.mode);
  // This tests for equality, so the event depends on the count being exactly 7 when the battle is
  // reported; a count that has already passed 7 sends nothing.
  if (player.battles == kMilestoneBattle) SendBattleFinish7LogEventToKochava();

  Params parameters{{"BattleMode", mode}, {"battleWin", win}};
  AddMatchInfoParams(parameters, match);
  parameters.Add(PlayersInBattleInfo(sides));
  parameters.Add(PlayerBattleInfo(player, record));
  AddDroensInfoParams(parameters, player);
  ThinkingLogEvent("battle_finish", std::move(parameters));
  SendBattleFinishLogEventToKochava(mode, player.battles, win);
}

void SendFreeAllBattleFinishThinkingLogEvent(const Match& match, int totalPlayers,
                                             const std::optional<BattleRecord>& record,
                                             int rewardSoft, std::optional<Text> gainedChest) {
  Params parameters;
  AddMatchInfoParams(parameters, match);
  parameters.Add(PlayerBattleInfo(PlayerOrBlank(), record));
  // A challenge counts as won when there is both a tournament and a chest. A chest gained outside
  // a tournament is still named, but the win is false.
  parameters.Add({
      {"NumTotal", totalPlayers},
      {"RewardSoft", rewardSoft},
      {"WinChest", gainedChest.value_or("none")},
      {"Challenge", match.tournament.value_or("none")},
      {"ChallengeBattleWin", match.tournament && gainedChest},
  });
  ThinkingLogEvent("battle_FreeAllfinish", std::move(parameters));
}

// The key battle_time carries the player's number of battles here: a player with 12 battles sends
// 12.
void SendBattleStartLogEventToKochava(Text mode, int battles) {
  SendMilestone("battle_start", {{"battle_mode", mode}, {"battle_time", battles}});
}

void SendBattleFinish7LogEventToKochava() { SendMilestone("battle_finish_7"); }

void SendBattleFinishLogEventToKochava(Text mode, int battles, bool win) {
  SendMilestone("battle_finish", {{"battle_mode", mode}, {"battle_time", battles}, {"iswin", win}});
}

// Shares its event name with the detailed start, but neither looks up the player nor requires a
// tank.
void SendBattleStartThinkingLogEvent(const BattleLoadout& loadout) {
  ThinkingLogEvent("battle_start", ParamsOf(WriteJson(loadout)));
}

// The outcome extends the loadout's field list, so the loadout's fields are sent along with the
// result.
void SendBattleFinishThinkingLogEvent(const BattleOutcome& outcome) {
  ThinkingLogEvent("battle_finish", ParamsOf(WriteJson(outcome)));
}

}  // namespace Analytics
