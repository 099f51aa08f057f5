#pragma once

#include "data/fwd.h"
#include "garage/customs/equip_custom_item.h"
#include "ui/kit/list_status.h"
#include "ui/screens/keys.h"
#include "ui/tabs/tab_controller.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/widgets/scrolling/scroll_rect_ex.h"
#include "ui/window.h"

class CommanderComplexItem;
class TankEquipItem;
class TankFilterTierItem;
class TroopSlotView;

// Sets up the troop right before a battle: which tank stands in each slot, what it wears, and who
// commands it. The profile's events report each change to the server.
class QuickEquipTankPopup final : public GameScreen::Window, public IScrollRectExDelegate {
 public:
  using TankPtr = std::shared_ptr<TankItem>;
  enum class Tab { Tank, Decorate, Commander };

  // Chooses the slot that is set up, and then the tab. The caller shows the screen afterwards.
  void TakeAdvise(int slotIndex);
  void SelectTab(Tab tab);
  void SelectTier(int tier);
  void SelectDecorateTab(CustomsKind kind);
  int GetCurrentSlotIndex() const { return _currentSlot; }

  // Puts the tank into the chosen slot. It changes places with that slot's tank if it stands in
  // another slot, and leaves the troop if it stands in this one.
  void OnTankItemClick(const TankPtr& tank);
  // Leads to the page where the open tab's things are bought.
  void GoToPage();

  void Show() override;
  void Dismiss() override;

 private:
  // A piece in use, or one that still waits in the inventory.
  struct Entry {
    CustomPtr custom;
    std::optional<EquipCustomItem::InventoryEntry> waiting;
  };
  using Pair = std::pair<Entry, Entry>;
  using CommanderPair = std::pair<Def<CommanderData>, Def<CommanderData>>;

  void Defaults() override { _tankSlotCells.resize(3); }
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;

  int GetNumber() override { return static_cast<int>(_tanks.size()); }
  Vector2 GetCellSize(int index, bool& isTitle) override;
  ScrollRectItemEx* GetScrollRectItemEx(ScrollRectEx& scrollRect, int index) override;

  void Refresh();
  void ShowSlots();
  void MakeTiers();
  void ShowTeam();
  void ListTanks(int tier);
  void ListCustoms();
  void ListCommanders();
  void SetupCustoms(CustomsComplexItem& cell, const Pair& row);

  int _currentSlot = 0, _currentTier = 0;
  CustomsKind _kind = CustomsKind::Parrern, _listedKind = _kind;
  std::vector<TankPtr> _tanks;
  std::vector<Ref<TankFilterTierItem>> _tiers;
  ui::BoundList<Pair> _customs;
  ui::BoundList<CommanderPair> _commanders;

  Ref<TabController> _tabs, _decorateTabs;
  std::vector<Ref<TroopSlotView>> _tankSlotCells;
  Ref<SceneObject> _tankContent, _decorateContent, _commanderContent, _tierParent;
  Template<TankFilterTierItem> _tierItem;
  Ref<ScrollRectEx> _scrollRectEx;
  Template<TankEquipItem> _tankItemCell;
  Ref<ListView> _customsList, _commanderList;
  Template<CustomsComplexItem> _customsCell;
  Template<CommanderComplexItem> _commanderCell;
  Ref<ui::ListStatus> _notTankContent, _customsNullContent, _commanderNullContent;
  Ref<Button> _gotoButton;
  Ref<Text> _hint;
  LocalizationKey _removeTankErrorTipKey = "quickEquip.lastTank", _tierKey = "tankList.tier",
                  _hintKey = "quickEquip.troop.hint", _teamTierKey = "quickEquip.teamTier";
  FIELDS_AND(GameScreen::Window, _tabs, _decorateTabs, _tankSlotCells, _tankContent,
             _decorateContent, _commanderContent, _tierParent, _tierItem, _scrollRectEx,
             _tankItemCell, _customsList, _commanderList, _customsCell, _commanderCell,
             _notTankContent, _customsNullContent, _commanderNullContent, _gotoButton, _hint,
             _removeTankErrorTipKey, _tierKey, _hintKey, _teamTierKey)
};

namespace Screens {
inline const ui::ScreenKey QuickEquipTankScreen{
    "QuickEquipTankScreen", ui::Windows<QuickEquipTankPopup>(), {.title = "quickEquip.troop"}};
}
