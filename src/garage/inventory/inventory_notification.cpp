/*
 * Keeps lists of ids that tell what is new to the player, which expiries were announced and which
 * customs were seen. Events of the profile reach the handlers bound in Watch, which turn an item
 * into a tab and an id and pass them to Add or Remove. The lists go through List, which reads a
 * settings key once and then answers from memory, and Store, which writes a whole list back. The
 * flags for single ids bypass the lists and use the settings directly, while seen activities stay
 * in memory only.
 */
#include "garage/inventory/inventory_notification.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"
#include "engine/storage/settings.h"
#include "garage/customs/custom_standing.h"
#include "garage/customs/customs_lists.h"
#include "garage/customs/timed_gear_controllers.h"
#include "metagame/records/clans/clan_store.h"
#include "metagame/records/user/inventory_item.h"
#include "platform/environment/app_environment.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(InventoryNotification);

namespace {

using HandlerResponses::UserInventoryItem;
using HeldType = HandlerResponses::ConsumableType;

// RemoveAll and ExistData walk this list, so a tab that is absent here keeps its marks and does
// not count.
constexpr InventoryTab kMarkedTabs[] = {InventoryTab::PowerUps,     InventoryTab::Ammo,
                                        InventoryTab::Decal,        InventoryTab::Pattern,
                                        InventoryTab::Energies,     InventoryTab::VipCoupons,
                                        InventoryTab::ActivityItems};

// The left panel asks in every frame, so the keys are made only once.
const std::string& NewKey(InventoryTab tab) {
  static const std::vector<std::string> kKeys = [] {
    std::vector<std::string> keys;
    for (const InventoryTab each : EnumValues<InventoryTab>())
      keys.push_back(Format("InventoryNotification_{0}", EnumName(each)));
    return keys;
  }();
  // The value of the tab is the index, so the values of the enum must run from 0 without gaps, in
  // the order in which they are listed. A tab beyond the end throws.
  return kKeys.at(std::to_underlying(tab));
}

// The prefix differs from that of NewKey, so an item can be marked as new and as announced without
// the two lists mixing.
std::string ExpiredKey(InventoryTab tab) {
  return Format("InventoryExpiredNotification_{0}", EnumName(tab));
}

// Each player of the device has seen other customs.
std::string SeenCustomsKey(std::string_view kind) {
  // Every kind shares this prefix, not drones alone. The text is the key of stored data: if it
  // changes, the player's seen customs count as unseen again.
  return Format("GameNewDroneInfo_{0}{1}", kind, App::Env().PublicGUID());
}

std::string SeenFlagKey(UniqueId id) {
  return fmt::format("{}_{}", App::UserProfile().PublicId().ToString(), id.ToString());
}

bool Holds(const std::vector<UniqueId>& list, UniqueId id) {
  return std::ranges::find(list, id) != list.end();
}

bool IsInDeck(UniqueId id) {
  // Empty slots of the deck are skipped.
  return std::ranges::any_of(App::UserProfile().BattleDeck(),
                             [id](const auto& card) { return card && IdOf(card) == id; });
}

template <class Controller>
bool AnyListedNew() {
  // While the controller does not exist, nothing counts as new.
  const auto* controller = App::Find<Controller>();
  return controller && std::ranges::any_of(controller->Items(),
                                           [](const auto& item) { return IsNewToPlayer(*item); });
}

}  // namespace

void InventoryNotification::Watch(User::LocalProfile& profile) {
  profile.Inventory().Added.Bind(this, &InventoryNotification::Inventory_Added);
  profile.ConsumableInventory().NewAdded.Bind(this,
                                              &InventoryNotification::ConsumableInventory_Added);
  profile.ConsumableInventory().Removed.Bind(this,
                                             &InventoryNotification::ConsumableInventory_Removed);
  // A card that enters the deck leaves the inventory's list, where the player could have looked at
  // it, so its mark has to be removed here.
  profile.EquippedPowerUpSlotChanged.Bind(this, [this, &profile] {
    for (const Def<PowerUpCardData>& card : profile.BattleDeck()) {
      if (card) Remove(InventoryTab::PowerUps, IdOf(card));
    }
  });
  profile.TankShredCurrencyNewAdded.Bind(this, &InventoryNotification::TankShredCurrencyNewAdded);
  profile.CurrencyPointNewAdded.Bind(this, &InventoryNotification::CurrencyPointNewAdded);
  // Both events lead to the same handler, which looks at both coupons; one that is already marked
  // is not added twice.
  profile.DiscountCouponChanged.Bind(this, &InventoryNotification::VipCoupons_Add);
  profile.HcRewardCouponChanged.Bind(this, &InventoryNotification::VipCoupons_Add);
}

// The check for activity items comes first, so a drone from an event is marked under ActivityItems
// and not under Energies. Most marks carry the itemId, which equal items share. A cash coupon
// carries its own id, so two coupons of the same kind have separate marks.
std::optional<InventoryMark> InventoryNotification::MarkOf(const UserInventoryItem& item) {
  if (item.IsActivityItem()) return {{InventoryTab::ActivityItems, item.itemId}};
  switch (item.type) {
    case HeldType::UnlimitedEnergy:
    case HeldType::Drone:
      return {{InventoryTab::Energies, item.itemId}};
    case HeldType::Pattern:
      return {{InventoryTab::Pattern, item.itemId}};
    case HeldType::Decal:
      return {{InventoryTab::Decal, item.itemId}};
    case HeldType::CashCoupon:
      return {{InventoryTab::Energies, item.id}};
    default:
      return std::nullopt;
  }
}

// The class of the item chooses the tab. Items of other classes, and a null pointer, fail both
// casts and get no mark.
void InventoryNotification::Inventory_Added(const std::shared_ptr<InventoryItem>& item) {
  // The inventory lists no card of the deck.
  if (dynamic_cast<const PowerUpCardItem*>(item.get())) {
    if (!IsInDeck(item->UniqueId())) Add(InventoryTab::PowerUps, item->UniqueId());
  } else if (dynamic_cast<const AmmoItem*>(item.get())) {
    Add(InventoryTab::Ammo, item->UniqueId());
  }
}

void InventoryNotification::ConsumableInventory_Added(const UserInventoryItem& item) {
  if (const auto mark = MarkOf(item)) Add(mark->tab, mark->id);
}

// Equal items share a mark, which goes with the last of them: it would lead to an empty tab.
void InventoryNotification::ConsumableInventory_Removed(const UserInventoryItem& item) {
  const auto mark = MarkOf(item);
  if (!mark) return;
  const auto& held = App::UserProfile().ConsumableInventory().All();
  // This counts on the removed item being gone from the held ones already. With two drones of one
  // itemId, removing the first finds the second and keeps the mark; removing the second clears it.
  const bool isLast = std::ranges::none_of(held, [&](const auto& other) {
    const auto same = MarkOf(other.second);
    return same && same->tab == mark->tab && same->id == mark->id;
  });
  if (isLast) Remove(mark->tab, mark->id);
}

// A missing or unreadable value gives an empty list. Entries that do not parse as ids are skipped,
// and the next Store drops them from the settings too. The cache is mutable, so that const queries
// can fill it.
std::vector<UniqueId>& InventoryNotification::List(const std::string& key) const {
  if (auto* known = _lists.Find(key)) return *known;
  std::vector<UniqueId> ids;
  Json stored = Json::Parse(Service<Settings>().GetString(key)).value_or(Json());
  if (stored.IsArray()) {
    for (const Json& text : stored.MakeArray())
      if (const auto id = UniqueId::TryParse(text.AsString())) ids.push_back(*id);
  }
  // Empty lists are kept as well, so a key without a value is not read again at each query.
  return _lists[key] = std::move(ids);
}

void InventoryNotification::Store(const std::string& key) const {
  Service<Settings>().SetString(key, WriteJson(List(key)).ToString());
}

void InventoryNotification::Add(InventoryTab tab, UniqueId id) {
  std::vector<UniqueId>& list = List(NewKey(tab));
  // A known id ends here, which keeps the list free of repeats and spares a write to the settings.
  if (Holds(list, id)) return;
  list.push_back(id);
  Store(NewKey(tab));
}

bool InventoryNotification::TryGetValue(InventoryTab tab, UniqueId id) const {
  return Holds(List(NewKey(tab)), id);
}

bool InventoryNotification::TryGetValue(InventoryTab tab) const {
  return !List(NewKey(tab)).empty();
}

void InventoryNotification::Remove(InventoryTab tab, UniqueId id) {
  if (std::erase(List(NewKey(tab)), id) > 0) Store(NewKey(tab));
}

void InventoryNotification::Remove(InventoryTab tab) {
  // Both steps are needed: the cached list would still answer with the old marks if only the key
  // went, and the next Store would write them back.
  List(NewKey(tab)).clear();
  Service<Settings>().DeleteKey(NewKey(tab));
}

void InventoryNotification::RemoveAll() {
  for (const InventoryTab tab : kMarkedTabs) Remove(tab);
}

bool InventoryNotification::ExistData() const {
  return std::ranges::any_of(kMarkedTabs, [&](InventoryTab tab) { return TryGetValue(tab); });
}

// A currency has no item id of its own, so one is generated from its name. Whoever looks the mark
// up must use the same text, letter for letter. A second gain of the same currency yields the same
// id, and Add ignores it.
void InventoryNotification::MarkCurrency(std::string_view name) {
  Add(InventoryTab::Energies, UniqueId::GenerateName({}, name));
}

void InventoryNotification::IntegralStoreCurrencyNewAdded(int) {
  MarkCurrency("IntegralStoreCurrency");
}
void InventoryNotification::TankShredCurrencyNewAdded(int) { MarkCurrency("TankShredCurrency"); }
void InventoryNotification::CurrencyPointNewAdded(int) { MarkCurrency("CurrencyPoint"); }
void InventoryNotification::CommanderSoyalaFragmentNewAdded(int) {
  MarkCurrency("CommanderSoyalaFragment");
}
void InventoryNotification::CommanderAaronFragmentNewAdded(int) {
  MarkCurrency("CommanderAaronFragment");
}
void InventoryNotification::CommanderAleahFragmentNewAdded(int) {
  MarkCurrency("CommanderAleahFragment");
}
void InventoryNotification::CommanderCommonFragmentNewAdded(int) {
  MarkCurrency("CommanderCommonFragment");
}
void InventoryNotification::CommanderMedalNewAdded(int) { MarkCurrency("CommanderMedal"); }
void InventoryNotification::PartUpgradeItemNewAdded(int) {
  MarkCurrency("PartUpgradeDiscountInventoryCard");
}
void InventoryNotification::PartUpgradeFinsihItemNewAdded(int) {
  MarkCurrency("PartFinishUpgradeInventoryCard");
}
// The card's id is part of the name, so each of these cards has a separate mark.
void InventoryNotification::PartReduceWaitTime3hNewAdded(int, UniqueId cardId) {
  MarkCurrency(Format("PartReduceWaitTimehInventoryCard_{0}", cardId));
}

void InventoryNotification::VipCoupons_Add() {
  const User::LocalProfile& profile = App::UserProfile();
  if (const auto& coupon = profile.DiscountCoupon())
    Add(InventoryTab::VipCoupons, coupon->UniqueId());
  if (const auto& coupon = profile.HcRewardCoupon())
    Add(InventoryTab::VipCoupons, coupon->UniqueId());
}

// Unlike the marks of new items, these are saved at once. An empty list causes no write.
void InventoryNotification::AddExpired(InventoryTab tab, const std::vector<UniqueId>& ids) {
  if (ids.empty()) return;
  std::ranges::copy(ids, std::back_inserter(List(ExpiredKey(tab))));
  Store(ExpiredKey(tab));
  Service<Settings>().Save();
}

bool InventoryNotification::TryGetExpiredValue(InventoryTab tab, UniqueId id) const {
  return Holds(List(ExpiredKey(tab)), id);
}

void InventoryNotification::AddExpireInfo(UniqueId activityId) {
  if (!isLookOverExipredItem(activityId)) _seenActivities.push_back(activityId);
}

bool InventoryNotification::isLookOverExipredItem(UniqueId activityId) const {
  return Holds(_seenActivities, activityId);
}

// The kind becomes part of the settings key, so it must match the word that the checks below use.
void InventoryNotification::AddGameNewDecorate(std::string_view kind, UniqueId id) {
  std::vector<UniqueId>& list = List(SeenCustomsKey(kind));
  if (Holds(list, id)) return;
  list.push_back(id);
  Store(SeenCustomsKey(kind));
}

bool InventoryNotification::TryGetGameNewDecorateValue(std::string_view kind, UniqueId id) const {
  return Holds(List(SeenCustomsKey(kind)), id);
}

bool InventoryNotification::CheckGameNewPattern(const TankCustomsData& pattern) const {
  return pattern.IsNew() && !TryGetGameNewDecorateValue("Pattern", pattern.UniqueId());
}

// The word "Decol" is part of a stored key and has to stay as it is spelled.
bool InventoryNotification::CheckGameNewDecal(const TankCustomsData& decal) const {
  return decal.IsNew() && !TryGetGameNewDecorateValue("Decol", decal.UniqueId());
}

bool InventoryNotification::CheckGameNewDrone(const DronePowerUpData& drone) const {
  return drone.IsNew() && !TryGetGameNewDecorateValue("Drone", drone.UniqueId());
}

bool InventoryNotification::CheckGameNewTrail(const TankTrailData& trail) const {
  return trail.IsNew() && !TryGetGameNewDecorateValue("Trail", trail.UniqueId());
}

bool InventoryNotification::HasGameNewPattern() const {
  return std::ranges::any_of(App::TankPatternsSlot(),
                             [&](const auto& data) { return CheckGameNewPattern(*data); });
}

bool InventoryNotification::HasGameNewDecol() const {
  return std::ranges::any_of(App::TankDecalsSlot(),
                             [&](const auto& data) { return CheckGameNewDecal(*data); });
}

// A drone counts only after the player has unlocked drones. The controller supplies the list,
// where patterns and decals come straight from the catalogue.
bool InventoryNotification::HasGameNewDrone() const {
  return App::UserProfile().UnlockedDrone() && AnyListedNew<DroneDataController>();
}

bool InventoryNotification::HasGameNewTrail() const {
  return App::UserProfile().UnlockedTrail() && AnyListedNew<TrailDataController>();
}

// A card needs no flag as new here: it counts until it has been seen. If the minimum level is 5, a
// player of level 4 gets false whatever the store holds. A store that starts in the future also
// gives false, while one without a start date counts as open. Without a type, cards of all types
// are considered.
bool InventoryNotification::HasGameNewClanCard(
    std::optional<HandlerResponses::ClanItemType> type) const {
  if (App::UserProfile().Level() < App::Clan().MinLevelToJoinClan()) return false;
  const ClanStoreData& store = App::Clan().Store();
  if (const auto start = store.StartDate(); start && *start > App::ServerTime()) return false;
  return std::ranges::any_of(store.cards, [&](const Def<SocialCardItemData>& card) {
    return (!type || card->Type() == *type) &&
           !TryGetGameNewDecorateValue("ClanCard", card->UniqueId());
  });
}

// At level 1 nothing is reported, whatever the separate checks would say.
bool InventoryNotification::IsAnyNewDecora() const {
  return App::UserProfile().Level() > 1 &&
         (HasGameNewPattern() || HasGameNewDecol() || HasGameNewDrone() || HasGameNewTrail() ||
          HasGameNewClanCard());
}

void InventoryNotification::SaveUidValue(UniqueId id) {
  Service<Settings>().SetString(SeenFlagKey(id), "1");
  Service<Settings>().Save();
}

bool InventoryNotification::TryGetUidValue(UniqueId id) const {
  // The default "-1" stands for a key that was never written; any other stored text counts as
  // seen.
  return Service<Settings>().GetString(SeenFlagKey(id), "-1") != "-1";
}
