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
#include "engine/base/ordered_map.h"
#include "engine/time/date_time.h"
#include "metagame/records/competition/rankings.h"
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

  // The player has at most one entry of each kind. Functions that come in pairs call a shared
  // function with the kind.
  enum class Kind { Championship, BountyWar };

  // Whether each can be opened. Every entry to it stays hidden while this is false.
  static bool IsAvailable() { return true; }
  static bool IsBountyWarAvailable() { return true; }

  Event<> ChampionshipsRefreshed, ChampionshipEntryRefreshed, ChampionshipRankingRefreshed;
  Event<> BountyWarChampionshipHistoryRankRefreshed;
  // With the championship's id.
  Event<UniqueId> PlayerSignedUpInChampionship, FailedToClaimChampionshipRewards;
  Event<UniqueId, const HandlerResponses::ChampionshipClaimResult&> ChampionshipRewardsClaimed;
  // With the new prize pool of the bounty war.
  Event<int> ChampionshipInfoRefreshed;
  // With the suit's id.
  Event<UniqueId> BuySuitSuccess, BuySuitFailed;
  Event<> SetIsDoubleSuccess, SetIsDoubleSuccessFailed;
  Event<HandlerResponses::BountyItemType> EquipSuitSuccess;

  // The pool that the rolling counters have shown last.
  int BountWarRewardHard = 0;

  // The active championships. A single one is null when there is none.
  const std::vector<ChampionshipPtr>& Championships() const { return _championships; }
  // False until the server has told them.
  bool KnowsChampionships() const { return _knowsChampionships; }
  // Whether another championship may have begun since they were asked for.
  bool IsListOutdated() const;
  std::vector<ChampionshipPtr> NormalChampionships() const;
  ChampionshipPtr Base(Kind kind) const;
  ChampionshipPtr BaseChampionship() const { return Base(Kind::Championship); }
  ChampionshipPtr BountyWarChampionship() const { return Base(Kind::BountyWar); }
  ChampionshipPtr GetById(UniqueId id) const;
  bool IsBountyWar(UniqueId championshipId) const;
  bool HasActive(Kind kind) const;
  bool HasActiveChampionship() const { return HasActive(Kind::Championship); }
  bool HasActiveBountyWarChampionship() const { return HasActive(Kind::BountyWar); }
  // Whether the player can play in this normal championship, or in this bounty war. A part of the
  // event's id is enough.
  bool ChampionshipRunningByEventId(std::string_view eventId) const;
  bool ChampionshipRunningById(UniqueId id) const;

  // The player's standing. Entries and championships are null until the player has signed up.
  EntryPtr Entry(Kind kind) const;
  EntryPtr ChampionshipEntry() const { return Entry(Kind::Championship); }
  EntryPtr BountyWarChampionshipEntry() const { return Entry(Kind::BountyWar); }
  // The entry, or null while the player does not count as signed up.
  EntryPtr SignedEntry(Kind kind) const;
  bool IsPlayerSigned() const { return SignedEntry(Kind::Championship) != nullptr; }
  bool IsBountyWarPlayerSigned() const { return SignedEntry(Kind::BountyWar) != nullptr; }
  ChampionshipPtr PlayerChampionship(Kind kind) const;
  ChampionshipPtr PlayerChampionship() const { return PlayerChampionship(Kind::Championship); }
  ChampionshipPtr PlayerBountyWarChampionship() const {
    return PlayerChampionship(Kind::BountyWar);
  }
  ChampionshipRoundType PlayerRound(Kind kind) const;
  ChampionshipRoundType PlayerRound() const { return PlayerRound(Kind::Championship); }
  ChampionshipRoundType BountyWarPlayerRound() const { return PlayerRound(Kind::BountyWar); }
  bool HasPrizesToClaim(Kind kind) const;
  bool PlayerHasPrizesToClaim() const { return HasPrizesToClaim(Kind::Championship); }
  bool BountyWarPlayerHasPrizesToClaim() const { return HasPrizesToClaim(Kind::BountyWar); }
  bool BountyWarResultDisplay() const;
  // The server also lists the next bounty war while the player can look at the last one's result.
  // Null while he cannot sign up for one.
  ChampionshipPtr NextBountyWar() const;
  // Turns from the last war to the next one, until the client starts anew.
  void GoToNextBountyWar();

  // The rankings. Positions count from 1, and a player who is in none has `kUnranked`.
  Ranking RankingOf(Kind kind) const;
  Ranking ChampionshipRanking() const { return RankingOf(Kind::Championship); }
  Ranking BountyWarChampionshipRanking() const { return RankingOf(Kind::BountyWar); }
  int PlayerRankingPosition(Kind kind) const;
  int PlayerRankingPosition() const { return PlayerRankingPosition(Kind::Championship); }
  int BountyWarPlayerRankingPosition() const { return PlayerRankingPosition(Kind::BountyWar); }
  int BountyWarLocalPlayerRanking() const;
  int CurrentNumberOfQualified(Kind kind) const;
  int CurrentNumberOfQualified() const { return CurrentNumberOfQualified(Kind::Championship); }
  int BountyWarCurrentNumberOfQualified() const {
    return CurrentNumberOfQualified(Kind::BountyWar);
  }
  bool IsRankingCached(Kind kind) const { return !Cards(kind).empty(); }
  bool IsRankingDataCached() const { return IsRankingCached(Kind::Championship); }
  bool IsBountyWarRankingDataCached() const { return IsRankingCached(Kind::BountyWar); }
  // A ranked player's public card, or null. A refresh replaces the cards.
  const HandlerResponses::PlayerInfoInRank* RankingInfo(Kind kind, UniqueId publicId) const;
  const HandlerResponses::PlayerInfoInRank* GetPlayerRankingInfo(UniqueId publicId) const {
    return RankingInfo(Kind::Championship, publicId);
  }
  const HandlerResponses::PlayerInfoInRank* GetBountyWarPlayerRankingInfo(UniqueId publicId) const {
    return RankingInfo(Kind::BountyWar, publicId);
  }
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
  // The same values for any player in the group; empty if the local player is not signed up.
  std::vector<int> GetPlayerScoresById(UniqueId publicId) const;
  std::vector<int> GetPlayerBountyWarScoresById(UniqueId publicId) const;
  std::vector<int> GetPlayerBurntScoresById(UniqueId publicId) const;
  std::vector<int> GetBountyWarPlayerBurntScoresById(UniqueId publicId) const;
  std::vector<int> GetPlayerBountyWarDeathsById(UniqueId publicId) const;
  std::vector<bool> GetPlayerBountyWarDoublesById(UniqueId publicId) const;
  bool MatchesCompleted(Kind kind) const;
  bool PlayerMatchesCompleted() const { return MatchesCompleted(Kind::Championship); }
  bool BountyWarPlayerMatchesCompleted() const { return MatchesCompleted(Kind::BountyWar); }
  int MatchesBurnt(Kind kind) const;
  int PlayerMatchesBurnt() const { return MatchesBurnt(Kind::Championship); }
  int BountyWarPlayerMatchesBurnt() const { return MatchesBurnt(Kind::BountyWar); }
  int RetryCost(Kind kind) const;
  int RetryCost() const { return RetryCost(Kind::Championship); }
  int BountyWarRetryCost() const { return RetryCost(Kind::BountyWar); }
  // Call one of these when a match begins. It returns the entry for which the match counts, or
  // null. The match takes the next free slot of the player's scores. If all slots are used, the
  // player pays for a retry of his worst match.
  EntryPtr RegisterPlayerScore(const Def<ModeData>& mode);
  EntryPtr RegisterPlayerBountyWarScore(const Def<ModeData>& mode);
  void UpdatePlayerScore(int score);
  void UpdateBountyWarPlayerScore(int score, int deaths);

  // Each of these requests is ignored while the same one is running. After a failure everything
  // stays as it was.
  void RefreshChampionships();
  void RefreshChampionshipEntry();
  void RefreshRanking();
  // Takes the entry fee, and returns it if the server refuses. `callback` is called in any case.
  void SignUpPlayerInChampionship(ChampionshipPtr championship,
                                  std::function<void()> callback = {});
  void JoinChampionship();
  void LeaveChampionship();
  void ClaimChampionshipRewards(ChampionshipPtr championship);
  // False when a purchase is still running.
  bool BountyWarBuySuit(UniqueId championshipId, UniqueId suitId);
  // Empty while none is being bought.
  UniqueId SuitInPurchase() const;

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
  using CardMap = std::map<UniqueId, HandlerResponses::PlayerInfoInRank>;
  using EntryRecords = std::vector<HandlerResponses::ChampionshipEntry>;

  void OnCreated() override;
  const CardMap& Cards(Kind kind) const {
    return kind == Kind::Championship ? _playerRankingData : _bountyWarPlayerRankingData;
  }

  // championship_refresh.cpp
  Routine RefreshChampionshipsTask();
  Routine RefreshChampionshipEntryTask();
  Routine RefreshRankingTask();
  Routine RefreshHistoryRankingTask();
  Routine FetchCards(std::vector<UniqueId> ids, CardMap& cards, Event<>& refreshed);
  void TakeEntries(const EntryRecords& records);
  void DropPastWar(const EntryRecords& records);

  // championship_requests.cpp
  Routine SignUpPlayerTask(ChampionshipPtr championship, std::function<void()> callback);
  Routine ClaimChampionshipRewardsTask(UniqueId championshipId);

  // bounty_war_requests.cpp
  void TakeLoadout(UniqueId championshipId,
                   const std::shared_ptr<HandlerResponses::ChampionshipExtendBattleInfo>& answer);
  Routine BountyWarBuySuitTask(UniqueId championshipId, UniqueId suitId);
  Routine EquipSuitTask(HandlerResponses::BountyItemType kind, UniqueId championshipId,
                        std::vector<UniqueId> itemIds);
  Routine SetIsDoubleTask(UniqueId championshipId, bool active);

  // championship_matches.cpp
  EntryPtr RegisterMatch(Kind kind, const Def<ModeData>& mode);

  std::vector<ChampionshipPtr> _championships;
  bool _knowsChampionships = false;
  DateTime _listedAt;   // When they were asked for; unset until the server has told them.
  UniqueId _pastEntry;  // The player has turned from this war to the next one.
  OrderedMap<UniqueId, EntryPtr> _currentEntrys;  // By championship.
  // The cards of the rankings, by public id.
  CardMap _playerRankingData, _bountyWarPlayerRankingData, _bountyWarHistoryRankingData;
  bool _hasFetchedRanking = false;
  int _scoreToUpdateIndex = 0;  // The slot that the running match fills; -1 for none.
  // The bounty war's loadout: the requests that are under way, and the last answer.
  int _loadoutRequests = 0;
  std::shared_ptr<HandlerResponses::ChampionshipExtendBattleInfo> _loadoutAnswer;
  UniqueId _boughtSuit;
  RoutineHandle _buySuitTask;
  RoutineHandle _refreshTask, _refreshEntryTask, _signUpTask, _rankingTask, _claimTask;
  TaskPtr<bool> _joinTask, _leaveTask;
};

namespace App {

inline ::ChampionshipManager& ChampionshipManager() { return Get<::ChampionshipManager>(); }
void RefreshChampionship();
inline void RefreshChampionshipTemp() { RefreshChampionship(); }

}  // namespace App
