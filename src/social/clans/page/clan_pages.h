// The pages that the clan's tabs open. Each declares itself in its own .cpp:
//   const ClanPage kBuilding({.tab = SocialTab::Construction,
//                             .window = [] { return ui::Get<LegionBuildingWindow>(); },
//                             .hasAlert = &LegionBuildingWindow::HasAlert});
// The window fills the room below the tabs, so its layout has "frame": "none". A window that is
// also a screen of its own needs a second instance here, with a `ui::Key`.
#pragma once

#include <functional>

#include "social/clans/social_window.h"

struct ClanPageOptions {
  SocialTab tab{};
  // Called whenever the tab is opened.
  std::function<Ref<GameScreen::Window>()> window;
  // The rest is optional. `willShow` runs before the window is shown.
  std::function<void()> willShow;
  // The player wants to go back. True if the page has done so by itself and stays open.
  std::function<bool()> stepBack;
  // Whether something waits there. It puts a red dot on the tab and on the garage's clan button,
  // and must not build the window.
  std::function<bool()> hasAlert;
};

class ClanPage {
 public:
  explicit ClanPage(ClanPageOptions options);

  // Null for a tab whose page does not exist yet.
  static const ClanPageOptions* Find(SocialTab tab);
  // Whether a tab, or a page inside it, has something for the player.
  static bool HasAlert(SocialTab tab);
  static bool HasAnyAlert();
};
