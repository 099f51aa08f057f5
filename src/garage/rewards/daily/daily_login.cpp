/*
 * Fetches the daily login calendar after each server sync, once it is unlocked, and claims today's
 * reward with the same request, whose second argument tells a claim from a plain fetch. The static
 * functions hold the calendar's rules, so that the panel button and the windows judge a day alike.
 * Neither keeps a calendar of its own: they read the current one and redraw when it changes.
 */
#include "garage/rewards/daily/daily_login.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/requests/check_in.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/world/component_class.h"
#include "events/event_state.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/daily/daily_login_window.h"
#include "garage/right_panel/right_bar_button.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

LIVES_WITH_GARAGE(DailyLogin);

namespace {

constexpr int kBattlesForDailyLogin = 2;
// The index of the missed day to make up for, when there is none.
constexpr int kNoMissedDay = -1;

}  // namespace

// The calendar's entry in the right panel. It glows while today's reward waits.
class DailyLoginButton final : public RightBarButton {
  void Wire(Wiring& w) override { w.OwnClick(DailyLogin::ShowWindow); }
  void OnCreated() override { App::DailyLoginChanged().Bind(this, &DailyLoginButton::Refresh); }

  bool HasReward() override {
    const auto calendar = App::DailyCheckInResult();
    return calendar && DailyLogin::CanClaim(*calendar);
  }

  // Every connect drops the calendar for a moment, and the button stays meanwhile.
  void Refresh() override {
    const auto calendar = App::DailyCheckInResult();
    // Without a calendar a visible button stays visible and a hidden one stays hidden, but a
    // locked calendar hides it in either case. The alert and the note then keep their last state.
    SetCanShow(DailyLogin::IsUnlocked() && (calendar || CanShow()));
    if (!calendar) return;
    _alert->SetActive(HasReward());
    _note->SetText(
        LocalizationKey(HasReward() ? "dailyLogin.ready" : "dailyLogin.tomorrow").GetLocalized());
  }

  Ref<SceneObject> _alert;
  Ref<Text> _note;
  FIELDS_AND(RightBarButton, _alert, _note)
};

REGISTER_COMPONENT(DailyLoginButton);
RIGHT_BAR_BUTTON(DailyLogin, DailyLoginButton);

void DailyLogin::OnStart() {
  const auto refresh = [this] {
    if (IsUnlocked() && App::IsMetagameConnected()) Refresh();
  };
  App::ServerSyncDone().Bind(this, refresh);
  // If a sync is still awaited, its event will do the refresh. Otherwise that event may already
  // have passed, so the refresh runs now.
  if (!App::AwaitsServerSync()) refresh();
}

TaskPtr<DailyLogin::Answer> DailyLogin::Fetch() {
  return App::GetDailyCheckinResponse(kNoMissedDay, false);
}

bool DailyLogin::IsUnlocked() {
  const auto& rules = App::UserProfileData().DailyCheckinReward();
  return rules && rules->config.enabled &&
         App::UserProfile().Stats().Battles >= kBattlesForDailyLogin;
}

bool DailyLogin::IsCollected(const Calendar& calendar, int day) {
  return std::ranges::count(calendar.collectedList, day) > 0;
}

bool DailyLogin::CanClaim(const Calendar& calendar) {
  // currentNumber is today's index, counted from 0. It is negative before the calendar starts,
  // when nothing can be claimed.
  return calendar.currentNumber >= 0 && !IsCollected(calendar, calendar.currentNumber);
}

DateTime DailyLogin::NextDay(const Calendar& calendar) {
  if (calendar.currentNumber < 0) return DateTime::Parse(calendar.startDate).value_or(DateTime());
  const int zone = calendar.lastUpdateTimezoneOffset;
  // Midnight is found in the player's time and then shifted back. With an offset of 120 minutes,
  // 23:00 on the 5th is 01:00 on the 6th for the player; the next midnight starts the 7th, which
  // is 22:00 on the 6th in server time.
  return App::ServerTime().AddMinutes(zone).AddDays(1).Date().AddMinutes(-zone);
}

void DailyLogin::ClaimToday(const Ref<Button>& button) {
  App::Claim<Answer>(
      this, {.button = button,
             .request = [] { return App::GetDailyCheckinResponse(kNoMissedDay, true); },
             .pay =
                 [](const Answer& answer) {
                   App::ClaimEmailAnnexRewards(answer->reward, answer->chests, "DailyLogin");
                   // From here on TryCollectTutorialPackReward grants nothing.
                   App::UserProfile().SetDailyCheckInTutorialDone(true);
                 },
             // The server may have paid although its answer was lost.
             .failed = App::ResyncServer});
}

void DailyLogin::ShowWindow() {
  const auto calendar = App::DailyCheckInResult();
  // Before a calendar has come the month's window opens, and its Show asks for one.
  if (calendar && calendar->newPlayer)
    App::ScreenManager()->AppendWindow(ui::Get<NewPersonDailyLoginWindow>());
  else
    App::ScreenManager()->AppendWindow(ui::Get<DailyLoginWindow>());
}
