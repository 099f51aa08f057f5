/*
 * Shows the suits of one tab at a time and sees a purchase through to the slot it was meant for.
 * The current tab decides the item type, and that type fills both the list and the loadout panel.
 * BuySuit records the suit, the slot and the stock held before the purchase. BuySuitSuccess
 * compares that record with the new stock to find the pieces to equip, and BuySuitFailed drops it.
 * Events of the manager and the profile lead to Refresh, which does nothing while the window is
 * hidden.
 */
#include "events/bounty_war/bounty_war_store_window.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_inventory.h"
#include "events/bounty_war/bounty_war_loadout_panel.h"
#include "events/bounty_war/bounty_war_results.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/tabs/tab_controller.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BountyWarStoreWindow);

using HandlerResponses::BountyItemType;

namespace {

// The order must match StoreTab, because an index here is cast to a tab and back: "PowerUps" at
// index 2 is StoreTab::PowerUps.
constexpr std::string_view kStoreTabs[] = {"Drone", "Decorate", "PowerUps", "Ammo"};

}  // namespace

void BountyWarStoreWindow::Open(std::optional<StoreTab> tab, std::optional<int> slot) {
  const Ref<BountyWarStoreWindow> store = ui::Get<BountyWarStoreWindow>();
  // The tab has to be set before the slot, because ShownType reads it to tell whose slot is
  // selected. Both come before ShowScreen, since Show displays the current tab.
  if (tab) store->_currentTab = *tab;
  if (slot) store->_loadout->SelectSlot(store->ShownType(), *slot);
  App::ScreenManager()->ShowScreen(Screens::BountyWarStoreScreen);
  if (store->ActiveInHierarchy()) store->ShowCurrentTab();  // It may have been open already.
}

void BountyWarStoreWindow::Wire(Wiring& w) {
  w.On(_tabs->OnTabChanged, [this](const std::string&, const std::string& key) {
    const auto found = std::ranges::find(kStoreTabs, key);
    if (found != std::end(kStoreTabs))
      SetActiveTab(static_cast<StoreTab>(found - std::begin(kStoreTabs)));
  });
  w.On(_loadout->SlotSelected, &BountyWarStoreWindow::Refresh);
  w.Control("Stock", [] { BountyWarInventory::Open(); });
}

void BountyWarStoreWindow::OnCreated() {
  Window::OnCreated();
  _tabs->RegisterCallbacks();
  _suits.Bind(_scroller, _cellView,
              [this](SuitItem& cell, const BountyWar::Suit& suit) { cell.Setup(suit, *this); });
  ChampionshipManager& championships = App::ChampionshipManager();
  championships.BuySuitSuccess.Bind(this, &BountyWarStoreWindow::BuySuitSuccess);
  championships.BuySuitFailed.Bind(this, &BountyWarStoreWindow::BuySuitFailed);
  // Each refresh makes new records.
  for (Event<>* changed : {&championships.ChampionshipsRefreshed})
    changed->Bind(this, &BountyWarStoreWindow::Refresh);
  championships.EquipSuitSuccess.Bind(this, [this](BountyItemType) { Refresh(); });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.BountyWarItemExpired.Bind(this, &BountyWarStoreWindow::Refresh);
  });
}

BountyItemType BountyWarStoreWindow::ShownType() const {
  // Indexed by StoreTab. Decorate gives Pattern, yet its list also holds decals, because SuitsOf
  // handles both in one branch.
  constexpr BountyItemType kTypes[] = {BountyItemType::Drone, BountyItemType::Pattern,
                                       BountyItemType::Card, BountyItemType::Ammo};
  return kTypes[static_cast<int>(_currentTab)];
}

void BountyWarStoreWindow::Show() {
  Window::Show();
  ShowCurrentTab();
}

void BountyWarStoreWindow::ShowCurrentTab() {
  _tabs->ActivateTab(std::string(kStoreTabs[static_cast<int>(_currentTab)]));
  // Called directly, so that the panel and the rows are filled whether or not ActivateTab raises
  // OnTabChanged.
  SetActiveTab(_currentTab);
}

void BountyWarStoreWindow::SetActiveTab(StoreTab tab) {
  _currentTab = tab;
  _loadout->ShowFor(ShownType());
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  _suits.SetRowsFromStart(war ? BountyWar::SuitsOf(*war, ShownType())
                              : std::vector<BountyWar::Suit>());
}

void BountyWarStoreWindow::Refresh() {
  if (!ActiveInHierarchy()) return;
  _loadout->ShowFor(ShownType());
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  _suits.SetRows(war ? BountyWar::SuitsOf(*war, ShownType()) : std::vector<BountyWar::Suit>());
}

int BountyWarStoreWindow::CurrentSlot() const { return _loadout->CurrentSlot(); }

bool BountyWarStoreWindow::BuySuit(const ChampionshipData& war, const BountyWar::Suit& suit) {
  // When the manager refuses, the record of a purchase that is still running stays untouched.
  if (!App::ChampionshipManager().BountyWarBuySuit(war.id, suit.id)) return false;
  _buyCompletedEquip = {suit, CurrentSlot()};
  // Entries with a count of zero are left out, so that buying such an item again makes it count as
  // new. With A at 1 and B at 0, only A is held; if B then rises to 1, it can be equipped.
  if (war.battleInfo)
    for (const BountyWar::StockItem& item : war.battleInfo->stock)
      if (item.num > 0) _buyCompletedEquip->held.push_back(item.uniqueId);
  return true;
}

// New pieces go into the slot that was chosen when they were bought. The manager equips shells.
void BountyWarStoreWindow::BuySuitSuccess(UniqueId suitId) {
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  // Taking the record out clears it at once, so a later success cannot equip the same purchase
  // again.
  const auto bought = std::exchange(_buyCompletedEquip, std::nullopt);
  bool equipped = false;
  if (war && war->battleInfo && bought && bought->suit.id == suitId) {
    // A copy, so that the iterators below stay valid even if Equip changes the stock.
    const std::vector<BountyWar::StockItem> stock = war->battleInfo->stock;
    for (const BountyWar::Piece& piece : bought->suit.pieces) {
      const auto item = std::ranges::find_if(stock, [&](const BountyWar::StockItem& each) {
        return each.id == IdOf(piece.data) && !std::ranges::count(bought->held, each.uniqueId);
      });
      if (item == stock.end() || piece.type == BountyItemType::Ammo) continue;
      equipped |= war->Equip(piece.type, bought->slot, item->uniqueId);
      if (piece.type == BountyItemType::Card) _loadout->TryChangedCardEmptySlot();
    }
  }
  // This and the equipping come before the visibility check, so they also happen when the store
  // was closed before the answer arrived.
  if (const auto levels = ui::Find<LevelSelectController>()) levels->RefreshBountyWarTankInfos();
  if (!ActiveInHierarchy()) return;
  Refresh();
  App::GameEventsController().PlainTextPrompt(
      LocalizationKey("bountyWar.store.bought").GetLocalized());
  if (equipped)
    App::GameEventsController().PlainTextPrompt(
        LocalizationKey("bountyWar.store.equipped").GetLocalized());
}

void BountyWarStoreWindow::BuySuitFailed(UniqueId) {
  _buyCompletedEquip.reset();
  if (!ActiveInHierarchy()) return;
  Refresh();
  App::GameEventsController().PlainTextPrompt(
      LocalizationKey("bountyWar.store.failed").GetLocalized());
}

// Nothing is sold between the rounds.
void BountyWarStoreWindow::OnFrame() {
  const auto entry = App::ChampionshipManager().BountyWarChampionshipEntry();
  // While something else lies on top, closing waits for a later frame. Without an entry the store
  // stays open.
  if (entry && !entry->round.Active() && App::ScreenManager()->IsOnTop(this))
    App::ScreenManager()->Close(this);
}

void BountyWarStoreWindow::ShowRules() { BountyWar::ExplainStore(); }
