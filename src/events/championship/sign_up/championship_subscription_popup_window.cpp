/*
 * Shows the sign-up window of the championships: the title, the state of the rounds, a countdown
 * and a strip of calendar days. Refresh reads the base championship again and rebuilds the strip;
 * it runs when the window is enabled, when the manager has new championships and when the sign-up
 * opens or closes during the first round. OnFrame watches for that last change. Joining a
 * championship takes the window out of the queue of the screen manager.
 */
#include "events/championship/sign_up/championship_subscription_popup_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/championship/screen/championship_banned_cards.h"
#include "events/championship/sign_up/championship_subscription_list.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipCalendarDayCell);
REGISTER_COMPONENT(ChampionshipSubscriptionPopupWindow);

namespace {

constexpr Color kFirstRoundDay = Color::Rgb(0xEBC732), kLaterDay = Color::Rgb(0xAEB238);
// An opacity of about 0.47.
constexpr float kOtherDaysAlpha = 120 / 255.f;

}  // namespace

void ChampionshipCalendarDayCell::Setup(int day, bool selected) {
  SetActive(true);
  ShowSelected(selected);
  _day->SetText(LocalizationKey("championship.calendarDay").GetLocalized(day));
}

void ChampionshipCalendarDayCell::SetColor(Color color) { _day->SetColor(color); }
void ChampionshipCalendarDayCell::ShowSelected(bool selected) { _selected->SetActive(selected); }

void ChampionshipSubscriptionPopupWindow::Wire(Wiring& w) {
  w.StartsHidden(_gapText, _eliminationRoundText);
}

void ChampionshipSubscriptionPopupWindow::OnCreated() {
  Window::OnCreated();
  ChampionshipManager& championships = App::ChampionshipManager();
  championships.PlayerSignedUpInChampionship.Bind(
      this, &ChampionshipSubscriptionPopupWindow::SignedUpChampionship);
  championships.ChampionshipsRefreshed.Bind(this, &ChampionshipSubscriptionPopupWindow::Refresh);
}

void ChampionshipSubscriptionPopupWindow::OnEnabled() {
  Window::OnEnabled();
  Refresh();
}

void ChampionshipSubscriptionPopupWindow::Enqueue(std::function<void()> callback, float delay) {
  App::ScreenManager()->EnqueueWindow(
      this, GameScreen::WindowPriority::High,
      [callback](auto&) {
        // none
        if (callback) callback();
      },
      delay);
}

void ChampionshipSubscriptionPopupWindow::Dequeue() { App::ScreenManager()->DequeueWindow(this); }

// The level selection now shows the championship that the player has joined.
void ChampionshipSubscriptionPopupWindow::SignedUpChampionship(UniqueId) { Dequeue(); }

void ChampionshipSubscriptionPopupWindow::Refresh() {
  // The old cells go at once, so they don't share the container with the new ones that
  // ShowCalendar adds. The exchange leaves the vector empty, even if there is no championship to
  // show.
  for (const auto& cell : std::exchange(_dayCells, {})) cell->Object().DestroyNow();
  _championship = App::ChampionshipManager().BaseChampionship();
  if (!_championship) return;
  const DateTime now = App::ServerTime();
  // Both are false between the end of the first round and the start of the second. That is when
  // the gap text appears.
  const bool isFirst = now < _championship->round1.endDate,
             isSecond = _championship->round2.startDate <= now;
  _championshipTitle->SetText(_championship->Title());
  _qualificationRoundText->SetActive(isFirst);
  _eliminationRoundText->SetActive(isSecond);
  _gapText->SetActive(!isFirst && !isSecond);
  ui::StartCountdown(_endingTimeText, _championship->round1.endDate);
  ShowCalendar();
}

void ChampionshipSubscriptionPopupWindow::ShowCalendar() {
  const ChampionshipRoundData &first = _championship->round1, &second = _championship->round2;
  const DateTime now = App::ServerTime();
  const bool isFirst = now < first.endDate, isSecond = second.startDate <= now;
  // A part of a day gets a cell of its own: 6.5 days from the first start to the second end give 7
  // cells.
  const int days = CeilToInt(static_cast<float>((second.endDate - first.startDate).TotalDays()));
  for (int number = 1; number <= days; ++number) {
    const DateTime day = first.startDate.AddDays(number - 1);
    // The start of the day decides. If the first round lasts exactly 3 days, cells 1 to 3 belong
    // to it, and cell 4 starts at its end and counts as later. Days in the gap between the rounds
    // are later days too, and are lit with the second round.
    const bool inFirst = day < first.endDate;
    const bool running = inFirst ? isFirst : isSecond;
    // Days are counted from the start time of the first round, not from midnight.
    const bool today = running && day <= now && first.startDate.AddDays(number) > now;
    ChampionshipCalendarDayCell& cell = Instantiate(_dayCell, _callendarContainer.Get());
    _dayCells.emplace_back(&cell);
    cell.Setup(number, running);
    cell.SetColor(!inFirst ? kLaterDay
                  : today  ? kFirstRoundDay
                           : kFirstRoundDay.WithAlpha(kOtherDaysAlpha));
  }
}

void ChampionshipSubscriptionPopupWindow::OnFrame() {
  if (!_championship) return;
  const bool signable = _championship->Signable();
  if (_remainingTime->ActiveSelf() != signable) _remainingTime->SetActive(signable);
  // The exchange runs only once the first round has started, so _wasSignable stays false until
  // then. The first frame after the start therefore refreshes once if the sign-up is open, and the
  // closing of the sign-up refreshes again.
  if (_championship->round1.Started() && std::exchange(_wasSignable, signable) != signable)
    Refresh();
}
