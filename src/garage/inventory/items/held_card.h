#pragma once

#include "engine/world/routine.h"
#include "garage/inventory/items/held_item.h"
#include "garage/rewards/cells/special_card_item.h"
#include "ui/kit/marks.h"

// The card of anything that the player holds: in the inventory, in the popups that use it, and in
// the pickers. A card of something that runs out watches its end: it then moves the thing to what
// has expired, raises `Expired`, and hides.
class HeldCard : public SpecialCardItem {
 public:
  // What lasts longer than this counts as lasting for ever.
  static constexpr TimeSpan kForever = TimeSpan::FromDays(300);

  Event<const HeldItem&> ButtonClicked;
  Event<> Expired;

  const HeldItem& Item() const { return _item; }
  const HandlerResponses::UserInventoryItem& InventoryItem() const { return _item.entry; }
  void SetUp(HeldItem item);
  void SetUp(const HandlerResponses::UserInventoryItem& entry, int amount) {
    SetUp(HeldItem::Of(entry, amount));
  }
  void SetUp(const std::shared_ptr<TokenItem>& token, int amount);
  // Shows the amount that the player holds now. This is for things that are only counted.
  void RefreshCard();

  // The dots for what is new and for what ends within a day. A tap clears them.
  void UpdateNotification();
  void NotificationClear();
  void OnClick();

  void SetHighlight(bool highlighted) { _highlight->SetActive(highlighted); }
  // Points the card out for a few seconds.
  void ShowSoonExpiredAni();

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void Draw();
  void ShowLock();
  void ShowEnd();
  void Expire();
  Routine PointOut();

  HeldItem _item;
  Ref<Image> _face, _icon;
  Ref<Text> _title, _amount, _starList, _endTime;
  Ref<ui::TimerChip> _timeLeftText;
  Ref<ui::LockCover> _lockedPanel;
  Ref<SceneObject> _alert, _expiredAlert, _vipTag, _highlight, _soonExpiredAni, _equippedPanel,
      _darkPanel, _stars, _endPanel;
  FIELDS_AND(SpecialCardItem, _face, _icon, _title, _amount, _starList, _endTime, _timeLeftText,
             _lockedPanel, _alert, _expiredAlert, _vipTag, _highlight, _soonExpiredAni,
             _equippedPanel, _darkPanel, _stars, _endPanel)
};

// All kinds share the one card; these are its names in the windows that show a single kind.
using InventoryCard = HeldCard;
using AmmoInventoryCard = HeldCard;
using CustomsCardItem = HeldCard;
using CustomsInventoryCard = HeldCard;
using DroneInventoryCard = HeldCard;
using TrailInventoryCard = HeldCard;
using UnlimitedEnergyInventoryCard = HeldCard;
using CashCouponRewardItem = HeldCard;
using CashCouponInventoryCard = HeldCard;
using CommanderFragmentInventoryCard = HeldCard;
using CommanderMedaltsInventoryCard = HeldCard;
using ExperienceInventoryCard = HeldCard;
using IntegralTokenInventoryCard = HeldCard;
using RaffleTicketsInventoryCard = HeldCard;
using TankTokenInventoryCard = HeldCard;
using PartFinishUpgradeInventoryCard = HeldCard;
using PartReduceWaitTimeInventoryCard = HeldCard;
using PartUpgradeDiscountInventoryCard = HeldCard;
using TokenInventoryCard = HeldCard;

// The two currencies that the inventory shows.
class PointCurrencyInventoryCard final : public HeldCard {
 public:
  void SetUp(int amount) {
    HeldCard::SetUp({.type = HeldItem::Type::PointCurrency, .amount = amount});
  }
};
using PointCurrencyRewardItem = PointCurrencyInventoryCard;
class TankShredInventoryCard final : public HeldCard {
 public:
  void SetUp(int amount) { HeldCard::SetUp({.type = HeldItem::Type::Token, .amount = amount}); }
};
using TankShredRewardItem = TankShredInventoryCard;
