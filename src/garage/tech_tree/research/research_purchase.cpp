// How the research panels buy a node.
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/goods_name.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/tech_tree/research/research_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/texts/localized_texts_common.h"

namespace {

// True only for an order that failed with an `OrderException` naming the busy tank. An order with
// no exception, or with one of another kind, gives false.
bool IsTankBusy(const StoreOrder& order) {
  const auto* failure = order.Exception().As<OrderException>();
  return failure && failure->BuyerCantBuyReason == User::CantBuyReason::TankBusy;
}

std::string Amount(int points) { return Format("{0:N0}", points); }

}  // namespace

void ResearchWindow::BuyClicked() {
  // A tap while the panel is being dismissed must not start a purchase.
  if (Dismissing()) return;
  ui::Sounds().PlaySelectUpgrade();
  BuyUpgrade();
}

void ResearchWindow::BuyUpgrade() {
  // Buys `_techNode`, the next node to research, which need not be the one the player has chosen.
  const auto buyable = _tank->GetBuyableTechTreeUpgrade(*_techNode);
  // The store is asked before anything is ordered, so that a shortage and a busy tank each get
  // their own popup instead of a failed order.
  const Store::Verdict verdict = App::Store().CanBuy(*buyable);
  switch (verdict.error) {
    case OrderError::None:
      return ConfirmedBuy();
    case OrderError::NotEnoughCurrency:
      // Passes on what is missing: at a price of 500 with 320 points the text says 180.
      return ShowShortage(Amount(Price() - TechPoints()));
    case OrderError::BuyerCantBuy:
      // For other reasons the tap has no visible effect.
      if (verdict.reason == User::CantBuyReason::TankBusy) ShowMultipleUpgradesErrorPopup();
      return;
    case OrderError::ClaimablePending:  // The player has tapped twice.
      return;
    default:
      Log::Error("[BuyClicked] Unknown error");
  }
}

void ResearchWindow::ShowShortage(const std::string& missing) {
  PopUp::Build().WithOk(_notEnoughTitle, _notEnoughText.GetLocalized(missing)).Show();
}

void ResearchWindow::ConfirmedBuy() {
  if (!App::Store().ShouldDisplayPurchaseConfirmationPopUp(
          *_tank->GetBuyableTechTreeUpgrade(*_techNode))) {
    return BuyNow();
  }
  // The tank's own points are spent first.
  const int price = Price(), own = std::clamp(_tank->TechPoints(), 0, price);
  // Global points cover only the rest. At a price of 100 with 30 own points and 200 global ones,
  // the parts are 30 and 70. With 250 own points they are 100 and 0, and the part of 0 is left out
  // below. `own` is never above the price, so the upper limit here can't be negative as long as
  // the price isn't.
  const int global = std::clamp(App::UserProfile().TechPoints(), 0, price - own);
  std::vector<PopupDataElement> parts;
  if (own > 0) parts.insert(parts.end(), {PopUpImgElement{Currency::TechPoints}, Amount(own)});
  if (global > 0)
    parts.insert(parts.end(), {PopUpImgElement{Currency::GlobalTechPoints}, Amount(global)});
  const LocalizedTextsCommon& texts = App::CommonLocalizedTexts();
  PopUp::Build()
      .WithConfirmation(texts.PurchaseConfirmationTitle,
                        Store::QuestionFor(_techNode->Type()->Title()),
                        PopUpButtonData{.action =
                                            [self = Ref(this)] {
                                              // The panel may be gone by the time the player
                                              // answers.
                                              if (self) self->BuyNow();
                                            },
                                        .elements = std::move(parts)})
      .Show();
}

// The store must not ask again, since `ConfirmedBuy` has already decided about the question, and
// it must not show its own shortage popup, since `BuyUpgrade` has handled that case.
void ResearchWindow::BuyNow() {
  App::Purchase(this, {.item = _tank->GetBuyableTechTreeUpgrade(*_techNode),
                       .ask = Ask::Never,
                       .source = "BuyTechWindow",
                       .showShortage = false,
                       .paid = [this](const OrderPtr& order) { OnBuyEnded(order, true); },
                       .failed = [this](const OrderPtr& order) { OnBuyEnded(order, false); }});
}

void ResearchWindow::OnBuyEnded(const OrderPtr& order, bool paid) {
  // Raised for success and failure alike, before the event that tells which it was.
  _purchaseResult.Raise(order);
  if (paid) {
    // The nodes have to be brought up to date first, because `UpdateState` reads their state to
    // choose the next node and the panels.
    TechTreeUtils::UpdateNodeInfo(_tank, true);
    UpdateState();
    ReportPurchase();
    _purchaseSuccess.Raise();
  } else if (IsTankBusy(*order)) {
    // The tank can turn out to be busy only when the order is placed, after `CanBuy` has let it
    // through. The player then gets the same popup as from the check in `BuyUpgrade`.
    ShowMultipleUpgradesErrorPopup();
    _tankBusyForUpgrade.Raise();
  } else {
    _purchaseFail.Raise();
  }
}

// A tank can only research one node at a time. The popup offers to claim the running research, or
// to finish it for gems.
void ResearchWindow::ShowMultipleUpgradesErrorPopup() {
  const OrderPtr previous = TechTreeUtils::GetCurrentOrderForTank(_tank);
  // With no order for this tank there is nothing to claim, so no popup appears.
  if (!previous) return;
  // While the order is pending delivery, claiming it means paying gems to skip the rest. In any
  // other state the button offers a plain claim without a price.
  const bool isRunning = previous->State() == OrderState::PendingDelivery;
  const int price = Price(), own = _tank->TechPoints();
  // A function and not a fixed text, because the cost depends on the remaining time and can change
  // while the popup is open. An order with no cost counts as 0.
  const PopUpLabel liveCost(
      [previous] { return Amount(App::Store().GetOrderClaimCost(*previous).value_or(0)); });

  std::vector<PopupDataElement> claim = {PopUpLabel(_claimNowKey)};
  if (isRunning) claim = {PopUpImgElement{Currency::Hard}, liveCost};
  std::vector<PopUpButtonData> buttons = {PopUpButtonData{.action =
                                                              [self = Ref(this), previous] {
                                                                // The empty callback means that nothing follows the
                                                                // claim, unlike the second button, which goes on to
                                                                // buy.
                                                                if (self)
                                                                  self->DoClaim(previous, true, {});
                                                              },
                                                          .elements = std::move(claim)}
                                              .WithCaption(_claimNowKey)};

  // Whether the running research leaves a price to be paid from both kinds of points. At a price
  // of 100, 30 own points give 30 and 70. With 0 own points the full 100 is shown as global
  // points, and with 120 as the tank's own.
  const bool splits = isRunning && own > 0 && own < price;
  // The button that claims and then buys is offered only if the next node can be paid for.
  // Otherwise the popup has the claim alone.
  if (CanPay()) {
    std::vector<PopupDataElement> parts;
    if (isRunning) parts = {PopUpImgElement{Currency::Hard}, liveCost};
    if (splits) {
      parts.insert(parts.end(), {PopUpImgElement{Currency::TechPoints}, Amount(own),
                                 PopUpImgElement{Currency::GlobalTechPoints}, Amount(price - own)});
    } else {
      const bool global = isRunning && own < price;
      parts.insert(parts.end(),
                   {PopUpImgElement{global ? Currency::GlobalTechPoints : Currency::TechPoints},
                    Amount(price)});
    }
    // If the claim fails, nothing is bought. After a successful one `BuyUpgrade` starts again from
    // the store's check, so the purchase is judged by the balances after the claim, and a
    // confirmation may still be asked for.
    const auto buyNext = [self = Ref(this)](bool claimed) {
      // The purchase has to wait, because the store can't start one while it is still processing
      // the claim.
      if (self && claimed) self->Invoke("BuyAfterClaim", 0, [self] { self->BuyUpgrade(); });
    };
    buttons.push_back(PopUpButtonData{.action =
                                          [self = Ref(this), previous, buyNext] {
                                            // The claim comes first because the tank stays busy
                                            // until the earlier research is claimed. The purchase
                                            // is passed along as what to do afterwards.
                                            if (self) self->DoClaim(previous, true, buyNext);
                                          },
                                      .elements = std::move(parts)}
                          .WithCaption(_claimNowAndBuyKey));
  }
  PopUp::Build()
      .WithTitle(_alreadyUpgradingTitle)
      .WithContent((isRunning && !splits ? _notEnoughTechPointText : _alreadyUpgradingText)
                       .GetLocalized(App::NameOfGoods(*previous->Buyable())))
      .WithCloseButton(PopUpButtonData{.style = PopUpButtonData::StyleType::CANCEL})
      .WithButtons(buttons)
      .Show();
}
