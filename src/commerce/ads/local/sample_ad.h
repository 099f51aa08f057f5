#pragma once

#include "ui/kit/progress_track.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/widget.h"

// The panel of a made-up ad. It covers the whole game, and destroys itself when it is closed. A
// rewarded one earns its reward after a few seconds; the back key closes it like its cross.
class SampleAd final : public ui::Widget {
 public:
  static constexpr float kSeconds = 5;

  void Setup(bool rewarded);
  void Close();

  // With whether the reward was earned.
  Event<bool> Closed;

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowTimeLeft();

  GameScreen::DismissGuard _guard;
  GameTime _end;
  bool _rewarded = false, _closed = false;
  int _shownSeconds = -1;

  Ref<Image> _picture;
  Ref<Text> _brand, _pitch, _countdown;
  Ref<ui::Meter> _meter;
  Ref<Button> _closeButton, _collectButton;
  FIELDS(_picture, _brand, _pitch, _countdown, _meter, _closeButton, _collectButton)
};
