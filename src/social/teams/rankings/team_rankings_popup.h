#pragma once

#include "social/teams/rankings/team_rankings_items.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

// The weekly ranking of team battles: the first three places in one cell, then the others. The
// player's own row is pinned below while the list does not show it.
class TeamRankingsPopup final : public GameScreen::Window {
 public:
  // False when it was opened outside a period of team battles. It then stays open without a clock.
  bool HasEntered = true;

  void Show() override;

 private:
  // Empty for the first cell, which shows three places at once.
  using Row = std::optional<TeamRankingRow>;

  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void FillUpList();
  void ShowClock();
  void ScrollerScrolled();

  ui::BoundList<Row> _rows;

  Ref<ListView> _scroller;
  Template<TeamRankingsItem> _cell;
  Template<TeamRankingsTopItem> _topCell;
  Ref<SceneObject> _nullContent, _loadingImage, _TimeContent;
  Ref<TeamRankingsItem> _playerItem;
  Ref<Text> _countDownTime;
  FIELDS_AND(GameScreen::Window, _scroller, _cell, _topCell, _nullContent, _loadingImage,
             _TimeContent, _playerItem, _countDownTime)
};
