#pragma once

#include "battle/fwd.h"
#include "ui/widget.h"

// The outcome of a battle of the points war, over the usual results: the points that were won, and
// the player's sum. The bonus for the booster is counted in a second step.
class IntegralWarMatchResultWindow final : public ui::Widget {
 public:
  void Setup(const TankNetwork::PlayerScore& localScore, std::string_view title);
  // Shows the outcome, and counts up. False when there is none. The points have been booked by
  // then.
  bool Show();
  void PlayIntegralAnim(bool first);

 private:
  void Wire(Wiring& w) override;
  void TakeSum();
  Routine Present();

  bool _isSet = false;
  int _bonus = 0;
  int _currentIntegral = 0, _firstIntegral = 0, _totalIntegral = 0;
  int _playerCurrentIntegral = 0, _playerFirstIntegral = 0, _playerTotalIntegral = 0;

  Ref<Text> _titleText, _integralText, _totalIntegralText, _addIntegralText;
  Ref<Button> _continueButton;
  float _firstDuration = 1.2f, _duration = 0.8f;
  FIELDS(_titleText, _integralText, _totalIntegralText, _addIntegralText, _continueButton,
         _firstDuration, _duration)
};
