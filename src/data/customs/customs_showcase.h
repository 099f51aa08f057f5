#pragma once

#include <functional>
#include <vector>

#include "data/customs/tank_customs_data.h"

enum class ActityCustomsType {
  Passport,
  BuyThreeFreeOne,
  HolidayGiftBag,
  Recharge,
  Gashapon,
  Null,
  BountyWar,
  SpringOffer,
  BuyThreeFreeOneTank,
  IntegralWarStore,
  ClanMission,
  ClanStore
};

// The customs that one activity offers.
struct ActivityCustoms {
  ActityCustomsType type = ActityCustomsType::Null;
  std::vector<UniqueId> ids;
};

// Which decals and patterns the decorate window lists, and in which order. The caller fills in how
// things stand; the inventory is the host's.
struct CustomsShowcase {
  enum class State { Locked = 1, Available, Owned, Equipped };

  // The owned pieces, and the valid ones that an activity offers or hard currency buys. Sorted by
  // activity, then limited offers first, then by state, then cheaper first.
  std::vector<Def<TankDecalData>> TankDecalsSlot() const;
  std::vector<Def<TankPatternData>> TankPatternsSlot() const;

  // The sort order of a decal of an activity: a higher number comes first. -1 if it belongs to no
  // activity.
  int GetActityDecalsSort(const TankDecalData& decal) const {
    return ActivityKey(decal.UniqueId(), activityDecals);
  }
  int GetActityPatternsSort(const TankPatternData& pattern) const {
    return ActivityKey(pattern.UniqueId(), activityPatterns);
  }
  State GetCustomsState(const TankCustomsData& custom) const;
  // 0 when a decal in the inventory has the `Id` of a new item of the pattern, else 1.
  static int GetActivityDeclasTimeSort(const TankPatternData& pattern);

  std::vector<UniqueId> activityDecals, activityPatterns;
  std::vector<ActivityCustoms> activities;
  std::function<bool(UniqueId)> inLuckyWheel;  // Not set if there is no wheel.
  std::vector<UniqueId> equippedPieces;        // The `Id`s of the equipped pieces.
  int score = 0;

 private:
  int ActivityKey(UniqueId id, const std::vector<UniqueId>& offered) const;
  template <class Custom>
  std::vector<Def<Custom>> Slot(const std::vector<Def<Custom>>& shipped,
                                const std::vector<UniqueId>& offered) const;
};
