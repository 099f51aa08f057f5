/*
 * Declares the club window and the key that opens it as a full screen. The key lets other code
 * reach the window without holding it, and OpenGifts goes the same way before it picks the gifts
 * tab.
 */
#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "social/ranks/player_leaderboard_info.h"
#include "ui/screens/keys.h"
#include "ui/tabs/tab_controller.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class ClanCard;
class ClanGiftsPanel;
class ClanHelpPanel;
class ClanRankingsPanel;
class ClanWarList;
class PlayerLeaderboardItem;
namespace Game::Scripts::UI::Social {
// Declared inside its own namespace, since a forward declaration outside it would name a different
// class.
class SocialTabController;
}

// What the members of a clan share, side by side: themselves, help, gifts and rankings. The clan's
// front page leads here.
class ClanClubWindow final : public GameScreen::Window {
 public:
  void Show() override;
  void Dismiss() override;
  void OpenGifts();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowClan();

  // Bound to the list view and cell in OnCreated; ShowClan then replaces all rows at once.
  ui::BoundList<PlayerLeaderboardInfo> _members;

  Ref<Game::Scripts::UI::Social::SocialTabController> _tabs;
  Ref<ClanCard> _card;
  Ref<ClanHelpPanel> _help;
  Ref<ClanGiftsPanel> _gifts;
  Ref<ClanRankingsPanel> _rankings;
  Ref<ClanWarList> _wars;
  Ref<SceneObject> _clanPage, _searchPage, _helpPage, _giftsPage, _rankingsPage, _warsPage;
  Ref<ListView> _memberList;
  Template<PlayerLeaderboardItem> _memberCell;
  Ref<Button> _searchBtn;
  FIELDS_AND(GameScreen::Window, _tabs, _card, _help, _gifts, _rankings, _wars, _clanPage,
             _searchPage, _helpPage, _giftsPage, _rankingsPage, _warsPage, _memberList, _memberCell,
             _searchBtn)
};

namespace Screens {
// Being inline, the key is one object shared by all sources that include this header.
inline const ui::ScreenKey ClanClub{
    "ClanClub", ui::Windows<ClanClubWindow>(), {.title = "clans.club", .fullScreen = true}};
}
