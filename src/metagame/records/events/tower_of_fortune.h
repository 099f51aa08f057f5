/*
 * Describes a tower game in which the player climbs floors, draws cards and gathers rewards.
 * TowerOfFortuneMetadata holds the terms, TowerOfFortune the state of one climb, and
 * TowerOfFortunePlayResponse joins a climb with the cards drawn. The records are plain data; their
 * methods add text for reading and the check whether the feature is on.
 */
#pragma once

#include "metagame/records/common/assets.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

struct TowerOfFortuneCustom {
  UniqueId id;
  int quantity = 0;
  float durationHours = 0;
  FIELDS(id, quantity, durationHours)
};

// The entries for patterns and decals carry a duration as well as a quantity, while the three maps
// hold a single number for an id.
struct TowerOfFortuneRewards {
  int hardCurrency = 0, softCurrency = 0, techTreePoints = 0;
  std::vector<TowerOfFortuneCustom> pattern, decal;
  IdMap<int> unlimitedEnergy, powerUp, ammo;

  std::string ToString() const;

  FIELDS(hardCurrency, softCurrency, techTreePoints, pattern, decal, unlimitedEnergy, powerUp, ammo)
};

// The player's climb.
struct TowerOfFortune {
  UniqueId id;
  std::string state;
  bool gaveUp = false;
  int floor = 0, continuesUsed = 0, entryCost = 0, continueCost = 0;
  TowerOfFortuneRewards rewards;

  std::string ToString() const;

  FIELDS(id, state, gaveUp, floor, continuesUsed, entryCost, continueCost, rewards)
};

// The optional fields keep a value that was not given apart from 0, so test them before use.
struct TowerOfFortuneCardSerialized {
  std::string type;
  std::optional<UniqueId> id;
  std::optional<int> quantity;
  std::optional<float> durationHours;

  std::string ToString() const;

  FIELDS(type, id, quantity, durationHours)
};

struct TowerOfFortunePlayResponse {
  TowerOfFortune towerOfFortune;
  std::vector<TowerOfFortuneCardSerialized> drawnCards;
  int chosenCardIndex = 0;

  std::string ToString() const;

  FIELDS(towerOfFortune, drawnCards, chosenCardIndex)
};

struct TowerOfFortuneMetadata {
  // The raw switch alone does not settle whether the tower is open; callers should ask
  // FeatureEnabled().
  bool featureEnabled = false, isThereSomeTofActive = false;
  int entryCost = 0, useTimes = 0, maxTimes = 0;
  bool isVipTimes = false;
  int freeContinueTimes = 0;
  bool canWatchAdForContinue = false;
  int numOfFloors = 0, luckyFloorsMultiplier = 0, superLuckyFloorsMultiplier = 0;
  // May be missing, in which case ToString prints nothing in its place.
  std::optional<AssetsData> assetsData;

  // The tower's A/B test must be on too.
  bool FeatureEnabled() const;
  std::string ToString() const;

  FIELDS(featureEnabled, isThereSomeTofActive, entryCost, useTimes, maxTimes, isVipTimes,
         freeContinueTimes, canWatchAdForContinue, numOfFloors, luckyFloorsMultiplier,
         superLuckyFloorsMultiplier, assetsData)
};

}  // namespace HandlerResponses
