/*
 * Writes the general settings of the game: energy and offers, unlock levels, chest schedules,
 * check-in calendars, activity bonuses, delivery skip prices and commanders. WriteTunables runs
 * one helper per area, mostly on the catalogue's userProfileData, while the activity and the skip
 * prices have their own places in the catalogue. Several of these steps fill document.game in
 * turn, so each must set single fields and never assign it as a whole. document.activity has to be
 * created before WriteActivity runs, as that helper writes through it.
 */
#include "data/activity/activity.h"
#include "data/rewards/ads_placement_data.h"
#include "data/store/skip_delivery_data.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/game_data/sections.h"

namespace LocalServer {
namespace {

// The document counts whole battles, so both ends lose their fraction: 2 to 5.5 becomes 2 and 5.
Metagame::OffersBattles BattlesOf(Utils::Range range) {
  return {Whole(range.Min), Whole(range.Max)};
}

// The cycle is cut to whole hours, so 90 minutes become 1 and anything under an hour becomes 0.
// The reward is filled by position, with hard currency before soft; swapping the two would still
// compile.
Metagame::Ad AdOf(const AdsPlacementData& placement) {
  const CurrencyChange& currency = placement.CurrencyReward();
  return {Whole(placement.CycleDuration().TotalHours()), placement.CycleLimit(),
          Metagame::AdReward{currency.HardCurrency(), currency.SoftCurrency(),
                             placement.EnergyReward().Energy()},
          ConvertAll(placement.Ammos(), [](const auto& ammo) {
            return HandlerResponses::ItemAmount{IdOf(ammo.data), ammo.amount};
          })};
}

void WriteGame(const UserLocalProfileData& tunables, Metagame::GameInfo& game) {
  // Time spans are written as whole seconds, so 5 minutes become 300.
  game.energyRechargeTimeSec = Whole(tunables.TimePerNextEnergy().TotalSeconds());
  game.vipFreeAccelerateTimeSec = Whole(tunables.VipFreeAccelerateTime().TotalSeconds());
  // The order matters: normal players first, then paying ones.
  game.maxEnergy = {tunables.MaxEnergyNormalPlayer(), tunables.MaxEnergyPayingPlayer()};
  game.instantRespawnCost = tunables.InstantRespawnCost();
  game.globalTechPointsRewardMultiplier = tunables.GlobalTechPointsRewardMultiplier();
  game.techPointConversionCostInGems = tunables.TechPointConversionCostInGems();
  game.vipInfo.payerVipMinDays = tunables.PayerVipMinDays();
  game.vipInfo.loginBonusNoVip = tunables.LoginBonusNoVip();
  game.vipInfo.loginBonusVip = tunables.LoginBonusVip();
  // The first offer comes after a fixed number of battles, the later ones after a number within a
  // range.
  game.offers = {tunables.BattlesForFirstOffer(),
                 BattlesOf(tunables.BattlesForSecondAndThirdOffers()),
                 BattlesOf(tunables.BattlesForOtherOffers())};
  game.smallRankOffersLevel = tunables.SmallRankOffersLevel();
  game.freeItemCountPerDay = tunables.FreeItemCountPerDay();
  game.adsFreeItemCountPerDay = tunables.AdsFreeItemCountPerDay();
  game.quellarnRewardHard = tunables.QuellarnRewardHard();
  game.ads = MapOf(tunables.AdsPlacements(), AdOf);
  game.tankTierFreeSpeed = tunables.TankTierFreeSpeed();
  game.tankFreeSpeed = tunables.TankFreeSpeedElements();
}

// The tunables refer to ranks as definitions, while the document holds only their ids.
void WriteUnlockLevels(const UserLocalProfileData& tunables, Metagame::GameInfo& game) {
  game.powerUpUnlockLevel = IdOf(tunables.PowerUpUnlockLevel());
  game.customUnlockLevel = IdOf(tunables.CustomUnlockLevel());
  game.championshipUnlockLevel = IdOf(tunables.ChampionshipUnlockLevel());
  game.droneUnlockLevel = IdOf(tunables.DroneUnlockLevel());
  game.trailUnlockLevel = IdOf(tunables.TrailUnlockLevel());
  // Key and value are both definitions here, so both are reduced to ids.
  for (const auto& [ammo, level] : tunables.AmmosUnlockLevel())
    game.ammosUnlockLevel[IdOf(ammo)] = IdOf(level);
}

// Fills two places: the chest schedule in document.chests, and the slots and tutorial chest of a
// new player in document.initialUser.
void WriteChests(const UserLocalProfileData& tunables, Metagame::Document& document) {
  HandlerResponses::Chests& chests = document.chests;
  // IdsOf keeps repeats, so a chest may occur in the order more than once.
  chests.order = IdsOf(tunables.ChestsOrder());
  chests.tankTierDeliverTimeEnable = tunables.TankTierDeliverTimeEnable();
  for (const auto& [chest, times] : tunables.ChestTankTierUnlockTime())
    chests.tankTierDeliverTime[IdOf(chest)] = times;
  // Numbers become text to serve as keys here and in the rigged chests below: cycle 3 is stored
  // under "3".
  for (const auto& [cycle, chest] : tunables.ChestCycles())
    chests.cycle[std::to_string(cycle)] = IdOf(chest);
  for (const auto& [number, chest] : tunables.ChestsRigged())
    chests.rigged[std::to_string(number)] = IdOf(chest);

  document.initialUser.nChestSlots = tunables.ChestSlots();
  // A reference into the document, so the assignments below need no copy back.
  HandlerResponses::Email::Annex& tutorial = document.initialUser.chestsRewards;
  tutorial.softCurrency = tunables.TutorialChestSoftAmount();
  tutorial.hardCurrency = tunables.TutorialChestHardAmount();
  tutorial.techTreePoints = tunables.TutorialChestTechTreePoints();
  // The card's id is stored twice, as the key and inside the entry.
  for (const auto& [id, amount] : tunables.TutorialCards())
    tutorial.powerUpCards[id] = {id, amount};
}

void WriteCalendars(const UserLocalProfileData& tunables, Metagame::Document& document) {
  // This and the next line set fields of the document itself. WriteActivity fills fields with the
  // same names in document.game from the activity, so the two pairs must not be mixed up.
  document.praiseReview = tunables.PraiseReview();
  document.concernFbReward = tunables.ConcernFbReward();
  // Offers are keyed by their event id, so a later offer with the same id replaces an earlier one.
  for (const Metagame::OfferData& offer : tunables.OfferDatas())
    document.events[offer.eventId] = offer;
  // Both check-in calendars may be absent, and then their sections keep the defaults.
  if (const auto& daily = tunables.DailyCheckinReward())
    document.newCheckInRewards = {.config = daily->config,
                                  .tutorialPackReward = daily->tutorialPackReward,
                                  .newPlayerCycleDay = daily->newPlayerCycleDay};
  if (const auto& checkIn = tunables.CheckInRewards())
    document.checkInRewards = {.enabled = checkIn->Enabled,
                               .needBattle = checkIn->NeedBattle,
                               .cycleDays = checkIn->CycleDays,
                               .buyPacks = ConvertAll(checkIn->BuyPacks, [](const auto& day) {
                                 // Each day keeps its own list, so the result is a list of lists:
                                 // two days with one and three packs give two lists, of one and
                                 // three ids.
                                 return IdsOf(day.packIds);
                               })};
}

// Dereferences document.activity, which the caller must have created. The bonuses end up in two
// places, the first payment in document.activity and the others in document.game.
void WriteActivity(const User::Activity& activity, Metagame::Document& document) {
  const User::NewFirstPay& first = activity.newFirstRechargeBonus;
  document.activity->newFirstRechargeBonus = {first.needBattles, first.durationHours,
                                              first.claimHours, IdOf(first.buyPack),
                                              ConvertAll(first.rewards, AnnexOf)};
  // transform calls AnnexOf only if there is a reward, so an unset bonus stays unset in the
  // document and does not turn into an empty reward.
  document.game.renewSubscriptionBonus = activity.RenewSubscriptionBonus.transform(AnnexOf);
  document.game.praiseReview = activity.PraiseReview.transform(AnnexOf);
  document.game.concernFbReward = activity.ConcernFbReward.transform(AnnexOf);
  // Steps that do not concern the build factory belong above this return, since they would be
  // skipped without its data.
  if (!activity.BuildFactoryData) return;
  document.game.buildFactory = {
      ConvertAll(activity.BuildFactoryData->equipTanks, [](const auto& slot) {
        return Metagame::BuildSolt{slot.soltIndex,          slot.minute,
                                   IdOf(slot.rank),         slot.battleTotal,
                                   slot.unlockHardCurrency, AnnexOf(slot.reward)};
      })};
}

// Only the Scale of each change is read. A new commander attribute needs its own line here to
// reach the document.
Metagame::CommanderLevel CommanderLevelOf(const CommanderLevelData& level) {
  const CommanderAttributesChange& change = level.AttributesChange();
  const Metagame::CommanderAddition addition{
      .cdAddition = change.CardCd().Scale(),
      .useTimeAddition = change.CardUseTime().Scale(),
      .movementAddition = change.Movement().Scale(),
      .fireSpeedAddition = change.FireSpeed().Scale(),
      .droneAttackRadiusAddition = change.DroneAttackRadius().Scale(),
      .droneFireSpeedAddition = change.DroneRoundsPerMinute().Scale(),
      .droneDamageAddition = change.DroneDamage().Scale(),
      .apDamageAddition = change.ApDamage().Scale(),
      .rocketDamageAddition = change.RocketDamage().Scale(),
      .heDamageAddition = change.HeDamage().Scale(),
      .cdForDefenseAddition = change.CardCdForDefense().Scale(),
      .addArmoAddition = change.ADDArmo().Scale()};
  return {level.UniqueId(), level.Level(), addition, PriceOf(level.BaseStoreInfo())};
}

// Three nested levels: a role holds its stars, and each star holds its own levels, with prices on
// both stars and levels.
Metagame::CommanderRole RoleOf(const CommanderData& commander) {
  return {commander.UniqueId(),
          ConvertAll(commander.StarList(), [](const CommanderQualityData& star) {
            return Metagame::CommanderStar{star.UniqueId(), star.Level(), IdOf(star.Skill()),
                                           PriceOf(star.BaseStoreInfo()),
                                           ConvertAll(star.LevelList(), CommanderLevelOf)};
          })};
}

}  // namespace

// The catalogue must hold userProfileData and skipDeliveryData, which are dereferenced without a
// check; only the activity may be missing.
void WriteTunables(const Catalogue& catalogue, Metagame::Document& document) {
  const UserLocalProfileData& tunables = *catalogue.userProfileData;
  WriteGame(tunables, document.game);
  WriteUnlockLevels(tunables, document.game);
  WriteChests(tunables, document);
  WriteCalendars(tunables, document);

  document.activity.emplace();
  // Without an activity, a default one is used, so the section is still written. That temporary
  // lives until the end of this statement, so WriteActivity must not keep a reference to it.
  WriteActivity(catalogue.activity ? *catalogue.activity : *MakeDefinition<User::Activity>(),
                document);

  // Each row pairs the start of a bracket in seconds with its price per second, so a bracket from
  // 10 minutes on starts at 600. Rows are appended, so writing to the same document twice would
  // double the table.
  for (const SkipDeliveryCost& bracket : catalogue.skipDeliveryData->SkipDeliveryCosts())
    document.game.skipDeliveryCostTable.push_back(
        {Whole(bracket.Start().TotalSeconds()), bracket.CostPerSecond()});

  // The settings are written even when Enable is false, so the reader has to check that flag.
  const CommanderSettings& commanders = tunables.CommanderConfig();
  document.commander = {.enable = commanders.Enable,
                        .levelUnlocked = IdOf(commanders.LevelUnlocked),
                        .unLockReward = AnnexOf(commanders.UnlockReward),
                        .roles = ListOf(commanders.Roles, RoleOf)};
}

}  // namespace LocalServer
