/*
 * Turns an offer from the server into a definition that the store can show, sell and hand out.
 * `Create` copies the terms of the sale, sets price and expiry, and then walks through the pack,
 * adding a factory for each thing the buyer will receive: first the items, then currencies, energy
 * and other changes. `CreatePackOffer` adjusts its own copy of the record and takes the same path.
 * Ids are resolved in the current catalogue, which must therefore be loaded, and each call makes
 * new definitions.
 */
#include "app/requests/records/offers.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/iap_id.h"
#include "data/tunables/user_local_profile_data.h"

namespace HandlerResponses {
namespace {

using Factories = std::vector<Def<ClaimableFactoryData>>;

// The list holds handles and not the factories themselves, so the returned reference stays good
// when the list grows. Callers use it to fill in the factory after it has been added.
template <class Factory>
Factory& Append(Factories& factories) {
  const Def<Factory> factory = MakeDefinition<Factory>();
  factories.push_back(factory);
  return *factory;
}

// The store's product id comes from the client's own map, keyed by the record's `iap`; the other
// price fields are merged in from the record.
BuyableInfo PriceOf(const Metagame::PurchaseInfo& info) {
  return BuyableInfo{._iapId = UserLocalProfileData::IapIdMap(info.iap)}.MergedWith(info);
}

TankFactoryInfo TankOf(UniqueId id, bool fullLevel) {
  const Def<TankData> tank = Catalogue::Current().tanks.Get(id);
  TankFactoryInfo info{._tankData = tank};
  // A full-level tank gets the number of upgrades each part has: a part with five gets 5. All
  // parts get 0 if full level was not asked for or the tank is unknown, and `tank` is tested first
  // because it is empty in that case.
  for (const TankPartName part : kTankParts)
    info._partsUpgrades[part] = tank && fullLevel ? tank->Parts()[part].Count() : 0;
  return info;
}

// Builds a chest from the numbers in the pack instead of looking one up, so it has no entry in the
// catalogue.
Def<ChestData> CustomChest(const Metagame::Chest& entry) {
  const Def<ChestData> chest = MakeDefinition<ChestData>();
  const auto range = [](float min, float max) { return Utils::Range{min, max}; };
  chest->SetSoftReward(range(entry.minSoftCurrency, entry.maxSoftCurrency));
  chest->SetHardReward(range(entry.minHardCurrency, entry.maxHardCurrency));
  chest->SetTankShred(range(entry.minTankShredCurrency, entry.maxTankShredCurrency));
  chest->SetNCards(entry.nCards);
  chest->SetMinRareCards(entry.minRareCards);
  chest->SetMinLegendaryCards(entry.minLegendaryCards);
  // A chest without special prizes takes the default values of `SpecialPrizes`, so the setters
  // below need no case of their own.
  const auto prizes = entry.specialPrizes.value_or(Metagame::SpecialPrizes());
  chest->SetChanceCustoms(prizes.chancePatternDecal);
  chest->SetChanceEnergy(prizes.chanceUnlimitedEnergy);
  chest->SetChanceAmmo(prizes.chanceAmmo);
  chest->SetFixedAmmos(prizes.fixedAmmos);
  chest->SetFixedUnlimitedEnergys(prizes.fixedUnlimitedEnergys);
  chest->SetFixedPatternDecals(prizes.fixedPatternDecals);
  return chest;
}

// Adds one factory for each id, so an id listed twice is handed out twice. The order of the blocks
// is the order of the factories in the finished offer.
void AddItems(const Metagame::Pack& pack, OfferContents contents, Factories& factories) {
  const Catalogue& all = Catalogue::Current();
  for (const UniqueId id : pack.tanks)
    Append<TankFactoryData>(factories).SetInfo(TankOf(id, contents.fullLevelTank));
  for (const UniqueId id : pack.decals)
    Append<TankCustomsFactoryData>(factories).SetTankCustomsData(all.tankDecals.Get(id));
  for (const UniqueId id : pack.patterns)
    Append<TankCustomsFactoryData>(factories).SetTankCustomsData(all.tankPatterns.Get(id));
  for (const UniqueId id : pack.chests)
    Append<ChestFactoryData>(factories).SetChestData(all.chests.Get(id));
  // The pack's own chests are made only on request; otherwise `chestRewards` has no effect on the
  // offer.
  if (contents.customChests) {
    for (const Metagame::Chest& chest : pack.chestRewards)
      Append<ChestFactoryData>(factories).SetChestData(CustomChest(chest));
  }
  for (const UniqueId id : pack.drones)
    Append<DronePowerUpFactoryData>(factories).SetDronePowerUpData(all.dronePowerUps.Get(id));
  for (const UniqueId id : pack.trails)
    Append<TrailFactoryData>(factories).SetTrailData(all.tankTrailDatas.Get(id));
  for (const UniqueId id : pack.coupons)
    Append<PackCouponFactoryData>(factories).SetPackCouponData(all.iapDiscountCoupons.Get(id));
  for (const UniqueId id : pack.hcVipRewards)
    Append<HcRewardCouponFactoryData>(factories).SetHcRewardCouponData(all.hcRewardCoupons.Get(id));
  // Ammo comes with an amount, so a kind of shell needs one factory however many are given.
  for (const ItemAmount& shells : pack.ammo) {
    auto& factory = Append<AmmoFactoryData>(factories);
    factory.SetAmmo(all.ammo.Get(shells.id));
    factory.SetAmount(shells.amount);
  }
}

// An amount that is missing or zero adds no factory, so the offer does not list empty rewards.
void AddChanges(const Metagame::Pack& pack, int maxEnergy, Factories& factories) {
  // The three currencies share one factory. A pack with 500 soft currency and nothing else gets a
  // single factory with 500, 0 and 0.
  if (pack.soft.value_or(0) || pack.hard.value_or(0) || pack.pointCurrency.value_or(0)) {
    auto& factory = Append<CurrencyFactoryData>(factories);
    factory.SetSoftCurrency(pack.soft.value_or(0));
    factory.SetHardCurrency(pack.hard.value_or(0));
    factory.SetPointCurrency(pack.pointCurrency.value_or(0));
  }
  if (const int points = pack.techPoints.value_or(0))
    Append<TechPointsFactoryData>(factories).SetTechPointsChange(points);
  // With a `maxEnergy` of 10, a pack of 10 or more fills the player up, while a pack of 9 adds
  // just 9.
  if (const int energy = pack.energy.value_or(0)) {
    Append<EnergyFactoryData>(factories).SetEnergyChange(
        energy >= maxEnergy ? EnergyChange(true) : EnergyChange(false, energy));
  }
  if (const int days = pack.vipDays.value_or(0))
    Append<VipFactoryData>(factories).SetVipChange(VipChange(TimeSpan::FromDays(days)));
  if (const int points = pack.vipPoints.value_or(0))
    Append<VipPointsFactoryData>(factories).SetVipPointsChange(points);
  // Days and hours are joined into one span: 1 day and 6 hours give 30 hours.
  if (const int hours = 24 * pack.freeEnergyDays.value_or(0) + pack.freeEnergyHours.value_or(0)) {
    Append<FreeEnergyFactoryData>(factories).SetFreeEnergyChange(
        FreeEnergyChange(TimeSpan::FromHours(hours)));
  }
  if (pack.nicknameChanges.value_or(0)) Append<NicknameFactoryData>(factories);
}

RemoteOfferData::Presentation PresentationOf(const RemoteOffer& offer) {
  return {.assets = offer.assetsIds,
          .title = LocalizationKey::Create(offer.name, offer.title),
          .popupDisplayName = offer.popupDisplayName,
          .buttonDisplayName = offer.buttonDisplayName,
          .buttonIconKey = offer.buttonImageKey,
          .buttonBgColor = offer.buttonBgColor};
}

}  // namespace

// `maxEnergy` comes from the caller because the record does not say how much energy counts as a
// full refill.
Def<RemoteOfferData> Create(const RemoteOffer& offer, UniqueId id, int maxEnergy,
                            bool streakEventOffer, OfferContents contents) {
  // The sale takes copies, so moving it below leaves `offer` whole for the price and the
  // factories. Being a streak offer needs both the caller's flag and the record's.
  RemoteOfferData::Sale sale{.name = offer.name,
                             .id = id,
                             .start = offer.startDate,
                             .end = offer.endDate,
                             .maxUses = offer.maxUses,
                             .totalQuantity = offer.totalQuantity,
                             .priority = offer.priority,
                             .autoShow = offer.autoShow,
                             .views = offer.views,
                             .pack = offer.pack,
                             .bonusValue = offer.bonusValue,
                             .isStreakOffer = streakEventOffer && offer.streakOffer};
  const Def<RemoteOfferData> data = MakeDefinition<RemoteOfferData>();
  if (streakEventOffer) {
    data->InitializeWithoutPopupInfos(std::move(sale));
  } else {
    data->Initialize(std::move(sale), PresentationOf(offer));
  }
  data->SetBaseStoreInfo(PriceOf(offer.pack.purchaseInfo));
  // This span in hours is set apart from the start and end dates of the sale above.
  data->SetExpirationTime(TimeSpan::FromHours(offer.pack.expirationHours));

  Factories factories;
  AddItems(offer.pack, contents, factories);
  AddChanges(offer.pack, maxEnergy, factories);
  // The list is handed over complete, so anything new in a pack has to be added before this line.
  data->SetClaimablesFactories(std::move(factories));
  return data;
}

// The record is taken by value, so the changes below do not reach the caller's own. They must come
// before `Create`, which copies the fields into the definition.
Def<RemoteOfferData> CreatePackOffer(RemoteOffer offer, UniqueId id, int maxEnergy,
                                     OfferContents contents) {
  offer.autoShow = true;
  offer.buttonBgColor.clear();
  offer.pack.purchaseInfo.currencyType.clear();
  return Create(offer, id, maxEnergy, false, contents);
}

}  // namespace HandlerResponses
