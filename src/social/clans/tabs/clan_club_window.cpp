/*
 * Runs the clan's club window: the clan's card, the member list, the wars and the way to the
 * search. OnCreated binds the list and follows the profile once; after that, Show and each clan
 * update received while the window is visible lead to ShowClan, which draws from the current
 * profile. An update that leaves the player without a clan closes the window instead.
 */
#include "social/clans/tabs/clan_club_window.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/clans/clan_gift_manager.h"
#include "social/clans/facts/clan_card.h"
#include "social/clans/facts/clan_members.h"
#include "social/clans/gifts/clan_gift_panels.h"
#include "social/clans/help/clan_help_panel.h"
#include "social/clans/rankings/clan_rankings_panel.h"
#include "social/clans/search/legion_search_popup.h"
#include "social/clans/tabs/social_tab_controller.h"
#include "social/clans/war/history/clan_war_list.h"
#include "social/leagues/player_leaderboard_item.h"
#include "social/profiles/profile_entries.h"
#include "ui/screen_manager.h"
#include "ui/screens/comes_back.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanClubWindow);

void ClanClubWindow::Wire(Wiring& w) {
  w.Click(_searchBtn, [] { App::ScreenManager()->ShowScreen(Screens::LegionSearchScreen); });
}

void ClanClubWindow::OnCreated() {
  Window::OnCreated();
  _members.Bind(_memberList, _memberCell,
                [this](PlayerLeaderboardItem& cell, const PlayerLeaderboardInfo& row) {
                  cell.SetUp(row);
                  // The list uses its cells again for other rows. Without the removal each SetUp
                  // would add a binding, and after three of them one click would open the profile
                  // three times.
                  cell.EventItemClicked.RemoveAll(this);
                  cell.EventItemClicked.Bind(this, [](UniqueId id) { App::ShowProfileOf(id); });
                });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, [this] {
      // A hidden window can skip the update, because Show draws the clan again anyway.
      if (!ActiveInHierarchy()) return;
      // Only members have anything here.
      App::UserProfile().HasClan() ? ShowClan() : App::ScreenManager()->Close(this);
    });
  });
}

void ClanClubWindow::Show() {
  Window::Show();
  ShowClan();
  _wars->Load(App::UserProfile().ClanId());
}

void ClanClubWindow::Dismiss() {
  // The way back from a player or a clan leads to the tab that was open.
  _tabs->KeepTab(ActiveInHierarchy() && ui::ComesBack(Screens::ClanClub));
  // Comes after KeepTab, whose argument depends on the window still being active.
  Window::Dismiss();
}

void ClanClubWindow::OpenGifts() {
  App::ScreenManager()->ShowScreen(Screens::ClanClub);
  // The screen is opened first and the tab chosen on it afterwards. With gifts switched off the
  // screen still opens, without a change of tab.
  if (App::ClanGiftManager().IsFeatureActive())
    _tabs->RawActivateTab(std::string(SocialTabController::CLAN_GIFT));
}

void ClanClubWindow::ShowClan() {
  const User::LocalProfile& player = App::UserProfile();
  _card->SetActive(player.HasClan());
  if (player.HasClan()) _card->Show(*player.PlayerClan()->Clan);
  // Without a clan the list gets empty rows, which clears the members of the former one.
  // PlayerClan is read only after HasClan has said yes.
  _members.SetRows(player.HasClan() ? ClanMemberRows(*player.PlayerClan()->Clan)
                                    : std::vector<PlayerLeaderboardInfo>());
}
