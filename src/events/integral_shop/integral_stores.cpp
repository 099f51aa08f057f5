// What the two stores of the points war sell, and how often.
#include "app/catalogue.h"
#include "app/clock.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "garage/rewards/items/item_type.h"

using HandlerResponses::IntegralStoreLimitType;
using HandlerResponses::UserIntegralStorePacksData;

namespace {

// Gives a reference, so a change made through it lands in the shop's own record and the next count
// sees it.
std::vector<UserIntegralStorePacksData>& BoughtIn(HandlerResponses::IntegralShopMetadata& shop) {
  return shop.userIntegralStore.storeItems.packs;
}

bool Has(const std::vector<UniqueId>& ids, UniqueId id) { return std::ranges::count(ids, id) > 0; }

}  // namespace

// Both ends are exclusive, and a missing store or date counts as closed. The dates are tested
// before they are dereferenced.
bool IntegralShopManager::IsOpen(const Store* store) {
  if (!store) return false;
  const auto start = store->StartDate(), end = store->EndDate();
  const DateTime now = App::ServerTime();
  return start && end && *start < now && now < *end;
}

// Keeps the order of the store. An id without a pack in the catalogue is skipped, so the result
// can be shorter than `store->packs`.
std::vector<Def<PackItemData>> IntegralShopManager::PacksOf(const Store* store) {
  std::vector<Def<PackItemData>> packs;
  if (!store) return packs;
  for (const StoreLimitNum& limit : store->packs) {
    if (const Def<PackItemData> pack = App::Packs().Get(limit.id)) packs.push_back(pack);
  }
  return packs;
}

// The result points into `store.packs`, so it must not be kept past a change of that list. Null
// means that the store does not list the pack.
const IntegralShopManager::StoreLimitNum* IntegralShopManager::LimitIn(const Store& store,
                                                                       UniqueId pack) {
  const auto limit = std::ranges::find(store.packs, pack, &StoreLimitNum::id);
  return limit == store.packs.end() ? nullptr : &*limit;
}

// A pack listed in both stores gets the record of the normal one. The metadata is checked first
// because both stores are dereferenced right after.
const IntegralShopManager::StoreLimitNum* IntegralShopManager::LimitOf(UniqueId pack) const {
  if (!Metadata()) return nullptr;
  const StoreLimitNum* limit = LimitIn(*NormalStore(), pack);
  return limit ? limit : LimitIn(*TokenStore(), pack);
}

int IntegralShopManager::PackLimitCount(UniqueId pack) const {
  const StoreLimitNum* limit = LimitOf(pack);
  if (!limit) return 0;
  // A nonzero `limitNum` takes precedence: 5 and a daily 3 give 5, while 0 and a daily 3 give 3.
  // If both are 0, the result is 0, as for a pack without a record.
  return limit->limitNum != 0 ? limit->limitNum : limit->dailyLimitNum;
}

int IntegralShopManager::GetIntegralStorePackBuyCount(UniqueId pack) const {
  // Outside the activity time the count reads as 0, whatever the record holds.
  if (!IsInActivityTime()) return 0;
  const auto& bought = Metadata()->userIntegralStore.storeItems.packs;
  const auto entry = std::ranges::find(bought, pack, &UserIntegralStorePacksData::id);
  return entry == bought.end() ? 0 : entry->buyItem;
}

// Counts a purchase in the local record. The first one adds an entry with 1, since
// `GetIntegralStorePackBuyCount` reads an absent entry as 0.
void IntegralShopManager::AddDailyPackBuyCount(UniqueId pack) {
  if (!IsInActivityTime()) return;
  auto& bought = BoughtIn(*_shop.Data());
  const auto entry = std::ranges::find(bought, pack, &UserIntegralStorePacksData::id);
  if (entry == bought.end())
    bought.push_back({.id = pack, .buyItem = 1});
  else
    ++entry->buyItem;
}

bool IntegralShopManager::CanFreeStore() const {
  if (!IsStoreEnable()) return false;
  for (const Def<PackItemData>& pack : GetAllStorePack()) {
    // The first free pack settles the answer. With a limit of 1, it is true before the purchase
    // and false after it.
    if (pack->BaseStoreInfo().FreeIap() == true)
      return GetIntegralStorePackBuyCount(IdOf(pack)) < PackLimitCount(IdOf(pack));
  }
  return false;
}

// A `dynamic_cast` of null gives null, so null data has no type, like data of any other kind. The
// callers rely on this: they read `data->UniqueId()` only after a type was found.
std::optional<ItemType> IntegralShopManager::GetDataType(const IUniquelyIdentified* data) {
  if (dynamic_cast<const DronePowerUpData*>(data)) return ItemType::Drone;
  if (dynamic_cast<const TankCustomsData*>(data)) return ItemType::Painting;
  if (dynamic_cast<const TankTrailData*>(data)) return ItemType::Trail;
  return std::nullopt;
}

bool IntegralShopManager::IsLotteryRewardItem(const IUniquelyIdentified* data) const {
  const std::optional<ItemType> type = GetDataType(data);
  if (!Lottery() || !type) return false;
  const UniqueId id = data->UniqueId();
  return std::ranges::any_of(Lottery()->rewardPool, [&](const auto& entry) {
    const HandlerResponses::Email::Annex& rewards = entry.rewards;
    if (type == ItemType::Drone) return Has(rewards.drones, id);
    if (type == ItemType::Trail) return Has(rewards.trails, id);
    // Patterns and decals share the type `Painting`, so both lists are searched.
    return Has(rewards.patterns, id) || Has(rewards.decals, id);
  });
}

bool IntegralShopManager::IsStoreRewardItem(const IUniquelyIdentified* data) const {
  const std::optional<ItemType> type = GetDataType(data);
  return type && IsAnyStoreRewardItem(GetAllStorePack(), *type, data->UniqueId());
}

bool IntegralShopManager::IsTokenStoreRewardItem(const IUniquelyIdentified* data) const {
  const std::optional<ItemType> type = GetDataType(data);
  return type && IsAnyStoreRewardItem(GetAllTokenStorePack(), *type, data->UniqueId());
}

bool IntegralShopManager::IsAnyStoreRewardItem(const std::vector<Def<PackItemData>>& packs,
                                               ItemType type, UniqueId id) {
  // The kind must match as well as the id, so an equal id of another kind is no hit. A factory
  // that is none of these three kinds never matches.
  const auto grants = [&](const Def<ClaimableFactoryData>& factory) {
    if (const auto customs = factory.As<TankCustomsFactoryData>())
      return type == ItemType::Painting && IdOf(customs->TankCustomsData()) == id;
    if (const auto trail = factory.As<TrailFactoryData>())
      return type == ItemType::Trail && IdOf(trail->TrailData()) == id;
    const auto drone = factory.As<DronePowerUpFactoryData>();
    return drone && type == ItemType::Drone && IdOf(drone->DronePowerUpData()) == id;
  };
  return std::ranges::any_of(packs, [&](const Def<PackItemData>& pack) {
    return std::ranges::any_of(pack->ClaimablesFactories(), grants);
  });
}
