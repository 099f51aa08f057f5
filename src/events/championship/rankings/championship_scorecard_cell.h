#pragma once

#include "ui/widget.h"

// One match of a round: its number, what it has scored, and whether a retry would replace it.
class ChampionshipScorecardCell final : public ui::Widget {
 public:
  // A match that was played. The one whose number is `selectIndex` is the next to be played again.
  void Setup(int battleNumber, int kills, bool badMatch, bool qualified, int selectIndex,
             bool doubleBattle);
  // The look of the match that a retry replaces.
  void ChangeMatch(bool badMatch, bool qualified);
  // A match that is still to be played.
  void Deactivate(int battleNumber, bool isNextBattle);

 private:
  void Wire(Wiring& w) override;

  Ref<Text> _battleNumber, _kills;
  Ref<Image> _badMatchBg1, _badMatchBg2, _qualifiedTopBg, _notPlayedCover, _topBarHalfCover;
  Ref<Image> _oddMatch;
  Optional<Image> _doubleBattleBg;
  Optional<SceneObject> _selectGo, _normalIcon, _doubleIcon;
  FIELDS(_battleNumber, _kills, _badMatchBg1, _badMatchBg2, _qualifiedTopBg, _notPlayedCover,
         _topBarHalfCover, _oddMatch, _doubleBattleBg, _selectGo, _normalIcon, _doubleIcon)
};
