// Tells a player who has never paid that any purchase raises the limit of energy.
#pragma once

#include "ui/window.h"

// The hint beside the energy. It hides itself for a player who has paid.
class ExtraFuelSlotOffers final : public ui::Widget {
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnFrame() override;

  bool getIt = false;

  Ref<Text> _getIt, _owned;
  Ref<Button> _showValuePackWindowButton;
  FIELDS(_getIt, _owned, _showValuePackWindowButton)
};

class ValuePackWindow final : public GameScreen::Window {
 public:
  void GoToStore();

 private:
  void Wire(Wiring& w) override;
};
