#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/window.h"

class BuyablePartUpgrade;
class TankTechListWindow;
class UpgradeItemList;
enum class TankPartName;

// The tab of the `CustomsStoreWindow` that lists a tank's parts and their next upgrades.
class UpgradeListWindow final : public GameScreen::Window {
 public:
  // Shows this tank, and puts it first among those that the arrows step through.
  void SetTargetTank(const Def<TankData>& targetTank);
  // Shows the tank at the current index. `TrySelectTank` first finds the shown tank's index again.
  void SetCurrentTank();
  void TrySelectTank();
  // Forgets the shown tank.
  void ResetIndex();
  // These step to the next and to the previous tank.
  void Plus();
  void Reduce();
  // False while the list is covered because the player does not own the tank.
  bool CurrentTankNotLocked() const;
  void SetLockList(bool show);
  // Builds the list of tanks again. `InitWindow` loads the whole tab one frame later.
  void InitCurrentTank();
  void InitWindow(GameScreen::Window& window);
  // The icon of the tank's type; none for an unknown type.
  Asset<Sprite> SetTankTypeSprite(const TankData& tank) const;

  // The selected part, and the index of its row.
  TankPartName PartType() const;
  int CurrentUpgrade() const;
  void SetCurrentUpgrade(int index);
  // Null for an index past the last row.
  UpgradeItemList* GetUpgradeItem(int index) const;
  // These select a part: by its row, by the row's index, and by its name.
  void UpgradeSelectedOnClick(UpgradeItemList& row);
  void UpgradeSelected(int current);
  void UpgradeSelectedOnClickForInventory(TankPartName part);
  // Selects this upgrade when the list is shown next.
  void TakeAdvise(std::shared_ptr<BuyablePartUpgrade> advised);

  // These redraw the rows, the arrows and the tank in the hall.
  void RefreshList();
  void InitInfos();
  void Refresh();

  void OpenTechTree();
  ::TankTechListWindow* TankTechListWindow() const;
  void ShowTankInfoPopup();
  void OpenUpgradeAttributeGainPopup();
  void UpgradeAttributeGainPlayCompleted();
  void RefreshUpgradeAttributeGainEffectInfo();
};
