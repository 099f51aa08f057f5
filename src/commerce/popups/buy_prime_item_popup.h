#pragma once

#include "ui/window.h"

class PackItem;

// The question before a pack that is reserved to subscribers. `App::Purchase` shows it.
class BuyPrimeItemPopup final : public GameScreen::Window {
 public:
  void Setup(const PackItem& pack, const std::string& totalPrice);
  void BuyItem();

  void Dismiss() override;

  // It is cleared when the popup closes.
  std::function<void()> OnBuyClick;

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _glow, _itemSprite, _currencyIcon;
  Ref<Text> _explanationText, _getText, _valueText, _priceText;
  Ref<SceneObject> _valueRow;
  Ref<Button> _buyButton;
  LocalizationKey _explanationTextKey = "primePack.text", _plainTextKey = "primePack.plainText",
                  _hardPacksKey = "primePack.gems", _softPacksKey = "primePack.coins";
  Color _hardColor, _softColor;
  FIELDS_AND(GameScreen::Window, _glow, _itemSprite, _currencyIcon, _explanationText, _getText,
             _valueText, _priceText, _valueRow, _buyButton, _explanationTextKey, _plainTextKey,
             _hardPacksKey, _softPacksKey, _hardColor, _softColor)
};
