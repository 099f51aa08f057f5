/*
 * Gives the store, the purchase functions and the buying popups bodies that compile but do little.
 * Price queries read the item's own store info, `Buy` creates a bare order, and other queries
 * return an empty value: false, zero, null or an empty text or list. Functions with an effect call
 * `Pending` and ignore their arguments. A linked program may hold one definition of each such
 * function, so a body here excludes another with the same signature.
 */
#include "commerce/orders/purchase.h"
#include "commerce/popups/alert_popup_window.h"
#include "commerce/popups/buy_ammo_popup.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/popups/buy_powerup_popup.h"
#include "commerce/popups/out_of_energy.h"
#include "commerce/popups/point_currency_tip_pop.h"
#include "commerce/store/store.h"
#include "data/store/iap_id.h"
#include "engine/base/pending.h"
#include "ui/wiring.h"

// Stands for a whole function body with its braces, so it follows the signature without a
// semicolon.
#define SOON { Pending("the handling of orders"); }

LIVES_WITH_APPLICATION(Store);
REGISTER_COMPONENT(AlertPopupWindow);
REGISTER_COMPONENT(BuyAmmoPopup);
REGISTER_COMPONENT(BuyModeUiController);
REGISTER_COMPONENT(BuyPowerupPopup);
REGISTER_COMPONENT(OutOfEnergy);
REGISTER_COMPONENT(PointCurrencyTipPop);

// An empty body makes the nested class a complete type before the constructor and destructor are
// compiled.
class Store::RealMoney {};
Store::Store() = default;
Store::~Store() = default;
void Store::OnFrame() {}
void Store::Initialize(IBuyer&, Json, IAcknowledger*, BuyableFactory) SOON
BuyableInfo Store::GetBuyableInfo(const IBuyable& item) const { return item.StoreInfo(); }
// This and the next three read the item directly and don't ask the buyer's profile, so nothing
// that depends on the player enters the price.
Currency Store::GetBestCurrencyForBuyable(const IBuyable& item) const { return item.StoreInfo().Currency(); }
Currency Store::CurrencyPayType(const IBuyable& item) const { return item.StoreInfo().CurrencyPayType(); }
Currency Store::CurrencyPayTypeCanHasHard(const IBuyable& item) const { return item.StoreInfo().CurrencyPayTypeCanHasHard(); }
int Store::GetCostForBuyable(const IBuyable& item) const { return item.StoreInfo().ShownCost(); }
// No value means that the item is not sold in this currency. Callers that use `value_or(Due())` go
// on with a default amount.
std::optional<Due> Store::GetDue(const IBuyable&, Currency, int) const { return {}; }
// Null means that no coupon applies, and `App::Purchase` then keeps the item it was given.
Store::BuyablePtr Store::Couponfy(const BuyablePtr&) const { return {}; }
int Store::GetBuyablePurchaseCount(const IBuyableLimit&) const { return {}; }
// Zero reads as a limit that is used up, whatever the item's maximum is.
int Store::GetBuyableRemainingPurchases(const IBuyableLimit&) const { return {}; }
// The order is made from the item and the currency alone. The text and the count are dropped, so a
// count of 5 gives the same order as 1.
OrderPtr Store::Buy(BuyablePtr item, Currency currency, std::string, int) { return Framework::MakeTask<StoreOrder>(item, currency); }
Store::Verdict Store::CanBuy(IBuyable&, Currency, bool, int) const { return {}; }
std::vector<OrderPtr> Store::GetOrdersForBuyable(IBuyable&) const { return {}; }
// The action has no name and is not run, so a caller that continues in it stops here.
void Store::ConfirmPurchase(const IBuyable&, Action, Currency, int) SOON
void Store::ConfirmPurchase(int, Currency, Action) SOON
bool Store::ShouldDisplayPurchasePopUp(int, Currency) { return {}; }
int Store::GetSkipDeliveryCost(TimeSpan) const { return {}; }
bool Store::CanMakePayments() const { return {}; }
// `PriceLookOf` treats an empty price as unknown and shows a text in its place.
std::string Store::GetPrice(const IapId&) const { return {}; }
Def<IapId> Store::FindIapId(std::string_view) const { return {}; }
bool Store::HasLoaded(std::string_view) const { return {}; }
// None of the request's handlers is called, neither `placed` nor `paid` nor `failed`.
void App::Purchase(Tracked*, PurchaseRequest) SOON
bool App::IsBuying(const IBuyable&) { return {}; }
void App::ShowShortage(Currency, int, std::string) SOON
ui::PriceLook App::PriceLookOf(const IBuyable&, Currency, int) { return {}; }
void App::BuyPack(Def<PackItemData>, std::function<void(Framework::Task<>&)>, PurchaseRequest::Handler) SOON
void AlertPopupWindow::SetCurrency(const StoreOrder&) SOON
void AlertPopupWindow::SetCurrency(const IBuyable&) SOON
void AlertPopupWindow::SetCurrencyHC(const StoreOrder&, std::string) SOON
void AlertPopupWindow::SetCurrencyHCForAmount(int, std::string) SOON
void AlertPopupWindow::SetCurrencySCForAmount(int, std::string) SOON
void AlertPopupWindow::ItemBuyRegisterEvents() SOON
void AlertPopupWindow::ItemBuyUnRegisterEvents() SOON
void AlertPopupWindow::SetOnStartBattleAction(std::function<void()>) SOON
void AlertPopupWindow::SetOnStartChampionshipBattleAction(std::function<void(bool)>) SOON
void AlertPopupWindow::SetRetryButtonStatus(bool) SOON
void BuyModeUiController::ChangeBuyMode() SOON
void BuyAmmoPopup::Setup(std::shared_ptr<PackItem>) SOON
bool BuyAmmoPopup::Setup(const Def<AmmoData>&) { return {}; }
void BuyPowerupPopup::Setup(std::shared_ptr<PowerUpCardItem>, std::function<void()>) SOON
void PointCurrencyTipPop::SetUp(PointPopTpe) SOON
