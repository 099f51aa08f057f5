#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The clan's store, its gift packs and its cards.
class ClanStoreManager final : public Component {
 public:
  void GetClanStoreAllConfig();
  void RefreshPackBoxs();
  void InitClanCardAttribute();
};
