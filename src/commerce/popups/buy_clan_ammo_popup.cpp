/*
 * Sells a clan store item in units, limited by the inventory's room and by the purchases that the
 * player has left. `Setup` stores the item and the number already bought, takes the ammunition
 * from the reward and restarts the choice. When ammunition reaches the inventory, `OnAmmoAdded`
 * looks up the player's record and runs `Setup` again, which closes the popup once nothing is left
 * to buy.
 */
#include "commerce/popups/buy_clan_ammo_popup.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_goods.h"
#include "data/gear/ammo_data.h"
#include "engine/canvas/text/text.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(BuyClanAmmoPopup);

auto BuyClanAmmoPopup::OwnPurchasesOf(const SocialLimitItemData& item) -> const ItemInfo* {
  const User::LocalProfile& profile = App::UserProfile();
  const auto clan = profile.PlayerClan() ? profile.PlayerClan()->Clan : nullptr;
  if (!clan || !clan->store) return nullptr;
  for (const auto& info : clan->store->itemInfos) {
    // The pointer leads into the clan's own list, so read it at once and do not keep it across an
    // update of the store.
    if (info.itemId == item.UniqueId() && info.uid == profile.Id()) return &info;
  }
  return nullptr;
}

void BuyClanAmmoPopup::OnCreated() {
  AmmoSalePopup::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.Inventory().Added.Bind(this, [this](const auto& item) {
      if (std::dynamic_pointer_cast<AmmoItem>(item)) OnAmmoAdded();
    });
  });
}

void BuyClanAmmoPopup::OnAmmoAdded() {
  if (!_data || !ActiveInHierarchy()) return;
  const ItemInfo* record = OwnPurchasesOf(*_data);
  // Without a record, the count known so far is passed on. A null would reset it to 0 and offer
  // units that are already used up.
  const ItemInfo known{.buyNum = _bought};
  Setup(_data, record ? record : &known);
}

void BuyClanAmmoPopup::Setup(Def<SocialLimitItemData> limitData, const ItemInfo* info) {
  _data = std::move(limitData);
  _bought = info ? info->buyNum : 0;
  const auto& ammos = _data->Reward().ammos;
  _ammo = nullptr;
  if (!ammos.empty()) {
    const auto& [ammo, amount] = *ammos.begin();
    _ammo = ammo;
    buyOnceAmount = amount;
  }
  ReSetMultiple();
  // A popup that is filled before it is shown is not closed here; `Show` repeats the test for it.
  if (UnitsLeft() < 1 && Active()) App::ScreenManager()->Close(this);
}

void BuyClanAmmoPopup::Show() {
  AmmoSalePopup::Show();
  if (_data && UnitsLeft() < 1) App::ScreenManager()->Close(this);
}

void BuyClanAmmoPopup::SetBuyAction(std::function<void()> action) {
  if (action) buyAction = std::move(action);
}

int BuyClanAmmoPopup::UnitsLeft() const { return std::max(_data->BuyLimit() - _bought, 0); }

int BuyClanAmmoPopup::Room() const {
  // Units become shells here: 3 units of 20 shells with room for 100 give 60, so `MaxMultiple` is
  // 3.
  return std::min(AmmoSalePopup::Room(), buyOnceAmount * UnitsLeft());
}

void BuyClanAmmoPopup::ShowPrice() {
  const CurrencyValue unit = _data->HardCurrency();
  const int price = unit.Value() * CurrentMultiple();
  // The balance plays no part in this look. `Buy` tests it and shows the shortage.
  _buyButton->Show({.currency = Currency::Hard,
                    .amount = price,
                    .oldAmount = unit.OriginalValue() * CurrentMultiple(),
                    .caption = Caption(),
                    .affordable = HasSpace(),
                    .failsCaption = !HasSpace()});
  _discountTag->ShowPercent(PercentOff(unit));
  _purchases->SetText(fmt::format("{}/{}", _bought, _data->BuyLimit()));
}

void BuyClanAmmoPopup::Buy() {
  if (!_ammo || UnitsLeft() < 1 || !CheckSpace()) return;
  const int units = CurrentMultiple(), price = _data->HardCurrency().Value() * units;
  // This test comes before `buyAction`, so the caller is not told of a purchase for which no
  // request is sent.
  if (price > App::UserProfile().HardCurrency())
    return App::ShowShortage(Currency::Hard, price, "ClanBuyCardItem");
  if (buyAction) buyAction();
  App::ClanStoreManager().BuyUserItem(_data, units);
}
