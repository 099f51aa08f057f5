#pragma once

#include <span>

#include "ui/widget.h"

class BattlePlayerInfo;
struct ScorePlayerData;

// The leaders of a bounty war, always in sight during its battle.
class BountyWarWinningDisplay final : public ui::Widget {
 public:
  void UpdateScores(std::span<ScorePlayerData* const> scores);

 private:
  static constexpr size_t kLeaders = 3;

  void Defaults() override { _playerInfos.resize(kLeaders); }

  std::vector<Ref<BattlePlayerInfo>> _playerInfos;
  FIELDS(_playerInfos)
};
