#pragma once

#include <span>

#include "engine/world/component.h"
#include "ui/fwd.h"

struct ScorePlayerData;

// The leaders of a bounty war, always in sight during its battle.
class BountyWarWinningDisplay final : public Component {
 public:
  void UpdateScores(std::span<ScorePlayerData* const> scores);
};
