#pragma once

#include "ui/screens/keys.h"
#include "ui/window.h"

enum class LeaderboardTabs;

// The menu that slides in from the left. Each of its buttons closes it and opens its own page.
class SideBarWindow final : public GameScreen::Window {
 public:
  void Show() override;

  // The red dots, which the top bar sets.
  void MailBoxNotificationStatus(bool active) { _mailBoxNotificationIcon->SetActive(active); }
  void LegionNotificationStatus(bool active) { _legionBoxNotificationIcon->SetActive(active); }
  void NoticeNotificationStatus(bool active) { _NoticeNotificationIcon->SetActive(active); }

  void ShowLeague();
  void ShowTournament();
  void ShowBestPlayers();
  void ShowBestLegions();
  void ShowClan();
  void ShowMailbox();
  void ShowSettings();
  void ShowNotice();
  void ShowProfile();
  void ShowAchievements();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  Routine CheckLogin();
  bool Leave();
  void ShowRanking(LeaderboardTabs tab);

  Ref<Button> _profileButton, _leagueButton, _tournamentButton, _bestPlayersButton,
      _bestLegionsButton, _clanButton, _mailboxButton, _noticeButton, _achievementsButton,
      _settingsButton;
  Ref<SceneObject> _mailBoxNotificationIcon, _legionBoxNotificationIcon, _NoticeNotificationIcon;
  FIELDS_AND(GameScreen::Window, _profileButton, _leagueButton, _tournamentButton,
             _bestPlayersButton, _bestLegionsButton, _clanButton, _mailboxButton, _noticeButton,
             _achievementsButton, _settingsButton, _mailBoxNotificationIcon,
             _legionBoxNotificationIcon, _NoticeNotificationIcon)
};

// The server's date and time, at the foot of the side bar.
class ShowServerTime final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  Routine Tick();

  Ref<Text> _serverTime;
  FIELDS_AND(GameScreen::Window, _serverTime)
};

namespace Screens {
inline const ui::ScreenKey SideBar{
    "SideBar", ui::Windows<SideBarWindow, ShowServerTime>(), {.appended = true}};
}
