#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The gifts and chests that a clan's members share.
class ClanGiftManager final : public Component {
 public:
  void ProcessChestPush(const Json& push);
  void ProcessGiftPush(const Json& push);
  void UpdateClanGiftsCache();
};
