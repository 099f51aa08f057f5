#pragma once

#include "data/identified_definition.h"
#include "metagame/records/common/local_annex.h"

namespace PassportUtil {

enum class PassportRewardItemType {
  Tanks = 1,
  OneDayVIP,
  CashCoupons,
  Coupons,
  TankShredCurrency,
  TankToken,
  SoftCurrency,
  Chests,
  Patterns,
  Decals,
  UnlimitedEnergies,
  Energy,
  PowerUpCards,
  AmmoGroup,
  Ammos,
  HardCurrency,
  TechTreePoints,
  LocalTechTreePoints,
  Score,
  VipPoints,
  Drone,
  CommonCards,
  RareCards,
  LegendaryCard,
  PointCurrency,
  Trail,
  PassScore
};

struct RewardEntry {
  // Empty for a currency, and for a kind that has no picture.
  Asset<Sprite> Thumbnail() const;

  Def<IdentifiedDefinition> item;  // None for a currency or other counter.
  PassportRewardItemType kind;
  int amount;
};

// A reward as it is shown, the headline first. With `isAmmoGroup`, exactly three kinds of
// ammunition make one entry.
std::vector<RewardEntry> GetList(const LocalAnnex& annex, bool isAmmoGroup);

}  // namespace PassportUtil
