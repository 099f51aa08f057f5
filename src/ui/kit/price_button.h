#pragma once

#include "core/types/currency.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "ui/widget.h"

namespace ui {

// What a price button shows. Without an amount and without `money` it reads "Free".
struct PriceLook {
  Currency currency = Currency::Soft;
  int64_t amount = 0;
  // The price before a discount, shown struck out if it is higher.
  int64_t oldAmount = 0;
  // A price in real money, as the platform's store writes it. It replaces the amounts.
  std::string money, oldMoney;
  // Replaces the currency's icon, for a price in tokens or tickets.
  Asset<Sprite> icon;
  // A second price that is paid together with the first.
  Currency secondCurrency = Currency::Unknown;
  int64_t secondAmount = 0;
  // A word above the price, such as "Upgrade".
  std::string caption;
  bool vip = false;
  // Another button is the next step, so this one is steel.
  bool secondary = false;
  // A price that the player cannot pay is red on steel. The button still takes taps, so that its
  // owner can offer the missing amount. The balances of coins and gems are watched by the button
  // itself; for anything else that may be missing, this tells it.
  bool affordable = true;
  // The missing thing is a condition, which the caption names, and not the amount.
  bool failsCaption = false;
  // The price is only told, and is not what a tap on this button costs.
  bool quoted = false;
};

// The button for anything that costs something: green for the game's currencies, gold for real
// money, purple with a crown for a VIP's price.
class PriceButton final : public Wired<Button> {
 public:
  void Show(const PriceLook& price);

 private:
  void OnFrame() override;
  // Whether the balances cover the first and the second amount.
  std::pair<bool, bool> Covered() const;
  void ShowFace();

  PriceLook _look;
  std::pair<bool, bool> _covered;

  Ref<Text> _caption, _oldAmount, _amount, _secondAmount;
  Ref<Image> _icon, _secondIcon, _crown;
  FIELDS_AND(Wired<Button>, _caption, _oldAmount, _amount, _secondAmount, _icon, _secondIcon,
             _crown)
};

// A balance behind its currency's icon. A new amount makes the icon jump.
class CurrencyPill final : public Widget {
 public:
  void Show(Currency currency, int64_t amount);
  void Show(Asset<Sprite> icon, std::string amount);
  // Shows the plus, and makes the whole pill a button: `w.Click(_gems->WithPlus(), …)`.
  Ref<Button> WithPlus();

 private:
  Ref<Image> _icon, _plus;
  Ref<Text> _amount;
  FIELDS(_icon, _plus, _amount)
};

}  // namespace ui
