// When the store's promotions start and end, and the popups that tell of them.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/promotions/discount_offer_popup.h"
#include "data/activity/activity.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(DoubleActivityController);

namespace {

constexpr std::string_view kStoreMark = "HardSoftDoubleActivity";

using GameScreen::WindowPriority;

// `promotion` is a function, not a finished id, so the id is built only when a row is used.
// `popup` is a reference to a key in the catalogue and owns nothing.
struct PromotionPopup {
  UniqueId (*promotion)();
  std::string_view gate;
  const ui::Key<DiscountOfferPopup>& popup;
  WindowPriority priority;
};

// Each row has its own gate, so closing one popup for the day leaves the other three free to
// appear.
const PromotionPopup kPromotionPopups[] = {
    {DoubleActivityController::SoftCurrencyDoubleUniqueId, "SoftDoubleActivityPopup",
     Windows::SoftDoubleActivity, WindowPriority::SoftDouble},
    {DoubleActivityController::HardCurrencyDoubleUniqueId, "HardDoubleActivityPopup",
     Windows::HardDoubleActivity, WindowPriority::HardDouble},
    {DoubleActivityController::AmmoCurrencyDoubleUniqueId, "AmmoDoubleActivityPopup",
     Windows::AmmoDoubleActivity, WindowPriority::AmmoDouble},
    {DoubleActivityController::ChestCurrencyDoubleUniqueId, "ChestDoubleActivityPopup",
     Windows::ChestDoubleActivity, WindowPriority::ChestDouble}};

}  // namespace

UniqueId DoubleActivityController::SoftCurrencyDoubleUniqueId() {
  return UniqueId::GenerateName({}, "SoftCurrency");
}
UniqueId DoubleActivityController::HardCurrencyDoubleUniqueId() {
  return UniqueId::GenerateName({}, "HardCurrency");
}
UniqueId DoubleActivityController::AmmoCurrencyDoubleUniqueId() {
  return UniqueId::GenerateName({}, "AmmoCurrency");
}
UniqueId DoubleActivityController::ChestCurrencyDoubleUniqueId() {
  return UniqueId::GenerateName({}, "ChestCurrency");
}

// Call this after the activity's dates change. It restarts all four watchers, even those whose
// dates are the same, and a restarted watcher raises its event again.
void DoubleActivityController::UpdateTimes() {
  const User::Activity& activity = App::Activity();
  Follow("OnUpdateHard", HardDoubleChanged, activity.HardPromotionStartDate(),
         activity.HardPromotionEndDate());
  Follow("OnUpdateSoft", SoftDoubleChanged, activity.SoftPromotionStartDate(),
         activity.SoftPromotionEndDate());
  Follow("OnUpdateAmmo", AmmoDoubleChanged, activity.AmmoPromotionStartDate(),
         activity.AmmoPromotionEndDate());
  Follow("OnUpdateChest", ChestDoubleChanged, activity.ChestPromotionStartDate(),
         activity.ChestPromotionEndDate());
}

void DoubleActivityController::Follow(std::string_view name, Event<bool>& changed, DateTime start,
                                      DateTime end) {
  // The name identifies the running watcher. Without the stop, the old one would go on raising the
  // same event by outdated dates.
  Stop(name);
  Start(name, Watch(changed, start, end));
}

// Tells whether the promotion runs now, and again a second after each of its ends. It looks at the
// clock, since game time stands still while the game is minimised.
Routine DoubleActivityController::Watch(Event<bool>& changed, DateTime start, DateTime end) {
  for (;;) {
    const DateTime now = App::ServerTime();
    // The start belongs to the promotion and the end does not. From 10:00 to 12:00 it gives true
    // at 10:00 and false at 12:00.
    changed.Raise(start <= now && now < end);
    // With a promotion from 10:00 to 12:00 and a start at 09:00, the loop raises false, waits
    // until 10:00:01, raises true, waits until 12:00:01, raises false and ends. If the end has
    // already passed, it raises false once and ends.
    const DateTime next = now < start ? start : end;
    if (now >= next) co_return;
    while (App::ServerTime() < next.AddSeconds(1)) co_await Seconds{1};
  }
}

void DoubleActivityController::ShowPopup() {
  for (const PromotionPopup& row : kPromotionPopups) {
    const App::Gate gate(row.gate);
    // The gate is asked first, so the popup is not set up for a promotion already announced today.
    // A false result of the setup skips the row and leaves its gate open.
    if (!gate.IsOpen() || !row.popup->SetupDoubleActivityEndDate(row.promotion())) continue;
    // The gate is closed in the callback, not here, so queuing alone does not use up the day's
    // popup. It is captured by value because the local one ends with this pass of the loop.
    App::ScreenManager()->EnqueueWindow(&*row.popup, row.priority,
                                        [gate](GameScreen::UIScreen&) { gate.CloseForToday(); });
  }
}

// Reads the same gate that ClickStoreButton closes, so one click on the store button removes the
// mark for the day.
bool DoubleActivityController::HasHardSoftNotifition() const {
  return App::Gate(kStoreMark).IsOpen();
}

void DoubleActivityController::ClickStoreButton() { App::Gate(kStoreMark).CloseForToday(); }
