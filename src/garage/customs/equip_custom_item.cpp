/*
 * Draws one custom as a cell and carries the player's tap through to the troop. The popup supplies
 * a slot getter and an expiry callback. Each drawing asks for the slot anew and derives the look,
 * the timer and the buttons from a single `CustomStanding`. Putting on, taking off and moving go
 * through `Act`, which redraws the cell, while using an inventory entry finishes later and reports
 * through the expiry callback.
 */
#include "garage/customs/equip_custom_item.h"

#include "core/text/time_texts.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/customs/customs_lists.h"
#include "garage/customs/wearing.h"
#include "garage/inventory/use/consume_item.h"
#include "garage/toasts/game_events_controller.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EquipCustomItem);
REGISTER_COMPONENT(CustomsComplexItem);

void EquipCustomItem::Wire(Wiring& w) {
  w.Click(_equipButton, [this] { Act(PutOn); });
  w.Click(_unequipButton, [this] { Act(TakeOff); });
  w.Click(_replaceButton, &EquipCustomItem::Replace);
  w.Click(_inventoryUseButton, &EquipCustomItem::OnInventoryUseOnClick);
  w.Click(_disableEquipButton, &EquipCustomItem::NullSoltClick);
  w.Click(_disableReplaceButton, &EquipCustomItem::NullSoltClick);
}

void EquipCustomItem::AddListener(std::function<int()> getCurrentSlotIndex,
                                  std::function<void()> expire) {
  _onGetCurrentSlotIndex = std::move(getCurrentSlotIndex);
  _expire = std::move(expire);
}

void EquipCustomItem::SetInventoryUseBtn(std::optional<InventoryEntry> entry) {
  _inventoryItem = std::move(entry);
}

void EquipCustomItem::Setup(CustomPtr item) {
  _item = std::move(item);
  RefreshCellView();
}

void EquipCustomItem::RefreshCellView() {
  // Without a slot callback this is -1, so a cell that is set up before `AddListener` stays
  // undrawn. On the early return, whatever was drawn before remains.
  const int slot = CurrentSlotIndex();
  if (!_item || slot < 0) return;
  const CustomStanding standing = DescribeCustom(_item, slot);
  _face->SetColor(ui::ColorOf(standing.rarity));
  _thumbnail->SetSprite(standing.picture);
  _titleText->SetText(standing.title);
  _attributeText->SetText(standing.effect);
  _premium->SetActive(standing.forVip);
  _timeObj->SetActive(!standing.vipFree);
  if (standing.end.IsSet()) {
    ui::StartCountdown(_remainingTime, standing.end,
                       {.format = Utils::FormatTimeSpanCountDownShort, .ended = [this] {
                          ExpireAction.Raise();
                          if (_expire) _expire();
                        }});
  } else {
    // A reused cell may still be counting down for its previous item, which would overwrite the
    // full duration written here.
    ui::StopCountdown(_remainingTime);
    _remainingTime->SetText(Utils::FormatTimeSpanCountDownShort(standing.duration));
  }

  const bool isWorn = standing.here || standing.elsewhere, hasTank = standing.slotHasTank;
  _equippedImage->SetActive(isWorn);
  _equippedImage->SetColor(standing.here ? _currentColor : _otherColor);
  // An inventory entry hides the other five buttons. Without one, a custom worn in slot 2 while
  // the popup is on slot 0 shows `_replaceButton` if slot 0 has a tank, and
  // `_disableReplaceButton` if it is empty.
  const bool uses = _inventoryItem.has_value();
  _inventoryUseButton->SetActive(uses);
  _unequipButton->SetActive(!uses && standing.here);
  _replaceButton->SetActive(!uses && standing.elsewhere && hasTank);
  _disableReplaceButton->SetActive(!uses && standing.elsewhere && !hasTank);
  _equipButton->SetActive(!uses && !isWorn && hasTank);
  _disableEquipButton->SetActive(!uses && !isWorn && !hasTank);
}

// The slot is read at the moment of the change, so after the question in `Replace` it is the one
// that is current when the player answers.
void EquipCustomItem::Act(void (*change)(const CustomPtr& custom, int slot)) {
  ui::Sounds().PlayBackWithoutAnimation();
  change(_item, CurrentSlotIndex());
  RefreshCellView();
}

void EquipCustomItem::Replace() {
  if (!_item) return;
  // The question can outlive the cell, so the answer goes through a `Ref` that is checked before
  // use.
  PopUp::Build()
      .WithNoYes(LocalizationKey("customs.moveTitle"), LocalizationKey("customs.moveQuestion"),
                 [self = Ref(this)] {
                   if (self) self->Act(MoveTo);
                 })
      .Show();
}

void EquipCustomItem::NullSoltClick() {
  App::GameEventsController().PlainTextPrompt(LocalizationKey("customs.noTank").GetLocalized());
}

void EquipCustomItem::OnInventoryUseOnClick() {
  if (!_item || !_inventoryItem) return;
  const LocalizationKey kind = NameOf(KindOf(*_item));
  PopUp::Build()
      .WithNoYes(LocalizationKey("customs.useTitle"),
                 LocalizationKey("customs.useQuestion")
                     .GetLocalized(kind.GetLocalized(), DescribeCustom(_item, 0).title),
                 [self = Ref(this)] {
                   if (self) self->OnInventoryUse();
                 })
      .Show();
}

void EquipCustomItem::OnInventoryUse() {
  // The result arrives later. The troop's patterns are updated even if the cell is gone by then,
  // but the popup's callback is reached only through a living cell. If nothing was used, neither
  // happens.
  App::ConsumeItemTask(*_inventoryItem, [self = Ref(this)](bool used) {
    if (!used) return;
    App::UpdateTankPatternsSlot();
    if (self && self->_expire) self->_expire();  // The popup fills its list again.
  });
}

void CustomsComplexItem::SetInvetoryItem(std::optional<InventoryEntry> left,
                                         std::optional<InventoryEntry> right) {
  _inventoryItem1 = std::move(left);
  _inventoryItem2 = std::move(right);
}

// Reads the entries stored by `SetInvetoryItem`, so that call has to come first. A null custom
// only switches its cell off, leaving the cell's earlier item in place.
void CustomsComplexItem::Setup(CustomPtr left, CustomPtr right,
                               std::function<int()> getCurrentSlotIndex,
                               std::function<void()> expire) {
  const auto setup = [&](EquipCustomItem& cell, const CustomPtr& custom, const auto& entry) {
    cell.SetActive(custom != nullptr);
    if (!custom) return;
    cell.AddListener(getCurrentSlotIndex, expire);
    cell.SetInventoryUseBtn(entry);
    cell.Setup(custom);
  };
  setup(*_leftItem, left, _inventoryItem1);
  setup(*_rightItem, right, _inventoryItem2);
}

void CustomsComplexItem::RefreshCellView() {
  for (const Ref<EquipCustomItem>& cell : {_leftItem, _rightItem}) {
    // A switched-off cell may still hold the item of an earlier row.
    if (cell->ActiveSelf()) cell->RefreshCellView();
  }
}
