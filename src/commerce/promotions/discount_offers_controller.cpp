/*
 * Finds the discount offer that applies to the player, supplies its tags, and announces it in a
 * popup. Refresh is the centre: it runs when the profile is followed, when the discounts change
 * and when the garage home is shown. It tells listeners first, and then queues the popup if the
 * offer may be announced now.
 */
#include "commerce/promotions/discount_offers_controller.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/promotions/discount_offer_popup.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "garage/home/garage_home.h"
#include "platform/remote_config/remote_config.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(DiscountOffersController);

// Null both when no offer is active and when the player does not meet its conditions, so callers
// need a single check.
std::shared_ptr<const DiscountOffer> DiscountOffersController::PresentOffer() {
  const User::LocalProfile& player = App::UserProfile();
  auto offer = player.Discounts().ActiveOffer();
  // Any kind can be used here, because the conditions apply to the whole offer.
  const bool counts = offer && player.HasDiscountOffer("tank", offer->StartDate, offer->EndDate);
  return counts ? offer : nullptr;
}

DiscountOffersController::Config DiscountOffersController::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get<Config>("DiscountOffers");
}

void DiscountOffersController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.Discounts().Changed.Bind(this, &DiscountOffersController::Refresh);
    Refresh();
  });
  App::ScreenManager()->ShowScreenEvent.Bind(this, [this] {
    // Other screens raise this event too, and announcements are tried only on the garage home.
    if (App::ScreenManager()->IsActiveScreen(Screens::GarageHome)) Refresh();
  });
}

std::shared_ptr<const IDiscount> DiscountOffersController::TagOf(DiscountOffer::Type type) {
  const auto offer = PresentOffer();
  if (!offer) return nullptr;
  const auto alert = std::ranges::find(offer->Alerts, type, &DiscountOffer::Alert::type);
  // The offer may have no alert of this type, and the end iterator must not be read.
  return alert == offer->Alerts.end() ? nullptr : alert->discount;
}

bool DiscountOffersController::CanShowInterstitial(const DiscountOffer& offer) {
  // The comparison is strict: with an interval of 60, exactly 60 minutes is too soon.
  return (App::ServerTime() - DateTimeRecorder::LoadDiscountOffer(offer, {})).TotalMinutes() >
         GetConfig().MinutesIntervalToShowInterstitials;
}

bool DiscountOffersController::MayAnnounce(const DiscountOffer& offer) {
  // Allows one announcement a day for each offer, keyed by its id, and none before the player has
  // fought enough battles; with a limit of 10, the tenth battle is enough.
  return DateTimeRecorder::CanShowEveryday(offer.UniqueId.ToString()) &&
         App::UserProfile().Stats().Battles >= GetConfig().BattlesToShowInterstitials;
}

void DiscountOffersController::Refresh() {
  // Raised even without an offer, so that listeners can also remove what they showed for one that
  // has ended.
  Refreshed.Raise();
  const auto offer = PresentOffer();
  if (offer && MayAnnounce(*offer)) ShowInterstitial(offer);
}

// A discount on patterns has a popup of its own.
void DiscountOffersController::ShowInterstitial(const std::shared_ptr<const DiscountOffer>& offer) {
  const auto& patterns = Catalogue::Current().tankPatterns;
  // The first pattern stands for all of them. The check for an empty list must come first, since
  // it guards the access to element 0.
  const bool onPatterns = !patterns.empty() && offer->For(*patterns[0]->CreateItem());
  DiscountOfferPopup& popup =
      onPatterns ? *Windows::StickerDiscount : *ui::Get<DiscountOfferPopup>();
  // SetUp would overwrite the contents of a popup that is already active. Its success also
  // guarantees an interstitial, which the next line reads without a check.
  if (popup.Active() || !popup.SetUp(offer)) return;
  const bool onTanks = offer->Interstitial()->type == DiscountOffer::Type::Tank;
  App::ScreenManager()->EnqueueWindow(
      &popup, onTanks ? GameScreen::WindowPriority::TankDiscount : GameScreen::WindowPriority::High,
      [offer, &popup](GameScreen::UIScreen&) {
        popup.SetUp(offer);  // The player may have seen a promotion in the same window meanwhile.
        // Recorded in the callback and not when the popup is queued, so an offer that never gets
        // its turn does not use up its announcement for the day.
        DateTimeRecorder::SaveEveryday(offer->UniqueId.ToString());
        DateTimeRecorder::SaveDiscountOffer(*offer, App::ServerTime());
      });
}
