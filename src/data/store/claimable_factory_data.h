#pragma once

#include "data/store/buyable.h"

// One piece of the contents of a pack or a reward.
class ClaimableFactoryData : public DefinitionAsset {
 public:
  // New objects at every call.
  virtual ClaimableList GetClaimables() const = 0;
};
