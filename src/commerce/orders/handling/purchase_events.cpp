/*
 * Turns confirmed purchases into analytics events and matching debug lines. Most reports gather
 * the goods into a Sale, which SendSale passes to analytics and LogSale writes to the log; chests
 * and shells change the Sale between the two calls, so the order of those calls matters. Prices
 * are hard or soft currency, except for research, which costs tech points. The order itself is
 * only read.
 */
#include "commerce/orders/handling/purchase_events.h"

#include "app/catalogue.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/orders/pack_extras.h"
#include "commerce/purchase_analytics.h"
#include "core/analytics/events/progression.h"
#include "data/activity/activity.h"
#include "data/chests/chest_data.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_upgrades.h"
#include "engine/base/enum_names.h"
#include "metagame/records/store/special_offer.h"

namespace {

// One line of a report: `number` is the quantity of goods and `cost` an amount in the order's
// currency, whose name is taken from the order when the Sale is sent.
struct Sale {
  std::string type;
  UniqueId id;
  std::string title;
  int number = 1, cost = 0;
};

// The events know only these two prices.
int HardOrSoftPrice(const BuyableInfo& price, const StoreOrder& order) {
  // An order in a currency other than these two is reported with its soft price.
  return price.GetCost(order.Currency() == Currency::Hard ? Currency::Hard : Currency::Soft);
}

void SendSale(const StoreOrder& order, const Sale& sale) {
  Analytics::SendStoreBuyThinkingLogEvent("", sale.type, sale.id.ToString(), sale.title,
                                          sale.number, EnumName(order.Currency()), sale.cost);
}

void LogSale(const StoreOrder& order, const Sale& sale) {
  Log::Debug("{0},id:{1}, {0}.Title:{2},num:{3},cost_type:{4},cost_num:{5}", sale.type, sale.id,
             sale.title, sale.number, EnumName(order.Currency()), sale.cost);
}

}  // namespace

void ReportGoodsBought(const StoreOrder& order, std::string_view type, UniqueId id,
                       std::string_view title) {
  // The number is fixed at 1 and the price is not multiplied, whatever count the order has.
  const Sale sale{std::string(type), id, std::string(title), 1,
                  HardOrSoftPrice(order.Buyable()->StoreInfo(), order)};
  SendSale(order, sale);
  LogSale(order, sale);
}

void ReportPartUpgradeBought(const StoreOrder& order, const BuyablePartUpgrade& upgrade) {
  const int price = HardOrSoftPrice(upgrade.StoreInfo(), order);
  // A running upgrade offer decides both the name of the event and the offer id in it; without one
  // the id is a default UniqueId.
  const auto offer =
      App::SpecialRemoteOfferManager().GetOfferBuyType(HandlerResponses::SpecialOfferType::UPGRADE);
  Analytics::SendUpgradeThinkingLogEvent(offer ? "upgrade" : "upgradeNoActive", upgrade.UniqueId(),
                                         offer ? offer->id : UniqueId(), EnumName(order.Currency()),
                                         price);
  const AccessoryWeapon weapon = upgrade.Tank()->Data()->AccessoryWeaponType();
  // Upgrading the second weapon sends an additional event with the weapon's kind, unless the
  // tank's kind is Null.
  if (upgrade.PartName() == TankPartName::AccessoryWeapon && weapon != AccessoryWeapon::Null)
    Analytics::UpgradeAuxiliaryWeapon(price, EnumName(weapon), upgrade.UniqueId());
  // This report carries the id of the part upgrade, while the events above carry the id of the
  // buyable item.
  ReportGoodsBought(order, "PartUpgrade", upgrade.PartUpgrade().UniqueId(),
                    upgrade.Part().TitleCn());
}

void ReportResearchBought(const StoreOrder& order, const BuyableTechTreeUpgrade& upgrade) {
  const Def<TechTreeNodeTypeData>& type = upgrade.Node().Type();
  // Taken straight from the tech points, because HardOrSoftPrice can't return them.
  const int cost = upgrade.StoreInfo().TechPoints().Value();
  // A node without a type is still reported, with an empty title.
  SendSale(order, {"techUpgrade", upgrade.UniqueId(), type ? type->Title() : "", 1, cost});
  Log::Debug("PartUpgrade,id:{}, techUpgrade.Title:{},num:1,cost_type:{},{}", upgrade.UniqueId(),
             type ? type->AssetName() : "", EnumName(order.Currency()), cost);
}

void ReportChestsBought(const StoreOrder& order, const ChestData& chest, int chests) {
  const int unitPrice = HardOrSoftPrice(order.Buyable()->BaseStoreInfo(), order);
  const bool doubled = App::Activity().IsActiviteChestPromotionFunc(Analytics::GoodsOf(order).id);
  Sale sale{"chestPack", chest.UniqueId(), chest.Title(), chests, unitPrice * chests};
  SendSale(order, sale);
  // Dividing by the count and the doubling leaves the chests of one pack: 20 chests from 2 packs
  // under the promotion give 20 / (2 * 2) = 5. The count must not be zero.
  sale.cost = unitPrice * (chests / (order.Terms().count * (doubled ? 2 : 1)));
  LogSale(order, sale);
}

void ReportAmmoBought(const StoreOrder& order, const AmmoFactoryData& shells) {
  // The price and category come from the store's own pack of these shells, not from the pack that
  // was bought. If the store has none, nothing is reported.
  const Def<PackItemData> storePack = StorePackOf(shells.Ammo());
  if (!storePack) return;
  const int count = order.Terms().count;
  const bool doubled = App::Activity().IsActiviteAmmoPromotionFunc(Analytics::GoodsOf(order).id);
  // With 100 shells in a pack, an order for 3 and the promotion running, the number is 100 * 2 * 3
  // = 600, while the cost is 3 times the price: the doubling adds shells but no cost.
  Sale sale{EnumName(storePack->Category()), IdOf(shells.Ammo()), shells.Ammo()->Title(),
            shells.Amount() * (doubled ? 2 : 1) * count,
            HardOrSoftPrice(storePack->BaseStoreInfo(), order) * count};
  SendSale(order, sale);
  // Changed after the event has gone out, so only the log has this type.
  sale.type = "ammo";
  LogSale(order, sale);
}
