#pragma once

#include "ui/screens/keys.h"
#include "ui/tabs/tab_controller.h"
#include "ui/window.h"

class ClanCard;
class ClanGiftsPanel;
class ClanHelpPanel;
class ClanRankingsPanel;
class ClanWarList;
namespace Game::Scripts::UI::Social {
class SocialTabController;
}

// What the members of a clan share, side by side: help, gifts and rankings. The clan's front page
// leads here.
class ClanClubWindow final : public GameScreen::Window {
 public:
  void Show() override;

 private:
  void Wire(Wiring& w) override;

  Ref<Game::Scripts::UI::Social::SocialTabController> _tabs;
  Ref<ClanCard> _card;
  Ref<ClanHelpPanel> _help;
  Ref<ClanGiftsPanel> _gifts;
  Ref<ClanRankingsPanel> _rankings;
  Ref<ClanWarList> _wars;
  Ref<SceneObject> _clanPage, _searchPage, _helpPage, _giftsPage, _rankingsPage, _warsPage;
  Ref<Button> _searchBtn;
  FIELDS_AND(GameScreen::Window, _tabs, _card, _help, _gifts, _rankings, _wars, _clanPage, _searchPage, _helpPage, _giftsPage,
             _rankingsPage, _warsPage, _searchBtn)
};

namespace Screens {
inline const ui::ScreenKey ClanClub{
    "ClanClub", ui::Windows<ClanClubWindow>(), {.title = "clans.club", .fullScreen = true}};
}
