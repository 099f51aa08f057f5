/*
 * Builds and maintains the window that lists packs as cards. Setup makes a card for each pack and
 * runs once; Refresh lifts that limit and replaces the whole list. Offer cards report their expiry
 * or purchase to RemoveFromList, and after each change CheckLastExpired updates the last expired
 * pack and the text for an empty list. Enabling the window marks the offers it holds as seen.
 */
#include "commerce/store/packs/packages_window.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offers_stats.h"
#include "commerce/store/window/store_rows.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "engine/world/world.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PackagesWindow);
REGISTER_COMPONENT(BundlesListItem);

std::vector<Def<PackItemData>> PackagesWindow::CheckNewOffer() {
  namespace Stats = OffersStatsController;
  const User::LocalProfile& profile = App::UserProfile();
  std::vector<Def<PackItemData>> offers;
  for (const Def<PackItemData>& pack : App::Packs()) {
    if (pack->Category() != PackCategory::Offers || !pack->BaseStoreInfo().IapId() ||
        !profile.IsRankUnlocked(pack.get()))
      continue;
    if (profile.IsPackUnlockedTournamentMedal(*pack->CreatePackItem()) &&
        Stats::PackCanBuy(*pack) && !Stats::PackHasExpired(*pack) && Stats::PackSeen(*pack))
      offers.push_back(pack);
  }
  return offers;
}

void PackagesWindow::OnEnabled() {
  // Marks just the cards that exist at this moment, so fill the list before opening the window, as
  // BundlesListItem does.
  if (App::IsValid()) SetAsShown();
}

StoreListItem& PackagesWindow::AddCard(const std::shared_ptr<PackItem>& pack) {
  // Other packs get the plain card, which has no expiry or purchase event to bind.
  if (pack->Category() != PackCategory::Offers) return Instantiate(_listItem, _content.Get());
  PackListItem& offer = Instantiate(_offerListItem, _content.Get());
  offer.EventPackExpired.Bind(this, &PackagesWindow::RemoveFromList);
  offer.EventPackBought.Bind(this, &PackagesWindow::RemoveFromList);
  return offer;
}

void PackagesWindow::Setup(const Packs& packs) {
  // The flag is set even for an empty list, after which further calls are ignored until Refresh
  // clears it.
  if (std::exchange(_setUp, true)) return;
  for (const auto& pack : packs) {
    StoreListItem& card = AddCard(pack);
    card.SetActive(true);
    card.SetupWithCoupon(pack);
    _instantiatedItems.push_back(&card);
  }
  CheckLastExpired();
}

void PackagesWindow::Refresh(const Packs& packs) {
  // Taking the old cards out lets Setup fill an empty list. They are destroyed only after it,
  // because their animation state is still needed below.
  const auto old = std::exchange(_instantiatedItems, {});
  _setUp = false;
  Setup(packs);
  for (size_t i = 0; i < old.size(); ++i) {
    // A running purchase animation goes on in the new card at the same position, whichever pack
    // that shows. If the new list is shorter, it is dropped.
    if (old[i]->IsPlayingPurchaseAnimation && i < _instantiatedItems.size())
      _instantiatedItems[i]->ForceShowPurchaseSuccesfullAnimation(old[i]->IsIapBuyable);
    old[i]->SetActive(false);
    old[i]->Object().Destroy();
  }
}

void PackagesWindow::RemoveFromList(UniqueId id) {
  const auto card = std::ranges::find(
      _instantiatedItems, id, [](const auto& listed) { return listed->Item()->UniqueId(); });
  // An id that is not listed is ignored, so a second event for a pack already removed does no
  // harm.
  if (card == _instantiatedItems.end()) return;
  (*card)->Object().Destroy();
  _instantiatedItems.erase(card);
  CheckLastExpired();
}

void PackagesWindow::CheckLastExpired() {
  const Def<PackItemData> pack = OffersStatsController::GetLastExpiredPack();
  _lastExpired->SetActive(static_cast<bool>(pack));
  if (pack) _lastExpired->Setup(pack->CreatePackItem());
  // Depends on the number of cards, so this must run after the list has changed. The text stays
  // hidden while an expired pack is shown.
  _emptyText->SetActive(_instantiatedItems.empty() && !pack);
}

void PackagesWindow::SetAsShown() {
  for (const Ref<StoreListItem>& card : _instantiatedItems) {
    if (card->Item()->Category() == PackCategory::Offers)
      Service<Settings>().SetInt(OffersStatsController::GetSeenKey(*card->Item()->Data()), 1);
  }
  // One save after the loop covers all the marks.
  Service<Settings>().Save();
}

void BundlesListItem::Wire(Wiring& w) {
  w.Control("Open", [] {
    ui::Sounds().PlayPopUpOpen();
    const auto window = ui::Get<PackagesWindow>();
    // Setup would return at once if the window had been filled before, so the list is rebuilt with
    // Refresh.
    window->Refresh(GetStorePacks(std::array{PackCategory::Bundle}));
    App::ScreenManager()->AppendWindow(window);
  });
}
