#pragma once

#include "garage/right_panel/right_bar_button.h"

// Opens the popup of the tower of fortune, and tells whether a climb is free.
class TowerOfFortuneRightBarButton final : public RightBarButton {
 public:
  // The price of a climb; 0 takes the look of a free one.
  void Setup(int price);
  void OnClick();
  // Lights the picture up, for the tutorial.
  void ShowLightEffect(bool shown);

  bool CanShow() const override;
  bool HasReward() override { return CanShow() && _freeEntryText->ActiveSelf(); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowPrice();

  Ref<SceneObject> _freeEntryText, _price, _lightEffect;
  Ref<Text> _priceText;
  FIELDS_AND(RightBarButton, _freeEntryText, _price, _lightEffect, _priceText)
};
