#pragma once

#include <functional>

#include "ui/window.h"

// Shows a picture from the server, and takes the text that the player reads in it.
class CaptchaWindow final : public GameScreen::Window {
 public:
  using CaptchaUrl = std::function<std::string()>;

  Event<const std::string&> _verifyAction;
  Event<> _abortEvent;

  void SetupCaptcha(CaptchaUrl captchaBuilder) { _captchaBuilder = std::move(captchaBuilder); }
  void Show() override;
  void Verify();
  void Abort();
  // Shows another picture, and tells if the player's answer to the last one was wrong.
  void Retry(bool wasWrong);
  void Refresh();

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void Reset();
  Routine FetchImageTask();

  CaptchaUrl _captchaBuilder;

  Ref<InputField> _inputField;
  Ref<Text> _errorText;
  Ref<Image> _captchaImage;
  Ref<Button> _okButton, _closeButton;
  FIELDS_AND(GameScreen::Window, _inputField, _errorText, _captchaImage, _okButton, _closeButton)
};
