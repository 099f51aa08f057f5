/*
 * Tells the player that a currency has run short, or that something went wrong, and offers a way
 * on. For a shortage, the SetCurrency methods pass the amount due to Fill, which works out what is
 * missing and picks up to three packs to sell. Show then chooses the panel, and a newcomer's gift
 * may take its place. Follow-up steps wait for the closing transition: OnClosed first offers the
 * pack related to a claimed gift, then runs the battle action if a retry was asked for.
 */
#include "commerce/popups/alert_popup_window.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/purchase_analytics.h"
#include "commerce/store/cards/soft_hard_store_list_item.h"
#include "commerce/store/store.h"
#include "commerce/store/window/store_window.h"
#include "data/packs/change_factories.h"
#include "data/store/iap_id.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "metagame/records/store/user_offers.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/reward_tile.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AlertPopupWindow);

namespace {

// Seconds until the window closes after a purchase attempt: 1.5, or 2.5 for a real money product.
constexpr float kAlertCloseDelay = 1.5f, kAlertRealMoneyDelay = 1;

// The packs of this category that anybody can buy for real money, the dearest first.
std::vector<Def<PackItemData>> AlertCandidates(PackCategory category) {
  std::vector<Def<PackItemData>> packs;
  std::ranges::copy_if(App::Packs(), std::back_inserter(packs), [&](const auto& pack) {
    // The sort below dereferences the IapId, so packs without one must be dropped here.
    const BuyableInfo& price = pack->BaseStoreInfo();
    return pack->Category() == category && price.IapId() && !price.IsPrimeExclusive();
  });
  // FindClosestPackIndex relies on this order. Packs of equal price keep their order from the
  // catalogue.
  std::ranges::stable_sort(packs, std::greater(), [](const Def<PackItemData>& pack) {
    return pack->BaseStoreInfo().IapId()->ExpectedPriceDollars();
  });
  return packs;
}

// Null if there is no deal or it has been claimed. A claim date that is present but not set counts
// as unclaimed.
Def<PackItemData> UnclaimedDailyDeal() {
  const auto* deal = App::RemoteOffersManager().DailydealofferData();
  if (!deal || deal->claimedAt.value_or(DateTime()).IsSet()) return nullptr;
  return App::Packs().Get(deal->packId);
}

}  // namespace

void AlertPopupWindow::Wire(Wiring& w) {
  w.Click(_storeButton, &AlertPopupWindow::SetCurrencyTab);
  w.Click(_retryButton, &AlertPopupWindow::Retry);
  w.Click(_noviceWelfareClaimButton, &AlertPopupWindow::ClaimNoviceWelfareFreeReward);
  w.Click(_noviceWelfareCloseButton, &AlertPopupWindow::BackByBattle);
  // These controls go through BackByBattle and not straight to Back, so that none of them can
  // dismiss a gift that is still held.
  for (const char* name : {"CloseOffer", "CloseError", "Dismiss"})
    w.Control(name, &AlertPopupWindow::BackByBattle);
  for (const auto& slot : _storeListItems)
    w.On(slot->PurchaseResult, &AlertPopupWindow::PurchaseResult);
  w.On(EventOnCloseTransitionFinished, [this] { OnClosed(); });
}

// The gift comes last, because it replaces the panel chosen just before.
void AlertPopupWindow::Show() {
  Window::Show();
  SetRetryButtonStatus(_canRetry);
  ShowPanel(IsAboutCurrency() ? _currencyPanel : _errorPanel);
  if (HasNoviceWelfare()) RefreshNoviceWelfareInfo();
}

void AlertPopupWindow::ShowPanel(const Ref<SceneObject>& panel) {
  for (const auto& one : {_currencyPanel, _noviceWelfarePanel, _errorPanel})
    one->SetActive(one == panel);
}

// The window is reused, so the traces of the last showing are cleared: a pending retry, a locked
// button and a pack that was never offered.
void AlertPopupWindow::OnEnabled() {
  Window::OnEnabled();
  _retrying = false;
  _retryButton->SetInteractable(true);
  _noviceWelfareRelationPack = nullptr;
  if (_source.empty()) _source = "NoSource";
  if (IsAboutCurrency())
    Analytics::AlertPopupNotEnoughCurrencyOpen(AlertReport());
  else
    Analytics::AlertPopupShown(Object().name, _source);
}

void AlertPopupWindow::OnDisabled() {
  Window::OnDisabled();
  // During shutdown there is nothing to report, and the slots need no unhooking.
  if (World::Current().IsQuitting()) return;
  if (IsAboutCurrency())
    Analytics::AlertPopupNotEnoughCurrencyClose(AlertReport());
  else
    Analytics::AlertPopupClosed(Object().name, _source);
  ItemBuyUnRegisterEvents();
  _noviceWelfarePack = nullptr;
}

// Runs once the closing transition has finished. Taking the flag with exchange means that a later
// ordinary close doesn't start the battle again.
void AlertPopupWindow::OnClosed() {
  OpenNewCurrencyPopup();
  if (!std::exchange(_retrying, false)) return;
  // Calls a copy, because the action may replace itself.
  if (const auto start = _startBattleAction)
    start();
  else if (const auto startChampionship = _startChampionshipBattleAction)
    startChampionship(true);
}

// If the store can't name an amount due, it counts as 0.
void AlertPopupWindow::SetCurrency(const StoreOrder& order) {
  Fill(order.Currency(), App::Store().GetDue(order).value_or(Due()));
}

// Without an order no currency has been chosen yet, so the store picks the one that suits the item
// best.
void AlertPopupWindow::SetCurrency(const IBuyable& offerItem) {
  const ::Currency currency = App::Store().GetBestCurrencyForBuyable(offerItem);
  Fill(currency, App::Store().GetDue(offerItem, currency).value_or(Due()));
}

void AlertPopupWindow::SetCurrencyHC(const StoreOrder& order, std::string source) {
  SetCurrencyHCForAmount(App::Store().GetOrderClaimCost(order).value_or(0), std::move(source));
}

void AlertPopupWindow::SetCurrencyHCForAmount(int hcAmount, std::string source) {
  _source = std::move(source);
  Fill(::Currency::Hard, {hcAmount});
}

void AlertPopupWindow::SetCurrencySCForAmount(int scAmount, std::string source) {
  _source = std::move(source);
  Fill(::Currency::Soft, {scAmount});
}

void AlertPopupWindow::Fill(::Currency currency, Due due) {
  // Stored before the check below, so the analytics and the choice of panel see even a currency
  // for which no packs are laid out.
  _currency = currency;
  const bool soft = currency == ::Currency::Soft;
  if (!soft && currency != ::Currency::Hard && currency != ::Currency::HardTankShred) return;
  // A price in both gems and tank shreds counts only with its gem part, which the gem packs can
  // cover.
  _amount = currency == ::Currency::HardTankShred ? due.hard : due.amount;
  const User::LocalProfile& player = App::UserProfile();
  // With 500 due and 320 owned, 180 are missing. The result is negative if the player has enough;
  // the label then shows 0, and the search for packs gets the raw value.
  const int shortfall =
      User::SaturatingAdd(_amount, -(soft ? player.SoftCurrency() : player.HardCurrency()));
  _msgLabel->SetText((soft ? _cashMsg : _diamondMsg).GetLocalized());
  _currencyIcon->SetSprite(ui::Theme::Icon(soft ? "coin" : "gem"));
  _shortfall->SetText(Format("{0:N0}", std::max(shortfall, 0)));
  LayOutPacks(FindClosestPackIndex(shortfall, soft));
  if (soft) App::reachVIPOfferPopup() = true;
}

AlertPopupWindow::PackChoice AlertPopupWindow::FindClosestPackIndex(int shortfall,
                                                                    bool soft) const {
  // Must run before UnclaimedDailyDeal reads the deal below.
  App::RemoteOffersManager().RefreshDailyDealOffers();
  const std::vector<Def<PackItemData>> packs =
      AlertCandidates(soft ? PackCategory::SoftCurrency : PackCategory::HardCurrency);
  if (packs.empty()) return {};

  const auto covers = [&](const Def<PackItemData>& pack) {
    // A pack without currency contents never covers the shortfall.
    const auto money = pack->FirstFactory<CurrencyFactoryData>();
    return money && (soft ? money->SoftCurrency() : money->HardCurrency()) >= shortfall;
  };
  // Walks from the cheapest pack towards dearer ones until one covers the shortfall. With packs of
  // 5000, 1200 and 500 and 800 missing, it stops at 1200, and the 5000 pack becomes the second
  // choice. If none is enough, it ends at the dearest, which has no second.
  size_t closest = packs.size() - 1;
  while (closest > 0 && !covers(packs[closest])) --closest;

  // The daily deal has priority but applies to hard currency only. Otherwise the dearest pack
  // named in _limit is taken.
  Def<PackItemData> third = soft ? nullptr : UnclaimedDailyDeal();
  for (const Def<PackItemData>& pack : packs) {
    if (!third && std::ranges::count(_limit, pack->AssetName()) > 0) third = pack;
  }
  return {packs[closest], closest > 0 ? packs[closest - 1] : nullptr, third};
}

// No pack is shown twice, and a single one stands in the middle.
void AlertPopupWindow::LayOutPacks(PackChoice packs) {
  // The names refer to the elements of packs, so the swaps below change what the loop puts into
  // the slots.
  auto& [closest, second, third] = packs;
  if (!second || third == second || third == closest) third = nullptr;
  _specialOffer->SetActive(third != nullptr);
  // A lone pack moves from the first slot to the middle one, and the first slot is then hidden.
  if (!second) std::swap(closest, second);
  // A pack from the Offers category takes the middle, and the dearer pack moves to the third slot.
  if (third && third->Category() == PackCategory::Offers) std::swap(second, third);
  for (size_t i = 0; i < packs.size(); ++i) {
    _storeListItems[i]->SetActive(packs[i] != nullptr);
    if (packs[i]) _storeListItems[i]->SetupWithCoupon(packs[i]->CreatePackItem());
  }
}

Analytics::PackAlert AlertPopupWindow::AlertReport() const {
  std::vector<std::shared_ptr<IBuyable>> items;
  // Hidden slots are reported as null instead of being left out, so that the place of each item in
  // the report matches its slot.
  for (const auto& slot : _storeListItems)
    items.push_back(slot && slot->ActiveSelf() ? slot->Item() : nullptr);
  return Analytics::PackAlertOf(items, _currency, _amount, _source);
}

// A failed purchase is reported and closes the window as well.
void AlertPopupWindow::PurchaseResult(const OrderPtr& order) {
  if (!ActiveInHierarchy()) return;
  const Analytics::Goods goods = Analytics::GoodsOf(*order);
  if (order->IsFaulted())
    Analytics::AlertPopupPackFailed(AlertReport(), goods.id);
  else
    Analytics::AlertPopupPackBought(AlertReport(), goods.id);
  Start(CloseAfter(kAlertCloseDelay + (goods.product ? kAlertRealMoneyDelay : 0)));
}

Routine AlertPopupWindow::CloseAfter(float seconds) {
  co_await NextFrame{};
  co_await Seconds{seconds};
  App::ScreenManager()->Close(this);
}

// The callback is looked up when a purchase finishes, so it may be assigned after this call. A
// copy is run, because the callback may close the window, and OnDisabled clears the original.
void AlertPopupWindow::ItemBuyRegisterEvents() {
  for (const auto& slot : _storeListItems) {
    slot->OnFinished = [this] {
      if (const auto finished = OnBuyItemFinished) finished();
    };
  }
}

// OnDisabled calls this, so the slots must be registered anew for each showing.
void AlertPopupWindow::ItemBuyUnRegisterEvents() {
  for (const auto& slot : _storeListItems) {
    if (slot) slot->OnFinished = nullptr;
  }
  OnBuyItemFinished = nullptr;
}

// The tab is chosen before the store is shown. For other currencies the button does nothing.
void AlertPopupWindow::SetCurrencyTab() {
  if (_currency == ::Currency::Soft)
    ui::Get<StoreWindow>()->ShowSoft();
  else if (_currency == ::Currency::Hard || _currency == ::Currency::HardTankShred)
    ui::Get<StoreWindow>()->ShowHard();
  else
    return;
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

// Setting one kind of battle action clears the other, so OnClosed has at most one to run.
void AlertPopupWindow::SetOnStartBattleAction(std::function<void()> action) {
  _startBattleAction = std::move(action);
  _startChampionshipBattleAction = nullptr;
}

void AlertPopupWindow::SetOnStartChampionshipBattleAction(std::function<void(bool)> action) {
  _startChampionshipBattleAction = std::move(action);
  _startBattleAction = nullptr;
}

// The choice is kept in _canRetry, because Show applies it again each time the window opens.
void AlertPopupWindow::SetRetryButtonStatus(bool canRetry) {
  _canRetry = canRetry;
  _titleLabel->SetText((canRetry ? _titleKey2 : _titleKey1).GetLocalized());
  _errorLabel->SetText((canRetry ? _msgKey2 : _msgKey1).GetLocalized());
  _retryButton->SetActive(canRetry);
}

// Only marks the wish and closes the window; OnClosed starts the battle after the transition. A
// second click before that is ignored.
void AlertPopupWindow::Retry() {
  if (std::exchange(_retrying, true)) return;
  _retryButton->SetInteractable(false);
  App::ScreenManager()->Close(this);
}
