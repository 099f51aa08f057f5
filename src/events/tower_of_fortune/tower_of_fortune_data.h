// The client's copies of what the server tells about a run up the tower of fortune.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/fwd.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/fwd.h"

enum class TowerOfFortuneState { Playing, InContinue, PlayingAfterContinue, Finished, None };

enum class FloorType { SuperLucky, Lucky, Normal };

enum class TowerOfFortuneCardType {
  SoftCurrency,
  HardCurrency,
  TechTreePoints,
  UnlimitedEnergy,
  Pattern,
  Decal,
  Ammo,
  PowerUpCommon,
  PowerUpRare,
  PowerUpLegendary,
  Defeat,  // The bomb.
  None,
  PowerUpGoldenLegend  // The server has no name for it.
};

struct TowerOfFortuneCardData {
  // An unknown text gives `None`; a type without a text of its own gives "none".
  static TowerOfFortuneCardType TowerOfFortuneCardTypeFromString(std::string_view text);
  static std::string_view TowerOfFortuneStringTypeFromType(TowerOfFortuneCardType type);

  static TowerOfFortuneCardData Of(const HandlerResponses::TowerOfFortuneCardSerialized& record);

  bool IsBomb() const { return Type == TowerOfFortuneCardType::Defeat; }
  // For analytics.
  std::string ToString() const;

  TowerOfFortuneCardType Type = TowerOfFortuneCardType::None;
  // The definition that the card gives; currencies and the bomb have none.
  std::optional<UniqueId> Id;
  std::optional<int> Quantity;
  std::optional<float> Duration;  // In hours.
};

// What a run has brought so far.
struct TowerOfFortuneRewardsData {
  template <class T>
  using Counts = std::vector<HandlerResponses::Email::AmountOf<T>>;
  using Customs = std::vector<HandlerResponses::TowerOfFortuneCustom>;

  // Ids without a definition are left out.
  static TowerOfFortuneRewardsData Of(const HandlerResponses::TowerOfFortuneRewards& record);
  // Creates the record from definitions that have already been found. Only patterns and decals are
  // given by id.
  static TowerOfFortuneRewardsData Of(int softCurrency, int hardCurrency, int techTreePoints,
                                      Counts<UnlimitedEnergyData> unlimitedEnergies,
                                      const Customs& patterns, const Customs& decals,
                                      Counts<PowerUpCardData> powerUps, Counts<AmmoData> ammo);

  // For analytics.
  std::string ToString() const;

  int SoftCurrency = 0, HardCurrency = 0, TechTreePoints = 0;
  Counts<UnlimitedEnergyData> UnlimitedEnergies;
  // One entry for each item. These are copies of the definitions, with the durations that the
  // player has won.
  std::vector<Def<TankCustomsData>> Patterns, Decals;
  Counts<PowerUpCardData> PowerUps;
  Counts<AmmoData> Ammo;
};

// One run. The manager replaces the whole object after every answer.
struct TowerOfFortuneData {
  using TowerOfFortuneState = ::TowerOfFortuneState;

  static TowerOfFortuneData Of(const HandlerResponses::TowerOfFortune& record);
  // Any text but those of the states gives `None`.
  static TowerOfFortuneState TowerOfFortuneStateFromString(std::string_view text);

  // The state as the server spells it.
  std::string_view StateAsString() const;

  // The kinds of floors follow from the metadata.
  static bool IsFloorSuperLucky(int floor);
  static bool IsFloorLucky(int floor);
  static FloorType TypeOfFloor(int floor);
  FloorType CurrentFloorType() const { return TypeOfFloor(Floor); }
  // The next lucky or super-lucky floor above the current one. It may be higher than the tower; 0
  // if there are no such floors.
  int NextLuckyFloor() const;
  int NextSuperLuckyFloor() const;
  // A video pays only for the first continue of a run.
  bool CanWatchAdForContinue() const { return ContinuesUsed == 0; }

  UniqueId Id;
  TowerOfFortuneState State = TowerOfFortuneState::None;
  bool GaveUp = false;
  // Counted from 1. It stands above the tower when the run has reached the top.
  int Floor = 0;
  int ContinuesUsed = 0;
  int EntryCost = 0, ContinueCost = 0;  // In hard currency.
  TowerOfFortuneRewardsData Rewards;
};

// The answer to one play.
struct TowerOfFortunePlayData {
  static TowerOfFortunePlayData Of(const HandlerResponses::TowerOfFortunePlayResponse& record);

  const TowerOfFortuneCardData& ChosenCard() const { return DrawnCards.at(ChosenCardIndex); }
  int NumOfCards() const { return static_cast<int>(DrawnCards.size()); }

  TowerOfFortuneData TowerOfFortune;
  // In the server's order.
  std::vector<TowerOfFortuneCardData> DrawnCards, NotChosenCards;
  int ChosenCardIndex = 0;
};
