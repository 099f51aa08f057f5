/*
 * Shows one mail or inbox message as a card in the list, with its icons, its alert and the time it
 * has left. `Setup` fills the card, a routine renews the countdown every half second, and the
 * notification event redraws the icons when this entry's status changes. Clicks and expiry are
 * only reported through actions. Marking as read goes through the server for a mail and through
 * the device's settings for an inbox message.
 */
#include "social/mail/window/email_list_item.h"

#include "app/clock.h"
#include "app/session.h"
#include "core/text/time_texts.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "metagame/session/metagame_handler_client.h"
#include "social/mail/mail.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EmailListItem);

namespace Email = HandlerResponses::Email;

namespace {

// The card asks the server in the background; nobody waits for the answer.
Routine MarkOnServer(std::shared_ptr<Email::UserEmail> mail) {
  const auto marked =
      App::GetMetagameHandlerClient().MarkUserEmailAsRead(mail->emailId, mail->annex.has_value());
  co_await marked;
  // Without an answer the mail stays unread, so a later `MarkRead` asks again.
  if (!marked->ResultOr(nullptr)) co_return;
  // A mail without an annex has nothing to collect, so it goes straight to the final status.
  mail->status = mail->annex ? Email::EMAIL_AVAILABLE_REWARD : Email::EMAIL_RECEIVED_REWARD;
  App::UpdateEmailNotification(mail->emailId);
}

}  // namespace

void EmailListItem::Wire(ui::Wiring& w) { w.OwnClick(&EmailListItem::OnClick); }

void EmailListItem::OnCreated() {
  App::UpdateEmailNotificationAction().Bind(this, [this](UniqueId id) {
    if (id == _userEmail.EmailId()) RefreshCellView();
  });
}

void EmailListItem::OnEnabled() {
  if (_isEmail) Start(CountDown());
}

void EmailListItem::Setup(const App::NewEmailData& mail, UniqueId currentSelected) {
  _userEmail = mail;
  // Cells are filled again with other mails, and each new mail must be able to report its own
  // expiry.
  _expired = false;
  _title->SetText(mail.Title());
  SetSelected(mail.EmailId() == currentSelected);
  RefreshCellView();
  ShowRemainingTime();
}

void EmailListItem::SetSelected(bool selected) { _emailOn->SetActive(selected); }

void EmailListItem::RefreshCellView() {
  const bool isNew = _userEmail.Status() == Email::EMAIL_UNREAD;
  _emailClosedIcon->SetActive(isNew);
  _emailOpenIcon->SetActive(!isNew);
  // The alert outlasts the reading of a mail with a reward: it goes off only once the reward has
  // been received.
  _alert->SetActive(isNew || (_userEmail.HasReward() && !_userEmail.IsReceivedStatus()));
}

Routine EmailListItem::CountDown() {
  for (;;) {
    ShowRemainingTime();
    co_await Seconds{0.5};
  }
}

void EmailListItem::ShowRemainingTime() {
  // Inbox messages have no start time, so they never show a countdown.
  _remainingTime->SetActive(_isEmail && _userEmail.StartTime().IsSet());
  if (!_remainingTime->ActiveSelf()) return;
  const TimeSpan left = App::KeptUntil(_userEmail) - App::ServerTime();
  // The countdown comes by every half second, and `_expired` makes sure that the action is raised
  // just once for each filling of the cell.
  if (left <= TimeSpan()) {
    // The list is just filling this cell, so it hears of it in the next frame.
    if (!std::exchange(_expired, true)) Invoke("Expired", 0, [this] { ExpireAction.Raise(); });
    return;
  }
  _remainingTime->SetText(
      LocalizationKey("mail.timeLeft").GetLocalized(Utils::FormatTimeSpanCountDown(left)));
  // With 23 hours left the text is coral; with exactly 24 hours it is still faint.
  _remainingTime->SetColor(*ui::Theme::ColorNamed(left.TotalDays() < 1 ? "coral" : "faint"));
}

void EmailListItem::OnClick() {
  ui::Sounds().PlayBattleButtonSound();
  SelectedAction.Raise(*this);
}

void EmailListItem::MarkRead(const App::NewEmailData& mail) {
  if (!mail.HasEmail() || mail.Status() != Email::EMAIL_UNREAD) return;
  if (mail.UserEmailData) {
    // The routine runs on the application's instance, not on a card, so it doesn't depend on a
    // card that may be refilled or switched off before the answer.
    App::GetInstance().Start(MarkOnServer(mail.UserEmailData));
    return;
  }
  // `NewEmailData::Status` reads this same key, so the id's text form must match in both places.
  // No server is asked, so the event can follow at once.
  Service<Settings>().SetInt(mail.EmailId().ToString(), mail.HasReward()
                                                            ? Email::EMAIL_AVAILABLE_REWARD
                                                            : Email::EMAIL_RECEIVED_REWARD);
  App::UpdateEmailNotification(mail.EmailId());
}
