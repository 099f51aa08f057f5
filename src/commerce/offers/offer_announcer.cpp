// Opens the popups of streaks, conjoined offers, tanks with all upgrades and the deal of the day by
// themselves.
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/conjoined/conjoined_offers_window.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/personal/full_level_tank_controller.h"
#include "commerce/offers/popups/full_level_tank_popup.h"
#include "commerce/offers/popups/pack_offer_pop_up_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/streak/offer_streak_popup.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/packs/pack_item_data.h"
#include "platform/remote_config/remote_config.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

// Queues popups and screens in answer to the events of the offer managers. Each function may run
// many times, so it checks its own conditions anew and returns quietly when there is no screen
// manager.
class OfferAnnouncer final : public Component {
 private:
  void OnCreated() override;
  void AnnounceStreak();
  void AnnounceBoxes();
  void AnnounceTank();
  void AnnounceDeal();
};

LIVES_WITH_GARAGE(OfferAnnouncer);

namespace {

using GameScreen::WindowPriority;
using HandlerResponses::ConjoinedType;

constexpr int kBattlesBeforeDeals = 10;

struct OfferStreakConfig : ZRV::Modules::BasicRemoteConfig {
  int MinBattlesToAutoShow = 10, MinutesIntervalToAutoShow = 2;
  FIELDS_AND(ZRV::Modules::BasicRemoteConfig, MinBattlesToAutoShow, MinutesIntervalToAutoShow)
};

// The number of battles may equal its limit, but the minutes must exceed theirs: with an interval
// of 2 and a date stored at 12:00:00, the streak has to wait at 12:02:00. The date is the one that
// AnnounceStreak stores from its callback.
bool CanAutoShowOfferStreak(const OfferStreakData& streak) {
  const auto config = ZRV::Modules::RemoteConfig::Get<OfferStreakConfig>("OfferStreak");
  const TimeSpan since = App::ServerTime() - DateTimeRecorder::LoadOfferStreak(streak, {});
  return App::UserProfile().Stats().Battles >= config.MinBattlesToAutoShow &&
         since.TotalMinutes() > config.MinutesIntervalToAutoShow;
}

// Each period of an offer has its own gate, so the offer is announced again in the next period.
void AnnounceConjoined(ConjoinedType type, const ui::ScreenKey& screen, WindowPriority priority) {
  RemoteOffersManager& offers = App::RemoteOffersManager();
  // The offer is tested first, so the gate's name is built from a valid finish date. The gate is
  // only read here, not closed.
  if (offers.ConjoinedOfferRunningData(type) &&
      App::Gate(offers.FinishTimeStrForType(type)).IsOpen())
    App::ScreenManager()->EnqueueScreen(screen, priority);
}

}  // namespace

// The functions are also called directly, because after a battle the offers may already be known.
// An offer that was postponed earlier is announced then.
void OfferAnnouncer::OnCreated() {
  // The events are bound before the direct calls, so a refresh that comes later is not missed.
  App::RemoteOffersManager().OffersRefreshed.Bind(this, &OfferAnnouncer::AnnounceStreak);
  App::RemoteOffersManager().BuyThreeFreeOne.Bind(this, &OfferAnnouncer::AnnounceBoxes);
  App::Get<FullLevelTankController>().OffersRefreshed.Bind(this, &OfferAnnouncer::AnnounceTank);
  App::RemoteOffersManager().DailyOffersRefreshed.Bind(this, &OfferAnnouncer::AnnounceDeal);
  AnnounceStreak();
  AnnounceBoxes();
  AnnounceTank();
  AnnounceDeal();
}

// Does not announce the deal to players who have seen it in the store, nor while other popups wait.
void OfferAnnouncer::AnnounceDeal() {
  const App::Gate gate(DailyDealOfferPopUpWindow::kGate);
  // The screen manager is tested first because the last condition uses it.
  if (!App::ScreenManager() || App::UserProfile().Stats().Battles < kBattlesBeforeDeals ||
      !gate.IsOpen() || !StoreWindow::HasDailyDealAlert() ||
      App::ScreenManager()->WindowsCount() > 0)
    return;
  const auto deal = CollectDailyDeal();
  const auto popup = ui::Get<DailyDealOfferPopUpWindow>();
  if (!deal || popup->Active()) return;
  popup->Setup(*deal);
  // An earlier call may have left this popup in the queue. Taking it out first keeps it from
  // waiting there twice, now that it has been set up with the present deal.
  App::ScreenManager()->DequeueWindow(popup);
  // The gate is closed by the callback and not at once, so merely queuing the popup does not use
  // up the announcement. The lambda holds its own copy of the gate, since the local one is gone by
  // then.
  App::ScreenManager()->EnqueueWindow(popup, WindowPriority::Medium, [gate](auto&) {
    gate.CloseForDays(DailyDealOfferPopUpWindow::kDaysBetween);
  });
}

// Only the first active streak is considered. If its final prize has been collected, nothing is
// announced, even when other streaks follow it.
void OfferAnnouncer::AnnounceStreak() {
  const auto& streaks = App::RemoteOffersManager().ActiveOfferStreakEvents();
  if (!App::ScreenManager() || streaks.empty() || streaks.front()->collectedFinalPrize ||
      !CanAutoShowOfferStreak(*streaks.front()))
    return;
  const auto popup = ui::Get<OfferStreakPopup>();
  if (popup->Active()) return;
  popup->Setup(streaks.front());
  // The streak is copied into the callback because streaks refers to the manager's own list, which
  // may change while the popup waits. The date saved there starts the interval that
  // CanAutoShowOfferStreak measures.
  App::ScreenManager()->EnqueueWindow(
      popup, WindowPriority::High, [streak = streaks.front()](auto&) {
        DateTimeRecorder::SaveOfferStreak(*streak, App::ServerTime());
      });
}

// The two offers are independent, so one call can queue both screens, each with its own priority.
void OfferAnnouncer::AnnounceBoxes() {
  if (!App::ScreenManager()) return;
  AnnounceConjoined(ConjoinedType::Activity, Screens::ConjoinedBoxes,
                    WindowPriority::ConjoinedOffer);
  AnnounceConjoined(ConjoinedType::Common, Screens::ConjoinedTank,
                    WindowPriority::ConjoinedOfferTank);
}

// Queues the first offer that passes all the tests and returns, so one call announces at most one
// tank. The remaining offers get their chance on a later call.
void OfferAnnouncer::AnnounceTank() {
  if (!App::ScreenManager()) return;
  const auto& tanks = App::Get<FullLevelTankController>();
  for (const auto& offer : tanks.OtherTankFullLevelPackTrigger()) {
    if (!tanks.CanDisplay(offer)) continue;
    const App::Gate gate(offer.Pack->UniqueId().ToString());
    const auto popup = ui::Get<FullLevelTankPopup>();
    // Setup comes last because it changes the popup's content: it must not touch a popup that is
    // on screen, nor run for an offer whose gate is closed. If it fails, the next offer is tried.
    if (!gate.IsOpen() || popup->Active() || !popup->Setup(offer)) continue;
    // Sent when the popup is queued, not when the player sees it.
    Analytics::SendOfferIdlEvent(offer.Pack->UniqueId().ToString());
    // The player may have looked at another tank in the same window meanwhile.
    return App::ScreenManager()->EnqueueWindow(popup, WindowPriority::FullLevelTankOffer,
                                               [gate, offer, popup](auto&) {
                                                 // The gate closes before the second Setup, so an
                                                 // offer that can no longer be set up also counts as
                                                 // announced for today. Its window is then closed
                                                 // instead of showing another tank.
                                                 gate.CloseForToday();
                                                 if (!popup->Setup(offer))
                                                   App::ScreenManager()->Close(popup);
                                               });
  }
}
