/*
 * Shows the days of the first purchase offer, sells its pack and collects the rewards that are
 * ready. SetUp redraws the whole window from the profile and the reward list; it runs on show,
 * after a purchase, on a change of rewards, after a server sync and on a switch of the buy mode.
 * Before the payment it shows goods, price and countdown, and afterwards the claim or store
 * button. The jumps to a tank, pattern or decal first bind a handler on the right panel that
 * brings the window back.
 */
#include "commerce/first_pay/first_pay_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/personal/first_purchase.h"
#include "commerce/offers/personal/first_purchase_claim.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/store/offers/store_offers.h"
#include "core/analytics/events/commerce/milestones.h"
#include "data/activity/activity.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/pack_item_data.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/customs/decorate_window.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "metagame/records/user/user_state.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/animate.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FirstPayWindow);

namespace {

// The activity may have no pack, so callers test the result before they use it.
const Def<PackItemData>& FirstPayPack() {
  return User::Activity::Current().newFirstRechargeBonus.buyPack;
}

bool HasReadyDay() {
  for (int day = 0; day < FirstPayWindow::kDays; ++day)
    if (FirstPayItem::StateOf(day) == FirstPayItem::State::Ready) return true;
  return false;
}

// The pointer to member lets one search serve both patterns and decals. It takes the first entry
// of the earliest day that has one, or null if none has.
Def<TankCustomsData> FirstCustom(std::vector<Def<TankCustomsData>> LocalAnnex::* list) {
  for (const LocalAnnex& day : App::NewFirstRewards())
    if (!(day.*list).empty()) return (day.*list).front();
  return nullptr;
}

void TryOn(const Def<TankCustomsData>& custom, CustomsKind kind) {
  // Leaves before the handler is bound, so a missing custom does not queue the window for later.
  if (!custom) return;
  FirstPayWindow::AddShowTankListening();
  const auto page = ui::Get<DecorateWindow>();
  // The advice is given before the screen is shown, and the tab is chosen after it.
  page->TakeAdvise(custom);
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  page->SelectTab(kind);
}

void ViewTankShowFirstWindow() {
  // Asked again on the way back, because the offer may have ended while the player was on another
  // screen.
  if (App::CanShowFirstPayWindow())
    App::ScreenManager()->EnqueueScreen(Screens::FirstPay, GameScreen::WindowPriority::High);
}

}  // namespace

void FirstPayWindow::Wire(Wiring& w) {
  w.Click(_buyButton, &FirstPayWindow::BuyItem);
  w.Click(_claimButton, &FirstPayWindow::ReceiveButton);
  w.Click(_storeButton, &FirstPayWindow::GoToShop);
  w.Click(_tipButton, &FirstPayWindow::ShowTip);
  // A switch between ways to pay redraws the window, price included.
  w.On(_buyModeUiController->IsPointModeAciton, &FirstPayWindow::SetUp);
}

// Sizes the lists that the loops rely on: SetUp indexes _days up to kDays without a check, and
// ShowGoods fills at most as many goods as there are slots here.
void FirstPayWindow::Defaults() {
  constexpr int kGoods = 3;
  _days.resize(kDays);
  _goods.resize(kGoods);
}

void FirstPayWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::FirstPayRewardsChanged().Bind(this, &FirstPayWindow::SetUp);
  App::ServerSyncDone().Bind(this, &FirstPayWindow::SetUp);
}

// The first tank of the earliest day that brings one, or an empty id if no day does.
UniqueId FirstPayWindow::FirstPayTankId() {
  for (const LocalAnnex& day : App::NewFirstRewards())
    if (!day.tanks.empty()) return IdOf(day.tanks.front());
  return {};
}

// The number, from 1, of the next day to claim, or 0 when all are claimed. It comes from how many
// days are claimed, not which ones: none claimed gives 1, one claimed gives 2, and kDays claimed
// gives 0. SetUp takes 0 to mean that the offer is finished.
int FirstPayWindow::GetCurrnetDayIndex() {
  const int claimed = static_cast<int>(App::UserProfile().ClaimDays().size());
  return claimed < kDays ? claimed + 1 : 0;
}

bool FirstPayWindow::HasFreeReward() { return HasReadyDay(); }

void FirstPayWindow::Show() {
  Window::Show();
  Entered();
  App::RememberFirstPayWindow();
  const Def<PackItemData>& pack = FirstPayPack();
  // Without a pack an empty price stands in, so the test below needs no check of its own.
  const BuyableInfo price = pack ? pack->BaseStoreInfo() : BuyableInfo();
  // The switch is offered only before the payment, and only for a pack that has a price in points
  // and none in hard currency.
  _buyModeUiController->SetActive(!App::isPaying() && price.PointCurrency().HasValue() &&
                                  !price.HardCurrency().HasValue());
  // Fills the days before the opening animates them.
  SetUp();
  PlayFirstOpening();
}

// The window's very first opening is a small show.
void FirstPayWindow::PlayFirstOpening() {
  // The key holds the public GUID, so each GUID gets its own first opening in these settings.
  const std::string key = "FirstOpeningFirstCharge_" + App::Env().PublicGUID();
  if (Service<Settings>().HasKey(key)) return;
  // Stored before the animation starts, so the show is not repeated even if the window is closed
  // halfway.
  Service<Settings>().SetString(key, key);
  // The last argument grows by 0.25 a day, 0 for the first and 0.25 for the second, which staggers
  // the pops.
  for (int day = 0; day < kDays; ++day) ui::Animate(_days[day]->Object(), "pop", 0.25f * day);
}

void FirstPayWindow::Dismiss() {
  Window::Dismiss();
  // Closing the window is more than a visual step: it also calls TryGetFirstPayRewards, provided
  // the app is still valid.
  if (App::IsValid()) App::TryGetFirstPayRewards();
}

void FirstPayWindow::SetUp() {
  const auto rewards = App::NewFirstRewards();
  for (int day = 0; day < kDays; ++day) {
    // The list may be shorter than kDays. With rewards for two days, only the first two items are
    // shown and set up.
    _days[day]->SetActive(day < std::ssize(rewards));
    if (day < std::ssize(rewards)) _days[day]->Setup(day, rewards[day]);
  }

  // These two values decide the buttons below: unpaid shows the purchase, paid and ready the
  // claim, paid and not ready the store.
  const bool bought = App::isPaying(), ready = HasReadyDay();
  const auto& offer = App::UserProfile().firstPackRecharge();
  // The timer needs an offer on record as well as an unpaid player. When it runs out, the window
  // closes itself.
  _offerTime->SetActive(!bought && offer);
  if (!bought && offer) {
    _offerTime->CountTo(offer->tirggerTime.AddDays(App::NewFirstDurationHours()),
                        {.ended = [this] { App::ScreenManager()->Close(this); }});
  }
  // The order of the tests matters: unpaid comes first, then all days claimed, then a ready day,
  // and waiting is what remains.
  _story->SetText(LocalizationKey(!bought                     ? "firstPay.story"
                                  : GetCurrnetDayIndex() == 0 ? "firstPay.doneText"
                                  : ready                     ? "firstPay.readyText"
                                                              : "firstPay.waitText")
                      .GetLocalized());
  _claimButton->SetActive(bought && ready);
  _storeButton->SetActive(bought && !ready);
  _allDone->SetActive(bought && GetCurrnetDayIndex() == 0);

  const Def<PackItemData>& pack = FirstPayPack();
  // After the payment a null pack is passed on purpose, which hides all the goods.
  ShowGoods(bought ? nullptr : pack);
  _buyButton->SetActive(!bought && pack);
  _discount->ShowPercent(!bought && pack ? pack->PreferentialRate() : 0);
  // The price is read from the pack, so it is drawn only where the buy button is shown.
  if (!bought && pack) _buyButton->Show(App::PriceLookOf(*pack->CreatePackItem()));
}

void FirstPayWindow::ShowGoods(const Def<PackItemData>& pack) {
  const auto looks =
      pack ? Rewards::LooksOf(StoreOffer{.pack = pack}.Goods()) : std::vector<ui::RewardLook>();
  // Runs over the slots, not the goods, so slots left over from an earlier pack are hidden.
  for (size_t i = 0; i < _goods.size(); ++i) {
    _goods[i]->SetActive(i < looks.size());
    if (i < looks.size()) _goods[i]->Show(looks[i]);
  }
}

void FirstPayWindow::ReceiveButton() {
  ui::Sounds().PlayRewardSound();
  App::TryGetFirstPayRewardsInternal();
}

void FirstPayWindow::BuyItem() {
  // Asked again at the click, so that a button still on screen after the payment cannot start
  // another purchase.
  if (App::isPaying() || !FirstPayPack()) return;
  App::Purchase(this, {.item = FirstPayPack()->CreatePackItem(),
                       .ask = Ask::Points,
                       .source = "FirstPayWindow",
                       .paid = [this](const OrderPtr& order) {
                         // Redraws first, so that the window behind the rewards display already
                         // reflects the purchase.
                         SetUp();
                         App::DeliverRewardsDisplay(*FirstPayPack()->CreatePackItem());
                         // An order paid in points is left out of this analytics event.
                         if (order->Currency() != Currency::PointCurrency)
                           Analytics::BuyNewBieGiftPackLogEvent();
                       }});
}

void FirstPayWindow::GoToShop() {
  App::ScreenManager()->Close(this);
  ui::Get<GarageBottonBar>()->ShowStoreScreen();
}

void FirstPayWindow::ShowTip() {
  ui::Sounds().PlayPopUpOpen();
  PopUp::Build()
      .WithOk(LocalizationKey("firstPay.title"), LocalizationKey("firstPay.rules"))
      .Show();
}

void FirstPayWindow::JumpToTank() {
  const Def<TankData> tank = Catalogue::Current().tanks.Get(FirstPayTankId());
  // With no tank to show, the player stays in this window and no handler is bound.
  if (!tank) return;
  AddShowTankListening();
  ui::Get<TankPreviewListWindow>()->TakeAdvise(tank);
  App::ScreenManager()->ShowScreen(Screens::TankPreview);
}

void FirstPayWindow::JumpToPatternGarage() {
  TryOn(FirstCustom(&LocalAnnex::patterns), CustomsKind::Parrern);
}

void FirstPayWindow::JumpToDecalGarage() {
  TryOn(FirstCustom(&LocalAnnex::decals), CustomsKind::Decals);
}

// The handler is bound to the right panel rather than to this window, since the player leaves the
// window for another screen. BindOnce lets it run for one raise of the action, so each jump brings
// the window back at most once.
void FirstPayWindow::AddShowTankListening() {
  const auto panel = ui::Get<GarageRightPanel>();
  panel->ShowFristWindowAction.BindOnce(panel.Get(), &ViewTankShowFirstWindow);
}
