// Turns the two records of rewards, a chest's content and an annex, into cards.
#include "app/session.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/medal_data.h"
#include "data/rewards/annexes.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"
#include "garage/rewards/reveal/new_tank.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/rewards/reveal/prize_customs.h"
#include "profile/local_profile.h"

namespace {

using HandlerResponses::ChestRewards;

// Lottery tokens are told apart by this id, not by their type, so the test has to come before any
// choice by type.
constexpr UniqueId kLotteryTokenId = UniqueId::Parse("8b04a727-ebe9-ef24-5bab-243625101e00");

// The part of a chest's content that an annex cannot hold.
void AddLoosePrizes(const ChestRewards& rewards, ObtainItemData& data) {
  // The two callers pass different targets: SetRewardDisplay passes the chest's own card list,
  // while MergeChestRewardsToRewards passes the member ObtainData.
  const Catalogue& catalogue = Catalogue::Current();
  const HandlerResponses::ChestPrizes& prizes = rewards.specialPrizes;
  for (const auto& coupon : rewards.coupons) data.Add(coupon);
  for (const UniqueId id : prizes.unlimitedEnergy) data.Add(catalogue.unlimitedEnergyPacks.Get(id));
  // CustomOf looks among both patterns and decals, because this one list mixes the two and its
  // entries carry only an id and a duration.
  for (const auto& custom : prizes.patternDecal) data.Add(Rewards::CustomOf(custom));
  for (const auto& drone : prizes.drones) data.Add(catalogue.dronePowerUps.Get(drone.id));
  for (const auto& trail : prizes.trails) data.Add(catalogue.tankTrailDatas.Get(trail.id));
  data.AddPositive<PointCurrencyData>(ItemType::PointCurrency, rewards.PointCurrency);
  // A chest without a medal skips this. The tier comes from the chest, while the medal's
  // definition comes from the catalogue.
  if (const auto& medal = rewards.championshipMedal)
    data.Add(
        ObtainChampionshipMedalData(catalogue.championshipMedals.Get(medal->medalId), medal->tier));
}

// The part of a chest's content that an annex can hold.
LocalAnnex AnnexOf(const ChestRewards& rewards) {
  // Score, coupons and `rewards.tokens` are not carried over. Only `specialPrizes.tokens` goes in,
  // so a caller that wants the others has to read them from the chest itself.
  HandlerResponses::Email::Annex annex;
  annex.softCurrency = rewards.softCurrency;
  annex.hardCurrency = rewards.hardCurrency;
  annex.techTreePoints = rewards.techTreePoints;
  annex.tankShredCurrency = rewards.tankShredCurrency;
  annex.ammos = rewards.specialPrizes.ammo;
  // The id is both the key and a part of the value, the same shape as the `randomCards` map that
  // AddEmailAnnexMergeRewards puts into this field.
  for (const auto& [id, amount] : rewards.cards) annex.powerUpCards[id] = {id, amount};
  for (const auto& [id, amount] : rewards.specialPrizes.tokens)
    annex.tokens.push_back({id, amount});
  return Utils::ConvertLocalAnnex(annex);
}

void AddAmmoAndCards(const LocalAnnex& annex, ObtainItemData& data) {
  for (const auto& [ammo, amount] : annex.ammos) data.Add(ObtainAmmoData(ammo, amount));
  for (const auto& [card, amount] : annex.powerUpCards)
    data.Add(ObtainPowerUpCardData(card, amount));
}

void AddEach(ObtainItemData& data, const auto&... lists) {
  // The lambda is generic because the lists hold different types of definition. The comma fold
  // runs from left to right, so the cards appear in the order of the arguments.
  const auto add = [&](const auto& list) {
    for (const auto& definition : list) data.Add(definition);
  };
  (add(lists), ...);
}

void AddTechAndScore(const LocalAnnex& annex, ObtainItemData& data) {
  data.AddPositive(ItemType::Technology_Public, annex.techTreePoints);
  data.AddPositive(ItemType::Technology_Private, annex.localTechTreePoints);
  data.AddPositive(ItemType::Integral, annex.score);
}

void AddCurrencies(const auto& rewards, ObtainItemData& data) {
  // A template, because ChestRewards and LocalAnnex are unrelated types that both have these two
  // fields. Hard currency is added before soft currency in every conversion.
  data.AddPositive(ItemType::HardCurrency, rewards.hardCurrency);
  data.AddPositive(ItemType::SoftCurrency, rewards.softCurrency);
}

// Adds everything but the amounts. Claims and the battle pass show these items in the same way.
void AddGoods(const LocalAnnex& annex, ObtainItemData& data) {
  // Drones, trails, cash coupons and tokens are not added here. ChangeToObtainItemData adds them
  // itself after this call.
  data.AddPositive<TankShredData>(ItemType::TankShredCurrency, annex.tankShredCurrency);
  data.AddPositive(ItemType::VipPoint, annex.vipPoints);
  AddAmmoAndCards(annex, data);
  AddEach(data, annex.patterns, annex.decals, annex.unlimitedEnergies);
  // An annex coupon is swapped for the catalogue's definition with the same id before it is added.
  for (const auto& coupon : annex.coupons)
    data.Add(Catalogue::Current().iapDiscountCoupons.Get(IdOf(coupon)));
}

}  // namespace

Def<TankCustomsData> Rewards::CustomOf(const HandlerResponses::ItemDuration& prize) {
  Def<TankCustomsData> copy;
  // Patterns are tried first, so a decal is looked up only if no pattern has the id. The copy is
  // private because SetDuration below would otherwise change the definition that the whole
  // catalogue shares.
  if (const auto pattern = Catalogue::Current().tankPatterns.Get(prize.id))
    copy = PrivateCopyOf(pattern);
  else if (const auto decal = Catalogue::Current().tankDecals.Get(prize.id))
    copy = PrivateCopyOf(decal);
  // A duration of 0 or less leaves the copied duration alone. With `durationHours` 72, the copy
  // lasts 72 hours and the catalogue's entry stays as it was.
  if (copy && prize.durationHours > 0) copy->SetDuration(TimeSpan::FromHours(prize.durationHours));
  return copy;
}

void ObtainItemPopupView::SetRewardDisplay(const ChestRewards& rewards, ObtainItemData& data) {
  AddCurrencies(rewards, data);
  data.AddPositive(ItemType::Integral, rewards.score);
  data.AddPositive(ItemType::Technology_Public, rewards.techTreePoints);
  data.AddPositive<TankShredData>(ItemType::TankShredCurrency, rewards.tankShredCurrency);
  // The annex repeats the currencies, tech points and shreds that were added above from the chest.
  // Only its ammo, cards and tokens are read here; adding more of it would show those amounts
  // twice.
  const LocalAnnex goods = AnnexOf(rewards);
  AddAmmoAndCards(goods, data);
  AddLoosePrizes(rewards, data);
  // Tokens come from two places, `specialPrizes.tokens` by way of the annex and the chest's own
  // list. They are not summed: a token with 2 in one and 3 in the other is added twice, as 2 and
  // as 3.
  for (const auto& tokens : {goods.tokens, rewards.tokens}) {
    for (const auto& [token, amount] : tokens) data.Add(ObtainCommanderTokenData(token, amount));
  }
}

void ObtainItemPopupView::SetRewardDisplay(const LocalAnnex& annex, ObtainItemData& data) {
  AddCurrencies(annex, data);
  data.AddPositive(ItemType::TankShredCurrency, annex.tankShredCurrency);
  AddTechAndScore(annex, data);
  data.AddPositive(ItemType::VipPoint, annex.vipPoints);
  AddEach(data, annex.drones, annex.cashCoupons, annex.coupons, annex.unlimitedEnergies,
          annex.decals, annex.patterns);
  AddAmmoAndCards(annex, data);
  for (const auto& [token, amount] : annex.tokens) {
    // The first match wins: the lottery id, then the type TankTokenData, then the general token
    // card.
    if (IdOf(token) == kLotteryTokenId)
      data.Add(LotteryData(ItemType::Lottery, amount));
    else if (token.As<TankTokenData>())
      data.Add(TankShredData(ItemType::TankToken, amount));
    else
      data.Add(ObtainTokenData(token, amount));
  }
}

void ObtainItemPopupView::SetRewardDisplay(std::span<const ChestRewards> rewards) {
  // Each chest gets an entry of its own, even if nothing was added to it, so the entries follow
  // the order of the chests.
  for (const ChestRewards& chest : rewards) SetRewardDisplay(chest, _obtainDatas.emplace_back());
}

void ObtainItemPopupView::SetRewardDisplay(std::span<const LocalAnnex> annexes) {
  for (const LocalAnnex& annex : annexes) {
    SetRewardDisplay(annex, _obtainDatas.emplace_back());
    // The entry has to exist before it can be filled, so an empty one is taken off again. Three
    // annexes of which the second is empty leave two entries, so an index into `_obtainDatas` need
    // not match one into `annexes`.
    if (_obtainDatas.back().ItemCount() == 0) _obtainDatas.pop_back();
  }
}

ObtainItemData ObtainItemPopupView::ChangeToObtainItemData(const LocalAnnex& annex) {
  const User::LocalProfile& profile = App::UserProfile();
  ObtainItemData data;
  AddCurrencies(annex, data);
  AddTechAndScore(annex, data);
  data.AddPositive<FuilPoint>(ItemType::Fuel_Point, annex.energy);
  data.AddPositive<PointCurrencyData>(ItemType::PointCurrency, annex.pointCurrency);
  // Pass score is shown only to a player whose passport is open.
  if (profile.PassportOpen()) data.AddPositive(ItemType::PassScore, annex.passScore);
  AddGoods(annex, data);
  AddEach(data, annex.drones, annex.trails);
  for (const auto& coupon : annex.cashCoupons) data.Add(ObtainCashCouponData(coupon));
  for (const auto& [token, amount] : annex.tokens) {
    data.Add(IdOf(token) == kLotteryTokenId ? LotteryData(ItemType::Lottery, amount)
                                            : ObtainTokenData(token, amount));
  }
  // A null definition counts as not new, and so does a tank that the profile already has.
  const auto isNew = [&](const Def<TankData>& tank) { return tank && !profile.HasTank(tank); };
  // More than a conversion: this presents the first new tank of the annex. Tanks are not added to
  // `data`, so call this once per claim and while the profile does not yet hold the tank.
  if (const auto tank = std::ranges::find_if(annex.tanks, isNew); tank != annex.tanks.end())
    Rewards::PresentNewTank(*tank, true);
  return data;
}

LocalAnnex ObtainItemPopupView::MergeChestRewardsToRewards(std::span<const ChestRewards> rewards,
                                                           LocalAnnex annex) {
  for (const ChestRewards& chest : rewards) {
    LocalAnnex goods = AnnexOf(chest);
    // Of the chest's tokens only commander fragments and commander medals are merged. An entry of
    // 5 fragments stays, and an entry of any other kind is erased.
    std::erase_if(goods.tokens, [](const TokenItemReward& entry) {
      return !entry.tankTokenData.As<CommanderFragmentData>() &&
             !entry.tankTokenData.As<CommanderMedalData>();
    });
    Utils::EmailAnnexMerge(annex, goods);
    // Loose prizes go into the member ObtainData and not into the returned annex. The caller has
    // to clear ObtainData beforehand and read it afterwards.
    AddLoosePrizes(chest, ObtainData);
  }
  return annex;
}

void ObtainItemPopupView::AddEmailAnnexMergeRewards(
    LocalAnnex annex, std::span<const ChestRewards> chestRewards,
    const IdMap<HandlerResponses::ItemAmount>& randomCards, bool closeScreen,
    std::string_view reason) {
  // Must come before the merge below, which appends the chests' loose prizes to ObtainData.
  ObtainData.Clear();
  // The drawn cards are wrapped in an annex of their own, so that they pass through the usual
  // conversion and merge. They become part of `annex`, and so are both shown and applied.
  HandlerResponses::Email::Annex drawn;
  drawn.powerUpCards = randomCards;
  Utils::EmailAnnexMerge(annex, Utils::ConvertLocalAnnex(drawn));

  // The merge works on a copy of `annex`. The original stays free of the chests' goods, because
  // ApplyEmailAnnex receives the chests as a separate argument. The cards are built before the
  // annex is applied, since the check for a new tank asks the profile what it holds.
  ObtainItemData shown = ChangeToObtainItemData(MergeChestRewardsToRewards(chestRewards, annex));
  shown.AddRange(ObtainData);
  App::UserProfile().ApplyEmailAnnex(annex, chestRewards, closeScreen, false, reason);
  // `shown` already contains the loose prizes from ObtainData, so it can replace the member as a
  // whole.
  ObtainData = std::move(shown);
  FinishAdd();
}

ObtainItemData ObtainItemPopupViewUtils::GetObtainItemData(const LocalAnnex& annex,
                                                           bool isAccumulationRewardPool) {
  ObtainItemData data;
  AddCurrencies(annex, data);
  data.AddPositive(ItemType::Fuel_Point, annex.energy);
  AddTechAndScore(annex, data);
  AddGoods(annex, data);
  for (const auto& [token, amount] : annex.tokens) data.Add(ObtainTokenData(token, amount));
  if (!isAccumulationRewardPool) return data;
  // Each chest is counted where it appears for the last time.
  for (auto chest = annex.chests.begin(); chest != annex.chests.end(); ++chest) {
    // Looks ahead only, then counts over the whole list. For A, B, A the first A is skipped, B is
    // added with 1, and the last A with 2. At the last chest the search range is empty, so that
    // chest is always added.
    if (std::find(chest + 1, annex.chests.end(), *chest) == annex.chests.end())
      data.Add(ObtainChestData(*chest, static_cast<int>(std::ranges::count(annex.chests, *chest))));
  }
  return data;
}
