// How long the delivery of an order takes, and what it costs to end it now.
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/cards/discount_tag.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/store.h"
#include "core/text/time_texts.h"
#include "data/progress/vip_level_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/action_panel/clan_help_buttons.h"
#include "garage/action_panel/vip_durations.h"
#include "profile/local_profile.h"
#include "ui/theme.h"

void BuyButtonWindow::OnFrame() {
  if (_order && _order->State() == OrderState::Delivered &&
      _shownState == BuyRegionStates::WaitingDelivery) {
    SetState(BuyRegionStates::Claim);
  }
  if (_order && _order->State() == OrderState::Claimed) _order = nullptr;
  ShowWhetherUpgradesWait();
  const int second = static_cast<int>(Time::Real() - RealTime());
  if (std::exchange(_shownSeconds, second) == second) return;
  StepDelivery();
  if (_expires.IsSet()) ShowDurations();
  if (_buyState->ActiveSelf()) ShowPrice();  // A sale may have begun or ended.
}

// Upgrades are bought and finished one after another. When an answer takes long, the buttons show
// that they take no taps.
void BuyButtonWindow::ShowWhetherUpgradesWait() {
  constexpr double kUsualAnswer = 0.4;
  const bool mayBuy = App::TankPartsUpdateClickCooling();
  // When a sale has just begun, the client may not know the reduced price yet, and the server
  // refuses the full one.
  const bool awaitsPrice = _order &&
                           App::SpecialRemoteOfferManager().AwaitsDiscountOn(*_order->Buyable()) &&
                           App::Store().GetOrderClaimCost(*_order).value_or(0) > 0;
  const bool mayFinish = mayBuy && App::TankPartsClaimClickCooling() && !awaitsPrice;
  if (mayFinish || _currentVending != BuyRegionVeding::Upgrade) _lastAnswer = Time::Real();
  const bool isUsual = Time::Real() - _lastAnswer < kUsualAnswer;
  _buyButton->SetInteractable(isUsual || mayBuy);
  _claimForHC->SetInteractable(isUsual || mayFinish);
}

void BuyButtonWindow::StepDelivery() {
  if (!_order || _order->State() != OrderState::PendingDelivery) return;
  const ::Store& store = App::Store();
  const bool hasVip = App::UserProfile().HasVip();
  _claimForHC->Show(FinishPrice());
  _discountClaimTag->SetUpByFreeKey(
      App::SpecialRemoteOfferManager().Matches(*_order->Buyable(), true).get());

  // Two times are shown only if VIP makes a difference.
  const bool two = _order->Vip() ? hasVip
                                 : store.GetOrderRemainingTimeVip(*_order) <
                                       store.GetOrderRemainingTimeNoVip(*_order);
  _deliveryTimeVip->SetActive(two);
  _deliveryTimeLabel->SetColor(two && hasVip ? ui::Theme::kFaint : ui::Theme::kText);
  _deliveryTimeLabel->SetText(Utils::FormatTimeSpanShorterFixedSize(
      two ? store.GetOrderRemainingTimeNoVip(*_order) : store.GetOrderRemainingTime(*_order)));
  _deliveryTimeLabelVip->SetText(
      Utils::FormatTimeSpanShorterFixedSize(store.GetOrderRemainingTimeVip(*_order)));
}

// Free upgrades show the price that the player is spared.
ui::PriceLook BuyButtonWindow::FinishPrice() const {
  const ::Store& store = App::Store();
  const int cost = store.GetOrderClaimCost(*_order).value_or(0);
  const int full = store.GetOrderClaimOriginalCost(*_order).value_or(0);
  ui::PriceLook look{.currency = Currency::Hard,
                     .amount = cost,
                     .oldAmount = full > cost ? full : 0,
                     .caption = LocalizationKey("upgrades.finishNow").GetLocalized()};
  if (cost > 0) return look;
  const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(_order->Buyable().get());
  if (upgrade && User::Profile::Data().IsTankFreeUpgradePart(upgrade->PartUpgrade().UniqueId()))
    look.oldAmount = store.GetSkipDeliveryCost(store.GetOrderRemainingTime(*_order));
  look.vip = App::UserProfile().HasVip();
  return look;
}
