/*
 * Turns packs and opened chests into cards of the reveal popup, and has the profile book chest
 * contents. A pack comes either as a server record, which is merged into a chest record, or as a
 * bought item, whose factories are read one by one. Both routes fill the popup's `ObtainData` and
 * end with `FinishAdd`, except that a bought pack with a chest goes to
 * `TierOfferRewardsDeliverController`. Functions that fetch the popup first check
 * `ScreenManager()`; the booking of chests does not depend on it.
 */
#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/personal/tier_offer_rewards_deliver_controller.h"
#include "core/analytics/events/commerce/chests.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/change_factories.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/game_data/pack.h"
#include "profile/local_profile.h"
#include "ui/screens/keys.h"

namespace App {
namespace {

// An empty optional compares as less than 0, so a missing amount is skipped like a zero or
// negative one. The addition runs in double because two ints can overflow: 2,000,000,000 +
// 1,000,000,000 does not fit in an int.
void AddGain(int& sum, std::optional<int> gain) {
  if (gain > 0) sum = TruncateToInt(static_cast<double>(sum) + *gain);
}

// Adds prizes without a duration of their own: these last as long as their definitions say.
void AppendPrizes(std::vector<HandlerResponses::ItemDuration>& prizes,
                  const std::vector<UniqueId>& ids) {
  for (const UniqueId id : ids) prizes.push_back({id});
}

// A pack can start a time of unlimited energy at once, which has no definition. It is shown like
// the inventory's item of the same duration.
Def<UnlimitedEnergyData> SupplyLike(const FreeEnergyChange& change) {
  const auto& supplies = Catalogue::Current().unlimitedEnergyPacks;
  // The first supply with exactly this duration wins. Without a match the result is null.
  const auto found = std::ranges::find(supplies, change.Duration(),
                                       [](const auto& one) { return one->Duration(); });
  return found == supplies.end() ? nullptr : *found;
}

}  // namespace

void SetPackRewardDisplay(const HandlerResponses::Metagame::Pack& pack,
                          HandlerResponses::ChestRewards rewards) {
  if (!ScreenManager()) return;
  // `rewards` is a copy, so merging the pack into it leaves the caller's record unchanged.
  AddGain(rewards.hardCurrency, pack.hard);
  AddGain(rewards.softCurrency, pack.soft);
  AddGain(rewards.score, pack.score);
  AddGain(rewards.techTreePoints, pack.techPoints);
  AddGain(rewards.tankShredCurrency, pack.tankShred);
  HandlerResponses::ChestPrizes& prizes = rewards.specialPrizes;
  AppendPrizes(prizes.patternDecal, pack.decals);
  AppendPrizes(prizes.patternDecal, pack.patterns);
  AppendPrizes(prizes.trails, pack.trails);
  // The pack's drones replace those of `rewards`, while the other lists grow. A pack without
  // drones leaves the earlier ones in place.
  if (!pack.drones.empty()) prizes.drones.clear();
  AppendPrizes(prizes.drones, pack.drones);
  std::ranges::copy(pack.ammo, std::back_inserter(prizes.ammo));
  for (const HandlerResponses::TokenReward& token : pack.tokens)
    rewards.tokens.push_back({TankTokenDatas().Get(token.id), token.amount});

  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->SetRewardDisplay(rewards, popup->ObtainData);
  popup->FinishAdd();
}

void PackAmounts::ShowIn(ObtainItemData& data) const {
  data.Clear();
  data.AddPositive(ItemType::HardCurrency, hard);
  data.AddPositive(ItemType::Technology_Public, tech);
  data.AddPositive(ItemType::SoftCurrency, soft);
}

// Reads just the first factory of each kind, and a kind that the pack lacks counts as 0. The three
// ints are returned by position as hard, soft, tech, and `DeliverRewardsDisplay` unpacks them in
// that order; a swap would still compile.
PackAmounts AmountsOf(const PackItemData& pack) {
  const auto currency = pack.FirstFactory<CurrencyFactoryData>();
  const auto techPoints = pack.FirstFactory<TechPointsFactoryData>();
  return {currency ? currency->HardCurrency() : 0, currency ? currency->SoftCurrency() : 0,
          techPoints ? techPoints->TechPointsChange() : 0};
}

bool DeliverRewardsDisplay(const PackItem& item) {
  if (!ScreenManager()) return false;
  const Def<PackItemData> pack = item.Data();
  const auto [hard, soft, tech] = AmountsOf(*pack);
  if (pack->FirstFactory<ChestFactoryData>()) {
    Get<TierOfferRewardsDeliverController>().DeliverRewards(pack, hard, soft, tech);
    return true;
  }

  const auto popup = ui::Get<ObtainItemPopupView>();
  ObtainItemData& data = popup->ObtainData;
  // This clears the popup's data, so it must come before the loop, or it would wipe the cards
  // added there.
  PackAmounts{hard, soft, tech}.ShowIn(data);
  for (const Def<ClaimableFactoryData>& factory : pack->ClaimablesFactories()) {
    if (const auto customs = factory.As<TankCustomsFactoryData>())
      data.Add(customs->TankCustomsData());
    if (const auto ammo = factory.As<AmmoFactoryData>())
      data.Add(ObtainAmmoData(ammo->Ammo(), ammo->Amount()));
    if (const auto energy = factory.As<FreeEnergyFactoryData>())
      data.Add(SupplyLike(energy->FreeEnergyChange()));
    if (const auto tokens = factory.As<TokenFactoryData>())
      data.Add(ObtainTokenData(tokens->TokenData(), tokens->Amount()));
  }
  return popup->FinishAdd();
}

void HandleChestReward(const Def<ChestData>& chest,
                       std::span<const HandlerResponses::ChestRewards> rewards, bool refreshdata) {
  if (rewards.size() > 1 && ScreenManager())
    ui::Get<ObtainItemPopupView>()->SetRewardDisplay(rewards);
  for (const HandlerResponses::ChestRewards& one : rewards)
    HandleChestReward(chest, one, refreshdata);
}

void HandleChestReward(const Def<ChestData>& chest, const HandlerResponses::ChestRewards& rewards,
                       bool refreshdata) {
  // Booking comes before the announcement below. A caller that has already booked the contents
  // must pass false, or they count twice.
  if (refreshdata) UserProfile().Reward(rewards);
  UserProfile().ChestOpenedHandler(chest, rewards);
  Analytics::OpenChest(chest, 0, rewards);
}

void HandleChestError() { UserProfile().ChestErrorHandler(); }

HandlerResponses::ChestRewards ChestRewardsCumulative(
    std::span<const HandlerResponses::ChestRewards> rewards) {
  if (rewards.empty()) return {};
  // Fields that the loop does not touch, such as `score` and `tokens`, keep the values of the
  // first record alone.
  HandlerResponses::ChestRewards sum = rewards[0];
  HandlerResponses::ChestPrizes& prizes = sum.specialPrizes;
  for (const HandlerResponses::ChestRewards& added : rewards.subspan(1)) {
    AddGain(sum.techTreePoints, added.techTreePoints);
    AddGain(sum.softCurrency, added.softCurrency);
    AddGain(sum.hardCurrency, added.hardCurrency);
    for (const auto& [id, count] : added.cards) AddGain(sum.cards[id], count);
    std::ranges::copy(added.specialPrizes.patternDecal, std::back_inserter(prizes.patternDecal));
    std::ranges::copy(added.specialPrizes.unlimitedEnergy,
                      std::back_inserter(prizes.unlimitedEnergy));
    // Ammunition is merged by id, unlike the customs above, which are appended even if they
    // repeat. With 3 of an id held, 2 more make one entry of 5; an id not yet held gets its own
    // entry.
    for (const HandlerResponses::ItemAmount& ammo : added.specialPrizes.ammo) {
      const auto held = std::ranges::find(prizes.ammo, ammo.id, &HandlerResponses::ItemAmount::id);
      held == prizes.ammo.end() ? prizes.ammo.push_back(ammo) : AddGain(held->amount, ammo.amount);
    }
  }
  return sum;
}

}  // namespace App
