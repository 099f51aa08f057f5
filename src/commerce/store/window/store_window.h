// The store: one list that scrolls sideways, with a tab for each of its sections.
// See docs/store.md.
#pragma once

#include "app/menus/first_visit.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/store/window/store_rows.h"
#include "core/assets/bundles_load_task.h"
#include "engine/canvas/scrolling/list_view.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class AdsFreeListItem;
class AmmoStoreListItem;
class BattlePackListItem;
class BundlesListItem;
class ChestStoreListItem;
class CurrencyMultipleListItem;
class FreeListItem;
class OfferCard;
class PackListItem;
class PowerupShopStore;
class StoreBottonButton;
class StoreListItem;
class StoreOrder;
class SubscriptionFixedListItem;
class SubscriptionListItem;
class SubscriptionOnOffers;

class StoreWindow final : public GameScreen::Window,
                          public IListSource,
                          public ITopBarPage,
                          public App::FirstVisit<StoreWindow> {
 public:
  static constexpr char kSeenKey[] = "StoreWindowNotNew";

  // The entry points. A caller shows `Screens::Store` before or after the call.
  void GotoTab(PackCategory category);
  void ShowOffers() { GotoTab(PackCategory::Offers); }
  void ShowHard();
  void ShowSoft() { GotoTab(PackCategory::SoftCurrency); }
  void ShowAmmo() { GotoTab(PackCategory::Ammo); }
  void ShowAmmo(const AmmoData& ammo);
  void ShowChests() { GotoTab(PackCategory::ChestPack); }
  void ShowSubscriptions() { GotoTab(PackCategory::Subscription); }
  void ShowPremiumFromCoins() { ShowSubscriptions(); }
  void ShowPremiumFromDiamonds() { ShowSubscriptions(); }
  void ShowPremium() { GotoTab(PackCategory::Premium); }
  void ShowBundles() { GotoTab(PackCategory::Bundle); }
  // These two only name the target of the next jump.
  void ShowOffer(UniqueId id);
  void ShowChest(UniqueId id);

  void Show() override;
  void Dismiss() override;
  TopButton TopBarCurrency() override { return TopButton::Point; }
  BuyModeUiController& BuyModeUiScript() const { return *_buyModeUiController; }

  // Has the rows built anew, in the next frame in which the store is open.
  void RefreshPacks() { _initialized = false; }
  // Fills the visible rows again.
  void ReloadDate();
  const std::vector<StoreRow>& Rows() const { return _scrollerItems; }
  // Removes the offer's row, if there is one.
  void RemoveOffer(UniqueId id);
  void UpDateDailyDealOffCell();

  // The marks on the tabs (store_window_tags.cpp).
  void SetDiscountTag();
  void RefreshFreeTag() { SetDiscountTag(); }
  void RefreshCrateNewTip() { SetDiscountTag(); }
  void RefreshNewShellsState() { SetDiscountTag(); }

  // Explains the cards in a chest.
  void ActiveChestTipPopup(bool active, bool isGoldLe);
  // Asks before a coupon is used up on this card's pack.
  void ShowCoupon(StoreListItem& item);

  // What the garage's marks ask. None of these needs the window to be built.
  static bool HasDailyDealAlert();
  // The chest packs that are marked as new until the player has seen them.
  static std::vector<Def<PackItemData>> NewTipPackItems();
  static bool HasUnseenChestPack();
  bool HasFreeReward() const { return _hasBattlePack; }
  void UpdateBattlePack(bool hasReward) { _hasBattlePack = hasReward; }

  // A mission sets one of these to have a hand point at the free item or at the video's item.
  bool AdsMissionTipAcice = false, FreeChestMissionTipAcice = false;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void OnFrame() override;
  void StoreOrderFinished(const std::shared_ptr<StoreOrder>& order);

  // The list.
  void Init();
  void RemoveRows(const std::function<bool(const StoreRow&)>& match);
  int GetNumberOfCells(ListView&) override { return static_cast<int>(_scrollerItems.size()); }
  float GetCellViewSize(ListView& list, int dataIndex) override;
  ListCell* GetCellView(ListView& list, int dataIndex, int cellIndex) override;
  Ref<ListCell> TemplateOf(const StoreRow& row);
  // The card on which the offer is drawn. The server names one for each special or tank offer. Null
  // while its bundle is loading, and if it can't be loaded.
  Ref<ListCell> CardFor(const StoreOffer& offer);

  // Tabs and jumps (store_window_tabs.cpp).
  void SetTabToActiveCategory(bool immediate);
  // The first row of the section, or -1.
  int SectionIndex(StoreSection section) const;
  int FindRow(const std::function<bool(const StoreRow&)>& match) const;
  void ScrollToIndex(int index, bool immediate, float shareOfRow = 0);
  void OnScrolled(float position);
  void SetActiveTopPanel(StoreSection section);
  StoreBottonButton& Tab(StoreSection section) const;

  void SetNewShellsState();
  void MarkDailyDealSeen();

  struct LoadedCard {
    AssetSystem::BundlesLoadTaskPtr bundles;
    std::shared_ptr<ObjectTemplate> original;
  };

  std::vector<StoreRow> _scrollerItems;
  std::unordered_map<AssetSystem::ObjectTemplateId, LoadedCard> _loadedCards;
  bool _initialized = false, _hasBattlePack = false;
  // The section and the targets of the next jump.
  PackCategory _activeCategory = PackCategory::Offers;
  bool _showingNonDefaultSection = false;
  UniqueId _offerToShow, _chestToShow, _ammoToShow;
  StoreSection _highlighted = StoreSection::Offers;
  // Where the last jump has ended. The highlight stays until the list is moved from there.
  std::optional<float> _jumpEnd;

  std::vector<Ref<StoreBottonButton>> _tabs;
  Ref<BuyModeUiController> _buyModeUiController;
  Ref<ListView> _scroller;
  Template<OfferCard> _offerListItem;
  Template<PackListItem> _lastExpired;
  Template<BundlesListItem> _bundlesListItem;
  Template<PowerupShopStore> _powerupShop;
  Template<SubscriptionOnOffers> _planOnOffers;
  Template<CurrencyMultipleListItem> _currencyListItem;
  Template<AmmoStoreListItem> _ammoListItem;
  Template<SubscriptionFixedListItem> _subscriptionFixedListItem;
  Template<SubscriptionListItem> _subscriptionListItem;
  Template<BattlePackListItem> _battlePackListItem;
  Template<FreeListItem> _freeListItem;
  Template<AdsFreeListItem> _adsFreeListItem;
  Template<ChestStoreListItem> _chestsListItem;
  FIELDS_AND(GameScreen::Window, _tabs, _buyModeUiController, _scroller, _offerListItem,
             _lastExpired, _bundlesListItem, _powerupShop, _planOnOffers, _currencyListItem,
             _ammoListItem, _subscriptionFixedListItem, _subscriptionListItem, _battlePackListItem,
             _freeListItem, _adsFreeListItem, _chestsListItem)
};

namespace Screens {
inline const ui::ScreenKey Store{"Store",
                                 ui::Windows<StoreWindow>(),
                                 {.title = "store.title",
                                  .fullScreen = true,
                                  .opensFor = {GameScreen::MenusScreen::PremiumStore,
                                               GameScreen::MenusScreen::SubscriptionStore}}};
}  // namespace Screens
