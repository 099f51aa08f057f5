#pragma once

#include "events/bounty_war/suit_item.h"
#include "ui/screens/keys.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

class BountyWarInventory;
class BountyWarLoadoutPanel;
namespace Game::Scripts::Util {
class TabController;
}
namespace ui {
class ListStatus;
}

// A piece that the player holds for the bounty war.
class BountyWarItem final : public ui::Cell {
 public:
  void Setup(const HandlerResponses::BountyStockItem& item, BountyWarInventory& inventory);

 private:
  void Wire(Wiring& w) override;
  void OnEquipClick();
  void OnUnequipClick();

  HandlerResponses::BountyStockItem _data;
  Ref<BountyWarInventory> _inventory;

  Ref<ui::RewardTile> _icon;
  Ref<Text> _titleText, _attrTextText, _remainingTimeText;
  Ref<Image> _equippedImage;
  Ref<Button> _equipButton, _exchangeButton, _unequipButton;
  FIELDS_AND(ListCell, _icon, _titleText, _attrTextText, _remainingTimeText, _equippedImage,
             _equipButton, _exchangeButton, _unequipButton)
};

// All that the player holds for the bounty war. The store opens it.
class BountyWarInventory final : public GameScreen::Window {
 public:
  static void Open();

  void Show() override;
  void Refresh();
  int CurrentSlot() const;

 private:
  using BountyItemType = HandlerResponses::BountyItemType;

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowStore();        // At its last tab.
  void ShowTargetStore();  // At the tab that sells what is listed here.

  BountyItemType _currentTab = BountyItemType::Drone;
  ui::BoundList<HandlerResponses::BountyStockItem> _items;

  Ref<Game::Scripts::Util::TabController> _tabs;
  Ref<BountyWarLoadoutPanel> _loadout;
  Ref<ListView> _scroller;
  Ref<ui::ListStatus> _status;
  Template<BountyWarItem> _cellView;
  FIELDS_AND(GameScreen::Window, _tabs, _loadout, _scroller, _status, _cellView)
};

namespace Screens {
inline const ui::ScreenKey BountyWarInventoryScreen{
    "BountyWarInventoryScreen", ui::Windows<BountyWarInventory>(), {.title = "bountyWar.stock"}};
}
