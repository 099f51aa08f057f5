// What the UI framework needs of the game above it. The application fills these seams:
//   world.Provide<ui::ScreenHooks>(std::make_shared<GarageScreenHooks>());
#pragma once

#include <functional>

#include "engine/world/world.h"
#include "ui/fwd.h"
#include "ui/screens/window_priority.h"

namespace AssetSystem {
class SceneAssetId;
}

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

  // Closes the tip of a reward, and tells whether it was open. The back key then does nothing else.
  virtual bool CloseRewardTip() { return false; }

  // The top bar shows its panel, its line and its back button.
  virtual void ShowTopBarWithBack() {}
  // While the popup of obtained items is up, it takes `show`, to call when it has closed.
  virtual bool DeferNotification(std::function<void()> show) { return false; }

  virtual bool UserKicked() const { return false; }
  // When the menus start: queues that screen if the player tapped the VIP icon on the way there.
  virtual void QueuePremiumScreen() {}
  virtual void Quit() { World::Current().Quit(); }
};

// For the windows of the first connection.
class ConnectionHost {
 public:
  virtual ~ConnectionHost() = default;

  virtual Event<>& ServerSyncDone() { return _never; }
  virtual RoutineHandle LoadSceneAdditiveAsync(const AssetSystem::SceneAssetId& scene) {
    return {};
  }
  virtual void ResyncServer() {}
  virtual void SetConnectSilent(bool silent) {}
  // To the garage, without forcing another sync.
  virtual void GoToMenus() {}
  virtual std::string ShownId() const { return {}; }

 private:
  Event<> _never;
};

// What holds the queue of popups back.
class PopupGate {
 public:
  virtual ~PopupGate() = default;

  virtual bool MayQueue(GameScreen::WindowPriority priority) const { return true; }
  // Asked once, as the popup's turn comes. A refused one leaves the queue; it counts as not shown.
  virtual bool Admits(GameScreen::WindowPriority priority) { return true; }
  // Called in each frame in which the home has nothing over it.
  virtual void HomeIsClear() {}
  virtual bool TutorialRunning() const { return false; }
  virtual bool ReceivingReward() const { return false; }
  // Whether a lesson at home is due before them.
  virtual bool HoldsLastPopups() const { return false; }
};

}  // namespace ui
