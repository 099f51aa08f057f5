#pragma once

#include <functional>
#include <vector>

#include "social/leagues/place_reward.h"
#include "social/ranks/player_leaderboard_info.h"
#include "ui/widget.h"

class ClanBadge;
class UserName;
namespace ui {
class HandTip;
class RewardTile;
}  // namespace ui

// One pedestal of a ranking: a player or a clan, and what the place pays.
class LeaderboardTopThreeItem final : public ui::Widget {
 public:
  Event<UniqueId> EventItemClicked;

  // Null leaves the pedestal empty.
  void SetUp(int place, const PlayerLeaderboardInfo* info, const PlaceReward& reward);
  void ItemClick();

 private:
  void Defaults() override { _rewards.resize(3); }
  void Wire(Wiring& w) override;

  UniqueId _uniqueId;

  Ref<Image> _leagueIcon, _flag, _rankIcon, _rim, _pedestal;
  Ref<ClanBadge> _clanBadge;
  Ref<SceneObject> _rankEffect, _crown, _result;
  Ref<UserName> _userName;
  Ref<Text> _score, _pastScores, _place;
  std::vector<Ref<ui::RewardTile>> _rewards;
  FIELDS(_leagueIcon, _flag, _rankIcon, _rim, _pedestal, _clanBadge, _rankEffect, _crown, _result,
         _userName, _score, _pastScores, _place, _rewards)
};

// The best three of any ranking. The reward of each place is optional.
class LeaderboardTopThreeItemController final : public ui::Widget {
 public:
  using RewardOf = std::function<PlaceReward(int place)>;

  // Takes the first three of the ranking. `open` gets the id of whom the player has tapped.
  void Setup(const std::vector<PlayerLeaderboardInfo>& ranking, std::function<void(UniqueId)> open,
             const RewardOf& rewardOf = {});

  // From 1 to 3.
  LeaderboardTopThreeItem& PlaceAt(int place) const {
    return *_leaderboardTopThreeItems[place - 1];
  }
  // The tutorial's pointers.
  SceneObject& LeagueHandTip() const { return *_leagueHandTip; }
  SceneObject& SegmentCompetitionHandTip() const { return *_segmentCompetitionHandTip; }

 private:
  void Defaults() override { _leaderboardTopThreeItems.resize(3); }
  void Wire(Wiring& w) override;

  std::function<void(UniqueId)> _open;

  std::vector<Ref<LeaderboardTopThreeItem>> _leaderboardTopThreeItems;
  Ref<SceneObject> _leagueHandTip, _segmentCompetitionHandTip;
  FIELDS(_leaderboardTopThreeItems, _leagueHandTip, _segmentCompetitionHandTip)
};
