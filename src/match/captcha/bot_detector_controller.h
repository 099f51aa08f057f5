#pragma once

#include <functional>
#include <string>

#include "app/managers.h"
#include "ui/fwd.h"

class CaptchaWindow;

// Shows a captcha to a player whom the server suspects of being a bot. It is used when the server
// refuses a battle with the code `BotFlag`.
class BotDetectorController final : public Component {
 public:
  using Action = std::function<void()>;

  void VerifyPlayer(Action verifiedAction, Action abortAction = {});
  void VerifyCaptcha(const std::string& answer) { Start(SendAnswer(answer)); }
  void Abort();

 private:
  Routine SendAnswer(std::string answer);

  Ref<CaptchaWindow> _window;
  Action _verifiedAction, _abortAction;
};
