/*
 * Adds a box for the winning side and a background colour that marks the local player to the
 * inherited row.
 */
#pragma once

#include "match/scores/battle_player_info.h"

// A row of a team's results.
class SettlementPlayerItem final : public PlayerRow {
 public:
  void Setup(const BattlePlayerInfo::ThisPlayerInfo& thisPlayerInfo, bool isWin);

 private:
  Ref<Image> _boxObj;
  Color _localColor = Color::Rgb(0x3A7A54, 0.9f), _mainColor = Color::Rgb(0x26323E, 0.85f);
  FIELDS_AND(PlayerRow, _boxObj, _localColor, _mainColor)
};
