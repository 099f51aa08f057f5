#pragma once

#include "commerce/store/cards/store_list_item.h"

// The card of a chest pack.
class ChestStoreListItem final : public StoreListItem {
 public:
  // Buys 1 to 10 of a chest pack and opens them. It needs no card, since a list reuses its cards.
  static void BuyChests(std::shared_ptr<PackItem> pack, int count);
};
