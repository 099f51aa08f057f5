/*
 * Declares the history row for one war. Callers go through Show, which sends the result on to
 * Setup or SetupCurrent; the row keeps no copy of the result, only the widgets it writes to.
 */
#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "engine/math/color.h"
#include "metagame/records/clans/clan_war.h"
#include "ui/widget.h"

class ClanWarBar;

// One war of a clan in its history.
class ClanWarCellView final : public ui::Cell {
 public:
  using ClanWarResult = HandlerResponses::Clans::ClanWarResult;

  // The running war is told apart from those that have ended.
  void Show(const ClanWarResult& result);
  // Sets every outcome mark on each call, on or off, so nothing of an earlier war stays in a
  // refilled row.
  void Setup(const ClanWarResult& result);
  void SetupCurrent(const ClanWarResult& result);

 private:
  void ShowDate(const ClanWarResult& result);

  Ref<Text> _opponentName, _clanName, _date, _clanScore, _opponentScore;
  Ref<SceneObject> _victory, _defeat, _inWar, _draw;
  Ref<Image> _clanBadge, _opponentBadge, _titleBackground;
  Ref<ClanWarBar> _bar;
  // Title colours for the outcomes; _currentColor is for a war still running and replaces the one
  // Setup chose.
  Color _wonColor = Color::Rgb(0x7DCB4B), _DefeatedColor = Color::Rgb(0xF0594B),
        _currentColor = Color::Rgb(0xFFC53D), _drawColor = Color::Rgb(0x93A3B3);
  FIELDS_AND(ListCell, _opponentName, _clanName, _date, _clanScore, _opponentScore, _victory,
             _defeat, _inWar, _draw, _clanBadge, _opponentBadge, _titleBackground, _bar, _wonColor,
             _DefeatedColor, _currentColor, _drawColor)
};
