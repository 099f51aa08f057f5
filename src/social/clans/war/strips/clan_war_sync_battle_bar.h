#pragma once

#include "engine/canvas/graphics/image.h"
#include "ui/widget.h"

// One result in the row below.
class ClanWarSyncBattleCell final : public ui::Widget {
 public:
  enum class ResultType { WIN, LOSS, EMPTY };
  enum class CellType { LEFT_EDGE, MID, RIGHT_EDGE };

  void Setup(CellType cellType, ResultType resultType);

 private:
  Ref<Image> _border, _fill;
  Asset<Sprite> _midCell = "ui/surfaces/round", _edgeCell = "ui/surfaces/round",
                _midCellFill = "ui/surfaces/round", _edgeCellFill = "ui/surfaces/round";
  Color _redColor = Color::Rgb(0xF0594B), _blueColor = Color::Rgb(0x4DB2F5),
        _emptyColor = Color::Rgb(0x3A4A5A);
  FIELDS(_border, _fill, _midCell, _edgeCell, _midCellFill, _edgeCellFill, _redColor, _blueColor,
         _emptyColor)
};

// The results of the battles that two clans have fought at the same time, in a row.
class ClanWarSyncBattleBar final : public ui::Widget {
 public:
  static constexpr int _upperLimit = 20;

  void Setup(const std::vector<ClanWarSyncBattleCell::ResultType>& results);

 private:
  std::vector<Ref<ClanWarSyncBattleCell>> _cells;

  Ref<SceneObject> _content;
  Template<ClanWarSyncBattleCell> _baseCell;
  FIELDS(_content, _baseCell)
};
