#pragma once

#include <functional>
#include <optional>

#include "engine/canvas/scrolling/list_view.h"
#include "garage/customs/custom_standing.h"
#include "metagame/records/user/inventory_item.h"
#include "ui/widget.h"

// One custom in the popups where a tank is equipped quickly: the player puts it on the slot's tank,
// takes it off, or moves it here from another tank. All six kinds share this cell.
class EquipCustomItem final : public ui::Widget {
 public:
  using InventoryEntry = HandlerResponses::UserInventoryItem;

  // The owned piece has run out while the cell was shown.
  Event<> ExpireAction;

  // Call these three in this order for each item. The first gets the popup's slot, which is below 0
  // for none, and what to do when the piece runs out.
  void AddListener(std::function<int()> getCurrentSlotIndex, std::function<void()> expire);
  // With an entry of the inventory, the cell only offers to use that.
  void SetInventoryUseBtn(std::optional<InventoryEntry> entry);
  void Setup(CustomPtr item);
  // Redraws the cell after a change of the troop.
  void RefreshCellView();
  const CustomPtr& Item() const { return _item; }

 private:
  void Wire(Wiring& w) override;
  int CurrentSlotIndex() const { return _onGetCurrentSlotIndex ? _onGetCurrentSlotIndex() : -1; }
  void Act(void (*change)(const CustomPtr& custom, int slot));
  void Replace();
  void NullSoltClick();
  void OnInventoryUseOnClick();
  void OnInventoryUse();

  CustomPtr _item;
  std::function<int()> _onGetCurrentSlotIndex;
  std::function<void()> _expire;
  std::optional<InventoryEntry> _inventoryItem;

  Ref<Image> _face, _thumbnail, _equippedImage;
  Ref<Text> _titleText, _attributeText, _remainingTime;
  Ref<SceneObject> _premium, _timeObj;
  Ref<Button> _equipButton, _unequipButton, _replaceButton, _inventoryUseButton;
  // These replace `_equipButton` and `_replaceButton` while the slot has no tank.
  Ref<Button> _disableEquipButton, _disableReplaceButton;
  Color _currentColor, _otherColor;
  FIELDS(_face, _thumbnail, _equippedImage, _titleText, _attributeText, _remainingTime, _premium,
         _timeObj, _equipButton, _unequipButton, _replaceButton, _inventoryUseButton,
         _disableEquipButton, _disableReplaceButton, _currentColor, _otherColor)
};

// A row of the popup's list: two cells side by side.
class CustomsComplexItem final : public ui::Cell {
 public:
  using InventoryEntry = EquipCustomItem::InventoryEntry;

  void SetInvetoryItem(std::optional<InventoryEntry> left, std::optional<InventoryEntry> right);
  // Either may be null; its half then stays empty.
  void Setup(CustomPtr left, CustomPtr right, std::function<int()> getCurrentSlotIndex,
             std::function<void()> expire);
  void RefreshCellView() override;

 private:
  std::optional<InventoryEntry> _inventoryItem1, _inventoryItem2;
  Ref<EquipCustomItem> _leftItem, _rightItem;
  FIELDS_AND(ui::Cell, _leftItem, _rightItem)
};
