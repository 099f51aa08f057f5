// Tells the player which letters have brought him a reward, and which of them run out.
#include "app/clock.h"
#include "app/managers.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "core/text/time_texts.h"
#include "garage/toasts/game_events_controller.h"
#include "social/mail/mail.h"
#include "social/mail/mail_entries.h"
#include "social/mail/window/mailbox_window.h"
#include "ui/screen_hooks.h"
#include "ui/screen_manager.h"

namespace {

constexpr size_t kMostToasts = 3;
constexpr double kDaysOfWarning = 3;
constexpr float kPause = 2;  // The popups of a visit are queued meanwhile.

// Neither a lesson nor a popup nor, at home, one that is about to open.
bool IsUndisturbed() {
  if (Service<ui::PopupGate>().TutorialRunning()) return false;
  const GameScreen::ScreenManager* screens = App::ScreenManager();
  if (!screens || !screens->Top() || screens->Top()->IsAppended()) return false;
  return screens->Top() != &screens->BootScreen() || !screens->HasWindowSchedule();
}

bool Waits(UniqueId letter) {
  return std::ranges::any_of(App::MailboxDatas(), [letter](const App::NewEmailData& mail) {
    return mail.EmailId() == letter && !mail.IsReceivedStatus();
  });
}

class MailReminder final : public Component {
  void OnCreated() override {
    App::UpdateEmailNotificationAction().Bind(this, [this] {
      if (!_telling.IsRunning()) _telling = Start(Tell());
    });
  }

  Routine Tell() {
    do {
      co_await WaitUntil(IsUndisturbed);
      co_await Seconds{kPause};
    } while (!IsUndisturbed());

    // The gate holds the date of the newest letter that the player has been told of.
    const App::Gate told("MailRewardTold"), warned("MailRewardEnds");
    const DateTime last = told.ClosedUntil().value_or(DateTime());
    const bool warns = warned.IsOpen();
    const bool readsMail = App::ScreenManager()->IsActiveScreen(Screens::MailboxScreen);
    DateTime newest = last;
    size_t toasts = 0;
    for (const App::NewEmailData& mail : App::MailboxDatas()) {
      if (!mail.UserEmailData || !mail.HasReward() || mail.IsReceivedStatus()) continue;
      const TimeSpan left = App::KeptUntil(mail) - App::ServerTime();
      const bool ends = left.TotalDays() < kDaysOfWarning;
      const bool isNew =
          mail.Status() == HandlerResponses::Email::EMAIL_UNREAD && mail.StartTime() > last;
      newest = std::max(newest, mail.StartTime());
      if (readsMail || !(isNew || (ends && warns)) || toasts == kMostToasts) continue;
      ++toasts;
      if (ends) warned.CloseForToday();
      App::GameEventsController().Invite(
          ends ? LocalizationKey("mail.runsOut")
                     .GetLocalized(mail.Title(), Utils::FormatTimeSpanShorter(left))
               : mail.Title(),
          "mail", App::ShowMailbox,
          {.stands = [letter = mail.EmailId()] { return Waits(letter); }});
    }
    if (newest > last) told.CloseUntil(newest);
  }

  RoutineHandle _telling;
};

}  // namespace

LIVES_WITH_GARAGE(MailReminder);
