// What packs, chests and rewards put into a player's record.
#include "core/random/random_picks.h"
#include "data/activity/activity.h"
#include "data/chests/chest_medals.h"
#include "data/chests/chest_rules.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/player_level_data.h"
#include "data/store/finish_early.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/economy/entries.h"
#include "local_server/economy/ledger.h"
#include "local_server/economy/vip_time.h"
#include "local_server/economy/wares.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;

// How long a shelved item can wait, unless the caller of Shelve sets another end, as for cash
// coupons.
constexpr int kShelfDays = 30;

template <class T>
const T* As(const auto& thing) {
  // The pointer cast gives null for another type instead of throwing. One thing can be of several
  // kinds, so callers test the kinds one after another and not as alternatives.
  return dynamic_cast<const T*>(&thing);
}

UserTank RecordOf(const TankItem& tank) {
  const TankPartLevels& parts = tank.PartsUpgrades();
  return {.tankId = tank.UniqueId(),
          .partsLevels = {parts.Track(), parts.Engine(), parts.Muzzle(), parts.Turret(),
                          parts.Chassis(), parts.AccessoryWeapon()}};
}

// A coupon starts at once, unless another still runs.
void Queue(const CouponItem& coupon, DateTime now, UniqueId& active, std::optional<DateTime>& end,
           std::vector<UniqueId>& waiting) {
  // An empty end compares as earlier than any time, so without an active coupon the new one starts
  // now.
  if (end > now) return waiting.push_back(coupon.UniqueId());
  active = coupon.UniqueId();
  end = now + coupon.Duration();
}

// The waiting coupons run back to back from the end of the active one.
void Advance(const auto& coupons, DateTime now, UniqueId& active, std::optional<DateTime>& end,
             std::vector<UniqueId>& waiting) {
  // Time is added to the old end and not to now, so a late call still gives the right state. With
  // an end at 10:00, coupons of 2 and 3 hours waiting and now 13:00, the first has run until 12:00
  // and the second is active until 15:00.
  while (end && *end <= now) {
    if (waiting.empty()) {
      active = {};
      return end.reset();
    }
    active = waiting.front();
    waiting.erase(waiting.begin());
    // A coupon that the catalogue no longer knows adds no time, so the next pass goes straight on
    // to the one after it.
    if (const auto next = coupons.Get(active)) *end += TimeSpan::FromHours(next->ExpirationHours());
  }
}

// When a reward contains VIP points, the client adds them without raising the level. It claims the
// packs of the levels reached only when it gets points in another way. Until then the packs are
// noted here.
struct DueVipPacks {
  static constexpr char kKey[] = "dueVipPacks";
  // The points from before the first reward whose packs are still due; empty when nothing is due.
  std::optional<int> pointsBefore;
  FIELDS(pointsBefore)
};

// A client that signs in has the level already, and claims no packs for it.
const OnSignIn kPayDueVipPacks([](Ledger& ledger) {
  // Adding 0 points sends the record through GrantVipPoints, which pays the packs between the
  // noted points and the present ones.
  if (ledger.State<DueVipPacks>().pointsBefore) ledger.Apply(VipPointsChange(0));
});

// The cards come in a few stacks, so that a large chest still fits on one page of the reveal.
void DrawCards(PowerUpCardData::Rarity rarity, int count, IdMap<int>& drawn) {
  std::vector<UniqueId> cards;
  for (const Def<PowerUpCardData>& card : Catalogue::Current().powerUpCards) {
    if (card->CardRarity() == rarity) cards.push_back(IdOf(card));
  }
  Utils::RandomizeItems(cards);
  // For 5 cards there are 2 stacks: the first two cards open one each, and the other three fall on
  // either at random. From 9 cards on there are 3 stacks. There are never more stacks than kinds
  // of this rarity, and with no such card nothing is drawn.
  const int stacks = std::min({count, count < 9 ? 2 : 3, static_cast<int>(cards.size())});
  for (int card = 0; card < count && stacks > 0; ++card)
    ++drawn[cards[card < stacks ? card : Random::Shared().Range(0, stacks)]];
}

// With the chance of their kind: every prize that is certain, and one of the others by its weight.
std::vector<ChestData::RewardChance> DrawPrizes(double chance,
                                                const std::vector<ChestData::RewardChance>& list) {
  std::vector<ChestData::RewardChance> won;
  // This single roll decides over the whole list, even over the prizes that are certain within it.
  if (chance < 1 && Random::Shared().Value() >= chance) return won;
  float weights = 0;
  std::optional<ChestData::RewardChance> drawn;
  for (const ChestData::RewardChance& prize : list) {
    if (prize.chance >= 1) {
      won.push_back(prize);
    } else if (prize.chance > 0) {
      weights += prize.chance;
      // Each prize replaces the one drawn so far with its share of the weights up to here. With
      // 0.2 and 0.3, the first is always taken, then the second replaces it in 0.3 / 0.5 = 60% of
      // cases, which leaves 40% for the first. The weights need not add up to 1.
      if (Random::Shared().Value() * weights <= prize.chance) drawn = prize;
    }
  }
  if (drawn) won.push_back(*drawn);
  return won;
}

ChestPrizes DrawSpecialPrizes(const ChestData& chest, int level) {
  ChestPrizes prizes;
  for (const auto& ammo : DrawPrizes(
           chest.ChanceAmmo(), ShellsFor(*Catalogue::Current().userProfileData, chest, level)))
    prizes.ammo.push_back({ammo.id, Random::Shared().Range(ammo.min, ammo.max + 1)});
  for (const auto& pass : DrawPrizes(chest.ChanceEnergy(), chest.FixedUnlimitedEnergys()))
    prizes.unlimitedEnergy.push_back(pass.id);
  for (const auto& custom : DrawPrizes(chest.ChanceCustoms(), chest.FixedPatternDecals())) {
    // Gear that the catalogue cannot find is left out of the prizes, although it has been drawn.
    if (const Def<TimedGearData> gear = FindGear(custom.id))
      prizes.patternDecal.push_back({custom.id, static_cast<int>(gear->Duration().TotalHours())});
  }
  const auto medal = Catalogue::Current().Find<CommanderMedalData>("CommanderMedal");
  if (const int medals = ServiceMedalsIn(chest); medals > 0 && medal)
    prizes.tokens.push_back({IdOf(medal), medals});
  return prizes;
}

// Both ends can come, since the chest's description names them.
int DrawAmount(Utils::Range range) {
  // The upper bound of the draw is exclusive, hence the 1 added to it. Fractions are cut off
  // first, so 10 to 20.9 draws from 10 to 20.
  return Random::Shared().Range(TruncateToInt(range.Min), TruncateToInt(range.Max) + 1);
}

ChestRewards Draw(const ChestData& chest, int level) {
  using enum PowerUpCardData::Rarity;
  ChestRewards rewards{.softCurrency = DrawAmount(chest.SoftReward()),
                       .hardCurrency = DrawAmount(chest.HardReward()),
                       .tankShredCurrency = DrawAmount(chest.TankShred()),
                       .specialPrizes = DrawSpecialPrizes(chest, level),
                       .chestId = chest.UniqueId()};
  // NCards is the total, and the guaranteed cards are part of it: 20 cards with minimums of 1, 2
  // and 5 leave 12 common ones. If the minimums exceed the total, the negative rest draws no
  // common card.
  const int certain =
      chest.MinGoldenLegendCards() + chest.MinLegendaryCards() + chest.MinRareCards();
  DrawCards(Common, chest.NCards() - certain, rewards.cards);
  DrawCards(Rare, chest.MinRareCards(), rewards.cards);
  DrawCards(Legendary, chest.MinLegendaryCards(), rewards.cards);
  DrawCards(GoldenLegend, chest.MinGoldenLegendCards(), rewards.cards);
  return rewards;
}

void GrantEnergy(Ledger& ledger, int amount) {
  if (amount <= 0) return;
  // Without this, energy that is due by time would be missing from the balance, and too much of
  // the reward would seem to fit.
  Recharge(ledger);
  const int before = ledger.user.energy;
  ledger.Apply(EnergyChange(false, amount));
  // What did not fit is seen from the balance, because Apply stops at the maximum. At 27 of 30, a
  // reward of 5 adds 3 and passes 2 to the hook.
  const int left = amount - (ledger.user.energy - before);
  if (left > 0) OnEnergyLeft::Run(ledger, left);
}

}  // namespace

Def<VipLevelData> Ledger::VipAt(DateTime time) const {
  // The negated form also covers a player without an ending date, since an empty date is not later
  // than any time.
  if (!(user.vipEndingDate > time)) return nullptr;
  // While packs are due, the level follows from the older points, so the server applies the same
  // level as the client shows.
  const auto& due = transaction.State<DueVipPacks>(user.id).pointsBefore;
  return Catalogue::Current().vipLevels.GetByVipPoints(due.value_or(user.vipPoints));
}

void Ledger::Grant(const IClaimable& claimable) {
  if (const auto* pack = As<ItemPack>(claimable)) GrantItem(*pack->Item(), pack->Amount());
  if (const auto* item = As<InventoryItem>(claimable)) GrantItem(*item, 1);
  if (const auto* change = As<IProfileChange>(claimable)) Apply(*change);
  // Ended coupons must make way before the new one is queued. Otherwise it would take the place of
  // the active one at once and overtake those that are waiting.
  if (As<CouponItem>(claimable)) AdvanceCoupons();
  if (const auto* coupon = As<DiscountCouponItem>(claimable))
    Queue(*coupon, now, user.activeCouponId, user.activeCouponExpiringDate, user.pendingCouponsIds);
  if (const auto* coupon = As<HcRewardCouponItem>(claimable))
    Queue(*coupon, now, user.activeVipHcRewardId, user.activeVipHcRewardExpiringDate,
          user.pendingVipHcRewardsIds);
}

void Ledger::Grant(const LocalAnnex& reward) {
  Apply(CurrencyChange(reward.softCurrency, reward.hardCurrency, reward.tankShredCurrency,
                       reward.pointCurrency));
  GrantEnergy(*this, reward.energy);
  Add(user.techTreePoints, reward.techTreePoints);
  if (reward.vipPoints > 0) {
    std::optional<int>& before = State<DueVipPacks>().pointsBefore;
    // A point count that is already noted stays. With 90 points and rewards of 20 and 15, the note
    // remains 90, and the later payment covers all levels up to 125.
    before = before.value_or(user.vipPoints);
    Add(user.vipPoints, reward.vipPoints);
  }
  for (const auto& [card, amount] : reward.powerUpCards)
    Add(user.cardCollection[IdOf(card)], amount);
  for (const auto& [ammo, amount] : reward.ammos) Add(user.ammoCollection[IdOf(ammo)], amount);
  for (const auto& [token, amount] : reward.tokens) Add(user.tokenCollection[IdOf(token)], amount);
  // This goes through GrantItem, so a tank that the player owns already is not added twice.
  for (const Def<TankData>& tank : reward.tanks) Grant(*tank->CreateItem());
  for (const Def<ChestData>& chest : reward.chests) Open(*chest);
  const auto shelve = [&](const auto& list) {
    for (const auto& data : list) Shelve(IdOf(data));
  };
  shelve(reward.patterns);
  shelve(reward.decals);
  shelve(reward.drones);
  shelve(reward.trails);
  shelve(reward.unlimitedEnergies);
  for (const Def<PackCouponData>& coupon : reward.cashCoupons) {
    Shelve(IdOf(coupon));
    // Shelve has just appended its entry, so the last one is this coupon. Its own lifetime
    // replaces the usual shelf time.
    user.inventoryItems.back().expiresAt = now + TimeSpan::FromHours(coupon->ExpirationHours());
  }
}

void Ledger::GrantPack(BuyablePackData& pack) {
  BecomeBuyer();
  for (const auto& claimable : pack.NewClaimables()) Grant(*claimable);
  // Chests in a pack are opened at once and not kept; a chest factory without chest data is passed
  // over.
  for (const auto& factory : pack.ClaimablesFactories()) {
    if (const auto chests = factory.As<ChestFactoryData>(); chests && chests->ChestData())
      Open(*chests->ChestData());
  }
  // The client offers a cycle's check-in pack only until it finds this record.
  if (const auto* sold = As<PackItemData>(pack);
      sold && sold->Category() == PackCategory::CheckInPack)
    user.extendRecord.offerPacks.push_back({sold->UniqueId(), "CheckInPack"});
}

void Ledger::GrantItem(const InventoryItem& item, int amount) {
  const UniqueId id = item.UniqueId();
  if (As<AmmoItem>(item)) Add(user.ammoCollection[id], amount);
  if (As<PowerUpCardItem>(item)) Add(user.cardCollection[id], amount);
  if (As<TokenItem>(item)) Add(user.tokenCollection[id], amount);
  if (const auto* tank = As<TankItem>(item); tank && !Tank(id))
    user.tanks.push_back(RecordOf(*tank));
  if (As<TimedGearItem>(item)) Shelve(id);
}

// The item does not run yet: it lies in the inventory until it is used or expires. Each entry has
// its own id, so two of the same item can be told apart.
void Ledger::Shelve(UniqueId itemId) {
  user.inventoryItems.push_back({.id = UniqueId::Generate(),
                                 .itemId = itemId,
                                 .expiresAt = now.AddDays(kShelfDays),
                                 .valid = true});
}

void Ledger::Apply(const IProfileChange& change) {
  // A change may carry several kinds of benefit, so each test stands alone and all that match are
  // booked.
  if (const auto* money = As<ICurrencyChange>(change)) {
    Add(user.softCurrency, money->SoftCurrency());
    Add(user.hardCurrency, money->HardCurrency());
    Add(user.tankShredCurrency, money->TankShredCurrency());
    Add(user.pointCurrency, money->PointCurrency());
  }
  if (const auto* energy = As<IEnergyChange>(change)) {
    const UserLocalProfileData& rules = *Catalogue::Current().userProfileData;
    const int most = user.paying ? rules.MaxEnergyPayingPlayer() : rules.MaxEnergyNormalPlayer();
    // Filling up starts from the maximum, anything else from the present energy, and the result
    // stays between 0 and the maximum. GrantEnergy relies on this to find the surplus.
    user.energy = Clamp((energy->MaxOut() ? most : user.energy) + energy->Energy(), 0, most);
  }
  if (const auto* vip = As<IVipChange>(change)) {
    // This must come before the ending date moves, because it checks whether the VIP time has run
    // out.
    GrantRenewalBonus();
    user.vipInitialDate = user.vipInitialDate.value_or(now);
    // The start is set anew only if no VIP time is running; an extension keeps the old start. It
    // too needs the ending date as it was.
    if (!(user.vipEndingDate > now)) State<VipTime>().since = now;
    // Time is added to whichever is later, now or the old end. With 2 days left, 30 more give 32;
    // after a lapse, the 30 count from now.
    user.vipEndingDate = std::max(user.vipEndingDate.value_or(now), now) + vip->Duration();
    // The benefits depend on the level, which Vip() finds only once the new ending date is in
    // place.
    UpdateVipBenefits();
  }
  if (const auto* points = As<IVipPointsChange>(change)) GrantVipPoints(points->VipPoints());
  if (const auto* points = As<ITechPointsChange>(change))
    Add(user.techTreePoints, points->TechPoints());
  if (const auto* pass = As<IFreeEnergyChange>(change))
    user.freeEnergyEndingDate =
        std::max(user.freeEnergyEndingDate.value_or(now), now + pass->Duration());
  if (As<INicknameChange>(change)) Add(user.availableNicknameChanges, 1);
}

void Ledger::GrantVipPoints(int points) {
  // Taking the note away is what keeps its packs from being paid again. It also has to be gone
  // before UpdateVipBenefits, which would otherwise still work with the older level.
  const int before =
      std::exchange(State<DueVipPacks>().pointsBefore, std::nullopt).value_or(user.vipPoints);
  Add(user.vipPoints, points);
  const int after = user.vipPoints;
  for (const Def<VipLevelData>& level : Catalogue::Current().vipLevels) {
    // Pays levels above the old points and up to the new ones. From 100 to 300, levels that need
    // 200 and 300 pay, while one that needs 100 has been paid before. If a pack brings VIP points
    // itself, the inner call starts from the raised balance, and since `after` is fixed here, no
    // level is paid twice.
    if (level->VipPointsNeeded() <= before || level->VipPointsNeeded() > after) continue;
    if (const auto pack = Catalogue::Current().packs.Get(level->PackReward())) GrantPack(*pack);
  }
  UpdateVipBenefits();
}

// The bonus is paid once: when a player whose VIP time has run out buys more of it.
void Ledger::GrantRenewalBonus() {
  // The mark is set last, after the other two tests have passed, so a first purchase or an
  // extension in time does not use up the bonus.
  if (!user.vipEndingDate || Vip() || std::exchange(user.extendRecord.isRenewSubscription, true))
    return;
  if (const auto& bonus = User::Activity::Current().RenewSubscriptionBonus) Grant(*bonus);
}

void Ledger::UpdateVipBenefits() {
  const Def<VipLevelData> vip = Vip();
  if (!vip) return;
  for (UserOrder& order : user.pendingOrders) {
    if (order.itemType.starts_with("commander")) continue;
    // Waits are computed from the time without VIP and not from the present one, so repeated calls
    // do not shorten them further and further.
    const TimeSpan wait =
        HastenedWait(order.deliverTimeNoVip - order.timestamp, vip->UpgradeSpeedMultiplier());
    // A wait that cards or clan mates have shortened may end sooner still.
    order.deliverTime = std::min(order.deliverTime, order.timestamp + wait);
  }
  // The second parameter is a pointer to the member that holds the definition's id, as each kind
  // of record names it differently.
  const auto prolong = [&](auto& owned, auto definitionId) {
    for (auto& piece : owned) {
      // Pieces that have expired are not revived, and those without a purchase time or a plain end
      // offer nothing to compute from.
      const Def<TimedGearData> gear = FindGear(piece.*definitionId);
      if (!gear || !gear->AffectedByVIP() || piece.expiresAt <= now || !piece.boughtTime ||
          !piece.expiresAtNoVip)
        continue;
      // The whole life is stretched from the purchase on: 24 hours with a factor of 1.5 end 36
      // hours after buying. Starting from the end without VIP makes a second call give the same
      // result.
      piece.expiresAt =
          *piece.boughtTime + (*piece.expiresAtNoVip - *piece.boughtTime) * vip->CustomBonusTime();
    }
  };
  prolong(user.decals, &UserDecal::decalId);
  prolong(user.patterns, &UserPattern::patternId);
  prolong(user.drones, &UserDrone::droneId);
  for (std::optional<UserChestSlot>& slot : user.chestSlots) {
    // Empty slots and chests that are not being opened have no wait to shorten.
    if (!slot || !slot->timeOpened || !slot->deliverTime || !slot->deliverTimeNoVip) continue;
    const TimeSpan wait =
        HastenedWait(*slot->deliverTimeNoVip - *slot->timeOpened, vip->ChestSpeedMultiplier());
    slot->deliverTime = std::min(*slot->deliverTime, *slot->timeOpened + wait);
  }
}

void Ledger::AdvanceCoupons() {
  const Catalogue& all = Catalogue::Current();
  Advance(all.iapDiscountCoupons, now, user.activeCouponId, user.activeCouponExpiringDate,
          user.pendingCouponsIds);
  Advance(all.hcRewardCoupons, now, user.activeVipHcRewardId, user.activeVipHcRewardExpiringDate,
          user.pendingVipHcRewardsIds);
}

UniqueId Ledger::GrantGear(const TimedGearData& data, TimeSpan duration, int requiredTier) {
  const Def<VipLevelData> vip = data.AffectedByVIP() ? Vip() : nullptr;
  const TimeSpan life =
      TimeSpan::FromSeconds(duration.TotalSeconds() * (vip ? vip->CustomBonusTime() : 1));
  // Both ends are stored, the one with the VIP bonus and the plain one. UpdateVipBenefits needs
  // the plain one when the player's level changes later.
  const UserCustom piece{UniqueId::Generate(), now + life, now + duration, now, requiredTier};
  const auto keep = [&](auto& owned, auto& told) {
    // The same piece goes into the record and into the receipt, so both carry the same id and
    // times.
    told.push_back(owned.emplace_back(piece, data.UniqueId()));
  };
  if (As<TankDecalData>(data)) keep(user.decals, receipt.decals);
  if (As<TankPatternData>(data)) keep(user.patterns, receipt.patterns);
  if (As<DronePowerUpData>(data)) keep(user.drones, receipt.drones);
  if (As<TankTrailData>(data)) keep(user.trails, receipt.trails);
  return piece.id;
}

ChestRewards Ledger::Open(const ChestData& chest) {
  // The contents are drawn once, put into the receipt and granted from there, so the client is
  // told exactly what the record gets.
  Grant(receipt.chestRewards.emplace_back(Draw(chest, PlayerLevel())));
  return receipt.chestRewards.back();
}

void Ledger::Grant(const ChestRewards& rewards) {
  Apply(CurrencyChange(rewards.softCurrency, rewards.hardCurrency, rewards.tankShredCurrency,
                       rewards.PointCurrency));
  for (const auto& [card, count] : rewards.cards) Add(user.cardCollection[card], count);
  for (const auto& [ammo, amount] : rewards.specialPrizes.ammo)
    Add(user.ammoCollection[ammo], amount);
  // Passes and customs go to the inventory and do not start at once, so their time is not lost
  // while the player has no use for them.
  for (const UniqueId pass : rewards.specialPrizes.unlimitedEnergy) Shelve(pass);
  for (const ItemDuration& custom : rewards.specialPrizes.patternDecal) Shelve(custom.id);
  for (const auto& [token, amount] : rewards.specialPrizes.tokens)
    Add(user.tokenCollection[token], amount);
  // Contents without a medal leave the one that the player has.
  if (rewards.championshipMedal) user.championshipMedal = rewards.championshipMedal;
}

}  // namespace LocalServer
