#pragma once

#include "engine/storage/asset.h"
#include "ui/widget.h"

// A dial with one segment for each point of energy. It shows what the player has, and highlights
// what an offer would add.
class GasRefill final : public ui::Widget {
 public:
  // With `full` the offer fills the whole dial.
  void SetRefill(int toFill, bool full = false);
  void UpdateEnergy();

 private:
  void OnCreated() override;

  Ref<Image> _base, _current, _fill;
  int _toFill = 0;
  bool _full = false;
  Asset<Sprite> _10Empty, _10Colored, _10Highlighted, _12Empty, _12Colored, _12Highlighted;
  FIELDS(_base, _current, _fill, _toFill, _full, _10Empty, _10Colored, _10Highlighted, _12Empty,
         _12Colored, _12Highlighted)
};
