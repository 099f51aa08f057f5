// The ranking of the player's group, with the line of those who get through. The player's own row
// stays in sight.
#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "events/championship/championship_data.h"
#include "garage/level_select/level_select_controller.h"
#include "ui/widget.h"

class ChampionshipPlayerView;
namespace ui {
class ListStatus;
}

class ChampionshipPlayerRankingCell : public ui::Cell {
 public:
  static constexpr float kHeight = 68;

  // A player without a card shows dashes. The position counts from 1.
  void Setup(UniqueId publicId, int playerPosition, bool isBountyWar);

  // Starts the animation that shows how far the local player has climbed in the bounty war.
  void SetAnimatorActive(bool active);
  void PlayBountyRankupAnimator();
  void OldRankShow();
  void NewRankShow();
  // Plays the climb from `oldPos` to `newPos`, to look at it.
  void Test();

  // Both open the player's matches.
  void ShowBattleDetails();
  void ShowBountyWarBattleDetails();

 protected:
  void Wire(Wiring& w) override;

 private:
  using Kind = ChampionshipManager::Kind;

  bool NoteClimb(int position);
  Routine Preview();

  UniqueId _publicId;
  bool _isBountyWar = false;
  int oldRankPosition = -1, newRankPosition = -1;

  Ref<ChampionshipPlayerView> _player;
  Ref<Text> _playerBattlesText, _playerScoreText;
  Ref<Image> _scoreIcon;
  Optional<Text> _killsText;
  Optional<SceneObject> _firstPlaceBg;
  int oldPos = 12, newPos = 8;
  bool start = true;
  FIELDS_AND(ListCell, _player, _playerBattlesText, _playerScoreText, _scoreIcon, _killsText,
             _firstPlaceBg, oldPos, newPos, start)
};

// The local player's own row, in the list and pinned below it.
class ChampionshipUserPlayerRankingCell final : public ChampionshipPlayerRankingCell {
 public:
  using ChampionshipPlayerRankingCell::Setup;
  void Setup(UniqueId publicId, int playerPosition, bool isQualified, bool isBountyWar) {
    Setup(publicId, playerPosition, isBountyWar);
  }

 private:
  void OnFrame() override { FollowPlace(); }
  void OnDisabled() override;
  void FollowPlace();

  Optional<RectTransform> _finalRectTransform, _posRectTransform;
  Optional<SceneObject> _finalEffect;
  FIELDS_AND(ChampionshipPlayerRankingCell, _finalRectTransform, _posRectTransform, _finalEffect)
};

class ChampionshipRankingScrollerController final : public ui::Widget, public IListSource {
 public:
  void RefreshData();
  // Scrolls to the player's place once, unless it is one of the first three.
  void ScrollToPlayerPosition();

  int GetNumberOfCells(ListView& list) override;
  float GetCellViewSize(ListView&, int) override { return ChampionshipPlayerRankingCell::kHeight; }
  ListCell* GetCellView(ListView& list, int dataIndex, int cellIndex) override;

 private:
  using Kind = ChampionshipManager::Kind;

  void Wire(Wiring& w) override;
  void OnStart() override;
  void OnEnabled() override { ScrollToPlayerPosition(); }
  Routine PinOwnRow();
  void HandleScrollerScrolledDelegate();
  bool IsBountyWar() const { return _modeType == LevelSelectController::Mode::BountyWar; }
  Kind ListKind() const { return IsBountyWar() ? Kind::BountyWar : Kind::Championship; }
  // The index of the row that separates the qualified players; -1 if the round is not the first
  // one.
  int LineIndex() const;

  ChampionshipManager::Ranking _ranking;
  int _numberOfQualified = 0, _playerPosition = 0;
  bool _scrolledToPlayerPosition = false;

  LevelSelectController::Mode _modeType = LevelSelectController::Mode::Championship;
  Ref<ListView> _scroller;
  Template<ChampionshipPlayerRankingCell> _notQualifiedCell, _qualifiedCell;
  Template<ChampionshipUserPlayerRankingCell> _ownCell;
  Ref<ChampionshipUserPlayerRankingCell> _playerCell;  // Pinned below the list.
  Template<ListCell> _qualificationZoneCell;
  Ref<ui::ListStatus> _status;
  FIELDS(_modeType, _scroller, _notQualifiedCell, _qualifiedCell, _ownCell, _playerCell,
         _qualificationZoneCell, _status)
};
