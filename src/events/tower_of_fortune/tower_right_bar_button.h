#pragma once

#include "garage/right_panel/right_bar_button.h"

// Opens the popup of the tower of fortune, and tells whether a climb is free.
class TowerOfFortuneRightBarButton final : public RightBarButton {
 public:
  // The price of a climb; 0 takes the look of a free one. Going on with an open run is free, too.
  void Setup(int price);
  void OnClick();
  // Lights the picture up, for the tutorial.
  void ShowLightEffect(bool shown);

  bool CanShow() const override;
  bool HasReward() override { return CanShow() && _dot->ActiveSelf(); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowPrice();

  Ref<SceneObject> _price, _lightEffect, _dot;
  Ref<Text> _freeEntryText, _priceText;
  LocalizationKey _freeKey = "tower.free", _goOnKey = "tower.bomb.goOn";
  FIELDS_AND(RightBarButton, _freeEntryText, _price, _lightEffect, _dot, _priceText, _freeKey,
             _goOnKey)
};
