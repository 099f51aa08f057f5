/*
 * Keeps the store's free item in step with the server and books it in the local profile when it is
 * claimed. A feed requests the item and takes its expiry time from it, and changes of the feed are
 * passed on as `Refreshed`. Refresh reads the rank limit first, because that limit decides whether
 * an item is requested and whether FreeItem returns it. Claim marks the shared item object, grants
 * its contents and then informs missions, listeners and the store window.
 */
#include "commerce/store/free_item_manager.h"

#include "app/session.h"
#include "app/sync/refresh.h"
#include "commerce/store/window/store_window.h"
#include "core/analytics/events/commerce/payments.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/missions/main_mission_data.h"
#include "data/progress/rank_data.h"
#include "data/store/free_item_data.h"
#include "engine/base/log.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/store/free_items.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(FreeItemManager);
REFRESH_AFTER_SYNC(FreeItem, App::RefreshFreeItem);

namespace {

// Changes the local profile only; the server has its own books. A type that matches none of the
// branches grants nothing, and an id missing from the catalogue is skipped.
void GrantFreeItem(const HandlerResponses::StoreFreeItem& item) {
  User::LocalProfile& profile = App::UserProfile();
  const auto add = [&](const auto& definitions) {
    // The server books the whole amount, as for a pack, which may exceed the limit.
    if (const auto data = definitions.Get(item.subtype); data && item.amount > 0)
      profile.Inventory().Add(data->CreateItem(), item.amount, true);
  };
  if (item.type == "soft") {
    Analytics::ChangeCurrencyAnalytics(Currency::Soft, item.amount, "ClaimFreeItem", "");
    profile.ApplyCurrencyChange(CurrencyChange(item.amount, 0));
  } else if (item.type == "hard") {
    Analytics::ChangeCurrencyAnalytics(Currency::Hard, item.amount, "ClaimFreeItem", "");
    profile.ApplyCurrencyChange(CurrencyChange(0, item.amount));
  } else if (item.type == "ammo") {
    add(Catalogue::Current().ammo);
  } else if (item.type == "powerUp") {
    add(Catalogue::Current().powerUpCards);
  }
}

}  // namespace

TaskPtr<FreeItemManager::ItemPtr> FreeItemManager::RequestItem() {
  return App::GetMetagameHandlerClient().GetStoreFreeItem();
}

// Gives the feed its expiry time. A player who is not entitled to free items gets an unset time
// instead of the item's own.
DateTime FreeItemManager::EndOf(const ItemPtr& item) {
  return App::FreeItemManager().freeUnlocked() ? item->refreshedAt : DateTime();
}

void FreeItemManager::OnCreated() {
  _freeItem.Changed.Bind(this, [this] { Refreshed.Raise(); });
}

bool FreeItemManager::freeUnlocked() const {
  const Def<RankData> rank = App::UserProfile().Rank();
  // Ranks are compared by the score they need, and the limit itself is included: with a limit at
  // 500, a rank that needs 500 still gets items and one that needs 600 does not.
  return !_maxOpenRankData || !rank || _maxOpenRankData->ScoreNeeded() >= rank->ScoreNeeded();
}

FreeItemManager::ItemPtr FreeItemManager::FreeItem() const {
  return freeUnlocked() ? _freeItem.Data() : nullptr;
}

bool FreeItemManager::CanStore(const HandlerResponses::StoreFreeItem& item) const {
  const auto ammo =
      item.type == "ammo" ? Catalogue::Current().ammo.Get(item.subtype) : Def<AmmoData>();
  // Only ammunition can be refused. Other types, and ammunition that the catalogue does not know,
  // leave `ammo` empty and pass.
  return !ammo || App::UserProfile().Inventory().CanAdd(ammo->CreateItem(), item.amount);
}

bool FreeItemManager::HasUnclaimedFreeItem() const {
  const ItemPtr item = FreeItem();
  return item && !item->claimed && CanStore(*item);
}

void FreeItemManager::Refresh() {
  const auto rules = Catalogue::Current().Find<FreeItemData>("FreeItem");
  _maxOpenRankData = rules ? rules->MaxOpenRankData() : nullptr;
  // Nothing is requested before the profile has an id. The limit above must be set by then, since
  // freeUnlocked reads it.
  if (freeUnlocked() && !App::UserProfile().Id().IsEmpty()) _freeItem.Refresh();
}

void FreeItemManager::Claim(const ItemPtr& item) {
  // Tests and sets the flag in one step, so a second call with the same item object cannot add its
  // contents twice.
  if (item && !std::exchange(item->claimed, true)) {
    ++item->claimCount;
    GrantFreeItem(*item);
  }
  App::MissionsManager().UpdateMainMissionProgress(MainMissionType::FREEITEM, 1);
  Claimed.Raise();
  if (const auto store = ui::Find<StoreWindow>()) store->RefreshFreeTag();
}

void FreeItemManager::CheckFailedClaim() {
  _freeItem.Refresh()->OnFinished(this, [this](const Framework::Task<bool>& refresh) {
    // After a successful refresh, an item that is gone or claimed means that the grant may have
    // gone through unnoticed, so the profile is loaded again. An item still unclaimed can simply
    // be tapped again.
    if (refresh.ResultOr(false) && (!FreeItem() || FreeItem()->claimed)) App::ResyncServer();
  });
}

void App::RefreshFreeItem() {
  Log::Info("Refreshing store free item metadata");
  FreeItemManager().Refresh();
}
