#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class BuyButtonWindow;
class GarageCamera;
class TankItemList;

namespace ui {
class ListStatus;
}

// The page where the player looks through the tanks that he lacks, and buys them. The chosen tank
// stands in the hall, and the action panel sells it.
class TankPreviewListWindow final : public GameScreen::Window {
 public:
  using Tanks = std::vector<Def<TankData>>;

  // Whether the page can be opened. Every entry to it stays hidden while this is false.
  static bool IsAvailable() { return true; }

  void Show() override;
  void Dismiss() override;

  // Names the tank that is selected when the page is shown next.
  void TakeAdvise(const Def<TankData>& tank) { _targetTankData = tank; }
  // Redraws everything that depends on the selected tank.
  void SetupChangeState();
  // Tells the page that a tank has been bought in the action panel.
  void BuyFinish() { CanRefreshState = false; }

  // These take the hall's slots over for a preview, and give them back.
  void SetCurrentShowTankInfo();
  void SetCurrentDismissTankInfo();

  // These step to the next and to the previous tank.
  void Plus() { Step(1); }
  void Reduce() { Step(-1); }
  void OnFilter();
  void OpenTechTree();
  void ShowTankInfoPopup();
  // The offer of a VIP membership, for a tank that only members may buy.
  void ShowPremiumPopup();
  // Turns the camera to a pose: x is the rotation, y the elevation and z the depth of field.
  void ChangeCameraPos(GarageCamera& camera, Vector3 pose);

  // Null while no tank is selected.
  std::shared_ptr<TankItem> SelectedTank() const;
  const std::vector<Ref<TankItemList>>& TankItems() const { return _tankItems; }

  // False from the end of a purchase until the next selection. The action panel is not refreshed
  // meanwhile.
  bool CanRefreshState = true;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;

  static Tanks TanksNotOwned();
  void BuildCells(const Tanks& tanks);
  void Select(TankItemList& cell);
  // Everything about the selected tank, or nothing.
  void ShowDetails(bool shown);
  void Deselect();
  void Step(int direction);
  int SelectedIndex() const;
  void SetupActivityRequirements(const TankData& tank);
  void CheckPremiumPopup();
  bool WantsPremium() const;
  Routine ShowPremiumPopUpRoutine();
  Routine ShowCustomsStoreScreen(Def<TankData> tank);
  void OnTankPurchased();
  void RefreshPrices();
  void ShowDiscountInfo();
  void OnFilterComplete(const Tanks& tanks);

  std::vector<Ref<TankItemList>> _tankItemPool, _tankItems;
  Ref<TankItemList> _lastSelected;
  Def<TankData> _targetTankData;
  // The tank that was equipped, and the chosen slot, when the preview took the hall over.
  std::shared_ptr<TankItem> _tank;
  int _index = 0;

  Ref<ScrollView> _scrollRect;
  Ref<SceneObject> _content;
  Template<TankItemList> _tankItem;
  Ref<Button> _plusObject, _reduceObject;
  Ref<SceneObject> _loadingIndicator, _details, _premiumImage, _tierBadge;
  Ref<ui::ListStatus> _noTanks;
  Ref<Text> _tankName, _powerText, _typeText;
  Ref<Image> _tankTypeIcon, _activityIcon, _tierIcon;
  Color _tankNameColor, _tankNamePremiumColor = Color::Rgb(0xFFC83D);
  Vector3 _tankPreviewCameraPos{251, 14.5f, 58};
  FIELDS_AND(GameScreen::Window, _scrollRect, _content, _tankItem, _plusObject, _reduceObject,
             _loadingIndicator, _details, _premiumImage, _noTanks, _tierBadge, _tankName,
             _powerText, _typeText, _tankTypeIcon, _activityIcon, _tierIcon, _tankNameColor,
             _tankNamePremiumColor, _tankPreviewCameraPos)
};

namespace TankPreviewListWindowUtil {

// Eases the component's object to the scale; an object that is not shown takes it at once.
void DoScale(Component& component, Vector3 target);

}  // namespace TankPreviewListWindowUtil

namespace Screens {
inline const ui::ScreenKey TankPreview{"TankPreview",
                                       ui::Windows<TankPreviewListWindow, BuyButtonWindow>(),
                                       {.title = "tankPreview.title"}};
}
