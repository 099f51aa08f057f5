#pragma once

#include "app/managers.h"

// The clan's store, its gift packs and its cards.
class ClanStoreManager final : public Component {
 public:
  void GetClanStoreAllConfig();
  void RefreshPackBoxs();
  void InitClanCardAttribute();
  Event<> PackBoxsRefreshed;
};

namespace App {

inline ::ClanStoreManager& ClanStoreManager() { return Get<::ClanStoreManager>(); }
void RefreshClanData();

}  // namespace App
