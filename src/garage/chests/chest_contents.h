// How a chest is described before it is opened.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/widget.h"

// The chest of the pack's first chest factory; empty if it has none.
Def<ChestData> ChestOfPack(const Def<PackItemData>& pack);
// The colour of the light and the tiles behind a chest.
Color ColorOfChest(const Def<ChestData>& chest);

// The rows that list what a chest may hold. A row with nothing in it is hidden.
class ChestContents final : public ui::Widget {
 public:
  // Without a chest, all rows are hidden.
  void Show(const Def<ChestData>& chest);

 private:
  Ref<Text> _softCurrencyRange, _hardCurrencyRange, _cards, _rares, _epics, _goldens;
  FIELDS(_softCurrencyRange, _hardCurrencyRange, _cards, _rares, _epics, _goldens)
};

// Writes the value of a row that is made of the piece "chestRow", and shows or hides the row.
void ShowChestRow(Text& value, std::string text, bool shown);
