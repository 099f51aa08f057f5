#pragma once

// The kinds of reward that the cells, the tip and the reveal popup can show. "Fuel" is energy, and
// "Props" are power-up cards.
enum class ItemType {
  HardCurrency,
  SoftCurrency,
  Integral,            // Score.
  Technology_Public,   // Global tech points.
  Technology_Private,  // Tech points of the equipped tank.
  Ammo,
  AmmoGroup,
  Fuel_Infinite,
  Fuel_Full,
  Fuel_Point,
  Painting,  // A pattern or a decal.
  Props,
  Coupon,
  VipPoint,
  PassScore,
  ChampionshipMedal,
  TankShredCurrency,
  PointCurrency,
  RareProps,
  EpicProps,
  NormalProps,
  CashCoupon,
  TankToken,
  Drone,
  Trail,
  Lottery,
  IntegralToken,
  CommanderFragment,
  CommanderMedal,
  PartUpgradeDiscountCard,
  PartFinishUpgradeCard,
  PartReduceWaitTimeCard
};

// The kinds of reward of a mission, which the missions window names `NewMissionReward`.
enum class MissionRewardKind {
  Soft,
  Hard,
  Score,
  Chest,
  PassScore,
  TechTreePoints,
  TankShred,
  Patterns,
  Decals,
  Ammos
};
