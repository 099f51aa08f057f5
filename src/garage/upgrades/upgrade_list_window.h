#pragma once

#include <memory>
#include <vector>

#include "data/fwd.h"
#include "garage/advisors/advise_window.h"
#include "garage/upgrades/upgrade_item_list.h"
#include "ui/window.h"

class AttributeGainLevelItem;
class TankTechListWindow;

// The tab of the `CustomsStoreWindow` that lists a tank's parts and their next upgrades. The player
// steps through his tanks here. See docs/upgrades.md.
class UpgradeListWindow final : public GameScreen::Window, public IAdvisable {
 public:
  // Shows this tank, and puts it first among those that the arrows step through. The player need
  // not own it.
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
  static Asset<Sprite> SetTankTypeSprite(const TankData& tank);
  int CurrentTankIndex() const { return _currentTankIndex; }
  const std::shared_ptr<TankItem>& ShownTank() const { return _tank; }

  // The selected part, and the index of its row.
  TankPartName PartType() const { return partType; }
  int CurrentUpgrade() const { return _currentUpgrade; }
  void SetCurrentUpgrade(int index) { _currentUpgrade = index; }
  // Null for an index past the last row.
  UpgradeItemList* GetUpgradeItem(int index) const;
  // These select a part: by its row, by the row's index, and by its name.
  void UpgradeSelectedOnClick(UpgradeItemList& row);
  void UpgradeSelected(int current);
  void UpgradeSelectedOnClickForInventory(TankPartName part);
  // Selects this upgrade when the list is shown next.
  void TakeAdvise(const Advice& advised) override;
  // Whether the attribute panels may compare: not for a tank that the player does not own.
  bool ShowAttributeComparison() const { return _showAttributeComparison; }

  // These redraw the rows, the arrows and the tank in the hall.
  void RefreshList();
  void InitInfos();
  void Refresh();
  // Writes the power, which the page counts up.
  void ShowPower(int power);

  void OpenTechTree();
  void ShowTankInfoPopup();
  void OpenUpgradeAttributeGainPopup();
  void UpgradeAttributeGainPlayCompleted();
  void RefreshUpgradeAttributeGainEffectInfo();

  void Show() override;
  void Dismiss() override;

  // Selecting a row acts on the hall only while this is set.
  bool TabEnabled = false;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;

  void Load();
  Routine LoadWindow();
  void BuildTankList();
  void FollowTankSlot();
  void ShowTankInfo();
  void ChooseFirstRow();
  void OnTankStepped();
  void ShowAttributeGain();

  TankPartName partType{};
  std::vector<Def<TankData>> _tankList;
  Def<TankData> _targetTankData;
  std::shared_ptr<TankItem> _tank;
  std::shared_ptr<BuyablePartUpgrade> _advised;
  int _currentUpgrade = 0, _currentTankIndex = 0;
  bool _showAttributeComparison = true;
  // The gain step that is being celebrated.
  struct PlayedGain {
    UniqueId tank;
    size_t step;
  };
  std::optional<PlayedGain> _playingData;

  std::vector<Ref<UpgradeItemList>> _listItems;
  Ref<Button> _leftButtonGo, _rightButtonGo, _infoButton, _techButton;
  Ref<SceneObject> _lockedGo, tankInfoAndSwitchContent, _vipIconGo, inTroopGo,
      _techReminderViaUpgrades;
  Ref<Text> _tankName, _powerText;
  Ref<Image> _activityIcon, _tierIcon, _tankTypeSprite;
  Ref<AttributeGainLevelItem> _attributeGainLevelItem;
  FIELDS_AND(GameScreen::Window, _listItems, _leftButtonGo, _rightButtonGo, _infoButton,
             _techButton, _lockedGo, tankInfoAndSwitchContent, _vipIconGo, inTroopGo,
             _techReminderViaUpgrades, _tankName, _powerText, _activityIcon, _tierIcon,
             _tankTypeSprite, _attributeGainLevelItem)
};

// The tanks in the order in which the page steps through them: the equipped one, the rest of the
// troop by its slots, and the others by tier.
std::vector<Def<TankData>> TanksToUpgrade(const User::LocalProfile& profile);
