#pragma once

#include <memory>

#include "ui/window.h"

class ChestContents;
class ChestStoreListItem;
class PackItem;
namespace ui {
class DiscountRibbon;
class PriceButton;
}  // namespace ui

// Describes the chest that a store card sells, and lets the player choose how many to buy.
class ChestRewardsPopUp final : public GameScreen::Window {
 public:
  static constexpr int maxMultiple = 5;

  // The card calls this and then appends the popup.
  void Init(const ChestStoreListItem& listItem);
  void Init(std::shared_ptr<PackItem> pack);
  // -1 is one fewer, 1 is one more and 0 is the most. Any other number only redraws the prices.
  void ChangeCurrentMultiple(int number);
  void BuyItem();
  void OpenBuyVipWindow();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowPromotion();

  std::shared_ptr<PackItem> _item;
  int currentMultipleTemp = 1;

  Ref<Text> _title, _currentMultiple, _vipLevelText, _vipDiscountText;
  Ref<Image> _stage, _chestOpeningImage;
  Ref<ChestContents> _contents;
  Ref<SceneObject> _goldenLegendTips, _specialPrizesPanel, _medalPrizes, _vipDiscountInfoGo;
  Ref<ui::DiscountRibbon> _discountTag;
  Ref<Button> _reduceButton, _addButton, _maxButton;
  Ref<ui::PriceButton> _buyButton, _noVipDiscountButtonGo;
  LocalizationKey _noVipDiscountTipKey = "chests.vipOff", _discountKey = "chests.discount";
  FIELDS_AND(GameScreen::Window, _title, _currentMultiple, _vipLevelText, _vipDiscountText, _stage,
             _chestOpeningImage, _contents, _goldenLegendTips, _specialPrizesPanel, _medalPrizes,
             _vipDiscountInfoGo, _discountTag, _reduceButton, _addButton, _maxButton, _buyButton,
             _noVipDiscountButtonGo, _noVipDiscountTipKey, _discountKey)
};
