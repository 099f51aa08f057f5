// Ranked competitions in two rounds.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/competition/bounty_war.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

// Used twice by Championship, as round1 and round2, so code written for one round also works for
// the other.
struct ChampionshipRound {
  DateTime startDate, endDate, limitDate;
  int numberOfPlayers = 0, numberOfMatches = 0, numberOfQualified = 0;
  FIELDS(startDate, endDate, limitDate, numberOfPlayers, numberOfMatches, numberOfQualified)
};

// The goods set for a rank. ChampionshipClaimedRewards is the similar record of a claim, but with
// other shapes for ammo and cards.
struct ChampionshipRewards {
  int rank = 0, soft = 0, hard = 0, tankShredCurrency = 0, techTreePoints = 0, score = 0;
  // Keyed by plain text, unlike ammo, which is keyed by UniqueId.
  TextMap<int> cards;
  IdMap<int> ammo;
  std::vector<UniqueId> patterns, decals, chests, unlimitedEnergies;
  UniqueId medal;
  std::vector<TokenReward> tokens;
  float proportion = 0;
  FIELDS(rank, soft, hard, tankShredCurrency, techTreePoints, score, cards, ammo, patterns, decals,
         chests, unlimitedEnergies, medal, tokens, proportion)
};

struct ChampionshipLastRank {
  std::vector<UniqueId> rank;
  int costPool = 0;
  FIELDS(rank, costPool)
};

// Extra tokens for a rank; a TokenReward brings minToken and maxToken besides the amount.
struct RankBonus {
  int rank = 0;
  std::vector<TokenReward> tokens;
  FIELDS(rank, tokens)
};

// Mixes settings that are plain values, such as dates, costs and rewards, with parts that may be
// missing, such as battleInfo and historyRank, which must be tested before use.
struct Championship {
  std::string eventId;
  UniqueId id, modeId;
  DateTime displayDate, removalDate, maxClaimDate;
  TextMap<std::string> title, name;
  int tier = 0, entryCost = 0;
  // Empty means that no discount is given, which a value of 0 could not tell apart.
  std::optional<float> entryDiscount;
  std::string costType;
  int burnCost = 0, burnBaseMultiplier = 0;
  float burnCostMultiplier = 0;
  std::vector<ChampionshipRewards> rewards;
  std::vector<UniqueId> restrictedItems;
  ChampionshipRound round1, round2;
  int playerCount = 0;
  std::vector<int> rankScore;
  int signUpNumber = 0, costPool = 0;
  bool modeDouble = false;
  int doubleCost = 0;
  TextMap<ChampionshipExtend> extend;
  std::optional<ChampionshipExtendBattleInfo> battleInfo;
  // Has a costPool of its own, separate from the costPool of this championship.
  std::optional<ChampionshipLastRank> historyRank;
  std::vector<RankBonus> battle;
  FIELDS(eventId, id, modeId, displayDate, removalDate, maxClaimDate, title, name, tier, entryCost,
         entryDiscount, costType, burnCost, burnBaseMultiplier, burnCostMultiplier, rewards,
         restrictedItems, round1, round2, playerCount, rankScore, signUpNumber, costPool,
         modeDouble, doubleCost, extend, battleInfo, historyRank, battle)
};

struct ChampionshipClaimedRewards {
  int soft = 0, hard = 0, tankShredCurrency = 0, techTreePoints = 0, score = 0;
  std::vector<ItemAmount> ammo;
  // Same shape as Annex::powerUpCards, an ItemAmount under an id, whereas
  // ChampionshipRewards::cards maps a text to a bare count.
  IdMap<ItemAmount> powerUpCards;
  std::vector<UniqueId> patterns, decals, unlimitedEnergies;
  std::vector<TokenReward> tokens;
  FIELDS(soft, hard, tankShredCurrency, techTreePoints, score, ammo, powerUpCards, patterns, decals,
         unlimitedEnergies, tokens)
};

// Splits a claim in two: the contents of chests, and the goods paid directly.
struct ChampionshipClaimResult {
  using Rewards = ChampionshipClaimedRewards;
  using Item = ItemAmount;

  std::vector<ChestRewards> chestRewards;
  ChampionshipClaimedRewards playerRewards;
  FIELDS(chestRewards, playerRewards)
};

}  // namespace HandlerResponses
