/*
 * Shows the messages of a tutorial phase one by one and closes after the last. `Setup` picks the
 * texts and the delay and must come before `Show`, which starts at the first message. Each further
 * tap or back key goes through `NextMessage` or `Back`, and a close callback, if set, takes the
 * place of the closing once.
 */
#include "tutorial/windows/hostess_window.h"

#include "engine/animation/animator.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "ui/build.h"
#include "ui/build/window_motion.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(HostessWindow);
REGISTER_COMPONENT(HostessPopup);

namespace {
constexpr float kShade = 0.45f;
}  // namespace

void HostessWindow::Wire(Wiring& w) {
  w.Click(_okButton, &HostessWindow::Back);
  w.Click(_nextMessageButton, &HostessWindow::NextMessage);
}

// The texts are of the language at the first use.
void HostessWindow::Init() {
  if (std::exchange(_initialzed, true)) return;
  for (const TutorialMessage& entry : _tutorialMessages) {
    // Several entries may name the same phase; their texts are then joined in the order of the
    // list.
    for (const LocalizationKey& key : entry.key)
      _messages[entry.phase].push_back(key.GetLocalized());
  }
}

void HostessWindow::Setup(TutorialPhase phase, float timeExpand) {
  Init();
  _timeExpand = timeExpand;
  LeaveRoomAbove(phase == TutorialPhase::Painting);
  const auto messages = _messages.find(phase);
  SetMessages(messages != _messages.end() ? messages->second : std::vector<std::string>());
}

// In one phase the hostess speaks about the coins and gems from a chest. Then she is small enough to
// leave them in sight, and does not darken them.
void HostessWindow::LeaveRoomAbove(bool leave) {
  // Each part is set for both cases, so a window used again after the chest phase gets its normal
  // look back. A layout without one of the parts is tolerated.
  if (SceneObject* shade = ui::FindPart(Object(), "Shade")) {
    auto* image = shade->GetComponent<Image>();
    image->SetColor(image->GetColor().WithAlpha(leave ? 0 : kShade));
  }
  if (SceneObject* hostess = ui::FindPart(Object(), "Hostess"))
    hostess->SetLocalScale(Vector3(leave ? 0.55f : 1));
  if (SceneObject* card = ui::FindPart(Object(), "Card"))
    card->GetComponent<RectTransform>()->SetHeight(leave ? 220 : 236);
}

void HostessWindow::SetMessages(std::vector<std::string> messages) {
  _messagesSequence = std::move(messages);
  _hasMessagesShow = true;
}

void HostessWindow::Show() {
  if (!_hasMessagesShow)
    Log::Warning("The HostessWindow should have messages set before calling Show");
  _currentMessage = 0;
  Window::Show();
  UpdateWindow();
  // With no messages, `UpdateWindow` has already begun to close the window, and a delay now would
  // freeze the closing animation.
  if (Active() && !Dismissing()) DelayInterface();
}

void HostessWindow::NextMessage() {
  ++_currentMessage;
  UpdateWindow();
}

void HostessWindow::UpdateWindow() {
  // The cast to `int` matters for an empty list: `last` is then -1, both buttons are hidden and
  // the code falls through to closing. With three messages `last` is 2, so indices 0 and 1 offer
  // the next button and 2 offers OK.
  const int last = static_cast<int>(_messagesSequence.size()) - 1;
  _okButton->SetActive(_currentMessage == last);
  _nextMessageButton->SetActive(_currentMessage < last);
  if (_currentMessage <= last) return _message->SetText(_messagesSequence[_currentMessage]);
  // If the phase has no text, call the callback at once, since a flow may wait for it.
  if (const auto callback = std::exchange(_closeCallBackAction, {})) callback();
  if (GameScreen::ScreenManager* screens = GameScreen::ScreenManager::Instance();
      screens && screens->IsOnTop(this))
    screens->Close(this);
  else
    Dismiss();
}

void HostessWindow::Dismiss() {
  // The name must match the one given to `Invoke` in `DelayInterface`.
  CancelInvoke("StartPlaying");
  StartPlaying();  // Otherwise the closing animation would not run.
  Window::Dismiss();
  _message->SetText("");
  _hasMessagesShow = false;
}

void HostessWindow::Back() {
  // A second tap while the window is closing must not run a callback or close it again.
  if (Dismissing()) return;
  // The callback is taken out before it runs, so it may set a new one, and without a new one the
  // next `Back` closes the window.
  if (const auto callback = std::exchange(_closeCallBackAction, {})) return callback();
  Window::Back();
}

void HostessWindow::OnBackKey() { _okButton->ActiveSelf() ? Back() : NextMessage(); }

void HostessWindow::DelayInterface() {
  if (_timeExpand <= 0 || !_animator) return;
  if (auto* motion = GetComponent<ui::WindowMotion>()) motion->Pose(0);
  _animator->speed = 0;
  Invoke("StartPlaying", _timeExpand, [this] { StartPlaying(); });
}

void HostessWindow::StartPlaying() {
  // The delay is used up, so a later `Show` without `Setup` appears at once.
  _timeExpand = 0;
  if (_animator) _animator->speed = 1;
}
