#pragma once

#include "app/managers.h"

// The gifts and chests that a clan's members share.
class ClanGiftManager final : public Component {
 public:
  void ProcessChestPush(const Json& push);
  void ProcessGiftPush(const Json& push);
  void UpdateClanGiftsCache();
  bool HasUnclaimedGiftOrChest() const;
  Event<> CacheUpdated;
};

namespace App {

inline ::ClanGiftManager& ClanGiftManager() { return Get<::ClanGiftManager>(); }

}  // namespace App
