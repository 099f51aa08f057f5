// The result of one player in a finished match, as the metagame server expects it.
#pragma once

#include <string>

#include "battle/fwd.h"
#include "core/definitions/def.h"

namespace TankNetwork {

struct MatchEndBattleHistoryInfo {
  virtual ~MatchEndBattleHistoryInfo() = default;

  // Calls `AddResults` on the derived type, so the same call serves both kinds of player.
  Json CreatePlayerJson() const;

  UniqueId UserId, UserPublicId, SkillId, StageId, CommanderId;
  int BattlefieldRank = 0, BattleHistoryScore = 0, Kills = 0, Deaths = 0, Team = 0, RandomSeed = 0;
  // Neither derived type sets this, so whoever fills in a `MatchEndBotInfo` must set it as well.
  bool IsBot = false;

 protected:
  // Adds nothing by default: an object of the base type yields just the shared figures.
  virtual void AddResults(Json& results) const {}
};

struct MatchEndUserInfo final : MatchEndBattleHistoryInfo {
  bool Victory = false, HasFirstKill = false, GainedChest = false;
  bool FFABattlePlayed = false, TeamBattlePlayed = false, ConquestBattlePlayed = false;
  bool SquadBattlePlayed = false, WinTournamentBattle = false;
  bool ClanWarSyncBattle = false, NotifyBattleEnd = false;
  // Some JSON keys differ from the names here: `KillsScore` becomes "score", `ShotsHit`
  // "shotsOnTarget" and, below, `SquadRank` "rank".
  int ShotsFired = 0, ShotsHit = 0, DistanceDriven = 0, KillsScore = 0;
  int SoftPacks = 0, HardPacks = 0, ScorePacks = 0, GasPacks = 0, DropsTotal = 0;
  int DamageInflicted = 0, HitsAtEnemyRear = 0, MaxComboMultiplier = 0;
  int CommonPowerupsUsed = 0, RarePowerupsUsed = 0, EpicPowerupsUsed = 0;
  int Tier = 0, SquadRank = 0, Integral = 0;
  // May be null, which means that the match belonged to no tournament.
  Def<TournamentData> Tournament;

 private:
  void AddResults(Json& results) const override;
};

struct MatchEndBotInfo final : MatchEndBattleHistoryInfo {
  UniqueId FlagId, RankId;
  std::string Nickname, ClanName;

 private:
  void AddResults(Json& results) const override;
};

}  // namespace TankNetwork
