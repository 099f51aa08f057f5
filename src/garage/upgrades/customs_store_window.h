#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class CustomsStoreButton;
class UpgradeListWindow;

// The page where a tank is improved. Its tabs are the parts, the tech tree and the commanders.
//
// The windows of a tab lie over the page. A feature adds its own in one of its .cpp files, and the
// tab stays hidden until then:
//   static const CustomsStoreWindow::TabWindows kTab(
//       CustomsStoreWindow::SelectType::TechTree,
//       ui::Windows<TankTechListWindow, TankTechWindow>());
class CustomsStoreWindow final : public GameScreen::Window {
 public:
  // The tab that is asked for, and the tab that is shown.
  enum class SellingCustom { UpgradeParts, Decals, Patterns, TechTree, Commander };
  enum class SelectType { UpgradeParts, TechTree, Commander };

  struct TabWindows {
    TabWindows(SelectType tab, std::vector<ui::ScreenWindow> windows);
  };

  // Whether the page can be opened. Every entry to it stays hidden while this is false.
  static constexpr bool IsAvailable() { return true; }

  // Each shows the page for this tank.
  void Inter(const Def<TankData>& tank);
  void GoToTab(SellingCustom selling, const Def<TankData>& tank);
  // `item` is the name of a `SellingCustom`.
  void SetActiveSelling(std::string_view item);
  void ShowTechInfo() { SetActiveSelling("TechTree"); }
  SellingCustom ActiveSelling() const { return _activeSelling; }
  SelectType SelectTypeItem() const { return selectType; }
  // This also redraws the badges.
  void SetSelectTypeItem(SelectType type);
  void SelectUpgradeList();
  // Hides the action panel, since a popup of the tech tree is about to open.
  void ShowTechTreeInfoPop(GameScreen::Window& window, float time);
  // Fills the list of the equipped tank's skills again.
  void InitTechTreeInfo();

  UpgradeListWindow& UpgradeList() const;
  int CurrentTankIndex() const;
  // Whether the player owns the tank that the page was opened for, and its troop slot or -1.
  bool CurrentTankUnlock() const;
  int EnterTankIndex() const;
  // Leaves only the equipped slot's tank in the hall.
  void SetCurrentShowTankInfo();

  // 1 when an upgrade of the tank can be claimed, 2 when one is in progress, 3 when one can be
  // bought, otherwise 0.
  static int CheckTankState(const TankItem& tank);
  // The states of the tabs' badges.
  static bool isCommanderCanActive();
  static bool isCommanderCanUp();
  static bool isCommanderInUpIng();
  bool isTechTreeAlert() const;
  bool isTechTreeInProgressAlert() const;
  bool isTechTreeClaimAlert() const;
  bool isTankUpgradeAlert() const;
  bool isTankInProgressAlert() const;
  bool isTankClaimAlert() const;
  // Names the tank whose tech tree the badges tell of.
  void TankItemData(const Def<TankData>& tankData);
  // These redraw the badges of the parts, the tech tree and the commanders.
  void ShowTankUpgradeAlert();
  void SkillAlert();
  void SetCommanderAlert();

  // Counts the shown power up to the tank's.
  void TankPower();
  void ShowAttributesTips(std::string_view msg);
  void HideAttributesTips();

  void Show() override;
  void Dismiss() override;

  // The tab that opens at the next `Show`, and whether `GoToTab` has chosen it.
  SellingCustom CurrentSelling = SellingCustom::UpgradeParts;
  bool HasGoToTab = false;
  // The tech tree was opened from this page.
  bool IsTechButtonInter = false;
  // The button of the tech tree has been tapped.
  bool isClickTechButton = false;
  // The inventory is fetched again when the page closes.
  bool IsRefreshInventory = false;
  // The power that is shown.
  float NewPower = 0;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;

  void ChangeTabBtn(SelectType type);
  void RefreshBadges();
  void SetDiscountInfo();
  void FocusCamera();
  void RestoreTroop();
  void OnPartUpgraded();
  Routine CountPower(int from, int to);
  Routine ShowFor(Ref<SceneObject> effect, float seconds);

  SellingCustom _activeSelling = SellingCustom::UpgradeParts;
  // The tab from which the player has gone on to another page.
  SellingCustom _tabToReturnTo = SellingCustom::UpgradeParts;
  SelectType selectType = SelectType::UpgradeParts;
  Def<TankData> _collectionTank;
  std::shared_ptr<TankItem> _tankSkillItem;
  RoutineHandle _powerCount, _upgradeEffect;

  Ref<CustomsStoreButton> _upgradeButton, _techTreeButton, _commanderButton;
  Ref<SceneObject> _techTreeAlert, _techTreeInProgressAlert, _techTreeClaimAlert, tankUpgradeAlert,
      tankInProgressAlert, tankClaimAlert, _commanderActive, _commanderCanUp, _commanderUpIng;
  Ref<SceneObject> _upEffects, _powerUpEffects, _attributesTipsPanel;
  Ref<Text> _attributesTipsText;
  // Yaw, pitch and field of view.
  Vector3 _partsPagingCameraPos{218, 15.7f, 58}, _defaultCameraPos{231, 14.5f, 58};
  FIELDS_AND(GameScreen::Window, _upgradeButton, _techTreeButton, _commanderButton, _techTreeAlert,
             _techTreeInProgressAlert, _techTreeClaimAlert, tankUpgradeAlert, tankInProgressAlert,
             tankClaimAlert, _commanderActive, _commanderCanUp, _commanderUpIng, _upEffects,
             _powerUpEffects, _attributesTipsPanel, _attributesTipsText, _partsPagingCameraPos,
             _defaultCameraPos)
};

namespace Screens {
inline const ui::ScreenKey CustomsStore{
    "CustomsStore",
    ui::Windows<CustomsStoreWindow>(),
    {.title = "upgrades.title", .opensFor = {GameScreen::MenusScreen::Upgrades}}};
}
