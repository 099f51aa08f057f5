// The one pack offer that a player gets when the A/B test chooses ranks, or tiers with a private
// pack, in place of the offers of all tiers.
#include "app/catalogue.h"
#include "app/session.h"
#include "commerce/offer_carousel/offer_cells.h"
#include "commerce/offer_popups/special_offer_popup_window.h"
#include "commerce/offers/date_time_recorder.h"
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
// The test below is <=, so four battles are still too few and the fifth brings the offer.
constexpr int kBattlesBeforePersonalOffers = 4;

// The fifth character of a pack's name tells its tier.
int TierOfOffer(UniqueId packId) {
  // A name such as "Tier3" gives 3. An unknown pack, a name of fewer than five characters or one
  // without a digit there gives -1, which callers compare like any other tier.
  const PackDef pack = App::Packs().Get(packId);
  const std::string name = pack ? pack->AssetName() : "";
  return name.size() > 4 && name[4] >= '0' && name[4] <= '9' ? name[4] - '0' : -1;
}

// The cheapest pack on sale that fits.
PackDef DoOfferPackSearch(const std::function<bool(const PackDef&)>& fits) {
  // Works on a list of its own and strikes out what does not fit, what cannot be bought and what
  // the player has not unlocked. The caller's test runs first, so the other checks are spared for
  // packs that it refuses.
  std::vector<PackDef> packs = OffersStatsController::Offers();
  std::erase_if(packs, [&](const PackDef& pack) {
    return !fits(pack) || !OffersStatsController::PackCanBuy(*pack) ||
           !App::UserProfile().IsPackUnlockedTournamentMedal(*pack->CreatePackItem());
  });
  const auto price = [](const PackDef& pack) {
    return pack->BaseStoreInfo().IapId()->ExpectedPriceTier();
  };
  // Among packs of the same price the first one in the list wins. With nothing left min_element
  // returns the end, which must not be dereferenced, so the result is null.
  const auto cheapest = std::ranges::min_element(packs, {}, price);
  return cheapest == packs.end() ? nullptr : *cheapest;
}

// Searches for a single id, so that the pack must pass the same checks as any other. The result is
// null when the pack exists but cannot be bought now.
PackDef PackWith(UniqueId id) {
  return DoOfferPackSearch([id](const PackDef& pack) { return pack->UniqueId() == id; });
}

// The pack of the highest tier, or else one that is for newcomers.
PackDef TierOrPrivatePack() {
  // The active offer goes first unless its tier is 1. A pack whose name tells no tier counts as -1
  // and is therefore accepted here.
  const auto* active = App::UserOffersManager().ActiveOffer();
  if (const PackDef pack = active ? PackWith(active->packId) : nullptr;
      pack && TierOfOffer(pack->UniqueId()) != 1)
    return pack;
  for (const auto& offer : App::UserOffersManager().ActiveOffers())
    if (TierOfOffer(offer.packId) >= 2) return PackWith(offer.packId);
  // This pack is taken straight from the catalogue and not through the search, so its two
  // conditions are tested here.
  const PackDef own = App::Packs().Get(kPrivatePack);
  const bool sold = own && OffersStatsController::PackCanBuy(*own) &&
                    !OffersStatsController::PackHasExpired(*own);
  return sold ? own : nullptr;
}

// Only two settings of the test lead to a pack. With any other the result is null, and the player
// gets no personal cell.
PackDef ChooseTierOrRankOfferPack() {
  const auto test = ABTestManager::GetConfig<OffersConfig>(ABTestManager::Test::Offers);
  if (test.ActiveOffersType == OffersConfig::RankOffersTypeKey)
    return DoOfferPackSearch([](const PackDef& pack) {
      return App::UserProfile().IsSameRank(pack.get()) &&
             !OffersStatsController::PackHasExpired(*pack);
    });
  return test.ActiveOffersType == OffersConfig::TierOffersWithPrivatePackTypeKey
             ? TierOrPrivatePack()
             : nullptr;
}

// Gives one cell or none. The test chooses the pack, and the offers manager must then hold a dated
// offer for it, because the cell's time comes from there.
std::vector<OfferCellData> PersonalOfferCells() {
  if (App::UserProfile().Stats().Battles <= kBattlesBeforePersonalOffers) return {};
  const PackDef pack = ChooseTierOrRankOfferPack();
  const auto* offer = pack ? App::UserOffersManager().GetOfferByPackId(pack->UniqueId()) : nullptr;
  // The end is dereferenced below, so an offer without a start or an end has to be turned away
  // here.
  if (!offer || !offer->startsAt || !offer->EndDate()) return {};
  // The popup and the cell are both filled from this one value, so they show the same title and
  // the same end.
  const StoreOffer shown{.kind = StoreOffer::Kind::Tier,
                         .id = pack->UniqueId(),
                         .pack = pack,
                         .end = *offer->EndDate()};
  // The next offer of this pack may then announce itself again.
  const auto forget = [offer = *offer] { DateTimeRecorder::SaveUserOffer(offer, DateTime()); };
  // The priority is the one of the ordinary tier offers. If both sources name the same pack, All
  // keeps one cell of it.
  return {{.priority = ButtomPriority::TierOffer,
           .id = pack->UniqueId(),
           .title = shown.Title(),
           .icons = {pack->Sprite()},
           .end = shown.end,
           .open = [shown] { SpecialOfferPopupWindow::Open(shown); },
           .expired = forget}};
}

// Registers the source beside the other kinds. It yields nothing for players whom the test gives
// no such offer, so it can stay registered for everyone.
const OfferCells kPersonalOffers(PersonalOfferCells, [](const OfferCells::Follow& follow) {
  follow(App::UserOffersManager().OffersRefreshed);
});

}  // namespace
