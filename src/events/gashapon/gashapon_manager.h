#pragma once

#include "app/managers.h"

// The prize draw.
class GashaponManager final : public Component {
 public:
  void RefreshMetadata();
};

namespace App {

inline ::GashaponManager& GashaponManager() { return Get<::GashaponManager>(); }
void RefreshGashaponMetadata();

}  // namespace App
