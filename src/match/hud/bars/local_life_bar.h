/*
 * Declares a HUD panel that takes the local player's name, two energy shares with their maximum,
 * and the signals for a miss and a self-explosion countdown, and holds the images, texts and
 * animator for showing them.
 */
#pragma once

#include "engine/math/color.h"
#include "match/hud/hud_panel.h"
#include "platform/localization/localization_key.h"

// The name alone is enough here, as the panel holds only a `Ref` to it.
class SelfDestructCountDown;

// The energy of the player's own tank, at the edge of the screen.
class LocalLifeBar final : public HudPanel {
 public:
  void SetName(std::string name);
  // Both pools as shares of `maxEnergy`.
  void SetEnergy(float share, float secondShare, int maxEnergy);
  void SetMissedEffect();
  void PlaySelfExplosionCountDown(float time);

 private:
  void OnEnabled() override;
  void OnFrame() override;
  void ShowChange(float change, int maxEnergy);
  void ShowPercentage();

  Ref<Image> _localPlayerEnergyBar, _localPlayerEnergyBarEffect, _localPlayerSecondEnergyBar;
  Ref<Text> _localPlayerName, _localPlayerBlood, _playerDamageText;
  Ref<Animator> _playerDamageAnimator;
  Ref<SelfDestructCountDown> _lifeCountDownPanel;
  Color _secondEnergyBloodColor;
  LocalizationKey _missKey = "hud.miss";
  // Unlike the other members, not listed in `FIELDS`; it starts at 0.
  float _energyBarEffectDelay = 0;
  FIELDS(_localPlayerEnergyBar, _localPlayerEnergyBarEffect, _localPlayerSecondEnergyBar,
         _localPlayerName, _localPlayerBlood, _playerDamageText, _playerDamageAnimator,
         _lifeCountDownPanel, _secondEnergyBloodColor, _missKey)
};
