// Purchases for real money. The client announces one with "savePurchaseInfo", and billing reports
// its payment over HTTP. The client itself never says that something was paid.
#include "local_server/features/orders/payments.h"

#include "data/activity/activity.h"
#include "data/activity/starter_deal.h"
#include "data/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "engine/base/strings.h"
#include "local_server/economy/offers.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/world/pages.h"

namespace LocalServer {
namespace {

// If a player looks at the payment sheet for longer than this, he gets what the pack contains at
// the time of the payment.
constexpr TimeSpan kLongestPayment = TimeSpan::FromHours(1);

struct Payer {
  static constexpr char kKey[] = "payments";
  // For each product, what the player has last set out to buy with it, and when.
  TextMap<UniqueId> announced;
  TextMap<DateTime> announcedAt;
  // The announced packs that a coupon of his made cheaper at that time.
  std::vector<UniqueId> couponPacks;
  std::vector<std::string> paidOrders;
  bool hasSubscribed = false;
  DateTime signedInAt;
  FIELDS(announced, announcedAt, couponPacks, paidOrders, hasSubscribed, signedInAt)
};

bool IsSoldAs(const Def<PackItemData>& pack, std::string_view product) {
  return pack && pack->BaseStoreInfo().IapId() &&
         pack->BaseStoreInfo().IapId()->ToString() == product;
}

// The pack may be one of the catalogue, or an offer's.
OfferedPack SoldUnder(Ledger& ledger, UniqueId id) {
  if (const Def<PackItemData> pack = Catalogue::Current().packs.Get(id))
    return {.id = id, .pack = pack};
  return OfferedPacks::Find(ledger, id, true);
}

std::optional<DateTime> StartOfPayment(const Payer& payer, const std::string& product,
                                       DateTime now) {
  const DateTime* start = payer.announcedAt.Find(product);
  return start && now - *start < kLongestPayment ? std::optional(*start) : std::nullopt;
}

Json SavePurchaseInfo(Call& call) {
  const std::string& product = call.body["iapPackId"].AsString();
  const UniqueId pack = IdIn(call.body["buyableId"]);
  if (!IsSoldAs(SoldUnder(call.PlayerLedger(), pack).pack, product))
    return Refusal{"no pack is sold as this product"};
  Payer& payer = call.State<Payer>(call.PlayerId());
  payer.announced[product] = pack;
  payer.announcedAt[product] = call.now;
  std::erase(payer.couponPacks, pack);
  if (HasCouponFor(call.PlayerLedger(), pack)) payer.couponPacks.push_back(pack);
  return {};
}

// The payment names its pack. Otherwise it is the one that the player has last announced; and since
// the announcement may have been lost with the line, any pack of the product will do in the end.
OfferedPack PackPaidFor(Ledger& ledger, const Json& payment) {
  const std::string& product = payment["product"].AsString();
  const UniqueId* announced = ledger.State<Payer>().announced.Find(product);
  for (const UniqueId id :
       {IdIn(payment["payload"]["buyableId"]), announced ? *announced : UniqueId()}) {
    if (const OfferedPack sold = SoldUnder(ledger, id); IsSoldAs(sold.pack, product)) return sold;
  }
  for (const Def<PackItemData>& pack : Catalogue::Current().packs) {
    if (IsSoldAs(pack, product)) return {.id = IdOf(pack), .pack = pack};
  }
  throw Refusal{"no pack is sold as this product"};
}

// A subscription's free trial costs nothing.
bool IsFreeTrial(Ledger& ledger, const PackItemData& pack) {
  return pack.Category() == PackCategory::SubscriptionFreeTrial &&
         !ledger.State<Payer>().hasSubscribed;
}

bool IsStarterDeal(const PackItemData& pack) {
  return pack.UniqueId() == IdOf(User::Activity::Current().newFirstRechargeBonus.buyPack);
}

// A subscription does not make the player a paying one.
void NotePayment(Ledger& ledger, const PackItemData& pack) {
  HandlerResponses::UserProfile& user = ledger.user;
  const IapId& product = *pack.BaseStoreInfo().IapId();
  const double spent = ParseNumber<double>(user.estimatedExpenseDollars).value_or(0);
  if (!IsFreeTrial(ledger, pack))
    user.estimatedExpenseDollars = fmt::format("{:.2f}", spent + product.ExpectedPriceDollars());
  if (product.Type() == IapId::IapType::Subscription) {
    ledger.State<Payer>().hasSubscribed = true;
  } else if (!std::exchange(user.paying, true)) {
    user.firstRechargeTime = ledger.now;
    ledger.Apply(EnergyChange(true));
  }
  if (IsStarterDeal(pack))
    user.firstPackRechargeTime = User::StarterDealPaidAt(user.firstPackRecharge, ledger.now);
}

// The payload's "userId" is the private id, which is the same proof as at a login.
HttpServer::Response TakePayment(Transaction& transaction, const HttpServer::Request& request) {
  const Json payment = Json::Parse(request.body).value_or(Json());
  const std::string& orderId = payment["orderId"].AsString();
  if (request.method != "POST" || orderId.empty()) throw Refusal{"this is no payment"};
  const UniqueId player = IdIn(payment["payload"]["userId"]);
  Ledger& ledger = transaction.LedgerOf(player);
  Payer& payer = ledger.State<Payer>();
  if (std::ranges::count(payer.paidOrders, orderId) > 0) return {};

  const OfferedPack sold = PackPaidFor(ledger, payment);
  const Def<PackItemData>& pack = sold.pack;
  bool useless = sold.usedUp || (IsStarterDeal(*pack) && ledger.user.firstPackRechargeTime);
  OnPaymentReported::Run(ledger, *pack, useless);
  if (useless) throw Refusal{"the player has bought this already"};
  payer.paidOrders.push_back(orderId);
  const std::optional<DateTime> start =
      StartOfPayment(payer, payment["product"].AsString(), ledger.now);
  if (sold.id == IdOf(pack))
    DeliverSoldPack(ledger, pack,
                    {.cashCoupon = IdIn(payment["payload"]["cashCouponId"]),
                     .agreed = std::erase(payer.couponPacks, sold.id) > 0,
                     .announced = start});
  else
    DeliverOffered(ledger, sold);
  payer.announcedAt.erase(payment["product"].AsString());
  const bool hasCost = !IsFreeTrial(ledger, *pack);
  NotePayment(ledger, *pack);
  for (const HandlerResponses::ChestRewards& chest : ledger.receipt.chestRewards)
    transaction.Push(player, "chest.deliver", Json::Object{{"chestRewards", WriteJson(chest)}});
  if (hasCost) OnPayment::Run(ledger, *pack, start.value_or(ledger.now));
  // Since then the player has signed in again, perhaps on another device, which knows nothing of
  // this payment. The push has it load his record anew.
  if (start && *start < payer.signedInAt)
    transaction.Push(player, "game.newVersion", Json::Object());
  return {};
}

Json GetIsNotSubscriptionOrder(Call& call) {
  return Json::Object{{"isSubscription", call.State<Payer>(call.PlayerId()).hasSubscribed}};
}

const OnSignIn kNoteSignIn([](Ledger& ledger) { ledger.State<Payer>().signedInAt = ledger.now; });
const Page kPaymentPage("/billing/payments", TakePayment);
const Routes kPaymentRoutes("metagame.storeHandler",
                            {{"savePurchaseInfo", SavePurchaseInfo},
                             {"willRestorePurchases", NothingToDo},
                             {"getIsNotSubscriptionOrder", GetIsNotSubscriptionOrder}});

}  // namespace
}  // namespace LocalServer
