/*
 * Declares the player's own profile page, which adds tabs, medals, battles and shortcuts to the
 * general profile window, and the screen that shows it. State that outlives a visit is the loaded
 * battle history and the medal items. Which page is open isn't stored, but read from the tab
 * controller.
 */
#pragma once

#include "social/profiles/battle_history.h"
#include "social/profiles/user_profile_window.h"
#include "ui/screens/keys.h"
#include "ui/tabs/tab_controller.h"
#include "ui/widgets/scrolling/bound_list.h"

class MedalItem;
namespace ui {
class ListStatus;
}

// The player's own page: his figures, all medals of the game, and his last battles.
class LocalUserProfileWindow final : public UserProfileWindow {
 public:
  enum class LocalUserProfileWindows { Individual, Achievement, Battles };

  void Show() override;
  void SetClan() override;
  // Selects the player's own figures. Call this when showing the page's screen from elsewhere.
  void ShowProfile();
  LocalUserProfileWindows CurrentWindow() const;

  void OpenUserBattleWindow(const UserBattleInfo& battle);
  void OpenInputNameFlagWindow();
  void ShowLeagueWindow();
  void ShowTournamentPlayers();
  void ShowTipPopup();
  void DismissTipPopup();
  void CreateClan();
  void ShowTankTroopEditer();
  void GocChallengeMode();
  void GoChampionshipMode();

 private:
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;
  void OnPage(const std::string& key);
  void ShowOwnProfile();
  // Also handles a new nickname, because the name and its VIP mark are drawn in one call.
  void SetVipInfo();
  void SetUpMedals();
  void LoadBattles();
  void ShowBattles();

  // The account whose battles are loaded. They are fetched once, and again after a new one.
  UniqueId _lastBattleHistoryLocalId;
  // Starts at -1, which no count of battles equals, so the first visit to the tab loads them.
  int _battlesWhenLoaded = -1;
  // The full history as loaded. The bound list below gets the part that passes the mode filter.
  std::vector<UserBattleInfo> _userBattlesInfos;
  ui::BoundList<UserBattleInfo> _shownBattles;
  // The items made by the last SetUpMedals(), kept so that the next call can destroy them.
  std::vector<Ref<MedalItem>> _medalsList;

  Ref<TabController> _tabs, _ModeToggles;
  Ref<SceneObject> _individualPanel, _achievementPanel, _battlesPanel, _TipPanel, _vipContentGo;
  Ref<Text> _vipLevelText;
  Ref<Button> _editButton, _leagueButton, _tournamentButton, _troopButton, _tipButton;
  Ref<SceneObject> _medalsContent;
  Template<MedalItem> _medalItem;
  Ref<ListView> _userBattlesScroller;
  Template<UserBattleHistorySummary> _userBattleHistoryItem;
  Ref<ui::ListStatus> _battlesStatus;
  FIELDS_AND(UserProfileWindow, _tabs, _ModeToggles, _individualPanel, _achievementPanel,
             _battlesPanel, _TipPanel, _vipContentGo, _vipLevelText, _editButton, _leagueButton,
             _tournamentButton, _troopButton, _tipButton, _medalsContent, _medalItem,
             _userBattlesScroller, _userBattleHistoryItem, _battlesStatus)
};

namespace Screens {
inline const ui::ScreenKey EditUser{"EditUser",
                                    ui::Windows<LocalUserProfileWindow>(),
                                    {.title = "profile.own", .fullScreen = true}};
}
