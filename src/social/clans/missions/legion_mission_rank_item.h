#pragma once

#include <optional>

#include "social/ranks/player_leaderboard_info.h"
#include "ui/widget.h"

class UserName;

// A member in the ranking of the clan's round of missions.
class LegionMissionRankItem final : public ui::Widget {
 public:
  static constexpr int kNoRank = 99;

  // Returns whether the score counts up, which only the player's own does.
  bool SetUp(int rank, const PlayerLeaderboardInfo& member, int score, bool hasReward,
             float delayJump, float jumpTime);
  int CurrentRank() const { return currentRank; }
  void ShowPlace(int place);
  // Moves the row's content away from its place in the list.
  void SetOffset(float offset);

 private:
  Routine CountUp(int from, int to, float delay, float time);

  int currentRank = kNoRank;
  std::optional<int> lastScore;
  RoutineHandle _counting;

  Ref<SceneObject> _child, _selfBg, _rewardObj;
  Ref<Image> _topBg, _country;
  Ref<Text> _rank, _score;
  Ref<UserName> _userName;
  FIELDS(_child, _selfBg, _rewardObj, _topBg, _country, _rank, _score, _userName)
};
