/*
 * Sets up the tour: its screens, the bar they share, and the home window whose buttons open
 * everything else. OpenGallery creates the screen manager, which the rest of the code reaches
 * through Menus(), so nothing here may open a window before that. Pages are shown as screens,
 * while the reward and filter popups are appended and the offer and the rules wait in a queue.
 * Buying and claiming end in Celebrate and change no balance.
 */
#include "ui/gallery/gallery.h"

#include "engine/world/component_class.h"
#include "ui/gallery/gallery_windows.h"
#include "ui/gallery/ranking_page.h"
#include "ui/gallery/reward_popup.h"
#include "ui/gallery/sample_data.h"
#include "ui/gallery/store_page.h"
#include "ui/gallery/tree_page.h"
#include "ui/screen_hooks.h"
#include "ui/screen_manager.h"
#include "ui/windows/description_popup.h"
#include "ui/windows/filter_popup.h"
#include "ui/wiring.h"

namespace Gallery {

REGISTER_COMPONENT(Bar);
REGISTER_COMPONENT(Home);

namespace {

using GameScreen::WindowPriority;

// Each screen pairs its own window with the shared Bar. The firstLevel option is what hides the
// back button at home.
const ui::ScreenKey kHomeScreen{"HomeScreen", ui::Windows<Home, Bar>(), {.firstLevel = true}};
const ui::ScreenKey kStoreScreen{"StoreScreen", ui::Windows<StorePage, Bar>()};
const ui::ScreenKey kTreeScreen{"TreeScreen", ui::Windows<TreePage, Bar>()};
const ui::ScreenKey kRankingScreen{"RankingScreen", ui::Windows<RankingPage, Bar>()};
const ui::ScreenKey kSamplesScreen{"SamplesScreen", ui::Windows<Samples, Bar>()};

// Dereferenced without a check, so the manager must exist.
GameScreen::ScreenManager& Menus() { return *GameScreen::ScreenManager::Instance(); }

// The popups appear in the order of their priorities, and not in the order of these lines.
void QueuePopups() {
  const auto rules = ui::Get<DescriptionPopup>();
  // The popup gets its texts before it is queued, so they are in place whenever its turn comes.
  rules->SetDescriptionKeys({"gallery.rules", "gallery.rule1", "gallery.rule2", "gallery.rule3"});
  Menus().EnqueueWindow(rules, WindowPriority::Low);
  Menus().EnqueueWindow(ui::Get<TankOffer>(), WindowPriority::TankOffer);
}

struct Hooks final : ui::ScreenHooks {
  void CheckBackActive(UIScreen& screen) override {
    // An appended screen leaves the button as the screen before it has set it.
    if (!screen.IsAppended()) ui::Get<Bar>()->ShowBackButton(!screen.Options().firstLevel);
  }
};

}  // namespace

void Celebrate() { Menus().AppendWindow(ui::Get<RewardPopup>()); }

void Bar::Wire(Wiring& w) {
  w.Click(_backButton, &Bar::Back);
  // The plus leads to the reward popup, and the coins have no such button.
  w.Click(_gems->WithPlus(), [] { Celebrate(); });
}

void Bar::OnStart() {
  _coins->Show(Currency::Soft, 84'250);
  _gems->Show(Currency::Hard, 1'320);
}

void Bar::ShowBackButton(bool shown) { _backButton->SetActive(shown); }

void Home::Wire(Wiring& w) {
  // Home has no fields for its buttons. They are found by these names, which must match those in
  // its layout.
  w.Control("OpenStore", [] { Menus().ShowScreen(kStoreScreen); });
  w.Control("OpenTree", [] { Menus().ShowScreen(kTreeScreen); });
  w.Control("OpenRanking", [] { Menus().ShowScreen(kRankingScreen); });
  w.Control("OpenReward", [] { Celebrate(); });
  w.Control("OpenSamples", [] { Menus().ShowScreen(kSamplesScreen); });
  w.Control("OpenFilter", [] { Menus().AppendWindow(ui::Get<FilterPopup>()); });
  w.Control("QueuePopups", [] { QueuePopups(); });
}

}  // namespace Gallery

void OpenGallery(World& world) {
  // The hooks come first, so that they are there when the manager is given its first screen. The
  // queue below needs the manager in turn.
  world.Provide<ui::ScreenHooks>(std::make_shared<Gallery::Hooks>());
  world.Create("Gallery").AddComponent<GameScreen::ScreenManager>(Gallery::kHomeScreen);
  Gallery::Menus().EnqueueWindow(ui::Get<Gallery::TankOffer>(),
                                 GameScreen::WindowPriority::TankOffer);
}
