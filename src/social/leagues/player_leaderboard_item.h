#pragma once

#include <functional>
#include <optional>

#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/clans/clan_rankings.h"
#include "social/ranks/player_leaderboard_info.h"
#include "ui/widget.h"

class UserName;

// A player's row in any ranking, and in a clan's lists of members and contributions. The layout of
// a window leaves out the parts that its list has no use for.
class PlayerLeaderboardItem final : public ui::Cell {
 public:
  using PlayerLeaderboardInfo = ::PlayerLeaderboardInfo;
  static constexpr float kHeight = 68;

  // With the player's public id.
  Event<UniqueId> EventItemClicked;
  // Called when the reward button is tapped. If it is empty, the button does nothing.
  std::function<void(const PlayerLeaderboardInfo&)> EventRewardClicked;

  // `storeScore` is what a clan's member has given to its store; none hides it.
  void SetUp(const PlayerLeaderboardInfo& info, std::optional<int> storeScore = {});
  void SetUp(const HandlerResponses::Clans::MemberContribution& member);
  // The medal or the league beside the score; none hides it.
  void SetRankLeagueInfo(const Asset<Sprite>& icon, bool hasReward);

  void ItemClicked();
  void RewardClicked();

 private:
  void Wire(Wiring& w) override;
  void ShowPlace(std::optional<int> place, std::string text);
  void ShowName(const std::string& name, const HandlerResponses::VipInfo& vipInfo,
                const Def<RankData>& rank);
  void ShowFlag(const Def<FlagData>& flag);
  void ShowMembership(int level);
  void ShowLeague();

  PlayerLeaderboardInfo _info;

  Ref<Image> _positionImage, _itemBg;
  Ref<Text> _position;
  Ref<UserName> _name;
  Ref<SceneObject> _allChildren, _playerImage;
  Optional<Text> _score, _levelInClan, _storeContributionText, _leagueScore, _tournamentMessage;
  Optional<Image> _flag, _rank, _leagueIcon, _leagueNumberIcon, _rankLeagueIcon;
  Optional<Button> _rankLeagueRewardIcon;
  Optional<SceneObject> _canEdit, _rankEffect;
  bool _useMemberPosition = false;  // Shows the places 1 to 3 as numbers, without medals.
  FIELDS_AND(ListCell, _positionImage, _itemBg, _position, _name, _allChildren, _playerImage,
             _score, _levelInClan, _storeContributionText, _leagueScore, _flag, _rank, _leagueIcon,
             _leagueNumberIcon, _rankLeagueIcon, _rankLeagueRewardIcon, _canEdit,
             _tournamentMessage, _rankEffect, _useMemberPosition)
};
