#pragma once

#include "engine/math/color.h"
#include "ui/widget.h"

// The strip above a list of `PlayerRow`s.
class ColumnHeader final : public ui::Widget {
 public:
  // Tint and columns by the session's mode.
  void ShowMode();
  void ShowColumns(bool score, bool points);
  void SetTint(Color color);

 private:
  Ref<Image> _columsNames;
  Ref<Text> _scoreTopObj, _integralTopObj;
  Color _TeamColor = Color::Rgb(0x47BBFF), _PersonalColor = Color::Rgb(0x8D6424);
  FIELDS(_columsNames, _scoreTopObj, _integralTopObj, _TeamColor, _PersonalColor)
};
