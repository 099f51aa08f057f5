/*
 * Runs the clan's help window, in which an info panel with the leagues can take the place of the
 * requests. Events from the manager, the profile and the warnings controller are acted on just
 * while the window is shown, and Show catches up on the league and the badge. The badge is for
 * requests behind a closed tab; while the tab is open, the help events record a visit instead.
 */
#include "social/clans/help/legion_help_window.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "data/progress/league_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/upgrades/store_warnings_controller.h"
#include "profile/local_profile.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/help/clan_help_panel.h"
#include "social/clans/page/clan_pages.h"
#include "social/leagues/league_help_item.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionHelpWindow);

namespace {

const ClanPage kHelpPage({.tab = SocialTab::Accelerate,
                          .window = [] { return ui::Get<LegionHelpWindow>(); },
                          .stepBack =
                              [] {
                                const auto window = ui::Get<LegionHelpWindow>();
                                // Stepping back closes an open info panel and returns true. With
                                // the requests already shown there is nothing to close, so it
                                // returns false.
                                if (window->isHelpPanel()) return false;
                                window->CloseHelpInfoPanel();
                                return true;
                              }});

}  // namespace

// OnCreated sets up _tabObjects[0], so there has to be one entry.
void LegionHelpWindow::Defaults() { _tabObjects.resize(1); }

void LegionHelpWindow::Wire(Wiring& w) {
  w.StartsHidden(_clanHelpInfoPanel);
  w.Click(_infoBtn, &LegionHelpWindow::OpenHelpInfoPanel);
  w.Click(_closeInfoBtn, &LegionHelpWindow::CloseHelpInfoPanel);
}

void LegionHelpWindow::OnCreated() {
  Window::OnCreated();
  _tabObjects[0]->Setup(std::string(CLAN_HELP), "clanHelp.requests", nullptr);
  _tabObjects[0]->SetIcon("clan");
  _tabObjects[0]->ActivateRaw();
  for (const Ref<TabObject>& tab : _tabObjects)
    tab->RegisterOnClickCallback([this](const std::string& key) { TabClick(key); });
  for (int i = App::Leagues().Count() - 1; i >= 0; --i) {
    LeagueHelpItem& row = Instantiate(_cellView, _cellParent.Get());
    row.SetActive(true);
    row.Setup(App::Leagues()[i]);
    _cellList.push_back(&row);
  }

  // Wraps a method so that it runs just while the window is shown. The returned lambda copies the
  // window pointer and the method pointer, so it does not depend on this local helper.
  const auto whileShown = [this](void (LegionHelpWindow::*call)()) {
    return [this, call] {
      if (ActiveInHierarchy()) (this->*call)();
    };
  };
  // whileShown is captured by copy, because the callback may run for a later profile, after
  // OnCreated has returned.
  App::FollowProfile(this, [this, whileShown](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, whileShown(&LegionHelpWindow::ClanUpdated));
  });
  ClanHelpManager& help = App::ClanHelpManager();
  help.ClanHelpsLoaded.Bind(this, whileShown(&LegionHelpWindow::NoNewHelpRequests));
  help.ClanHelpChanged.Bind(this, whileShown(&LegionHelpWindow::NoNewHelpRequests));
  StoreWarningsController& warnings = App::Get<StoreWarningsController>();
  warnings.HasNewHelpRequests.Bind(this, whileShown(&LegionHelpWindow::HasNewHelpRequests));
  warnings.NoNewHelpRequests.Bind(this, whileShown(&LegionHelpWindow::NoNewHelpRequests));
}

void LegionHelpWindow::OnDisabled() {
  Window::OnDisabled();
  // This goes back to the requests, so that the next opening does not start on the info panel.
  CloseHelpInfoPanel();
}

void LegionHelpWindow::Show() {
  Window::Show();
  UpdateLeagueInfo();
  // Despite its name, this works out the badge from the current requests, which may have changed
  // while events were ignored.
  NoNewHelpRequests();
}

void LegionHelpWindow::UpdateLeagueInfo() {
  const Def<LeagueData>& own = App::UserProfile().League();
  if (!own) return;
  _leagueText->SetText(own->Title());
  _leagueIcon->SetSprite(own->Sprite());
  for (const Ref<LeagueHelpItem>& row : _cellList)
    row->SetSelected(row->League()->UniqueId() == own->UniqueId());
}

bool LegionHelpWindow::HasHelpRequests() { return SocialWindow::HasHelpRequests(); }

void LegionHelpWindow::SetNotificationState(bool state, std::string_view key) {
  // A key that no tab has is ignored.
  const auto tab = std::ranges::find(_tabObjects, key, [](const auto& one) { return one->Key(); });
  if (tab != _tabObjects.end()) (*tab)->SetNotificationBadgeState(state);
}

TabObject* LegionHelpWindow::ClanTabIsActive() const {
  for (const Ref<TabObject>& tab : _tabObjects)
    if (tab->Key() == CLAN_HELP && tab->IsActive()) return tab.Get();
  return nullptr;
}

void LegionHelpWindow::TabClick(const std::string& key) {
  for (const Ref<TabObject>& tab : _tabObjects) {
    if (tab->Key() != key) {
      tab->DeactivateRaw();
      continue;
    }
    if (key == CLAN_HELP) {
      // Opening the requests counts as seeing them, so the visit is recorded and the badge cleared
      // together.
      App::ClanHelpManager().UpdateLastTimeVisited();
      tab->SetNotificationBadgeState(false);
    }
    tab->ActivateRaw();
  }
}

// If the tab with the requests is open, they count as seen.
void LegionHelpWindow::NoNewHelpRequests() {
  if (ClanTabIsActive()) App::ClanHelpManager().UpdateLastTimeVisited();
  // The badge lights when the tab is closed and requests are waiting; both must hold.
  SetNotificationState(!ClanTabIsActive() && HasHelpRequests(), CLAN_HELP);
}

void LegionHelpWindow::HasNewHelpRequests() {
  if (ClanTabIsActive()) App::ClanHelpManager().UpdateLastTimeVisited();
  // Unlike NoNewHelpRequests, this relies on the event for the fact that requests are waiting and
  // does not ask HasHelpRequests.
  SetNotificationState(!ClanTabIsActive(), CLAN_HELP);
}

// If the player has left the clan, the clan's page has already closed this window.
void LegionHelpWindow::ClanUpdated() {
  if (!App::UserProfile().HasClan()) CloseHelpInfoPanel();
}

void LegionHelpWindow::OpenHelpInfoPanel() {
  _clanHelpPanel->SetActive(false);
  _clanHelpInfoPanel->SetActive(true);
}

void LegionHelpWindow::CloseHelpInfoPanel() {
  _clanHelpInfoPanel->SetActive(false);
  _clanHelpPanel->SetActive(true);
}

// Opening and closing the info panel switch both panels together, so this one flag tells which is
// shown.
bool LegionHelpWindow::isHelpPanel() const { return _clanHelpPanel->ActiveSelf(); }
