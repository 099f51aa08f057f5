/*
 * Declares the window that sells one pack item, with its price button, countdown and duration
 * text.
 */
#pragma once

#include <memory>

#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/window.h"

class PackItem;

// Sells some days of unlimited energy for real money.
class UnlimitedEnergyWindow final : public GameScreen::Window {
 public:
  void Init(std::shared_ptr<PackItem> currentItem);
  void Show() override;
  void Buy();
  void DeclineOffer();

 private:
  void Wire(Wiring& w) override;
  void CloseIfOver();

  // Null until `Init`; `Buy` and `CloseIfOver` rely on it being set.
  std::shared_ptr<PackItem> _currentItem;

  Ref<ui::PriceButton> _price;
  Ref<ui::TimerChip> _expirationTime;
  Ref<Text> _duration;
  FIELDS_AND(GameScreen::Window, _price, _expirationTime, _duration)
};
