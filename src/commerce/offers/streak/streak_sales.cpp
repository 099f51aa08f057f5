/*
 * Handles the money side of a streak apart from its popup: it buys an offer, books the final prize
 * in the local profile and turns that prize into tiles. A paid order triggers a refresh of the
 * remote offers, which moves the series on.
 */
#include "commerce/offers/streak/streak_sales.h"

#include "app/catalogue.h"
#include "app/requests/chests.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "data/chests/chest_data.h"
#include "data/packs/remote_offer_data.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"

// The refresh is requested before `finished` runs, and only for a paid order. `finished` is called
// for an unpaid order too, and may be empty.
void App::BuyStreakOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency,
                         OfferResult finished) {
  BuyOfferedPack(std::move(item), currency, [finished](const OrderPtr& order) {
    if (WasPaid(order)) RemoteOffersManager().RefreshOffers();
    if (finished) finished(order);
  });
}

void App::BookStreakPrize(const HandlerResponses::OfferStreakFinalPrize& prize) {
  User::LocalProfile& profile = UserProfile();
  // A negative amount counts as 0, so a prize of -5 takes nothing away, and the saturating sum
  // stops at its limit instead of overflowing.
  profile.SetHardCurrency(User::SaturatingAdd(profile.HardCurrency(), std::max(prize.hard, 0)));
  profile.SetSoftCurrency(User::SaturatingAdd(profile.SoftCurrency(), std::max(prize.soft, 0)));
  profile.SetTechPoints(User::SaturatingAdd(profile.TechPoints(), std::max(prize.globalTech, 0)));
  for (const HandlerResponses::ChestRewards& chest : prize.chests) profile.Reward(chest);
  App::GetInventory();  // Loads the customs from the chests.
}

// Currencies come first, then chests from diamond down to common. Each kind of chest gets one
// tile: `chest_gold` = 3 gives a single `Legendary` tile with the amount 3.
std::vector<ui::RewardLook> App::LooksOfStreakPrize(const OfferStreakReward& prize) {
  LocalAnnex goods;
  goods.softCurrency = prize.soft;
  goods.hardCurrency = prize.hard;
  goods.techTreePoints = prize.globalTech;
  std::vector<ui::RewardLook> looks = Rewards::LooksOf(goods);
  const std::pair<int, ChestType> chests[] = {{prize.chest_diamond, ChestType::Diamond},
                                              {prize.chest_platinum, ChestType::Platinum},
                                              {prize.chest_gold, ChestType::Legendary},
                                              {prize.chest_silver, ChestType::Rare},
                                              {prize.chest_bronze, ChestType::Common}};
  for (const auto& [count, type] : chests) {
    if (count < 1) continue;
    const auto chest = std::ranges::find(Chests(), type, &ChestData::ChestType);
    // A chest type that the catalogue lacks gets no tile.
    if (chest == Chests().end()) continue;
    LocalAnnex one;
    one.chests = {*chest};
    looks.push_back(Rewards::LooksOf(one).at(0));
    looks.back().amount = count;
  }
  return looks;
}
