// What the clan's store sells: gift packs, cards and shells.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/clans/clan_store.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class SocialLimitItemData;
class SocialPackItemData;
namespace ui {
class DiscountRibbon;
class Meter;
class PriceButton;
class TimerChip;
}  // namespace ui

// A pack for the buyer, which also opens a gift box for the whole clan.
class SocialStoreItemCell final : public ui::Cell {
 public:
  Event<SocialStoreItemCell&> BuyItemAction, TipsAction;

  void Setup(const Def<SocialPackItemData>& pack);
  const Def<SocialPackItemData>& Pack() const { return _pack; }
  const std::shared_ptr<PackItem>& Item() const { return _item; }
  void BuyItem() { BuyItemAction.Raise(*this); }
  // Explains the box for the clan.
  void ShowBuyPackRewardChestPop() { TipsAction.Raise(*this); }

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowPrice();
  void ShowAssistance();

  Def<SocialPackItemData> _pack;
  std::shared_ptr<PackItem> _item;
  bool _showsPoints = false;

  Ref<Text> _title, _banner, _buyItemName, _amountText, _sharePackTitle, _descriptionText,
      _contributionText;
  Ref<Image> _icon, _rewardIcon, _currency;
  Ref<ui::Meter> _assistanceProgress;
  Ref<ui::PriceButton> _buyButton;
  Ref<Button> _tipsButton;
  LocalizationKey _assistanceKey = "clanStore.assistance";
  FIELDS_AND(ListCell, _title, _banner, _buyItemName, _amountText, _sharePackTitle,
             _descriptionText, _contributionText, _icon, _rewardIcon, _currency,
             _assistanceProgress, _buyButton, _tipsButton, _assistanceKey)
};

// Shells of which each member may buy a few in each period.
class SocialStoreLimitItemCell final : public ui::Cell {
 public:
  using ItemInfo = HandlerResponses::Clans::StoreItemInfo;

  Event<SocialStoreLimitItemCell&> BuyItemAction;

  // `info` is the player's record of this item, if there is one.
  void Setup(const Def<SocialLimitItemData>& data, const ItemInfo* info);
  const Def<SocialLimitItemData>& Data() const { return _data; }
  void SetProcessing(bool processing);
  void BuyItem();

 private:
  void Wire(Wiring& w) override;

  Def<SocialLimitItemData> _data;

  Ref<Text> _title, _descriptionText, _storageText, _amountText;
  Ref<Image> _icon;
  Ref<ui::PriceButton> _buyButton;
  Ref<ui::DiscountRibbon> _discount;
  Ref<SceneObject> _purchased;
  LocalizationKey _noSpaceKey = "store.noSpace", _storageKey = "clanStore.stock",
                  _boughtKey = "store.bought";
  FIELDS_AND(ListCell, _title, _descriptionText, _storageText, _amountText, _icon, _buyButton,
             _discount, _purchased, _noSpaceKey, _storageKey, _boughtKey)
};

// A flag or a decoration for a tank. The more members have it, the more it does.
class SocialStoreCardItemCell final : public ui::Cell {
 public:
  Event<SocialStoreCardItemCell&> BuyItemAction;

  void Setup(const Def<SocialCardItemData>& card);
  const Def<SocialCardItemData>& CardData() const { return _card; }
  void SetProcessing(bool processing);
  void BuyItem() { BuyItemAction.Raise(*this); }

 private:
  void Wire(Wiring& w) override;
  void Refresh();

  Def<SocialCardItemData> _card;

  Ref<Text> _title, _kind, _baseText, _addText, _buyersText;
  Ref<Image> _icon, _face;
  Ref<ui::PriceButton> _buyButton;
  Ref<ui::DiscountRibbon> _discount;
  Ref<ui::TimerChip> _timeLeft;
  Ref<Text> _duration;
  Ref<SceneObject> _purchased;
  LocalizationKey _baseKey = "clanStore.cardEffect", _addKey = "clanStore.cardStep",
                  _buyersKey = "clanStore.buyers", _durationKey = "clanStore.lasts";
  FIELDS_AND(ListCell, _title, _kind, _baseText, _addText, _buyersText, _icon, _face, _buyButton,
             _discount, _timeLeft, _duration, _purchased, _baseKey, _addKey, _buyersKey,
             _durationKey)
};
