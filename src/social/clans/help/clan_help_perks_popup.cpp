/*
 * Lists the leagues, marks the player's own, scrolls to it and shows its name and icon. OnStart
 * creates the rows once and then calls Show, which updates the marks and the parts that depend on
 * having a clan. A player without a clan gets a button that closes the popup and leads to the clan
 * page.
 */
#include "social/clans/help/clan_help_perks_popup.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "data/progress/league_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "profile/local_profile.h"
#include "social/clans/social_window.h"
#include "social/leagues/league_help_item.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanHelpPerksPopup);
REGISTER_COMPONENT(ButtonHelpRequested);

void ClanHelpPerksPopup::Wire(Wiring& w) {
  w.Click(_joinClanButton, &ClanHelpPerksPopup::ShowJoinClan);
}

// The highest league comes first.
void ClanHelpPerksPopup::OnStart() {
  for (int i = App::Leagues().Count() - 1; i >= 0; --i) {
    LeagueHelpItem& row = Instantiate(_leagueRow, _leagueParent.Get());
    row.SetActive(true);
    row.Setup(App::Leagues()[i]);
    _leagues.push_back(&row);
  }
  // Show has to follow the loop, because without rows it would have nothing to select or scroll
  // to.
  Show();
}

void ClanHelpPerksPopup::Show() {
  Window::Show();
  const User::LocalProfile& player = App::UserProfile();
  _noClanPanel->SetActive(!player.HasClan());
  _joinClanButton->SetActive(!player.HasClan());
  _perksText->SetActive(player.HasClan());
  const Def<LeagueData>& own = player.League();
  // Without a league, the marks, the league's text and icon and the scroll position stay as they
  // are.
  if (!own) return;
  auto& list = *_leagueParent->GetComponentInParent<ScrollView>();
  for (size_t i = 0; i < _leagues.size(); ++i) {
    LeagueHelpItem& row = *_leagues[i];
    const bool isOwn = row.League()->Title() == own->Title();
    row.SetSelected(isOwn);
    if (!isOwn) continue;
    row.Setup(own);
    // The first row gives position 1 and the last gives 0; the second of five gives 1 - 1/4 =
    // 0.75. The lower bound of 1 avoids a division by zero for a single row.
    const float last = std::max(1.f, static_cast<float>(_leagues.size()) - 1);
    list.SetNormalizedPosition(Axis::Vertical, 1 - static_cast<float>(i) / last);
  }
  _leagueText->SetText(own->Title());
  _leagueIcon->SetSprite(own->Sprite());
}

void ClanHelpPerksPopup::ShowJoinClan() {
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  screens.Close(this);
  screens.ShowScreen(Screens::Social);
  ui::Get<SocialWindow>()->ShowClan();
}

void ButtonHelpRequested::SetSubtitle(int current, int max) {
  _subtitle->SetText(_subtitleLocalization.GetLocalized(current, max));
}
