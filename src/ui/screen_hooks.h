// What the UI framework needs of the game above it. The application fills these seams:
//   world.Provide<ui::ScreenHooks>(std::make_shared<GarageScreenHooks>());
#pragma once

#include <functional>

#include "engine/world/world.h"
#include "ui/fwd.h"
#include "ui/screens/window_priority.h"

namespace ui {

// One call for each step; the screen manager knows their order.
class ScreenHooks {
 public:
  using UIScreen = GameScreen::UIScreen;
  virtual ~ScreenHooks() = default;

  // When a screen is shown, and when one is hidden.
  virtual void CheckBackActive(UIScreen& screen) {}  // The top bar's back button.
  virtual void RefreshOfferMarks() {}                // Of the bottom bar, then of the top bar.

  // When a screen is shown.
  virtual void TeamIsOpen() {}        // Only for the garage's home.
  virtual void RefreshLeftPanel() {}  // Its follow button, then its assistant.
  virtual void ShowFackBookPopup() {}
  virtual void TutorialScreenShown(UIScreen& screen) {}
  virtual void VipWindowShow() {}
  virtual void CloseTips() {}  // Those of the power-ups, then that of a reward.

  // When a screen is hidden.
  virtual void CancelDownload(UIScreen& screen) {}
  virtual void CheckDebt() {}
  virtual void TutorialScreenHidden(UIScreen& screen) {}
  virtual void RightPanelScreenHidden(UIScreen& screen) {}
  virtual void HideItemPopup() {}

  // The top bar shows its panel, its line and its back button.
  virtual void ShowTopBarWithBack() {}
  // While the popup of obtained items is up, it takes `show`, to call when it has closed.
  virtual bool DeferNotification(std::function<void()> show) { return false; }

  // False while the screen is fading.
  virtual bool IsScreenOpen() const { return true; }
  virtual bool UserKicked() const { return false; }
  // The player tapped the VIP icon on the way to the menus.
  virtual bool IsVipIconClicked() const { return false; }
  virtual void Quit() { World::Current().Quit(); }
};

// What holds the queue of popups back.
class PopupGate {
 public:
  virtual ~PopupGate() = default;

  virtual bool MayQueue(GameScreen::WindowPriority priority) const { return true; }
  virtual bool TutorialRunning() const { return false; }
  virtual bool ReceivingReward() const { return false; }
  // Holds only the last popups back.
  virtual bool GarageHomeTutorialRunning() const { return false; }
};

}  // namespace ui
