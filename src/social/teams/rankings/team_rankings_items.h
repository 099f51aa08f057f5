// The rows of the weekly ranking of team battles.
#pragma once

#include <functional>

#include "engine/canvas/scrolling/list_view.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "ui/widget.h"

class UserName;
namespace ui {
class RewardTile;
}

// A row without rewards, for the short lists of the best players in the lobby and in the team's
// room.
class TeamRankingsItemBase : public ui::Cell {
 public:
  using PlayerInfo = TeamRankingRow;
  using Click = std::function<void(UniqueId)>;

  virtual void Setup(const PlayerInfo& row, Click click);
  // The player's own row while he has no place.
  virtual void SetupSelf(Click click);
  // A place that nobody has taken.
  virtual void SetNull();

  // Fills the cells with the best rows, and hides them until these are known.
  template <class Items>
  static void ShowBest(const Items& cells, const std::vector<PlayerInfo>& rows, bool areKnown) {
    for (size_t place = 0; const auto& cell : cells) {
      cell->SetActive(areKnown);
      place < rows.size() ? cell->Setup(rows[place], {}) : cell->SetNull();
      ++place;
    }
  }

 protected:
  void Wire(Wiring& w) override;

  std::optional<PlayerInfo> _playerInfo;

 private:
  Click _onClick;

  Ref<SceneObject> _rankContent, _nullContent;
  Ref<UserName> _userName;
  Ref<Image> _flagImage;
  Ref<Text> _totalScoreText, _positionText;
  std::vector<Ref<SceneObject>> _topThreePositionObjs;
  Ref<Button> _button;
  FIELDS_AND(ListCell, _rankContent, _nullContent, _userName, _flagImage, _totalScoreText,
             _positionText, _topThreePositionObjs, _button)
};

// A row with the rewards of its place.
class TeamRankingsItem : public TeamRankingsItemBase {
 public:
  void Setup(const PlayerInfo& row, Click click) override;
  void SetupSelf(Click click) override;
  void SetNull() override;

 private:
  void SetRewards(int position);

  int _position = 0;  // 1 to 3 in the top cell, whose rewards do not depend on the row.
  Ref<Image> _rankImage;
  Ref<SceneObject> _selectedObj, _parent;
  Template<ui::RewardTile> _template;
  Ref<Text> _noRewardText;
  FIELDS_AND(TeamRankingsItemBase, _position, _rankImage, _selectedObj, _parent, _template,
             _noRewardText)
};

// One of the first three places.
class TeamRankingsTopPlace final : public TeamRankingsItem {};

// They stand side by side.
class TeamRankingsTopItem final : public ui::Cell {
 public:
  void Setup(const std::vector<TeamRankingRow>& rows, const TeamRankingsItem::Click& click);

 private:
  void Defaults() override { _items.resize(3); }

  std::vector<Ref<TeamRankingsTopPlace>> _items;
  FIELDS_AND(ListCell, _items)
};
