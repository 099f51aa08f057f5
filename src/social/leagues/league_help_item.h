#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/color.h"
#include "ui/widget.h"

// What a league pays for helping clan mates: one row of the table in the clan's help.
class LeagueHelpItem final : public ui::Widget {
 public:
  void Setup(Def<LeagueData> league);
  const Def<LeagueData>& League() const { return _league; }
  void SetSelected(bool selected);

 private:
  Def<LeagueData> _league;

  Ref<Image> _leagueIcon;
  Ref<Text> _leagueText, _leagueHelpRewardText, _leagueMaxHelpRewardText;
  Ref<SceneObject> _selectedObj;
  Color _normalColor = Color::Rgb(0xC4D0DC), _selectColor = Color::White();
  FIELDS(_leagueIcon, _leagueText, _leagueHelpRewardText, _leagueMaxHelpRewardText, _selectedObj,
         _normalColor, _selectColor)
};
