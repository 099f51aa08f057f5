// The popups that the left panel queues. A gate is closed only when its popup has been presented.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/coupon_entries.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/vip/vip_notices.h"
#include "data/clans/clan_recruit_data.h"
#include "garage/inventory/inventory_entries.h"
#include "garage/left_panel/expiry.h"
#include "garage/left_panel/garage_left_panel.h"
#include "profile/inventory/expired_inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_recruit.h"
#include "ui/screen_manager.h"

namespace {

using GameScreen::WindowPriority;

// The profile stores the end of each VIP period under this name.
constexpr std::string_view kVipPeriodGate = "VipObtainTime";
constexpr std::string_view kCouponCheck = "CheckCashCouponExpire";

// Takes the gate by value, because the callback runs after the caller's own gate is gone. Without
// a popup nothing is queued, and the gate stays open for a later attempt.
void QueueForToday(GameScreen::Window* popup, WindowPriority priority, App::Gate gate) {
  if (popup)
    App::ScreenManager()->EnqueueWindow(popup, priority, [gate](auto&) { gate.CloseForToday(); });
}

}  // namespace

void GarageLeftPanel::RefreshData() {
  // Starts the wait only near the end: for a period that ends at 12:00, from just after 11:58. A
  // period that is already over passes too, and its wait ends at once.
  if (App::UserProfile().VipEndingDate() < App::ServerTime().AddMinutes(2)) ExpireTime();
}

void GarageLeftPanel::ExpireTime() {
  if (!ActiveInHierarchy()) return;
  // A repeated refresh would otherwise leave two waits running, and each could queue the window.
  Stop(_vipExpiry);
  _vipExpiry = Start(VipExpirTime());
}

// Reads the ending date afresh twice a second, so a period that is extended meanwhile prolongs the
// wait. The panel is updated before the notice is queued.
Routine GarageLeftPanel::VipExpirTime() {
  while (App::ServerTime() < App::UserProfile().VipEndingDate()) co_await Seconds{0.5};
  SetVipInfo();
  ShowVipExpire();
}

void GarageLeftPanel::ShowVipExpire() {
  if (App::UserProfile().HasVip() || !DateTimeRecorder::IsVipActivityExpired(kVipPeriodGate))
    return;
  App::ScreenManager()->EnqueueWindow(ui::Get<VipExpireWindow>(), WindowPriority::VipExpire,
                                      [](auto&) { App::Gate(kVipPeriodGate).CloseForGood(); });
}

void GarageLeftPanel::ShowInventoryExpiredItems() {
  // What the tanks wore follows when the player has closed the list of the inventory's things.
  const User::ExpiredInventory& expired = App::UserProfile().Expiredinventory();
  // Decides both the kind of popup and its priority, so one call queues at most one list, and the
  // inventory goes first.
  const bool held = expired.HasInventoryExpired();
  if (!held && !expired.HasEquippedExpired()) return;
  if (auto* popup =
          App::InventoryExpiredPopup(held ? ExpiredType::Inventory : ExpiredType::Equipped))
    App::ScreenManager()->EnqueueWindow(
        popup, held ? WindowPriority::InventoryExpired : WindowPriority::EquippedExpired);
}

void GarageLeftPanel::RefreshInventoryActivityExpired() {
  const App::Gate gate("InventoryActivityExpiredPopup");
  if (gate.IsOpen() && Expiry::HasEndingActivityItem(App::UserProfile()))
    QueueForToday(App::InventoryActivityExpiredPopup(),
                  WindowPriority::InventoryActivityExpiredPopup, gate);
}

void GarageLeftPanel::ShowRecruitClans() {
  const App::Gate gate("ClanRecruitPopup");
  if (App::ClanRecruitData().IsEnable() && gate.IsOpen())
    QueueForToday(App::ClanRecruitPopup(), WindowPriority::ClanRecruit, gate);
}

void GarageLeftPanel::SetCheckCashCouponExpireTimer() {
  const DateTime now = App::ServerTime();
  CancelInvoke(kCouponCheck);
  // Fires two seconds after the next midnight of the server's clock. At 22:30:00 that is 5400 + 2
  // seconds away, so the check runs within the new date.
  Invoke(kCouponCheck, static_cast<float>((now.Date().AddDays(1) - now).TotalSeconds()) + 2,
         [this] { CheckCashCouponExpire(); });
}

void GarageLeftPanel::CheckCashCouponExpire() {
  // Popups still waiting from the last check are dropped first; otherwise a coupon that is listed
  // again would be queued twice.
  ClearCouponPopups();
  for (const auto& coupon : Expiry::CouponsToWarnOf(App::UserProfile())) {
    GameScreen::Window* popup = App::NewItemExpirePopup(coupon);
    // Each coupon has a gate named by its own id, so presenting one popup does not silence the
    // others.
    QueueForToday(popup, WindowPriority::VipExpire, App::Gate(coupon.id.ToString()));
    _expirePopups.push_back(popup);
  }
}

// A popup that is already on the screen is removed at a later check, because its screen would be
// left without a window.
void GarageLeftPanel::ClearCouponPopups() {
  // The popup leaves the queue before it is destroyed, so that the queue does not hold a dead
  // window. Entries without a window are simply forgotten.
  std::erase_if(_expirePopups, [](const Ref<GameScreen::Window>& popup) {
    if (!popup) return true;
    if (popup->Active()) return false;
    App::ScreenManager()->DequeueWindow(popup);
    popup->Object().Destroy();
    return true;
  });
}
