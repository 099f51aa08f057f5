// Purchases. The server believes the balances that the client reports, and delivers at once.
#include "engine/base/pending.h"
#include "local_server/routes.h"

namespace LocalServer {
namespace {

constexpr int kCustomDays = 7;

bool IsCustom(std::string_view type) {
  return type == "decal" || type == "pattern" || type == "drone" || type == "trail";
}

// Takes the entry with this "id" out of the list; null when there is none.
Json TakeOut(Json& list, const Json& id) {
  Json::Array& entries = list.MakeArray();
  const auto found =
      std::ranges::find_if(entries, [&](const Json& entry) { return entry["id"] == id; });
  if (found == entries.end()) return {};
  Json entry = std::move(*found);
  entries.erase(found);
  return entry;
}

Json BuyItem(Call& call) {
  Keep({{"softCurrency", "softCurrency"}, {"hardCurrency", "hardCurrency"}})(call);
  const std::string& type = call.body["type"].AsString();
  const Json& itemId = call.body["itemId"];
  const UniqueId orderId = UniqueId::Generate();
  Json& player = call.Player();

  Json answer = Json::Object{{"orderId", orderId}};
  for (const char* list : {"chestRewards", "decals", "patterns", "drones", "trails"})
    answer.Member(list).MakeArray();
  if (IsCustom(type)) {
    const Json copy = Json::Object{{"id", UniqueId::Generate()},
                                   {type + "Id", itemId},
                                   {"boughtTime", call.now},
                                   {"expiresAt", call.now.AddDays(kCustomDays)}};
    player.Member(type + "s").Add(copy);
    answer.Member(type + "s").Add(copy);
  } else {
    player.Member("pendingOrders")
        .Add(Json::Object{{"id", orderId},
                          {"itemId", itemId},
                          {"itemType", type},
                          {"timestamp", call.now},
                          {"deliverTime", call.now},
                          {"deliverTimeNoVip", call.now}});
  }
  return answer;
}

Json ClaimItem(Call& call) {
  Keep({{"hardCurrency", "hardCurrency"}})(call);
  Json& player = call.Player();
  const Json order = TakeOut(player.Member("pendingOrders"), call.body["orderId"]);
  if (order["itemType"].AsString() == "tank") {
    player.Member("tanks").Add(
        Json::Object{{"tankId", order["itemId"]}, {"partsLevels", Json::Object{}}});
  } else if (!order.IsNull()) {
    Pending("the definitions in the local server");  // What an upgrade or a pack gives.
  }
  return {};
}

Json UseTokenBenefits(Call& call) {
  return Json::Object{{"deliverTime", call.now}, {"deliverTimeNoVip", call.now}};
}

Json ConsumeInventoryItem(Call& call) {
  TakeOut(call.Player().Member("inventoryItems"), call.body["itemId"]);
  return Json::Object{{"user", call.Player()}};
}

Json GetPowerupShop(Call& call) {
  return Json::Object{{"isNew", false},
                      {"updateDate", call.now.Date().AddDays(1)},
                      {"shop", Json::Object{{"powerups", Json::Array{}}}}};
}

const Routes kRoutes("metagame.storeHandler",
                     {
                         {"buyItem", BuyItem},
                         {"claimItem", ClaimItem},
                         {"useTokenBenefits", UseTokenBenefits},
                         {"consumeInventoryItem", ConsumeInventoryItem},
                         {"getPowerupShop", GetPowerupShop},
                         {"getIsNotSubscriptionOrder", Always(R"({"isSubscription": false})")},
                     });

}  // namespace
}  // namespace LocalServer
