/*
 * Shows the box of the current VIP offer and animates it. Offer events, the server sync and Show
 * all lead through Refresh to ShowOffer, which replaces the offer and restarts the Play routine.
 * Play sets _dropFinished once the drop-in is over, and until then taps do not open the popup.
 */
#include "commerce/vip/vip_offer_controller.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/vip/vip_offer_popup.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "metagame/records/store/special_offer.h"
#include "profile/local_profile.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(VIPOfferController);

void VIPOfferController::Wire(Wiring& w) {
  w.Click(_box, &VIPOfferController::OnTapped);
  w.StartsHidden(_box);
}

void VIPOfferController::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::SpecialRemoteOfferManager().VipOfferRefreshed.Bind(this, &VIPOfferController::Refresh);
  App::ServerSyncDone().Bind(this, &VIPOfferController::Refresh);
  if (const auto offers = App::Find<SpecialRemoteOfferController>())
    offers->VipOfferUpdated.Bind(this, &VIPOfferController::Refresh);
}

void VIPOfferController::Show() {
  Window::Show();
  if (App::IsValid()) Refresh();
}

void VIPOfferController::Refresh() { ShowOffer(App::SpecialRemoteOfferManager().ActiveVIPOffer()); }

void VIPOfferController::ShowOffer(SpecialRemoteOfferManager::OfferPtr offer) {
  _offer = std::move(offer);
  _dropFinished = false;
  // The old routine read its claim state once at its start and would go on changing the picture
  // for the former offer.
  Stop("Play");
  _box->SetActive(_offer != nullptr);
  // A hidden window does not start the routine. Show calls Refresh, which starts it later.
  if (_offer && ActiveInHierarchy()) Start("Play", Play());
}

void VIPOfferController::OnFrame() {
  // Hides the box as soon as the offer's time is over, without waiting for an event. With the
  // offer null, later frames do nothing.
  if (_offer && App::ServerTime() > _offer->finishDate) ShowOffer(nullptr);
}

Routine VIPOfferController::Play() {
  constexpr float kDropSeconds = 0.4f;
  const Asset<Sprite> closed = "sprites/chests/vip", open = "sprites/chests/vip_open";
  const bool canClaim = _offer->GetDyData();
  _claimMark->SetActive(canClaim);
  _picture->SetSprite(canClaim ? open : closed);
  const std::string key = "VIPOfferDropAnimKey_" + App::UserProfile().PublicId().ToString();
  if (!canClaim && !Service<Settings>().HasKey(key)) {
    // The key is stored before the animation, so an interrupted drop is not played again. It holds
    // the player's id but not the offer's, so a later offer does not drop in either.
    Service<Settings>().SetInt(key, 1);
    ui::Animate(_picture->Object(), "stamp");
    co_await Seconds(kDropSeconds);
  }
  _dropFinished = true;
  // The claim state is fixed when the routine starts. This loop ends only when ShowOffer stops it,
  // so a change to claimable needs a Refresh.
  while (!canClaim) {
    co_await Seconds(_delayTime);
    _picture->SetSprite(open);
    co_await Seconds(_durationTime);
    _picture->SetSprite(closed);
  }
}

void VIPOfferController::OnTapped() {
  if (!_offer || !_dropFinished) return;
  const auto popup = ui::Get<VipOfferPopup>();
  popup->Setup(_offer);
  App::ScreenManager()->AppendWindow(popup);
}
