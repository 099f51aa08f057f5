#pragma once

#include "ui/window.h"

// The player invites a friend, or takes a picture of his garage.
class ShareWindow final : public GameScreen::Window {
  void Wire(Wiring& w) override;

  Ref<Button> _inviteButton, _pictureButton;
  FIELDS_AND(GameScreen::Window, _inviteButton, _pictureButton)
};
