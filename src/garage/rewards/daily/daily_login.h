#pragma once

#include "app/managers.h"
#include "app/menus/feed.h"
#include "metagame/records/events/check_in.h"
#include "ui/fwd.h"

// Keeps the daily login calendar, `App::DailyCheckInResult()`, fresh, and claims today's reward. It
// lives with the garage.
class DailyLogin final : public Component {
 public:
  using Calendar = HandlerResponses::Metagame::DailyCheckInResult;

  // Whether the calendar is switched on, and the player has fought enough battles to see it.
  static bool IsUnlocked();
  static bool IsCollected(const Calendar& calendar, int day);
  static bool CanClaim(const Calendar& calendar);
  // The player's next midnight, or the calendar's start if that is still ahead.
  static DateTime NextDay(const Calendar& calendar);

  // The task tells whether a calendar has come.
  TaskPtr<bool> Refresh() { return _feed.Refresh(); }
  // Books and shows the reward. The button is off meanwhile.
  void ClaimToday(const Ref<Button>& button);
  // Opens the window that suits the calendar.
  static void ShowWindow();

 private:
  using Answer = std::shared_ptr<Calendar>;

  void OnStart() override;
  static TaskPtr<Answer> Fetch();

  App::Feed<Answer> _feed{{.request = Fetch, .expires = [](const Answer& answer) {
                             return answer->enabled ? NextDay(*answer) : DateTime();
                           }}};
};
