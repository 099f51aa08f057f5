/*
 * Fills the two views of the membership popup, the list of plans and the single welcome offer, and
 * turns their taps into events. When a view is switched on, OnEnabled reads its packs and calls
 * Refresh, which can run again after a profile change without losing the chosen pack. Buying is
 * left to whoever listens to BuyTapped. The welcome offer may also run a countdown, during which
 * its decline button is hidden.
 */
#include "commerce/subscription/premium_views.h"

#include "app/menu_flags.h"
#include "app/requests/tutorial_records.h"
#include "app/session.h"
#include "commerce/store/window/store_rows.h"
#include "data/gear/drone_data.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/kit/rarity.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PremiumPlanButton);
REGISTER_COMPONENT(PremiumPopupController);
REGISTER_COMPONENT(SubscriptionOfferController);

void PremiumPlanButton::Show(PackItemData& plan, bool selected) {
  constexpr float kSelectedScale = 1.1f;
  _name->SetText(plan.Title());
  _priceText->SetText(PlanPriceText(plan));
  _picture->SetSprite(plan.Sprite());
  _picture->Object().SetLocalScale(Vector3(selected ? kSelectedScale : 1));
  _face->SetColor(ui::ColorOf(selected ? ui::Rarity::Epic : ui::Rarity::Common));
  _selection->SetActive(selected);
  _freeMark->SetActive(StartsWithFreeTrial(plan));
}

void PremiumPopupController::Wire(Wiring& w) {
  // The plan is looked up by index at the time of the tap, so the wiring stays valid when
  // OnEnabled replaces _packs. A button beyond the plans passes null, which matches no plan.
  for (size_t i = 0; i < _plans.size(); ++i)
    w.Click(_plans[i], [this, i] { SelectPlan(i < _packs.size() ? _packs[i] : nullptr); });
  w.Click(_buyButton, [this] { BuyTapped.Raise(_selectedPack); });
}

void PremiumPopupController::OnEnabled() {
  if (!App::IsValid()) return;
  App::IsVipconClick() = false;
  _packs = SubscriptionPlans();
  // SubscriptionPlans sorts by VIP days, so the shortest plan is chosen until the player taps
  // another. Switching the view on again resets the choice.
  _selectedPack = _packs.empty() ? nullptr : _packs.front();
  Refresh();
}

void PremiumPopupController::SelectPlan(const Def<PackItemData>& pack) {
  ui::Sounds().PlayPopUpOpen();
  if (std::ranges::count(_packs, pack) > 0) _selectedPack = pack;
  Refresh();
}

void PremiumPopupController::Refresh() {
  for (size_t i = 0; i < _plans.size(); ++i) {
    _plans[i]->SetActive(i < _packs.size());
    if (i < _packs.size()) _plans[i]->Show(*_packs[i], _packs[i] == _selectedPack);
  }
  const bool isMember = App::UserProfile().HasVip();
  _buyButton->SetInteractable(_selectedPack && !isMember);
  // Without a plan there is nothing to describe, so the texts stay as they are; the buy button has
  // been disabled above.
  if (!_selectedPack) return;
  const bool isTrial = StartsWithFreeTrial(*_selectedPack);
  // The headline depends on the player alone, the buy label also on the chosen plan. With a free
  // trial left and a plan of the ordinary category chosen, the headline is the trial one while the
  // button says "vip.become".
  _headline->SetText(
      LocalizationKey(App::UserProfile().HasVipFreeTrial() ? "vip.headline.trial" : "vip.headline")
          .GetLocalized());
  _tips->SetText(PlanTermsText(*_selectedPack, isTrial));
  _buyText->SetText(LocalizationKey(isMember  ? "vip.active"
                                    : isTrial ? "vip.tryFree"
                                              : "vip.become")
                        .GetLocalized());
}

void SubscriptionOfferController::Wire(Wiring& w) {
  w.Click(_buyButton, [this] { BuyTapped.Raise(_subscriptionOffer); });
  w.Click(_declineButton, [this] { Declined.Raise(); });
}

void SubscriptionOfferController::OnEnabled() {
  if (!App::IsValid()) return;
  const auto offers = GetStorePacks(std::array{PackCategory::SubscriptionOffer});
  _subscriptionOffer = offers.empty() ? nullptr : offers.front()->Data();
  // The additional gems are only for players who have never had VIP.
  const int gems =
      offers.empty() || App::UserProfile().HasBeenVip() ? 0 : offers.front()->HardCurrencyReward();
  ui::ShowOrHide(*_extras, gems > 0 ? LocalizationKey("vip.welcomeGems").GetLocalized(gems) : "");
  const Def<DronePowerUpData> drone = VipShortcuts::VipFreeDrone();
  ui::ShowOrHide(*_droneTitle,
                 drone ? LocalizationKey("vip.freeDrone").GetLocalized(drone->Title()) : "");
  ui::ShowOrHide(*_droneIcon, drone ? drone->Thumbnail() : nullptr);
  Refresh();

  // Sets the state without a countdown first. If one is due, the routine started below reverses
  // both.
  _countDownText->SetActive(false);
  _declineButton->SetActive(true);
  if (!App::IsEnableTutorial(CountDownRecordKey)) return;
  App::RecordTutorialDate(CountDownRecordKey);
  Start(ShowCloseWindowCountDown());
}

void SubscriptionOfferController::Refresh() {
  _buyButton->SetInteractable(_subscriptionOffer && !App::UserProfile().HasVip());
  if (_subscriptionOffer) _buyButton->Show({.money = PlanPriceText(*_subscriptionOffer)});
}

Routine SubscriptionOfferController::ShowCloseWindowCountDown() {
  _declineButton->SetActive(false);
  // With CountDown at 5 it shows 5, 4, 3, 2, 1 for a second each, so the decline button returns
  // after about five seconds. At 0 the loop is skipped and the button returns at once.
  for (int left = CountDown; left > 0; --left) {
    ui::ShowOrHide(*_countDownText, std::to_string(left));
    co_await Seconds(1);
  }
  _countDownText->SetActive(false);
  _declineButton->SetActive(true);
}
