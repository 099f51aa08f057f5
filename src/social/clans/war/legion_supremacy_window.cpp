/*
 * Shows the timetable of the week's two wars and the clan's part in it. UpdateWarStatus works
 * everything out anew from the server's time: it finds the current war and its neighbour, puts
 * them in order, and writes times, colours, status and sign-up button. Show calls it at once and a
 * timer repeats it every second while the window is enabled, so no stage is remembered between
 * calls.
 */
#include "social/clans/war/legion_supremacy_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "social/clans/clan_state.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/war/rewards/clan_war_rewards_popup.h"
#include "social/clans/war/war_facts.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionSupremacyWindow);

namespace {

// Fetched by key and not by type, because the same window type also serves the screen
// Screens::ClanWar.
const ClanPage kSchedulePage({.tab = SocialTab::CampaignSupremacy, .window = [] {
                                return Ref<GameScreen::Window>(ClanPageSupremacy.Get());
                              }});

}  // namespace

bool LegionSupremacyWindow::ClanWarPanelDisabled() { return !App::HasClanWar(); }

void LegionSupremacyWindow::Wire(Wiring& w) {
  w.Control("Rewards", &LegionSupremacyWindow::ShowRewardpanel);
  w.Click(_signUpButton, [] {
    if (!App::ScreenManager()->IsActiveScreen(Screens::Social))
      App::ScreenManager()->ShowScreen(Screens::Social);
    ui::Get<SocialWindow>()->ShowCampaignParticipation();
  });
}

// Stages may change while the player looks.
void LegionSupremacyWindow::OnEnabled() {
  // The first repeat comes after a second; until then the page shows what Show has drawn.
  InvokeRepeating("UpdateWarStatus", 1, 1, [this] { UpdateWarStatus(); });
}

void LegionSupremacyWindow::OnDisabled() {
  Window::OnDisabled();
  CancelAllInvokes();
}

void LegionSupremacyWindow::Show() {
  Window::Show();
  UpdateWarStatus();
}

void LegionSupremacyWindow::UpdateWarStatus() {
  const ClanWarWeek week = ClanWarWeek::At(App::ServerTime());
  // The moment the next sign-up begins already belongs to the following war, and one second before
  // this war's start still belongs to the previous one. ClanWarWeek::At turns either moment into
  // that war's times.
  const DateTime next = week.nextParticipation;
  // The other war of the week: the next one during the first, and the last one during the second.
  const ClanWarWeek other = ClanWarWeek::At(week.inCycleOne ? next : week.start.AddSeconds(-1));
  // Whatever is running, one refers to the first war and two to the second, so each stays with its
  // own labels.
  const ClanWarWeek &one = week.inCycleOne ? week : other, &two = week.inCycleOne ? other : week;
  const std::array first{_stageOneParticipationTimeTipsText, _stageOneWarTimeTipsText,
                         _stageOneInSettlementTimeTipsText},
      second{_stageTwoParticipationTimeTipsText, _stageTwoWarTimeTipsText,
             _stageTwoinSettlementTimeTipsText};
  const auto show = [&](const auto& labels, const ClanWarWeek& round, bool current) {
    // Four borders enclose three stages: stage 0 runs from the first to the second, and the last
    // ends where the next sign-up starts.
    const DateTime borders[] = {round.start, round.warStart, round.resultsStart,
                                round.nextParticipation};
    // Compared with the label index, so the values of ClanWarStage must follow the order of the
    // labels. With 1 running, label 0 is over, 1 in progress and 2 not started. Labels of the war
    // that is not current all take _notStartedColor.
    const int running = static_cast<int>(week.stage);
    for (int stage = 0; stage < std::ssize(labels); ++stage) {
      labels[stage]->SetText(TimesText(borders[stage], borders[stage + 1]));
      labels[stage]->SetColor(!current || stage > running ? _notStartedColor
                              : stage == running          ? _inProgressColor
                                                          : _timeOverColor);
    }
  };
  show(first, one, week.inCycleOne);
  show(second, two, week.inCycleTwo);
  _firstRoundText->SetColor(week.inCycleOne ? _roundSelectedColor : _roundNormalColor);
  _secondRoundText->SetColor(week.inCycleTwo ? _roundSelectedColor : _roundNormalColor);
  _statusText->SetText(StatusText(week));
  // Offered only while sign-up is open and the clan has not joined.
  _signUpButton->SetActive(App::IsClanWarSignUp() && !App::ClanWarParticipation());
}

std::string LegionSupremacyWindow::StatusText(const ClanWarWeek& week) const {
  // Tested first, because during sign-up a missing war does not yet mean that the clan stays out.
  if (week.stage == Stage::Participation)
    return (App::ClanWarParticipation() ? _signedUpKey : _registeringKey).GetLocalized();
  if (ClanWarPanelDisabled()) return _notRegisteredKey.GetLocalized();
  return (week.stage == Stage::InBattle ? _inBattleKey : _inSettlementKey).GetLocalized();
}

// "Mon 00:00:00 - Mon 23:59:59", by the server's clock, as the times of all players.
std::string LegionSupremacyWindow::TimesText(DateTime from, DateTime to) const {
  const auto text = [](DateTime time) {
    // The weekday's number completes the key: a value of 3 looks up "clanWar.day3".
    const LocalizationKey day(fmt::format("clanWar.day{}", static_cast<int>(time.DayOfWeek())));
    return fmt::format("{} {}", day.GetLocalized(), time.Format("HH:mm:ss"));
  };
  // A stage ends just before the next begins. A border at Monday 00:00:00 is shown as Sunday
  // 23:59:59, so neighbouring stages do not share a moment.
  return fmt::format("{} - {}", text(from), text(to.AddSeconds(-1)));
}

void LegionSupremacyWindow::ShowRewardpanel() {
  const auto popup = ui::Get<ClanWarRewardsPopUp>();
  // Filled before it is appended, so it opens with its content; the pointer is null without a war.
  popup->Init(App::ClanWar().get());
  App::ScreenManager()->AppendWindow(popup);
}
