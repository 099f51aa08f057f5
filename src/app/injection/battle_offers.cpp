/*
 * Copies the ads, free speed-ups, battle extras and event schedules of a server document into the
 * tunables. The document names ranks, packs, ammo and modes by id, and these are resolved against
 * the frame's catalogue on the way. Optional sections such as the check-in rewards are written
 * even when absent, which empties the old value, while ad placements and offers that the document
 * does not mention stay as they are. InjectFreeSpeedUps must read tiers from the document, as the
 * tanks are injected after it.
 */
#include "app/injection/sections.h"
#include "core/types/convert_all.h"
#include "data/rewards/ads_placement_data.h"
#include "data/store/finish_early.h"
#include "data/tanks/tank_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"

namespace Injection {
namespace {

void InjectPlacement(Frame& frame, AdsPlacementData& placement, const Server::Ad& ad) {
  placement.SetCycleDuration(TimeSpan::FromHours(ad.cycleDurationHours));
  placement.SetCycleLimit(ad.cycleLimit);
  // Without rewards in the document the placement keeps its earlier currency and energy rewards.
  // The ammo list below is replaced in either case, if need be by an empty one.
  if (ad.rewards) {
    placement.SetCurrencyReward(CurrencyChange(ad.rewards->softCurrency, ad.rewards->hardCurrency));
    placement.SetEnergyReward(EnergyChange(false, ad.rewards->energy));
  }
  std::vector<HandlerResponses::Email::EmailAmmo> ammos;
  for (const auto& [id, amount] : ad.randomAmmos) {
    if (const Def<AmmoData> ammo = frame.catalogue.ammo.Get(id))
      ammos.push_back({ammo, amount});
    else
      Log::Warning("AmmoData json  not found");
  }
  placement.SetAmmos(std::move(ammos));
}

// The tanks themselves are injected later, so their tier may still be that of the last document.
int TierOf(const TankData& tank, const Document& document) {
  // A tank with tier 4 in the catalogue and 5 in the document counts as 5; one that the document
  // lacks keeps its catalogue tier.
  const Server::Tank* entry = document.store.tank.Find(tank.UniqueId());
  return entry ? entry->tier : tank.Tier();
}

TankNumAddition AdditionOf(Frame& frame, const Server::Addition& entry) {
  TankNumAddition addition{
      .newTutorial = entry.newTutorial,
      .tankModeIdFiler = FindAll(frame.catalogue.modes, entry.tankModeIdFiler)};
  // The keys are numbers written as text: "3" with the multiplier 2 leads to Set(3, 2), and a key
  // that is no number is skipped.
  for (const auto& [key, multiplier] : entry.tankNum) {
    if (const auto count = ParseNumber<int>(key)) addition.tankNum.Set(*count, multiplier);
  }
  return addition;
}

CheckInRewardsData CheckInOf(Frame& frame, const Server::CheckInRewards& entry) {
  const auto pack = [&](UniqueId id) { return frame.catalogue.packs.Get(id); };
  return {entry.enabled, entry.needBattle, entry.cycleDays,
          ConvertAll(entry.buyPacks, [&](const auto& ids) {
            // Each inner list of ids becomes one PackData, so {{7, 8}, {9}} gives two of them.
            return CheckInRewardsData::PackData{ConvertAll(ids, pack)};
          })};
}

}  // namespace

void InjectAdsPlacements(Frame& frame, const Document& document) {
  for (const auto& [id, ad] : document.game.ads) {
    if (const auto placement = Find(frame.Tunables().AdsPlacements(), id))
      InjectPlacement(frame, *placement, ad);
    else
      WarnNotFound("Ads placement data", id);
  }
}

void InjectFreeSpeedUps(Frame& frame, const Document& document) {
  const std::vector<int> tiers = document.game.tankTierFreeSpeed.value_or(std::vector<int>());
  const auto tanks =
      document.game.tankFreeSpeed.value_or(std::vector<Server::TankFreeSpeedElement>());
  frame.Tunables().SetTankTierFreeSpeed(tiers);
  // This setter gets the optional itself, so an absent list stays distinct from an empty one. The
  // calculation below takes both as empty.
  frame.Tunables().SetTankFreeSpeedElements(document.game.tankFreeSpeed);
  frame.Tunables().SetTankFreeUpgradeParts(PartUpgradesFreeToFinish(
      frame.catalogue, tiers, tanks, [&](const TankData& tank) { return TierOf(tank, document); }));
}

void InjectBattleAdditions(Frame& frame, const Document& document) {
  const Server::Battle& battle = document.battle;
  const auto& ranks = frame.catalogue.ranks;
  UserLocalProfileData& tunables = frame.Tunables();
  // transform calls AdditionOf only when there is a value. Without one the setter gets an empty
  // optional, so the addition of the last document does not live on.
  tunables.SetAdditionData(
      battle.addition.transform([&](const auto& entry) { return AdditionOf(frame, entry); }));
  tunables.SetRankFreeRevive(ranks.Get(battle.rankFreeRevive));
  tunables.SetRankDoubleScore(ranks.Get(battle.rankDoubleScore));
  tunables.SetGetNewPalyerChestLetTotalBattles(battle.getNewPalyerChestLetTotalBattles);

  const auto revenge = [&](const Server::RevengeElement& entry) {
    return RevengeElement{entry.useCount, ranks.Get(entry.minRankId), ranks.Get(entry.maxRankId),
                          entry.price};
  };
  tunables.SetRevengePrice(battle.revengePrice.transform(
      [&](const auto& prices) { return ConvertAll(prices, revenge); }));
}

void InjectOfferSchedules(Frame& frame, const Document& document) {
  UserLocalProfileData& tunables = frame.Tunables();
  tunables.SetCheckInRewards(document.checkInRewards.transform(
      [&](const auto& entry) { return CheckInOf(frame, entry); }));

  // The work is done on a copy that is stored at the end. With offers 10 and 11 and events 11 and
  // 12, offer 10 stays as it is, 11 takes the times, type and goals of its event, and 12 is
  // appended.
  std::vector<Server::OfferData> offers = tunables.OfferDatas();
  for (Server::OfferData& offer : offers) {
    const Server::OfferData* event = document.events.Find(offer.eventId);
    if (!event) continue;
    offer.startTime = event->startTime;
    offer.endTime = event->endTime;
    offer.type = event->type;
    offer.winAndKill = event->winAndKill;
  }
  // The content knows the pictures of some events, but the server may run any.
  for (const auto& [id, event] : document.events) {
    if (std::ranges::count(offers, id, &Server::OfferData::eventId) > 0) continue;
    offers.push_back(event);
    // The map's key is the id that counts, so it is written into the new offer. The searches by
    // eventId, here and in AppBattleHost::KillTaskProgress, rely on it; without it the next
    // document could append the same event again.
    offers.back().eventId = id;
  }
  tunables.SetOfferDatas(std::move(offers));
}

}  // namespace Injection
