#pragma once

#include <deque>

#include "ui/widget.h"

// A gain or a loss of points, which floats away from the counter.
class IntegralIncreaseItem final : public ui::Widget {
 public:
  // Negative for a loss.
  int Amount() const { return _add ? _amount : -_amount; }
  bool Add() const { return _add; }
  float Duration() const { return _duration; }

  // It stays hidden until it plays, and is gone when it has played.
  void Setup(int amount);
  void Play();

 private:
  Ref<Text> _amountText;
  float _targetY = 0, _duration = 0.7f;
  bool _add = true;
  int _amount = 0;
  FIELDS(_amountText, _targetY, _duration, _add)
};

// Counts the player's points in a points war, and the seconds until the next loot. Changes are
// shown one after another: first their popup, then the number follows.
class IntegralHud final : public ui::Widget {
 public:
  // Sets the number without an animation, for a player who joins or rejoins.
  void Begin(int points);
  void Add(int amount) { Queue(*_addTemplate, amount); }
  void Reduce(int amount) { Queue(*_reduceTemplate, amount); }
  // If the count-down for the other kind of loot is running, this one waits for its end.
  void ShowCountDown(float seconds, bool normal);

 private:
  enum class CountDowmType { None, Normal, Special };

  void OnFrame() override;
  void OnPhysics() override;
  void Queue(IntegralIncreaseItem& popup, int amount);
  Routine AddTask(Ref<IntegralIncreaseItem> popup);
  Routine ReduceTask(Ref<IntegralIncreaseItem> popup);
  void Count(int step);

  std::deque<Ref<IntegralIncreaseItem>> _items;
  // `_timer` runs until the next popup, and `_jumpTimer` until the next step of the number.
  float _timer = 0, _jumpTimer = 0;
  // The number shown, and the one that it climbs to.
  int _currentIntegral = 0, _targetIntegral = 0;
  int _gainsUnderWay = 0;
  CountDowmType _countDowmType = CountDowmType::None;
  float _normalCountDown = 0, _specialCountDown = 0;

  Ref<SceneObject> _parent, _spawnCountDown, _appearNormalIntegral, _appearSpecialIntegral;
  Template<IntegralIncreaseItem> _addTemplate, _reduceTemplate;
  Ref<Text> _integralText, _spawnCountDownText;
  float _interval = 0.25f, _jumpDuration = 0.03f, _reduceDelay = 0.3f, _reduceDuration = 0.6f;
  FIELDS(_parent, _spawnCountDown, _appearNormalIntegral, _appearSpecialIntegral, _addTemplate,
         _reduceTemplate, _integralText, _spawnCountDownText, _interval, _jumpDuration,
         _reduceDelay, _reduceDuration)
};
