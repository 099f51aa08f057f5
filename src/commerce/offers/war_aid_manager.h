#pragma once

#include "app/managers.h"

// The war-aid offers.
class WarAidManager final : public Component {
 public:
  void Refresh(bool getInfo);
};

namespace App {

inline ::WarAidManager& WarAidManager() { return Get<::WarAidManager>(); }
void RefreshUserWarAidOffers();

}  // namespace App
