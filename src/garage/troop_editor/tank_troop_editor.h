#pragma once

#include "data/fwd.h"
#include "garage/tank_list/tank_filters.h"
#include "ui/kit/list_status.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class AmmoPanel;
class GarageBottonBar;
class TankStrip;

// The page where the player chooses the tanks of his troop. It lists those that stand in no slot;
// the bottom bar's slots take the selected one, change places, or are emptied. Above the tanks are
// the shells that the player can take along.
class TankTroopEditor final : public GameScreen::Window {
 public:
  enum class FilterType { TierUp, TierDown, PowerUp, PowerDown, DefaultUp, DefaultDown };
  using TankPtr = std::shared_ptr<TankItem>;

  // The owned tanks outside the troop, of one tier or, for 0, of all.
  static std::vector<TankPtr> Candidates(int tier, FilterType order);

  // Names the tank that is selected when the page is shown next.
  void TakeAdvise(const Def<TankData>& tank) { _advised = tank; }
  TankPtr SelectedTank() const;
  int ListItemCount() const;
  // Lists the tanks anew.
  void EquipTankRefreshList();
  void FilterConfirmButton(int tier, int type);
  void SortTankListButton();
  void ShowFiterPop();
  void OpenTechTree();
  // Marks the selected tank.
  bool ShowHighlight();
  void HideHighlight();
  // `SaveTankEquipped` remembers which tank of the troop is in use. When the upgrades close, the
  // other function brings that tank back, if it was remembered.
  static void SaveTankEquipped();
  static void SetInitializationTankEquipped();
  void ShowChampionshipTank(int tier);
  void ShowTournamentTank(int tier);

  void Show() override;
  void Dismiss() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void RefreshList();
  void TankSelected();

  Def<TankData> _advised;
  FilterType currentFilterType = FilterType::DefaultUp;
  int toggleIndex = 0;

  Ref<TankStrip> _tanks;
  Ref<AmmoPanel> _ammoPanel;
  Ref<ui::ListStatus> _noOtherTanks;
  Ref<Button> _filterButton, _sortButton, _techTreeButton;
  // Leads to the tanks that the player does not own yet.
  Ref<Button> _listItemEmpty;
  FIELDS_AND(GameScreen::Window, _tanks, _ammoPanel, _noOtherTanks, _filterButton, _sortButton,
             _techTreeButton, _listItemEmpty)
};

// Narrows the editor's list to one tier, in its own order or by power.
class TankTroopEditorFiterPop final : public TankFilterBase {
 public:
  void OnFilterOK() override;
  // Starts on all tiers.
  void Show() override;
};

namespace Screens {
inline const ui::ScreenKey TankTroop{
    "TankTroop", ui::Windows<TankTroopEditor, GarageBottonBar>(), {.title = "troopEditor.title"}};
}
