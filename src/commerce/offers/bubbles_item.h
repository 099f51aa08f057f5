#pragma once

#include "data/fwd.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/math/color.h"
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

// One step on the way to a tank. When it is full, its icon and its base have other colours.
class BubblesTankItem final : public ui::Widget {
 public:
  void Setup(int index) { _progresValue = static_cast<float>(index); }
  // With `playAnimator`, the step that `progress` has just reached grows out of nothing. The fourth
  // step stays as it is until the player has received all four boxes.
  void UpdateProgres(bool full, bool playAnimator, float progress);
  // Shows and grows the last step, whatever has been received.
  void SetLastProgress(bool full);
  bool Full() const { return _fullGo->ActiveSelf(); }
  float ProgresValue() const { return _progresValue; }

 private:
  void Show(bool full, bool grows);

  Ref<Image> _icon, _baseIcon;
  Ref<SceneObject> _fullGo;
  Color _fullChestColor = Color::White(), _fullBaseColor = Color::White();
  float _progresValue = 0;
  FIELDS(_icon, _baseIcon, _fullGo, _fullChestColor, _fullBaseColor)
};
