// What the left panel shows to which player.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/gate.h"
#include "app/session.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/device/device.h"
#include "events/event_state.h"
#include "garage/inventory/inventory_notification.h"
#include "garage/left_panel/garage_left_panel.h"
#include "metagame/records/events/check_in.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"

namespace {

// Without a session both counts are 0, so the thresholds below keep their features closed.
int BattlesFought() { return App::IsValid() ? App::UserProfile().Stats().Battles : 0; }
int LevelReached() { return App::IsValid() ? App::UserProfile().Level() : 0; }

// Whether the player's own clock has passed a midnight since that date. It is true for an unset
// one.
bool LocalDayHasPassed(DateTime date) {
  // Both times are moved to the player's clock before the date is cut. With an offset of 120
  // minutes, a date of 21:30 is 23:30 for the player, so the result turns true after 22:00 by the
  // server's clock, half an hour later.
  const int offset = App::UserProfile().LastLoginTimezoneOffset();
  return !date.IsSet() ||
         App::ServerTime().AddMinutes(offset) > date.AddMinutes(offset).AddDays(1).Date();
}

}  // namespace

bool GarageLeftPanel::CheckInUnlocked() {
  // Tested first, since the next line reads the player's profile data.
  if (!App::IsValid()) return false;
  const auto& checkIn = App::UserProfileData().CheckInRewards();
  return checkIn && BattlesFought() >= checkIn->NeedBattle && !App::DailyCheckInDisable();
}

bool GarageLeftPanel::CheckInRunning() {
  const auto& result = App::CheckInResult();
  if (!result || !result->enabled || !CheckInUnlocked()) return false;
  const auto start = DateTime::Parse(result->startDate), end = DateTime::Parse(result->endDate);
  // The start belongs to the period and the end does not. A date that cannot be parsed counts as
  // not running.
  return start && end && *start <= App::ServerTime() && App::ServerTime() < *end;
}

bool GarageLeftPanel::ShouldShowVipPanel() { return LevelReached() > 1; }

bool GarageLeftPanel::ShouldShowInventory() {
  return App::IsValid() && App::UserProfile().ConsumableInventory().Enabled();
}

bool GarageLeftPanel::ShouldShowSupplies() { return BattlesFought() > 0; }

bool GarageLeftPanel::ShareFriendEnable() {
  return Service<Device>().platform != Platform::IOS && LevelReached() > 1;
}

bool GarageLeftPanel::RatingUnlocked() { return LevelReached() > 3; }
bool GarageLeftPanel::FBUnlocked() { return BattlesFought() > 8; }
bool GarageLeftPanel::WatchAdUnlockedCondition1() { return LevelReached() > 3; }
bool GarageLeftPanel::WatchAdUnlockedCondition2() { return BattlesFought() > 11; }

bool GarageLeftPanel::WatchAdUnlocked() {
  // Twelve battles are enough alone. With fewer, the player needs level 4 and a date recorded for
  // the ad tutorial.
  return WatchAdUnlockedCondition2() ||
         (WatchAdUnlockedCondition1() && App::GetTutorialsDate(TutorialType::WatchAd, 1));
}

bool GarageLeftPanel::HasInventoryAlert() {
  return ShouldShowInventory() && App::InventoryNotification().ExistData();
}

bool GarageLeftPanel::HasInventoryActivityExpiredAlert() {
  return App::IsValid() &&
         App::UserProfile().ConsumableInventory().HasSoonExpirationTimeActivityItem(
             TimeSpan::FromDays(1));
}

bool GarageLeftPanel::HasVipBoxAlert() {
  const User::LocalProfile& profile = App::UserProfile();
  // The alert lights again once the player's local day has changed since the last claim, and also
  // when no claim date is set.
  return profile.HasVip() && LocalDayHasPassed(profile.LastVipChestClaimDate());
}

// Returns true while the gate is still open, so closing the gate puts out the alert for the coupon
// and login reasons in HasCouponAlert.
bool GarageLeftPanel::ViewedCoupons() { return App::Gate("ViewedCoupons").IsOpen(); }

bool GarageLeftPanel::HasCouponAlert() {
  // A discount lights the alert whatever the state of the gate; the reasons further down need the
  // gate to be open.
  if (VipLevelInfoWindow::HasDiscount()) return true;
  const User::LocalProfile& profile = App::UserProfile();
  return (profile.HcRewardCoupon() || profile.DiscountCoupon() ||
          LocalDayHasPassed(profile.LastLoginDate()) ||
          LocalDayHasPassed(profile.LastVipLoginDate())) &&
         ViewedCoupons();
}
