/*
 * Queues a popup with the pack of the player's rank when a profile is followed, when the rank
 * changes and when the garage's home screen is shown. The callback given to the window queue sends
 * the pack's id to the server. After success the id also joins the local record, and from then on
 * `CanPopup` refuses that pack.
 */
#include "commerce/offers/personal/small_rank_offers_controller.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offers_stats.h"
#include "commerce/offers/popups/pack_offer_pop_up_window.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/packs/pack_item_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "garage/home/garage_home.h"
#include "metagame/records/user/extend_record.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(SmallRankOffersController);

namespace {

constexpr float kPopupDelay = 0.8f;

}  // namespace

void SmallRankOffersController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.RankChanged.Bind(this, &SmallRankOffersController::Show);
    Show();
  });
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this] {
    if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) Show();
  });
}

// A null pack gives false, so callers may dereference the pack after a true answer. A player
// without a record counts as one who has been offered nothing.
bool SmallRankOffersController::CanPopup(const Def<PackItemData>& pack) {
  const User::LocalProfile& player = App::UserProfile();
  const auto& record = player.ExtendRecordData();
  return pack && !player.Paying() &&
         (!record || std::ranges::count(record->smallRankOffers, pack->UniqueId()) == 0);
}

Def<PackItemData> SmallRankOffersController::GetPackItemData() {
  const User::LocalProfile& player = App::UserProfile();
  if (player.Level() < player.Data().SmallRankOffersLevel()) return nullptr;
  // The first match in catalogue order wins if several packs suit the rank.
  const auto found = std::ranges::find_if(App::Packs(), [&](const Def<PackItemData>& pack) {
    return pack->Category() == PackCategory::SmallRankOffers && pack->UnlockedRank() &&
           player.IsSameRank(pack.get());
  });
  return found == App::Packs().end() ? nullptr : *found;
}

void SmallRankOffersController::Show() {
  const Def<PackItemData> pack = GetPackItemData();
  // `CanPopup` must come first, since it rejects the null that `HasEnded` could not take.
  if (!CanPopup(pack) || OffersStatsController::HasEnded(*pack)) return;
  const auto popup = Windows::SmallRankOffer.Get();
  if (popup->Active()) return;
  popup->Init(pack);
  // Several events lead here, so a popup that still waits from an earlier one is taken out before
  // it is queued again.
  App::ScreenManager()->DequeueWindow(popup);
  App::ScreenManager()->EnqueueWindow(
      popup, GameScreen::WindowPriority::MilitaryRankOffer,
      [id = pack->UniqueId()](GameScreen::UIScreen&) {
        Analytics::SendOfferIdlEvent(id.ToString());
        SetExtendRecordTask(id);
      },
      kPopupDelay);
}

void SmallRankOffersController::SetExtendRecordTask(UniqueId pack) {
  const Ref profile = &App::UserProfile();
  App::GetMetagameHandlerClient()
      .SetExtendRecord("smallRankOffers", {Json(pack.ToString())})
      ->OnFinished(&App::GetInstance(), [=](const Framework::Task<bool>& stored) {
        // A failed request leaves the local record as it was, so the pack can be offered again.
        // The profile may also be gone when the answer arrives.
        if (!stored.ResultOr(false) || !profile) return;
        if (!profile->ExtendRecordData()) profile->SetExtendRecordData({});
        profile->ExtendRecordData()->smallRankOffers.push_back(pack);
      });
}
