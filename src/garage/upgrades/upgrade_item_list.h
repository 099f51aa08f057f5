#pragma once

#include <memory>

#include "data/store/order.h"
#include "ui/widget.h"

class BuyablePartUpgrade;
class DiscountTag;
enum class TankPartName;

// The row of one part: its level, and whether there is something to do.
class UpgradeItemList final : public ui::Widget {
 public:
  Event<UpgradeItemList&> EventItemSelected;

  TankPartName Type() const { return _upgradeType; }
  void SetType(TankPartName part);
  // The next level of the equipped tank's part; null at its highest.
  const std::shared_ptr<BuyablePartUpgrade>& BuyableUpgrade() const { return _buyableUpgrade; }

  // Shows the equipped tank's part, or that of a tank which the player does not own.
  void RefreshItem();
  void RefreshItemLocked(const Def<TankData>& tank);
  void Selected(bool selected);
  // Whether an order for this part of the equipped tank is open; its mark then shows.
  bool CheckDeliveredWarning();
  // The row's button.
  void OnSelected();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowLevel(int level, int highest);
  void RefreshWeapon(const TankItem& tank);

  TankPartName _upgradeType{};
  std::shared_ptr<BuyablePartUpgrade> _buyableUpgrade;

  Ref<Button> _button;
  Ref<Image> _bgImage, _bgSelect, _picture, _levelBar;
  Ref<Text> _upgradeName, _levelText;
  Ref<SceneObject> _deliveredWarning, _buyableWarning, _upgradingWarning, alertContent;
  Ref<SceneObject> _lockMask, unlockForAccessoryWeapon;
  Ref<DiscountTag> _discountTag;
  FIELDS(_button, _bgImage, _bgSelect, _picture, _levelBar, _upgradeName, _levelText,
         _deliveredWarning, _buyableWarning, _upgradingWarning, alertContent, _lockMask,
         unlockForAccessoryWeapon, _discountTag)
};
