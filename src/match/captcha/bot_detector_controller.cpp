#include "match/captcha/bot_detector_controller.h"

#include "app/requests/reports.h"
#include "app/services.h"
#include "app/session.h"
#include "garage/garage_screens.h"
#include "match/captcha/captcha_window.h"
#include "metagame/records/user/account.h"

namespace {

GarageScreens& Screens() { return static_cast<GarageScreens&>(*App::ScreenManager()); }

}  // namespace

void BotDetectorController::VerifyPlayer(Action verifiedAction, Action abortAction) {
  _verifiedAction = std::move(verifiedAction);
  _abortAction = std::move(abortAction);
  _window = Screens().CaptchaWindow.Get();
  _window->SetupCaptcha(App::BuildCaptchaHttpUrl);
  _window->_verifyAction.Bind(this, &BotDetectorController::VerifyCaptcha);
  _window->_abortEvent.Bind(this, &BotDetectorController::Abort);
  if (!Screens().IsOnTop(_window)) Screens().AppendWindow(_window);
}

Routine BotDetectorController::SendAnswer(std::string answer) {
  const auto task = App::ClearBotFlag(answer);
  co_await task;
  if (!Screens().IsOnTop(_window)) co_return;  // The player has given up meanwhile.
  const auto reply =
      task->IsFaulted() ? HandlerResponses::BotDetectorCaptchaAnswer() : task->Result();
  if (reply.valid) {
    CloseWindow();
    if (const Action verified = _verifiedAction) verified();
  } else if (reply.banned) {
    _window->Abort();
    App::ResyncServer();
  } else {
    _window->Retry();
  }
}

void BotDetectorController::Abort() {
  CloseWindow();
  if (const Action abort = _abortAction) abort();
}

void BotDetectorController::CloseWindow() {
  if (Screens().IsOnTop(_window)) Screens().Back();
}
