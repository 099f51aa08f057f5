/*
 * Rolls a number towards the pool in timed steps. A new pool is stored first and, after a delay,
 * DelaySetUp decides whether the change is large enough to show. Change then sets the speed and
 * starts the routine that moves the digits. A pool that arrives during a roll waits in targetValue
 * until the roll ends.
 */
#include "events/bounty_war/jackpot_item.h"

#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(JackpotItem);

namespace {

constexpr int kDigits = 6, kLeastChange = 101;
constexpr char kDelayedStart[] = "DelaySetUp", kRoll[] = "Roll";

void PlaceAt(Text& digit, float y) {
  RectTransform& rectangle = RectOf(digit);
  KillTweens(rectangle);
  rectangle.SetAnchoredPosition({rectangle.AnchoredPosition().x, y});
}

}  // namespace

void JackpotItem::Defaults() {
  _numbers.resize(kDigits);
  _unactiveNumbers.resize(kDigits);
}

void JackpotItem::Wire(Wiring& w) {}

void JackpotItem::OnEnabled() {
  App::ChampionshipManager().ChampionshipInfoRefreshed.Bind(this, &JackpotItem::RefreshCostPool);
  if (!IsInvoking(kDelayedStart)) Invoke(kDelayedStart, delayTime, [this] { DelaySetUp(); });
  ShowDigits(_curNumber, false);
}

void JackpotItem::OnDisabled() {
  CancelInvoke(kDelayedStart);
  // RefreshCostPool returns early while this flag is set, so it must not outlast the visible
  // counter.
  _isJumping = false;
}

void JackpotItem::Setup(int costPool) { newValue = targetValue = costPool; }

void JackpotItem::SetNumber(int value) {
  if (value != _toNumber) Change(_curNumber, value);
}

// Small increases are not shown. If the pool is smaller than before, it belongs to another war and
// is shown as it is.
void JackpotItem::DelaySetUp() {
  // A reference into the manager, so the last pool shown outlives this widget.
  int& shown = App::ChampionshipManager().BountWarRewardHard;
  // With 5000 shown, 5100 stays at 5000, while 5101 is rolled to. With 0 shown, any increase is
  // accepted.
  if (newValue - shown >= 0 && newValue - shown < kLeastChange)
    newValue = shown > 0 ? shown : newValue;
  shown = newValue;
  Change(_curNumber, newValue);
}

void JackpotItem::Change(int from, int to) {
  if (_isJumping && from == _fromNumber && to == _toNumber) return;
  // A roll that is extended in the same direction goes on from the digits in view, and its speed
  // is worked out over the whole way from the first start.
  const bool continues =
      _isJumping && from == _toNumber && (to - from > 0) == (_toNumber - _fromNumber > 0);
  if (continues)
    from = _fromNumber;
  else
    _curNumber = _fromNumber = from;
  _toNumber = to;
  const int difference = to - from;
  // A difference of 1000 gives 1000 * 0.05 / 1.5 = 33.3, so 34 a step and 30 steps, the last one
  // cut short by the clamp in DoJumpNumber.
  _speed = CeilToInt(static_cast<float>(difference) * _rollingDuration / _duration);
  // A fall of 20 gives -0.67, which rounds up to 0 and would never arrive, so it moves by -1.
  // Equal numbers also get -1 and end on the first step.
  if (_speed == 0) _speed = difference > 0 ? 1 : -1;
  ShowDigits(_curNumber, false);
  _isJumping = true;
  Stop(kRoll);
  Start(kRoll, DoJumpNumber());
}

Routine JackpotItem::DoJumpNumber() {
  for (;;) {
    const int next = _curNumber + _speed;
    _curNumber = _speed > 0 ? std::min(next, _toNumber) : std::max(next, _toNumber);
    ShowDigits(_curNumber, true);
    if (_curNumber == _toNumber) break;
    co_await Seconds{_rollingDuration};
  }
  // Cleared before the calls below, because either may start a new roll.
  _isJumping = false;
  if (OnComplete) OnComplete();
  // The pool may have changed during the animation.
  if (targetValue != newValue) RefreshCostPool(targetValue);
}

// Neighbouring digits slide in opposite directions.
void JackpotItem::ShowDigits(int value, bool rolls) {
  int rest = std::clamp(value, 0, MaxAmount);
  for (size_t i = 0; i < _numbers.size() && i < _unactiveNumbers.size(); ++i, rest /= 10) {
    const std::string digit = std::to_string(rest % 10);
    Ref<Text>&current = _numbers[i], &spare = _unactiveNumbers[i];
    const float height = RectOf(current).Size().y;
    const float away = (_speed > 0) == (i % 2 == 0) ? height : -height;
    // Stops tweens left from the last step and puts both texts at their starting places, so that
    // steps cannot add up to a drift.
    PlaceAt(*current, 0);
    PlaceAt(*spare, -away);
    if (!rolls || current->GetText() == digit) {
      current->SetText(digit);
      continue;
    }
    spare->SetText(digit);
    // Higher digits start later but end together: the sixth waits 0.04 s and slides for the
    // remaining 0.01 s of a 0.05 s step.
    const float wait = _delay * static_cast<float>(i);
    TweenAnchoredY(RectOf(current), away, _rollingDuration - wait, {.delay = wait});
    TweenAnchoredY(RectOf(spare), 0, _rollingDuration - wait, {.delay = wait});
    // The text that slid in becomes the current one for the next step.
    std::swap(current, spare);
  }
}

void JackpotItem::RefreshCostPool(int costPool) {
  targetValue = costPool;
  if (_isJumping) return;
  newValue = costPool;
  // A pending call reads newValue when it runs, so a second one is not needed. A hidden counter
  // gets its call from OnEnabled.
  if (ActiveInHierarchy() && !IsInvoking(kDelayedStart))
    Invoke(kDelayedStart, delayTime, [this] { DelaySetUp(); });
}
