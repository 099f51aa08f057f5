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

// The calls that the screen manager makes into the game, one for each step. Only the screen manager
// knows their order.
class ScreenHooks {
 public:
  using UIScreen = GameScreen::UIScreen;
  virtual ~ScreenHooks() = default;

  // When a screen is shown, and when one is hidden.
  virtual void CheckBackActive(UIScreen& screen) {}  // The top bar's back button.
  virtual void RefreshOfferMarks() {}                // The bottom bar's, then the top bar's.

  // When a screen is shown.
  virtual void TeamIsOpen() {}        // Only for the garage's home.
  virtual void RefreshLeftPanel() {}  // The follow button, then the assistant.
  virtual void ShowFackBookPopup() {}
  virtual void TutorialScreenShown(UIScreen& screen) {}
  virtual void VipWindowShow() {}
  virtual void CloseTips() {}  // The power-ups' tips, then a reward's.

  // When a screen is hidden.
  virtual void CancelDownload(UIScreen& screen) {}
  virtual void CheckDebt() {}
  virtual void TutorialScreenHidden(UIScreen& screen) {}
  virtual void RightPanelScreenHidden(UIScreen& screen) {}
  virtual void HideItemPopup() {}

  // Closes the tip of a reward. Returns whether it was open: then the back key does nothing else.
  virtual bool CloseRewardTip() { return false; }

  // Shows the top bar with its panel, its line and its back button.
  virtual void ShowTopBarWithBack() {}
  // If the popup of obtained items is open, this returns true, and calls `show` when that has
  // closed.
  virtual bool DeferNotification(std::function<void()> show) { return false; }

  virtual bool UserKicked() const { return false; }
  // Called when the menus start. If the player has tapped the VIP icon on the way there, this
  // queues the premium screen.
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
  // Opens the garage, without forcing another connect.
  virtual void GoToMenus() {}
  virtual std::string ShownId() const { return {}; }

 private:
  Event<> _never;
};

// Decides when queued popups may be shown.
class PopupGate {
 public:
  virtual ~PopupGate() = default;

  virtual bool MayQueue(GameScreen::WindowPriority priority) const { return true; }
  virtual bool TutorialRunning() const { return false; }
  virtual bool ReceivingReward() const { return false; }
  // Whether a lesson on the home screen must come before the last popups.
  virtual bool HoldsLastPopups() const { return false; }
};

}  // namespace ui
