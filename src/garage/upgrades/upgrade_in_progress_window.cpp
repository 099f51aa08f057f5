/*
 * Deals with an order that was refused because another part of the same tank is being upgraded.
 * `ExplainBusyTank` finds the order that stands in the way and stores it together with the wanted
 * item; `ShowPopUp` then offers to end that order, alone or followed by the purchase.
 * `SetOrderWaitingOn` must therefore come before `ShowPopUp`, which otherwise logs an error and
 * shows nothing.
 */
#include "garage/upgrades/upgrade_in_progress_window.h"

#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/goods_name.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/store.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(UpgradeInProgressWindow);

namespace {

// The order that keeps the upgrade's tank busy.
OrderPtr BusyWith(const BuyablePartUpgrade& upgrade) {
  // If the part cannot go higher or the tank is not in the inventory, the refusal has another
  // cause, and no order is to blame.
  if (!upgrade.CanUpgrade() || !App::UserProfile().Inventory().Contains(upgrade.Tank()))
    return nullptr;
  for (const OrderPtr& order : App::UserProfile().Orders()) {
    const auto* other = dynamic_cast<const BuyablePartUpgrade*>(order->Buyable().get());
    // Relies on the order of the `OrderState` values: from `PendingDelivery` on, an unfinished
    // order blocks the tank, so one that is delivered but unclaimed counts too. The refused
    // upgrade itself is left out.
    if (other && other != &upgrade && !order->IsFinished() && other->Tank() == upgrade.Tank() &&
        order->State() >= OrderState::PendingDelivery) {
      return order;
    }
  }
  return nullptr;
}

std::string CostToFinish(const StoreOrder& order) {
  // An order without a claim cost is shown as 0.
  return Format("{0:N0}", App::Store().GetOrderClaimCost(order).value_or(0));
}

}  // namespace

bool UpgradeInProgressWindow::ExplainBusyTank(const StoreOrder& refused) {
  if (ErrorOf(refused) != OrderError::BuyerCantBuy) return false;
  const auto* upgrade = dynamic_cast<const BuyablePartUpgrade*>(refused.Buyable().get());
  const OrderPtr busy = upgrade ? BusyWith(*upgrade) : nullptr;
  auto* window = App::Find<UpgradeInProgressWindow>();
  // Both are tested before anything is stored, so a false result leaves the window as it was.
  if (!busy || !window) return false;
  window->SetOrderWaitingOn(busy, refused.Buyable());
  window->ShowPopUp();
  App::GetMetagameHandlerClient().GetEvents();
  return true;
}

void UpgradeInProgressWindow::SetOrderWaitingOn(OrderPtr orderWaitingOn,
                                                std::shared_ptr<IBuyable> tryingToBuy) {
  _orderWaitingOn = std::move(orderWaitingOn);
  _tryingToBuy = std::move(tryingToBuy);
}

void UpgradeInProgressWindow::ShowPopUp() {
  if (!_orderWaitingOn || !_tryingToBuy)
    return Log::Error("[UpgradeInProgressWindow] no order waiting on");
  // The label and the buttons capture this copy, so they keep their order alive and unchanged even
  // if the window is given another one.
  const OrderPtr waiting = _orderWaitingOn;
  const bool inDelivery = waiting->State() == OrderState::PendingDelivery;
  const ::Store& store = App::Store();
  const Currency currency = store.GetBestCurrencyForBuyable(*_tryingToBuy);
  const int price = store.GetDue(*_tryingToBuy, currency).value_or(Due()).amount;

  // The cost falls while the player thinks.
  const PopUpLabel cost([waiting] { return CostToFinish(*waiting); });
  std::vector<PopupDataElement> claim, claimAndBuy;
  // Ending a running delivery costs hard currency, and a delivered order is just claimed. With 20
  // to finish and a price of 5,000, the second button shows 20 and 5,000 during delivery, but only
  // 5,000 afterwards.
  if (inDelivery) {
    claim = {PopUpImgElement{Currency::Hard}, cost};
    claimAndBuy = claim;
  } else {
    claim = {PopUpLabel(LocalizationKey("upgrades.busy.claim"))};
  }
  claimAndBuy.push_back(PopUpImgElement{currency});
  claimAndBuy.push_back(PopUpLabel(Format("{0:N0}", price)));

  // Claims without asking again, since this popup is already the question. `then` gets the outcome
  // and is empty for the plain claim.
  const auto claimNow = [waiting](std::function<void(bool)> then) {
    ui::Get<BuyButtonWindow>()->ClaimOrderWithoutConfirmation(waiting, std::move(then));
  };
  PopUpButtonData claimButton{.action = [claimNow] { claimNow({}); }, .elements = claim};
  PopUpButtonData bothButton{.action =
                                 [claimNow] {
                                   // The purchase waits for the claim to succeed, because the tank
                                   // stays busy until then. If the claim fails, nothing is bought.
                                   claimNow([](bool claimed) {
                                     if (claimed)
                                       ui::Get<BuyButtonWindow>()->BuyItemWithoutConfirmation();
                                   });
                                 },
                             .elements = claimAndBuy};
  claimButton.WithCaption(LocalizationKey("upgrades.busy.claim"));
  bothButton.WithCaption(LocalizationKey("upgrades.busy.claimAndBuy"));
  PopUp::Build()
      .WithTitle(LocalizationKey("upgrades.busy.title"))
      .WithContent(LocalizationKey(inDelivery ? "upgrades.busy.text" : "upgrades.busy.doneText")
                       .GetLocalized(App::NameOfGoods(*waiting->Buyable())))
      .WithCloseButton(PopUpButtonData())
      .WithButtons({claimButton, bothButton})
      .Show();
}

// The stored order and item stay in place until the next `SetOrderWaitingOn` replaces them.
void UpgradeInProgressWindow::Close() {
  ui::Sounds().PlayBackWithoutAnimation();
  App::ScreenManager()->Back();
}
