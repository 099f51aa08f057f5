// Restores the orders whose delivery is still running from a user record.
#include "app/requests/records/builder_steps.h"
#include "app/requests/records/offers.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace HandlerResponses {
namespace {

using Buyable = std::shared_ptr<IBuyable>;

// Null for an id the catalogue lacks; `RestoreOrders` then logs the order and goes on.
Buyable NewItem(const auto& definitions, UniqueId id) {
  const auto data = definitions.Get(id);
  return data ? data->CreateItem() : nullptr;
}

// The catalogue's packs come first. Only an id that is no pack is sought among the remote offers
// that the record carries for its orders, and an id found in neither gives null.
Buyable PackOrOffer(UniqueId id, const UserProfile& record) {
  const Def<PackItemData> pack = Catalogue::Current().packs.Get(id);
  // What a piggy bank held is not in the order; the server pays it out.
  if (const auto dynamic = pack.As<PackDynamicItemData>()) {
    // Each dynamic claimable gets a change to stand for it, and all of them point to the same
    // empty `CurrencyChange`.
    return dynamic->CreateDynamicItem(ProfileChanges(dynamic->DynamicClaimablesFactories().size(),
                                                     std::make_shared<CurrencyChange>()));
  }
  if (pack) return pack->CreateItem();
  if (!record.ordersRemoteOffers.contains(id)) return nullptr;
  // The offer is built anew from its record. The normal player's maximum decides when its energy
  // counts as a full refill, whether this player pays or not.
  return Create(record.ordersRemoteOffers.at(id), id, User::Profile::Data().MaxEnergyNormalPlayer())
      ->CreateRemoteOfferItem();
}

// An order holds only the id of the upgrade, not of its tank, so each owned tank is asked in turn.
// Null if none of them has it.
Buyable PartUpgrade(UniqueId id, const User::Inventory& inventory) {
  for (const auto& tank : inventory.Items<TankItem>()) {
    if (tank->ContainsPartUpgrade(id)) return tank->GetBuyablePartUpgrade(id);
  }
  return nullptr;
}

Buyable TechUpgrade(UniqueId id, const User::Inventory& inventory) {
  for (const auto& tank : inventory.Items<TankItem>()) {
    if (tank->ContainsTechTreeUpgrade(id)) return tank->GetBuyableTechTreeUpgrade(id);
  }
  return nullptr;
}

// Searches all commanders of the tunables instead of the inventory. `GetBuyableLevelUpgrade`
// belongs to an item, so one is made for each commander just to ask it.
Buyable CommanderLevel(UniqueId id) {
  for (const Def<CommanderData>& commander : User::Profile::Data().CommanderDatas()) {
    if (auto level = commander->CreateCommanderItem()->GetBuyableLevelUpgrade(id)) return level;
  }
  return nullptr;
}

// The type decides where the id is looked up: tanks, customs and packs in the catalogue, part and
// tech upgrades on the owned tanks, commander levels in the tunables. A type not listed here gives
// null, so a new kind of order needs its own line.
Buyable BuyableOf(const UserOrder& order, const UserProfile& record,
                  const User::Inventory& inventory) {
  const Catalogue& all = Catalogue::Current();
  const std::string& type = order.itemType;
  if (type == "tank") return NewItem(all.tanks, order.itemId);
  if (type == "decal") return NewItem(all.tankDecals, order.itemId);
  if (type == "pattern") return NewItem(all.tankPatterns, order.itemId);
  if (type == "pack") return PackOrOffer(order.itemId, record);
  if (type == "upgrade") return PartUpgrade(order.itemId, inventory);
  if (type == "techUpgrade") return TechUpgrade(order.itemId, inventory);
  if (type == "commanderUpgrade") return CommanderLevel(order.itemId);
  return nullptr;
}

}  // namespace

void RestoreOrders(const UserProfile& record, User::LocalProfile& profile) {
  for (const UserOrder& pending : record.pendingOrders) {
    Buyable buyable = BuyableOf(pending, record, profile.Inventory());
    // One order that cannot be resolved must not cost the player the rest, so it is logged and
    // passed over.
    if (!buyable) {
      LogUnknown("order for the " + pending.itemType, pending.itemId);
      continue;
    }
    const OrderPtr order = Framework::MakeTask<StoreOrder>(std::move(buyable), pending.deliverTime,
                                                           pending.deliverTimeNoVip,
                                                           pending.timestamp, pending.claimedAt);
    // The order takes the server's id before it joins the collection, so it is never listed there
    // under another.
    order->SetUniqueId(pending.id);
    profile.Orders().Add(order);
  }
}

}  // namespace HandlerResponses
