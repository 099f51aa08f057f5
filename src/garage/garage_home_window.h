#pragma once

#include "garage/home/garage_home.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"
#include "ui/window.h"

// What lies over the hall: who the player is and owns, and which tank stands there.
class GarageHomeWindow final : public GameScreen::Window {
 private:
  void OnCreated() override;
  void Follow(User::LocalProfile& profile);
  void ShowPlayer();
  void ShowCurrencies();
  void ShowTank();

  Ref<Image> _rankIcon;
  Ref<Text> _nickname, _standing, _energy, _softCurrency, _hardCurrency;
  Ref<SceneObject> _tankCard;
  Ref<Text> _tankTitle, _tankKind;
  LocalizationKey _standingKey = "home.standing", _tankKindKey = "home.tankKind";
  FIELDS_AND(GameScreen::Window, _rankIcon, _nickname, _standing, _energy, _softCurrency,
             _hardCurrency, _tankCard, _tankTitle, _tankKind, _standingKey, _tankKindKey)
};
