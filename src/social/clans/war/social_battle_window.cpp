/*
 * Keeps the war's tab in step with the week, the session and the battles that can be joined.
 * RefreshWarStatusInfo derives the whole display afresh from the server's time and the session,
 * and keeps no state of its own. Show calls it at once; after that, a timer and two events do so
 * for as long as the window is enabled. ShowClanWar makes the same choice as the main button's
 * text, so the two have to be changed together.
 */
#include "social/clans/war/social_battle_window.h"

#include "app/clock.h"
#include "app/services.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_war_strips.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/war/clan_war_controller.h"
#include "social/clans/war/clan_war_fighting.h"
#include "social/clans/war/sync_battle_invitation.h"
#include "social/clans/war/war_facts.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialBattleWindow);

namespace {

// The window is looked up by a function, since no window exists yet when this constant is built at
// the start of the program.
const ClanPage kWarPage({.tab = SocialTab::Campaign,
                         .window = [] { return ui::Get<SocialBattleWindow>(); },
                         .hasAlert = &SocialBattleWindow::HasAlert});

}  // namespace

bool SocialBattleWindow::HasAlert() {
  // Members waiting in the lobby raise the alert as well, even without rewards.
  return App::HasClanWarRewards() || !SyncBattleInvitation::MembersInLobby().empty();
}

void SocialBattleWindow::Wire(Wiring& w) {
  // Turns a method of SocialWindow into a click handler. The window is fetched at the click, so it
  // need not exist while this one is wired.
  const auto show = [](void (SocialWindow::*tab)()) {
    return [tab] { (*ui::Get<SocialWindow>().*tab)(); };
  };
  w.Click(_mainButton, &SocialBattleWindow::ShowClanWar);
  w.Click(_collectButton, &App::ShowClanWarResultsScreen);
  w.Click(_lockedTipsButton, &SocialBattleWindow::ShowLockedTips);
  w.Click(_scheduleButton, show(&SocialWindow::ShowCampaignSupremacy));
  w.Control("Archives", show(&SocialWindow::ShowCampaignArchives));
}

void SocialBattleWindow::OnEnabled() {
  const auto refresh = [this] { RefreshWarStatusInfo(); };
  // The stage changes with the clock, and neither event below tells of that, so the display is
  // checked every second.
  InvokeRepeating("RefreshWarStatusInfo", 1, 1, refresh);
  App::ClanWarRewardsUpdated().Bind(this, refresh);
  App::ClanWarParticipationUpdated().Bind(this, refresh);
}

void SocialBattleWindow::OnDisabled() {
  Window::OnDisabled();
  // Undoes what OnEnabled has set up. Otherwise each new enabling would add another timer and
  // another pair of handlers.
  CancelAllInvokes();
  App::ClanWarRewardsUpdated().RemoveAll(this);
  App::ClanWarParticipationUpdated().RemoveAll(this);
}

void SocialBattleWindow::Show() {
  Window::Show();
  // The score grows all the time, and the server tells of it only when it is asked.
  if (auto* controller = App::Find<ClanWarController>()) controller->UpdateClanWar();
  _fighting->Show();
  // The timer first fires after a second, so the window is filled here at once.
  RefreshWarStatusInfo();
}

void SocialBattleWindow::RefreshWarStatusInfo() {
  using enum ClanWarStage;
  const ClanWarWeek week = ClanWarWeek::At(App::ServerTime());
  const bool hasWar = App::HasClanWar();
  // Signing up needs no war yet, while the other two stages do. Without a war, none of the three
  // panels shows after the sign-up.
  _registering->SetActive(week.stage == Participation);
  _inBattle->SetActive(week.stage == InBattle && hasWar);
  _inSettlement->SetActive(week.stage == InSettlement && hasWar);
  _redFlag->SetActive(week.stage == InBattle && hasWar);
  _greenFlag->SetActive(week.stage == Participation || (week.stage == InSettlement && hasWar));
  // Counts down to the end of the current stage, whether or not the clan has a war.
  ui::StartCountdown(_stageTime, week.stage == Participation ? week.warStart
                                 : week.stage == InBattle    ? week.resultsStart
                                                             : week.nextParticipation);
  const bool hasBattles = SyncBattleInvitation::HasBattles();
  _syncBattles->SetActive(hasBattles);
  _waits->SetActive(App::RoleInClanWar() == App::ClanWarRole::Waits);
  // The invitation is refreshed only after it has been switched on, and not at all without
  // battles. Its answer tells whether the player can join one now.
  const bool canBattle = hasBattles && _syncBattles->Refresh();
  const bool canCollect = App::HasClanWarRewards();
  _collectButton->SetActive(canCollect);
  // The main button steps back in style when there is a chest to collect or a battle to join, so
  // that the more urgent button stands out.
  ui::Theme::Apply(*_mainButton, canCollect || canBattle ? ui::Theme::ButtonStyle::Secondary
                                                         : ui::Theme::ButtonStyle::Primary);
  // A sign-up counts only during its own stage, and a war only after it. At most one of the two is
  // true, and if neither is, the button leads to the schedule.
  const bool signedUp = week.stage == Participation && App::ClanWarParticipation();
  const bool hasDetails = week.stage != Participation && hasWar;
  _mainText->SetText((signedUp     ? _signedUpKey
                      : hasDetails ? _detailsKey
                                   : _overviewKey)
                         .GetLocalized());
  // This button is hidden if the main button already opens the schedule.
  _scheduleButton->SetActive(signedUp || hasDetails);
}

void SocialBattleWindow::ShowClanWar() {
  SocialWindow& page = *ui::Get<SocialWindow>();
  // The stage is worked out again at the click, since the displayed one may be up to a second old.
  const bool signsUp = ClanWarWeek::At(App::ServerTime()).stage == ClanWarStage::Participation;
  // A clan that has not signed up, or has no war in the later stages, has no page of its own to
  // see and gets the schedule.
  if (signsUp ? !App::ClanWarParticipation() : !App::HasClanWar())
    return page.ShowCampaignSupremacy();
  signsUp ? page.ShowCampaignParticipation() : page.ShowCampaignDetails();
}

void SocialBattleWindow::ShowLockedTips() {
  App::GameEventsController().PlainTextPrompt(_lockedTipsKey.GetLocalized());
}
