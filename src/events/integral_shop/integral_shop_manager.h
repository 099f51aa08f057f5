#pragma once

#include "app/managers.h"

// The store that sells for points.
class IntegralShopManager final : public Component {
 public:
  void RefreshMetadata();
};

namespace App {

inline ::IntegralShopManager& IntegralShopManager() { return Get<::IntegralShopManager>(); }
void RefreshIntegralMetadata();

}  // namespace App
