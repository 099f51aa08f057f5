/*
 * Keeps the server's current selection of power-up cards and sells from it. A refresh of the feed
 * asks the server, and the feed's change event passes the news on to OnShopUpdate and the
 * analytics. Count, limit and price all start from the record that GetEntry finds in the feed's
 * data. Buy changes that record and the profile at once, before the server has answered.
 */
#include "commerce/store/powerup_shop_manager.h"

#include "app/clock.h"
#include "app/session.h"
#include "core/analytics/events/commerce/store.h"
#include "data/catalogue.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/power_up_shop_price.h"
#include "engine/base/log.h"
#include "metagame/records/store/powerup_shop.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(PowerupShopManager);

namespace {

// Serves as count, limit and price alike. PowerupStoreListItem treats a count that has reached the
// limit as sold out, so a card that has left the selection, with both at this value, cannot be
// bought.
constexpr int kNotOnSale = std::numeric_limits<int>::max();

const PowerUpShopData& ShopRules() { return *Catalogue::Current().powerUpShopData; }

}  // namespace

TaskPtr<PowerupShopManager::ShopPtr> PowerupShopManager::RequestShop() {
  return App::GetMetagameHandlerClient().GetPowerupShop();
}

DateTime PowerupShopManager::EndOf(const ShopPtr& shop) { return shop->updateDate; }

void PowerupShopManager::OnCreated() {
  _powerupShop.Changed.Bind(this, [this] {
    OnShopUpdate.Raise();
    Analytics::GotNewPowerupShop(Items());
  });
}

void PowerupShopManager::Fetch() {
  _powerupShop.Refresh()->OnFinished(this, [](const Framework::Task<bool>& fetch) {
    if (!fetch.ResultOr(false)) Log::Warning("[Powerup Shop Manager] Invalid response");
  });
}

bool PowerupShopManager::HasLoaded() const { return _powerupShop.HasData(); }

void PowerupShopManager::SetHasNewCards(bool isNew) {
  if (HasLoaded()) _powerupShop.Data()->isNew = isNew;
}

TimeSpan PowerupShopManager::RemainingTime() const {
  return HasLoaded() ? _powerupShop.Data()->updateDate - App::ServerTime() : TimeSpan::Zero();
}

std::vector<std::shared_ptr<PowerUpCardItem>> PowerupShopManager::Items() const {
  std::vector<std::shared_ptr<PowerUpCardItem>> items;
  if (!HasLoaded()) return items;
  for (const auto& entry : _powerupShop.Data()->shop.powerups) {
    // A card that the catalogue does not know is skipped, so the list can be shorter than the
    // server's, or empty although the shop has loaded.
    if (const auto card = Catalogue::Current().powerUpCards.Get(entry.id))
      items.push_back(card->CreateItem());
  }
  return items;
}

// The pointer leads into the feed's own data, which is how Buy can raise the count there. Do not
// keep it beyond a refresh.
HandlerResponses::PowerupShopItem* PowerupShopManager::GetEntry(UniqueId card) const {
  if (!HasLoaded()) return nullptr;
  auto& entries = _powerupShop.Data()->shop.powerups;
  const auto found = std::ranges::find(entries, card, &HandlerResponses::PowerupShopItem::id);
  return found == entries.end() ? nullptr : &*found;
}

int PowerupShopManager::GetTimesBought(UniqueId card) const {
  const auto* entry = GetEntry(card);
  return entry ? entry->timesBought : kNotOnSale;
}

int PowerupShopManager::GetMaxBuyAmount(UniqueId card) const {
  const auto* entry = GetEntry(card);
  return entry ? ShopRules().FindByRarity(entry->rarity).buyLimitation : kNotOnSale;
}

int PowerupShopManager::GetPrice(UniqueId card) const {
  const auto* entry = GetEntry(card);
  return entry ? PowerUpShopPrice(ShopRules(), entry->rarity, entry->timesBought) : kNotOnSale;
}

void PowerupShopManager::Buy(const PowerUpCardItem& item) {
  auto* entry = GetEntry(item.UniqueId());
  if (!entry) return;
  // GetPrice works from timesBought, so the cost is fixed before the count rises.
  const int cost = item.StoreInfo().SoftCurrency().Value();
  const TaskPtr<bool> request = App::GetMetagameHandlerClient().BuyPowerup(entry->id);

  User::LocalProfile& profile = App::UserProfile();
  ++entry->timesBought;
  // Copied after the increment, so the report includes this purchase: with one bought before, it
  // says 2. The callback runs later and must not depend on the entry.
  const HandlerResponses::PowerupShopItem bought = *entry;
  _powerupShop.DropOldAnswer();
  profile.SetSoftCurrency(profile.SoftCurrency() - cost);
  profile.Inventory().Add(item.Data()->CreateItem());

  request->OnFinished(this, [bought, cost](const Framework::Task<bool>& answer) {
    // A request without a result counts as a refusal. Coins, card and count are not put back here;
    // that is left to the resync.
    if (answer.ResultOr(false)) {
      Analytics::BoughtPowerup(bought.name, bought.rarity, cost, bought.tier, bought.timesBought);
      return;
    }
    Log::Warning("[Powerup Shop Manager] Purchase failed");
    App::ResyncServer();
  });
}
