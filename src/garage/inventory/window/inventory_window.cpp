/*
 * Shows the player's items by tab and keeps cards, marks and the empty message in step with the
 * profile. Profile events don't redraw anything themselves: they mark the window stale, and
 * OnLateFrame then rebuilds once, however many events came in that frame. Changing tabs rebuilds
 * at once. The marks for new items are cleared when a tab is left, not when it is opened, so
 * SetActiveTab and Dismiss both go through LeaveTab.
 */
#include "garage/inventory/window/inventory_window.h"

#include <algorithm>

#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/session.h"
#include "app/shared/item_counts.h"
#include "commerce/store/purchase_state.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/left_panel/garage_left_panel.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(InventoryTabButton);
REGISTER_COMPONENT(InventoryWindow);

namespace {

using Tab = InventoryTab;

// The order must match the tab buttons in `_tabs`: Defaults takes its size from here, and Wire and
// UpdateNotification pair the two by index.
constexpr InventoryTab kTabs[] = {Tab::Energies, Tab::PowerUps,      Tab::Ammo,      Tab::Pattern,
                                  Tab::Decal,    Tab::ActivityItems, Tab::VipCoupons};
constexpr TimeSpan kWarning = TimeSpan::FromDays(1);

// On the other tabs, timed items have no warning before they end.
bool WarnsOfEnd(InventoryTab tab) {
  return tab == Tab::Energies || tab == Tab::Pattern || tab == Tab::Decal ||
         tab == Tab::ActivityItems;
}

InventoryTab TabOf(const HeldItem::Entry& item) {
  // Tested first, so a decal or pattern that is an activity item goes to the activity tab.
  // Whatever no test claims lands on Energies.
  if (item.IsActivityItem()) return Tab::ActivityItems;
  if (item.type == HeldItem::Type::Decal) return Tab::Decal;
  return item.type == HeldItem::Type::Pattern ? Tab::Pattern : Tab::Energies;
}

// The first time that the player has an item to use, the inventory opens on the tab with that item.
// Later it opens on a tab with new items.
InventoryTab FirstTab() {
  User::LocalProfile& profile = App::UserProfile();
  profile.SetInventoryTutorialDone(true);
  // The flag is set only once there is an item to show. A player who opens an empty inventory gets
  // this first visit again later.
  if (!profile.ConsumeTutorialDone()) {
    const auto items = profile.ConsumableInventory().OrderItems();
    if (!items.empty()) {
      profile.SetConsumeTutorialDone(true);
      return TabOf(items.front());
    }
  }
  // The order is the priority: if both Pattern and Ammo have something new, Pattern opens.
  for (const InventoryTab tab : {Tab::Energies, Tab::Pattern, Tab::Decal, Tab::Ammo, Tab::PowerUps})
    if (App::InventoryNotification().TryGetValue(tab)) return tab;
  // If nothing is new, the first tab that is not empty opens.
  for (const InventoryTab tab : {Tab::ActivityItems, Tab::Energies, Tab::PowerUps})
    if (!Held::On(tab).empty()) return tab;
  return Tab::Energies;
}

}  // namespace

void InventoryTabButton::Wire(Wiring& w) { w.StartsHidden(_selectedFace, _expiredTip); }

void InventoryTabButton::ShowMarks(bool isNew, bool endsSoon) {
  _tip->Show(isNew);
  // The mark for new items wins. A tab with both new and soon ending items shows the second mark
  // only after the first is cleared.
  _expiredTip->SetActive(endsSoon && !isNew);
}

void InventoryWindow::Defaults() { _tabs.resize(std::size(kTabs)); }

void InventoryWindow::Wire(Wiring& w) {
  for (size_t i = 0; i < _tabs.size(); ++i)
    w.Click(_tabs[i], [this, tab = kTabs[i]] { SetActiveTab(tab); });
  w.Click(_goStoreChests, &InventoryWindow::OpenStoreAtChests);
  w.Click(_goStoreAmmo, &InventoryWindow::OpenStoreAtAmmo);
}

void InventoryWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  // The handlers are bound to the profile passed in, and the MarkStale at the end makes the window
  // draw that profile even if none of its events is raised.
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    using Self = InventoryWindow;
    for (Event<>* changed :
         {&profile.TankPurchased, &profile.TankShredCurrencyChanged, &profile.CurrencyPointChanged,
          &profile.CommanderMedalChange, &profile.CommanderFragmentChange,
          &profile.VipEndingDateChanged, &profile.VipLevelChanged, &profile.DiscountCouponChanged,
          &profile.HcRewardCouponChanged, &profile.EquippedPowerUpSlotChanged,
          &profile.ConsumableInventory().InventoryChanged})
      changed->Bind(this, &Self::MarkStale);
    profile.Inventory().Added.Bind(this, [this](auto&) { MarkStale(); });
    profile.Inventory().Removed.Bind(this, [this](auto&) { MarkStale(); });
    profile.ConsumableInventory().Added.Bind(this, [this](auto&) { MarkStale(); });
    profile.ConsumableInventory().Removed.Bind(this, [this](auto&) { MarkStale(); });
    profile.AmmoChanged.Bind(this, [this](UniqueId) { MarkStale(); });
    profile.VipStatusChanged.Bind(this, [this](bool) { MarkStale(); });
    profile.DisboardVipAmmoAction.Bind(this, [this](int) { MarkStale(); });
    MarkStale();
  });
  if (const auto panel = ui::Find<GarageLeftPanel>()) panel->HideWarehouseEffect();
}

void InventoryWindow::OnLateFrame() {
  // The second flag belongs to the app, so code outside this window can ask for a rebuild too.
  if (_stale || App::IsRefreshInventory()) Rebuild();
}

void InventoryWindow::Rebuild() {
  // Both flags are cleared before the work, so a change that arrives during the rebuild causes
  // another one instead of being lost.
  _stale = App::IsRefreshInventory() = false;
  const std::vector<HeldItem> items = Held::On(_currentTab);
  // Cards are reused and never removed. After a tab with 8 items, one with 5 hides the last three,
  // and one with 12 creates four more.
  while (_cards.size() < items.size()) {
    HeldCard& card = Instantiate(_card, _content.Get());
    card.ButtonClicked.Bind(this, &InventoryWindow::HandleButtonClicked);
    _cards.push_back(&card);
  }
  for (size_t i = 0; i < _cards.size(); ++i) {
    _cards[i]->SetActive(i < items.size());
    if (i < items.size()) _cards[i]->SetUp(items[i]);
  }
  const bool showsCoupons = _currentTab == Tab::VipCoupons;
  _list->SetActive(!showsCoupons);
  _couponPanel->SetActive(showsCoupons);
  // Coupons are listed in their own panel and counted by ListCoupons; the other tabs count their
  // items. A count of 0 brings up the empty message.
  ShowStatus(showsCoupons ? ListCoupons(_coupons, _coupon, *_couponContent) : items.size());
  UpdateNotification();
}

void InventoryWindow::ShowStatus(size_t shown) {
  if (shown > 0) return _status->Hide();
  // Tells apart a player without any cards from one who owns some although the tab shows none.
  const bool hasCards = !App::UserProfile().Inventory().Items<PowerUpCardItem>().empty();
  switch (_currentTab) {
    case Tab::PowerUps:
      return _status->ShowEmpty(hasCards ? "inventory.empty.cardsInDeck" : "inventory.empty.cards",
                                "cards");
    case Tab::Pattern:
    case Tab::Decal:
      return _status->ShowEmpty("inventory.empty.paint", "paint");
    case Tab::VipCoupons:
      return _status->ShowEmpty("inventory.empty.coupons", "sale");
    case Tab::ActivityItems:
      return _status->ShowEmpty("inventory.empty.events", "calendar");
    default:
      return _status->ShowEmpty("inventory.empty.items", "crate");
  }
}

void InventoryWindow::UpdateNotification() {
  // Hidden cards are left over from a longer list and still hold old items, so they are skipped.
  for (const auto& card : _cards)
    if (card->ActiveSelf()) card->UpdateNotification();
  User::LocalProfile& profile = App::UserProfile();
  for (size_t i = 0; i < _tabs.size(); ++i) {
    const InventoryTab tab = kTabs[i];
    _tabs[i]->Select(tab == _currentTab);
    _tabs[i]->ShowMarks(
        App::InventoryNotification().TryGetValue(tab),
        WarnsOfEnd(tab) && profile.ConsumableInventory().HasSoonExpirationTimeItem(tab, kWarning));
    if (tab == Tab::Ammo) _tabs[i]->SetActive(profile.UnlockedAmmo());
  }
}

void InventoryWindow::UpdateDiscountCoupons() {
  App::InventoryNotification().VipCoupons_Add();
  MarkStale();
}

void InventoryWindow::ShowItems() {
  // New items on this tab may have been used up since they were marked.
  if (Held::On(Tab::Energies).empty()) App::InventoryNotification().Remove(Tab::Energies);
  SetActiveTab(FirstTab());
}

void InventoryWindow::LeaveTab() {
  // Empty before the first tab is chosen and after Dismiss, when there is no viewed tab whose
  // marks should go.
  if (!_needRemoveTab) return;
  App::UserProfile().ConsumableInventory().UpdateViewedExpriedItems(*_needRemoveTab);
  App::InventoryNotification().Remove(*_needRemoveTab);
}

void InventoryWindow::SetActiveTab(InventoryTab tab) {
  ui::Sounds().PlayTabsAndJoinButtons();
  // Must run before `_needRemoveTab` changes, or it would clear the marks of the tab being opened
  // instead of the one being left.
  LeaveTab();
  _needRemoveTab = _currentTab = tab;
  App::SetItemInventorySettings(tab);
  _goStoreChests->SetActive(tab == Tab::PowerUps);
  _goStoreAmmo->SetActive(tab == Tab::Ammo);
  if (auto* view = _list->GetComponent<ScrollView>()) view->ScrollToTop();
  Rebuild();
}

void InventoryWindow::Show() {
  Window::Show();
  _goStoreChests->SetInteractable(true);
  _goStoreAmmo->SetInteractable(true);
  MarkStale();
}

void InventoryWindow::Dismiss() {
  Window::Dismiss();
  App::SetItemInventorySettings(_currentTab);
  LeaveTab();
  // Without this, the next SetActiveTab would leave the same tab again and clear marks that came
  // while the window was closed.
  _needRemoveTab.reset();
}

void InventoryWindow::JumpToActivityExpired(std::vector<HeldItem> expiring) {
  if (!expiring.empty()) Start(PointOut(std::move(expiring)));
}

// The list is taken by value because the routine goes on in later frames, when the caller's list
// may no longer exist.
Routine InventoryWindow::PointOut(std::vector<HeldItem> expiring) {
  co_await NextFrame{};
  co_await NextFrame{};  // After the second frame, the list has its cards and its size.
  bool scrolled = false;
  for (const auto& card : _cards) {
    const auto isSame = [&](const HeldItem& item) {
      return item.entry.id == card->Item().entry.id;
    };
    if (!card->ActiveSelf() || std::ranges::none_of(expiring, isSame)) continue;
    card->ShowSoonExpiredAni();
    // Every matching card plays its animation, but only the first one moves the list.
    if (std::exchange(scrolled, true)) continue;
    auto& view = *_list->GetComponent<ScrollView>();
    const float room = view.Content().Size().y - view.Viewport().Size().y;
    const float top = -RectOf(*card).AnchoredPosition().y - RectOf(*card).Size().y;
    // Position 1 is the top of the list and 0 the bottom. With content 1000 high in a viewport of
    // 400, room is 600; a card at y -500 with height 200 gives a top of 300, so the list goes to
    // 0.5. The clamp holds cards near either end within range, and a list that fits its viewport
    // has no room and is not scrolled.
    if (room > 0) view.SetNormalizedPosition(Axis::Vertical, 1 - std::clamp(top / room, 0.f, 1.f));
  }
}
