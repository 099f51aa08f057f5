/*
 * Gathers expired items in two lists, equipped and stored, until each is handed out. Add ignores
 * ids that are already in `_shown`. HandOut empties a list, merges its items by definition and
 * writes the ids to the settings, where the constructor finds them at the next start.
 */
#include "profile/inventory/expired_inventory.h"

#include "data/definition_host.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace User {
namespace {

// Each GUID has its own stored list, so DefinitionHost must have the right one before an
// ExpiredInventory is constructed.
std::string ShownKey() { return "ExpiredInventoryKey_" + DefinitionHost::Current().PublicGUID(); }

}  // namespace

ExpiredInventory::ExpiredInventory() {
  Json stored = Json::Parse(Service<Settings>().GetString(ShownKey())).value_or(Json());
  // Missing or unreadable text leaves `_shown` empty; single entries that are no valid id are
  // skipped below.
  if (!stored.IsArray()) return;
  for (const Json& text : stored.MakeArray()) {
    if (const auto id = UniqueId::TryParse(text.AsString())) _shown.push_back(*id);
  }
}

void ExpiredInventory::Clear() {
  _equipped.clear();
  _inventory.clear();
}

void ExpiredInventory::Add(IdMap<Item>& list, UniqueId instanceId, Def<IdentifiedDefinition> data,
                           int amount) {
  if (std::ranges::count(_shown, instanceId) > 0) return;
  Item& item = list[instanceId];
  if (!item.Data) item.Data = std::move(data);
  // The same item may be reported again before the player has been told.
  item.Amount = std::max(item.Amount, amount);
}

std::vector<ExpiredInventory::Item> ExpiredInventory::HandOut(IdMap<Item>& list) {
  if (list.empty()) return {};
  std::vector<Item> items;
  // The exchange empties the member list, so a second call returns nothing.
  for (const auto& [instanceId, item] : std::exchange(list, {})) {
    // Two pieces of one definition with amounts 1 and 2 come out as one item of 3, but both ids
    // are remembered.
    const auto same = std::ranges::find(items, item.Data, &Item::Data);
    if (same == items.end())
      items.push_back(item);
    else
      same->Amount += item.Amount;
    _shown.push_back(instanceId);
  }
  // Writes the full list, including ids from earlier sessions, because it replaces the stored
  // text.
  Service<Settings>().SetString(ShownKey(), WriteJson(_shown).ToString());
  Service<Settings>().Save();
  return items;
}

}  // namespace User
