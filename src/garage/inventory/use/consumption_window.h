// The popups that open from the cards of the inventory and use what a card shows.
#pragma once

#include "garage/inventory/items/held_card.h"
#include "garage/inventory/use/consume_item.h"
#include "ui/kit/reward_tile.h"
#include "ui/window.h"

// The base: the card beside what it is for, and the button that uses it. It closes by itself when
// the item runs out or is gone.
class ConsumptionWindow : public GameScreen::Window {
 public:
  // Raised when the player has confirmed. The popup itself uses the item; the event is for lists
  // that must be redrawn.
  Event<const HeldItem&> EquipNowClicked;

  virtual void Setup(HeldItem item);
  void Setup(const HandlerResponses::UserInventoryItem& item) { Setup(HeldItem::Of(item)); }
  virtual void ConsumeItem() = 0;
  void SetHighlight(bool highlighted) { _card->SetHighlight(highlighted); }

 protected:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void CloseIfGone(const HandlerResponses::UserInventoryItem& removed);

  HeldItem _inventoryItem;
  Ref<HeldCard> _card;
  Ref<Text> _titleText, _descriptionText, _yesText;
  Ref<Button> _yesButton;
  FIELDS_AND(GameScreen::Window, _card, _titleText, _descriptionText, _yesText, _yesButton)
};

// One of the things that a tank wears.
class WornCustom final : public ui::Widget {
 public:
  // An empty item shows that nothing is worn. `replaced` marks what the new piece would replace.
  void Show(const std::shared_ptr<TimedGearItem>& item, HeldItem::Type type, bool replaced);

 private:
  Ref<ui::RewardTile> _tile;
  Ref<Text> _kind, _title, _timeText;
  Ref<SceneObject> _timeLeft, _replaced;
  FIELDS(_tile, _kind, _title, _timeText, _timeLeft, _replaced)
};

// For patterns, decals, drones and trails. The piece goes on the first tank of the troop, and its
// time runs from then on.
class ConsumeCustomItemPopup final : public ConsumptionWindow {
 public:
  using ConsumptionWindow::Setup;
  void Setup(HeldItem item) override;
  void ConsumeItem() override;
  void ShowVipStore();

 private:
  void Defaults() override { _worn.resize(2); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void ShowTimeLeft();
  void UpdateVipCustomItemStatus();

  Ref<Text> _effectText, _durationText, _expiresInText, _tankText;
  std::vector<Ref<WornCustom>> _worn;
  Ref<Button> _openVipButton;
  Ref<SceneObject> _vipTips, _effect, _expiresIn;
  FIELDS_AND(ConsumptionWindow, _effectText, _durationText, _expiresInText, _tankText, _worn,
             _openVipButton, _vipTips, _effect, _expiresIn)
};
using ConsumeTrailItemPopup = ConsumeCustomItemPopup;
using ConsumeDroneItemPopup = ConsumeCustomItemPopup;

// For all other items. It uses the item, or opens the place where the item can be used.
class ConsumeEnergyItemPopup final : public ConsumptionWindow {
 public:
  using ConsumptionWindow::Setup;
  void Setup(HeldItem item) override;
  // Asks again before using a pass for unlimited energy while another one is running.
  void ConsumeItem() override;
  void ConsumeItemAgain();
  // With a card that makes upgrades cheaper: opens the part that it would help now.
  void PartItemDiscountJump();
  void Dismiss() override;

 private:
  void Wire(Wiring& w) override;
  void ShowAgain(bool again);

  Ref<SceneObject> _useEnergyEquip, _useEnergyAgain;
  Ref<Text> _channelText, _againContentTitleText;
  Ref<ui::TimerChip> _energyLeft;
  Ref<Button> _againButton, _jumpButton;
  FIELDS_AND(ConsumptionWindow, _useEnergyEquip, _useEnergyAgain, _channelText,
             _againContentTitleText, _energyLeft, _againButton, _jumpButton)
};
