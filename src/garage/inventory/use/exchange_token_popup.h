#pragma once

#include "garage/inventory/items/held_card.h"
#include "ui/window.h"

class TankTokenData;

// Turns tank tokens into tank shards.
class ExchangeTokenPopup final : public GameScreen::Window {
 public:
  void Setup(const Def<TankTokenData>& token);
  void Plus() { SetCount(_currentExchangeCount + 1); }
  void Reduce() { SetCount(_currentExchangeCount - 1); }
  // The most that one exchange allows, whether or not the player has enough.
  void SetMax() { SetCount(Most()); }
  void Exchange();
  // How many exchanges the player's tokens pay for.
  int CurrentMax() const;

 private:
  void Wire(Wiring& w) override;
  int Most() const;
  void SetCount(int count);
  void ShowGain(int shards);

  Def<TankTokenData> _data;
  int _currentExchangeCount = 1;

  Ref<HeldCard> _item;
  Ref<Text> _amountText, _titleText, _descriptionText, _costText, _gainText;
  Ref<Button> _exchangeButton;
  LocalizationKey _errorTipsKey = "inventory.tooFewTokens";
  FIELDS_AND(GameScreen::Window, _item, _amountText, _titleText, _descriptionText, _costText,
             _gainText, _exchangeButton, _errorTipsKey)
};
