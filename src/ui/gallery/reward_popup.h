#pragma once

#include "ui/kit/price_button.h"
#include "ui/kit/reward_tile.h"
#include "ui/window.h"

namespace Gallery {

// The model of a celebration: no frame, a banner, light, and rewards that pop in one by one.
class RewardPopup final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Defaults() override { _tiles.resize(5); }
  void Wire(Wiring& w) override;
  void Reveal();

  std::vector<Ref<ui::RewardTile>> _tiles;
  Ref<Text> _source;
  Ref<ui::PriceButton> _againButton;
  FIELDS_AND(GameScreen::Window, _tiles, _source, _againButton)
};

// The model of a dialog: a picture beside its facts, and the buttons in the footer.
class TankOffer final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _tankIcon;
  Ref<Text> _attack, _armor, _speed;
  Ref<ui::PriceButton> _buyButton;
  FIELDS_AND(GameScreen::Window, _tankIcon, _attack, _armor, _speed, _buyButton)
};

}  // namespace Gallery
