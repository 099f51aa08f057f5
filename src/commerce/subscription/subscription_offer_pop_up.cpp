/*
 * Runs the popup that sells the membership: it shows one of two views by test group, listens to
 * their events, and takes purchases and refusals on to the order and to analytics. Init gives the
 * reason and the source, Show opens the window, and Dismiss clears both so that they do not carry
 * over to the next opening. ChooseView keeps the group in _group, which goes with each analytics
 * event.
 */
#include "commerce/subscription/subscription_offer_pop_up.h"

#include "app/menus/follow_profile.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/subscription/premium_views.h"
#include "core/analytics/events/commerce/offers.h"
#include "engine/world/component_class.h"
#include "garage/rewards/claims/reward_display.h"
#include "platform/ab_tests/ab_tests.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SubscriptionOfferPopUp);

void SubscriptionOfferPopUp::Wire(Wiring& w) {
  w.On(_plansView->BuyTapped, &SubscriptionOfferPopUp::Buy);
  w.On(_offerView->BuyTapped, &SubscriptionOfferPopUp::Buy);
  w.On(_offerView->Declined, &SubscriptionOfferPopUp::DeclineOffer);
  w.Click(_closeButton, &SubscriptionOfferPopUp::DeclineOffer);
  w.Control("Info", [] { SubscriptionInfoPopup::Open(); });
  w.StartsHidden(_reason, _offerView);
}

void SubscriptionOfferPopUp::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // Refreshes both views, whichever is shown, so a change of group finds neither with an
    // outdated buy button. Buying or losing VIP and using up the trial both end here.
    const auto refresh = [this] {
      _plansView->Refresh();
      _offerView->Refresh();
    };
    profile.VipEndingDateChanged.Bind(this, refresh);
    profile.VipFreeTrialChanged.Bind(this, refresh);
    refresh();
  });
}

// Polled because the countdown raises no event. IsCountingDown asks for the text to be active in
// the hierarchy, so the plans view, with the offer view switched off, leaves the close button
// visible.
void SubscriptionOfferPopUp::OnFrame() { _closeButton->SetActive(!_offerView->IsCountingDown()); }

void SubscriptionOfferPopUp::ChooseView() {
  using namespace ABTestManager;
  _group = GetConfig<NewPopUpSubscriptionConfig>(Test::NewPopUpSubscription).PopupGroup;
  _offerView->SetActive(_group == 1);
  _plansView->SetActive(_group != 1);
}

void SubscriptionOfferPopUp::Init(PopUpType popUpType, std::string source, Def<PlayerLevelData>) {
  _source = std::move(source);
  // Has to come before the "Print" event, which reports _group. Show chooses again because Init is
  // optional.
  ChooseView();
  const LocalizationKey reason = popUpType == PopUpType::Tanks    ? "vip.reason.tanks"
                                 : popUpType == PopUpType::Maps   ? "vip.reason.maps"
                                 : popUpType == PopUpType::Chests ? "vip.reason.chests"
                                                                  : "";
  ui::ShowOrHide(*_reason, reason ? reason.GetLocalized() : "");
  Analytics::OfferEvent("Print", _source, "Subscription", 1, nullptr, _group);
}

void SubscriptionOfferPopUp::Show() {
  constexpr std::string_view kFirstOpenKey = "firstOpenPremium";
  ChooseView();
  Window::Show();
  if (!App::IsValid() || !App::ScreenManager() || !App::IsEnableTutorial(kFirstOpenKey)) return;
  App::RecordTutorialDate(kFirstOpenKey);
  Start(HoldFirstOpening());
}

// The first time, the player cannot leave until the popup has opened.
Routine SubscriptionOfferPopUp::HoldFirstOpening() {
  // The ban on dismissal is tied to this object, so it needs a name that lives until the wait is
  // over. A temporary would be gone before the wait began.
  const auto guard = App::ScreenManager()->ForbidDismiss(*this);
  co_await WaitWhile([this] { return Appearing(); });
}

void SubscriptionOfferPopUp::Dismiss() {
  Window::Dismiss();
  _source.clear();
  _reason->SetActive(false);
}

void SubscriptionOfferPopUp::DeclineOffer() {
  // Reported before going back, since Dismiss empties _source.
  Analytics::OfferEvent("Declined", _source, "Subscription", 1, nullptr, _group);
  Back();
}

void SubscriptionOfferPopUp::Buy(Def<PackItemData> pack) {
  // The views raise BuyTapped with null when they have no pack to sell.
  if (!pack || App::UserProfile().HasVip()) return;
  ui::Sounds().PlayDiamondsBuySpendButton();
  // The order, the analytics and the reward display share this one item. The callback's hasExtras
  // is read now, before the order: by the time it is paid, the purchase itself may count as having
  // been VIP.
  const auto item = pack->CreatePackItem();
  // The extras are only for players who have never had VIP.
  const auto paid = [this, item, hasExtras = !App::UserProfile().HasBeenVip()](const OrderPtr&) {
    Analytics::OfferEvent("Accepted", _source, "Subscription", 1, item, _group);
    App::ScreenManager()->Close(this);
    if (hasExtras) App::DeliverRewardsDisplay(*item);
  };
  App::Purchase(this, {.item = item, .ask = Ask::Never, .source = _source, .paid = paid});
}
