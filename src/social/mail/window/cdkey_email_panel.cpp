/*
 * Redeems a typed gift code by finding the mail that carries it and claiming that mail's annex.
 * Each attempt first asks the server for the mails, then looks the code up, and either claims the
 * mail or tells the player why not. `_busy` is set for the whole attempt and blocks both the
 * button and the input field's submit.
 */
#include "social/mail/window/cdkey_email_panel.h"

#include "app/clock.h"
#include "app/links.h"
#include "app/menus/claim.h"
#include "app/session.h"
#include "commerce/vip/become_vip_popup.h"
#include "engine/base/strings.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "social/mail/mail.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CDkeyEmailPanel);

namespace Email = HandlerResponses::Email;
using ContentPtr = std::shared_ptr<HandlerResponses::ChestRewardsContent>;

void CDkeyEmailPanel::Wire(ui::Wiring& w) {
  w.Changed(_codeField, &CDkeyEmailPanel::UserInputCDkey);
  w.On(_codeField->Submitted, &CDkeyEmailPanel::UseCDkey);
  w.Click(_receiveButton, &CDkeyEmailPanel::UseCDkey);
  w.Click(_facebookButton, &CDkeyEmailPanel::OpenFacebookPlatform);
  w.Click(_discordButton, &CDkeyEmailPanel::OpenDiscordPlatform);
}

void CDkeyEmailPanel::OnEnabled() {
  // A `Redeem` that never got to its end would leave the flag set, and no further code could be
  // sent.
  _busy = false;
  UserInputCDkey(_codeField->GetText());
  if (App::IsValid() && App::IsMetagameConnected()) App::GetMetagameHandlerClient().GetUserEmails();
}

void CDkeyEmailPanel::UserInputCDkey(const std::string& text) {
  _receiveButton->SetInteractable(!Trim(text).empty() && !_busy);
}

void CDkeyEmailPanel::UseCDkey() {
  ui::Sounds().PlayBattleButtonSound();
  // A code that was copied from a page often brings a space along.
  std::string code(Trim(_codeField->GetText()));
  // The submit event of the field can arrive while the button is off, so both conditions are
  // checked again here. The empty code is tested first, so that it doesn't set `_busy`.
  if (code.empty() || std::exchange(_busy, true)) return;
  // Called again because `_busy` is now set, which switches the button off.
  UserInputCDkey(code);
  Start(Redeem(std::move(code)));
}

// Asking at most once in two seconds keeps anybody from trying codes in a row.
Routine CDkeyEmailPanel::Redeem(std::string code) {
  const RealTime start = Time::Real();
  const auto mails = App::GetMetagameHandlerClient().GetUserEmails();
  co_await mails;
  // Without an answer nobody knows whether the code is good.
  if (mails->ResultOr(nullptr))
    TryCode(code);
  else
    App::GameEventsController().PlainTextPrompt(
        LocalizationKey("giftCode.notChecked").GetLocalized());
  // The time is counted from before the request: an answer after 0.5 seconds leaves 1.5 to wait,
  // and one after 3 seconds leaves none.
  co_await WaitUntil{[start] { return Time::Real() - start >= 2; }};
  _busy = false;
  // The field is read afresh, since its text may have changed during the wait.
  UserInputCDkey(_codeField->GetText());
}

void CDkeyEmailPanel::TryCode(const std::string& code) {
  const auto mail = MailWith(code);
  const bool used = mail && mail->status == Email::EMAIL_RECEIVED_REWARD;
  // `Claim` reads the annex without a check, so a mail without one must not get there. It is
  // reported as an unknown code, as is one outside its time.
  if (mail && mail->annex && !used && CDKeyTime(*mail)) return Claim(mail);
  App::GameEventsController().ReceiveRewardEmail(
      (used ? alreadyUseKey : noExchangedKey).GetLocalized());
}

std::shared_ptr<Email::UserEmail> CDkeyEmailPanel::MailWith(const std::string& code) {
  std::shared_ptr<Email::UserEmail> found;
  // The view runs from the newest to the oldest, so of several mails with the same code the one
  // that started first is taken. The comparison is exact, including upper and lower case.
  for (const App::NewEmailData& entry : App::CDKeyEmailDatas())
    if (entry.UserEmailData && entry.UserEmailData->cdkey == code) found = entry.UserEmailData;
  return found;
}

bool CDkeyEmailPanel::CDKeyTime(const Email::UserEmail& mail) {
  const DateTime now = App::ServerTime();
  // Without an end time the start isn't looked at either. Otherwise both limits are excluded, so a
  // mail is no longer valid at the very moment of its end.
  return !mail.endTime.IsSet() || (mail.startTime < now && now < mail.endTime);
}

void CDkeyEmailPanel::Claim(std::shared_ptr<Email::UserEmail> mail) {
  App::Claim<ContentPtr>(
      this,
      {.id = "gift code",
       .request =
           [mail] { return App::GetMetagameHandlerClient().ReceiveEmailReward({mail->emailId}); },
       .pay =
           [mail](const ContentPtr& content) {
             // The status changes before the event is raised, because listeners read it from this
             // shared mail.
             mail->status = Email::EMAIL_RECEIVED_REWARD;
             App::UpdateEmailNotification(mail->emailId);
             App::ClaimEmailAnnexRewards(*mail->annex, content->chestRewards, "ClaimCdKeyReward");
             BecomeVipPopup::Welcome(mail->annex->vipDays);
           },
       .reveal = [this](const ContentPtr&) { _codeField->SetText(""); },
       .failed = App::ResyncServer});
}

void CDkeyEmailPanel::OpenFacebookPlatform() { App::OpenLink("facebook"); }
void CDkeyEmailPanel::OpenDiscordPlatform() { App::OpenLink("discord"); }
