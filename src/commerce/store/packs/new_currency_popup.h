#pragma once

#include "data/packs/pack_item_data.h"
#include "data/store/order.h"
#include "ui/kit/price_button.h"
#include "ui/screens/back_key.h"
#include "ui/window.h"

// Offers one currency pack, which each player can buy in this way only once.
class NewCurrencyPopup final : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  void Setup(std::shared_ptr<PackItem> item);
  // Opens the popup for this pack. If it already offers another pack, this one follows when that
  // has been closed.
  void Offer(std::shared_ptr<PackItem> item);
  void BuyItem();
  // Asks the player whether he really wants to give up the offer.
  void Back() override;
  void OnBackKey() override { Back(); }

 private:
  void Wire(Wiring& w) override;
  bool CanBuy() const;
  void Close();
  void ShowNext();

  std::shared_ptr<PackItem> _item, _next;
  Ref<Text> _itemNameText, _itemAmountText, _vipPointText;
  Ref<Image> _itemIcon, _amountIcon;
  Ref<SceneObject> _vipGroup;
  Ref<ui::PriceButton> _buyButotn;
  FIELDS_AND(GameScreen::Window, _itemNameText, _itemAmountText, _vipPointText, _itemIcon,
             _amountIcon, _vipGroup, _buyButotn)
};
