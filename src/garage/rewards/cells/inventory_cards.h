// The inventory's cards of tickets, of the three cards for part upgrades, and of points.
#pragma once

#include "data/tokens/token_kinds.h"
#include "garage/rewards/cells/special_card_item.h"
#include "metagame/records/user/inventory_item.h"

// What the cards of the four kinds of token share.
class TokenInventoryCard : public SpecialCardItem {
 public:
  Event<const std::shared_ptr<TokenItem>&> ButtonClicked;

  virtual void SetUp(std::shared_ptr<TokenItem> item, int amount);
  virtual void OnClick() { ButtonClicked.Raise(_item); }

 protected:
  void Wire(Wiring& w) override;

  Ref<Image> _icon;
  Ref<Text> _title, _amount;
  Optional<SceneObject> _alert;
  std::shared_ptr<TokenItem> _item;
  FIELDS_AND(SpecialCardItem, _icon, _title, _amount, _alert)
};

class RaffleTicketsInventoryCard final : public TokenInventoryCard {};

// A card for part upgrades hides an amount of 1, and has a dot while it is new.
class PartInventoryCard : public TokenInventoryCard {
 public:
  void SetUp(std::shared_ptr<TokenItem> item, int amount) override;
  void OnClick() override;
  // Shows the amount that the player holds now.
  void RefreshCard();
  void UpdateNotification();
  void NotificationClear();

 protected:
  // The name from which the id of the card's mark is made.
  virtual std::string MarkName() const = 0;
};

class PartFinishUpgradeInventoryCard final : public PartInventoryCard {
  std::string MarkName() const override { return "PartFinishUpgradeInventoryCard"; }
};

class PartUpgradeDiscountInventoryCard final : public PartInventoryCard {
  std::string MarkName() const override { return "PartUpgradeDiscountInventoryCard"; }
};

class PartReduceWaitTimeInventoryCard final : public PartInventoryCard {
 public:
  void SetUp(std::shared_ptr<TokenItem> item, int amount) override;

 private:
  std::string MarkName() const override;
};

class PointCurrencyRewardItem : public ui::Widget {
 public:
  virtual void SetUp(int amount);
  virtual void OnClick() {}

 protected:
  Ref<Text> _amount;
  FIELDS(_amount)
};

class PointCurrencyInventoryCard final : public PointCurrencyRewardItem {
 public:
  Event<const HandlerResponses::UserInventoryItem&> ButtonClicked;

  void SetUp(int amount) override;
  void OnClick() override;
  void UpdateNotification();
  void NotificationClear();

 private:
  void Wire(Wiring& w) override;

  Optional<SceneObject> _alert;
  FIELDS_AND(PointCurrencyRewardItem, _alert)
};
