#pragma once

#include "app/managers.h"

// The offer of unlimited energy.
class UnlimitedEnergyController final : public Component {
 public:
  bool IsActive() const;
  void ShowWindow();
};
