#pragma once

#include "commerce/store/window/store_item.h"
#include "ui/kit/marks.h"

// What the rows of the two free items share: a mission can have a hand point at them.
class MissionHintItem : public StoreItem {
 protected:
  void OnEnabled() override;
  // The store window's flag that asks for the hand; null outside the menus.
  virtual bool* MissionTipFlag() const = 0;

 private:
  Routine ActiveMissionHandPanel();

  Ref<SceneObject> _missionHandPanel;
  FIELDS_AND(StoreItem, _missionHandPanel)
};

// The store's row of the free item.
class FreeListItem final : public MissionHintItem {
 public:
  void Setup() override;
  void ClaimItem();

 private:
  // The item comes out of a crate.
  static void ShowBoxAni(const HandlerResponses::StoreFreeItem& item);
  void Wire(Wiring& w) override;
  bool* MissionTipFlag() const override;

  Ref<Image> _itemImage;
  Ref<Text> _itemName, _amountText, claimCountText;
  Ref<Button> _buttonCanReceive;
  Ref<SceneObject> _rays, _timeObj;
  Ref<ui::TimerChip> _refreshTime;
  Ref<ui::RedDot> _redDot;
  FIELDS_AND(MissionHintItem, _itemImage, _itemName, _amountText, claimCountText, _buttonCanReceive,
             _rays, _timeObj, _refreshTime, _redDot)
};
