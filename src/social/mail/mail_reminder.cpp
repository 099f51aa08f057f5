// Tells the player which letters have brought him a reward, and which of them run out.
#include "app/clock.h"
#include "app/managers.h"
#include "app/menus/gate.h"
#include "app/overlays.h"
#include "app/services.h"
#include "core/text/time_texts.h"
#include "garage/home/garage_home.h"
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

bool IsOn(const ui::AnyKey& screen) {
  const GameScreen::ScreenManager* screens = App::ScreenManager();
  return screens && screens->IsActiveScreen(screen);
}

bool IsAtHome() { return IsOn(Screens::GarageHome) && App::Connecting() == 0; }

// The player is at home, without a lesson, a popup, one that is about to open, or another notice.
// Or he reads his letters by himself.
bool IsUndisturbed() {
  if (Service<ui::PopupGate>().TutorialRunning()) return false;
  return IsOn(Screens::MailboxScreen) ||
         (IsAtHome() && !App::ScreenManager()->HasWindowSchedule() &&
          ui::Get<NotificationsController>()->Notifications().empty());
}

bool Waits(UniqueId letter) {
  return std::ranges::any_of(App::MailboxDatas(), [letter](const App::NewEmailData& mail) {
    return mail.EmailId() == letter && !mail.IsReceivedStatus();
  });
}

class MailReminder final : public Component {
  struct Notice {
    UniqueId letter;
    std::string text;
  };

  void OnCreated() override {
    App::UpdateEmailNotificationAction().Bind(this, [this] {
      if (!_telling.IsRunning()) _telling = Start(Tell());
    });
  }

  // One notice at a time, because leaving the home also ends those that wait for their turn.
  Routine Tell() {
    do {
      co_await WaitUntil(IsUndisturbed);
      co_await Seconds{kPause};
    } while (!IsUndisturbed() || TellNext());
  }

  // False once there is none left.
  bool TellNext() {
    if (IsOn(Screens::MailboxScreen)) _notices.clear();
    std::erase_if(_notices, [](const Notice& notice) { return !Waits(notice.letter); });
    if (_notices.empty()) FindNotices();
    if (_notices.empty()) return false;
    const Notice notice = _notices.front();
    _notices.erase(_notices.begin());
    App::GameEventsController().Invite(
        notice.text, "mail", App::ShowMailbox,
        {.stands = [letter = notice.letter] { return IsAtHome() && Waits(letter); }});
    return true;
  }

  void FindNotices() {
    // The gate holds the date of the newest letter that the player has been told of.
    const App::Gate told("MailRewardTold"), warned("MailRewardEnds");
    const DateTime last = told.ClosedUntil().value_or(DateTime());
    const bool warns = warned.IsOpen();
    const bool readsMail = IsOn(Screens::MailboxScreen);
    DateTime newest = last;
    for (const App::NewEmailData& mail : App::MailboxDatas()) {
      if (!mail.UserEmailData || !mail.HasReward() || mail.IsReceivedStatus()) continue;
      const TimeSpan left = App::KeptUntil(mail) - App::ServerTime();
      const bool ends = left.TotalDays() < kDaysOfWarning;
      const bool isNew =
          mail.Status() == HandlerResponses::Email::EMAIL_UNREAD && mail.StartTime() > last;
      newest = std::max(newest, mail.StartTime());
      if (readsMail || !(isNew || (ends && warns)) || _notices.size() == kMostToasts) continue;
      if (ends) warned.CloseForToday();
      _notices.push_back({mail.EmailId(),
                          ends ? LocalizationKey("mail.runsOut")
                                     .GetLocalized(mail.Title(), Utils::FormatTimeSpanShorter(left))
                               : mail.Title()});
    }
    if (newest > last) told.CloseUntil(newest);
  }

  std::vector<Notice> _notices;  // Still to be shown. They wait through a battle, too.
  RoutineHandle _telling;
};

}  // namespace

LIVES_WITH_APPLICATION(MailReminder);
