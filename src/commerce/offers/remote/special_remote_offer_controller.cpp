/*
 * Turns the manager's refreshed offers into windows and claims an offer's reward from the server.
 * A refresh of the discounts queues a window for each valid offer not yet shown that day, while
 * the VIP popup is held back by a stored count, a day mark and a flag for the whole run. These
 * limits move on in the callback given with a queued window, not at the time of queueing. A claim
 * takes its offer out of the manager whether it succeeds or fails, and then fresh data is
 * requested.
 */
#include "app/menu_flags.h"
#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/popups/offer_discount_window.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/vip/vip_offer_popup.h"
#include "core/analytics/events/commerce/rewards.h"
#include "core/types/convert_all.h"
#include "data/rewards/annexes.h"
#include "engine/storage/settings.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(SpecialRemoteOfferController);

namespace {

constexpr std::string_view kVipPopupDay = "CurrentVIPOfferPopupMunKeyDate";

// Whether the members' gift has been announced since the program's start.
struct VipPopupOfThisRun {
  bool shown = false;
};

// The count is stored per public GUID, whereas the day mark is passed to the recorder without one.
std::string VipPopupCountKey() { return "CurrentVIPOfferPopupMunKey_" + App::Env().PublicGUID(); }

}  // namespace

void SpecialRemoteOfferController::OnCreated() {
  auto& offers = App::SpecialRemoteOfferManager();
  offers.DiscountsOfferRefreshed.Bind(this, &SpecialRemoteOfferController::Refresh);
  offers.VipOfferRefreshed.Bind(this, &SpecialRemoteOfferController::VipOfferRefresh);
  App::ServerSyncDone().Bind(this, &SpecialRemoteOfferController::ClearPopups);
  // Once the day is marked, the count starts one below the limit, which leaves room for a single
  // announcement in a new run on the same day. With a limit of 3 it starts at 2, and one showing
  // brings it to 3.
  _currentVIPOfferPopupMun = DateTimeRecorder::CanShowEveryday(kVipPopupDay)
                                 ? Service<Settings>().GetInt(VipPopupCountKey())
                                 : VIPOfferLoginPopupMaxMun - 1;
}

void SpecialRemoteOfferController::Refresh() {
  const auto offers = App::SpecialRemoteOfferManager().ActiveDiscountOffers();
  // Windows of offers that are no longer valid are let go before the remaining ones are set up
  // again.
  _loadOffers.Keep(ConvertAll(offers, [](const auto& offer) { return offer->id; }));
  for (const auto& offer : offers) {
    OfferPopupUpdated.Raise(offer->id);
    const std::string gate = offer->id.ToString();
    if (!DateTimeRecorder::CanShowEveryday(gate)) continue;
    auto& window = _loadOffers.Of<OfferDiscountWindow>(offer->id);
    window.Setup(offer);
    // The day is saved only in the callback, so a window that ClearPopups drops before its turn
    // can be queued again the same day. The gate is captured by value because the loop's string is
    // gone by then.
    App::ScreenManager()->EnqueueWindow(
        &window, GameScreen::WindowPriority::Discount,
        [gate](GameScreen::UIScreen&) { DateTimeRecorder::SaveEveryday(gate); });
  }
}

// They come back with the refresh that follows each connect.
void SpecialRemoteOfferController::ClearPopups() { _loadOffers.Keep({}); }

// The manager raises this event after a failed VIP request too, so the offers may be the same as
// before.
void SpecialRemoteOfferController::VipOfferRefresh() {
  if (!Service<VipPopupOfThisRun>().shown) EnqueueVIPOfferPopup();
}

void SpecialRemoteOfferController::TryEnqueueVIPOfferPopup() {
  if (!App::reachVIPOfferPopup() || !DateTimeRecorder::CanShowEveryday(kVipPopupDay)) return;
  // Starting from at least 1 uses up one showing in advance: with a limit of 3 and a count of 0,
  // this path has two showings left instead of three.
  _currentVIPOfferPopupMun = std::max(_currentVIPOfferPopupMun, 1);
  EnqueueVIPOfferPopup();
}

void SpecialRemoteOfferController::EnqueueVIPOfferPopup() {
  const auto offer = App::SpecialRemoteOfferManager().ActiveVIPOffer();
  // A player who has become a member in the meantime needs no invitation.
  if (!offer || offer->GetDyData())
    return App::ScreenManager()->DequeueWindow(ui::Find<VipOfferPopup>());
  if (_currentVIPOfferPopupMun >= VIPOfferLoginPopupMaxMun) return;
  const auto popup = ui::Get<VipOfferPopup>();
  if (popup->Active()) return;
  popup->Setup(offer);
  // Taking the popup out first keeps it from standing in the queue twice when several refreshes
  // come before it is shown.
  App::ScreenManager()->DequeueWindow(popup);
  App::ScreenManager()->EnqueueWindow(popup, GameScreen::WindowPriority::VIPOffer,
                                      [self = Ref(this), popup, offer](GameScreen::UIScreen&) {
                                        // The popup is shared, so it is set up again with this
                                        // callback's own offer. The controller may be gone by now,
                                        // hence the test of self.
                                        popup->Setup(offer);
                                        if (self) self->NoteVipPopup();
                                      });
}

// Below the limit the new count is stored for the next start. At the limit the day is marked and
// the stored count deleted: with a limit of 3, a count of 1 becomes 2 and is stored, and the next
// showing makes it 3 and closes the day.
void SpecialRemoteOfferController::NoteVipPopup() {
  ++_currentVIPOfferPopupMun;
  Service<VipPopupOfThisRun>().shown = true;
  App::reachVIPOfferPopup() = false;
  Settings& settings = Service<Settings>();
  if (_currentVIPOfferPopupMun < VIPOfferLoginPopupMaxMun)
    return settings.SetInt(VipPopupCountKey(), _currentVIPOfferPopupMun);
  DateTimeRecorder::SaveEveryday(kVipPopupDay);
  settings.DeleteKey(VipPopupCountKey());
}

void SpecialRemoteOfferController::ClaimOfferReward(
    const HandlerResponses::SpecialRemoteOffer& offer, std::function<void(bool)> ended) {
  using Answer = std::shared_ptr<HandlerResponses::ChestRewardsContent>;
  // The offer is captured by value because the removal below may release the object that the
  // caller's reference points to.
  const auto book = [offer](const Answer& answer) {
    // One page shows it all, but cannot hold days of VIP.
    if (App::ScreenManager() && offer.rewards.vipDays == 0)
      ui::Get<ObtainItemPopupView>()->AddEmailAnnexMergeRewards(
          Utils::ConvertLocalAnnex(offer.rewards), answer->chestRewards, {}, false, "VipSubscribe");
    else
      App::ClaimEmailAnnexRewards(offer.rewards, answer->chestRewards, "VipSubscribe");
    // Removing first hides the claimed offer at once, without waiting for the answers to the
    // refresh. Should that request fail, the offer still stays away.
    App::SpecialRemoteOfferManager().Remove({offer.id});
    App::SpecialRemoteOfferManager().RefreshOffers();
    Analytics::VipChestActivityCliamForReward(offer.id.ToString(), offer.rewards.softCurrency);
  };
  // The claim and its request go by the state id, while the manager's lists are searched by the
  // offer's id.
  App::Claim<Answer>(this, {.id = "offer " + offer.stateId.ToString(),
                            .request =
                                [id = offer.stateId] {
                                  return App::GetMetagameHandlerClient().ClaimOfferReward(id);
                                },
                            .pay = book,
                            .reveal =
                                [this, ended](const Answer&) {
                                  VipOfferUpdated.Raise();
                                  if (ended) ended(true);
                                },
                            .failed =
                                [ended, id = offer.id] {
                                  // The server may have paid the reward although the claim failed.
                                  // The offer is removed until the server sends it again, because a
                                  // claimed one would be refused forever.
                                  App::SpecialRemoteOfferManager().Remove({id});
                                  App::ResyncServer();
                                  if (ended) ended(false);
                                }});
}
