#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/window.h"

class AmmoCardItem;

// What the two popups that sell ammunition share: the card, its texts, and the choice of how many
// batches to buy. The choice starts at 1 each time that the popup opens.
class AmmoSalePopup : public GameScreen::Window {
 public:
  // Changes the number of batches: -1 and 1 change it by one, and 0 selects the highest number. Any
  // other value only corrects a number that is out of range.
  void ChangeCurrentMultiple(int step);
  void ReSetMultiple();
  int CurrentMultiple() const { return currentMultipleTemp; }
  // At least 1, even if the player has no room for more ammunition.
  int MaxMultiple() const;
  virtual void Buy() = 0;

 protected:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;

  // The shells of one batch.
  virtual int Batch() const = 0;
  // The most shells that the player may buy now.
  virtual int Room() const;
  virtual void ShowPrice() = 0;
  // Fills the whole view anew.
  void SetupVisual();
  // For the price's button: how many shells it buys.
  std::string Caption() const;
  bool HasSpace() const;
  // Tells the player and returns false if the chosen shells do not fit.
  bool CheckSpace() const;

  Def<AmmoData> _ammo;
  Ref<ui::PriceButton> _buyButton;
  Ref<ui::DiscountRibbon> _discountTag;

 private:
  int ShellsHeld() const;

  int currentMultipleTemp = 1;

  Ref<Text> _title, _description, _maxText, _currentMultipleText;
  Ref<AmmoCardItem> _ammoCard;
  Ref<SceneObject> _subWeaponMark;
  Ref<Button> _reduceButton, _addButton, _maxButton;
  LocalizationKey _maxKey = "buyAmmo.limit", _lockedKey = "buyAmmo.locked",
                  _noSpaceLeftKey = "buyAmmo.noSpace", _captionKey = "buyAmmo.buy";
  FIELDS_AND(GameScreen::Window, _buyButton, _discountTag, _title, _description, _maxText,
             _currentMultipleText, _ammoCard, _subWeaponMark, _reduceButton, _addButton, _maxButton,
             _maxKey, _lockedKey, _noSpaceLeftKey, _captionKey)
};
