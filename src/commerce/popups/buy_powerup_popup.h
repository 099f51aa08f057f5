#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/window.h"

class PowerUpCardRewardItem;
class PowerupRarityLabel;

// Sells one card of the power-up shop.
class BuyPowerupPopup final : public GameScreen::Window {
 public:
  // The callback runs after each purchase.
  void Setup(std::shared_ptr<PowerUpCardItem> item, std::function<void()> callback);
  void Setup(std::shared_ptr<PowerUpCardItem> item);
  void Buy();
  // Closes the popup once the last card has been bought.
  void OnAnimationEnd();

  void Show() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  bool IsSoldOut() const;

  std::shared_ptr<PowerUpCardItem> _item;
  std::function<void()> _callback;

  Ref<Text> _title, _purchases, _description;
  Ref<PowerupRarityLabel> _rarityLabel;
  // The second card flies off at each purchase.
  Ref<PowerUpCardRewardItem> _cardItem, _cardItemAux;
  Ref<ui::PriceButton> _getItButton;
  Ref<Button> _gotItButton;
  Ref<ui::DiscountRibbon> _discountTag;
  FIELDS_AND(GameScreen::Window, _title, _purchases, _description, _rarityLabel, _cardItem,
             _cardItemAux, _getItButton, _gotItButton, _discountTag)
};
