/*
 * Checks whether the pack of the player's rank may be offered when the profile is followed, when
 * the rank changes and when the garage home screen is shown. `GetPackItemData` gives null, so
 * `Show` returns at its first line.
 */
#include "commerce/offers/small_rank_offers_controller.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "data/packs/pack_item_data.h"
#include "garage/home/garage_home.h"
#include "metagame/records/user/extend_record.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(SmallRankOffersController);

void SmallRankOffersController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.RankChanged.Bind(this, &SmallRankOffersController::Show);
    Show();
  });
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this] {
    if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) Show();
  });
}

// The null test comes first because the last condition reads the pack's id. A player without an
// extend record counts as one who has seen no pack; an id found once in `smallRankOffers` gives a
// count of 1, and the pack is refused.
bool SmallRankOffersController::CanPopup(const Def<PackItemData>& pack) {
  const User::LocalProfile& player = App::UserProfile();
  const auto& record = player.ExtendRecordData();
  return pack && !player.Paying() &&
         (!record || std::ranges::count(record->smallRankOffers, pack->UniqueId()) == 0);
}

void SmallRankOffersController::Show() {
  if (!CanPopup(GetPackItemData())) return;
  Log::Warning("There is no popup for a rank's pack");
}
