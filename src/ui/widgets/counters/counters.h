// Labels that count from one number to another.
#pragma once

#include "engine/animation/curve.h"
#include "engine/animation/tween.h"
#include "engine/canvas/text/text.h"
#include "engine/world/hook.h"
#include "ui/widget.h"

// Counts up with short amounts ("120K"), after a delay.
class NumberCounter final : public ui::Widget {
 public:
  engine::Text& Text() const { return *_text; }

  // On a hidden object the final number is shown at once.
  void StartCounting(int start, int end);
  // Counts on from the last end.
  void CountTo(int end) { StartCounting(_end, end); }
  // Shows the final number unabbreviated, followed by `_extra`.
  void FinishCounting();

  std::string _extra;

 private:
  void OnDisabled() override;
  Routine Count(int start);

  Ref<engine::Text> _text;
  float _delay = 0, _time = 0.2f;
  int _end = 0;
  RoutineHandle _counting;
  FIELDS(_text, _delay, _time, _extra)
};

// A number that counts. If another count is asked for meanwhile, it runs afterwards.
class DigitalJump final : public ui::Widget {
 public:
  using ChangFunc = std::function<std::string(float)>;

  float JumpDuration() const { return jumpDuration; }

  void SetUp(int num);
  void ChangeValue() { CountTo(newScore, 1); }
  void ChangeValueButton(int num) { CountTo(num, 0.4f); }
  void ChangeValueFromTo(float start, float end, float time, ChangFunc text);
  // This one begins a sequence of its own.
  void ChangeValueFromTo(float start, float end, float time, ChangFunc text,
                         std::function<void()> callBack, float delay);

 private:
  void NewSequence();
  void CountTo(int end, float time);
  void Append(float start, float end, float time, ChangFunc text);

  Ref<Text> currentScoreText;
  float jumpDuration = 1;
  std::optional<Tween> mScoreSequence;
  int newScore = 0;
  FIELDS(currentScoreText, jumpDuration)
};

// Counts on its own label, along a curve: the counter at which flying icons arrive.
class UITween_Add_Currency final : public ui::Widget {
 public:
  void Play();
  void PlayTo(int value);
  // The next call then continues from this value.
  void PlayAdd(int value);
  void Stop() { isPlaying = false; }
  void StopToFinal();

  int From = 0, To = 0;
  // `FromCurrent`: the label's first text is the start.
  bool FromCurrent = false, PlayWhenEnabled = false, keepAddedValue = false, isPlaying = false;
  float Duration = 1;
  MinMaxCurve Curve = engine::Curve::Linear(0, 0, 1, 1);
  std::string Prefix, Sufix;
  Hook<> OnStopEvent;

 private:
  void Wire(ui::Wiring& w) override;
  void OnEnabled() override;
  void OnStart() override;
  void OnFrame() override;
  void Show(int value);

  float time = 0;
  FIELDS(FromCurrent, From, To, Duration, Curve, Prefix, Sufix, PlayWhenEnabled, OnStopEvent,
         keepAddedValue)
};
