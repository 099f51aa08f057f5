// Each battle is reported twice: when the player's tank first stands in it, and with its result.
#pragma once

#include <vector>

#include "core/analytics/events/match.h"
#include "engine/fields/fields.h"

namespace Analytics {

struct BattleStart {
  int ping = 0;
  int playingPlayers = 0;  // The own tank included.
  std::string serverRegion = "default";
};

struct BattleSides {
  bool isTeams = false;
  int teamA = 0, teamB = 0;
};

// What the local player did in a battle. Cards and ammunition go by their asset names; those
// without a definition are left out.
struct BattleRecord {
  struct AmmoUse {
    std::string name;
    int shots = 0;
  };

  int score = 0, kills = 0, deaths = 0, frontHits = 0, backHits = 0, sideHits = 0;
  float distanceDriven = 0;
  // How many pick-ups of each kind.
  int collectedSoft = 0, collectedHard = 0, collectedGas = 0, collectedScore = 0;
  UniqueId decal, pattern;
  std::string skill = "none";
  std::vector<std::string> usedCards, deck;
  std::vector<AmmoUse> usedAmmo;
};

// Records nothing for a player without an equipped tank.
void SendBattleStartThinkingLogEvent(const Match& match, const BattleStart& start);
// There is no `record` without a local tank.
void SendBattleFinishThinkingLogEvent(const Match& match, const BattleSides& sides,
                                      const std::optional<BattleRecord>& record, bool win);
// Comes before the common finish event. `gainedChest` is the chest's asset name.
void SendFreeAllBattleFinishThinkingLogEvent(const Match& match, int totalPlayers,
                                             const std::optional<BattleRecord>& record,
                                             int rewardSoft, std::optional<Text> gainedChest);

// The attribution events that the start and the finish send along.
void SendBattleStartLogEventToKochava(Text mode, int battles);
void SendBattleFinish7LogEventToKochava();
void SendBattleFinishLogEventToKochava(Text mode, int battles, bool win);

// Start and finish from ready-made texts. The fields' names are the keys.
struct BattleLoadout {
  std::string battle_mode, battle_sub_mode, tank1, tank2, tank3, battle_item1, battle_item2,
      battle_item3, cannon_1, cannon_2, cannon_3, specific1, specific2;
  std::vector<std::string> tank_list, battle_item_list, cannon_list, specific_list;
  FIELDS(battle_mode, battle_sub_mode, tank1, tank2, tank3, tank_list, battle_item1, battle_item2,
         battle_item3, battle_item_list, cannon_1, cannon_2, cannon_3, cannon_list, specific1,
         specific2, specific_list)
};

struct BattleOutcome : BattleLoadout {
  std::string battle_result;
  int battle_rank = 0, battlefield_point = 0, kill = 0, die = 0, pairing_time = 0, battle_time = 0;
  FIELDS_AND(BattleLoadout, battle_result, battle_rank, battlefield_point, kill, die, pairing_time,
             battle_time)
};

void SendBattleStartThinkingLogEvent(const BattleLoadout& loadout);
void SendBattleFinishThinkingLogEvent(const BattleOutcome& outcome);

}  // namespace Analytics
