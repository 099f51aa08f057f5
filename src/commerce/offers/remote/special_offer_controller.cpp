/*
 * Decides which offers the player can buy now, queues their popups and carries out the purchases.
 * Ordinary offers and tank offers take parallel paths with their own popups, limits and events. A
 * refresh event from RemoteOffersManager starts a pass that filters the offers, passes the
 * remaining ids to the popups, queues those that may open by themselves and raises an update for
 * each offer on sale. The time of a showing is recorded only when the popup is presented, and the
 * next pass relies on that record.
 */
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/popups/special_offer_popup_window.h"
#include "commerce/offers/popups/tank_offer_popup.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/offers.h"
#include "core/types/convert_all.h"
#include "data/packs/remote_offer_data.h"
#include "garage/toasts/game_events_controller.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"
#include "ui/build.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"

LIVES_WITH_GARAGE(SpecialOfferController);

namespace {

// Reading and closing both build the name here, so they meet at the same gate. With a changed
// name, offers already seen would count as new.
App::Gate TankOfferSeen(UniqueId offer) {
  return App::Gate("TankOfferNotifition_" + offer.ToString());
}

// Lower numbers come first. The map is ordered by id and the sort is stable, so offers of equal
// priority keep the order of their ids from one refresh to the next.
template <class Fits>
std::vector<Def<RemoteOfferData>> ByPriority(const RemoteOffersManager::OfferMap& all, Fits fits) {
  std::vector<Def<RemoteOfferData>> offers;
  for (const auto& [id, offer] : all)
    if (fits(*offer)) offers.push_back(offer);
  std::ranges::stable_sort(offers, {}, &RemoteOfferData::Priority);
  return offers;
}

bool IsSold(RemoteOfferData& offer, bool skipHard) {
  return static_cast<bool>(
      App::Store().CanBuy(*offer.CreateRemoteOfferItem(), Currency::Unknown, skipHard));
}

// A popup that the player is reading stays as it is.
void EnqueuePopup(OfferPopups& popups, const StoreOffer& offer, GameScreen::WindowPriority priority,
                  std::function<void()> presented) {
  // An offer without a popup class is passed over silently, and its callback never runs. The cast
  // to a reference throws if the named class isn't a SpecialOfferPopupWindow.
  const std::string name = SpecialOfferPopupWindow::ClassFor(offer);
  if (name.empty()) return;
  auto& popup = dynamic_cast<SpecialOfferPopupWindow&>(popups.Of(offer.id, name));
  if (popup.Active()) return;
  popup.Setup(offer);
  popup.Enqueue(priority, std::move(presented));
}

bool HasBought(const OrderPtr& order) { return !order->IsFaulted() && !order->IsCancelled(); }

}  // namespace

SpecialOfferController::Config SpecialOfferController::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get<Config>("SpecialOffers");
}

void SpecialOfferController::OnCreated() {
  App::RemoteOffersManager().OffersRefreshed.Bind(this, &SpecialOfferController::Refresh);
  App::RemoteOffersManager().TankOfferRefreshed.Bind(this,
                                                     &SpecialOfferController::TankOfferRefresh);
  // The manager lives longer than the garage and may have raised its events before this controller
  // existed. The first pass therefore runs without waiting for one.
  Refresh();
  TankOfferRefresh();
}

// A player with 0 or 1 battles gets no offers at all. The store is asked last, because that check
// creates an item for each offer.
std::vector<Def<RemoteOfferData>> SpecialOfferController::OffersOnSale() const {
  constexpr int kFirstBattles = 2;
  if (App::UserProfile().Stats().Battles < kFirstBattles) return {};
  const auto test =
      ABTestManager::GetConfig<ABTestManager::OffersConfig>(ABTestManager::Test::Offers);
  return ByPriority(App::RemoteOffersManager().Offers(), [&](RemoteOfferData& offer) {
    return test.CanShowRemoteOffer(offer.UniqueId()) && !offer.IsStreakEventOffer() &&
           IsSold(offer, true);
  });
}

// Neither the minimum of battles nor the test group applies to tank offers.
std::vector<Def<RemoteOfferData>> SpecialOfferController::TankOffersOnSale() const {
  return ByPriority(App::RemoteOffersManager().TankOffers(),
                    [](RemoteOfferData& offer) { return IsSold(offer, false); });
}

bool SpecialOfferController::CanAutoShowOffer(const RemoteOfferItem& item) {
  const Config config = GetConfig();
  if (!item.AutoShow() || App::UserProfile().Stats().Battles < config.MinBattlesToAutoShow)
    return false;
  const DateTime last = DateTimeRecorder::LoadRemoteOffer(item, DateTime());
  // The interval must be exceeded, not just reached: with 60 minutes, an offer shown at 10:00
  // isn't shown again at exactly 11:00.
  return (App::ServerTime() - last).TotalMinutes() > config.MinutesIntervalToAutoShow;
}

// The id must be turned into text just as in TankOfferRefresh, which saves the day under the same
// key.
bool SpecialOfferController::CanAutoShowTankOffer(const RemoteOfferItem& item) {
  return item.AutoShow() && DateTimeRecorder::CanShowEveryday(item.UniqueId().ToString());
}

void SpecialOfferController::Refresh() {
  const auto offers = OffersOnSale();
  _popups.Keep(ConvertAll(offers, &RemoteOfferData::UniqueId));
  for (const auto& offer : offers) {
    const auto item = offer->CreateRemoteOfferItem();
    // The callback holds the item until the popup is presented. A popup that leaves the queue
    // unseen therefore doesn't use up its interval.
    if (CanAutoShowOffer(*item))
      EnqueuePopup(_popups, StoreOfferOf(offer), GameScreen::WindowPriority::DynamicOffer, [item] {
        DateTimeRecorder::SaveRemoteOffer(*item, App::ServerTime());
        Analytics::SendOfferIdlEvent(item->UniqueId().ToString());
      });
    // This is raised for each offer on sale, whether or not its popup was queued, but not for
    // those that have gone.
    OfferPopupUpdated.Raise(offer->UniqueId());
  }
}

void SpecialOfferController::TankOfferRefresh() {
  const auto offers = TankOffersOnSale();
  _tankPopups.Keep(ConvertAll(offers, &RemoteOfferData::UniqueId));
  // This one waits while the player looks at its tank, which he may have bought there.
  const auto waiting = ui::Find<TankOfferPopup>();
  // Only a popup that is still waiting is removed, and only when its offer is no longer on sale.
  // One that is already open stays.
  if (waiting && !waiting->Active() &&
      std::ranges::count(offers, waiting->Offer().id, &RemoteOfferData::UniqueId) == 0)
    App::ScreenManager()->DequeueWindow(waiting);
  for (const auto& offer : offers) {
    const auto item = offer->CreateRemoteOfferItem();
    if (CanAutoShowTankOffer(*item))
      EnqueuePopup(_tankPopups, StoreOfferOf(offer, StoreOffer::Kind::Tank),
                   GameScreen::WindowPriority::TankOffer, [item] {
                     DateTimeRecorder::SaveEveryday(item->UniqueId().ToString());
                     Analytics::SendOfferIdlEvent(item->UniqueId().ToString());
                   });
    TankOfferPopupUpdated.Raise(offer->UniqueId());
  }
}

bool SpecialOfferController::HasTankOfferNotifition() const {
  return std::ranges::any_of(TankOffersOnSale(),
                             [](const auto& offer) { return !TankOfferShowed(offer->UniqueId()); });
}

// An open gate means that the offer hasn't been seen; SaveTankOfferShowed closes it.
bool SpecialOfferController::TankOfferShowed(UniqueId offer) {
  return !TankOfferSeen(offer).IsOpen();
}

void SpecialOfferController::SaveTankOfferShowed(UniqueId offer) {
  TankOfferSeen(offer).CloseForGood();
}

// The garage may be gone when the order ends, hence the checked reference to the controller. The
// caller's callback runs in any case, also for failed and cancelled orders, so it must look at the
// order itself.
void SpecialOfferController::BuyOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency,
                                      OfferResult finished) {
  App::BuyOfferedPack(item, currency, [self = Ref(this), item, finished](const OrderPtr& order) {
    if (self && HasBought(order)) {
      self->OfferBought.Raise(*item);
      // Refresh reports only offers still on sale. The bought one may no longer be among them, so
      // its update is raised separately.
      self->OfferPopupUpdated.Raise(item->UniqueId());
      App::GameEventsController().PlainTextPrompt(
          App::CommonLocalizedTexts().BuySuccessTipKey.GetLocalized());
      self->Refresh();
    }
    if (finished) finished(order);
  });
}

// No refresh is needed here: when the tank reaches the inventory, the manager drops its offer and
// raises TankOfferRefreshed, which starts TankOfferRefresh.
void SpecialOfferController::BuyTankOffer(std::shared_ptr<RemoteOfferItem> item, Currency currency,
                                          OfferResult finished) {
  App::BuyOfferedPack(item, currency, [self = Ref(this), item, finished](const OrderPtr& order) {
    if (self && HasBought(order)) {
      self->TankOfferBought.Raise(*item);
      self->TankOfferPopupUpdated.Raise(item->UniqueId());
    }
    if (finished) finished(order);
  });
}
