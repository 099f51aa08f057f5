/*
 * Runs three kinds of counting labels. One counts in a routine on physics steps, one appends its
 * counts to a tween sequence, and one advances a timer each frame and reads a curve. The first and
 * the last share a helper that works out the number in between, and both write the exact final
 * number at the end. A count that is under way is replaced in these two, but finished first in the
 * tweened one.
 */
#include "ui/widgets/counters/counters.h"

#include "core/text/amount_texts.h"
#include "core/text/format.h"
#include "engine/base/strings.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(NumberCounter);
REGISTER_COMPONENT(DigitalJump).Operation("ChangeValue", &DigitalJump::ChangeValue);
REGISTER_COMPONENT(UITween_Add_Currency)
    .Operation("Play", &UITween_Add_Currency::Play)
    .Operation("StopToFinal", &UITween_Add_Currency::StopToFinal);

namespace {

// In doubles: a float cannot tell large amounts apart.
int Between(int from, int to, float share) {
  // The subtraction cannot overflow in doubles, even from a large negative to a large positive
  // number. A share outside 0 to 1, from a late step or a curve that overshoots, is held to the
  // ends.
  return TruncateToInt(from + (static_cast<double>(to) - from) * Clamp01(share));
}

}  // namespace

void NumberCounter::StartCounting(int start, int end) {
  // Two routines would write to the same label in turn, so the old one goes first.
  _counting.Stop();
  _end = end;
  _text->SetText(Utils::MinifyLong(ActiveInHierarchy() ? start : end));
  if (ActiveInHierarchy()) _counting = Start(Count(start));
}

void NumberCounter::FinishCounting() {
  _counting.Stop();
  _text->SetText(Format("{0:N0}", _end) + _extra);
}

// The count stops when the label is hidden, so show the final amount.
void NumberCounter::OnDisabled() {
  if (_counting.IsRunning() && _text) _text->SetText(Utils::MinifyLong(_end));
}

Routine NumberCounter::Count(int start) {
  for (float t = 0; t < _time + _delay; co_await PhysicsStep{}) {
    t += Clock::kPhysicsStep;
    // With a delay of 0.5 and a time of 0.2, the text stays at the start until t is 0.5, and 0.6
    // is halfway. A time of zero jumps to the end and avoids the division.
    if (t >= _delay)
      _text->SetText(Utils::MinifyLong(Between(start, _end, _time > 0 ? (t - _delay) / _time : 1)));
  }
  _text->SetText(Utils::MinifyLong(_end));
}

void DigitalJump::SetUp(int num) {
  newScore = num;
  NewSequence();
}

// An earlier sequence goes on to its end, since there may be a callback that waits for it.
void DigitalJump::NewSequence() {
  // The callback holds its own copy of the handle, because the member is replaced below.
  if (mScoreSequence) mScoreSequence->AppendCallback([old = *mScoreSequence] { old.Kill(); });

  mScoreSequence.emplace(*this, TweenOptions{.keep = true});
}

void DigitalJump::Append(float start, float end, float time, ChangFunc text) {
  if (!mScoreSequence) NewSequence();
  mScoreSequence->AppendValue(
      start, end, time, [this, text](float value) { currentScoreText->SetText(text(value)); });
}

void DigitalJump::CountTo(int end, float time) {
  // Tweens a share and multiplies in doubles, since a float cannot hold each large int: 16777217
  // would turn into 16777216. A share of 1 gives exactly `end`.
  Append(0, 1, time, [end](float share) {
    return std::to_string(FloorToInt(static_cast<double>(end) * share));
  });
}

void DigitalJump::ChangeValueFromTo(float start, float end, float time, ChangFunc text) {
  // Shows the start at once, though the count itself may have to wait for earlier steps of the
  // sequence.
  currentScoreText->SetText(text(start));
  Append(start, end, time, std::move(text));
}

void DigitalJump::ChangeValueFromTo(float start, float end, float time, ChangFunc text,
                                    std::function<void()> callBack, float delay) {
  // Comes first, so that the delay, the count and the callback all join the new sequence, in this
  // order.
  NewSequence();
  mScoreSequence->AppendInterval(delay);
  ChangeValueFromTo(start, end, time, std::move(text));
  if (callBack) mScoreSequence->AppendCallback(std::move(callBack));
}

void UITween_Add_Currency::Wire(ui::Wiring& w) { w.Needs<Text>(); }

void UITween_Add_Currency::OnEnabled() {
  if (PlayWhenEnabled) Play();
}

void UITween_Add_Currency::OnStart() {
  const Text* label = GetComponent<Text>();
  // Text that does not parse as a whole number leaves From as it was.
  if (FromCurrent && label) From = ParseNumber<int>(Trim(label->GetText())).value_or(From);
}

void UITween_Add_Currency::Play() {
  time = 0;
  isPlaying = true;
}

void UITween_Add_Currency::PlayTo(int value) {
  To = value;
  Play();
}

void UITween_Add_Currency::PlayAdd(int value) {
  // Makes StopToFinal move From up to the new value. From 100, adding 20 counts to 120, and adding
  // 5 after that counts from 120 to 125.
  keepAddedValue = true;
  PlayTo(TruncateToInt(static_cast<double>(From) + value));
}

void UITween_Add_Currency::OnFrame() {
  if (!isPlaying) return;
  time += Time::DeltaTime();
  // A Duration of zero goes straight to the end, so nothing is divided by it.
  time < Duration ? Show(Between(From, To, Curve.Evaluate(time / Duration))) : StopToFinal();
}

void UITween_Add_Currency::StopToFinal() {
  Stop();
  Show(To);
  OnStopEvent.Raise();
  if (keepAddedValue) From = To;
}

void UITween_Add_Currency::Show(int value) {
  if (Text* label = GetComponent<Text>())
    label->SetText(fmt::format("{}{}{}", Prefix, value, Sufix));
}
