/*
 * Flattens an annex into a list of entries to show, each with a definition or none, a kind and an
 * amount. GetList calls the helpers of Entries one after another, and the order of those calls is
 * the order of the result. Thumbnail later finds an entry's picture through its definition.
 */
#include "data/rewards/reward_list.h"

#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"

namespace PassportUtil {
namespace {

using enum PassportRewardItemType;

template <class... Cards>
bool ActsOnParts(const Def<TokenData>& token) {
  // The first cast guards the second: a token that is not of the class gives none and is not
  // dereferenced. One matching class with a part type other than Null is enough.
  return ((token.As<Cards>() && token.As<Cards>()->UsePartItemType() != UsePartItemType::Null) ||
          ...);
}

bool IsPartItem(const Def<TokenData>& token) {
  return ActsOnParts<PartUpgradeDiscountCard, PartFinishUpgradeCard, PartReduceWaitTimeCard>(token);
}

struct Entries {
  void Counter(PassportRewardItemType kind, int amount) {
    // Amounts of 0 or less make no entry. Amounts() below has no such test, so a listed item with
    // 0 still shows.
    if (amount >= 1) list.push_back({nullptr, kind, amount});
  }
  void Each(PassportRewardItemType kind, const auto& definitions) {
    // Repeats are not grouped: the same chest twice makes two entries of 1.
    for (const auto& definition : definitions) list.push_back({definition, kind, 1});
  }
  void Amounts(PassportRewardItemType kind, const auto& amounts) {
    for (const auto& [data, amount] : amounts) list.push_back({data, kind, amount});
  }
  void Tokens(const std::vector<TokenItemReward>& tokens, bool partItems) {
    for (const auto& [token, amount] : tokens) {
      // GetList calls this once with each flag, so every token lands in exactly one of two places
      // in the list.
      if (IsPartItem(token) == partItems) list.push_back({token, TankToken, amount});
    }
  }

  std::vector<RewardEntry> list;
};

}  // namespace

Asset<Sprite> RewardEntry::Thumbnail() const {
  if (const Def<TokenData> token = item.As<TokenData>()) return token->Thumbnail();
  // For a counter the item is none, and dynamic_cast of a null pointer gives null, so it ends
  // without a picture, as does a definition that is no IThumbnail.
  const auto* pictured = dynamic_cast<const IThumbnail*>(item.get());
  return pictured ? pictured->Thumbnail() : nullptr;
}

std::vector<RewardEntry> GetList(const LocalAnnex& annex, bool isAmmoGroup) {
  Entries entries;
  entries.Tokens(annex.tokens, false);
  entries.Each(Drone, annex.drones);
  entries.Counter(TankShredCurrency, annex.tankShredCurrency);
  entries.Each(Trail, annex.trails);
  entries.Each(Patterns, annex.patterns);
  entries.Each(Decals, annex.decals);
  // The tokens held back by the first call: those that act on parts come after the decals.
  entries.Tokens(annex.tokens, true);
  entries.Each(UnlimitedEnergies, annex.unlimitedEnergies);
  entries.Counter(Energy, annex.energy);
  entries.Each(Chests, annex.chests);
  // Counts entries, whatever their amounts. Amounts of 10, 20 and 30 make one entry of 60 that
  // carries the first one's definition; with two or four entries each stands alone. The sum is
  // taken in double, as three ints may exceed the range of int.
  if (const auto& ammos = annex.ammos; isAmmoGroup && ammos.size() == 3) {
    entries.list.push_back(
        {ammos[0].data, AmmoGroup,
         TruncateToInt(double{0} + ammos[0].amount + ammos[1].amount + ammos[2].amount)});
  } else {
    entries.Amounts(Ammos, ammos);
  }
  entries.Counter(LegendaryCard, annex.legendaryCard);
  entries.Counter(RareCards, annex.rareCards);
  entries.Counter(CommonCards, annex.commonCards);
  entries.Each(Tanks, annex.tanks);
  entries.Counter(HardCurrency, annex.hardCurrency);
  entries.Counter(SoftCurrency, annex.softCurrency);
  entries.Counter(TechTreePoints, annex.techTreePoints);
  entries.Counter(LocalTechTreePoints, annex.localTechTreePoints);
  entries.Counter(Score, annex.score);
  entries.Counter(VipPoints, annex.vipPoints);
  entries.Amounts(PowerUpCards, annex.powerUpCards);
  entries.Each(Coupons, annex.coupons);
  entries.Each(CashCoupons, annex.cashCoupons);
  // A member of a local object is not moved on return by itself; without std::move the list would
  // be copied.
  return std::move(entries.list);
}

}  // namespace PassportUtil
