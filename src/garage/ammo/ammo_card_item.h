#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// The card of one kind of ammunition, with the number of shells. The plain layout has no buttons;
// that of a derived card may add them.
class AmmoCardItem : public ui::Widget {
 public:
  using AmmoEvent = Event<const Def<AmmoData>&>;

  AmmoEvent OnSelected;
  Event<AmmoCardItem&> EventCardUse;

  const Def<AmmoData>& Data() const { return _data; }
  virtual void SetUp(const Def<AmmoData>& data, int amount);
  // Covers the card while the player's level is too low for this ammunition.
  void SetupLocked(const Def<AmmoData>& data);
  void RefreshButtonStatus(int amount);

  // The pack of shells that is sold during a battle: its price and its size.
  void SetUp(int hardCurrencyAmount, int packageBulletAmount);
  int HardCurrencyAmmount() const { return _hardCurrencyPackageCostNumber; }
  int PackageBulletAmmount() const { return _packageBulletAmountNumber; }
  // Shows the amount in a battle. Its colour tells when it is low, or when no further pack fits.
  void Refresh(int amount);

  // Raises `OnSelected`, or else opens the popup that equips the ammunition.
  void OnClick(bool onlySelection);
  void CardSelected();
  void ShowVipStore();
  // Leads to the place where this ammunition is sold.
  void ShowAmmoStore();

 protected:
  void Wire(Wiring& w) override;

  Ref<Image> _boxBg, _thumb;
  Ref<Text> _title, _amount, _lockTipsText;
  Ref<SceneObject> _vipTag, _deactivatedBg, _lockedPanel;
  Optional<Text> _waysToObtainText, _buyButtonText, _hardCurrencyPackageCost, _packageBulletAmount;
  Optional<Button> _buyButton, _equipButton, _equippedButton, _openVIPButton, _buyInGamePack;
  LocalizationKey lockedLevelKey = "ammoCard.locked", _buyKey = "ammoCard.buy",
                  _getItKey = "ammoCard.getIt";
  int _minValue = 5;  // In a battle, fewer shells than this are shown as low.

  Def<AmmoData> _data;
  bool _unlocked = true;

 private:
  bool IsVipAmmo() const;

  int _hardCurrencyPackageCostNumber = 0, _packageBulletAmountNumber = 0;
  bool _alarms = false;  // The amount pulses, because there are no shells left.
  FIELDS(_boxBg, _thumb, _title, _amount, _lockTipsText, _vipTag, _deactivatedBg, _lockedPanel,
         _waysToObtainText, _buyButtonText, _hardCurrencyPackageCost, _packageBulletAmount,
         _buyButton, _equipButton, _equippedButton, _openVIPButton, _buyInGamePack, lockedLevelKey,
         _buyKey, _getItKey, _minValue)
};
