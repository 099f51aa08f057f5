#include "events/check_in/check_in_day.h"

#include "app/clock.h"
#include "app/managers.h"
#include "app/requests/check_in.h"
#include "app/session.h"
#include "events/check_in/check_in_rewards_manager.h"
#include "events/event_state.h"
#include "metagame/records/events/check_in.h"

DateTime NextCheckInDay(const HandlerResponses::Metagame::CheckInResult& result) {
  const int zone = result.lastUpdateTimezoneOffset;
  return App::ServerTime().AddMinutes(zone).Date().AddDays(1).AddMinutes(-zone);
}

// Fetches both calendars again at midnight, whether their windows are open or not.
class CheckInDayWatcher final : public Component {
  void OnCreated() override {
    App::CheckInResultUpdated().Bind(this, &CheckInDayWatcher::Arm);
    Arm();
  }

  void Arm() {
    // The client's idea of the server's time may be a little ahead.
    constexpr TimeSpan kMargin = TimeSpan::FromSeconds(1);
    const auto& result = App::CheckInResult();
    _due = NextCheckInDay(result ? *result : HandlerResponses::Metagame::CheckInResult()) + kMargin;
  }

  void OnFrame() override {
    if (App::ServerTime() < _due || !App::IsMetagameConnected()) return;
    Arm();
    if (App::CheckInResult() && App::CheckInResult()->enabled) App::GetCheckinInfo(false);
    App::Get<CheckInRewardsManager>().Fetch();
  }

  DateTime _due;
};

LIVES_WITH_GARAGE(CheckInDayWatcher);
