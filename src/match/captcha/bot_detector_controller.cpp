/*
 * Carries a captcha's answers from its window to the server and acts on the replies.
 * `VerifyPlayer` stores the callbacks and opens the window, whose answers start `SendAnswer`. A
 * new call replaces the callbacks of the one before.
 */
#include "match/captcha/bot_detector_controller.h"

#include "app/requests/reports.h"
#include "app/services.h"
#include "app/session.h"
#include "match/captcha/captcha_window.h"
#include "metagame/records/user/account.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(BotDetectorController);

void BotDetectorController::VerifyPlayer(Action verifiedAction, Action abortAction) {
  _verifiedAction = std::move(verifiedAction);
  _abortAction = std::move(abortAction);
  _window = ui::Get<CaptchaWindow>();
  _window->SetupCaptcha(App::BuildCaptchaHttpUrl);
  _window->_verifyAction.Bind(this, &BotDetectorController::VerifyCaptcha);
  _window->_abortEvent.Bind(this, &BotDetectorController::Abort);
  if (!App::ScreenManager()->IsOnTop(_window)) App::ScreenManager()->AppendWindow(_window);
}

Routine BotDetectorController::SendAnswer(std::string answer) {
  const auto task = App::ClearBotFlag(answer);
  co_await task;
  if (!App::ScreenManager()->IsOnTop(_window)) co_return;  // The player has given up meanwhile.
  const bool answered = !task->IsFaulted();
  const auto reply = task->ResultOr(HandlerResponses::BotDetectorCaptchaAnswer());
  if (reply.valid) {
    App::ScreenManager()->Close(_window);
    // Called through a copy, because the callback may itself call `VerifyPlayer` and replace the
    // member while it runs.
    if (const Action verified = _verifiedAction) verified();
  } else if (reply.banned) {
    _window->Abort();
    App::ResyncServer();
  } else {
    // If the request itself failed, `answered` is false, and the window asks again without showing
    // the error text.
    _window->Retry(answered);
  }
}

void BotDetectorController::Abort() {
  App::ScreenManager()->Close(_window);
  if (const Action abort = _abortAction) abort();
}
