/*
 * Chooses the player's pack offers for the carousel by the offer type in the A/B test's
 * configuration. One type returns the running offers whose packs can be bought; the others settle
 * on a single pack and then look up the player's offer for it. That pack is remembered between
 * calls, so a type that picks nothing new goes on with the earlier choice. A pack therefore
 * appears only while the player also has a dated offer for it.
 */
#include "commerce/offer_carousel/chosen_offers.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "commerce/offers/offers_stats.h"
#include "commerce/offers/user_offers_manager.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"

namespace {

using ABTestManager::OffersConfig;
using PackDef = Def<PackItemData>;

constexpr UniqueId kPrivatePack = "26a3edc7-81e9-f415-7bb7-b951dfc3b4a7"_id;

// The fifth character of a pack's name tells its tier.
int TierOfOffer(UniqueId packId) {
  const PackDef pack = App::Packs().Get(packId);
  const std::string name = pack ? pack->AssetName() : "";
  // An unknown pack has an empty name and so gets -1, which is below every real tier.
  return name.size() > 4 && name[4] >= '0' && name[4] <= '9' ? name[4] - '0' : -1;
}

// The cheapest pack on sale that fits.
PackDef DoOfferPackSearch(const std::function<bool(const PackDef&)>& fits) {
  std::vector<PackDef> packs = OffersStatsController::Offers();
  std::erase_if(packs, [&](const PackDef& pack) {
    // A pack must pass the caller's test, be open to purchase and be unlocked for this player.
    return !fits(pack) || !OffersStatsController::PackCanBuy(*pack) ||
           !App::UserProfile().IsPackUnlockedTournamentMedal(*pack->CreatePackItem());
  });
  const auto price = [](const PackDef& pack) {
    return pack->BaseStoreInfo().IapId()->ExpectedPriceTier();
  };
  // Of several packs in the lowest price tier, the first in the list is taken.
  const auto cheapest = std::ranges::min_element(packs, {}, price);
  return cheapest == packs.end() ? nullptr : *cheapest;
}

// This is null also for a known pack that can't be bought now, so it serves as a test of
// availability.
PackDef PackWith(UniqueId id) {
  return DoOfferPackSearch([id](const PackDef& pack) { return pack->UniqueId() == id; });
}

// Some offers leave the pack that was chosen last in its place.
struct LastChoice {
  PackDef pack;
};

// The pack of the highest tier, or else one that is for newcomers.
PackDef TierOrPrivatePack(const PackDef& last) {
  // The active offer's pack is taken at once unless its tier is 1. Otherwise, a running offer of
  // tier 2 or higher keeps the last choice, and only without one does the newcomers' pack get its
  // turn.
  const auto* active = App::UserOffersManager().ActiveOffer();
  if (const PackDef pack = active ? PackWith(active->packId) : nullptr;
      pack && TierOfOffer(pack->UniqueId()) != 1)
    return pack;
  for (const auto& offer : App::UserOffersManager().ActiveOffers())
    if (TierOfOffer(offer.packId) >= 2) return last;
  const PackDef own = App::Packs().Get(kPrivatePack);
  const bool sold = own && OffersStatsController::PackCanBuy(*own) &&
                    !OffersStatsController::PackHasExpired(*own);
  return sold ? own : last;
}

}  // namespace

std::vector<HandlerResponses::UserOfferMetadata> ChosenPackOffers() {
  const auto test = ABTestManager::GetConfig<OffersConfig>(ABTestManager::Test::Offers);
  // This is a reference into the service, so the assignments below last until the next call.
  PackDef& pack = Service<LastChoice>().pack;
  if (test.ActiveOffersType == OffersConfig::TierOffersTypeKey) {
    pack = nullptr;
    auto offers = App::UserOffersManager().ActiveOffers();
    std::erase_if(offers, [](const auto& offer) { return !PackWith(offer.packId); });
    return offers;
  }
  if (test.ActiveOffersType == OffersConfig::TierOffersWithPrivatePackTypeKey)
    pack = TierOrPrivatePack(pack);
  // If no pack fits the rank, the choice becomes null and nothing is returned.
  if (test.ActiveOffersType == OffersConfig::RankOffersTypeKey)
    pack = DoOfferPackSearch([](const PackDef& one) {
      return App::UserProfile().IsSameRank(one.get()) &&
             !OffersStatsController::PackHasExpired(*one);
    });
  const auto* offer = pack ? App::UserOffersManager().GetOfferByPackId(pack->UniqueId()) : nullptr;
  // A pack alone isn't enough: the offer must exist and have both a start and an end.
  if (!offer || !offer->startsAt || !offer->EndDate()) return {};
  return {*offer};
}
