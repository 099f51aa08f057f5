#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/window.h"

class PackItem;

// Sells an ammunition pack, as many times as the player has room for.
class BuyAmmoPopup final : public GameScreen::Window {
 public:
  void Setup(std::shared_ptr<PackItem> packItem);
  // Looks for the store's pack of this ammunition, and returns false if there is none.
  bool Setup(const Def<AmmoData>& ammo);
};
