/*
 * Lists the cards that act on a part's upgrade and spends the one that is tapped. The action
 * panel's selection enters through `UsePartUpgradeItemPopup::Setup`, which looks up its open
 * order; `State` is derived from the two, and `RefreshPartItem` hands all three to one row per
 * card. A tap on a row ends in a purchase, in the ordinary claim, or in a request that claims the
 * order with the card. The speed-up popup differs only in the cards it lists. The kind of card in
 * use lives in the shared manager, outside the rows, until the popup is disabled.
 */
#include "garage/upgrades/use_part_item_popups.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/purchase_state.h"
#include "commerce/store/store.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/action_panel/clan_help_buttons.h"
#include "garage/action_panel/offer_choice.h"
#include "garage/destinations.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/part_upgrade_item_manager.h"
#include "metagame/session/metagame_handler_client.h"
#include "ui/screen_manager.h"

REGISTER_COMPONENT(UsePartUpgradeItemPopupItem);
REGISTER_COMPONENT(UsePartUpgradeItemPopup);
REGISTER_COMPONENT(UsePartSpeedupItemPopup);

namespace {

PartUpgradeItemManager& Cards() { return App::PartUpgradeItemManager(); }

bool IsDiscount(const TokenData& card) {
  return dynamic_cast<const PartUpgradeDiscountCard*>(&card) != nullptr;
}

std::string TitleOf(const TokenData& card) {
  const auto* time = dynamic_cast<const PartReduceWaitTimeCard*>(&card);
  return time ? fmt::format("{} ({})", card.Title(), Rewards::HoursText(time->ReduceHours()))
              : card.Title();
}

std::string DescriptionOf(const TokenData& card) {
  if (const auto* discount = dynamic_cast<const PartUpgradeDiscountCard*>(&card))
    return discount->DiscountPercentage();
  if (const auto* time = dynamic_cast<const PartReduceWaitTimeCard*>(&card))
    return card.DescriptionKey().GetLocalized(Rewards::HoursText(time->ReduceHours()));
  return card.Description();
}

}  // namespace

void UsePartUpgradeItemPopupItem::Wire(Wiring& w) {
  w.Click(_useItemButton, &UsePartUpgradeItemPopupItem::UsePartItem);
  w.Click(_notPartItemButton, &UsePartUpgradeItemPopupItem::GotoGetItemOnClick);
}

// Runs again on the same row at each refresh, possibly with another card, so it sets every field
// and widget anew.
void UsePartUpgradeItemPopupItem::Setup(const std::shared_ptr<BuyablePartUpgrade>& selected,
                                        Def<TokenData> card, const OrderPtr& order,
                                        BuyRegionStates state) {
  _selected = selected;
  localData = card;
  _order = order;
  currentState = state;
  const UniqueId id = IdOf(card);
  const int held = Cards().GetPartItemNumber(id);
  // A count below one is drawn as a red zero: with a maximum of 5, holding none gives a red 0
  // before "/5", and holding three gives "3/5".
  const std::string count = held < 1 ? "<color=#F0594B>0</color>" : std::to_string(held);
  hasNumberText->SetText(LocalizationKey("upgrades.held")
                             .GetLocalized(fmt::format("{}/{}", count, Cards().GetMaxCount(id))));
  _titleText->SetText(TitleOf(*card));
  _describeText->SetText(DescriptionOf(*card));
  _icon->SetSprite(card->Thumbnail());
  // Exactly one of the two buttons is active. This has to precede `ShowPrice`, which draws nothing
  // while the use button is inactive.
  _useItemButton->SetActive(held > 0);
  _notPartItemButton->SetActive(held < 1);
  ShowPrice();
}

// Shows the reduced price of the upgrade. Cards that save time have no price.
void UsePartUpgradeItemPopupItem::ShowPrice() {
  if (!localData || !_useItemButton->ActiveSelf()) return;
  ui::PriceLook look{.caption = LocalizationKey("upgrades.useCard").GetLocalized()};
  // Both prices appear only while the upgrade can still be bought. Once there is an order, a
  // discount card shows the caption alone.
  if (IsDiscount(*localData) && _selected && currentState == BuyRegionStates::Buy) {
    const int price = _selected->StoreInfo().SoftCurrency().Value();
    look.currency = Currency::Soft;
    look.amount = Cards().ShowCalculateDiscountPriceForPartItem(price);
    look.oldAmount = price;
  }
  _useItemButton->Show(look);
}

void UsePartUpgradeItemPopupItem::OnFrame() {
  // Without its order, a card that saves time stops at the `_order` check in `UsePartItem`.
  if (_order && _order->State() == OrderState::Claimed) _order = nullptr;
}

void UsePartUpgradeItemPopupItem::UsePartItem() {
  const UsePartItemType kind = Cards().GetHavePartItemTypeForId(IdOf(localData));
  if (kind == UsePartItemType::Null) return;
  // Marked up here because each path below returns by itself.
  if (const auto page = ui::Find<CustomsStoreWindow>()) page->IsRefreshInventory = true;

  if (kind == UsePartItemType::PartUpgradeDiscount50Card) {
    if (currentState != BuyRegionStates::Buy) return;
    // `BuyUpgrade` takes no argument that names the card, so the kind is put into the manager
    // first.
    Cards().SetCurrentUsePartItemType(kind);
    return App::GarageControllers()->GarageTankSelectController()->BuyUpgrade();
  }
  // Time can be saved only on an order that is still being delivered.
  if (currentState != BuyRegionStates::WaitingDelivery || !_order) return;
  Cards().SetCurrentUsePartItemType(kind);
  const bool finishes = kind == UsePartItemType::PartFinishUpgradeCard;
  // The card covers the wait if delivery comes no later than the moment from `GetReduceTime`. If
  // that is 15:00, a delivery at 14:30 or at 15:00 sharp is covered, and one at 15:01 is not. A
  // finishing card skips the comparison.
  const bool covers = finishes || _order->DeliverTime().value_or(DateTime()) <=
                                      PartUpgradeItemManager::GetReduceTime(kind);
  if (covers) return ui::Get<BuyButtonWindow>()->ClaimOrder();
  // A second tap would spend a second card.
  if (!App::TankPartsClaimClickCooling()) return;
  // The accessor returns a reference to a shared flag, so this blocks further requests from the
  // other rows too, until the flag is set again elsewhere.
  App::TankPartsClaimClickCooling() = false;
  App::GetMetagameHandlerClient().ClaimOrderForPartItem(Cards().TypeGetId(), _order);
}

void UsePartUpgradeItemPopupItem::GotoGetItemOnClick() {
  if (!Destinations::ShowSourceOf(localData))
    App::GameEventsController().PlainTextPrompt(LocalizationKey("upgrades.noCards").GetLocalized());
}

void UsePartUpgradeItemPopup::OnCreated() {
  Window::OnCreated();
  Cards().RefreshPartItemAciton.Bind(this, &UsePartUpgradeItemPopup::RefreshPartItem);
  App::ServerSyncDone().Bind(this, [this] {
    // The order and the tank belong to the replaced profile.
    if (Active() && App::ScreenManager()) App::ScreenManager()->Close(this);
    // With no selection `State` answers `MaxedUpgrade`, so nothing can be bought or claimed from
    // here until the next `Setup`.
    localSelected = nullptr;
    _order = nullptr;
  });
}

void UsePartUpgradeItemPopup::Setup(const std::shared_ptr<IBuyable>& selected,
                                    const std::shared_ptr<IBuyable>& equipped,
                                    BuyRegionVeding vending) {
  // Another kind of vending, or a selection that is not a part upgrade, leaves this null.
  localSelected = vending == BuyRegionVeding::Upgrade
                      ? std::dynamic_pointer_cast<BuyablePartUpgrade>(selected)
                      : nullptr;
  _order = OpenOrderOf(localSelected);
  Log::Debug("<color=#ff0000>PartUpgrade====state:{}</color>", EnumName(State()));
  RefreshPartItem();
}

// The selection is checked before the order. An order in any state but `PendingDelivery` counts as
// `Claim`.
BuyRegionStates UsePartUpgradeItemPopup::State() const {
  if (!localSelected) return BuyRegionStates::MaxedUpgrade;
  if (!_order) return BuyRegionStates::Buy;
  return _order->State() == OrderState::PendingDelivery ? BuyRegionStates::WaitingDelivery
                                                        : BuyRegionStates::Claim;
}

std::vector<Def<TokenData>> UsePartUpgradeItemPopup::GetTokenDataList() const {
  std::vector<Def<TokenData>> cards;
  for (const Def<TokenData>& token : App::TankTokenDatas())
    if (IsDiscount(*token)) cards.push_back(token);
  return cards;
}

std::vector<Def<TokenData>> UsePartSpeedupItemPopup::GetTokenDataList() const {
  std::vector<Def<TokenData>> cards;
  for (const Def<TokenData>& token : App::TankTokenDatas())
    if (PartUpgradeItemManager::IsPartItem(IdOf(token)) && !IsDiscount(*token))
      cards.push_back(token);
  // Sorts by the order of the values in `UsePartItemType`. Being stable, the sort leaves cards of
  // the same type in the order of the token list.
  std::ranges::stable_sort(cards, {}, [](const Def<TokenData>& card) {
    return PartUpgradeItemManager::GetPartItemTypeForId(IdOf(card));
  });
  return cards;
}

void UsePartUpgradeItemPopup::Show() {
  Window::Show();
  // The refresh returns early while the popup is inactive, so the base class has to show it first.
  // This also catches up on a `Setup` that came while it was hidden.
  RefreshPartItem();
}

void UsePartUpgradeItemPopup::RefreshPartItem() {
  if (!ActiveInHierarchy()) return;
  const std::vector<Def<TokenData>> cards = GetTokenDataList();
  _shownState = State();
  while (itemList.size() < cards.size()) itemList.push_back(&Instantiate(*item, ClonePanel.Get()));
  // Rows are added but never destroyed. With three rows and two cards, the third row is hidden and
  // keeps its old contents until it is needed again.
  for (size_t i = 0; i < itemList.size(); ++i) {
    itemList[i]->SetActive(i < cards.size());
    if (i < cards.size()) itemList[i]->Setup(localSelected, cards[i], _order, _shownState);
  }
  _emptyText->SetActive(cards.empty());
  _clanHelp->Show(_order);
}

void UsePartUpgradeItemPopup::RequestHelpForClan() { _clanHelp->RequestHelp(); }

void UsePartUpgradeItemPopup::OnFrame() {
  // The order can change state without a new `Setup`, for example when its delivery ends, so the
  // state is compared here. The refresh stores the new state, and so runs once per change.
  if (State() != _shownState) RefreshPartItem();
}

void UsePartUpgradeItemPopup::OnDisabled() {
  Window::OnDisabled();
  // Otherwise the kind would still be set in the manager after the popup has gone.
  Cards().ResetCurrentUsePartItemType();
}
