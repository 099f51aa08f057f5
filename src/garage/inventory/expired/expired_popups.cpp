/*
 * Fills the popups that tell the player of things that have ended or soon will. The two list
 * popups gather their items when they are shown, keep them in a member and draw them into cells
 * that are reused between showings; the button that leads onward works from the kept list. The
 * expired popup needs its type before it is shown. The coupon popup holds a button action instead,
 * which lives from Setup until Dismiss.
 */
#include "garage/inventory/expired/expired_popups.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/store/window/store_window.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/customs/decorate_window.h"
#include "garage/inventory/window/inventory_window.h"
#include "garage/rewards/cells/reward_effects.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(InventoryExpiredItem);
REGISTER_COMPONENT(InventoryExpiredPopup);
REGISTER_COMPONENT(InventoryActivityExpiredPopup);
REGISTER_COMPONENT(ItemExpirePopup);

namespace {

using ExpiredItem = User::ExpiredInventory::Item;

// The first cast that fits decides. Patterns, decals and whatever else fits none of them become
// Painting, so a new kind of thing needs a line of its own here.
ItemType KindOf(const Def<IdentifiedDefinition>& data) {
  if (data.As<DronePowerUpData>()) return ItemType::Drone;
  if (data.As<TankTrailData>()) return ItemType::Trail;
  if (data.As<UnlimitedEnergyData>()) return ItemType::Fuel_Infinite;
  if (const auto token = data.As<TokenData>()) return Rewards::TypeOfToken(token);
  return ItemType::Painting;
}

// Drones first, then patterns and decals.
int OrderOf(const ExpiredItem& item) {
  if (item.Data.As<DronePowerUpData>()) return 0;
  if (item.Data.As<TankPatternData>()) return 1;
  return item.Data.As<TankDecalData>() ? 2 : 3;
}

// Fills as many copies of the template as there are items, and hides the rest.
template <class Cell, class Item>
void Fill(std::vector<Ref<Cell>>& cells, const Ref<Cell>& original, SceneObject& parent,
          const std::vector<Item>& items, auto setUp) {
  while (cells.size() < items.size()) cells.push_back(&Instantiate(original, &parent));
  // Cells are never destroyed here: with five cells from an earlier showing and two items, the
  // first two are set up again and the other three are hidden.
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->SetActive(i < items.size());
    if (i < items.size()) setUp(*cells[i], items[i]);
  }
}

}  // namespace

void InventoryExpiredItem::Setup(const RewardItemData& data) {
  Keep(data);
  Setup(Rewards::TitleOf(data), Rewards::EffectOfGear(data.Data()), Rewards::PictureOf(data));
  _amountText->SetActive(data.MinCount() > 1);
  _amountText->SetText(fmt::format("x{}", data.MinCount()));
}

void InventoryExpiredPopup::Wire(Wiring& w) {
  w.Click(_confirmButton, &InventoryExpiredPopup::Back);
  w.Click(_decorateButton, &InventoryExpiredPopup::GoToDecorate);
}

void InventoryExpiredPopup::Show() {
  Window::Show();
  User::ExpiredInventory& expired = App::UserProfile().Expiredinventory();
  const bool worn = _expiredType == ExpiredType::Equipped;
  std::vector<ExpiredItem> items;
  if (worn) items = expired.GetEquippedItemExpired();
  if (_expiredType == ExpiredType::Inventory) items = expired.GetInventoryItemExpired();
  // The type None, or a list that has become empty since the popup was queued, closes the popup
  // before anything is drawn.
  if (items.empty()) return App::ScreenManager()->Close(this);

  // Exactly one of the two buttons is active. The description depends on the type alone, even when
  // the decorate window is not available.
  const bool decorates = worn && DecorateWindow::IsAvailable();
  _confirmButton->SetActive(!decorates);
  _decorateButton->SetActive(decorates);
  _descriptionText->SetText(
      (worn ? _decorateDescriptionKey : _confirmDescriptionKey).GetLocalized());
  ShowItems(std::move(items));
}

void InventoryExpiredPopup::ShowItems(std::vector<ExpiredItem> items) {
  // Items without a definition go first, because a row and its kind are made from the definition.
  // The sort is stable, so things of equal rank keep the order in which the profile gave them.
  std::erase_if(items, [](const ExpiredItem& item) { return !item.Data; });
  std::ranges::stable_sort(items, {}, OrderOf);
  _items = std::move(items);
  Fill(_rows, _row, *_parent, _items, [](InventoryExpiredItem& row, const ExpiredItem& item) {
    row.Setup(RewardItemData(item.Data, KindOf(item.Data), item.Amount));
  });
}

// What the tanks wore comes after the inventory's things, in a list of its own.
void InventoryExpiredPopup::Dismiss() {
  Window::Dismiss();
  _expiredType = ExpiredType::None;
  // The popup comes back for as long as the profile reports worn things, so that report must turn
  // false once they have been shown, or each closing would queue it again.
  if (!App::ScreenManager() || !App::UserProfile().Expiredinventory().HasEquippedExpired()) return;
  _expiredType = ExpiredType::Equipped;
  App::ScreenManager()->EnqueueWindow(this, GameScreen::WindowPriority::EquippedExpired);
}

void InventoryExpiredPopup::GoToDecorate() {
  // The lowest rank present chooses the tab: with a decal and a drone in the list, the drones tab
  // opens. Things of rank 3 alone choose none.
  const auto any = [&](int order) { return std::ranges::count(_items, order, OrderOf) > 0; };
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  const auto window = ui::Get<DecorateWindow>();
  if (any(0))
    window->SelectDronesTab();
  else if (any(1))
    window->SelectPatternsTab();
  else if (any(2))
    window->SelectDecalsTab();
  ui::Sounds().PlayBottomBarButtons();
}

void InventoryActivityExpiredPopup::Wire(Wiring& w) {
  w.Control("Later", &InventoryActivityExpiredPopup::CloseView);
  w.Control("GoToInventory", &InventoryActivityExpiredPopup::GotoInventory);
}

void InventoryActivityExpiredPopup::Show() {
  Window::Show();
  const DateTime limit = App::ServerTime().AddDays(1);
  _expiredItems = Held::On(InventoryTab::ActivityItems);
  // An item that ends exactly at the limit stays. At 10:00 on Monday, one that ends on Tuesday at
  // 09:00 is listed and one that ends at 11:00 is not.
  std::erase_if(_expiredItems, [&](const HeldItem& item) { return item.entry.expiresAt > limit; });
  Fill(_cards, _baseCard, *_allCardContent, _expiredItems,
       [](HeldCard& card, const HeldItem& item) { card.SetUp(item); });
}

void InventoryActivityExpiredPopup::GotoInventory() {
  // A copy keeps the list for the jump below, whatever the change of screen does to this popup.
  const std::vector<HeldItem> items = _expiredItems;
  if (items.empty()) return Back();
  const auto inventory = ui::Get<InventoryWindow>();
  inventory->ShowActivityItems();
  App::ScreenManager()->ShowScreen(Screens::Inventory);
  inventory->JumpToActivityExpired(items);
}

void ItemExpirePopup::Wire(Wiring& w) {
  // The action is copied before it runs, because it can lead to Dismiss, which clears the member
  // and would destroy the function in the middle of its own call.
  w.Click(_button, [this] {
    if (const auto action = _action) action();
  });
  if (_cashCouponItem) w.On(_cashCouponItem->Expired, &ItemExpirePopup::CashCouponExpired);
}

void ItemExpirePopup::Setup(const Def<PackCouponData>& coupon,
                            const HandlerResponses::UserInventoryItem& item) {
  _cashCouponItem->SetUp(item, 1);
  _descriptionText->SetText(BenefitTextOf(*coupon));
  SetButtonEvent([this] { GoToStore(); });
  SetTexts(_cashCouponTitleKey.GetLocalized(), _cashCouponButtonKey.GetLocalized());
}

void ItemExpirePopup::SetTexts(std::string title, std::string button) {
  _titleText->SetText(std::move(title));
  _buttomText->SetText(std::move(button));
}

void ItemExpirePopup::CashCouponExpired() { App::ScreenManager()->Close(this); }

void ItemExpirePopup::GoToStore() {
  ui::Sounds().PlayOpenStore();
  ui::Get<StoreWindow>()->ShowHard();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

void ItemExpirePopup::Dismiss() {
  Window::Dismiss();
  // Until an action is set again, a click does nothing.
  _action = nullptr;
}
