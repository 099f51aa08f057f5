/*
 * Declares a popup with two possible titles; the choice made through SetUp stays in the window for
 * later openings until another call replaces it.
 */
#pragma once

#include "ui/window.h"

// Tells how points are earned, or that the player has too few.
class PointCurrencyTipPop final : public GameScreen::Window {
 public:
  enum class PointPopTpe { GetPoint, PointNotEnough };

  void SetUp(PointPopTpe type);
  void OpenFacebookPlatform();
  void OpenDiscordPlatform();

  void Show() override;

 private:
  void Wire(Wiring& w) override;

  // A window shown without a call to SetUp uses this one.
  PointPopTpe _type = PointPopTpe::GetPoint;

  Ref<Text> _titleText, _balance;
  Ref<Button> _facebookButton, _discordButton;
  LocalizationKey _getPoitnKey = "pointsTip.title", _pointNotEnoughKey = "pointsTip.notEnough";
  FIELDS_AND(GameScreen::Window, _titleText, _balance, _facebookButton, _discordButton,
             _getPoitnKey, _pointNotEnoughKey)
};
