/*
 * Shows a lesson's messages one at a time, after a logo that fades by a curve. GoTo is the way in:
 * it sets the index and restarts the one routine that displays the message, raises its event and,
 * for automatic messages, moves on after a time. Beside this run the opening sounds and the
 * question whether to skip, which the button and the escape key share. Logo, messages and sounds
 * wait for the screen overlay.
 */
#include "tutorial/onboarding/lessons/message_sequence_window.h"

#include "app/requests/tutorial_records.h"
#include "app/scenes.h"
#include "battle/input/key_hint.h"
#include "core/analytics/events/tutorial.h"
#include "core/app/screen_overlay.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/popups/popup.h"
#include "ui/screens/escape_handler.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MessageSequenceWindow)
    .Operation("Next", &MessageSequenceWindow::Next)
    .Operation("Previous", &MessageSequenceWindow::Previous)
    .Operation("GoTo", &MessageSequenceWindow::GoTo)
    .Operation("Stop", &MessageSequenceWindow::Stop)
    .Operation("FinishTutorial", &MessageSequenceWindow::FinishTutorial)
    .Operation("PlayAudio", &MessageSequenceWindow::PlayAudio);

namespace {

const Framework::ScreenOverlay* Overlay() { return Framework::ScreenOverlay::Current(); }
// Without an overlay there is nothing to wait for, so it counts as open.
bool IsScreenOpen() { return !Overlay() || Overlay()->IsScreenOpen(); }
bool IsScreenHit() { return !Overlay() || Overlay()->IsScreenHit(); }

void Skip() {
  Analytics::ClainTankTutorial();
  App::RecordTutorialStepDateResponse(TutorialType::TutorialRewards, 1);
  App::GoToConnectionRequired();
  App::SkipTutorialClick();
}

}  // namespace

std::string MessageSequenceWindow::InfoMessage::Message() const {
  return TextForControls(LocalizationKey.Name());
}

void MessageSequenceWindow::Wire(Wiring& w) {
  w.Click(_skipButton, &MessageSequenceWindow::FinishTutorial);
  w.Needs<EscapeHandler>();
  if (auto* keys = GetComponent<EscapeHandler>())
    w.On(keys->_escapePressed, &MessageSequenceWindow::OnEscape);
  w.StartsHidden(_topObj, _tankAudioObj);
}

void MessageSequenceWindow::OnCreated() {
  Window::OnCreated();
  _audioSource = &Framework::AudioSourceExtensions::CreateAudioSource(Object(), _audioClip, false);
  _audioSource->spatialBlend = 0;
  _aircraftAudio->SetEnabled(false);
}

void MessageSequenceWindow::OnStart() {
  Start(LogoAnim());
  Start(StartAudio());
}

Routine MessageSequenceWindow::LogoAnim() {
  constexpr float kSeconds = 3;
  // Set before the wait, so that the logo doesn't show at full strength when the screen opens.
  _logoImage->SetAlpha(0);
  co_await WaitUntil(IsScreenOpen);
  for (float clock = 0; clock <= kSeconds; co_await EndOfFrame{}) {
    clock += Time::DeltaTime();
    // The curve is read in seconds, not in shares of the whole. The last reading may lie slightly
    // past 3, because the clock advances after the loop's check.
    _logoImage->SetAlpha(_logoAlphaAnim.Evaluate(clock));
  }
  _logoImage->SetActive(false);
  co_await Seconds{_textWaitingTime};
  // Not simply the first message: a GoTo during the logo has already moved the index, and that
  // message is started again here.
  GoTo(_current);
}

Routine MessageSequenceWindow::StartAudio() {
  constexpr float kSeconds = 8;
  co_await WaitUntil(IsScreenHit);
  _aircraftAudio->SetEnabled(true);
  co_await Seconds{kSeconds};
  _tankAudioObj->SetActive(true);
}

void MessageSequenceWindow::PlayAudio() {
  Framework::AudioSourceExtensions::PlayOneShot(_audioSource, _audioClip);
}

// Stop the last run first, or it would go on to the next message too.
void MessageSequenceWindow::GoTo(int index) {
  // The upper bound is one past the last message. With 6 messages GoTo(9) gives 6, which
  // ProcessMessage takes as the end and shows nothing new.
  _current = Clamp(index, 0, static_cast<int>(_messages.size()));
  Component::Stop("ProcessMessage");
  Start("ProcessMessage", ProcessMessage());
}

std::string MessageSequenceWindow::TextBefore() const {
  // Compared with itself, a message without text is never new, and so gets no opening animation.
  if (_messages[_current].NoText) return _messages[_current].Message();
  // The neighbour in the list, not what was last on screen: after a jump from 1 to 4 this is
  // message 3. The "0" makes the first message count as new.
  return _current > 0 ? _messages[_current - 1].Message() : "0";
}

Routine MessageSequenceWindow::ProcessMessage() {
  co_await WaitUntil(IsScreenOpen);
  _topObj->SetActive(true);
  // Has to come before the lookups below, which need a valid index.
  if (_current >= std::ssize(_messages)) co_return;
  // The reference is used again after the waits, so the list must not change while this runs.
  const InfoMessage& message = _messages[_current];
  const std::string text = message.Message();
  const bool isNew = text != TextBefore();
  if (_current == 0) _messageLabel->SetText(text);
  if (!message.Modulesteps) _moduleStepsText->SetText("");
  if (message.NoText) {
    _topObj->SetActive(false);
    _messageLabel->SetText("");
  }

  if (message.Animate) {
    // Two runs at once would both write the label's scale.
    Component::Stop("AnimText");
    Start("AnimText", AnimTextRoutine(text));
  } else {
    _messageLabel->Object().SetLocalScale(Vector3(1));
    if (isNew && !message.Modulesteps) {
      _topAnim->SetTrigger("Open");
      // The text changes 0.3 seconds into the animation, and 0.5 more pass before the display time
      // counts: 4 seconds of DisplayTime make 4.8 in all.
      co_await Seconds{0.3};
      message.OnDisplay.Raise();
      _messageLabel->SetText(text);
      co_await Seconds{0.5};
    } else {
      // Module steps write to a label of their own and leave the message label as it is. An
      // unchanged text moves nothing, but its event is still raised.
      if (isNew) {
        _topAnim->SetTrigger("OpenTwo");
        _moduleStepsText->SetText(text);
      }
      message.OnDisplay.Raise();
    }
  }
  if (!message.Auto) co_return;
  co_await Seconds{message.DisplayTime};
  Next();
}

// Takes the text by value: the routine goes on over many frames and needs a copy of its own.
Routine MessageSequenceWindow::AnimTextRoutine(std::string text) {
  _messageLabel->SetText(std::move(text));
  PlayAudio();
  for (float share = 0; share <= 1;) {
    co_await EndOfFrame{};
    // With a duration of 0.5 seconds, a frame of 0.1 adds 0.2, so the scaling takes the same time
    // at any frame rate.
    share += Time::DeltaTime() / _textScaleAnimTime;
    _messageLabel->Object().SetLocalScale(Vector3(_textScaleAnim.Evaluate(share)));
  }
}

void MessageSequenceWindow::FinishTutorial() {
  Analytics::ClickSkipTutorial();
  // Removes an earlier question, so that there is one at most. The tutorial isn't left here; that
  // is up to Skip, which the new question receives.
  CloseQuestion();
  _question = &PopUp::Build()
                   .WithNoYes(_skipTeachingKey, _sureSkipKey, Skip)
                   .WithAllowBackgroundClick(false);  // A double tap would close it at once.
  _question->Show();
}

void MessageSequenceWindow::EndSkipping() {
  // This also turns off the escape key, since OnEscape asks whether the button is active.
  _skipButton->SetActive(false);
  CloseQuestion();
}

void MessageSequenceWindow::OnEscape() {
  if (!_skipButton->ActiveSelf()) return;
  // The key works as a switch: it closes an open question and otherwise asks anew.
  _question && _question->ActiveSelf() ? CloseQuestion() : FinishTutorial();
}

void MessageSequenceWindow::CloseQuestion() {
  if (!_question) return;
  _question->Hide();
  // The member is cleared before the object is destroyed, so it never points to a destroyed
  // question.
  std::exchange(_question, nullptr)->Object().Destroy();
}
