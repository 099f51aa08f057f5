#pragma once

#include "app/managers.h"
#include "app/menus/feed.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"

// The store's free item: the server picks it, and replaces it on its own schedule.
class FreeItemManager final : public Component {
 public:
  using ItemPtr = std::shared_ptr<HandlerResponses::StoreFreeItem>;

  // False for a player whose rank is above the highest that gets free items.
  bool freeUnlocked() const;
  // Null while there is none, or the player gets none.
  ItemPtr FreeItem() const;
  // False for ammunition that the player has no room for.
  bool CanStore(const HandlerResponses::StoreFreeItem& item) const;
  // Whether an item waits that the player can take now.
  bool HasUnclaimedFreeItem() const;
  // Whether the server has replaced the item, and the client has not received the new one yet.
  bool HasExpired() const { return _freeItem.HasExpired(); }

  void Refresh();
  // Books the item that the server has granted. An item that is claimed already is ignored.
  void Claim() { Claim(FreeItem()); }
  // Books the item that the player has tapped, even if a refresh has replaced `FreeItem` since
  // then.
  void Claim(const ItemPtr& item);
  // Call this if a claim got no valid answer. If the server has granted the item, the profile is
  // loaded again.
  void CheckFailedClaim();

  Event<> Refreshed, Claimed;

 private:
  static TaskPtr<ItemPtr> RequestItem();
  static DateTime EndOf(const ItemPtr& item);
  void OnCreated() override;

  Def<RankData> _maxOpenRankData;  // None means no limit.
  App::Feed<ItemPtr> _freeItem{{.request = RequestItem, .expires = EndOf, .firstPause = 60}};
};

namespace App {

inline ::FreeItemManager& FreeItemManager() { return Get<::FreeItemManager>(); }
void RefreshFreeItem();

}  // namespace App
