#pragma once

#include <functional>
#include <vector>

#include "ui/widget.h"

// A bounty war's pool on rolling digits. It follows the pool as players sign up.
class JackpotItem final : public ui::Widget {
 public:
  static constexpr int MaxAmount = 999'999;

  // Rolls to this number, a moment after the counter has become visible.
  void Setup(int costPool);
  int Number() const { return _toNumber; }
  void SetNumber(int value);
  void Change(int from, int to);

  std::function<void()> OnComplete;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void DelaySetUp();
  void RefreshCostPool(int costPool);
  void ShowDigits(int value, bool rolls);
  Routine DoJumpNumber();

  int _curNumber = 0, _fromNumber = 0, _toNumber = 0, _speed = 0;
  int newValue = 0, targetValue = 0;
  bool _isJumping = false;

  // The units come first. Each digit has a second text, which slides in.
  std::vector<Ref<Text>> _numbers, _unactiveNumbers;
  float delayTime = 1, _duration = 1.5f, _rollingDuration = 0.05f, _delay = 0.008f;
  FIELDS(_numbers, _unactiveNumbers, delayTime, _duration, _rollingDuration, _delay)
};
