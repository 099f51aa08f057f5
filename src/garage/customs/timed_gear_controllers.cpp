/*
 * Builds the sorted lists of drones and trails from the inventory, the catalogue and the events
 * running now. A rebuild first reads the running sources, because both the filter and the sort
 * look them up, then takes the held pieces, adds the obtainable ones and sorts. It also schedules
 * the next rebuild for the earliest end of a source. Changes of events or offers lead to
 * `RefreshAction`, while changes of the inventory rebuild the list without raising it.
 */
#include "garage/customs/timed_gear_controllers.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/store.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "garage/customs/custom_standing.h"
#include "garage/customs/wearing.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

using ItemPtr = TimedGearController::ItemPtr;

// Only drones can be free in this sense; for a trail the cast gives null and the answer is false.
bool IsForFree(const ItemPtr& item) {
  const auto* drone = dynamic_cast<const DroneItem*>(item.get());
  return drone && drone->Data()->VIPFree();
}

template <class Definitions>
std::vector<ItemPtr> NewItems(const Definitions& definitions) {
  std::vector<ItemPtr> items;
  for (const auto& each : definitions) items.push_back(each->CreateItem());
  return items;
}

// The order of the list: first items that the player owns, then those that his rank allows, then
// locked ones.
int StateOf(const ItemPtr& item) {
  const User::LocalProfile& profile = App::UserProfile();
  // Ownership is tested before rank, so an owned item counts as owned even if the player's rank
  // would not unlock it.
  if (profile.Inventory().Contains(item)) return 0;
  return profile.IsRankUnlocked(item.get()) ? 1 : 2;
}

// Items of a source with a higher weight are listed first.
int WeightOf(ActityCustomsType source) {
  using enum ActityCustomsType;
  // The weight is the position in this array: `Null` is 0, `Gashapon` 5 and `ClanMission` 10. A
  // source that is not listed weighs 0, the same as no source.
  constexpr std::array kOrder{
      Null,      Passport,    BuyThreeFreeOne,     HolidayGiftBag,   Recharge,   Gashapon,
      BountyWar, SpringOffer, BuyThreeFreeOneTank, IntegralWarStore, ClanMission};
  const auto place = std::ranges::find(kOrder, source);
  return place == kOrder.end() ? 0 : static_cast<int>(place - kOrder.begin());
}

// Computes each key once, before sorting, instead of at every comparison. Items with equal keys
// keep their order. An empty list works too, since `items[0]` inside `decltype` is never
// evaluated.
template <class KeyOf>
void SortBy(std::vector<ItemPtr>& items, KeyOf keyOf) {
  std::vector<std::pair<decltype(keyOf(items[0])), ItemPtr>> keyed;
  for (const ItemPtr& item : items) keyed.emplace_back(keyOf(item), item);
  std::ranges::stable_sort(keyed, {}, [](const auto& entry) { return entry.first; });
  std::ranges::transform(keyed, items.begin(), [](const auto& entry) { return entry.second; });
}

}  // namespace

LIVES_WITH_GARAGE(TrailDataController);
LIVES_WITH_GARAGE(DroneDataController);

void TimedGearController::OnCreated() {
  for (Event<>* sources : {&App::SpecialRemoteOfferManager().DiscountsOfferRefreshed,
                           &App::GashaponManager().GashaponMetadataRefreshed,
                           &App::GashaponManager().GashaponMetadataFailedToRefresh,
                           &App::IntegralShopManager().IntegralMetadataRefreshed})
    sources->Bind(this, &TimedGearController::OnSourcesChanged);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // Ignores null and items of the other kind, so a new drone does not rebuild the list of
    // trails.
    const auto refresh = [this](const DataItem* item) {
      if (item && KindOf(*item) == _kind) RefreshDatas();
    };
    profile.ItemExpired.Bind(
        this, [refresh](IExpirable& item) { refresh(dynamic_cast<const DataItem*>(&item)); });
    profile.Inventory().Added.Bind(this, [refresh](const auto& item) { refresh(item.get()); });
    RefreshDatas();
  });
}

void TimedGearController::RefreshDatas() {
  _sources = RunningSources(_kind);
  _items.clear();
  for (const ItemPtr& held : App::UserProfile().Inventory().Items<TimedGearItem>()) {
    if (KindOf(*held) == _kind) _items.push_back(held);
  }
  // Every held piece stays in the list, even several with one id. A catalogue item is then
  // compared with the held part only, and is left out if its id is there.
  const size_t heldCount = _items.size();
  for (const ItemPtr& item : CreateAll()) {
    if (std::ranges::count(_items.begin(), _items.begin() + heldCount, item->UniqueId(),
                           &TimedGearItem::UniqueId))
      continue;
    // An item that the player does not hold needs one reason to be listed: a running source, being
    // free, or a store answer other than `CurrencyNotAvailable`. Other order errors do not hide
    // it.
    if (GetActityType(item->UniqueId()) != ActityCustomsType::Null || IsForFree(item) ||
        App::Store().CanBuy(*item).error != OrderError::CurrencyNotAvailable)
      _items.push_back(item);
  }
  Sort(_items);

  _refresh.Stop();
  DateTime end;
  // Finds the earliest end and skips sources without one: ends of 18:00, unset and 12:00 give
  // 12:00.
  for (const CustomsSource& source : _sources) {
    if (source.end.IsSet() && (!end.IsSet() || source.end < end)) end = source.end;
  }
  if (end.IsSet() && ActiveInHierarchy()) _refresh = Start(RefreshAt(end));
}

Routine TimedGearController::RefreshAt(DateTime end) {
  while (App::ServerTime() < end) co_await Seconds{1};
  OnSourcesChanged();
}

void TimedGearController::OnSourcesChanged() {
  RefreshDatas();
  RefreshAction.Raise();
}

ActityCustomsType TimedGearController::GetActityType(UniqueId id) const {
  // The first matching source wins if several give the same item away.
  for (const CustomsSource& source : _sources) {
    if (std::ranges::count(source.ids, id)) return source.type;
  }
  return ActityCustomsType::Null;
}

// Looking at the first piece with this id is enough: `RefreshDatas` never lists a held and an
// unheld item under the same id. An id that is not listed gives `Null`.
ActityCustomsType TimedGearController::TryGetType(UniqueId id) const {
  const auto item = std::ranges::find(_items, id, &TimedGearItem::UniqueId);
  const bool isHeld = item != _items.end() && App::UserProfile().Inventory().Contains(*item);
  return item == _items.end() || isHeld ? ActityCustomsType::Null : GetActityType(id);
}

bool TimedGearController::HasNotEquipped() const {
  return std::ranges::any_of(_items, [](const ItemPtr& item) {
    return !item->Id().IsEmpty() && SlotWearing(App::UserProfile(), *item) < 0;
  });
}

std::vector<ItemPtr> TrailDataController::CreateAll() const {
  return NewItems(Catalogue::Current().tankTrailDatas);
}

void TrailDataController::Sort(std::vector<ItemPtr>& items) const {
  SortBy(items, [this](const ItemPtr& item) {
    // The weight is negated because the sort is ascending: a trail from `ClanMission` has -10 and
    // comes before one from `Gashapon` with -5.
    return std::tuple(-WeightOf(GetActityType(item->UniqueId())), StateOf(item), item->UniqueId());
  });
}

bool DroneDataController::IsPriorityDrone(UniqueId id) const {
  return std::ranges::any_of(_priorityData, [id](const auto& drone) { return IdOf(drone) == id; });
}

std::vector<ItemPtr> DroneDataController::CreateAll() const {
  return NewItems(Catalogue::Current().dronePowerUps);
}

void DroneDataController::Sort(std::vector<ItemPtr>& items) const {
  // Taken once, so that all remaining times are measured from the same moment.
  const DateTime now = App::ServerTime();
  SortBy(items, [this, now](const ItemPtr& item) {
    const Def<DronePowerUpData> drone = std::static_pointer_cast<DroneItem>(item)->Data();
    const UniqueId id = item->UniqueId();
    const int shreds = item->StoreInfo().TankShredCurrency().Value();
    const double left = item->ExpireTime().IsSet() ? (item->ExpireTime() - now).TotalSeconds() : 0;
    // False sorts before true, so each negated test puts the drones that pass it first. The skill
    // outranks everything, and the priority list then orders the drones within both groups. The
    // time left matters only between pieces with the same id: 3600 seconds gives -3600 and
    // precedes 60 seconds with -60.
    return std::tuple(!drone->DroneSkill(), !IsPriorityDrone(id), !IsActivityDrone(id),
                      !IsMissionDrone(id), SlotWearing(App::UserProfile(), *item) < 0,
                      StateOf(item), shreds, id, -left, -drone->OrderIndex());
  });
}
