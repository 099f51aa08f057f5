// The client's records of championships. A bounty war is a championship too: its mode's game mode
// is `BountyWarMatch`. A refresh replaces the records, so windows keep an id and ask the manager.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "data/gear/power_up_card_data.h"
#include "engine/base/ordered_map.h"
#include "engine/time/date_time.h"
#include "events/championship/championship_manager.h"
#include "metagame/records/competition/championship.h"
#include "platform/localization/localization_key.h"

class TankItem;
struct BountyWarExtendData;

// One round of a championship. All dates are in the server's time, and no `TimeSpan` is negative.
// The end of a period still belongs to it.
struct ChampionshipRoundData {
  bool Started() const;
  bool Finished() const;
  bool Active() const { return Started() && !Finished(); }
  // The round has finished, and has not been closed yet.
  bool WaitingResults() const { return Finished() && !Closed(); }
  // The results are final.
  bool Closed() const;
  TimeSpan TimeToStart() const;
  TimeSpan TimeToFinish() const;
  TimeSpan TimeToClose() const;

  DateTime startDate, endDate, limitDate;
  int numberOfPlayers = 0, numberOfMatches = 0, numberOfQualified = 0;
  ChampionshipRoundType type = ChampionshipRoundType::None;
};

// What one place wins. The server grants the same when the prize is claimed.
struct ChampionshipRewardData {
  bool IsEmpty() const;

  int rank = 0, soft = 0, hard = 0, tankShredCurrency = 0, techTreePoints = 0, score = 0;
  std::map<PowerUpCardData::Rarity, int> cards;
  OrderedMap<Def<AmmoData>, int> ammo;
  std::vector<Def<TankPatternData>> patterns;
  std::vector<Def<TankDecalData>> decals;
  std::vector<Def<ChestData>> chests;
  std::vector<Def<UnlimitedEnergyData>> unlimitedEnergies;
  UniqueId medal;
  float proportion = 0;  // Of a bounty war's pool, in percent.
  OrderedMap<Def<TokenData>, int> commanderFragments, commanderMedal;
};

class ChampionshipData {
 public:
  using RoundType = ChampionshipRoundType;

  std::string Name() const { return name.GetLocalized(); }
  std::string Title() const { return title.GetLocalized(); }
  bool IsBountyWar() const;
  // False while the mode is unknown.
  bool IsLastManStanding() const;

  bool Displayable() const;
  bool Closed() const;
  // Players can sign up while the first round runs.
  bool Signable() const { return round1.Active(); }
  TimeSpan TimeToFinishSignUp() const { return round1.TimeToFinish(); }
  bool Claimable() const;
  int TotalDays() const;
  int CurrentDay() const;

  // The cards among its restricted items, which nobody may take along.
  std::vector<Def<PowerUpCardData>> BannedCards() const;
  // The price with its discount, in the currency that `EntryCurrency` names.
  int EntryCost() const;
  float EntryDiscount() const { return entryDiscount.value_or(1); }
  Currency EntryCurrency() const { return costType == "hard" ? Currency::Hard : Currency::Soft; }
  // The price of the next retry after `burntMatches`, and that of a double battle.
  int GetBurnCost(int burntMatches) const;
  int DoubleCost() const;

  const ChampionshipRewardData& GetPrizes(int rank) const;
  const std::vector<ChampionshipRewardData>& Rewards() const { return rewards; }
  // The commander's fragment among its rewards, if there is one.
  Def<TokenData> RewardCommanderFragment() const;
  std::string RewardCommanderName() const;
  // The commanders' medals that this place of a bounty war's battle brings.
  int MedalsFor(int place) const;
  // The best place that wins this pattern or decal; -1 if none does.
  int GetPostionByCustomId(UniqueId customId) const;

  // The functions below handle the loadout of a bounty war (bounty_war_loadout.cpp). A slot
  // contains the `uniqueId` of an item in the stock. Slots for drones, patterns, decals and skills
  // belong to the tank with the same index. Slots for ammunition contain definition ids instead.
  // Every change is sent to the server.
  using BountyItemType = HandlerResponses::BountyItemType;

  // Sets the round whose store and loadout are used, and rebuilds the loadout.
  void InitRoundType(ChampionshipRoundType round);
  void SetBattleInfo(std::optional<HandlerResponses::ChampionshipExtendBattleInfo> info);
  // What the current round lends and sells; null without one.
  const BountyWarExtendData* Extend() const;
  const std::vector<std::shared_ptr<TankItem>>& ActivateTanks() const;
  std::vector<UniqueId> ActivateTankIds() const;

  const std::vector<UniqueId>& Slots(BountyItemType type) const;
  UniqueId InSlot(BountyItemType type, int slot) const;
  // The item with this id in the stock, or null. The pointer is valid until the next refresh.
  const HandlerResponses::BountyStockItem* InStock(UniqueId uniqueId) const;
  // Returns false if the slot is occupied and the item is already on another tank.
  bool Equip(BountyItemType type, int slot, UniqueId uniqueId);
  void Unequip(BountyItemType type, int slot);
  // Moves what the target slot holds to the current one.
  void Exchange(BountyItemType type, int currentSlot, int targetSlot);
  void EquipAmmo(UniqueId definition);
  // Gives every tank the round's first skill, unless one has been chosen.
  void InitNormalEquipTechs();
  // Whether the piece is on a tank.
  bool EquippedById(UniqueId uniqueId) const;
  // Drops what has expired, and tells whether there was anything.
  bool CheckBountyWarExpiringItems(bool unequip);

  UniqueId id;
  std::string eventId;
  LocalizationKey name, title;
  Def<ModeData> mode;
  int tier = 0;
  bool modeDouble = false;
  DateTime displayDate, removalDate, maxClaimDate;
  ChampionshipRoundData round1, round2;
  std::vector<UniqueId> restrictedItems;

  int entryCost = 0;
  std::optional<float> entryDiscount;
  std::string costType;
  int burnCost = 0, burnBaseMultiplier = 0;
  float burnCostMultiplier = 0;
  int playerCount = 0, signUpNumber = 0, costPool = 0;
  // The scores by place, for a championship in which kills do not count.
  std::vector<int> rankScore;

  // The brackets as the server lists them, and the same with definitions.
  std::vector<HandlerResponses::ChampionshipRewards> brackets;
  std::vector<ChampionshipRewardData> rewards;

  // The members below are only set for a bounty war.
  std::optional<HandlerResponses::ChampionshipExtendBattleInfo> battleInfo;
  std::optional<HandlerResponses::ChampionshipLastRank> historyRank;
  std::vector<HandlerResponses::RankBonus> battle;
  ChampionshipRoundType roundType = ChampionshipRoundType::Round1;
  std::shared_ptr<const BountyWarExtendData> round1Extend, round2Extend;

 private:
  void InitBattleInfos();
  bool CleanSlots(BountyItemType type);
  void FitSlot(BountyItemType type, int slot);
  void SendSlots(BountyItemType type);
  bool DropExpired(bool unequip);

  bool _hasSentTechs = false;
  mutable std::map<int, ChampionshipRewardData> _rewardCache;
};

// The stages of an entry, for every clock and caption.
enum class ChampionshipPhase {
  Out,       // The player has been eliminated in the first round.
  Through,   // The player has reached the second round and waits for it.
  Before,    // The player's round has not started.
  Running,   // The player can fight.
  Settling,  // The round is over, but its results are not final.
  Results,   // The second round's results are final.
};

// The player's group in one round of a championship.
class ChampionshipEntryData {
 public:
  // The values of each player's matches, by public id.
  using PerMatch = IdMap<std::vector<int>>;

  static constexpr int MaxBountyWarListCount = 200;

  ChampionshipPhase Phase() const;
  bool Displayable() const;
  bool HasRewardsToClaim() const;

  // A player's place, from 1; `ChampionshipManager::kUnranked` for somebody who is not in it.
  int GetPlayerPosition(UniqueId publicId) const;
  // `IsQualified` and `IsDisqualified` are false until the results of the first round are final.
  // The functions with "Show" use the current ranking instead.
  bool IsQualified(UniqueId publicId) const;
  bool IsDisqualified(UniqueId publicId) const;
  bool IsQualifiedShow(UniqueId publicId) const;
  bool IsDisqualifiedShow(UniqueId publicId) const;
  bool PlayerQualified() const;
  bool PlayerDisqualified() const;
  bool PlayerQualifiedShow() const;
  bool PlayerDisqualifiedShow() const;
  bool RankIsIsQualified() const;
  bool RankIsIsQualifiedShow(UniqueId) const { return RankIsIsQualified(); }
  // Whether this place is highlighted, because the player there qualifies or wins.
  bool HasHighlight(int rank) const;

  bool IsDoubleBattle() const;
  int DoubleCost() const;

  // Sorts the group. Later changes to the lists of matches don't change the ranking.
  void BuildRanking();

  // A player's matches; null for somebody who is not in the list.
  const std::vector<int>* GetPlayerMatches(UniqueId id) const { return playerMatches.Find(id); }
  const std::vector<int>* GetPlayerMatchesKills(UniqueId id) const {
    return playerMatchesKills.Find(id);
  }
  const std::vector<int>* GetPlayerMatchesDeaths(UniqueId id) const {
    return playerMatchesDeaths.Find(id);
  }
  const std::vector<bool>* GetPlayerMatchesDoubles(UniqueId id) const {
    return playerMatchesDoubles.Find(id);
  }
  const std::vector<int>* GetBurntMatches(UniqueId id) const { return burntMatches.Find(id); }
  // The index of the match that the player's next retry replaces; -1 while matches are left.
  int WorstMatch(UniqueId publicId) const;

  UniqueId Id;
  std::shared_ptr<ChampionshipData> championship;
  ChampionshipRoundData round;
  PerMatch playerMatches, playerMatchesKills, playerMatchesDeaths;
  IdMap<std::vector<bool>> playerMatchesDoubles;
  PerMatch burntMatches, burntMatchesKills, burntMatchesDeaths;
  bool qualified = false, claimedRewards = false;
  int playerCount = 0, rank = 0, ownRank = 0;
  // The public records of the group, if the server has sent them.
  std::shared_ptr<const std::vector<HandlerResponses::UserProfile>> playersInfo;
  std::vector<std::pair<UniqueId, int>> ranking;
};
