/*
 * Shows a chest pack as a store card and buys it. `Setup` resolves the pack to its chest, and the
 * contents, the face colour and the popups depend on that result, which may be null. A tap on the
 * card or on its price opens the rewards popup instead of buying. The purchase itself runs in a
 * static method that holds the pack and the chest, so the card may move on to another pack
 * meanwhile. The mark of a new pack is armed by `Setup` and used up when the card is disabled.
 */
#include "commerce/store/cards/chest_store_list_item.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "commerce/orders/purchase.h"
#include "commerce/store/window/store_window.h"
#include "data/activity/activity.h"
#include "data/chests/chest_data.h"
#include "data/missions/new_mission_data.h"
#include "engine/base/log.h"
#include "engine/world/component_class.h"
#include "events/missions/missions_manager.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/chests/chest_contents.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/slots/chest_rewards_pop_up.h"
#include "garage/inventory/inventory_notification.h"
#include "ui/garage_audio.h"
#include "ui/kit/rarity.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

namespace {

// The highest guaranteed kind decides, so the order of the tests matters: minimums of 3 rare and 1
// legendary cards give Epic, not Rare.
ui::Rarity ChestCardLook(const ChestData& chest) {
  if (chest.MinGoldenLegendCards() > 0) return ui::Rarity::Legendary;
  if (chest.MinLegendaryCards() > 0) return ui::Rarity::Epic;
  return chest.MinRareCards() > 0 ? ui::Rarity::Rare : ui::Rarity::Common;
}

}  // namespace

REGISTER_COMPONENT(ChestStoreListItem);

void ChestStoreListItem::Wire(Wiring& w) {
  StoreListItem::Wire(w);
  w.OwnClick(&ChestStoreListItem::OpenChestPopup);
  w.Control("Info", &ChestStoreListItem::ActiveChestPop);
}

// The base `Setup` asks this after it has stored the pack, so `_item` needs no check here. The
// share stays at the base's default of 1, as this card does not override `Discount()`.
bool ChestStoreListItem::HasDiscount() const {
  return App::Activity().IsActiviteChestPromotionFunc(_item->UniqueId());
}

void ChestStoreListItem::Setup(std::shared_ptr<PackItem> item, const LocalizationKey& headerKey) {
  // The base goes first: it stores `_item`, which the lines below read, and hides the effect,
  // which therefore stays off when the pack has no chest and the method returns early.
  StoreListItem::Setup(std::move(item), headerKey);
  _buyNumber = 1;
  isAlreadyShow = true;
  _chestData = ChestOfPack(_item->Data());
  _contents->SetActive(static_cast<bool>(_chestData));
  ShowNewTip();
  if (!_chestData) return;
  _contents->Show(*_chestData);
  _face->SetColor(ui::ColorOf(ChestCardLook(*_chestData)));
  if (_effectGo) _effectGo->SetActive(_chestData->ChestType() == ChestType::Diamond);
}

// New means both that the store window lists the pack's data and that no value is found for its
// id. The test for `_item` covers a card that was never set up.
bool ChestStoreListItem::IsNewPack() const {
  return _item && std::ranges::count(StoreWindow::NewTipPackItems(), _item->Data()) > 0 &&
         !App::InventoryNotification().TryGetUidValue(_item->UniqueId());
}

void ChestStoreListItem::ShowNewTip() { _newTip->SetActive(IsNewPack()); }

void ChestStoreListItem::OnDisabled() {
  StoreListItem::OnDisabled();
  // The exchange disarms the flag before the other checks, so one `Setup` leads to at most one
  // save, however often the card is disabled afterwards.
  if (!std::exchange(isAlreadyShow, false) || !App::IsValid() || !IsNewPack()) return;
  // The save precedes both refreshes, so that they run when the pack already counts as seen.
  App::InventoryNotification().SaveUidValue(_item->UniqueId());
  if (const auto store = ui::Find<StoreWindow>()) store->RefreshCrateNewTip();
  // The home screen may already be visible again.
  if (const auto bar = ui::Find<GarageBottonBar>()) bar->RefreshShopNewTip();
}

void ChestStoreListItem::OpenChestPopup() {
  if (!_chestData) return;
  ui::Sounds().PlaySideBarButtons();
  const auto popup = ui::Get<ChestRewardsPopUp>();
  popup->Init(*this);
  App::ScreenManager()->AppendWindow(popup);
}

void ChestStoreListItem::ActiveChestPop() {
  ui::Sounds().PlayPopUpOpen();
  ui::Get<StoreWindow>()->ActiveChestTipPopup(true,
                                              _chestData && _chestData->MinGoldenLegendCards() > 0);
}

void ChestStoreListItem::BuyChests(std::shared_ptr<PackItem> pack, int count) {
  // A null pack and a pack without a chest both end here, before anything is ordered.
  const Def<ChestData> chest = pack ? ChestOfPack(pack->Data()) : nullptr;
  if (!chest) return;
  Log::Info("ChestStoreListItem BuyItemTask currency={}", EnumName(pack->StoreInfo().Currency()));
  // The view opens while the request is under way; the rewards reach it through the profile.
  const auto open = [chest](const OrderPtr&) {
    ui::Get<ChestOpeningView>()->ShowChestView(chest);
    ui::Sounds().PlayDiamondsBuySpendButton();
    if (chest->ChestType() == ChestType::Legendary)
      App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWOPENSENIORCHEST, 0);
  };
  const auto failed = [](const OrderPtr& order) {
    if (ErrorOf(*order) == OrderError::NotEnoughCurrency) ui::Sounds().PlayBattleButtonSound();
  };
  // The count is limited here as well, because callers can reach this static method without
  // `SetBuyNumber`: 0 buys 1 and 25 buys 10.
  App::Purchase(App::ScreenManager(), {.item = pack->Data()->CreatePackItem(),
                                       .count = std::clamp(count, 1, kMostChests),
                                       .ask = Ask::Never,
                                       .source = "ChestStoreListItem",
                                       .paid = open,
                                       .failed = failed});
}
