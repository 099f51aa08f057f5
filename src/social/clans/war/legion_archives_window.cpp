/*
 * Shows the war status above the player's clan's past wars, with a button for results while
 * rewards are waiting. Show loads the history and then calls Setup, which the two update events
 * call again as long as the window is enabled.
 */
#include "social/clans/war/legion_archives_window.h"

#include "app/session.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_war_strips.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/war/clan_war_fighting.h"
#include "social/clans/war/history/legion_window.h"
#include "social/clans/war/war_facts.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionArchivesWindow);

namespace {

const ClanPage kArchivesPage({.tab = SocialTab::CampaignArchives,
                              .window = [] { return ui::Get<LegionArchivesWindow>(); }});

}  // namespace

void LegionArchivesWindow::Wire(Wiring& w) {
  w.Click(_resultsButton, &LegionArchivesWindow::ShowClanWarResults);
}

void LegionArchivesWindow::OnEnabled() {
  App::ClanWarUpdated().Bind(this, &LegionArchivesWindow::Setup);
  App::ClanWarRewardsUpdated().Bind(this, &LegionArchivesWindow::Setup);
}

void LegionArchivesWindow::OnDisabled() {
  Window::OnDisabled();
  // Takes back what OnEnabled bound; otherwise each reopening would add another handler.
  App::ClanWarUpdated().RemoveAll(this);
  App::ClanWarRewardsUpdated().RemoveAll(this);
}

void LegionArchivesWindow::Show() {
  Window::Show();
  OpenClanWarHistory();
}

void LegionArchivesWindow::OpenClanWarHistory() {
  // If the history is open, this reloads it at once. If it is closed, only the id is stored, and
  // the Show below leads to its OnEnabled, which loads.
  ClanWarHistoryContent->SetupClanId(App::UserProfile().ClanId());
  if (!ClanWarHistoryContent->Active()) ClanWarHistoryContent->Show();
  Setup();
}

void LegionArchivesWindow::Setup() {
  _clanWarFighting->Show();
  _resultsButton->SetActive(App::HasClanWarRewards());
}

void LegionArchivesWindow::ShowClanWarResults() {
  App::ShowClanWarResultsScreen();
  ui::Sounds().PlayBattleButtonSound();
}
