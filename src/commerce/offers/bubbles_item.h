#pragma once

#include "data/fwd.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "ui/widget.h"

// One step on the progress bar of an offer, which is either full or empty.
class BubblesItem final : public ui::Widget {
 public:
  // `index` is the step's place on the bar. The icon shows the chest, if the layout names one.
  void Setup(int index);
  void SetLook(const Asset<Sprite>& empty, const Asset<Sprite>& full);
  void UpdateProgres(bool full);
  // Lights up the step that has been reached last.
  void SetHighlighted(bool highlighted);
  bool Full() const { return _fullGo->ActiveSelf(); }
  float ProgresValue() const { return _progresValue; }

 private:
  Optional<Image> _icon;
  Ref<SceneObject> _emptyGo, _fullGo, _highlight;
  Def<ChestData> _chestData;
  float _progresValue = 0;
  FIELDS(_icon, _emptyGo, _fullGo, _highlight, _chestData)
};
