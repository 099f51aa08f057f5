/*
 * Drives the connecting screen: Show sets the text and the bar for a step, OnFrame lets the bar
 * creep between steps, and Hide resets it all for the next connect. The form for after a battle
 * reuses this and replaces only the text of step 1.
 */
#include "app/overlays/connecting.h"

#include "app/session.h"
#include "core/analytics/events/tutorial.h"
#include "core/device/build_info.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"

namespace {

constexpr float kCreepPerSecond = 0.1f, kWaitTipDelay = 3;

std::string Version() {
  using ZRV::Core::BuildInfo;
  const std::string build = BuildInfo::BuildNumber();
  return BuildInfo::AppVersion() + (build.empty() ? "" : " (" + build + ")");
}

}  // namespace

REGISTER_COMPONENT(Connecting);
REGISTER_COMPONENT(ConnectingAfterBattle);

int Connecting::StepIndex() const {
  return std::clamp(_step - 1, 0, static_cast<int>(_stepMessages.size()) - 1);
}

void Connecting::Show(int step, bool showBg, bool silent) {
  const bool sameStep = std::exchange(_step, step) == step;
  _messageLabel->SetText(_stepMessages[StepIndex()].GetLocalized());
  _background->SetEnabled(showBg);
  SetActive(!silent);
  // With three messages, steps 1, 2 and 3 give 0, 0.5 and 1. The division needs at least two
  // messages.
  const float share =
      static_cast<float>(StepIndex()) / static_cast<float>(_stepMessages.size() - 1);
  // A new step never moves the bar back: at 0.7, step 2 leaves it there. The same step shown again
  // does reset it, here to 0.5.
  if (sameStep || _slider->Value() <= share) _slider->SetValue(share);
  ShowPercent();  // Draw it now: the next frame may take long.
  _versionText->SetText(_versionNumberKey.GetLocalized() + Version());
  _idText->SetText(App::ShownId().empty() ? "" : "ID:" + App::ShownId());
  if (App::UserProfile().Stats().Battles == 0) Analytics::StartLoading();
}

void Connecting::Hide() {
  _step = 0;
  _slider->SetValue(0);
  SetActive(false);
  _waitingTips = false;
  // Otherwise a pending tip could overwrite the text of the next connect.
  CancelAllInvokes();
}

void Connecting::ShowPercent() {
  _progressText->SetText(std::to_string(static_cast<int>(_slider->Value() * 100)));
}

void Connecting::OnFrame() {
  // Step 1 may last long, so its full bar starts over.
  if (_step == 1 && Approximately(_slider->Value(), 1)) _slider->SetValue(0);
  _slider->SetValue(_slider->Value() + kCreepPerSecond * Time::DeltaTime());
  ShowPercent();
  // The exchange runs last, so the flag is set only once the bar is full, and the tip is scheduled
  // once per connect.
  if (_step < 2 || _slider->Value() < 1 || std::exchange(_waitingTips, true)) return;
  Invoke("WaitTip", kWaitTipDelay,
         [this] { _messageLabel->SetText(_stepMessages.back().GetLocalized()); });
}

void ConnectingAfterBattle::Show(int step, bool showBg, bool silent) {
  Connecting::Show(step, showBg, silent);
  if (step != 1 || !_lastBattlePlayData) return;
  _messageLabel->SetText(
      _battleKey.GetLocalized(_lastBattlePlayData->Mode()->Title(), _lastBattlePlayData->Name()));
}
