#pragma once

#include "app/managers.h"
#include "app/menus/feed.h"
#include "metagame/records/fwd.h"

// The store's free item: the server picks it, and replaces it on its own schedule.
class FreeItemManager final : public Component {
 public:
  using ItemPtr = std::shared_ptr<HandlerResponses::StoreFreeItem>;

  // False for a player whose rank is above the highest that gets free items.
  bool freeUnlocked() const;
  // Null while there is none, or the player gets none.
  ItemPtr FreeItem() const;
  bool HasUnclaimedFreeItem() const;

  void Refresh();
  // Books the item that the server has granted. An item that is claimed already is ignored.
  void Claim();

  Event<> Refreshed, Claimed;
};

namespace App {

inline ::FreeItemManager& FreeItemManager() { return Get<::FreeItemManager>(); }
void RefreshFreeItem();

}  // namespace App
