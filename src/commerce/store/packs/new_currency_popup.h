#pragma once

#include "data/packs/pack_item_data.h"
#include "ui/window.h"

// Offers one currency pack, which each player can buy in this way only once.
class NewCurrencyPopup final : public GameScreen::Window {
 public:
  void Setup(std::shared_ptr<PackItem> item);
};
