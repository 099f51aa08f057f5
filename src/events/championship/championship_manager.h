#pragma once

#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "app/managers.h"
#include "core/tasks/task.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"

class ChampionshipData;
class ChampionshipEntryData;
namespace HandlerResponses {
enum class BountyItemType;
}

enum class ChampionshipRoundType { Round1, Round2, None };

namespace ChampionshipInfo {

// The live figures of a championship, as the server pushes them.
struct MessageInfo {
  UniqueId championshipId;
  int costPool = 0;
  std::optional<int> signUpNumber;
};

}  // namespace ChampionshipInfo

// The championships and the bounty war. Most members come in pairs: one for the normal
// championship, and one for the bounty war.
class ChampionshipManager final : public Component {
 public:
  using ChampionshipPtr = std::shared_ptr<ChampionshipData>;
  using EntryPtr = std::shared_ptr<ChampionshipEntryData>;
  // The public ids and totals of the players, the best first.
  using Ranking = std::vector<std::pair<UniqueId, int>>;

  static constexpr std::string_view FFAEventId = "championship_ffa";
  static constexpr std::string_view BattleRoyaleEventId = "championship_battle_royale";
  // The position of a player who is not in the ranking.
  static constexpr int kUnranked = std::numeric_limits<int>::max();

  // Whether the championships can be opened. Every entry to them stays hidden while this is false.
  static bool IsAvailable();

  Event<> ChampionshipsRefreshed, ChampionshipEntryRefreshed, ChampionshipRankingRefreshed;
  Event<> BountyWarChampionshipHistoryRankRefreshed;
  // With the championship's id.
  Event<UniqueId> PlayerSignedUpInChampionship, FailedToClaimChampionshipRewards;
  Event<UniqueId, const HandlerResponses::ChampionshipClaimResult&> ChampionshipRewardsClaimed;
  // With the new prize pool.
  Event<int> ChampionshipInfoRefreshed;
  // With the suit's id.
  Event<UniqueId> BuySuitSuccess, BuySuitFailed;
  Event<> SetIsDoubleSuccess, SetIsDoubleSuccessFailed;
  Event<HandlerResponses::BountyItemType> EquipSuitSuccess;

  // The active championships. A single one is null when there is none.
  const std::vector<ChampionshipPtr>& Championships() const { return _championships; }
  std::vector<ChampionshipPtr> NormalChampionships() const;
  ChampionshipPtr BaseChampionship() const;
  ChampionshipPtr BountyWarChampionship() const;
  ChampionshipPtr GetById(UniqueId id) const;
  bool HasActiveChampionship() const;
  bool HasActiveBountyWarChampionship() const;
  // Whether the player can play in this normal championship, or in this bounty war.
  bool ChampionshipRunningByEventId(std::string_view eventId) const;
  bool ChampionshipRunningById(UniqueId id) const;

  // The player's standing. Entries and championships are null until the player has signed up.
  EntryPtr ChampionshipEntry() const;
  EntryPtr BountyWarChampionshipEntry() const;
  bool IsPlayerSigned() const;
  bool IsBountyWarPlayerSigned() const;
  ChampionshipPtr PlayerChampionship() const;
  ChampionshipPtr PlayerBountyWarChampionship() const;
  ChampionshipRoundType PlayerRound() const;
  ChampionshipRoundType BountyWarPlayerRound() const;
  bool PlayerHasPrizesToClaim() const;
  bool BountyWarPlayerHasPrizesToClaim() const;
  bool BountyWarResultDisplay() const;

  // The rankings. Positions count from 1.
  Ranking ChampionshipRanking() const;
  Ranking BountyWarChampionshipRanking() const;
  int PlayerRankingPosition() const;
  int BountyWarPlayerRankingPosition() const;
  int BountyWarLocalPlayerRanking() const;
  int CurrentNumberOfQualified() const;
  int BountyWarCurrentNumberOfQualified() const;
  bool IsRankingDataCached() const;
  bool IsBountyWarRankingDataCached() const;
  // A ranked player's public card, or null.
  const HandlerResponses::PlayerInfoInRank* GetPlayerRankingInfo(UniqueId publicId) const;
  const HandlerResponses::PlayerInfoInRank* GetBountyWarPlayerRankingInfo(UniqueId publicId) const;
  const HandlerResponses::PlayerInfoInRank* GetBountyWarHistoryRankingInfo(UniqueId publicId) const;
  // All cards of the normal championship by public id; null until its ranking has been fetched.
  const std::map<UniqueId, HandlerResponses::PlayerInfoInRank>* RankingData() const;

  // The player's matches of this round. A burnt score is one that was given up for a retry.
  std::vector<int> PlayerScores() const;
  std::vector<int> BountyWarPlayerScores() const;
  std::vector<int> PlayerBurntScores() const;
  std::vector<int> BountyWarPlayerBurntScores() const;
  std::vector<int> BountyWarPlayerDeaths() const;
  std::vector<bool> BountyWarPlayerDoubles() const;
  int PlayerScore() const;
  int PlayerBurntScore() const;
  // The scores of any player in the same group.
  std::vector<int> GetPlayerScoresById(UniqueId publicId) const;
  std::vector<int> GetPlayerBountyWarScoresById(UniqueId publicId) const;
  std::vector<int> GetPlayerBurntScoresById(UniqueId publicId) const;
  std::vector<int> GetBountyWarPlayerBurntScoresById(UniqueId publicId) const;
  bool PlayerMatchesCompleted() const;
  bool BountyWarPlayerMatchesCompleted() const;
  int PlayerMatchesBurnt() const;
  int BountyWarPlayerMatchesBurnt() const;
  int RetryCost() const;
  int BountyWarRetryCost() const;
  // Each gives the entry that a match of this mode counts for, or null.
  EntryPtr RegisterPlayerScore(const Def<ModeData>& mode);
  EntryPtr RegisterPlayerBountyWarScore(const Def<ModeData>& mode);
  void UpdatePlayerScore(int score);
  void UpdateBountyWarPlayerScore(int score, int deaths);

  // Each of these requests is ignored while the same one is running.
  void RefreshChampionships();
  void RefreshChampionshipEntry();
  void RefreshRanking();
  void SignUpPlayerInChampionship(ChampionshipPtr championship,
                                  std::function<void()> callback = {});
  void JoinChampionship();
  void LeaveChampionship();
  void ClaimChampionshipRewards(ChampionshipPtr championship);
  // False when a purchase is still running.
  bool BountyWarBuySuit(UniqueId championshipId, UniqueId suitId);

  void BountyWarEquipSuit(HandlerResponses::BountyItemType kind, UniqueId championshipId,
                          const std::vector<UniqueId>& itemIds);
  void BountyWarSetIsDouble(UniqueId championshipId, bool active);
  void UpdateChampionshipById(const ChampionshipInfo::MessageInfo& info);
  TaskPtr<std::shared_ptr<HandlerResponses::ChampionshipExtendBattleInfo>> UpdateEquipTechIds(
      UniqueId championshipId, const std::vector<UniqueId>& techIds);

  // These map the server's records. An entry is null when its championship is not held.
  ChampionshipPtr ParseChampionship(const HandlerResponses::Championship& record) const;
  EntryPtr ParseChampionshipEntry(const HandlerResponses::ChampionshipEntry& record) const;

  // For testers: each has the server start a championship with these durations.
  void ActivateQAChampionshipBattleRoyale(int roundDuration, int intervalDuration);
  void ActivateQAChampionshipFreeForAll(int roundDuration, int intervalDuration);
  void ActivateQAChampionshipBountyWar(int roundDuration, int intervalDuration);

 private:
  std::vector<ChampionshipPtr> _championships;
};

namespace App {

inline ::ChampionshipManager& ChampionshipManager() { return Get<::ChampionshipManager>(); }
void RefreshChampionship();
inline void RefreshChampionshipTemp() { RefreshChampionship(); }

}  // namespace App
