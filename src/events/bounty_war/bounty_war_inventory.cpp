/*
 * Lists the pieces that the player holds for the bounty war, one kind at a time, and lets him put
 * them into the selected slot. The tab picks the kind and the loadout panel picks the slot; a
 * change of either runs Refresh, which filters the stock and fills the list. Each cell compares
 * its piece with the slots to choose its buttons. A click changes the loadout of the war and
 * refreshes the window at once, and the events bound at creation refresh it again when the data
 * changes elsewhere.
 */
#include "events/bounty_war/bounty_war_inventory.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/time_texts.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "events/bounty_war/bounty_war_loadout_panel.h"
#include "events/bounty_war/bounty_war_store_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/screen_manager.h"
#include "ui/tabs/tab_controller.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BountyWarItem);
REGISTER_COMPONENT(BountyWarInventory);

using HandlerResponses::BountyItemType;

namespace {

// The names serve twice: as the keys that the tabs report and as the endings of the texts for an
// empty list.
constexpr std::pair<std::string_view, BountyItemType> kStockTabs[] = {
    {"Drone", BountyItemType::Drone},
    {"Pattern", BountyItemType::Pattern},
    {"Decal", BountyItemType::Decal},
    {"PowerUps", BountyItemType::Card},
    {"Ammo", BountyItemType::Ammo}};

}  // namespace

void BountyWarItem::Wire(Wiring& w) {
  w.Click(_equipButton, &BountyWarItem::OnEquipClick);
  w.Click(_exchangeButton, &BountyWarItem::OnEquipClick);
  w.Click(_unequipButton, &BountyWarItem::OnUnequipClick);
  w.StartsHidden(_equippedImage, _exchangeButton, _unequipButton);
}

void BountyWarItem::Setup(const HandlerResponses::BountyStockItem& item,
                          BountyWarInventory& inventory) {
  // Copied, because the clicks need the type and id long after Setup has returned.
  _data = item;
  _inventory = &inventory;
  const BountyWar::Piece piece = BountyWar::Describe(item.type, item.id);
  const bool isAmmo = item.type == BountyItemType::Ammo;
  // Ammo with a limit shows both numbers, as in "3/10". Ammo without one and cards show "x3", and
  // the other kinds show no number.
  _icon->Show({.picture = piece.picture,
               .rarity = piece.rarity,
               .text = isAmmo && item.limit > 0 ? fmt::format("{}/{}", item.num, item.limit)
                       : isAmmo || item.type == BountyItemType::Card ? fmt::format("x{}", item.num)
                                                                     : ""});
  _titleText->SetText(piece.title);
  _attrTextText->SetText(piece.effect);
  const auto timeText = Utils::FormatTimeSpanCountDownShort;
  // The cell may have counted down for another piece before. That countdown would go on writing
  // over the new text.
  ui::StopCountdown(_remainingTimeText);
  _remainingTimeText->SetText(timeText(TimeSpan::FromHours(item.durationHours)));
  // A piece with an expiry counts down to it; the others keep the full duration set above.
  if (item.expireTime)
    ui::StartCountdown(_remainingTimeText, *item.expireTime, {.format = timeText});

  const auto war = App::ChampionshipManager().BountyWarChampionship();
  const UniqueId worn = war ? war->InSlot(item.type, inventory.CurrentSlot()) : UniqueId();
  const bool inSlot = worn == item.uniqueId;
  // Looks at all slots of this kind, whereas inSlot looks at the selected one alone. The image is
  // green for the selected slot and blue for another.
  const bool equipped = war && std::ranges::count(war->Slots(item.type), item.uniqueId) > 0;
  _equippedImage->SetActive(!isAmmo && equipped);
  _equippedImage->SetColor(inSlot ? ui::Theme::kGreen : ui::Theme::kBlue);
  _unequipButton->SetActive(!isAmmo && inSlot);
  // True if the piece sits in another slot and the selected one is taken. With slots {A, B} and
  // slot 0 selected, B offers the exchange; were slot 0 empty, B would offer the plain equip
  // button.
  const bool exchanges = equipped && !inSlot && !worn.IsEmpty();
  _equipButton->SetActive(!isAmmo && !inSlot && !exchanges);
  _exchangeButton->SetActive(!isAmmo && exchanges);
}

// If the piece is in another slot, it moves to this one. The piece that was here is taken off.
void BountyWarItem::OnEquipClick() {
  ui::Sounds().PlaySideBarButtons();
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  if (!war) return;
  const auto& slots = war->Slots(_data.type);
  const int slot = _inventory->CurrentSlot();
  const auto elsewhere = std::ranges::find(slots, _data.uniqueId);
  // Equip refuses to move a fitted piece into an occupied slot, except for cards, so this case
  // goes to Exchange. With {A, B} and slot 0 selected, a click on B calls Exchange with 0 and 1
  // and leaves {B, empty}.
  if (elsewhere != slots.end() && !war->InSlot(_data.type, slot).IsEmpty())
    war->Exchange(_data.type, slot, static_cast<int>(elsewhere - slots.begin()));
  else
    war->Equip(_data.type, slot, _data.uniqueId);
  _inventory->Refresh();
}

void BountyWarItem::OnUnequipClick() {
  ui::Sounds().PlaySideBarButtons();
  if (const auto war = App::ChampionshipManager().BountyWarChampionship())
    war->Unequip(_data.type, _inventory->CurrentSlot());
  _inventory->Refresh();
}

void BountyWarInventory::Open() {
  App::ScreenManager()->ShowScreen(Screens::BountyWarInventoryScreen);
}

void BountyWarInventory::Wire(Wiring& w) {
  w.On(_tabs->OnTabChanged, [this](const std::string&, const std::string& key) {
    // A key that is not in the table leaves the kind as it was.
    for (const auto& [name, type] : kStockTabs)
      if (name == key) _currentTab = type;
    Refresh();
  });
  // The buttons of each cell depend on the selected slot, so the cells must be set up again.
  w.On(_loadout->SlotSelected, &BountyWarInventory::Refresh);
  w.Control("Store", &BountyWarInventory::ShowStore);
  w.Control("More", &BountyWarInventory::ShowTargetStore);
}

void BountyWarInventory::OnCreated() {
  Window::OnCreated();
  _tabs->RegisterCallbacks();
  _items.Bind(_scroller, _cellView,
              [this](BountyWarItem& cell, const HandlerResponses::BountyStockItem& item) {
                cell.Setup(item, *this);
              });
  ChampionshipManager& championships = App::ChampionshipManager();
  championships.EquipSuitSuccess.Bind(this, [this](BountyItemType) { Refresh(); });
  championships.ChampionshipsRefreshed.Bind(this, &BountyWarInventory::Refresh);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.BountyWarItemExpired.Bind(this, &BountyWarInventory::Refresh);
  });
}

void BountyWarInventory::Show() {
  Window::Show();
  // Refresh skips a hidden window, so this call catches up on what changed in the meantime.
  Refresh();
}

int BountyWarInventory::CurrentSlot() const { return _loadout->CurrentSlot(); }

void BountyWarInventory::Refresh() {
  if (!ActiveInHierarchy()) return;
  _loadout->ShowFor(_currentTab);
  std::vector<HandlerResponses::BountyStockItem> items;
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  if (war && war->battleInfo) {
    // Used up pieces are left out, but ammo stays listed at zero.
    for (const auto& item : war->battleInfo->stock)
      if (item.type == _currentTab && (item.num > 0 || item.type == BountyItemType::Ammo))
        items.push_back(item);
  }
  // Always finds a row, because _currentTab starts as Drone and is only set from this table.
  const auto tab = std::ranges::find(kStockTabs, _currentTab,
                                     &std::pair<std::string_view, BountyItemType>::second);
  if (items.empty())
    _status->ShowEmpty(LocalizationKey(fmt::format("bountyWar.stock.empty{}", tab->first)));
  else
    _status->Hide();
  // Also done for an empty list, so that the rows of the previous tab go away.
  _items.SetRows(std::move(items));
}

void BountyWarInventory::ShowStore() {
  App::ScreenManager()->Close(this);
  BountyWarStoreWindow::Open();
}

void BountyWarInventory::ShowTargetStore() {
  using enum BountyWarStoreWindow::StoreTab;
  App::ScreenManager()->Close(this);
  // Patterns and decals share the Decorate tab.
  BountyWarStoreWindow::Open(_currentTab == BountyItemType::Drone  ? Drone
                             : _currentTab == BountyItemType::Card ? PowerUps
                             : _currentTab == BountyItemType::Ammo ? Ammo
                                                                   : Decorate);
}
