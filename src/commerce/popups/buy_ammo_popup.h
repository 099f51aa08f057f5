#pragma once

#include "commerce/popups/ammo_sale_popup.h"
#include "data/store/order.h"

class PackItem;

// Sells an ammunition pack, as many times as the player has room for.
class BuyAmmoPopup final : public AmmoSalePopup {
 public:
  void Setup(std::shared_ptr<PackItem> packItem);
  // Looks for the store's pack of this ammunition, and returns false if there is none.
  bool Setup(const Def<AmmoData>& ammo);
  void Buy() override;
  void OpenBuyVipWindow();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  int Batch() const override;
  int Room() const override;
  void ShowPrice() override;
  void ShowVipPrice(const ui::PriceLook& price);
  bool IsPromoted() const;
  void OnPurchaseEnded(const OrderPtr& order, int shells);

  std::shared_ptr<PackItem> _packItem;

  // The first one shows the VIP discount. The button shows other players what they would pay with
  // VIP.
  Ref<SceneObject> _vipDiscountInfoGo;
  Ref<Text> _vipDiscountText, _noVipDiscountTipText, _noVipDiscountButtonOriginal;
  Ref<Button> _noVipDiscountButton;
  Ref<Image> _noVipDiscountIcon;
  LocalizationKey _vipDiscountKey = "buyAmmo.vipDiscount", _noVipDiscountTipKey = "buyAmmo.withVip";
  FIELDS_AND(AmmoSalePopup, _vipDiscountInfoGo, _vipDiscountText, _noVipDiscountTipText,
             _noVipDiscountButtonOriginal, _noVipDiscountButton, _noVipDiscountIcon,
             _vipDiscountKey, _noVipDiscountTipKey)
};
