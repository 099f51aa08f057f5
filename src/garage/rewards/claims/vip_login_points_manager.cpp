/*
 * Asks the server for the VIP points of a login and books them in the profile. `VippointReceive`
 * first checks that the player has fought more than one battle, then `GetVipLoginPoints` hands
 * request, booking, display and failure handling to `App::Claim`. A failure can start one resync,
 * and `_hasReconnected` remembers this until a claim succeeds. Separately, a change of the VIP end
 * date refreshes the remote offers.
 */
#include "garage/rewards/claims/vip_login_points_manager.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/requests/rewards.h"
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/vip/vip_level_info_window.h"
#include "data/tunables/user_local_profile_data.h"
#include "metagame/records/store/vip.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"

LIVES_WITH_GARAGE(VipLoginPointsManager);

namespace {

void AddLoginPoints(int points) {
  App::UserProfile().ApplyVipPointsChange(VipPointsChange(points));
  App::isClainVipPoint() = false;
}

// The server adds this once, together with the points of the first visit after two battles.
int FirstLoginBonus() {
  const User::LocalProfile& profile = App::UserProfile();
  const int bonus = App::UserProfileData().LoginBonusNoVip();
  // Once the bonus is booked, the points are no longer below it, so asking again yields 0.
  const bool isDue = profile.VipPoints() < bonus && profile.Stats().Battles == 2 &&
                     !App::GetTutorialsDate(TutorialType::Missions, 1);
  return isDue ? bonus : 0;
}

void RefreshDailyBox() {
  if (const auto club = ui::Find<VipLevelInfoWindow>()) club->DailyboxOpen();
}

}  // namespace

void VipLoginPointsManager::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipEndingDateChanged.Bind(this,
                                      [] { App::SpecialRemoteOfferManager().RefreshOffers(); });
  });
}

void VipLoginPointsManager::OnDestroyed() {
  // The flag is not a member and would outlast this component, so it is cleared here as well as
  // after a booking.
  if (App::IsValid()) App::isClainVipPoint() = false;
}

bool VipLoginPointsManager::ShouldAskForLoginPoints() {
  return App::IsValid() && App::UserProfile().Stats().Battles > 1;
}

void VipLoginPointsManager::VippointReceive() {
  if (ShouldAskForLoginPoints()) GetVipLoginPoints();
}

void VipLoginPointsManager::GetVipLoginPoints() {
  using Answer = std::shared_ptr<HandlerResponses::VipLoginPoints>;
  // The capture works out the bonus before the request is sent, so the booking cannot change the
  // test. With a bonus of 10 due and an answer that goes from 0 to 5 points, 15 are added.
  const auto pay = [first = FirstLoginBonus()](const Answer& answer) {
    AddLoginPoints(first +
                   TruncateToInt(static_cast<double>(answer->newVipPoints) - answer->oldVipPoints));
    App::UserProfile().SetLastLoginDate(answer->lastLoginDate);
    App::UserProfile().SetLastVipLoginDate(answer->lastVipLoginDate);
  };
  const auto reveal = [this](const Answer&) {
    // A success allows `failed` to resync once more after a later failure.
    _hasReconnected = false;
    RefreshDailyBox();
  };
  // The server may have paid although its answer was lost. Each connect asks for the points again,
  // so a second failure in a row does not connect anew.
  const auto failed = [this] {
    if (!std::exchange(_hasReconnected, true)) App::ResyncServer();
  };
  App::Claim<Answer>(
      this, {.request = App::GetVipLoginPoints, .pay = pay, .reveal = reveal, .failed = failed});
}
