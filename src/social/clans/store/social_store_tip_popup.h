#pragma once

#include "engine/time/date_time.h"
#include "ui/window.h"

// Announces the clan's store, once for each player.
class SocialStoreTipPopup final : public GameScreen::Window {
 public:
  // Closed once the player has seen it.
  static constexpr std::string_view SocialCardWarTipSaveKey = "SocialCardWarTipPopup";

  static bool CanShow();
  void Show() override;
  void GotoSee();

 private:
  void Wire(Wiring& w) override;
  void ShowPeriod();

  Ref<Text> _periodText;
  Ref<Button> _gotoButton, _findClanButton;
  FIELDS_AND(GameScreen::Window, _periodText, _gotoButton, _findClanButton)
};
