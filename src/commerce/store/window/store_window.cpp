/*
 * Keeps the store's rows in `_scrollerItems` and serves them to a scrolling list, where a row's
 * index is also its data index. Events that may change which rows exist merely clear
 * `_initialized` through `RefreshPacks`; `OnFrame` or the next jump then has `Init` build the rows
 * anew. A change of promotions goes through `ReloadDate` instead, which fills the cells from the
 * same rows. While the window is active, a change to `_scrollerItems` must be followed by a
 * reload, since the list reads sizes and cells by index. An offer whose card is still loading
 * stays out until the load succeeds.
 */
#include "commerce/store/window/store_window.h"

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offers/offer_controllers.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/store/cards/chest_store_list_item.h"
#include "commerce/store/cards/pack_grid.h"
#include "commerce/store/free/ads_free_list_item.h"
#include "commerce/store/free/free_list_item.h"
#include "commerce/store/free_item_manager.h"
#include "commerce/store/offers/offer_card.h"
#include "commerce/store/packs/pack_list_item.h"
#include "commerce/store/packs/packages_window.h"
#include "commerce/store/powerup_shop_manager.h"
#include "commerce/store/powerups/powerup_shop_store.h"
#include "commerce/store/store.h"
#include "commerce/store/window/store_botton_button.h"
#include "commerce/subscription/subscription_cards.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "commerce/vip/vip_level_info_window.h"
#include "core/assets/asset_manager.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/iap_id.h"
#include "engine/base/log.h"
#include "engine/canvas/layout/layout_element.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "garage/battle_pack/battle_pack_list_item.h"
#include "garage/battle_pack/battle_pack_manager.h"
#include "metagame/records/user/extend_record.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/wiring.h"

namespace {

// In the order of `StoreSection`.
constexpr std::array kTabCategories{PackCategory::Offers,       PackCategory::HardCurrency,
                                    PackCategory::SoftCurrency, PackCategory::Ammo,
                                    PackCategory::Subscription, PackCategory::ChestPack};

}  // namespace

REGISTER_COMPONENT(StoreWindow);

// Makes one slot per category, so that a tab's index is valid in `kTabCategories` and equals its
// `StoreSection`.
void StoreWindow::Defaults() { _tabs.resize(kTabCategories.size()); }

void StoreWindow::Wire(Wiring& w) {
  for (size_t i = 0; i < _tabs.size(); ++i)
    w.Click(_tabs[i], [this, i] { GotoTab(kTabCategories[i]); });
  w.On(_scroller->Scrolled, [this](ListView&, Vector2, float position) { OnScrolled(position); });
}

void StoreWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  const auto refresh = [this] { RefreshPacks(); };
  App::FollowProfile(this, [this, refresh](User::LocalProfile& profile) {
    for (Event<>* changed :
         {&profile.DiscountCouponChanged, &profile.VipEndingDateChanged, &profile.RankChanged,
          &profile.GradeChanged, &profile.PlayerLevelChanged, &profile.Discounts().Changed,
          &profile.FirstOrderTimeChanged, &profile.FirstPayTimeChanged})
      changed->Bind(this, refresh);
    // Rows built before this profile arrived may be out of date, so they are marked stale here and
    // not just on later changes.
    refresh();
  });
  // The handler only clears a flag, so several of these events within one frame cost a single
  // rebuild.
  for (Event<>* changed :
       {&App::UserOffersManager().OffersRefreshed,
        &App::UserOffersManager().MilitaryRankOfferRefreshed,
        &App::RemoteOffersManager().OffersRefreshed, &App::PowerupShopManager().OnShopUpdate,
        &App::FreeItemManager().Refreshed, &App::Get<BattlePackManager>().BattlePackSynced})
    changed->Bind(this, refresh);
  App::Store().OrderFinished.Bind(this, &StoreWindow::StoreOrderFinished);
  if (const auto promotions = App::Find<DoubleActivityController>()) {
    for (Event<bool>* changed : {&promotions->HardDoubleChanged, &promotions->SoftDoubleChanged,
                                 &promotions->AmmoDoubleChanged, &promotions->ChestDoubleChanged})
      changed->Bind(this, [this](bool) { ReloadDate(); });
  }

  const auto* screens = App::ScreenManager();
  // Applies only if `GotoTab` has not named a section yet; a caller's choice wins over the screen
  // that is being opened.
  if (screens && screens->AwakeScreen() == GameScreen::MenusScreen::SubscriptionStore &&
      !_showingNonDefaultSection) {
    _activeCategory = PackCategory::Subscription;
    _showingNonDefaultSection = true;
  }
}

void StoreWindow::Show() {
  // Read before `Window::Show`, after which a window that was closed would count as open too.
  // Showing a store that is already open leaves its rows and its position alone.
  const bool wasOpen = ActiveInHierarchy() && !Dismissing();
  Window::Show();
  if (wasOpen || !App::IsValid()) return;
  Entered();
  _buyModeUiController->SetActive(App::PointCurrencyForRuPlayer());
  // Called even if `_initialized` is still set, so the rows are new at each opening. The jump
  // below looks up its target in them.
  Init();
  SetTabToActiveCategory(true);
}

void StoreWindow::Dismiss() {
  // `SetTabToActiveCategory` clears the flag, so it is still set here only if a section was
  // requested and not yet jumped to. That request is kept for the next `Show`; otherwise the store
  // opens on the offers again.
  if (!_showingNonDefaultSection) _activeCategory = PackCategory::Offers;
  Window::Dismiss();
  // Closing the store counts as having seen the new ammunition, whichever tab was highlighted.
  if (App::IsValid()) SetNewShellsState();
}

// A cash coupon that was picked for use is dropped when the store closes.
void StoreWindow::OnDisabled() {
  Window::OnDisabled();
  if (App::IsValid()) App::UserProfile().SetDiscountCashCouponId({});
}

void StoreWindow::OnFrame() {
  // A rebuild waits for the end of a jump, because the jump is aimed at an index in the present
  // rows.
  if (!App::IsValid() || _scroller->IsJumping()) return;
  if (!_initialized) Init();
  // Checked in each frame, since `Init` may have added the row again. `RemoveRows` stops early
  // when nothing matches, and `BattlePackSynced` has the rows rebuilt once there is data.
  if (!App::Get<BattlePackManager>().HasLoaded())
    RemoveRows([](const StoreRow& row) { return row.kind == StoreRow::Kind::BattlePack; });
}

void StoreWindow::Init() {
  // Set before the rows are built, so that a `RefreshPacks` during the build, as from a card whose
  // load ends at once, clears it again and is not lost.
  _initialized = true;
  // The start of the highlighted section is the anchor. It has to be measured while the old rows
  // are still in place.
  const int before = SectionIndex(_highlighted);
  const float position = _scroller->Position();
  const float start = before < 0 ? 0 : _scroller->PositionOf(before);
  _scrollerItems = BuildStoreRows();
  // `CardFor` starts the loading of a card it does not have and returns null. Dropping these rows
  // spares `TemplateOf` a null template; the finished load asks for another build, which then
  // keeps the row.
  std::erase_if(_scrollerItems,
                [this](const StoreRow& row) { return row.offer && !CardFor(*row.offer); });
  if (_scroller->Source() != this) _scroller->SetSource(this);
  ReloadDate();

  // If rows are added or removed before the visible ones, the list is moved so that the player
  // keeps seeing the same rows.
  const int now = SectionIndex(_highlighted);
  if (before < 0 || now < 0 || !ActiveInHierarchy()) return;
  // For example, if the section started at 1200 with the list at 1300 and now starts at 1500, the
  // shift is 300 and the list goes to 1600.
  const float shift = _scroller->PositionOf(now) - start;
  if (shift == 0) return;  // Setting the position would stop the scrolling.
  // Moved along before `SetPosition`, so that `OnScrolled` still sees the list resting where the
  // jump ended and leaves the highlight alone.
  if (_jumpEnd) *_jumpEnd += shift;
  _scroller->SetPosition(position + shift);
}

void StoreWindow::ReloadDate() {
  // A closed store needs no reload, because `Show` builds the rows and fills them.
  if (!ActiveInHierarchy()) return;
  Log::Debug("<color=#00ff00>ReloadDate</color>");
  _scroller->ReloadKeepingPosition();
  SetActiveTopPanel(_highlighted);
}

void StoreWindow::RemoveRows(const std::function<bool(const StoreRow&)>& match) {
  // Keeps the same rows visible.
  const int first = std::max(_scroller->FirstVisible(), 0);
  // Counted before the erasure, which shifts the indexes. With row 5 as the first visible one and
  // two matches among rows 0 to 4, the old row 5 becomes row 3.
  const auto before = std::ranges::count_if(_scrollerItems | std::views::take(first), match);
  if (std::erase_if(_scrollerItems, match) == 0 || !ActiveInHierarchy()) return;
  _scroller->ReloadKeepingCell(first, first - static_cast<int>(before));
  SetActiveTopPanel(_highlighted);
}

// Takes the id by value: a reference into the row's own offer would not survive the erasure of
// that row.
void StoreWindow::RemoveOffer(UniqueId id) {
  RemoveRows([id](const StoreRow& row) { return row.offer && row.offer->id == id; });
}

void StoreWindow::UpDateDailyDealOffCell() {
  RemoveRows([](const StoreRow& row) {
    return row.offer && row.offer->kind == StoreOffer::Kind::DailyDeal;
  });
}

Ref<ListCell> StoreWindow::TemplateOf(const StoreRow& row) {
  // An offer decides its template by itself, whatever the row's kind.
  if (row.offer) return CardFor(*row.offer);
  // In the order of `StoreRow::Kind`.
  const std::array<ListCell*, 13> templates{
      _offerListItem.Get(),        _lastExpired.Get(),
      _bundlesListItem.Get(),      _powerupShop.Get(),
      _planOnOffers.Get(),         _currencyListItem.Get(),
      _ammoListItem.Get(),         _subscriptionFixedListItem.Get(),
      _subscriptionListItem.Get(), _battlePackListItem.Get(),
      _freeListItem.Get(),         _adsFreeListItem.Get(),
      _chestsListItem.Get()};
  // The kind is used as an index, so a new kind needs a template at the same place: `VipClub` is 7
  // and gets `_subscriptionFixedListItem`. A kind beyond the array makes `at` throw.
  return templates.at(std::to_underlying(row.kind));
}

// Offers without a card of their own, and those that name the shipped one, share `_offerListItem`.
// For the others, `_loadedCards` tells the state: no entry means not requested, an entry without
// `original` means loading or failed, and otherwise the card is taken from `original`. A failed
// load keeps its entry, so this window does not request it again.
Ref<ListCell> StoreWindow::CardFor(const StoreOffer& offer) {
  const bool isNamed =
      offer.kind == StoreOffer::Kind::Special || offer.kind == StoreOffer::Kind::Tank;
  const auto id = isNamed ? offer.pack.As<RemoteOfferData>()->StoreCardTemplate() : std::nullopt;
  if (!id || id->Guid() == RemoteOfferData::kShippedStoreCard) return _offerListItem;
  if (const auto known = _loadedCards.find(*id); known != _loadedCards.end()) {
    const auto& original = known->second.original;
    return original ? original->Root().GetComponent<OfferCard>() : nullptr;
  }

  const auto bundles = AssetSystem::AssetManager::LoadBundlesTask({*id});
  // The entry must exist before the callback is attached; stored afterwards, it could overwrite an
  // `original` that the callback has already set.
  _loadedCards[*id] = {.bundles = bundles};
  bundles->OnFinished(this, [this, id](AssetSystem::BundlesLoadTask& load) {
    LoadedCard& card = _loadedCards[*id];
    if (!load.Exception()) card.original = load.LoadAsset(*id);
    if (!card.original || !card.original->Root().GetComponent<OfferCard>())
      return Log::Error("The store card {} could not be loaded", id->ToString());
    RefreshPacks();
  });
  // Null even if the load has already ended; the row then comes with the rebuild that the callback
  // requested.
  return nullptr;
}

// Measures the template and not a cell, as the list needs widths for rows that have no cell yet. A
// grid's width depends on its number of packs; other cards use the preferred width of their layout
// if it is above zero, or else that of their rectangle.
float StoreWindow::GetCellViewSize(ListView&, int dataIndex) {
  const StoreRow& row = _scrollerItems[dataIndex];
  const Ref<ListCell> original = TemplateOf(row);
  if (const auto* grid = dynamic_cast<PackGrid*>(original.Get()))
    return grid->GetWidth(static_cast<int>(row.packs.size()));
  const auto* element = original->GetComponent<LayoutElement>();
  return element && element->PreferredWidth() > 0 ? element->PreferredWidth()
                                                  : RectOf(original).Width();
}

ListCell* StoreWindow::GetCellView(ListView& list, int dataIndex, int) {
  const StoreRow& row = _scrollerItems[dataIndex];
  ListCell* cell = list.GetCell(TemplateOf(row));
  // Not part of the chain below, which still has to fill this cell. A cell may be used again for
  // another row, so the window's earlier binding is removed first, or the handler would run
  // several times.
  if (auto* ammo = dynamic_cast<AmmoStoreListItem*>(cell)) {
    ammo->RefreshNewShellsAction.RemoveAll(this);
    ammo->RefreshNewShellsAction.Bind(this, &StoreWindow::RefreshNewShellsState);
  }
  if (auto* grid = dynamic_cast<PackGrid*>(cell)) {
    grid->Setup(row.packs, row.headerKey);
  } else if (auto* card = dynamic_cast<StoreListItem*>(cell)) {
    // Such a card shows one pack, so its row must have at least one: `front` on an empty vector is
    // undefined.
    card->SetupWithCoupon(row.packs.front(), row.headerKey);
  } else if (auto* offer = dynamic_cast<OfferCard*>(cell)) {
    offer->Ended.RemoveAll(this);
    offer->Ended.Bind(this, &StoreWindow::RemoveOffer);
    offer->Setup(*row.offer);
  } else if (auto* item = dynamic_cast<StoreItem*>(cell)) {
    item->Setup();
  }
  return cell;
}

// Acts only on a subscription that was bought through an in-app purchase while the store is open;
// other orders leave the window as it is.
void StoreWindow::StoreOrderFinished(const OrderPtr& order) {
  if (!ActiveInHierarchy() || order->Currency() != Currency::Iap || order->IsFaulted()) return;
  const Def<IapId> product = order->Buyable()->BaseStoreInfo().IapId();
  if (!product || product->Type() != IapId::IapType::Subscription) return;
  GameScreen::ScreenManager& screens = *App::ScreenManager();
  screens.DequeueScreen(Screens::VipLevelInfoScreen);  // The daily visit would come much later.
  screens.EnqueueScreen(Screens::VipLevelInfoScreen, GameScreen::WindowPriority::High);
  // Who became a member for the sake of a lower price goes on with that purchase.
  const auto offer = ui::Find<SubscriptionOfferPopUp>();
  const auto* record = App::UserProfile().ExtendRecordData();
  // A missing popup counts as closed and a missing record as no renewal, so the store closes
  // unless one of the two is known to apply.
  if ((!offer || !offer->ActiveInHierarchy()) && (!record || !record->isRenewSubscription))
    screens.Close(this);
}

void StoreWindow::ActiveChestTipPopup(bool active, bool isGoldLe) {
  if (!active) return;
  PopUp::Build()
      .WithOk(LocalizationKey("store.chestTip.title"),
              LocalizationKey(isGoldLe ? "store.chestTip.golden" : "store.chestTip"))
      .Show();
}

void StoreWindow::ShowCoupon(StoreListItem& item) {
  const auto confirm = [card = Ref(&item), pack = item.Item()] {
    // The card's cell may show another pack, or be gone, by the time the player answers. The pack
    // is therefore remembered when the question is asked and compared here, so that the coupon is
    // not spent on a different one.
    if (card && card->Item() == pack) card->ConfirmFree();
    ui::Sounds().PlayBackWithoutAnimation();
  };
  PopUp::Build()
      .WithNoYes(App::CommonLocalizedTexts().PurchaseConfirmationTitle,
                 LocalizationKey("store.useCoupon"), confirm)
      .Show();
}
