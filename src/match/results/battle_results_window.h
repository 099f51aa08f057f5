#pragma once

#include <string_view>

#include "battle/fwd.h"
#include "engine/world/component.h"

struct EndGameReward;

// What the loot that was picked up is worth in the player's league.
struct LootAmounts {
  int soft = 0, softPremium = 0, hard = 0, gas = 0, score = 0;
};

// The rewards of a battle, in detail. It follows the result screen, and leads out of the battle.
class BattleResultsWindow final : public Component {
 public:
  void SetReward(const EndGameReward& reward, const LootAmounts& loot);
  void UpdateBattleScore3XStatus(float scoreMultiplier);
  void Init(const TankNetwork::BattleStats& stats);
  void SetVictorInfo(int allies, int enemies, bool isTeams);
  void SetTeamMatchInfo(int allies, int enemies, std::string_view modeTitle);
  void SetIntegralResultInfo(const TankNetwork::PlayerScore* score, std::string_view modeTitle);
  void SetCommanderPVEResultInfo(const TankNetwork::PlayerScore& score, std::string_view modeTitle,
                                 int rank, int randseed);
  void SetBountyWarRound(std::string_view titleAndRound);
  void SetDoubleBattle(bool isDouble);
  void RankGradeUp();
  void LevelGradeUp();
  void FinishRankUpWindow();
  void FinishChestWindow();
  void Show();
};
