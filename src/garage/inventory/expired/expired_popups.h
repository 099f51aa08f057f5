// What tells the player that something has run out, or soon will.
#pragma once

#include <vector>

#include "garage/inventory/inventory_entries.h"
#include "garage/inventory/items/held_card.h"
#include "garage/rewards/cells/reward_item_base.h"
#include "profile/inventory/expired_inventory.h"
#include "ui/window.h"

class PackCouponData;

// A thing that has run out.
class InventoryExpiredItem final : public RewardItemBase {
 public:
  using RewardItemBase::Setup;
  void Setup(const RewardItemData& data) override;

 private:
  Ref<Text> _amountText;
  FIELDS_AND(RewardItemBase, _amountText)
};

// Lists what has expired: what lay in the inventory, or what the tanks wore.
class InventoryExpiredPopup final : public GameScreen::Window {
 public:
  using ExpiredType = ::ExpiredType;

  void Setup(ExpiredType type) { _expiredType = type; }
  void Show() override;
  void Dismiss() override;
  void GoToDecorate();

 private:
  void Wire(Wiring& w) override;
  void ShowItems(std::vector<User::ExpiredInventory::Item> items);

  ExpiredType _expiredType = ExpiredType::None;
  std::vector<User::ExpiredInventory::Item> _items;
  std::vector<Ref<InventoryExpiredItem>> _rows;

  Ref<Text> _descriptionText;
  LocalizationKey _confirmDescriptionKey = "inventory.expired.held",
                  _decorateDescriptionKey = "inventory.expired.worn";
  Ref<Button> _confirmButton, _decorateButton;
  Template<InventoryExpiredItem> _row;
  Ref<SceneObject> _parent;
  FIELDS_AND(GameScreen::Window, _descriptionText, _confirmDescriptionKey, _decorateDescriptionKey,
             _confirmButton, _decorateButton, _row, _parent)
};

// Lists the things of events that end within a day.
class InventoryActivityExpiredPopup final : public GameScreen::Window {
 public:
  void Show() override;
  void GotoInventory();
  void CloseView() { Back(); }

 private:
  void Wire(Wiring& w) override;

  std::vector<HeldItem> _expiredItems;
  std::vector<Ref<HeldCard>> _cards;
  Template<HeldCard> _baseCard;
  Ref<SceneObject> _allCardContent;
  FIELDS_AND(GameScreen::Window, _baseCard, _allCardContent)
};

// Warns that a cash coupon is about to end. It closes by itself when that happens.
class ItemExpirePopup final : public GameScreen::Window {
 public:
  void Setup(const Def<PackCouponData>& coupon, const HandlerResponses::UserInventoryItem& item);
  void SetTexts(std::string title, std::string button);
  // Replaces the button's earlier action.
  void SetButtonEvent(std::function<void()> action) { _action = std::move(action); }
  void GoToStore();
  void CashCouponExpired();
  void Dismiss() override;

 private:
  void Wire(Wiring& w) override;

  std::function<void()> _action;
  Ref<Text> _titleText, _descriptionText, _buttomText;
  Ref<Button> _button;
  Ref<HeldCard> _cashCouponItem;
  LocalizationKey _cashCouponTitleKey = "inventory.couponEnds",
                  _cashCouponButtonKey = "inventory.toStore";
  FIELDS_AND(GameScreen::Window, _titleText, _descriptionText, _buttomText, _button,
             _cashCouponItem, _cashCouponTitleKey, _cashCouponButtonKey)
};
