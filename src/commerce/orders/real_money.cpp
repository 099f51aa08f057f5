#include "commerce/orders/real_money.h"

#include "app/catalogue.h"
#include "app/overlays.h"
#include "app/push_events.h"
#include "app/scenes.h"
#include "app/session.h"
#include "app/shared/small_reports.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/purchase_analytics.h"
#include "core/analytics/events/commerce/payments.h"
#include "data/activity/activity.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/iap_id.h"
#include "data/store/order_collection.h"
#include "engine/base/enum_names.h"
#include "engine/storage/settings.h"
#include "garage/chests/opening/chest_delivered_by_push_controller.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "metagame/records/common/chest_rewards.h"
#include "platform/environment/app_environment.h"
#include "profile/amounts.h"
#include "profile/local_profile.h"

namespace {

constexpr float kConsumeTimeout = 2, kChestTimeout = 10;

ZRV::Modules::Iap& Billing() { return Service<ZRV::Modules::Iap>(); }

std::string ProductIdOf(const StoreOrder& order) {
  const Def<IapId> product = order.Buyable()->BaseStoreInfo().IapId();
  return product ? product->ToString() : "";
}

bool WaitsForBilling(const StoreOrder& order) {
  return order.Currency() == Currency::Iap && order.State() == OrderState::WaitingPayment &&
         !order.IsFinished();
}

bool IsProductOfType(const std::string& productId, IapId::IapType type) {
  const Def<IapId> product = App::Store().FindIapId(productId);
  return product && product->Type() == type;
}

std::vector<std::string> AllProductIds() {
  std::vector<std::string> ids;
  for (const Def<IapId>& product : Catalogue::Current().iapIds) {
    if (std::string id = product->ToString(); !id.empty()) ids.push_back(std::move(id));
  }
  return ids;
}

// The extras that the pack has now. Promotions may begin or end at any time.
std::array<bool, 3> ExtrasOn(const StoreOrder& order) {
  const User::Activity& activity = App::Activity();
  const UniqueId id = Analytics::GoodsOf(order).id;
  const auto* pack = dynamic_cast<const PackItem*>(order.Buyable().get());
  return {activity.IsActiviteSoftPromotion(id), activity.IsActiviteHardPromotion(id),
          pack && pack->TankShredCurrencyReward() > 0};
}

// Payments that billing holds and that have not been consumed.
std::vector<std::string> OwnedConsumables() {
  std::vector<std::string> ids = AllProductIds();
  std::erase_if(ids, [](const std::string& id) {
    return !Billing().HasProduct(id) || !IsProductOfType(id, IapId::IapType::Consumable);
  });
  return ids;
}

Routine ConsumeOneByOne() {
  for (const std::string& id : AllProductIds()) {
    Tracked listener;
    bool waiting = true;
    Billing().ConsumeEvent.Bind(&listener, [&waiting] { waiting = false; });
    Billing().ConsumeItem(id);
    const RealTime start = Time::Real();
    while (waiting && Time::Real() - start < kConsumeTimeout) co_await NextFrame{};
  }
}

}  // namespace

void Store::RealMoney::Initialize(const Json& payload, BuyableFactory factory) {
  _iapBuyableFactory = std::move(factory);
  _iapPayload.clear();
  for (const auto& [key, value] : payload.Members()) _iapPayload[key] = value.AsString();
  if (!std::exchange(_initialized, true)) {
    Billing().InitializedEvent.Bind(this, &RealMoney::OnInitialized);
    Billing().ItemUpdateEvent.Bind(this, &RealMoney::OnItemsUpdated);
    Billing().PurchaseEvent.Bind(this, [this](const Iap::Transaction& transaction) {
      Log::Info("###### IAP PURCHASE EVENT ######");
      Log::Info("##### Transaction Product SKU: {}", transaction.ProductSku);
      transaction.Success ? OnPaid(transaction) : OnNotPaid(transaction);
    });
    // This is called before the garage books the contents. During a battle there is no garage, so
    // the contents must come with a new profile.
    App::HandleChestDeliveredByPush().Bind(this, [this] {
      _chestHasCome = true;
      if (_missesGoods) App::ExpectMissedRewards();
      if (!App::Find<ChestDeliveredByPushController>()) _owesResync = _missesGoods = true;
    });
    Billing().Initialize(AllProductIds(), _iapPayload);
  }
  Billing().SetPayload(_iapPayload);
}

void Store::RealMoney::Update() {
  if (!_owesResync && !_owesRestore) return;
  // The missed rewards are shown when the player has returned from a battle. If a connect is
  // already running at that time, it may also bring them.
  if (_missesGoods) {
    if (App::State() != App::AppState::Menus || App::ChangingScene()) return;
    App::ExpectMissedRewards();
  }
  if (App::Connecting() != 0) return;
  if (std::exchange(_owesResync, false)) {
    _missesGoods = false;
    _store.SyncError.Raise();
  } else if (App::State() != App::AppState::Battle && std::exchange(_owesRestore, false)) {
    UpdateItems();
  }
}

// Restoring purchases requires a second connect. So it only happens at the start if a payment has
// not been finished.
void Store::RealMoney::OnInitialized(const Iap::IapEvent& event) {
  Log::Info("IapInitializedEvent {} {}", event.Success, Billing().CanMakePayments());
  if (!event.Success) return Log::Warning("Iap failed to initialize");
  _ready = Billing().CanMakePayments();
  _owesRestore = !OwnedConsumables().empty();
}

void Store::RealMoney::UpdateItems() {
  _store.WillUpdateItems.Raise();
  if (!_ready) return _store.ItemsUpdated.Raise("Billing is not available");
  Settings& settings = Service<Settings>();
  const int nonce = User::SaturatingAdd(settings.GetInt("RestoreNonce"), 1);
  _iapPayload["RestoreNonce"] = std::to_string(nonce);
  Billing().SetPayload(_iapPayload);
  settings.SetInt("RestoreNonce", nonce);
  settings.Save();
  Billing().UpdateItems();
}

void Store::RealMoney::OnItemsUpdated(const Iap::IapEvent& event) {
  if (App::Connecting() != 0) _owesResync = true;
  _store.ItemsUpdated.Raise(event.ErrorMessage);
  // The client reconnects now. If the connection was lost, billing may reach the server after that,
  // so the restore is repeated once.
  _owesRestore = _restoresAgain = !event.Success && !_restoresAgain;
  if (!event.Success) return;
  for (const std::string& id : OwnedConsumables()) Billing().ConsumeItem(id);
}

bool Store::RealMoney::CanSell(const BuyableInfo& price) const {
  const auto& products = Catalogue::Current().iapIds;
  const Def<IapId>& product = price.IapId();
  if (std::ranges::count(products, product) == 0 || product->ToString().empty()) {
    Log::Warning("Store CanBuy {} is not in _iapIds size={}", product->ToString(), products.size());
    return false;
  }
  if (!_ready) Log::Warning("Store CanBuy CanMakePayments is {}", _ready);
  // Billing can only sell a single unit.
  return _ready &&
         (price.Quantity().value_or(1) == 1 || product->Type() == IapId::IapType::Subscription);
}

void Store::RealMoney::StartPayment(const StoreOrder& order) {
  const IBuyable* item = order.Buyable().get();
  _chestHasCome = false;
  _extras = ExtrasOn(order);
  _iapPayload["tag"] = App::Env().HostUrl().contains("blue") ? "blue" : "green";
  if (dynamic_cast<const PackItem*>(item)) {
    const auto condition = App::GetDiscountOpenCondition(order);
    _iapPayload["openCondition"] = std::to_string(std::to_underlying(condition));
    Log::Debug("Update the payload: openCondition={}", _iapPayload["openCondition"]);
  }
  _iapPayload.erase("cashCouponId");
  const auto* cheaper = dynamic_cast<const ICouponifiable*>(item);
  if (cheaper && !cheaper->CashCouponId().IsEmpty()) {
    _iapPayload["cashCouponId"] = cheaper->CashCouponId().ToString();
    Log::Debug("Update the payload: cashCouponId={}", cheaper->CashCouponId());
  }
  // Billing sends the id of the pack to the server together with the payment, because the game's
  // own request may get lost.
  _iapPayload["buyableId"] = Analytics::GoodsOf(order).id.ToString();
  Billing().SetPayload(_iapPayload);

  Log::Info("Store RequestPayment");
  const std::string id = ProductIdOf(order);
  if (IsProductOfType(id, IapId::IapType::Subscription))
    Billing().BuySubscription(id, order.Placement());
  else
    Billing().Buy(id, order.Placement(), 1, GetAnalyticsData(*item));
}

bool Store::RealMoney::TakeTransaction(const StoreOrder& order) {
  if (_succeededTransactions.empty()) return false;
  const auto paid =
      std::ranges::find(_succeededTransactions, ProductIdOf(order), &Iap::Transaction::ProductSku);
  if (paid == _succeededTransactions.end() || WaitsForChest(order)) return false;
  Log::Info("##### Processing succeeded transaction | IAP Quantity:{} | IAP ID: {} #####",
            paid->Quantity, paid->ProductSku);
  Log::Info("##### Transaction paid | Transaction ID:{} #####", paid->Id);
  _succeededTransactions.erase(paid);
  // A promotion has begun or ended since the client last asked, so the server may have added other
  // extras than the client knows.
  if (App::SpecialRemoteOfferManager().PromotionsHaveChanged() || _extras != ExtrasOn(order))
    _owesResync = true;
  return true;
}

// The server sends the contents of a pack's chest separately, perhaps after billing has confirmed
// the payment. The order waits for them. If they don't arrive in time, a reconnect loads them, and
// they are shown to the player afterwards.
bool Store::RealMoney::WaitsForChest(const StoreOrder& order) {
  const auto* pack = dynamic_cast<const BuyablePackItem*>(order.Buyable().get());
  if (_chestHasCome || !pack || !pack->Data()->FirstFactory<ChestFactoryData>()) return false;
  // When the line has broken, the new profile brings the contents, and cancels the order.
  if (App::Connecting() != 0) {
    App::ExpectMissedRewards();
    return true;
  }
  if (Time::Real() - _lastPaymentTime < kChestTimeout) return true;
  _owesResync = _missesGoods = true;
  return false;
}

void Store::RealMoney::AbandonOrders(const OrderCollection& orders) {
  for (const OrderPtr& order : orders) {
    if (WaitsForBilling(*order)) _abandonedProducts.insert(ProductIdOf(*order));
  }
  if (!_succeededTransactions.empty()) _owesResync = true;
  _succeededTransactions.clear();
}

// Billing has told the server before it tells the game, so a new profile holds what was paid for.
void Store::RealMoney::OnPaid(const Iap::Transaction& transaction) {
  Log::Info("##### Transaction succeeded #####");
  const std::string& id = transaction.ProductSku;
  if (IsProductOfType(id, IapId::IapType::Consumable)) Billing().ConsumeItem(id);
  if (!transaction.Id.empty() && !_seenTransactions.insert(transaction.Id).second) return;

  const bool abandoned = _abandonedProducts.erase(id) > 0;
  const bool taken = std::ranges::count(_succeededTransactions, id, &Iap::Transaction::ProductSku);
  const bool hasOrder = !taken && (OrderWaitingFor(id) || CreateOrderForProductId(id));
  if (hasOrder) _succeededTransactions.push_back(transaction);
  _lastPaymentTime = Time::Real();
  // Billing also reports the renewals of a subscription. These don't require a new profile.
  const bool renewal = !abandoned && IsProductOfType(id, IapId::IapType::Subscription);
  if (App::Connecting() != 0 || (!hasOrder && !renewal)) _owesResync = true;
  // The order was cancelled by a reconnect, so no window shows the purchased items.
  if (abandoned && !hasOrder) _missesGoods = true;
}

void Store::RealMoney::OnNotPaid(const Iap::Transaction& transaction) {
  Log::Info("##### Transaction failed #####");
  const std::string& id = transaction.ProductSku;
  // If the failure does not name a known product, it belongs to the order that is waiting for a
  // payment.
  const OrderPtr order = OrderWaitingFor(_store.FindIapId(id) ? std::optional(id) : std::nullopt);
  Analytics::FailedTransaction report{transaction.Id,
                                      id,
                                      EnumName(transaction.Error),
                                      transaction.ErrorMessage,
                                      transaction.IsSubscription,
                                      transaction.SubscriptionExpiration};
  if (order) {
    report.orderCurrency = order->Currency();
    report.orderState = EnumName(order->State());
  }
  Analytics::SendIapFailThinkingLogEvent(report);
  // The payment may have succeeded. Restoring the purchases checks this with billing and with the
  // server.
  if (transaction.Unsettled) _owesRestore = true;
  _abandonedProducts.erase(id);
  if (!order) {
    if (!IsProductOfType(id, IapId::IapType::Subscription)) _owesResync = true;
    return;
  }

  const bool cancelled = transaction.Error == Iap::TransactionError::Cancel;
  Log::Info("IapPurchaseFail: {}", transaction.ErrorMessage);
  Log::Info("##### Fail error: {} #####", cancelled ? "Canceled" : "Other");
  order->Fault(cancelled ? OrderError::Canceled : OrderError::CurrencyNotAvailable);
  if (_store.HasLoaded(id)) return;
  Log::Info("##### Message: Product not found #####");
  Billing().UpdateProducts();
}

OrderPtr Store::RealMoney::OrderWaitingFor(const std::optional<std::string>& productId) const {
  if (!_store.Buyer()) return nullptr;
  for (const OrderPtr& order : _store.Buyer()->Orders()) {
    if (WaitsForBilling(*order) && (!productId || ProductIdOf(*order) == productId)) return order;
  }
  return nullptr;
}

OrderPtr Store::RealMoney::CreateOrderForProductId(const std::string& productId) {
  const BuyablePtr item = _iapBuyableFactory ? _iapBuyableFactory(productId) : nullptr;
  if (!item || !_store.Buyer()) return nullptr;
  const OrderPtr order = Framework::MakeTask<StoreOrder>(item, Currency::Iap);
  order->WaitPayment();
  _store.Buyer()->Orders().Add(order);
  return order;
}

bool Store::CanMakePayments() const { return _realMoney->Ready(); }

std::string Store::GetPrice(const IapId& product) const {
  return Billing().GetItemPrice(product.ToString()).value_or("");
}

Def<IapId> Store::FindIapId(std::string_view id) const {
  for (const Def<IapId>& product : Catalogue::Current().iapIds) {
    if (product->ToString() == id) return product;
  }
  return nullptr;
}

bool Store::HasLoaded(std::string_view id) const {
  return !Billing().GetItemPrice(std::string(id)).value_or("").empty();
}

std::optional<std::map<std::string, std::string>> Store::GetAnalyticsData(const IBuyable& item) {
  if (!dynamic_cast<const RemoteOfferItem*>(&item)) return std::nullopt;
  return std::map<std::string, std::string>{{"offer", "true"}};
}

void Store::UpdateItems() { _realMoney->UpdateItems(); }
void Store::ConsumeAllItems() { Start(ConsumeOneByOne()); }

OrderPtr Store::CreateOrderForProductId(const std::string& productId) {
  return _realMoney->CreateOrderForProductId(productId);
}
