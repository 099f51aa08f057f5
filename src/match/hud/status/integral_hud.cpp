/*
 * Shows a number of points that climbs or falls after small popups, and a count-down for the next
 * loot. Gains and losses enter one queue, from which the frame update starts one popup at a time
 * as a coroutine. A gain raises the target, which the frame update then climbs to step by step; a
 * loss waits for that climb to end and lowers the shown number and the target together. The
 * count-downs run apart from this, on the physics step.
 */
#include "match/hud/status/integral_hud.h"

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(IntegralIncreaseItem);
REGISTER_COMPONENT(IntegralHud);

void IntegralIncreaseItem::Setup(int amount) {
  _amount = amount;
  _amountText->SetText(fmt::format("{}{}", _add ? '+' : '-', amount));
  SetActive(false);
}

void IntegralIncreaseItem::Play() {
  constexpr float kFadingShare = 0.3f;
  SetActive(true);
  TweenAnchoredY(RectOf(Object()), _targetY, _duration);
  TweenFloat(*this, 1, 0, _duration,
             [&group = Object().GetOrAddComponent<CanvasGroup>()](float left) {
               group.SetAlpha(Clamp01(left / kFadingShare));
             })
      .AppendCallback([this] { Object().Destroy(); });
}

void IntegralHud::Begin(int points) {
  // The points include the changes that are still queued, so drop those.
  StopAll();
  KillTweens(*this);
  for (const auto& item : std::exchange(_items, {})) item->Object().Destroy();
  // A stopped `AddTask` cannot lower this again, and a later loss would wait for ever.
  _gainsUnderWay = 0;
  _targetIntegral = points;
  Count(points - _currentIntegral);
}

void IntegralHud::Queue(IntegralIncreaseItem& popup, int amount) {
  _items.push_back(&Instantiate(popup, _parent.Get()));
  _items.back()->Setup(amount);
}

void IntegralHud::OnFrame() {
  _timer -= Time::DeltaTime();
  _jumpTimer -= Time::DeltaTime();
  if (!_items.empty() && _timer <= 0) {
    _timer = _interval;
    const Ref<IntegralIncreaseItem> next = _items.front();
    _items.pop_front();
    Start(next->Add() ? AddTask(next) : ReduceTask(next));
  }
  if (_jumpTimer <= 0 && _currentIntegral < _targetIntegral) {
    _jumpTimer = _jumpDuration;
    Count(1);
  }
}

Routine IntegralHud::AddTask(Ref<IntegralIncreaseItem> popup) {
  // Read before the wait, as the popup may have destroyed itself when that is over.
  const int gain = popup->Amount();
  ++_gainsUnderWay;
  popup->Play();
  co_await Seconds{popup->Duration()};
  --_gainsUnderWay;
  _targetIntegral += gain;
}

// Subtracts only its own amount, so that a gain in the meantime is not counted twice.
Routine IntegralHud::ReduceTask(Ref<IntegralIncreaseItem> popup) {
  const int loss = popup->Amount();
  co_await WaitWhile([this] { return _gainsUnderWay > 0 || _currentIntegral != _targetIntegral; });
  popup->Play();
  co_await Seconds{_reduceDelay};
  // The tween hands over a running total, so the difference is applied: -3 and then -7 give steps
  // of -3 and -4. The target moves along, or `OnFrame` would count up again.
  TweenInt(*this, 0, loss, _reduceDuration, [this, taken = 0](int due) mutable {
    const int step = due - std::exchange(taken, due);
    _targetIntegral += step;
    Count(step);
  });
}

void IntegralHud::Count(int step) {
  _integralText->SetText(fmt::to_string(_currentIntegral += step));
}

void IntegralHud::ShowCountDown(float seconds, bool normal) {
  // The first kind holds its place until its time is up; the other kind's seconds are stored and
  // run down meanwhile.
  if (_countDowmType == CountDowmType::None)
    _countDowmType = normal ? CountDowmType::Normal : CountDowmType::Special;
  (normal ? _normalCountDown : _specialCountDown) = seconds;
}

void IntegralHud::OnPhysics() {
  using enum CountDowmType;
  _normalCountDown -= Clock::kPhysicsStep;
  _specialCountDown -= Clock::kPhysicsStep;
  const bool special = _specialCountDown > 0 && _countDowmType != Normal;
  const bool normal = !special && _normalCountDown > 0 && _countDowmType != Special;
  _appearSpecialIntegral->SetActive(special);
  _appearNormalIntegral->SetActive(normal);
  _spawnCountDown->SetActive(special || normal);
  // The seconds are rounded up, so 0.4 still reads 1.
  if (special || normal)
    _spawnCountDownText->SetText(
        fmt::to_string(CeilToInt(special ? _specialCountDown : _normalCountDown)));
  else
    _countDowmType = None;
}
