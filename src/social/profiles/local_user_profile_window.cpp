/*
 * Fills the player's own page from the local profile and keeps it up to date while it is on view.
 * Show() sets up the figures first and then the active tab, whose key decides whether medals are
 * rebuilt or battles are loaded. Battles are kept unfiltered, with the account and battle count
 * they were loaded for, and the mode toggle filters a copy of them. Events of the followed profile
 * refresh the name, flag, clan and VIP marks.
 */
#include "social/profiles/local_user_profile_window.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/requests/rankings.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/commerce/store.h"
#include "data/competitions/position_rewards.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/play_data.h"
#include "data/progress/medal_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/home/shortcuts.h"
#include "garage/modes/mode_entry.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "profile/local_profile.h"
#include "social/clans/social_window.h"
#include "social/profiles/edit_name_tutorial_window.h"
#include "social/profiles/medal_views.h"
#include "social/profiles/profile_entries.h"
#include "social/profiles/profile_parts.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LocalUserProfileWindow);

namespace {

// A player can have VIP and still hide it, in which case the page looks as it does without VIP.
bool ShowsVip(const User::LocalProfile& player) {
  return player.HasVip() && !player.Extratag().isVipHide;
}

}  // namespace

void LocalUserProfileWindow::Wire(Wiring& w) {
  UserProfileWindow::Wire(w);
  w.On(_tabs->OnTabChanged, [this](const std::string&, const std::string& key) { OnPage(key); });
  w.On(_ModeToggles->OnTabChanged, [this](const std::string&, const std::string&) {
    // The filter is only updated after this event, so the battles are shown in the next frame.
    ui::Sounds().PlayTabsAndJoinButtons();
    // The window is passed as an argument because the lambda object is gone by the time the
    // coroutine resumes. A captured `this` would be read from that dead object, whereas arguments
    // live in the coroutine's own frame.
    Start([](LocalUserProfileWindow& window) -> Routine {
      co_await NextFrame{};
      window.ShowBattles();
    }(*this));
  });
  w.Click(_editButton, &LocalUserProfileWindow::OpenInputNameFlagWindow);
  w.Click(_leagueButton, &LocalUserProfileWindow::ShowLeagueWindow);
  w.Click(_tournamentButton, &LocalUserProfileWindow::ShowTournamentPlayers);
  w.Click(_troopButton, &LocalUserProfileWindow::ShowTankTroopEditer);
  w.Click(_tipButton, &LocalUserProfileWindow::ShowTipPopup);
  w.Control("CloseTip", &LocalUserProfileWindow::DismissTipPopup);
  w.On(_medals->ChallengeTapped, &LocalUserProfileWindow::GocChallengeMode);
  w.On(_medals->ChampionshipTapped, &LocalUserProfileWindow::GoChampionshipMode);
  w.On(_clan->Tapped, &LocalUserProfileWindow::CreateClan);
  w.On(_battlesStatus->RetryTapped, &LocalUserProfileWindow::LoadBattles);
  w.StartsHidden(_TipPanel, _vipContentGo);
}

void LocalUserProfileWindow::OnAssembled() {
  UserProfileWindow::OnAssembled();
  _shownBattles.Bind(_userBattlesScroller, _userBattleHistoryItem,
                     [this](UserBattleHistorySummary& cell, const UserBattleInfo& battle) {
                       cell.EventItemClicked.Bind(this,
                                                  &LocalUserProfileWindow::OpenUserBattleWindow);
                       cell.Setup(battle);
                     });
}

void LocalUserProfileWindow::OnCreated() {
  UserProfileWindow::OnCreated();
  _tabs->RegisterCallbacks();
  _ModeToggles->RegisterCallbacks();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.NicknameChanged.Bind(this, &LocalUserProfileWindow::SetVipInfo);
    profile.VipStatusChanged.Bind(this, &LocalUserProfileWindow::SetVipInfo);
    profile.FlagChanged.Bind(this, [this] { SetFlag(App::UserProfile().CountryFlag()); });
    // After a connect, the clan's own record comes later than the profile.
    profile.ClanUpdated.Bind(this, [this] {
      if (ActiveInHierarchy()) SetClan();
    });
    // A hidden page only binds its handlers here, as Show() reads the profile anew anyway.
    if (!ActiveInHierarchy()) return;
    ShowOwnProfile();
    SetUpMedals();
  });
}

void LocalUserProfileWindow::Show() {
  ShowOwnProfile();
  UserProfileWindow::Show();
  _TipPanel->SetActive(false);
  // The tab may be the same as last time, so its page is refreshed here without waiting for a tab
  // change.
  OnPage(_tabs->ActiveTabKey());
}

void LocalUserProfileWindow::ShowOwnProfile() {
  Setup(User::LocalProfile::Current());
  _figure->ShowGlobalRank(App::UserProfile(), true);
  SetVipInfo();
}

void LocalUserProfileWindow::ShowProfile() { _tabs->ActivateTab("Individual"); }

LocalUserProfileWindow::LocalUserProfileWindows LocalUserProfileWindow::CurrentWindow() const {
  using enum LocalUserProfileWindows;
  const std::string& key = _tabs->ActiveTabKey();
  // A key other than these two counts as the individual page.
  return key == "Battles" ? Battles : key == "Achievement" ? Achievement : Individual;
}

// The individual page needs nothing here, because ShowOwnProfile() has filled it already.
void LocalUserProfileWindow::OnPage(const std::string& key) {
  if (key == "Achievement") SetUpMedals();
  if (key == "Battles") LoadBattles();
}

void LocalUserProfileWindow::SetClan() {
  UserProfileWindow::SetClan();
  // Comes after the base class's part, because ProfileClan::Show() turns taps off whenever it
  // runs.
  _clan->AllowTaps(SocialWindow::IsAvailable());
}

void LocalUserProfileWindow::SetVipInfo() {
  const User::LocalProfile& player = App::UserProfile();
  const bool shown = ShowsVip(player);
  // Level 1 stands in when the profile has no VIP level, so that there is a number to format even
  // while the VIP content is hidden.
  const int level = player.VipLevel() ? player.VipLevel()->VipLevel() : 1;
  _figure->ShowName(player, shown, level);
  _vipContentGo->SetActive(shown);
  _vipLevelText->SetText(LocalizationKey("profile.vip").GetLocalized(level));
}

// Builds the list from scratch: the old items are destroyed before their references are dropped,
// or they would stay in the content beside the new ones.
void LocalUserProfileWindow::SetUpMedals() {
  for (const Ref<MedalItem>& item : _medalsList) {
    if (item) item->Object().Destroy();
  }
  _medalsList.clear();
  const User::LocalProfile& player = App::UserProfile();
  for (const Def<MedalData>& medal : App::Medals()) {
    const UniqueId id = medal->UniqueId();
    const bool won = std::ranges::count(player.Medals(), id, &MedalData::UniqueId) > 0;
    // Medals that are only valid for a week are hidden if the player doesn't have them.
    if (medal->ResetByLeague() && !won) continue;
    Def<TournamentData> tournament;
    for (const Def<TournamentData>& each : App::Tournaments()) {
      // The first tournament that brings the medal is kept, and later matches are passed over. It
      // stays null if none does.
      if (!tournament && IdOf(each->Medal()) == id) tournament = each;
    }
    int from = 0;
    for (const Def<TournamentRewardData>& reward : App::TournamentRewards()) {
      // Takes the last place of the first matching reward. If rewards up to place 1 and up to
      // place 3 both bring the medal, in that order, the result is 1. It stays 0 if no reward
      // brings it.
      if (from == 0 && IdOf(reward->Medal()) == id) from = reward->ToPosition();
    }
    const Ref<MedalItem> item = &Instantiate(*_medalItem, _medalsContent.Get());
    item->Setup(medal, won, tournament, from);
    item->SetActive(true);
    _medalsList.push_back(item);
  }
}

void LocalUserProfileWindow::LoadBattles() {
  const User::LocalProfile& player = App::UserProfile();
  const UniqueId publicId = player.PublicId();
  const int battles = player.Stats().Battles;
  // The kept list holds as long as neither the account nor its battle count has changed. Loaded at
  // 120 battles, it is shown again at 120 and fetched anew at 121.
  if (_lastBattleHistoryLocalId == publicId && _battlesWhenLoaded == battles) return ShowBattles();
  // With older battles at hand the list stays on view during the request, without the waiting
  // sign.
  if (_userBattlesInfos.empty()) _battlesStatus->ShowWaiting();
  using History = std::shared_ptr<HandlerResponses::UserBattleHistory>;
  // The id and the count are copied when the request starts. If a battle ends before the answer
  // comes, the stored count is already behind the profile's, and the next visit loads again.
  const auto keep = [=, this](const History& history) {
    _userBattlesInfos = BattlesIn(*history);
    _lastBattleHistoryLocalId = publicId;
    _battlesWhenLoaded = battles;
    ShowBattles();
  };
  App::Claim<History>(this, {.id = "battle history",
                             .request = [publicId] { return App::GetUserBattleHistory(publicId); },
                             .reveal = keep,
                             .failed = [this] { _battlesStatus->ShowFailed(); }});
}

void LocalUserProfileWindow::ShowBattles() {
  const std::string& filter = _ModeToggles->ActiveTabKey();
  // Filters a copy, so that switching back to "All" needs no new request.
  std::vector<UserBattleInfo> shown = _userBattlesInfos;
  if (filter != "All")
    std::erase_if(shown, [&](const UserBattleInfo& battle) {
      // With "Team" a battle goes if its mode isn't a team mode, since false != true. With another
      // filter the comparison is with false, so the team battles go.
      return battle.PlayData->Mode()->IsTeam() != (filter == "Team");
    });
  shown.empty() ? _battlesStatus->ShowEmpty("profile.noBattles", "swords") : _battlesStatus->Hide();
  _shownBattles.SetRowsFromStart(std::move(shown));
}

void LocalUserProfileWindow::OpenUserBattleWindow(const UserBattleInfo& battle) {
  ui::Sounds().PlayPopUpOpen();
  const auto board = ui::Get<UserBattleHistoryScoreboard>();
  // The board gets its battle before it is put on screen.
  board->Setup(battle);
  App::ScreenManager()->AppendWindow(board);
}

void LocalUserProfileWindow::OpenInputNameFlagWindow() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->AppendWindow(ui::Get<EditNameTutorialWindow>());
}

void LocalUserProfileWindow::ShowLeagueWindow() {
  // ShowLeaderboard() selects the tab before it shows the screen. It plays no sound of its own, so
  // that is done here.
  App::ShowLeaderboard(LeaderboardTabs::League);
  ui::Sounds().PlayPopUpOpen();
}

void LocalUserProfileWindow::ShowTournamentPlayers() {
  App::ShowLeaderboard(LeaderboardTabs::Weekly);
  ui::Sounds().PlayPopUpOpen();
}

void LocalUserProfileWindow::ShowTipPopup() {
  ui::Sounds().PlayPopUpOpen();
  _TipPanel->SetActive(true);
}

void LocalUserProfileWindow::DismissTipPopup() {
  ui::Sounds().PlayBackWithoutAnimation();
  _TipPanel->SetActive(false);
}

// Handles a tap on the clan panel. It opens the social screen whether or not the player has a
// clan.
void LocalUserProfileWindow::CreateClan() {
  ui::Sounds().PlayBattleButtonSound();
  App::ScreenManager()->ShowScreen(Screens::Social);
}

void LocalUserProfileWindow::ShowTankTroopEditer() {
  App::ScreenManager()->ShowScreen(Screens::TankTroop);
  ui::Sounds().PlayBottomBarButtons();
  Analytics::OpenTanksStore();
}

void LocalUserProfileWindow::GocChallengeMode() {
  Utils::GoToBattleForMode(ModeCardType::Challenge);
}

void LocalUserProfileWindow::GoChampionshipMode() {
  Utils::GoToBattleForMode(ModeCardType::Championship);
}
