// The inventory: everything that the player holds and has not used yet. See docs/inventory.md.
#pragma once

#include <string_view>
#include <vector>

#include "commerce/coupons/coupons_list_window.h"
#include "engine/canvas/controls/button.h"
#include "garage/inventory/items/held_card.h"
#include "ui/kit/list_status.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

enum class PackCategory;

// One of the tabs, with its marks for what is new and for what ends within a day.
class InventoryTabButton final : public ui::Wired<Button> {
 public:
  void Select(bool selected) { _selectedFace->SetActive(selected); }
  void ShowMarks(bool isNew, bool endsSoon);

 private:
  void Wire(Wiring& w) override;

  Ref<SceneObject> _selectedFace, _expiredTip;
  Ref<Image> _icon;
  Ref<Text> _buttonText;
  Ref<ui::RedDot> _tip;
  FIELDS_AND(ui::Wired<Button>, _selectedFace, _expiredTip, _icon, _buttonText, _tip)
};

class InventoryWindow final : public GameScreen::Window {
 public:
  using InventoryTab = ::InventoryTab;
  using InventoryItemCounter = HeldItem;

  // A caller picks the tab, and then shows `Screens::Inventory`. `ShowItems` picks the first tab
  // with something new.
  void ShowItems();
  void SetActiveTab(InventoryTab tab);
  void ShowActivityItems() { SetActiveTab(InventoryTab::ActivityItems); }
  void ShowPowerUps() { SetActiveTab(InventoryTab::PowerUps); }
  void ShowCustomizations() { SetActiveTab(InventoryTab::Customizations); }
  void ShowEnergies() { SetActiveTab(InventoryTab::Energies); }
  void ShowAmmo() { SetActiveTab(InventoryTab::Ammo); }
  void ShowPatterns() { SetActiveTab(InventoryTab::Pattern); }
  void ShowDecals() { SetActiveTab(InventoryTab::Decal); }
  void ShowVipCoupons() { SetActiveTab(InventoryTab::VipCoupons); }
  InventoryTab CurrentTab() const { return _currentTab; }

  // Lists the coupons anew, and marks the active ones as new.
  void UpdateDiscountCoupons();
  // Redraws the marks of the shown cards and of the tabs.
  void UpdateNotification();
  // Scrolls to the first of these things of events, and points them all out.
  void JumpToActivityExpired(std::vector<HeldItem> expiring);
  // Each opens the store where such goods are sold.
  void OpenStoreAtChests();
  void OpenStoreAtAmmo();

  void Show() override;
  void Dismiss() override;

  const std::vector<Ref<HeldCard>>& Cards() const { return _cards; }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnLateFrame() override;

  // The player has seen what is new on this tab.
  void LeaveTab();
  // The lists are built anew at the end of this frame, or of the next one in which they show.
  void MarkStale() { _stale = true; }
  void Rebuild();
  void ShowStatus(size_t shown);
  Routine PointOut(std::vector<HeldItem> expiring);

  // What a tap on a card does (item_actions.cpp).
  void HandleButtonClicked(const HeldItem& item);
  void OpenStore(PackCategory category);

  InventoryTab _currentTab = InventoryTab::PowerUps;
  std::optional<InventoryTab> _needRemoveTab;
  bool _stale = true;
  std::vector<Ref<CouponListItem>> _coupons;
  std::vector<Ref<HeldCard>> _cards;  // Unused cards are hidden, and used again later.

  std::vector<Ref<InventoryTabButton>> _tabs;  // In the order of `kTabs`.
  Ref<SceneObject> _list, _content, _couponPanel, _couponContent;
  Template<HeldCard> _card;
  Template<CouponListItem> _coupon;
  Ref<ui::ListStatus> _status;
  Ref<Button> _goStoreChests, _goStoreAmmo;
  FIELDS_AND(GameScreen::Window, _tabs, _list, _content, _couponPanel, _couponContent, _card,
             _coupon, _status, _goStoreChests, _goStoreAmmo)
};

namespace Screens {
inline const ui::ScreenKey Inventory{
    "Inventory", ui::Windows<InventoryWindow>(), {.title = "inventory.title", .fullScreen = true}};
}
