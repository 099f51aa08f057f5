/*
 * Draws battle results as a row of coloured cells. The bar decides how many cells are needed and
 * which of them lie at the ends, and each cell picks its sprites and colour from that. Cells are
 * created on demand and kept for later calls.
 */
#include "social/clans/war/strips/clan_war_sync_battle_bar.h"

#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(ClanWarSyncBattleCell);
REGISTER_COMPONENT(ClanWarSyncBattleBar);

void ClanWarSyncBattleCell::Setup(CellType cellType, ResultType resultType) {
  const bool isMiddle = cellType == CellType::MID;
  _border->SetSprite(isMiddle ? _midCell : _edgeCell);
  _fill->SetSprite(isMiddle ? _midCellFill : _edgeCellFill);
  // Both ends share one fill sprite, which is mirrored for the left end. The border is not
  // mirrored.
  _fill->Object().SetLocalScale({cellType == CellType::LEFT_EDGE ? -1.0f : 1.0f, 1, 1});
  _fill->SetColor(resultType == ResultType::WIN    ? _blueColor
                  : resultType == ResultType::LOSS ? _redColor
                                                   : _emptyColor);
}

void ClanWarSyncBattleBar::Setup(const std::vector<ClanWarSyncBattleCell::ResultType>& results) {
  using enum ClanWarSyncBattleCell::CellType;
  // Of 25 results, the first 20 are shown.
  const int count = std::min(static_cast<int>(results.size()), _upperLimit);
  while (std::ssize(_cells) < count) _cells.emplace_back(&Instantiate(_baseCell, _content.Get()));
  // Surplus cells from a longer row are hidden, not destroyed. The left end is tested first, so a
  // single result becomes a left edge; three become left, middle and right.
  for (int i = 0; i < std::ssize(_cells); ++i) {
    _cells[i]->SetActive(i < count);
    if (i < count)
      _cells[i]->Setup(i == 0 ? LEFT_EDGE : i == count - 1 ? RIGHT_EDGE : MID, results[i]);
  }
}
