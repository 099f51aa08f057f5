/*
 * Runs a menu whose buttons lead to other screens and windows. Each of these handlers goes through
 * Leave, which closes the bar and tells whether this tap was the one that closed it; only then
 * does the handler open its target. Most buttons are shown or hidden once, on creation, while the
 * achievements button is checked again every second as long as the bar's routine runs. A separate
 * small window shows the server's clock, also redrawn every second.
 */
#include "garage/side_bar/side_bar_window.h"

#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/services.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/settings/options_window.h"
#include "platform/localization/localization_key.h"
#include "social/accounts/link_account.h"
#include "social/clans/social_window.h"
#include "social/mail/mail_entries.h"
#include "social/mail/notice_board.h"
#include "social/profiles/profile_entries.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SideBarWindow);
REGISTER_COMPONENT(ShowServerTime);

namespace {

LinkAccountBase& AchievementsAccount() { return App::Get<GooglePlayLinkAccount>(); }

}  // namespace

void SideBarWindow::Wire(Wiring& w) {
  w.Click(_profileButton, &SideBarWindow::ShowProfile);
  w.Click(_leagueButton, &SideBarWindow::ShowLeague);
  w.Click(_tournamentButton, &SideBarWindow::ShowTournament);
  w.Click(_bestPlayersButton, &SideBarWindow::ShowBestPlayers);
  w.Click(_bestLegionsButton, &SideBarWindow::ShowBestLegions);
  w.Click(_clanButton, &SideBarWindow::ShowClan);
  w.Click(_mailboxButton, &SideBarWindow::ShowMailbox);
  w.Click(_noticeButton, &SideBarWindow::ShowNotice);
  w.Click(_achievementsButton, &SideBarWindow::ShowAchievements);
  w.Click(_settingsButton, &SideBarWindow::ShowSettings);
  // Both controls only close the bar, so the result of Leave is not needed.
  for (const char* control : {"Outside", "Close"}) w.Control(control, [this] { Leave(); });
  w.StartsHidden(_mailBoxNotificationIcon, _legionBoxNotificationIcon, _NoticeNotificationIcon);
}

void SideBarWindow::OnCreated() {
  Window::OnCreated();
  // `Shield` takes away everything in which the player meets other players.
  const bool social = !App::Shield();
  // The profile, mailbox and notice buttons depend on their own availability alone, not on
  // `Shield`.
  _profileButton->SetActive(App::IsOwnProfileAvailable());
  for (const auto& button :
       {_leagueButton, _tournamentButton, _bestPlayersButton, _bestLegionsButton})
    button->SetActive(social && App::AreLeaguesAvailable());
  _clanButton->SetActive(social && SocialWindow::IsAvailable());
  _mailboxButton->SetActive(App::IsMailboxAvailable());
  _noticeButton->SetActive(App::IsNoticeBoardAvailable());
  _achievementsButton->SetActive(App::AchievementsButtonShow());
}

void SideBarWindow::Show() {
  Window::Show();
  // The loop sets the button's visibility by sign-in alone, so it must not start where
  // achievements are not offered, or it would bring the button back.
  if (App::AchievementsButtonShow()) Start(CheckLogin());
}

// Has no end of its own and stops with the bar's other routines. A sign-in or sign-out shows on
// the button within about a second.
Routine SideBarWindow::CheckLogin() {
  for (;;) {
    _achievementsButton->SetActive(AchievementsAccount().Platform().IsAuthenticated());
    co_await Seconds{1};
  }
}

// False for a tap on a bar that is closing already.
bool SideBarWindow::Leave() {
  GameScreen::ScreenManager* screens = App::ScreenManager();
  // After the first tap has closed the bar it is no longer on top, so a second tap gets false,
  // with no sound and no second window. A missing screen manager gives false as well.
  if (!screens || !screens->IsOnTop(this)) return false;
  screens->Close(this);
  ui::Sounds().PlaySideBarButtons();
  return true;
}

void SideBarWindow::ShowRanking(LeaderboardTabs tab) {
  if (Leave()) App::ShowLeaderboard(tab);
}

void SideBarWindow::ShowLeague() { ShowRanking(LeaderboardTabs::League); }
void SideBarWindow::ShowTournament() { ShowRanking(LeaderboardTabs::Weekly); }
void SideBarWindow::ShowBestPlayers() { ShowRanking(LeaderboardTabs::BestPlayers); }
void SideBarWindow::ShowBestLegions() { ShowRanking(LeaderboardTabs::BestLegions); }

void SideBarWindow::ShowClan() {
  if (!Leave()) return;
  // The screen is shown first, and its window is then turned to the clan.
  App::ScreenManager()->ShowScreen(Screens::Social);
  ui::Get<SocialWindow>()->ShowClan();
}

void SideBarWindow::ShowMailbox() {
  if (Leave()) App::ShowMailbox();
}

void SideBarWindow::ShowSettings() {
  // Leave has to come before the append. With the settings already on top, its test would fail and
  // the bar would stay open beneath them.
  if (Leave()) App::ScreenManager()->AppendWindow(ui::Get<OptionsWindow>());
}

void SideBarWindow::ShowNotice() {
  if (Leave()) App::ScreenManager()->AppendWindow(App::NoticeWindow());
}

void SideBarWindow::ShowProfile() {
  if (Leave()) App::ShowOwnProfile();
}

// A delayed call, because the bar's routines end when it closes.
void SideBarWindow::ShowAchievements() {
  if (Leave())
    Invoke("ShowAchievementsUI", 0.2f, [] { AchievementsAccount().ShowAchievementsUI(); });
}

void ShowServerTime::Show() {
  Window::Show();
  Start(Tick());
}

Routine ShowServerTime::Tick() {
  const LocalizationKey pattern = "sideBar.timePattern";
  for (;;) {
    // The text is set before the first wait, so the time is there as soon as the window opens. The
    // pattern is localized anew on each pass and so follows a change of language.
    _serverTime->SetText(App::ServerTime().Format(pattern.GetLocalized()));
    co_await Seconds{1};
  }
}
