/*
 * Shows or hides the clan tabs by what the player's clan and the enabled features allow, and sets
 * the badges on the help and gift tabs. OnStart binds the events that keep both up to date. Each
 * opening runs SetStartingScreen, which sets the badges, activates the tab held in _nextTab,
 * registers the callbacks and then settles which tabs are visible. OnDisabled takes those
 * callbacks off again.
 */
#include "social/clans/tabs/social_tab_controller.h"

#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/clan_help_manager.h"
#include "social/clans/rankings/clan_rankings_panel.h"
#include "ui/garage_audio.h"

REGISTER_COMPONENT(SocialTabController);

namespace Game::Scripts::UI::Social {

void SocialTabController::OnStart() {
  TabController::OnStart();
  OnTabChanged.Bind(this, [this] { TabChanged(); });
  App::ClanHelpManager().ClanHelpChanged.Bind(this, &SocialTabController::OnClanHelpUpdated);
  App::ClanGiftManager().FeatureDisabled.Bind(this, &SocialTabController::UpdateTabs);
  App::ClanGiftManager().CacheUpdated.Bind(this, [this] {
    SetClanGiftTabNotification();
    UpdateTabs();
  });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, &SocialTabController::UpdateTabs);
    UpdateTabs();
  });
}

void SocialTabController::OnEnabled() {
  TabController::OnEnabled();
  // Reset before SetStartingScreen, so that the tab changes of this opening are counted from zero.
  _canPlayAudio = 0;
  SetStartingScreen();
}

void SocialTabController::OnDisabled() {
  TabController::OnDisabled();
  UnregisterCallbacks();
  _isFirst = false;
}

void SocialTabController::SetStartingScreen() {
  ShowClanHelpNotification();
  SetClanGiftTabNotification();
  // The exchange uses up the kept tab: unless KeepTab is called again, the next opening starts
  // with CLAN_KEY.
  RawActivateTab(std::exchange(_nextTab, std::string(CLAN_KEY)));
  RegisterCallbacks();
  UpdateTabs();
}

void SocialTabController::RawActivateTab(std::string key) {
  // Opening the help tab counts as seeing its requests, so the visit is noted and the badge goes.
  if (key == CLAN_HELP) {
    App::ClanHelpManager().SetLastTimeVisited();
    SetNotificationState(false, CLAN_HELP);
  }
  TabController::RawActivateTab(std::move(key));
}

void SocialTabController::UpdateTabs() {
  const bool hasClan = App::UserProfile().HasClan();
  ShowHideTab(CLAN_HELP, hasClan && App::ClanHelpManager().IsFeatureEnabled());
  ActivateClanGiftsTab(hasClan && App::ClanGiftManager().IsFeatureActive());
  ShowHideTab(CLAN_RANKINGS, hasClan && ClanRankingsPanel::GetConfig().Enabled);
  ShowHideTab(CLAN_ClanWarsHistoryButton, hasClan);
}

void SocialTabController::ShowHideTab(std::string_view key, bool shown) {
  Util::TabObject* tab = FindTab(key);
  // Hidden() != shown means that the tab is already as wanted: a visible tab (false) that shall be
  // shown (true) returns here. An unknown key is ignored.
  if (!tab || tab->Hidden() != shown) return;
  shown ? tab->ShowTab() : tab->HideTab();
}

void SocialTabController::ShowClanHelpNotification() {
  SetNotificationState(App::ClanHelpManager().HasNewRequests(), CLAN_HELP);
}

void SocialTabController::SetClanGiftTabNotification() {
  SetNotificationState(App::ClanGiftManager().HasUnclaimedGiftOrChest(), CLAN_GIFT);
}

void SocialTabController::OnClanHelpUpdated() {
  // Requests that arrive while the help tab is open count as seen. The visit is noted before the
  // badge is read again.
  if (ActiveInHierarchy() && ActiveTabKey() == CLAN_HELP)
    App::ClanHelpManager().SetLastTimeVisited();
  ShowClanHelpNotification();
}

// The first changes after an opening are made by the controller itself, and are silent.
void SocialTabController::TabChanged() {
  // On the first opening the second change is the first with a sound. On later ones it is the
  // fourth, so three pass silently.
  const int firstWithSound = _isFirst ? 2 : 4;
  if (++_canPlayAudio >= firstWithSound) ui::Sounds().PlayTabsAndJoinButtons();
}

}  // namespace Game::Scripts::UI::Social
