/*
 * Turns the store-side definitions of a catalogue, such as packs, chests, coupons, tokens and
 * battle packs, into records of the game data document. WriteGoods is the entry point: it fills
 * maps in document.store keyed by definition id, then the battle pack list, and leaves the two
 * power-up sections to WritePowerUps. Packs are built in steps: PackOf copies the plain fields,
 * then passes each claimable factory to AddItem and AddValue, which sort it by its runtime type.
 * PackRecordOf gives the same record for one pack, with the energy maximum of the current
 * catalogue.
 */
#include "data/chests/battle_pack_data.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/power_up_shop_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/piggy_bank_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/game_data/sections.h"

namespace LocalServer {
namespace {

// Files the factory's item in the list of its kind. Items are appended without a check for
// duplicates, so two factories for one tank list its id twice. A factory that matches no test here
// or in AddValue leaves no trace in the record, so a new factory type needs a branch in one of
// them.
void AddItem(Metagame::Pack& pack, const Def<ClaimableFactoryData>& factory) {
  if (const auto f = factory.As<TankFactoryData>())
    pack.tanks.push_back(IdOf(f->Info().TankData()));
  if (const auto f = factory.As<TokenFactoryData>())
    pack.tokens.push_back({IdOf(f->TokenData()), f->Amount()});
  // One factory type covers both kinds of customs. Whatever is not a decal is filed as a pattern.
  if (const auto f = factory.As<TankCustomsFactoryData>())
    (f->TankCustomsData().As<TankDecalData>() ? pack.decals : pack.patterns)
        .push_back(IdOf(f->TankCustomsData()));
  if (const auto f = factory.As<DronePowerUpFactoryData>())
    pack.drones.push_back(IdOf(f->DronePowerUpData()));
  if (const auto f = factory.As<TrailFactoryData>()) pack.trails.push_back(IdOf(f->TrailData()));
  if (const auto f = factory.As<PackCouponFactoryData>())
    pack.coupons.push_back(IdOf(f->PackCouponData()));
  if (const auto f = factory.As<HcRewardCouponFactoryData>())
    pack.hcVipRewards.push_back(IdOf(f->HcRewardCouponData()));
  if (const auto f = factory.As<ChestFactoryData>()) pack.chests.push_back(IdOf(f->ChestData()));
  if (const auto f = factory.As<AmmoFactoryData>())
    pack.ammo.push_back({IdOf(f->Ammo()), f->Amount()});
}

// Sums amounts where AddItem lists items: energy factories of 5 and 10 become a single 15. A sum
// stays unset until a factory of its kind turns up.
void AddValue(Metagame::Pack& pack, const Def<ClaimableFactoryData>& factory, int fullEnergy) {
  // An amount of 0 still sets the field, so a currency factory with only hard currency leaves the
  // other three currencies at 0 and not unset.
  const auto add = [](std::optional<int>& sum, int amount) { sum = sum.value_or(0) + amount; };
  if (const auto f = factory.As<CurrencyFactoryData>()) {
    add(pack.soft, f->SoftCurrency());
    add(pack.hard, f->HardCurrency());
    add(pack.tankShred, f->TankShredCurrency());
    add(pack.pointCurrency, f->PointCurrency());
  }
  if (const auto f = factory.As<VipFactoryData>())
    add(pack.vipDays, f->VipChange().Duration().Days());
  // The record can only hold a number, so a factory that fills the energy up counts as fullEnergy.
  // With a maximum of 20, such a factory and one of 5 add up to 25.
  if (const auto f = factory.As<EnergyFactoryData>())
    add(pack.energy, f->EnergyChange().MaxOut() ? fullEnergy : f->EnergyChange().Energy());
  if (const auto f = factory.As<VipPointsFactoryData>()) add(pack.vipPoints, f->VipPointsChange());
  if (const auto f = factory.As<TechPointsFactoryData>())
    add(pack.techPoints, f->TechPointsChange());
  // Each duration loses its fraction before it is added, so two of 1.5 hours give 2 and not 3.
  if (const auto f = factory.As<FreeEnergyFactoryData>())
    add(pack.freeEnergyHours, Whole(f->FreeEnergyChange().Duration().TotalHours()));
  if (const auto f = factory.As<NicknameFactoryData>())
    add(pack.nicknameChanges, f->NicknameChange());
}

// fullEnergy comes first so that WriteGoods can bind it with std::bind_front and hand MapOf a
// function of the pack alone.
Metagame::Pack PackOf(int fullEnergy, const PackItemData& pack) {
  Metagame::Pack entry{.purchaseInfo = PriceOf(pack.BaseStoreInfo()),
                       .rankUnlocked = IdOf(pack.UnlockedRank()),
                       .expirationHours = Whole(pack.ExpirationTime().TotalHours()),
                       .isDoubleActivity = pack.IsDoubleActivity(),
                       .fullLevelTank = pack.FullLevelTank(),
                       .tankShredOne = pack.TankShredCurrencyOne(),
                       .originalPack = IdOf(pack.OriginalPack()),
                       .tankShredHasActiveTime = pack.TankShredHasActiveTime(),
                       .id = pack.UniqueId(),
                       .name = pack.Name()};
  for (const Def<ClaimableFactoryData>& factory : pack.ClaimablesFactories()) {
    AddItem(entry, factory);
    AddValue(entry, factory, fullEnergy);
  }
  return entry;
}

// Both ends of a currency range lose their fraction: 10.5 to 20.9 is written as 10 to 20. The
// special prizes are filled by position, so their order has to match the members of
// Metagame::SpecialPrizes.
Metagame::Chest ChestOf(const ChestData& chest) {
  return {.id = chest.UniqueId(),
          .nCards = chest.NCards(),
          .minSoftCurrency = Whole(chest.SoftReward().Min),
          .maxSoftCurrency = Whole(chest.SoftReward().Max),
          .minHardCurrency = Whole(chest.HardReward().Min),
          .maxHardCurrency = Whole(chest.HardReward().Max),
          .minRareCards = chest.MinRareCards(),
          .minLegendaryCards = chest.MinLegendaryCards(),
          .minGoldenLegendCards = chest.MinGoldenLegendCards(),
          .rarity = EnumName(chest.ChestType()),
          .purchaseInfo = PriceOf(chest.BaseStoreInfo()),
          .specialPrizes = Metagame::SpecialPrizes{
              chest.ChanceCustoms(), chest.ChanceEnergy(), chest.ChanceAmmo(), chest.FixedAmmos(),
              chest.FixedUnlimitedEnergys(), chest.FixedPatternDecals()}};
}

// Serves both coupon maps of the store. The pairs are copied one by one into an IdMap, with the
// original pack as the key and its cheaper counterpart as the value.
Metagame::Coupon CouponOf(const PackCouponData& coupon) {
  IdMap<UniqueId> packs;
  for (const auto& [original, cheaper] : coupon.CouponerizingMap()) packs[original] = cheaper;
  return {coupon.ExpirationHours(), coupon.InventoryExpirationSecond(), packs};
}

// Writes the fields that all tokens have, then those of the special cards. The casts work on
// pointers, so a token of another kind yields null and skips the branch, and the fields of that
// branch keep their defaults.
Metagame::Token TokenOf(const TokenData& token) {
  Metagame::Token entry{.conversionType = token.ConversionType(),
                        .conversionRates = token.ConversionRates(),
                        .resetTime = token.ResetTimestr(),
                        .limit = token.Limit()};
  if (const auto* card = dynamic_cast<const ExperienceCard*>(&token)) {
    entry.roleId = card->RoleId();
    entry.star = card->Star();
    entry.level = card->Level();
    entry.durationHours = card->DurationHours();
  }
  if (const auto* card = dynamic_cast<const PartUpgradeDiscountCard*>(&token))
    entry.discount = card->Discount();
  // This card and the next write to the same seconds field, so that field alone does not tell them
  // apart.
  if (const auto* card = dynamic_cast<const PartFinishUpgradeCard*>(&token))
    entry.seconds = card->Sconeds();
  if (const auto* card = dynamic_cast<const PartReduceWaitTimeCard*>(&token))
    entry.seconds = card->Sconeds();
  return entry;
}

// Filled by position: a new or moved member in Metagame::PiggyBank must be matched here, as
// neighbouring numbers could swap without a compile error.
Metagame::PiggyBank PiggyBankOf(const PiggyBankData& bank) {
  return {
      bank.MinUserBattlesTillSavingsBegin(),
      bank.MaxPiggyBanksPerUser(),
      bank.BattleDeposit(),
      bank.UpgradeDeposit(),
      bank.ExpirationHours(),
      bank.MaxUserCreationDate(),
      ConvertAll(bank.PeriodsBanks(), [](const auto& period) {
        return Metagame::PiggyBankPeriodsData{period._iap, period._minBuyLoad, period._maxCapacity};
      })};
}

// Battle packs are published as a list, so each entry has to carry its own id. The outer record is
// filled by position, the prizes by name.
Metagame::BattlePack BattlePackOf(const BattlePackData& pack) {
  const BattlePackData::BattlePackPrizes& prizes = pack.Prizes();
  return {pack.UniqueId(),
          pack.Level(),
          pack.ExpirationTime(),
          pack.Points(),
          pack.Cost(),
          {.hardCurrency = prizes.hardCurrency,
           .bronzeCrate = prizes.bronzeCrate,
           .silverCrate = prizes.silverCrate,
           .goldCrate = prizes.goldCrate,
           .platinumCrate = prizes.platinumCrate,
           .diamondCrate = prizes.diamondCrate,
           .techTreePoints = prizes.techTreePoints,
           .unlimitedEnergy = prizes.unlimitedEnergy}};
}

void WritePowerUps(const Catalogue& catalogue, Metagame::Document& document) {
  document.powerUpCards = {MapOf(catalogue.powerUpCards, [](const PowerUpCardData& card) {
    return HandlerResponses::PowerUpCard{card.Name(), card.Tier(), EnumName(card.CardRarity())};
  })};
  const PowerUpShopData& shop = *catalogue.powerUpShopData;
  // Must come before the loop, which writes through powerupShop->info and needs the shop to exist.
  // Prices are keyed by rarity there, so of two items with the same rarity the later one stays.
  document.powerupShop = {.priceMultiplier = shop.PriceMultiplier(),
                          .tankTierPriceMultiplier = shop.TankTierPriceMultiplier()};
  for (const PowerUpShopData::Item& item : shop.Items())
    document.powerupShop->info[item.rarity] = {item.basePrice, item.buyLimitation};
}

}  // namespace

// Catalogue::Current() must already hold its userProfileData, since a pack that fills the energy
// up is worth that catalogue's maximum for paying players.
Metagame::Pack PackRecordOf(const PackItemData& pack) {
  return PackOf(Catalogue::Current().userProfileData->MaxEnergyPayingPlayer(), pack);
}

// The catalogue must hold userProfileData, piggyBankData and powerUpShopData, which are
// dereferenced without a check.
void WriteGoods(const Catalogue& catalogue, Metagame::Document& document) {
  Metagame::Store& store = document.store;
  store.pack = MapOf(catalogue.packs,
                     std::bind_front(PackOf, catalogue.userProfileData->MaxEnergyPayingPlayer()));
  store.chest = MapOf(catalogue.chests, ChestOf);
  store.iapCoupon = MapOf(catalogue.iapDiscountCoupons, CouponOf);
  store.cashCoupon = MapOf(catalogue.iapDiscountCashCoupons, CouponOf);
  store.hcVipReward = MapOf(catalogue.hcRewardCoupons, [](const HcRewardCouponData& coupon) {
    return Metagame::HcVipReward{coupon.ExpirationHours(), coupon.HcReward()};
  });
  store.ammo = MapOf(catalogue.ammo, [](const AmmoData& ammo) {
    return Metagame::Ammo{ammo.Limit(), ammo.Rarity()};
  });
  store.token = MapOf(catalogue.tankTokenDatas, TokenOf);
  store.piggyBank = PiggyBankOf(*catalogue.piggyBankData);
  document.battlePacks = ListOf(catalogue.battlePacks, BattlePackOf);
  WritePowerUps(catalogue, document);
}

}  // namespace LocalServer
