#pragma once

#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/kit/rarity.h"

namespace ui {

struct ItemLook {
  std::string title;
  Asset<Sprite> picture;
  Rarity rarity = Rarity::Common;
  std::string note;  // Below the picture: an amount, a level, "2 left".
  // Without a price, the card has no button.
  std::optional<PriceLook> price;
  int discountPercent = 0;
  std::string lockReason;  // Empty for an item that is not locked.
};

// Something to buy, own or choose, on a card of its rarity's colour.
class ItemCard final : public Widget {
 public:
  // Also hides the timer and the dot; set those afterwards.
  void Show(const ItemLook& item);
  void SetSelected(bool selected);
  // Makes the rest of the card a button too: `w.Click(_card->AsButton(), …)`.
  Ref<Button> AsButton();

  const Ref<PriceButton>& BuyButton() const { return _price; }
  DiscountRibbon& Ribbon() const { return *_ribbon; }
  TimerChip& Timer() const { return *_timer; }
  RedDot& Dot() const { return *_dot; }

 private:
  Ref<Image> _face, _rays, _picture, _selection;
  Ref<Text> _name, _note;
  Ref<PriceButton> _price;
  Ref<DiscountRibbon> _ribbon;
  Ref<TimerChip> _timer;
  Ref<RedDot> _dot;
  Ref<LockCover> _lock;
  FIELDS(_face, _rays, _picture, _selection, _name, _note, _price, _ribbon, _timer, _dot, _lock)
};

}  // namespace ui
