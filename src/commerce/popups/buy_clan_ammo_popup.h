#pragma once

#include "commerce/popups/ammo_sale_popup.h"
#include "metagame/records/clans/clan_store.h"

class SocialLimitItemData;

// Sells the clan store's ammunition, within what the player may still buy and has room for.
class BuyClanAmmoPopup final : public AmmoSalePopup {
 public:
  using ItemInfo = HandlerResponses::Clans::StoreItemInfo;

  // `info` is the player's record of this item, if there is one.
  void Setup(Def<SocialLimitItemData> limitData, const ItemInfo* info);
  // It runs just before the request. An empty action leaves the one before.
  void SetBuyAction(std::function<void()> action);
  void Buy() override;

  void Show() override;

 private:
  int Batch() const override { return buyOnceAmount; }
  int Room() const override;
  void ShowPrice() override;
  int UnitsLeft() const;

  Def<SocialLimitItemData> _data;
  std::function<void()> buyAction;
  int buyOnceAmount = 0, _bought = 0;

  Ref<Text> _purchases;
  FIELDS_AND(AmmoSalePopup, _purchases)
};
