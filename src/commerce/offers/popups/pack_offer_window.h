#pragma once

#include "commerce/offers/popups/special_offer_popup_window.h"
#include "ui/kit/reward_tile.h"

class BuyModeUiController;

// The popup of an offer that is known by its picture: a tank, a chest or a paint. Beside it stand
// what else the pack holds and the tank's figures.
class PackOfferWindow : public SpecialOfferPopupWindow {
 public:
  void Setup(StoreOffer offer) override;

 protected:
  void Defaults() override { _goods.resize(8); }

  // What a kind of offer adds to the popup.
  virtual void ShowDetails() {}
  // Hides the price while the pack is not for sale.
  void ShowSale(bool onSale);

  Ref<Text> _storyText;
  Ref<ui::DiscountRibbon> _ribbon;

 private:
  void ShowTank();

  Ref<Image> _picture;
  Ref<SceneObject> _tankFacts, _vipMark, _goodsTitle;
  Optional<Text> _gearText;  // The paints and other gear among the goods, and what they do.
  Ref<Text> _tierText, _powerText;
  std::vector<Ref<ui::RewardTile>> _goods;
  Ref<BuyModeUiController> _buyModeUiController;
  FIELDS_AND(SpecialOfferPopupWindow, _storyText, _ribbon, _picture, _tankFacts, _vipMark,
             _goodsTitle, _gearText, _tierText, _powerText, _goods, _buyModeUiController)
};
