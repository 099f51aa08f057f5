#pragma once

namespace GameScreen {

// The lower value is presented first. Some share one, and plain numbers may be cast to it.
enum class WindowPriority : int {
  High = 0,
  DailyGift = 1,  // After the celebration of a new rank.
  VIPLevelUp = 11,
  BecomeVip = 12,
  RegressionActivities = 32,
  // What the player has earned comes before sales and news.
  LeagueReset = 33,
  ChampionshipFinalRanking = 34,
  ClaimTankSlotReward = 35,
  Discount = 40,
  KillTask = 41,
  Notice = 50,
  PlatformAnnouncement = 60,
  VipExpire = 100,
  VipEveryday = 190,
  FirstIapBonus = 200,
  FirstPayBonus = 200,
  TankOffer = 201,
  IntegralWarTipPop = 215,
  SocialStoreTipPopup = 216,
  InventoryExpired = 220,
  EquippedExpired = 225,
  ConjoinedOffer = 230,
  ConjoinedOfferTank = 235,
  FullLevelTankOffer = 240,
  VIPOffer = 265,
  DynamicOffer = 400,
  TierOffer = 500,
  MilitaryRankOffer = 530,
  WarAidOffer = 540,
  AccRecharge = 600,
  SoftDouble = 700,
  HardDouble = 710,
  AmmoDouble = 800,
  Medium = 801,
  ChestDouble = 900,
  TankDiscount = 1000,
  FollowFackbook = 1200,
  BountyWarTipPop = 1550,
  ChampionshipTipPop = 1550,
  TeamBattleTipPop = 1552,
  LuckyDraw = 1600,
  Victory = 1650,
  DailyLogin = 1700,
  Passport = 1800,
  GoldBankPoint = 1800,
  ChampionshipPromotion = 2050,
  ClanRecruit = 2105,
  InventoryActivityExpiredPopup = 2200,
  Low = 2201,
};

}  // namespace GameScreen
