#pragma once

#include "battle/bots/bot_difficulty.h"
#include "battle/fwd.h"

// When a bot plays its two cards: slot 0 when it is nearly destroyed, slot 1 by the clock.
class BotCards {
 public:
  // Takes the cards' waiting periods from the deck.
  void Init(const TankController& tank, const BotGameplayParams& params);
  void RestartSupportCountdown(float seconds) { _supportLeft = seconds; }
  void Step(TankController& tank, float chance);

 private:
  void Try(TankController& tank, size_t slot, float chance);

  int _defenseUses = 10, _supportUses = 10;
  float _defenseCooldown = 10, _supportPeriod = 10;
  float _defenseLeft = -1, _supportLeft = 0;
};
