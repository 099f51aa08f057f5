/*
 * Adds two lazy windows to the screen manager and makes the home window part of the GarageHome
 * screen.
 */
#pragma once

#include "ui/screen_manager.h"

class CaptchaWindow;
class GarageHomeWindow;

// The screens and windows of the menus.
class GarageScreens final : public GameScreen::ScreenManager {
 public:
  GarageScreens() { GarageHome.Define({&HomeWindow}); }

  GameScreen::Lazy<GarageHomeWindow> HomeWindow{this, "HomeWindow"};
  GameScreen::Lazy<::CaptchaWindow> CaptchaWindow{this, "CaptchaWindow"};
};
