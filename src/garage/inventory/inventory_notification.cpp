#include "garage/inventory/inventory_notification.h"

#include "app/session.h"
#include "engine/base/pending.h"
#include "engine/storage/settings.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(InventoryNotification);

void InventoryNotification::Watch(User::LocalProfile& profile) { Pending("the inventory's marks"); }

bool InventoryNotification::IsAvailable() {
  Pending("the inventory's marks");
  return false;
}

void InventoryNotification::Add(InventoryTab tab, UniqueId id) { Pending("the inventory's marks"); }

bool InventoryNotification::TryGetValue(InventoryTab tab, UniqueId id) const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::TryGetValue(InventoryTab tab) const {
  Pending("the inventory's marks");
  return false;
}

void InventoryNotification::Remove(InventoryTab tab, UniqueId id) {
  Pending("the inventory's marks");
}

void InventoryNotification::Remove(InventoryTab tab) { Pending("the inventory's marks"); }

bool InventoryNotification::ExistData() const {
  Pending("the inventory's marks");
  return false;
}

void InventoryNotification::IntegralStoreCurrencyNewAdded(int amount) {
  Pending("the inventory's marks");
}

void InventoryNotification::TankShredCurrencyNewAdded(int amount) {
  Pending("the inventory's marks");
}

void InventoryNotification::CurrencyPointNewAdded(int amount) { Pending("the inventory's marks"); }

void InventoryNotification::CommanderSoyalaFragmentNewAdded(int amount) {
  Pending("the inventory's marks");
}

void InventoryNotification::CommanderAaronFragmentNewAdded(int amount) {
  Pending("the inventory's marks");
}

void InventoryNotification::CommanderAleahFragmentNewAdded(int amount) {
  Pending("the inventory's marks");
}

void InventoryNotification::CommanderCommonFragmentNewAdded(int amount) {
  Pending("the inventory's marks");
}

void InventoryNotification::CommanderMedalNewAdded(int amount) { Pending("the inventory's marks"); }

void InventoryNotification::PartUpgradeItemNewAdded(int amount) {
  Pending("the inventory's marks");
}

void InventoryNotification::PartUpgradeFinsihItemNewAdded(int amount) {
  Pending("the inventory's marks");
}

void InventoryNotification::PartReduceWaitTime3hNewAdded(int amount, UniqueId cardId) {
  Pending("the inventory's marks");
}

void InventoryNotification::VipCoupons_Add() { Pending("the inventory's marks"); }

void InventoryNotification::AddExpired(InventoryTab tab, const std::vector<UniqueId>& ids) {
  Pending("the inventory's marks");
}

bool InventoryNotification::TryGetExpiredValue(InventoryTab tab, UniqueId id) const {
  Pending("the inventory's marks");
  return false;
}

void InventoryNotification::AddExpireInfo(UniqueId activityId) { Pending("the inventory's marks"); }

bool InventoryNotification::isLookOverExipredItem(UniqueId activityId) const {
  Pending("the inventory's marks");
  return false;
}

void InventoryNotification::AddGameNewDecorate(std::string_view kind, UniqueId id) {
  Pending("the inventory's marks");
}

bool InventoryNotification::TryGetGameNewDecorateValue(std::string_view kind, UniqueId id) const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::CheckGameNewPattern(const TankCustomsData& pattern) const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::CheckGameNewDecal(const TankCustomsData& decal) const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::CheckGameNewDrone(const DronePowerUpData& drone) const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::CheckGameNewTrail(const TankTrailData& trail) const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::HasGameNewPattern() const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::HasGameNewDecol() const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::HasGameNewDrone() const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::HasGameNewTrail() const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::HasGameNewClanCard(
    std::optional<HandlerResponses::ClanItemType> type) const {
  Pending("the inventory's marks");
  return false;
}

bool InventoryNotification::IsAnyNewDecora() const {
  Pending("the inventory's marks");
  return false;
}

static std::string SeenFlagKey(UniqueId id) {
  return fmt::format("{}_{}", App::UserProfile().PublicId().ToString(), id.ToString());
}

void InventoryNotification::SaveUidValue(UniqueId id) {
  Service<Settings>().SetString(SeenFlagKey(id), "1");
}

bool InventoryNotification::TryGetUidValue(UniqueId id) const {
  return Service<Settings>().GetString(SeenFlagKey(id), "-1") != "-1";
}
