#pragma once

#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class GarageCamera;

// The page where the player looks through all tanks and buys them.
class TankPreviewListWindow final : public GameScreen::Window {
 public:
  // Whether the page can be opened. Every entry to it stays hidden while this is false.
  static bool IsAvailable();

  // Names the tank that is selected when the page is shown next.
  void TakeAdvise(const Def<TankData>& tank);
  // Redraws everything that depends on the selected tank.
  void SetupChangeState();
  // Tells the page that a tank has been bought in the action panel.
  void BuyFinish();

  // These take the hall's slots over for a preview, and give them back.
  void SetCurrentShowTankInfo();
  void SetCurrentDismissTankInfo();

  // These step to the next and to the previous tank.
  void Plus();
  void Reduce();
  void OnFilter();
  void OpenTechTree();
  void ShowTankInfoPopup();
  void ShowPremiumPopup();
  // Turns the camera to a pose: x is the rotation, y the elevation and z the depth of field.
  void ChangeCameraPos(GarageCamera& camera, Vector3 pose);

  // False from the end of a purchase until the next selection. The action panel is not refreshed
  // meanwhile.
  bool CanRefreshState = true;
};

namespace Screens {
inline const ui::ScreenKey TankPreview{"TankPreview", ui::Windows<TankPreviewListWindow>()};
}
