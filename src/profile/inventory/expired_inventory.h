#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/identified_definition.h"
#include "metagame/records/record.h"

namespace User {

// What has expired, and the player has not been told of. A piece is handed out once: the device
// remembers its id.
class ExpiredInventory {
 public:
  struct Item {
    Def<IdentifiedDefinition> Data;
    int Amount = 0;
  };

  ExpiredInventory();

  bool HasEquippedExpired() const { return !_equipped.empty(); }
  bool HasInventoryExpired() const { return !_inventory.empty(); }

  void AddEquippedItem(UniqueId instanceId, Def<IdentifiedDefinition> data) {
    Add(_equipped, instanceId, std::move(data), 1);
  }
  void AddInventoryItem(UniqueId instanceId, Def<IdentifiedDefinition> data, int amount = 1) {
    Add(_inventory, instanceId, std::move(data), amount);
  }

  // One item for each definition.
  std::vector<Item> GetEquippedItemExpired() { return HandOut(_equipped); }
  std::vector<Item> GetInventoryItemExpired() { return HandOut(_inventory); }

  // Forgets the collected items. The ids of items that were handed out are kept, so that these are
  // not reported again.
  void Clear();

 private:
  void Add(IdMap<Item>& list, UniqueId instanceId, Def<IdentifiedDefinition> data, int amount);
  std::vector<Item> HandOut(IdMap<Item>& list);

  IdMap<Item> _equipped, _inventory;
  std::vector<UniqueId> _shown;
};

}  // namespace User
