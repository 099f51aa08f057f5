/*
 * Turns reward bundles from chests, tournaments, emails and activities into changes of the local
 * profile. A bundle is usually reported first, then its amounts are added to the balances, then
 * its cards, ammo, tanks and tokens go into the inventory. Both email overloads share one helper
 * for the plain amounts and pass their chests on to the chest reward method. Several paths end by
 * telling the host that the inventory is stale or by requesting it, since part of a bundle is not
 * added locally.
 */
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/progression.h"
#include "data/activity/activity.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_kinds.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/competition/tournament.h"
#include "profile/local/state.h"

namespace User {
namespace {

using HandlerResponses::ItemAmount;
using Kind = ObtainedItem::Kind;

void Report(std::string_view reason, std::initializer_list<std::pair<Currency, int>> gains) {
  // An empty reason is how a caller applies a reward without currency reports.
  if (reason.empty()) return;
  for (const auto& [currency, amount] : gains)
    Analytics::ChangeCurrencyAnalytics(currency, amount, reason);
}

void GrantCards(Inventory& inventory, const IdMap<int>& cards) {
  // The catalogue lookup may find nothing for an id; `Grant` then skips that entry and the rest
  // are still added.
  for (const auto& [id, amount] : cards)
    Grant(inventory, Catalogue::Current().powerUpCards.Get(id), amount);
}

void GrantAmmo(Inventory& inventory, const std::vector<ItemAmount>& ammo) {
  for (const auto& [id, amount] : ammo) Grant(inventory, Catalogue::Current().ammo.Get(id), amount);
}

// The other kinds arrive with the server's inventory.
void GrantIfForCommanders(Inventory& inventory, const Def<TokenData>& token, int amount) {
  // The casts give null for the other token kinds, so those pass through without any change.
  if (token.As<CommanderFragmentData>() || token.As<CommanderMedalData>())
    GrantTokens(inventory, token, amount, false);
}

}  // namespace

void LocalProfile::Reward(const ChestRewards& rewards, std::string_view reason) {
  // Mind the argument order: this report takes hard currency first, while `AddCurrencies` below
  // takes soft currency first.
  ReportHardAndSoft(rewards.hardCurrency, rewards.softCurrency, reason);
  AddCurrencies(rewards.softCurrency, rewards.hardCurrency, rewards.tankShredCurrency,
                rewards.PointCurrency);
  // Tank shreds have a report of their own, sent for this one reason, because `ReportHardAndSoft`
  // doesn't cover them.
  if (reason == "ClaimChampionshipReward")
    Analytics::SendTankTokenChangeThinkingLogEvent("AddForClaimChampionship",
                                                   rewards.tankShredCurrency);

  GrantCards(Inventory(), rewards.cards);
  GrantAmmo(Inventory(), rewards.specialPrizes.ammo);
  for (const auto& [id, amount] : rewards.specialPrizes.tokens) {
    const Def<TokenData> token = IData::TankTokenDatas().Get(id);
    GrantIfForCommanders(Inventory(), token, amount);
    // Each known token is reported, even of a kind that `GrantIfForCommanders` has just left out
    // of the local inventory.
    if (token && !reason.empty()) Analytics::GetFragmentOrMedal(id, reason, amount);
  }
  for (const auto& [token, amount] : rewards.tokens)
    GrantIfForCommanders(Inventory(), token, amount);
  // Tokens skipped above are not in the local inventory yet, so the host has to know that it is
  // out of date.
  ProfileHost::Current().MarkInventoryStale();
}

void LocalProfile::TournamentReward(const HandlerResponses::TournamentChestRewards& rewards) {
  Report("ClaimTournamentRewards", {{Currency::Hard, rewards.hardCurrency},
                                    {Currency::Soft, rewards.softCurrency},
                                    {Currency::GlobalTechPoints, rewards.techTreePoints}});
  AddCurrencies(rewards.softCurrency, rewards.hardCurrency);
  // Tech points and score go through their change objects, as in `ApplyAnnexAmounts`, rather than
  // through `AddCurrencies`.
  ApplyTechPointsChange(TechPointsChange(rewards.techTreePoints));
  ApplyScoreChange(ScoreChange(rewards.score));
  GrantCards(Inventory(), rewards.cards);
  GrantAmmo(Inventory(), rewards.specialPrizes.ammo);
  GrantAmmo(Inventory(), rewards.ammos);
}

void LocalProfile::ApplyEmailAnnex(const LocalAnnex& annex, std::span<const ChestRewards> rewards,
                                   bool closeScreen, bool openChest, std::string_view reason) {
  Report(reason, {{Currency::Soft, annex.softCurrency},
                  {Currency::Hard, annex.hardCurrency},
                  {Currency::GlobalTechPoints, annex.techTreePoints},
                  {Currency::TechPoints, annex.localTechTreePoints}});
  // Balances change before any item is added or any window is shown.
  ApplyAnnexAmounts(annex);
  for (const auto& [card, amount] : annex.powerUpCards) Grant(Inventory(), card, amount);
  for (const auto& [ammo, amount] : annex.ammos) Grant(Inventory(), ammo, amount);
  for (const auto& tank : annex.tanks) GrantTank(tank);

  // The opening is shown before the chests are applied. `openChest` controls just this display:
  // the loop below grants the chests either way.
  if (openChest && !rewards.empty())
    ProfileHost::Current().ShowRewardsChestsOpening(rewards, closeScreen);
  for (const ChestRewards& chest : rewards) Reward(chest, reason);

  for (const auto& coupon : annex.coupons) {
    // The coupon is created from the definition that the data holds now, not from the one in the
    // annex, so a coupon that is no longer known is skipped.
    const Def<PackCouponData> known = IData::IapDiscountCoupons().Get(IdOf(coupon));
    if (!known) continue;
    QueueCoupon(known->CreateItem());
    ProfileHost::Current().RefreshCouponWindows();
  }
  for (const auto& [token, amount] : annex.tokens) {
    // Tokens here count as coming from a pack, while the overload for the server's annex passes
    // false.
    GrantTokens(Inventory(), token, amount, true);
    if (token) Analytics::GetFragmentOrMedal(IdOf(token), reason, amount);
  }
  ProfileHost::Current().GetInventory();
}

void LocalProfile::ApplyEmailAnnex(const HandlerResponses::Email::Annex& annex,
                                   std::span<const ChestRewards> rewards, std::string_view reason) {
  Report(reason, {{Currency::Hard, annex.hardCurrency},
                  {Currency::Soft, annex.softCurrency},
                  {Currency::TankShred, annex.tankShredCurrency},
                  {Currency::GlobalTechPoints, annex.techTreePoints},
                  {Currency::TechPoints, annex.localTechTreePoints}});
  ApplyAnnexAmounts(annex);
  for (const auto& [id, card] : annex.powerUpCards)
    Grant(Inventory(), IData::PowerUpCards().Get(id), card.amount);
  GrantAmmo(Inventory(), annex.ammos);
  // An id without tank data gives an empty definition, which `GrantTank` ignores.
  for (const UniqueId id : annex.tanks) GrantTank(IData::Tanks().Get(id));
  for (const auto& token : annex.tokens)
    GrantTokens(Inventory(), IData::TankTokenDatas().Get(token.id), token.amount, false);
  // The reason is not passed on to the chests, unlike in the overload for `LocalAnnex`.
  for (const ChestRewards& chest : rewards) Reward(chest);
  if (annex.vipDays > 0) ApplyVipChange(VipChange(TimeSpan::FromDays(annex.vipDays)));
  ProfileHost::Current().GetInventory();
}

void LocalProfile::ApplyAnnexAmounts(const HandlerResponses::Email::AnnexAmounts& annex) {
  AddCurrencies(annex.softCurrency, annex.hardCurrency, annex.tankShredCurrency,
                annex.pointCurrency);
  // Don't set the level here: its setter would claim packs.
  SetVipPoints(SaturatingAdd(VipPoints(), annex.vipPoints));
  // The free room must be measured before the energy changes. With a maximum of 30, an energy of
  // 25 and a gift of 10, the room is 5, and the host is told that 5 are left over. Measured
  // afterwards, the room would already be used up.
  const int room = MaxEnergy() - Energy();
  ApplyEnergyChange(EnergyChange(false, annex.energy));
  if (annex.energy > room) ProfileHost::Current().EnergyLeft(annex.energy - room);
  ApplyTechPointsChange(TechPointsChange(annex.techTreePoints));
  // Local tech points go to the equipped tank, apart from the global ones in the line above.
  AddEquippedTankTechPoints(annex.localTechTreePoints);
  ApplyScoreChange(ScoreChange(annex.score));
}

void LocalProfile::GrantTank(const Def<TankData>& tank) {
  // A tank already owned is neither added again nor announced, so a repeated grant raises no
  // events.
  if (!tank || HasTank(tank)) return;
  Inventory().Add(tank->CreateItem());
  TankPurchased.Raise();
  TankUnlocked.Raise(tank);
}

void LocalProfile::ShowReward() {
  const std::optional<LocalAnnex>& bonus = Activity::Current().RenewSubscriptionBonus;
  if (!bonus) return;
  std::vector<ObtainedItem> items;
  // The list is for display and leaves out some parts of the annex, such as soft currency and
  // tanks. `ApplyEmailAnnex` below does the granting, so a new kind of reward may need a change in
  // both places.
  if (bonus->hardCurrency > 0) items.push_back({Kind::HardCurrency, bonus->hardCurrency});
  if (bonus->vipPoints > 0) items.push_back({Kind::VipPoints, bonus->vipPoints});
  for (const auto& pattern : bonus->patterns) items.push_back({Kind::Custom, 1, pattern});
  for (const auto& decal : bonus->decals) items.push_back({Kind::Custom, 1, decal});
  for (const auto& [ammo, amount] : bonus->ammos) items.push_back({Kind::Ammo, amount, ammo});
  ProfileHost::Current().ShowObtainedItems(std::move(items), true);
  // There are no chests to open, and the empty reason keeps `Report` silent.
  ApplyEmailAnnex(*bonus, {}, true, false, {});
}

void LocalProfile::FackBookRewardHandler() {
  if (const auto& reward = Data().ConcernFbReward()) {
    Report("FaceBookReward", {{Currency::Hard, reward->hardCurrency}});
    std::vector<ObtainedItem> items;
    // Hard currency is the one part added locally. Patterns and energy passes are merely listed
    // for the window, and ids that the data doesn't know are left out of it.
    if (reward->hardCurrency > 0) {
      AddCurrencies(0, reward->hardCurrency);
      items.push_back({Kind::HardCurrency, reward->hardCurrency});
    }
    for (const UniqueId id : reward->patterns) {
      if (const auto pattern = IData::TankPatterns().Get(id))
        items.push_back({Kind::Custom, 1, pattern});
    }
    for (const UniqueId id : reward->unlimitedEnergiess) {
      if (const auto pass = Catalogue::Current().unlimitedEnergyPacks.Get(id))
        items.push_back({Kind::UnlimitedEnergy, 1, pass});
    }
    ProfileHost::Current().ShowObtainedItems(std::move(items), false);
  }
  // Runs even when there is no reward to show.
  ProfileHost::Current().GetInventory();
}

void LocalProfile::PraiseReviewHandler() {
  // Nothing is applied here: the host claims the annex, and without one the call does nothing.
  if (const auto& reward = Activity::Current().PraiseReview)
    ProfileHost::Current().ClaimEmailAnnexRewards(*reward);
}

}  // namespace User
