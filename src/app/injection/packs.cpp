/*
 * Writes the store's ammo, chests and packs into the catalogue. For a pack, InjectPack sets the
 * plain fields and then lets Contents rebuild the list of claimable factories: AddItems and
 * AddValues decide what goes in, Take finds or makes the factory, and the finished list replaces
 * the pack's old one. Factories are appended in the order of the calls, so moving a call changes
 * the order of the pack's contents.
 */
#include "app/injection/sections.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_data.h"
#include "data/tunables/user_local_profile_data.h"

namespace Injection {
namespace {

void WriteAmmo(AmmoData& ammo, const Server::Ammo& entry) {
  ammo.SetLimit(entry.limit);
  ammo.SetRarity(entry.rarity);
}

bool WriteChest(ChestData& chest, const Server::Chest& entry) {
  // Tested before anything is set, so a refused entry leaves the chest unchanged, and prizes can
  // be dereferenced further down.
  if (!entry.specialPrizes) return Unsound(chest.UniqueId(), "it has no specialPrizes");
  const auto range = [](float min, float max) { return Utils::Range{min, max}; };
  // A rarity that matches no ChestType counts as Common.
  chest.SetChestType(EnumOf<ChestType>(entry.rarity).value_or(ChestType::Common));
  MergePrice(chest, entry.purchaseInfo);
  chest.SetHardReward(range(entry.minHardCurrency, entry.maxHardCurrency));
  chest.SetSoftReward(range(entry.minSoftCurrency, entry.maxSoftCurrency));
  chest.SetMinRareCards(entry.minRareCards);
  chest.SetMinLegendaryCards(entry.minLegendaryCards);
  chest.SetMinGoldenLegendCards(entry.minGoldenLegendCards);
  chest.SetNCards(entry.nCards);

  const Server::SpecialPrizes& prizes = *entry.specialPrizes;
  chest.SetChanceCustoms(prizes.chancePatternDecal);
  chest.SetChanceEnergy(prizes.chanceUnlimitedEnergy);
  chest.SetChanceAmmo(prizes.chanceAmmo);
  chest.SetFixedAmmos(prizes.fixedAmmos);
  chest.SetFixedUnlimitedEnergys(prizes.fixedUnlimitedEnergys);
  chest.SetFixedPatternDecals(prizes.fixedPatternDecals);
  return true;
}

// Makes the list of a pack's factories anew. It reuses the pack's present factories where it can,
// once each, since they know things that the document does not contain, such as titles and a tank's
// upgrades.
class Contents {
 public:
  // The pack is const and its list goes into _unused, a vector of this object's own. Take can
  // therefore empty slots there while the pack keeps its list until InjectPack sets the new one.
  Contents(Frame& frame, const PackItemData& pack)
      : _frame(frame), _pack(pack.UniqueId()), _unused(pack.ClaimablesFactories()) {}

  // Callable on a temporary only, because it moves the result out and uses up _unused. A second
  // call on the same object would find fewer factories to reuse.
  std::vector<Def<ClaimableFactoryData>> Of(const Server::Pack& entry) && {
    AddItems(entry);
    AddValues(entry);
    return std::move(_factories);
  }

 private:
  void AddItems(const Server::Pack& entry) {
    const Catalogue& c = _frame.catalogue;
    // AddEach calls these through std::invoke, which accepts a pointer to a member function as
    // well as a lambda.
    const auto name = &IdentifiedDefinition::Name;
    const auto unnamed = [](const auto&) { return ""; };
    using Customs = TankCustomsFactoryData;

    for (const UniqueId id : entry.tanks) AddTank(Held(c.tanks, id, "TankData"));
    // Tokens are looked up without Held and so without its warning. AddToken skips a null token.
    for (const auto& token : entry.tokens) AddToken(c.tankTokenDatas.Get(token.id), token.amount);
    // Decals and patterns both end up in TankCustomsFactoryData. Comparing the definition held
    // keeps a decal from taking over a pattern's factory.
    AddEach(entry.decals, c.tankDecals, "TankDecalData", name, &Customs::TankCustomsData,
            &Customs::SetTankCustomsData);
    AddEach(entry.patterns, c.tankPatterns, "TankPatternData", name, &Customs::TankCustomsData,
            &Customs::SetTankCustomsData);
    AddEach(entry.drones, c.dronePowerUps, "DronePowerUpFactoryData", name,
            &DronePowerUpFactoryData::DronePowerUpData,
            &DronePowerUpFactoryData::SetDronePowerUpData);
    AddEach(entry.trails, c.tankTrailDatas, kSilent, name, &TrailFactoryData::TrailData,
            &TrailFactoryData::SetTrailData);
    AddEach(entry.coupons, c.iapDiscountCoupons, kSilent, unnamed,
            &PackCouponFactoryData::PackCouponData, &PackCouponFactoryData::SetPackCouponData);
    AddEach(entry.hcVipRewards, c.hcRewardCoupons, kSilent, unnamed,
            &HcRewardCouponFactoryData::HcRewardCouponData,
            &HcRewardCouponFactoryData::SetHcRewardCouponData);
    AddEach(entry.chests, c.chests, "ChestFactoryData", &ChestData::Title,
            &ChestFactoryData::ChestData, &ChestFactoryData::SetChestData);
    for (const auto& [id, amount] : entry.ammo)
      AddAmmo(Held(c.ammo, id, "AmmoFactoryData"), amount);
  }

  void AddValues(const Server::Pack& entry) {
    // An absent number and a 0 are treated alike: the pack gets no VIP factory.
    if (const int days = entry.vipDays.value_or(0))
      AddValue("Vip", &VipFactoryData::SetVipChange, VipChange(TimeSpan::FromDays(days)));
    AddCurrency(CurrencyChange(entry.soft.value_or(0), entry.hard.value_or(0),
                               entry.tankShred.value_or(0), entry.pointCurrency.value_or(0)));
    if (const int energy = entry.energy.value_or(0)) {
      // Energy that reaches the paying player's maximum becomes a full refill without an amount.
      // With a maximum of 30, an entry of 50 gives EnergyChange(true, 0) and an entry of 10 gives
      // EnergyChange(false, 10).
      const bool fillsUp = energy >= _frame.Tunables().MaxEnergyPayingPlayer();
      AddValue("Energy", &EnergyFactoryData::SetEnergyChange,
               EnergyChange(fillsUp, fillsUp ? 0 : energy));
    }
    // Presence decides here, not the value: a stated 0 still adds a factory, unlike vipDays and
    // energy above.
    if (entry.vipPoints)
      AddValue("VipPoints", &VipPointsFactoryData::SetVipPointsChange, *entry.vipPoints);
    if (entry.techPoints)
      AddValue("TechPoints", &TechPointsFactoryData::SetTechPointsChange, *entry.techPoints);
    // Days and hours are added up into one span: 2 days and 5 hours give 24 * 2 + 5 = 53 hours.
    // The name depends on whether there are days, and matters just for a newly made factory, since
    // a reused one keeps its own.
    const int days = entry.freeEnergyDays.value_or(0), hours = entry.freeEnergyHours.value_or(0);
    if (days || hours)
      AddValue(days ? "FreeEnergy" : "FreeEnergyHours", &FreeEnergyFactoryData::SetFreeEnergyChange,
               FreeEnergyChange(TimeSpan::FromHours(24.0 * days + hours)));
    if (const int changes = entry.nicknameChanges.value_or(0))
      AddValue("ChangeNickname", &NicknameFactoryData::SetNicknameChange, changes);
  }

  void AddTank(const Def<TankData>& tank) {
    if (!tank) return;
    auto& factory = Take<TankFactoryData>(tank->Name(),
                                          [&](auto& old) { return old.Info().TankData() == tank; });
    // The info is taken out, given the tank and put back whole, so that whatever else a reused
    // factory knows about its tank survives.
    TankFactoryInfo info = factory.Info();
    info._tankData = tank;
    factory.SetInfo(std::move(info));
    _frame.Report(factory);
  }

  void AddToken(const Def<TokenData>& token, int amount) {
    if (!token) return;
    auto& factory = Take<TokenFactoryData>(token->AssetName() + "FactoryData",
                                           [&](auto& old) { return old.TokenData() == token; });
    // A reused factory already holds this token, but a new one does not, so it is set in both
    // cases.
    factory.SetTokenData(token);
    factory.SetAmount(amount);
    _frame.Report(factory);
  }

  void AddAmmo(const Def<AmmoData>& ammo, int amount) {
    if (!ammo) return;
    auto& factory =
        Take<AmmoFactoryData>(ammo->Name(), [&](auto& old) { return old.Ammo() == ammo; });
    factory.SetAmmo(ammo);
    factory.SetAmount(amount);
    _frame.Report(factory);
  }

  // One factory carries all four currencies. If all are zero, none is added. Otherwise the zeros
  // are written too, so that a reused factory does not keep an old amount of a currency that the
  // entry no longer gives.
  void AddCurrency(const CurrencyChange& sums) {
    if (!sums.SoftCurrency() && !sums.HardCurrency() && !sums.TankShredCurrency() &&
        !sums.PointCurrency())
      return;
    auto& factory = Take<CurrencyFactoryData>("Currency", Any);
    factory.SetSoftCurrency(sums.SoftCurrency());
    factory.SetHardCurrency(sums.HardCurrency());
    factory.SetTankShredCurrency(sums.TankShredCurrency());
    factory.SetPointCurrency(sums.PointCurrency());
    _frame.Report(factory);
  }

  // For the factories that hold nothing but one definition.
  template <class Factory, class Item>
  void AddEach(const std::vector<UniqueId>& ids, const auto& list, std::string_view kind,
               auto nameOf, const Def<Item>& (Factory::*get)() const,
               void (Factory::*set)(Def<Item>)) {
    // An id listed twice yields two factories: the first Take uses up the matching one, and the
    // second needs another match or makes a new one.
    for (const UniqueId id : ids) {
      const Def<Item> item = Held(list, id, kind);
      if (!item) continue;
      auto& factory = Take<Factory>(std::invoke(nameOf, *item),
                                    [&](auto& old) { return (old.*get)() == item; });
      (factory.*set)(item);
      _frame.Report(factory);
    }
  }

  // Takes the first unused factory of the kind, whatever value it holds, and overwrites that
  // value. This suits kinds that a pack gets at most once, as AddValues calls it once per kind.
  template <class Factory, class Value>
  void AddValue(std::string name, void (Factory::*set)(Value), Value value) {
    auto& factory = Take<Factory>(std::move(name), Any);
    (factory.*set)(std::move(value));
    _frame.Report(factory);
  }

  // Looks up a definition and logs an id that the list lacks, unless the kind is kSilent. The
  // lookup result is returned either way, so callers must test it for null.
  template <class T>
  Def<T> Held(const DefinitionList<T>& list, UniqueId id, std::string_view kind) const {
    if (!list.Contains(id) && kind != kSilent)
      Log::Warning("{} json {} not found for pack {}", kind, id, _pack);
    return list.Get(id);
  }

  static bool Any(const ClaimableFactoryData&) { return true; }

  // Appends the first unused factory that matches, or else a new one of that name.
  template <class Factory>
  Factory& Take(std::string name, auto matches) {
    // The kind is tested before matches runs, since matches reads members that exist in Factory
    // alone.
    const auto old = std::ranges::find_if(_unused, [&](const Def<ClaimableFactoryData>& factory) {
      const Def<Factory> ofKind = factory.As<Factory>();
      return ofKind && matches(*ofKind);
    });
    // The exchange leaves null in the slot instead of erasing it, which marks the factory as used.
    if (old == _unused.end())
      _factories.push_back(MakeDefinition<Factory>(std::move(name)));
    else
      _factories.push_back(std::exchange(*old, nullptr));
    // The cast holds because the last element was either made as a Factory or found through
    // As<Factory>. The reference is to the factory itself and not to the vector's slot, so later
    // appends do not disturb it.
    return static_cast<Factory&>(*_factories.back());
  }

  Frame& _frame;
  UniqueId _pack;
  std::vector<Def<ClaimableFactoryData>> _unused, _factories;
};

void InjectPack(Frame& frame, PackItemData& pack, const Server::Pack& entry) {
  MergePrice(pack, entry.purchaseInfo);
  pack.SetUnlockedRank(frame.catalogue.GetUnlockedRankData(entry.rankUnlocked));
  pack.SetExpirationTime(TimeSpan::FromHours(entry.expirationHours));
  pack.SetIsDoubleActivity(entry.isDoubleActivity);
  pack.SetFullLevelTank(entry.fullLevelTank);
  pack.SetTankShredCurrencyOne(entry.tankShredOne);
  pack.SetTankShredHasActiveTime(entry.tankShredHasActiveTime);
  pack.SetOriginalPack(frame.catalogue.packs.Get(entry.originalPack));
  // Contents reads the pack's present factories in its constructor, before the setter replaces
  // them.
  pack.SetClaimablesFactories(Contents(frame, pack).Of(entry));
}

}  // namespace

void InjectAmmoAndChests(Frame& frame, const Document& document) {
  frame.Apply(document.store.ammo, frame.catalogue.ammo, "AmmoData", WriteAmmo);
  frame.Apply(document.store.chest, frame.catalogue.chests, kSilent, WriteChest);
}

// std::bind_front stores copies of its arguments. std::ref makes InjectPack work on the caller's
// frame, where its reports belong.
void InjectPacks(Frame& frame, const Document& document) {
  frame.Apply(document.store.pack, frame.catalogue.packs, "Packdata",
              std::bind_front(InjectPack, std::ref(frame)));
}

}  // namespace Injection
