/*
 * Writes the game-wide settings into the tunables and the current activity: energy, VIP, offers,
 * unlock levels, chest schedules and one-off rewards. InjectProfileTunables handles the plain
 * settings, and InjectRewardsAndChestSchedules hands rewards, schedules and the tutorial chest to
 * helpers. Chests, ammo and levels are looked up in the catalogue, so the tunables refer to
 * definitions there.
 */
#include "app/injection/sections.h"
#include "core/types/convert_all.h"
#include "data/activity/activity.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"

namespace Injection {
namespace {

// The casts are explicit because braces do not allow a narrowing conversion to float.
Utils::Range RangeOf(const Server::OffersBattles& battles) {
  return {static_cast<float>(battles.minBattles), static_cast<float>(battles.maxBattles)};
}

void InjectUnlockLevels(Frame& frame, const Server::GameInfo& game) {
  UserLocalProfileData& tunables = frame.Tunables();
  const auto& levels = frame.catalogue.playerLevels;
  tunables.SetPowerUpUnlockLevel(levels.Get(game.powerUpUnlockLevel));
  tunables.SetCustomUnlockLevel(levels.Get(game.customUnlockLevel));
  tunables.SetChampionshipUnlockLevel(levels.Get(game.championshipUnlockLevel));
  tunables.SetDroneUnlockLevel(levels.Get(game.droneUnlockLevel));
  tunables.SetTrailUnlockLevel(levels.Get(game.trailUnlockLevel));
  // Pairs an ammo with the player level that unlocks it: the entry's first part is looked up among
  // the ammo, its second among the levels.
  tunables.SetAmmosUnlockLevel(ConvertAll(game.ammosUnlockLevel, [&](const auto& entry) {
    return AmmosUnlockLevel{frame.catalogue.ammo.Get(entry.first), levels.Get(entry.second)};
  }));
}

// Each of these three rewards is assigned only if the document has it; otherwise the activity
// keeps its present value.
void InjectActivityRewards(const Document& document) {
  User::Activity& activity = User::Activity::Current();
  if (document.activity && document.activity->newFirstRechargeBonus)
    activity.newFirstRechargeBonus =
        User::NewFirstPay::Of(*document.activity->newFirstRechargeBonus);
  if (document.game.praiseReview) activity.PraiseReview = Local(document.game.praiseReview);
  if (document.game.concernFbReward)
    activity.ConcernFbReward = Local(document.game.concernFbReward);
}

// Turns a map with textual number keys into a list of numbered chests, in the map's own order and
// without sorting by number. Keys that are no number or lie below lowest are reported and left
// out. With lowest 1, "3" is kept while "0" and "x" are not.
template <class Numbered>
std::vector<Numbered> NumberedChests(Frame& frame, const TextMap<UniqueId>& chests, int lowest) {
  std::vector<Numbered> numbered;
  for (const auto& [key, id] : chests) {
    // An empty optional compares less than any int, so this one test rejects unreadable keys as
    // well as low ones, and number holds a value inside the branch.
    if (const std::optional<int> number = ParseNumber<int>(key); number >= lowest)
      numbered.push_back({*number, frame.catalogue.chests.Get(id)});
    else
      Unsound(id, fmt::format("\"{}\" is no number of a chest", key));
  }
  return numbered;
}

void InjectChestSchedules(Frame& frame, const HandlerResponses::Chests& chests) {
  UserLocalProfileData& tunables = frame.Tunables();
  const auto chest = [&](UniqueId id) { return frame.catalogue.chests.Get(id); };
  tunables.SetChestsOrder(ConvertAll(chests.order, chest));
  tunables.SetTankTierDeliverTimeEnable(chests.tankTierDeliverTimeEnable);
  tunables.SetChestTankTierUnlockTime(
      ConvertAll(chests.tankTierDeliverTime, [&](const auto& entry) {
        return ChestTankTier{chest(entry.first), entry.second};
      }));
  // Cycles are numbered from 1 and rigged chests from 0, so a key "0" is accepted just for the
  // latter.
  tunables.SetChestCycles(NumberedChests<ChestCycle>(frame, chests.cycle, 1));
  tunables.SetChestsRigged(NumberedChests<ChestRigged>(frame, chests.rigged, 0));
}

void InjectTutorialChest(UserLocalProfileData& tunables,
                         const HandlerResponses::Email::Annex& chest) {
  // The key of a card entry is ignored; id and amount both come from its value.
  tunables.SetTutorialCards(ConvertAll(chest.powerUpCards, [](const auto& entry) {
    return TutorialCard{entry.second.id, entry.second.amount};
  }));
  tunables.SetTutorialChestSoftAmount(chest.softCurrency);
  tunables.SetTutorialChestHardAmount(chest.hardCurrency);
  tunables.SetTutorialChestTechTreePoints(chest.techTreePoints);
}

}  // namespace

// Stands first in the table of sections. InjectPacks later compares a pack's energy with the
// paying player's maximum set here, so it must not run earlier.
void InjectProfileTunables(Frame& frame, const Document& document) {
  const Server::GameInfo& game = document.game;
  UserLocalProfileData& tunables = frame.Tunables();
  tunables.SetTimePerNextEnergy(TimeSpan::FromSeconds(game.energyRechargeTimeSec));
  tunables.SetVipFreeAccelerateTime(TimeSpan::FromSeconds(game.vipFreeAccelerateTimeSec));
  tunables.SetMaxEnergyNormalPlayer(game.maxEnergy.normalPlayer);
  tunables.SetMaxEnergyPayingPlayer(game.maxEnergy.payingPlayer);
  tunables.SetInstantRespawnCost(game.instantRespawnCost);
  tunables.SetGlobalTechPointsRewardMultiplier(game.globalTechPointsRewardMultiplier);
  tunables.SetTechPointConversionCostInGems(game.techPointConversionCostInGems);
  tunables.SetPayerVipMinDays(game.vipInfo.payerVipMinDays);
  tunables.SetLoginBonusNoVip(game.vipInfo.loginBonusNoVip);
  tunables.SetLoginBonusVip(game.vipInfo.loginBonusVip);
  tunables.SetBattlesForFirstOffer(game.offers.firstOfferBattles);
  tunables.SetSmallRankOffersLevel(game.smallRankOffersLevel);
  tunables.SetBattlesForSecondAndThirdOffers(RangeOf(game.offers.battlesForSecondAndThird));
  tunables.SetBattlesForOtherOffers(RangeOf(game.offers.battlesForOthers));
  tunables.SetFreeItemCountPerDay(game.freeItemCountPerDay);
  tunables.SetQuellarnRewardHard(game.quellarnRewardHard);
  tunables.SetAdsFreeItemCountPerDay(game.adsFreeItemCountPerDay);
  tunables.SetChestSlots(document.initialUser.nChestSlots);
  InjectUnlockLevels(frame, game);
  // Assigned without a test for presence, unlike the rewards in InjectActivityRewards.
  User::Activity::Current().RenewSubscriptionBonus = Local(game.renewSubscriptionBonus);
}

void InjectRewardsAndChestSchedules(Frame& frame, const Document& document) {
  UserLocalProfileData& tunables = frame.Tunables();
  InjectActivityRewards(document);
  InjectChestSchedules(frame, document.chests);
  InjectTutorialChest(tunables, document.initialUser.chestsRewards);
  // These two come from the top level of the document. The fields of the same names under
  // document.game are separate and go to the activity in InjectActivityRewards.
  tunables.SetPraiseReview(document.praiseReview);
  tunables.SetConcernFbReward(document.concernFbReward);
  // transform converts the rewards if there are any and otherwise passes on an empty optional.
  tunables.SetDailyCheckinReward(document.newCheckInRewards.transform(DailyCheckinRewardData::Of));
}

}  // namespace Injection
