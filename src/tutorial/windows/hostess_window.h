#pragma once

#include <functional>
#include <map>

#include "tutorial/tutorial_phase.h"
#include "ui/screens/back_key.h"
#include "ui/screens/keys.h"
#include "ui/window.h"
#include "ui/windows/hostess_popup.h"

// The hostess speaks: the messages of a phase one after another, then an OK button.
class HostessWindow : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  struct TutorialMessage {
    TutorialPhase phase{};
    std::vector<LocalizationKey> key;
    FIELDS(phase, key)
  };

  // Chooses the messages, and for how long the window stays out of sight after `Show`.
  void Setup(TutorialPhase phase, float timeExpand);
  void SetMessages(std::vector<std::string> messages);
  // With a callback, closing the last message runs it once and leaves the window up.
  void SetupCloseCallback(std::function<void()> callBack) {
    _closeCallBackAction = std::move(callBack);
  }
  bool HasCloseCallback() const { return static_cast<bool>(_closeCallBackAction); }
  void NextMessage();

  void Show() override;
  void Dismiss() override;
  void Back() override;
  // Goes on to the next message.
  void OnBackKey() override;

 protected:
  void Wire(Wiring& w) override;

  Ref<Text> _message;

 private:
  void Init();
  void LeaveRoomAbove(bool leave);
  void UpdateWindow();
  void DelayInterface();
  void StartPlaying();

  std::function<void()> _closeCallBackAction;
  std::map<TutorialPhase, std::vector<std::string>> _messages;
  std::vector<std::string> _messagesSequence;
  int _currentMessage = 0;
  float _timeExpand = 0;
  bool _hasMessagesShow = false, _initialzed = false;

  Ref<Button> _okButton, _nextMessageButton;
  std::vector<TutorialMessage> _tutorialMessages;
  FIELDS_AND(GameScreen::Window, _message, _okButton, _nextMessageButton, _tutorialMessages)
};

// The same at a given place, for scenes outside the menus too.
class HostessPopup final : public HostessPopupOf<HostessWindow> {};

namespace Screens {
inline const ui::ScreenKey TutorialHostess{
    "TutorialHostess", ui::Windows<HostessWindow>(), {.appended = true}};
}
