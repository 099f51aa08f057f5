#pragma once

#include "data/interfaces.h"
#include "data/overridable.h"
#include "metagame/records/game_data/clan.h"

// The rules of clan wars.
class ClanWarData final : public DefinitionAsset, public IOverridable {
 public:
  using ChestReward = HandlerResponses::Metagame::ClanWarChestReward;

  int SyncBattleMinPlayersPerTeam() const { return _syncBattleMinPlayersPerTeam; }
  void SetSyncBattleMinPlayersPerTeam(int value) { _syncBattleMinPlayersPerTeam.Override(value); }
  int SyncBattleMaxBattles() const { return _syncBattleMaxBattles; }
  void SetSyncBattleMaxBattles(int value) { _syncBattleMaxBattles.Override(value); }
  int SyncBattleWinBonusPercentage() const { return _syncBattleWinBonusPercentage; }
  void SetSyncBattleWinBonusPercentage(int value) { _syncBattleWinBonusPercentage.Override(value); }
  int LeavePenalty() const { return _leavePenalty; }
  void SetLeavePenalty(int value) { _leavePenalty.Override(value); }
  const std::vector<ChestReward>& ChestRewards() const { return _chestRewards; }
  void SetChestRewards(std::optional<std::vector<ChestReward>> value) {
    _chestRewards.Override(std::move(value));
  }
  // Whether the two clans may have another synchronised battle after they have fought `fought` of
  // them. It must end before the war does.
  bool AllowsSyncBattle(int64_t fought, TimeSpan warLeft) const {
    return fought < SyncBattleMaxBattles() && warLeft > TimeSpan::FromMinutes(5);
  }
  // The highest tier that a clan reaches with this score in a war and these medals. Null below the
  // first one.
  const ChestReward* ReachedTier(int64_t score, int64_t medals) const;
  // A clan's part of all that both have scored, from 0 to 1. The first few points never give
  // everything to one side.
  static float ShareOf(int64_t own, int64_t other);

 private:
  Overridable<int> _syncBattleMinPlayersPerTeam, _syncBattleMaxBattles;
  Overridable<int> _syncBattleWinBonusPercentage, _leavePenalty;
  Overridable<std::vector<ChestReward>> _chestRewards;
  FIELDS(_syncBattleMinPlayersPerTeam, _syncBattleMaxBattles, _syncBattleWinBonusPercentage,
         _leavePenalty, _chestRewards)
};
