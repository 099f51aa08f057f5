#pragma once

#include "core/audio/audio_clip_info.h"
#include "engine/animation/curve.h"
#include "engine/world/hook.h"
#include "ui/window.h"

class PopUpBuilder;

// Leads through the onboarding: first the game's name, and then one message after another. Some go
// on by themselves, the others wait for `Next`. The player may leave at any time.
class MessageSequenceWindow final : public GameScreen::Window {
 public:
  struct InfoMessage {
    // Its text may have one form for keys and one for touch (`TextForControls`).
    LocalizationKey LocalizationKey;
    bool Auto = false;         // Goes on by itself after `DisplayTime`.
    bool Animate = false;      // Pops up.
    bool Modulesteps = false;  // Goes into the second line, below the message before.
    bool NoText = false;       // Clears the panel away.
    float DisplayTime = 0;
    Hook<> OnDisplay;
    FIELDS(LocalizationKey, Auto, Animate, Modulesteps, NoText, DisplayTime, OnDisplay)

    std::string Message() const;
  };

  void Next() { GoTo(_current + 1); }
  void Previous() { GoTo(_current - 1); }
  void GoTo(int index);
  int Current() const { return _current; }
  // Holds the sequence where it is.
  void Stop() { StopAll(); }
  void PlayAudio();
  // Asks whether to skip the onboarding. So does the back key; a second stroke takes the question
  // back.
  void FinishTutorial();
  // There is nothing left to skip.
  void EndSkipping();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnStart() override;
  void OnDestroyed() override { CloseQuestion(); }

  void OnEscape();
  void CloseQuestion();
  Routine LogoAnim();
  Routine StartAudio();
  Routine ProcessMessage();
  Routine AnimTextRoutine(std::string text);
  std::string TextBefore() const;

  int _current = 0;
  Ref<AudioSource> _audioSource;
  Ref<PopUpBuilder> _question;

  std::vector<InfoMessage> _messages;
  LocalizationKey _skipTeachingKey, _sureSkipKey;
  Framework::AudioClipInfo _audioClip;
  Curve _textScaleAnim{{0, 0.6f}, {0.7f, 1.08f}, {1, 1}},
      _logoAlphaAnim{{0, 0}, {0.6f, 1}, {2.4f, 1}, {3, 0}};
  float _textScaleAnimTime = 0.35f, _textWaitingTime = 0.3f;
  Ref<Button> _skipButton;
  Ref<Text> _messageLabel, _moduleStepsText;
  Ref<Animator> _topAnim;
  Ref<SceneObject> _topObj;
  Ref<Image> _logoImage;
  Ref<AudioSource> _aircraftAudio;
  Ref<SceneObject> _tankAudioObj;
  FIELDS_AND(GameScreen::Window, _messages, _skipTeachingKey, _sureSkipKey, _audioClip,
             _textScaleAnim, _logoAlphaAnim, _textScaleAnimTime, _textWaitingTime, _skipButton,
             _messageLabel, _moduleStepsText, _topAnim, _topObj, _logoImage, _aircraftAudio,
             _tankAudioObj)
};
