/*
 * Shows the points war's two stores as lists of packs and carries a purchase from the button to
 * the reward popup. ShowStoreView builds the list from Store, Packs and TitleOf, for which the
 * token store has its own versions, and hands each pack to an IntegralShopStoreItem. The item
 * derives its price, limit and sold-out state from the pack and the manager's counts. BuyItem
 * checks for obstacles and starts the order; once it is paid, the count is booked, the items
 * update, and the rewards are shown. Closing the rewards rebuilds the list, so packs change places
 * only then.
 */
#include "events/integral_shop/integral_shop_store_window.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/competition.h"
#include "core/analytics/events/progression.h"
#include "data/gear/ammo_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "data/tokens/token_data.h"
#include "engine/base/enum_names.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/integral_shop/integral_shop_card_item.h"
#include "events/integral_shop/integral_shop_window.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"

REGISTER_COMPONENT(IntegralShopStoreItem);
REGISTER_COMPONENT(IntegralShopStoreWindow);
REGISTER_COMPONENT(IntegralShopTokenStoreWindow);

using HandlerResponses::IntegralStoreLimitType;

namespace {

int TokenPriceOf(const PackItemData& pack) {
  return pack.BaseStoreInfo().TokenCostCurrency().Value();
}

ObtainEntry EntryOf(const RewardItemData& reward) {
  using enum ItemType;
  // Gear ignores this count and is shown as one piece.
  const int count = reward.MinCount();
  switch (reward.Type()) {
    case IntegralToken:
      return ObtainIntegralTokenData(reward.Data().As<TokenData>(), count);
    case Lottery:
      return LotteryData(Lottery, count);
    case Ammo:
      return ObtainAmmoData(reward.Data().As<AmmoData>(), count);
    case AmmoGroup:
      return ObtainAmmoGroupData(count);
    case TankShredCurrency:
      return TankShredData(TankShredCurrency, count);
    case Drone:
      return {ObtainEntry::Kind::Drone, Drone, 1, reward.Data()};
    case Trail:
      return {ObtainEntry::Kind::Trail, Trail, 1, reward.Data()};
    case Painting:
      return {ObtainEntry::Kind::Painting, Painting, 1, reward.Data()};
    default:
      // A reward with data that no case above names is taken for a token; without data, its type
      // and count are enough.
      return reward.Data() ? ObtainTokenData(reward.Data().As<TokenData>(), count)
                           : CommonData(reward.Type(), count);
  }
}

// A chest shows what was in it.
void ShowReward(const PackItem& item) {
  // Expects the item to have been paid for and booked, since it does no more than display.
  const Def<PackItemData> pack = item.Data();
  const auto popup = ui::Get<ObtainItemPopupView>();
  // A pack that has just sold out moves behind the others.
  popup->SetupCloseCallback([] { App::IntegralShopManager().IntegralStorePackRefresh.Raise(); });
  // What a chest gave is not in the pack's list of contents, so the display is left to the
  // delivered item.
  if (pack->FirstFactory<ChestFactoryData>()) {
    App::DeliverRewardsDisplay(item);
    return;
  }
  // The popup is shared with other pages, and entries from an earlier use would show up again.
  popup->ObtainData.Clear();
  for (const RewardItemData& reward : ContentsOf(*pack)) popup->ObtainData.Add(EntryOf(reward));
  popup->FinishAdd();
}

void Report(const StoreOrder& order, const PackItemData& pack) {
  // Tokens of other kinds are passed over; the first event is about war points alone.
  for (const auto& factory : pack.ClaimablesFactories()) {
    const auto token = factory.As<TokenFactoryData>();
    if (token && Rewards::TypeOfToken(token->TokenData()) == ItemType::IntegralToken)
      Analytics::GetIntegralThinkingLogEvent("pointsmall", token->Amount());
  }
  const Def<IapId>& product = pack.BaseStoreInfo().IapId();
  // A pack bought through the platform's store reports the store's price text. Other orders report
  // the amount due as a number, which falls back to that of an empty Due if none is known.
  const std::string cost = order.Currency() == Currency::Iap && product
                               ? App::Store().GetPrice(*product)
                               : std::to_string(App::Store().GetDue(order).value_or(Due()).amount);
  Analytics::StoreBuyIntegralWarNumberThinkingLogEvent(pack.UniqueId(), EnumName(order.Currency()),
                                                       cost);
  if (order.Currency() == Currency::Token)
    Analytics::IntegralCurrencyExchangegoodsThinkingLogEvent(pack.UniqueId(), TokenPriceOf(pack));
  Analytics::BuyPassCheckKochava();
}

}  // namespace

void IntegralShopStoreItem::Wire(Wiring& w) {
  w.Click(_buyButton, &IntegralShopStoreItem::BuyItem);
}

void IntegralShopStoreItem::OnEnabled() {
  // The item can be enabled before SetUp has given it a pack. Later on, this catches up with
  // counts that changed while it was hidden.
  if (_pack) UpdateLimitCount();
}

IntegralShopStoreItem::IntegralStoreType IntegralShopStoreItem::GetIntegralStoreType(
    const PackItemData& pack) {
  using enum IntegralStoreType;
  const BuyableInfo& price = pack.BaseStoreInfo();
  // Comes before the prices, so a free pack stays free whatever else it carries. An unset flag
  // does not count as free.
  if (price.FreeIap() == true) return FreeCost;
  // Has to be asked before the switch, which looks at one currency. A pack for 200 gems and 50
  // points would otherwise come out as one or the other.
  if (price.HardCurrency().Value() > 0 && TokenPriceOf(pack) > 0) return HardAndIntegralCost;
  switch (price.CurrencyPayType()) {
    case Currency::Hard:
      return HardCost;
    case Currency::Iap:
    case Currency::PointCurrency:
      return IapCost;
    case Currency::Token:
      return IntegralCost;
    // These have no type of their own here and end up as FreeCost below.
    case Currency::Unknown:
    case Currency::Soft:
    case Currency::FreeIap:
    case Currency::TechPoints:
    case Currency::GlobalTechPoints:
    case Currency::TankShred:
    case Currency::HardTankShred:
      break;
  }
  return FreeCost;
}

void IntegralShopStoreItem::SetUp(const Def<PackItemData>& pack, const Limit& limit,
                                  std::string title) {
  // Items are reused, so this may replace another pack. The pack and its limit have to be stored
  // before the two calls below, which read them.
  _pack = pack;
  _storeLimit = limit;
  _title->SetText(std::move(title));
  ShowContents();
  UpdateLimitCount();
}

void IntegralShopStoreItem::SetBestStoreMarkt(bool isBest) {
  _bestStoreItemMarkt->Show(isBest ? LocalizationKey("pointsStore.best").GetLocalized() : "");
}

void IntegralShopStoreItem::ShowContents() {
  const std::vector<RewardItemData> contents = ContentsOf(*_pack);
  // Cards are created when they run short and are not destroyed. When a pack with 3 rewards gives
  // way to one with a single reward, cards 1 and 2 are just hidden.
  while (_cards.size() < contents.size())
    _cards.emplace_back(&Instantiate(*_baseCardItem, _shopItemParent.Get()));
  for (size_t i = 0; i < _cards.size(); ++i) {
    _cards[i]->SetActive(i < contents.size());
    if (i >= contents.size()) continue;
    // A reward that stands alone gets the larger card.
    _cards[i]->Setup(contents[i], contents.size() == 1);
    _cards[i]->Object().GetOrAddComponent<LayoutElement>().SetPreferredSize(
        Vector2(contents.size() == 1 ? _sizeBigger : _sizeNomarl));
  }
  // The first reward sets the colour of the whole item.
  if (!contents.empty()) _face->SetColor(ui::ColorOf(Rewards::RarityOf(contents[0])));
}

// The two kinds of limit are stored in separate fields, so the type decides which one is read.
int IntegralShopStoreItem::GetStoreLimitCount() const {
  return _storeLimit.GetLimitType() == IntegralStoreLimitType::DailyLimit
             ? _storeLimit.dailyLimitNum
             : _storeLimit.limitNum;
}

void IntegralShopStoreItem::UpdateLimitCount() {
  const IntegralShopManager& shop = App::IntegralShopManager();
  const int bought = shop.GetIntegralStorePackBuyCount(IdOf(_pack)), limit = GetStoreLimitCount();
  const bool isDaily = _storeLimit.GetLimitType() == IntegralStoreLimitType::DailyLimit;
  // A limit of 0 means none, and such a pack does not sell out. With a limit of 3, the third
  // purchase closes it.
  const bool soldOut = limit > 0 && bought >= limit;
  _buycount->SetActive(limit > 0);
  // The count is capped for display: 4 bought of 3 reads as 3 of 3.
  _buycount->SetText(LocalizationKey(isDaily ? "pointsStore.today" : "pointsStore.season")
                         .GetLocalized(std::min(bought, limit), limit));
  _buyButton->SetActive(!soldOut);
  // A pack that is gone for the season says so, while one that is gone for the day counts down to
  // its return.
  _soldOut->SetActive(soldOut && !isDaily);
  _todayTimeCount->SetActive(soldOut && isDaily);
  // At midnight, a refresh rebuilds the list.
  if (soldOut && isDaily) _todayTimeCount->CountTo(shop.IntegralStorePackResetTime());
  _alert->Show(!soldOut && _pack->BaseStoreInfo().FreeIap() == true && shop.CanFreeStore());
  // The price belongs to every update, because the balance and the state of an order change along
  // with the counts.
  ShowPrice();
}

void IntegralShopStoreItem::ShowPrice() {
  ui::PriceLook price = App::PriceLookOf(*_pack->CreatePackItem());
  // The pack costs gems, but the player must also own enough war points.
  if (GetIntegralStoreType(*_pack) == IntegralStoreType::HardAndIntegralCost) {
    price.caption = LocalizationKey("pointsStore.holders").GetLocalized(TokenPriceOf(*_pack));
    if (TokenPriceOf(*_pack) > App::IntegralShopManager().CurrentAmount()) {
      // The look from PriceLookOf is overruled here: a player with enough gems but too few points
      // still sees a price out of reach, with the caption marked because the points stand there.
      price.affordable = false;
      price.failsCaption = true;
    }
  }
  _buyButton->Show(price);
  // The button rests while an order for this pack is under way. BuyItem therefore updates the item
  // when the order is placed, paid or failed.
  _buyButton->SetInteractable(!App::IsBuying(*_pack->CreatePackItem()));
}

// True means that the purchase must not start and that the player has already been told why.
bool IntegralShopStoreItem::IsHindered() const {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  for (const auto& factory : _pack->ClaimablesFactories()) {
    const auto ammo = factory.As<AmmoFactoryData>();
    // Each kind of ammo is checked for itself, and the first one that does not fit stops the
    // purchase before anything is paid.
    if (!ammo || !ammo->Ammo() || inventory.CanAdd(ammo->Ammo()->CreateItem(), ammo->Amount()))
      continue;
    App::ShowErrorMessage(LocalizationKey("pointsStore.noSpace").GetLocalized());
    return true;
  }
  // A pack with a PointCurrency price needs no war points while point mode is active, so the
  // balance is not checked. Otherwise, a price of 80 with 50 owned leads to the popup about
  // getting points.
  const bool paysPoints =
      App::PointModeActive() && _pack->BaseStoreInfo().PointCurrency().HasValue();
  if (paysPoints || TokenPriceOf(*_pack) <= App::IntegralShopManager().CurrentAmount())
    return false;
  App::IntegralShopManager().ShowGetTokensPopup();
  return true;
}

void IntegralShopStoreItem::BuyItem() {
  if (!_pack || IsHindered()) return;
  const auto refresh = [self = Ref(this), pack = _pack] {
    // By the time the order ends, the item may be gone or may show another pack after a rebuild.
    if (self && self->_pack == pack) self->UpdateLimitCount();
  };
  // The purchase belongs to the manager, because the window may be closed before it ends.
  IntegralShopManager& shop = App::IntegralShopManager();
  App::Purchase(&shop, {.item = _pack->CreatePackItem(),
                        .ask = Ask::Points,
                        .source = "IntegralShopWindow",
                        .placed = [refresh](const OrderPtr&) { refresh(); },
                        .paid =
                            [&shop, refresh, pack = _pack](const OrderPtr& order) {
                              Report(*order, *pack);
                              // Booked before the refresh, which reads the count to decide whether
                              // the pack is sold out.
                              shop.AddDailyPackBuyCount(IdOf(pack));
                              refresh();
                              // The purchase may have changed the point balance or used up a free
                              // pack, so the other items have to be updated too.
                              shop.ReFreshAlerEvent.Raise();
                              if (App::ScreenManager()) ShowReward(*pack->CreatePackItem());
                            },
                        .failed = [refresh](const OrderPtr&) { refresh(); }});
}

void IntegralShopStoreWindow::OnCreated() {
  Window::OnCreated();
  const auto refresh = [this] {
    if (ActiveInHierarchy()) ShowStoreView();
  };
  if (auto* manager = App::Find<IntegralShopManager>()) {
    // This event rebuilds the list and may reorder it, while the next one updates the items where
    // they stand. That is why a pack does not jump away while its rewards are on show.
    manager->IntegralStorePackRefresh.Bind(this, refresh);
    manager->ReFreshAlerEvent.Bind(this, &IntegralShopStoreWindow::RefreshItems);
  }
}

void IntegralShopStoreWindow::RefreshItems() {
  if (!ActiveInHierarchy()) return;
  for (const auto& item : _items) {
    // Hidden items are left over from a longer list and still hold old packs.
    if (item->ActiveSelf()) item->UpdateLimitCount();
  }
}

void IntegralShopStoreWindow::Show() {
  Window::Show();
  ShowStoreView();
}

void IntegralShopStoreWindow::JumpToShow() { App::IntegralShopManager().ShowIntegralWindow(this); }

const HandlerResponses::IntegralStore* IntegralShopStoreWindow::Store() const {
  return App::IntegralShopManager().NormalStore();
}

std::string IntegralShopStoreWindow::TitleOf(const PackItemData& pack) const {
  return pack.OriginalTitle();
}

std::vector<Def<PackItemData>> IntegralShopStoreWindow::Packs() const {
  return App::IntegralShopManager().GetAllStorePack();
}

void IntegralShopStoreWindow::ShowStoreView() {
  const std::vector<Def<PackItemData>> packs = Packs();
  // Items are kept and reused like the cards inside them; those beyond the number of packs are
  // hidden.
  while (_items.size() < packs.size())
    _items.emplace_back(&Instantiate(*_baseStoreItem, _shopParent.Get()));
  for (size_t i = 0; i < _items.size(); ++i) {
    _items[i]->SetActive(i < packs.size());
    if (i >= packs.size()) continue;
    // The record is used without a check, so Packs may list only packs that have one in Store().
    _items[i]->SetUp(packs[i], *IntegralShopManager::LimitIn(*Store(), IdOf(packs[i])),
                     TitleOf(*packs[i]));
    _items[i]->SetBestStoreMarkt(packs[i]->UniqueId().ToString() == _bestStoreId);
  }
  // Without metadata there is no store, and the timer is left alone.
  if (Store()) _StoreEndTime->CountTo(Store()->EndDate().value_or(DateTime()));
}

const HandlerResponses::IntegralStore* IntegralShopTokenStoreWindow::Store() const {
  return App::IntegralShopManager().TokenStore();
}

// Shells are counted, and gear is called by its own name.
std::string IntegralShopTokenStoreWindow::TitleOf(const PackItemData& pack) const {
  // Adds up the ammo of the whole pack: 100 and 50 under the title "AP" become "APx150". This wins
  // over any gear in the same pack.
  int shells = 0;
  for (const auto& factory : pack.ClaimablesFactories()) {
    if (const auto ammo = factory.As<AmmoFactoryData>()) shells += ammo->Amount();
  }
  if (shells > 0) return fmt::format("{}x{}", pack.OriginalTitle(), shells);
  // The kinds form the outer loop, so a drone gives its name even if a painting stands before it
  // in the contents.
  for (const ItemType kind : {ItemType::Drone, ItemType::Painting, ItemType::Trail}) {
    for (const RewardItemData& reward : ContentsOf(pack)) {
      if (reward.Type() == kind) return Rewards::TitleOf(reward);
    }
  }
  return pack.OriginalTitle();
}

std::vector<Def<PackItemData>> IntegralShopTokenStoreWindow::Packs() const {
  const IntegralShopManager& shop = App::IntegralShopManager();
  std::vector<Def<PackItemData>> packs = shop.GetAllTokenStorePack();
  // Packs with a season limit that can still be bought come first, since false sorts before true;
  // within both groups the server's order holds. With a daily pack at 0, an open season pack at 1
  // and a sold-out one at 2, the result is 1, 0, 2. As in ShowStoreView, a record is expected for
  // each pack.
  std::ranges::stable_sort(packs, {}, [&](const Def<PackItemData>& pack) {
    const auto* limit = shop.LimitIn(*shop.TokenStore(), IdOf(pack));
    const bool isRare = limit->GetLimitType() == IntegralStoreLimitType::ActivityLimit &&
                        shop.GetIntegralStorePackBuyCount(IdOf(pack)) < limit->limitNum;
    return std::pair(!isRare, limit->OrderIndex);
  });
  return packs;
}
