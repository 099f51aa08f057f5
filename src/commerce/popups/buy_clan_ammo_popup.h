#pragma once

#include "commerce/popups/ammo_sale_popup.h"
#include "metagame/records/clans/clan_store.h"

class SocialLimitItemData;

// Sells the clan store's ammunition, within what the player may still buy and has room for.
class BuyClanAmmoPopup final : public AmmoSalePopup {
 public:
  using ItemInfo = HandlerResponses::Clans::StoreItemInfo;

  // The player's record in the clan's store; null while the player has not bought this item.
  static const ItemInfo* OwnPurchasesOf(const SocialLimitItemData& item);

  // `info` is the player's record of this item, if there is one.
  void Setup(Def<SocialLimitItemData> limitData, const ItemInfo* info);
  // Called just before the request is sent. An empty action does not replace the earlier one.
  void SetBuyAction(std::function<void()> action);
  void Buy() override;

  void Show() override;

 private:
  void OnCreated() override;
  // Starts the choice again, with what the player may still buy.
  void OnAmmoAdded();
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
