/*
 * Writes coupons, tokens and the ladders of ranks, player levels and leagues into the catalogue.
 * The three sections at the end pair a list of the document with a list of definitions, and
 * Frame::Apply gets a writer that copies one entry into one definition. Most writers are plain
 * copies; WriteCoupon can refuse an entry, and WriteToken also depends on the class of the token
 * it is given.
 */
#include "app/injection/sections.h"
#include "core/types/convert_all.h"
#include "data/packs/coupon_data.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "data/tokens/token_kinds.h"

namespace Injection {
namespace {

bool WriteCoupon(PackCouponData& coupon, const Server::Coupon& entry) {
  // The refusal comes before any setter, so the coupon keeps its former values.
  if (!entry.couponerizingMap) return Unsound(coupon.UniqueId(), "it has no couponerizingMap");
  // The map is built anew from the entry's pairs and not merged with the coupon's former one.
  coupon.SetCouponerizingMap(ConvertAll(*entry.couponerizingMap, [](const auto& pair) {
    return PackCouponData::UUID{pair.first, pair.second};
  }));
  coupon.SetExpirationHours(entry.expirationHours);
  coupon.SetInventoryExpirationSecond(entry.inventoryExpirationTime);
  return true;
}

void WriteHcReward(HcRewardCouponData& coupon, const Server::HcVipReward& entry) {
  coupon.SetHcReward(entry.hcReward);
  coupon.SetExpirationHours(entry.expirationHours);
}

void WriteToken(TokenData& token, const Server::Token& entry) {
  token.SetConversionType(entry.conversionType);
  token.SetConversionRates(entry.conversionRates);
  token.SetResetTimestr(entry.resetTime);

  // The class of the catalogue's object, not the entry, decides which further fields are read. The
  // first cast that succeeds wins, and a token of none of these classes gets just the three common
  // fields above. A new token class with fields of its own needs a branch here, or those fields
  // stay unwritten.
  if (auto* loan = dynamic_cast<ExperienceCard*>(&token)) {
    loan->SetRoleId(entry.roleId);
    loan->SetStar(entry.star);
    loan->SetLevel(entry.level);
    loan->SetDurationHours(entry.durationHours);
  } else if (auto* discount = dynamic_cast<PartUpgradeDiscountCard*>(&token)) {
    discount->SetDiscount(entry.discount);
    discount->SetLimit(entry.limit);
  } else if (auto* finish = dynamic_cast<PartFinishUpgradeCard*>(&token)) {
    finish->SetSconeds(entry.seconds);
    finish->SetLimit(entry.limit);
  } else if (auto* reduce = dynamic_cast<PartReduceWaitTimeCard*>(&token)) {
    reduce->SetSconeds(entry.seconds);
    reduce->SetLimit(entry.limit);
  }
}

void WriteRank(RankData& rank, const Server::Rank& entry) {
  rank.SetScoreNeeded(entry.scoreNeeded);
  rank.SetHardCurrencyReward(entry.hardCurrency);
  rank.SetSoftCurrencyReward(entry.softCurrency);
  rank.SetFullFuel(entry.fullEnergyReward);
}

void WritePlayerLevel(PlayerLevelData& level, const Server::PlayerLevel& entry) {
  level.SetLevel(entry.level);
  level.SetBattlesNeeded(entry.battlesNeeded);
  level.SetReward(Local(entry.reward));
}

void WriteLeague(LeagueData& league, const Server::League& entry) {
  league.SetLevel(entry.level);
  league.SetRewardWin(entry.rewardWin);
  league.SetRewardLose(entry.rewardLose);
  league.SetRewardDropSoft(entry.rewardDropSoft);
  league.SetRewardDropHard(entry.rewardDropHard);
  league.SetRewardDropScore(entry.rewardDropScore);
  league.SetRewardDropGas(entry.rewardDropGas);
  league.SetTechPointsWin(entry.techPointWin);
  league.SetTechPointsLose(entry.techPointsLose);
  league.SetMaxClanHelpRewardPerDay(entry.maxClanHelpRewardPerDay);
  league.SetClanHelpReward(entry.clanHelpReward);
  league.SetLevelScore(entry.levelScore);
}

}  // namespace

void InjectCoupons(Frame& frame, const Document& document) {
  const Catalogue& catalogue = frame.catalogue;
  // Both kinds of coupon share WriteCoupon but live in separate lists, and the differing names
  // tell Apply which kind it handles.
  frame.Apply(document.store.iapCoupon, catalogue.iapDiscountCoupons, "CouponData", WriteCoupon);
  frame.Apply(document.store.cashCoupon, catalogue.iapDiscountCashCoupons, "Cash CouponData",
              WriteCoupon);
  frame.Apply(document.store.hcVipReward, catalogue.hcRewardCoupons, "HcRewardData", WriteHcReward);
}

void InjectTokens(Frame& frame, const Document& document) {
  frame.Apply(document.store.token, frame.catalogue.tankTokenDatas, kSilent, WriteToken);
}

// The table of sections runs this before InjectModesAndMaps, InjectTanks and InjectPacks, which
// look up the levels and ranks that unlock their definitions.
void InjectLadders(Frame& frame, const Document& document) {
  frame.Apply(document.battle.ranks, frame.catalogue.ranks, "RankData", WriteRank);
  frame.Apply(document.battle.playerLevels, frame.catalogue.playerLevels, kSilent,
              WritePlayerLevel);
  frame.Apply(document.battle.leagues, frame.catalogue.leagues, "LeagueData", WriteLeague);
}

}  // namespace Injection
