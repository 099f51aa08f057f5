#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The championships and the bounty war.
class ChampionshipManager final : public Component {
 public:
  void RefreshChampionships();
};
