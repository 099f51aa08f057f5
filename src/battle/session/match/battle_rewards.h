#pragma once

#include "battle/end_game_reward.h"
#include "battle/session/match/match_standing.h"
#include "profile/fwd.h"

// Credits the player with what a match has brought. The server books the same by itself, so the
// roundings here are its roundings.
class BattleRewards {
 public:
  struct Granted {
    int reward = 0;             // The league's soft currency.
    float scoreMultiplier = 0;  // 0 if the number of tanks doesn't matter.
  };

  BattleRewards(TankNetworkManager& session, User::LocalProfile& player,
                const MatchStanding& standing, TankNetwork::BattleProfile& card);

  // Call it once for each match. It may raise the score in the player's battle profile.
  // `teamMatchRank` is his place among the winners of a team match, counted from 0, or -1.
  Granted ApplyBattleRewardLocal(std::optional<ChestPrize> prize, int teamMatchRank);

  int GetLeagueBaseSoftReward(bool victory) const;
  int GetLeagueBaseTechPointsReward(bool victory) const;
  std::optional<TokenItemReward> TeamMatchRewardsHandle(int pos) const;

 private:
  using Settlement = HandlerResponses::Metagame::SettlementRewardMultiplier;

  std::optional<Settlement> FindSettlement() const;
  void MultiplyScore(float multiplier);
  void ReportCompetitions(bool prizeWon) const;
  void ReportPointsWar() const;
  EndGameReward Amounts() const;
  int GrantCurrencies(const EndGameReward& amounts);
  void AddTechPointsForTanks(int techPoints);
  void GrantTokens(const std::optional<TokenItemReward>& teamReward);
  void GrantLoot(const EndGameReward& amounts);
  void ReturnEntryOfDraw();
  void CountBattle();
  void SetLoserChanges() const;
  void ReportProgress() const;

  TankNetworkManager& _session;
  User::LocalProfile& _player;
  const MatchStanding& _standing;
  TankNetwork::BattleProfile& _card;
  TankNetwork::BattleStats& _stats;
  BattleHost& _host;
  const bool _victory;
};
