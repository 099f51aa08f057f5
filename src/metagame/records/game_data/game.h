// The sections "game" and "initialUser".
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/common/item_amount.h"
#include "metagame/records/competition/tournament.h"
#include "metagame/records/game_data/progress.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

namespace Metagame {

// The underscores belong to the data: FIELDS takes the names of the members, so renaming one here
// changes the key that is looked up.
struct SkipDeliveryCost {
  int time_sec = 0;
  float cost_seconds = 0;
  FIELDS(time_sec, cost_seconds)
};

struct MetagameChampionshipMedal {
  std::string name;
  int tier = 0;
  bool resetByLeague = false;
  FIELDS(name, tier, resetByLeague)
};

struct MaxEnergy {
  int normalPlayer = 0, payingPlayer = 0;
  FIELDS(normalPlayer, payingPlayer)
};

struct FirstIapBonus {
  UniqueId pattern;
  int hardCurrency = 0, softCurrency = 0;
  FIELDS(pattern, hardCurrency, softCurrency)
};

// Nothing here checks that the minimum is not above the maximum; both are 0 until read.
struct OffersBattles {
  int minBattles = 0, maxBattles = 0;
  FIELDS(minBattles, maxBattles)
};

// The reader notes either battle range as lacking when it is absent, but not firstOfferBattles,
// which then just stays 0.
struct Offers {
  using Battles = OffersBattles;

  int firstOfferBattles = 0;
  OffersBattles battlesForSecondAndThird, battlesForOthers;
  FIELDS(firstOfferBattles, battlesForSecondAndThird, battlesForOthers)
};

struct AdReward {
  int hardCurrency = 0, softCurrency = 0, energy = 0;
  FIELDS(hardCurrency, softCurrency, energy)
};

struct Ad {
  using adsReward = AdReward;

  int cycleDurationHours = 0, cycleLimit = 0;
  // Absent when the ad gives no fixed reward. It is independent of randomAmmos, so an ad may have
  // either, both or neither.
  std::optional<AdReward> rewards;
  std::vector<ItemAmount> randomAmmos;
  FIELDS(cycleDurationHours, cycleLimit, rewards, randomAmmos)
};

struct BuildSolt {
  int soltIndex = 0, minute = 0;
  UniqueId rank;
  int battleTotal = 0, unlockHardCurrency = 0;
  Email::Annex reward;
  FIELDS(soltIndex, minute, rank, battleTotal, unlockHardCurrency, reward)
};

// The alias needs its qualified right-hand side, which names the record of the namespace and not
// the alias itself. It stands before equipTanks so that the name means the same throughout the
// class.
struct BuildFactory {
  using BuildSolt = Metagame::BuildSolt;

  std::vector<BuildSolt> equipTanks;
  FIELDS(equipTanks)
};

}  // namespace Metagame

// Lies outside Metagame, which is closed and opened again around it. It has to come before
// GameInfo, which finds it through the enclosing namespace.
struct Medal {
  bool resetByLeague = false;
  FIELDS(resetByLeague)
};

namespace Metagame {

// The plain members can't tell "not given" from 0 or empty. For some of them, such as maxEnergy,
// offers and medals, the reader's table of required members makes up for this by noting their
// absence in Document::lacking. The rest are either optional or fall back to their defaults
// without notice.
struct GameInfo {
  int minVersion = 0, energyRechargeTimeSec = 0, vipFreeAccelerateTimeSec = 0;
  int instantRespawnCost = 0;
  float globalTechPointsRewardMultiplier = 0, techPointConversionCostInGems = 0;
  std::vector<SkipDeliveryCost> skipDeliveryCostTable;
  // A different record from that of `medals` below, which holds nothing but the reset flag; this
  // one also has a name and a tier.
  IdMap<MetagameChampionshipMedal> championshipMedals;
  std::vector<TournamentReward> tournamentRewards;
  std::vector<TeamReward> teamRewards;
  IdMap<Tournament> tournaments;
  IdMap<Medal> medals;
  std::optional<Email::Annex> renewSubscriptionBonus;
  MaxEnergy maxEnergy;
  FirstIapBonus firstIapBonus;
  VipInfo vipInfo;
  bool isSubscriptionWindow = false;
  Offers offers;
  IdMap<Ad> ads;
  // A level is named by its id, not its number, so it has to be looked up before levels can be
  // compared. An absent value is distinct from an empty id.
  std::optional<UniqueId> powerUpUnlockLevel, customUnlockLevel;
  // Maps an id straight to the id of a level, with no record in between.
  IdMap<UniqueId> ammosUnlockLevel;
  std::optional<UniqueId> championshipUnlockLevel, droneUnlockLevel, trailUnlockLevel;
  // The capital letter is part of the key in the data, and the table of required members in
  // document.cpp spells it the same way. Rename it there too, or the member is reported as
  // lacking.
  IdMap<std::vector<LeagueStepReward>> LeagueStepRewards;
  int freeItemCountPerDay = 0, adsFreeItemCountPerDay = 0;
  std::optional<BuildFactory> buildFactory;
  // Document has two members of the same names but of other types, PraiseReview and
  // FackbookReward. These two are annexes, so the pairs are not interchangeable.
  std::optional<Email::Annex> praiseReview, concernFbReward;
  // Has three states: absent, present but empty, and filled. Test the optional first and the size
  // before indexing.
  std::optional<std::vector<int>> tankTierFreeSpeed;
  int smallRankOffersLevel = 0, quellarnRewardHard = 0;
  std::optional<std::vector<TankFreeSpeedElement>> tankFreeSpeed;
  FIELDS(minVersion, energyRechargeTimeSec, vipFreeAccelerateTimeSec, instantRespawnCost,
         globalTechPointsRewardMultiplier, techPointConversionCostInGems, skipDeliveryCostTable,
         championshipMedals, tournamentRewards, teamRewards, tournaments, medals,
         renewSubscriptionBonus, maxEnergy, firstIapBonus, vipInfo, isSubscriptionWindow, offers,
         ads, powerUpUnlockLevel, customUnlockLevel, ammosUnlockLevel, championshipUnlockLevel,
         droneUnlockLevel, trailUnlockLevel, LeagueStepRewards, freeItemCountPerDay,
         adsFreeItemCountPerDay, buildFactory, praiseReview, concernFbReward, tankTierFreeSpeed,
         smallRankOffersLevel, quellarnRewardHard, tankFreeSpeed)
};

struct PowerUp {
  UniqueId id;
  int num = 0;
  FIELDS(id, num)
};

struct GiftPacks {
  std::vector<PowerUp> powerUps;
  FIELDS(powerUps)
};

// Within this section the reader requires chestsRewards, and in it powerUpCards. Other members
// that are absent keep their defaults without being noted, so an energy of 0 may mean that none
// was given.
struct InitialUser {
  Email::Annex tutorialRewards;
  int energy = 0, nChestSlots = 0, nBattleDeck = 0, tutorialChestSoftAmount = 0;
  int techTreePoints = 0;
  // Ids without amounts, whereas giftPacks.powerUps pairs each id with a number.
  std::vector<UniqueId> powerUps;
  Email::Annex chestsRewards;
  GiftPacks giftPacks;
  FIELDS(tutorialRewards, energy, nChestSlots, nBattleDeck, tutorialChestSoftAmount, techTreePoints,
         powerUps, chestsRewards, giftPacks)
};

}  // namespace Metagame

}  // namespace HandlerResponses
