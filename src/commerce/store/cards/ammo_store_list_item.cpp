/*
 * Fills a store card for a pack of ammo and opens the matching purchase popup. Setup finds the
 * ammo in the pack, lets the base class do its part, and then adds the picture, stock and
 * promotion look. ShowPrice layers the clan rules and the full-storage state over the base price.
 * Clan ammo takes its own path: its price and purchase limit come from the clan store, and it is
 * sold only to clan members. Changes in the inventory or the clan refresh a card that is visible.
 */
#include "commerce/store/cards/ammo_store_list_item.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/popups/buy_ammo_popup.h"
#include "commerce/popups/buy_clan_ammo_popup.h"
#include "core/text/format.h"
#include "data/activity/activity.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_goods.h"
#include "data/gear/ammo_data.h"
#include "engine/world/component_class.h"
#include "garage/rewards/claims/reward_display.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/social_window.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AmmoStoreListItem);

void AmmoStoreListItem::Wire(Wiring& w) {
  StoreListItem::Wire(w);
  w.Click(_goToClanScrrenButton, &AmmoStoreListItem::GoToClanScreen);
}

void AmmoStoreListItem::OnCreated() {
  StoreListItem::OnCreated();
  if (!App::IsValid()) return;
  App::ClanStoreManager().BuyUserItemFinished.Bind(this, &AmmoStoreListItem::OnClanItemBought);
  // The events belong to the profile, so they are bound for each profile handed to this callback
  // and not once for the card.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.Inventory().Added.Bind(this, &AmmoStoreListItem::RefreshItem);
    profile.ClanUpdated.Bind(this, &AmmoStoreListItem::ClanUpdated);
  });
}

bool AmmoStoreListItem::HasDiscount() const {
  // The promotion is looked up by the pack's id, not by that of the ammo inside.
  return App::Activity().IsActiviteAmmoPromotionFunc(_item->UniqueId());
}

void AmmoStoreListItem::RefreshItem() {
  // Hidden cards are skipped, so a change in the inventory does not redraw them.
  if (_item && ActiveInHierarchy()) Setup(_item);
}

void AmmoStoreListItem::Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey) {
  const auto factory = item->Data()->FirstFactory<AmmoFactoryData>();
  // Stored before the base Setup because ShowPrice and its helpers read it. The factory is also
  // fetched first, as `item` is moved away by that call.
  _ammoData = factory ? factory->Ammo() : nullptr;
  StoreListItem::Setup(std::move(item), headerKey);
  // A pack without ammo hides the card, and nothing below is filled in.
  SetActive(static_cast<bool>(_ammoData));
  if (!_ammoData) return;

  _title->SetText(_ammoData->TitleUpper());
  _sellingSprite->SetSprite(_ammoData->Thumbnail3D());
  _face->SetColor(_ammoData->Color());
  _descriptionText->SetText(_ammoData->Description());
  _storage->Show(App::UserProfile().Inventory().GetAmount(_ammoData->CreateItem()),
                 _ammoData->Limit());
  // In a promotion a pack of 50 shows "x100" in gold, and the two labels of the buy-one-get-one
  // part show 50 each. Otherwise it shows "x50" in white and that part is hidden.
  const bool isDoubled = HasDiscount();
  const std::string amount = std::to_string(factory->Amount());
  _packAmount->SetText(Format("x{0}", factory->Amount() * (isDoubled ? 2 : 1)));
  _packAmount->SetColor(isDoubled ? ui::Theme::kGold : Color::White());
  _ammoBuyOneFreeOneContent->SetActive(isDoubled);
  for (const auto& icon : {_ammoBuyOneIcon, _ammoFreeOneIcon})
    icon->SetSprite(_ammoData->Thumbnail());
  for (const auto& text : {_ammoBuyOneText, _ammoFreeOneText}) text->SetText(amount);
  _newShellsObj->SetActive(_ammoData->NewShells());
}

void AmmoStoreListItem::ShowPrice() {
  StoreListItem::ShowPrice();
  SetupForClan();
  // Must come last: SetupForClan makes the price clickable again, which would undo the lock of a
  // full storage. Clan ammo is left out, as its room is checked at the click.
  if (!IsClanAmmo() && !HasRoom()) ShowNoRoom();
}

// Whether the player can keep one more pack.
bool AmmoStoreListItem::HasRoom() const {
  const auto shells = _item->Data()->FirstFactory<AmmoFactoryData>();
  // The doubled amount has to fit as a whole: with 50 in the pack and a promotion, there must be
  // room for 100. A card without ammo counts as having room.
  return !_ammoData || App::UserProfile().Inventory().CanAdd(
                           _ammoData->CreateItem(), shells->Amount() * (HasDiscount() ? 2 : 1));
}

void AmmoStoreListItem::ShowNoRoom() {
  // Hidden so that the "full" label is not accompanied by a discount button. Not every card has
  // this button.
  if (_noVipDiscountButton) _noVipDiscountButton->SetActive(false);
  _price->Show({.money = LocalizationKey("store.full").GetLocalized(), .affordable = false});
  _price->SetInteractable(false);
}

void AmmoStoreListItem::Buy() {
  if (!_ammoData) return;
  if (IsClanAmmo()) return BuyClanAmmo();
  // Opening the popup is enough to clear the "new" mark, whether or not the player buys. The flag
  // changes before the event is raised, so listeners already see the new state.
  _ammoData->SetNewShells(false);
  _newShellsObj->SetActive(false);
  RefreshNewShellsAction.Raise();
  const auto popup = ui::Get<BuyAmmoPopup>();
  popup->Setup(_item);
  ui::Sounds().PlaySideBarButtons();
  App::ScreenManager()->AppendWindow(popup);
}

// The acronym in the ammo's data alone decides this, and the price, the limit and the popup all
// depend on it.
bool AmmoStoreListItem::IsClanAmmo() const { return _ammoData && _ammoData->Acronym() == "Clan"; }

Def<SocialLimitItemData> AmmoStoreListItem::GetStorePackStaticDataForAmmo() const {
  // Null for ordinary ammo and for a player without a clan, which callers take as "not for sale
  // from the clan store".
  const bool isSold = IsClanAmmo() && App::UserProfile().HasClan();
  return isSold ? ClanStoreManager::ItemWith(IdOf(_ammoData)) : nullptr;
}

void AmmoStoreListItem::SetupForClan() {
  const bool lacksClan = IsClanAmmo() && !App::UserProfile().HasClan();
  const Def<SocialLimitItemData> item = GetStorePackStaticDataForAmmo();
  _goToClanScrrenButton->SetActive(lacksClan && SocialWindow::IsAvailable());
  int level = 0;
  // AmmoUnlocked fills in `level`, so it has to run before the text below uses it.
  const bool locked = _ammoData && !App::UserProfile().AmmoUnlocked(_ammoData, &level);
  // A missing clan takes precedence over a missing level. For clan ammo on sale, the count of
  // purchases replaces this text further down.
  ui::ShowOrHide(*_buyLimitInfo, lacksClan ? LocalizationKey("store.clanOnly").GetLocalized()
                                 : locked  ? LocalizationKey("store.fromLevel").GetLocalized(level)
                                           : "");
  // Ordinary ammo always shows its price; clan ammo only when the clan store has an item for it.
  _price->SetActive(!IsClanAmmo() || item);
  // Undoes the lock that an earlier full storage or sold-out state has left on the reused button.
  _price->SetInteractable(true);
  if (IsClanAmmo() && _noVipDiscountButton) _noVipDiscountButton->SetActive(false);
  if (item) SetupForClanAmmo(*item, BuyClanAmmoPopup::OwnPurchasesOf(*item));
}

void AmmoStoreListItem::SetupForClanAmmo(const SocialLimitItemData& limitData,
                                         const ItemInfo* info) {
  // No record of purchases means that nothing has been bought yet.
  const int bought = info ? info->buyNum : 0;
  const CurrencyValue price = limitData.HardCurrency();
  // With a limit of 3, two purchases leave the price in place, and the third replaces it with the
  // sold-out label and locks the button.
  const bool soldOut = bought >= limitData.BuyLimit();
  ui::ShowOrHide(*_buyLimitInfo,
                 LocalizationKey("store.bought").GetLocalized(bought, limitData.BuyLimit()));
  _price->SetInteractable(!soldOut);
  _price->Show(soldOut ? ui::PriceLook{.money = LocalizationKey("store.soldOut").GetLocalized(),
                                       .affordable = false}
                       : ui::PriceLook{Currency::Hard, price.Value(), price.OriginalValue()});
}

void AmmoStoreListItem::ClanUpdated() {
  if (!ActiveInHierarchy() || !IsClanAmmo()) return;
  SetupForClan();
  // A purchase popup that is already open gets the new count too, so that it agrees with the card.
  // It is only looked up, not created.
  const auto popup = ui::Find<BuyClanAmmoPopup>();
  if (const auto item = GetStorePackStaticDataForAmmo(); item && popup && popup->Active())
    popup->Setup(item, BuyClanAmmoPopup::OwnPurchasesOf(*item));
}

void AmmoStoreListItem::BuyClanAmmo() {
  const Def<SocialLimitItemData> item = GetStorePackStaticDataForAmmo();
  if (!item) return;
  // Only the first ammo of the reward is checked for room, and the list must not be empty.
  const auto& [ammo, amount] = item->Reward().ammos.front();
  // Clan ammo has no "full" state on the card, so the player learns of the lack of room here,
  // before the popup opens.
  if (!App::UserProfile().Inventory().CanAdd(ammo->CreateItem(), amount))
    return App::ShowErrorMessage(LocalizationKey("store.noSpace").GetLocalized());
  const auto popup = ui::Get<BuyClanAmmoPopup>();
  popup->Setup(item, BuyClanAmmoPopup::OwnPurchasesOf(*item));
  ui::Sounds().PlaySideBarButtons();
  App::ScreenManager()->AppendWindow(popup);
}

void AmmoStoreListItem::GoToClanScreen() { App::ScreenManager()->ShowScreen(Screens::Social); }
