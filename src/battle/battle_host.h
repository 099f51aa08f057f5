#pragma once

#include <optional>
#include <span>
#include <vector>

#include "battle/fwd.h"
#include "core/assets/asset_id.h"
#include "core/definitions/def.h"
#include "engine/base/ordered_map.h"
#include "engine/world/routine.h"
#include "metagame/records/events/integral_mission_type.h"
#include "metagame/records/fwd.h"

enum class NewMissionType;

// Everything that the battle asks of the application, and reports to it. The application replaces
// this service; the defaults fit a battle without menus and without a metagame server.
class BattleHost {
 public:
  using Entry = ChampionshipEntryData;
  using Ranking = std::span<const TankNetwork::PlayerScore>;

  struct MatchOutcome {
    bool victory = false;
    GameMode mode{};
    bool inTournament = false, inParty = false;
    int score = 0;
  };
  struct BattlePackProgress {
    int points = 0, pointsToOpen = 0;
    bool full = false;
  };

  virtual ~BattleHost() = default;

  static BattleHost& Current();

  // Leads into the battle. It ends once the map, HUD and base scenes are all loaded. This default
  // takes them to be loaded already.
  virtual Routine GoToBattle(Def<PlayData> play) { co_return; }
  // Loads one of a map's scenes. The application keeps its loading screen up meanwhile.
  virtual Routine LoadSceneAdditive(AssetSystem::SceneAssetId scene);
  // The battle cannot begin: tell the player, and go back to the garage.
  virtual void MatchStartFailed() {}
  // The commanders that the player has equipped, by tank.
  virtual OrderedMap<UniqueId, std::vector<UniqueId>> AllEquipCommanders() const { return {}; }
  // Whether the cards of a battle never run out.
  virtual bool OfflineItemLimit() const { return false; }
  // The player's cards from the clan's store, and that store; null without one.
  virtual std::span<const HandlerResponses::Clans::ClanUserCard> ClanCards() const;
  virtual const HandlerResponses::Clans::ClanStore* ClanStore() const { return nullptr; }

  // Stores how many special shells the player holds, so that the inventory can tell of new ones.
  virtual void RememberAmmoCount() {}

  // Missions.
  virtual void UpDateNewMissionProgress(NewMissionType type, int value) {}
  // Called for each special shell, which the main mission counts.
  virtual void SpecialAmmoFired() {}
  virtual void MatchEbded(const MatchOutcome& outcome) {}
  virtual void CheckClanMissionWar(const TankNetwork::BattleProfile& card, Ranking ranking,
                                   bool victory, const TankNetwork::GameRulesInfo& rules) {}
  virtual void AddNoviceRewardTotalBattles() {}

  // The points war.
  virtual void RefreshIntegralMission(HandlerResponses::IntegralMissionType type, int value) {}
  // Uses up one of the player's battles in the points war; false when the war is not on.
  virtual bool SpendIntegralWarBattle() { return false; }

  // Championships. The scores are by place, and empty where kills count.
  virtual std::vector<int> RankScores(const Entry& entry) const { return {}; }
  // The player's entries for a match of this mode; null where it counts for nothing.
  virtual std::shared_ptr<Entry> RegisterPlayerScore(const Def<ModeData>& mode) { return nullptr; }
  virtual std::shared_ptr<Entry> RegisterPlayerBountyWarScore(const Def<ModeData>& mode) {
    return nullptr;
  }
  virtual std::string ChampionshipTitle(const Entry& entry) const { return {}; }
  virtual void UpdatePlayerScore(int score) {}
  virtual bool IsDoubleBattle(const Entry& entry) const { return false; }
  virtual int DoubleCost(const Entry& entry) const { return 0; }
  virtual void UpdateBountyWarPlayerScore(int kills, int deaths) {}
  // The medals for a place, counted from 1.
  virtual int BountyWarMedals(const Entry& entry, int place) const { return 0; }
  // Called when the player has used one shell or card of the war's own stock.
  virtual void SpendBountyWarStock(Entry& entry, UniqueId itemId) {}

  // Step 1 of the tutorial's category `TutorialRewards`.
  virtual bool TutorialRewardsRecorded() const { return true; }

  // The end of a match.
  virtual bool TutorialChestRecorded() const { return true; }
  // Sends the result, and keeps it for the next connection if that fails.
  virtual void OfflineMatchEnd(std::shared_ptr<TankNetwork::MatchEndBattleHistoryInfo> result) {}
  // Passes the statistics to the tank advisor.
  virtual void InjectBattleStats() {}
  virtual void PiggyBankBattleDeposit() {}
  // None while no battle pack is loaded.
  virtual std::optional<BattlePackProgress> BattlePack() const { return std::nullopt; }
  virtual void SetBattlePackPointsDiff(int points) {}
  // The kills that the current kill task has counted, and the number that its first step requires.
  virtual std::optional<std::pair<int, int>> KillTaskProgress() const { return std::nullopt; }
  virtual void TryTriggerWarAid() {}
  // The region of battle servers that was chosen, for analytics.
  virtual std::string ServerRegion() const { return "default"; }
  // The offers that follow a match: of upgrades, and after a defeat of VIP.
  virtual void OffersAfterMatch(bool victory) {}
};
