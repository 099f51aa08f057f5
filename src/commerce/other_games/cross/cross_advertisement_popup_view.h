#pragma once

#include <functional>

#include "commerce/other_games/cross/campaign.h"
#include "ui/window.h"

// The promoted game's picture, with a button that leads to the game.
class CrossAdvertisementPopupView final : public GameScreen::Window {
 public:
  // `followed` runs before the popup closes, and `closed` after.
  void SetupAndShow(const ZRV::Modules::TexturePack& pack, std::function<void()> followed,
                    std::function<void()> closed);
  void OnAdvertisementClicked();
  void OnCloseClicked();
  void DismissView();

 private:
  void Wire(Wiring& w) override;

  std::function<void()> _advertisementClicked, _closeClicked;

  Ref<RawImage> _mainImage, _actionButtonImage;
  Ref<Button> _actionButton, _closeButton;
  FIELDS_AND(GameScreen::Window, _mainImage, _actionButtonImage, _actionButton, _closeButton)
};
