#pragma once

#include <string_view>

#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class UpgradeListWindow;

// The page where a tank is improved. Its tabs are the parts, the tech tree and the commanders.
class CustomsStoreWindow final : public GameScreen::Window {
 public:
  // The tab that is asked for, and the tab that is shown.
  enum class SellingCustom { UpgradeParts, Decals, Patterns, TechTree, Commander };
  enum class SelectType { UpgradeParts, TechTree, Commander };

  // Whether the page can be opened. Every entry to it stays hidden while this is false.
  static bool IsAvailable();

  // Each shows the page for this tank.
  void Inter(const Def<TankData>& tank);
  void GoToTab(SellingCustom selling, const Def<TankData>& tank);
  // `item` is the name of a `SellingCustom`.
  void SetActiveSelling(std::string_view item);
  void ShowTechInfo() { SetActiveSelling("TechTree"); }
  SellingCustom ActiveSelling() const;
  SelectType SelectTypeItem() const;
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
  bool isCommanderCanActive() const;
  bool isCommanderCanUp() const;
  bool isCommanderInUpIng() const;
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
};

namespace Screens {
inline const ui::ScreenKey CustomsStore{"CustomsStore", ui::Windows<CustomsStoreWindow>()};
}
