// What happens when the player buys in the clan's store.
#include "app/clock.h"
#include "app/sync/clan_sync.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_clan_ammo_popup.h"
#include "commerce/store/store.h"
#include "core/analytics/events/clans.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "data/packs/pack_item_data.h"
#include "garage/rewards/claims/reward_display.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/store/social_store_window.h"
#include "social/clans/store/store_cells.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"

// The callback keeps its own copies of the pack and the item, because the list may give the cell
// to another row before the payment is through.
void SocialStoreWindow::BuyItem(SocialStoreItemCell& cell) {
  const std::shared_ptr<PackItem> item = cell.Item();
  if (!item) return;
  App::Purchase(this, {.item = item,
                       .ask = Ask::Points,
                       .source = "ClanStore",
                       .paid = [this, pack = cell.Pack(), item](const OrderPtr&) {
                         BuyItemFinisehd(pack, item);
                       }});
}

// The server has opened a box for the clan, which comes with the next load.
void SocialStoreWindow::BuyItemFinisehd(const Def<SocialPackItemData>& pack,
                                        const std::shared_ptr<PackItem>& item) {
  // The rewards are shown before the clan is checked, so a buyer who is no longer in a clan by
  // then still sees them. Only the clan's events and the reload are left out.
  App::DeliverRewardsDisplay(*item);
  if (!App::UserProfile().HasClan()) return;
  const Currency currency = App::Store().GetBestCurrencyForBuyable(*item);
  Analytics::TiggerClanSharedGiftPackage(IdOf(pack->BuyPack()));
  Analytics::ClanStoreBuy(App::Store().GetCostForBuyable(*item), GetCurrencyString(currency),
                          IdOf(pack->BuyPack()));
  App::UpdatePlayerClan();
  Redraw();
}

void SocialStoreWindow::BuyCardItem(SocialStoreCardItemCell& cell) {
  const Def<SocialCardItemData> card = cell.CardData();
  if (ClanStoreManager::IsBuying(IdOf(card))) return;
  // The window is held by a Ref that is tested before use: if it has gone by the time the player
  // confirms, the purchase still goes ahead and just the redraw is skipped.
  const auto buy = [window = Ref(this), card] {
    App::ClanStoreManager().BuyUserCard(card);
    if (window) window->Redraw();
  };
  const int cost = card->HardCurrency().Value();
  // Comes before any question, so nobody confirms a price they can't pay. With a cost of 500, a
  // balance of 499 stops here and 500 goes on.
  if (App::UserProfile().HardCurrency() < cost)
    return App::ShowShortage(Currency::Hard, cost, "ClanBuyCardItem");
  const auto confirmed = [window = Ref(this), card, buy] {
    // A card that would last its full time, say 30 of 30 days, is bought at once. With 12 of 30
    // left, a second question comes first.
    if (!window || card->DurationFromNow() == card->Duration()) return buy();
    // The card would end with the store's period.
    PopUp::Build().WithNoYes(window->_buyCardTitleKey, window->_buyCardMessageKey, buy).Show();
  };
  Store::ConfirmAnyAmount(Store::QuestionFor(card->Title()), cost, Currency::Hard, confirmed);
}

void SocialStoreWindow::BuyLimitItem(SocialStoreLimitItemCell& cell) {
  const Def<SocialLimitItemData> item = cell.Data();
  if (ClanStoreManager::IsBuying(IdOf(item))) return;
  const auto popup = ui::Get<BuyClanAmmoPopup>();
  // Nothing is bought here. The popup gets the item and the player's own purchases of it before it
  // is put on the screen.
  popup->Setup(item, BuyClanAmmoPopup::OwnPurchasesOf(*item));
  ui::Sounds().PlaySideBarButtons();
  App::ScreenManager()->AppendWindow(popup);
}
