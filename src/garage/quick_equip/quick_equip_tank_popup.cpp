/*
 * Runs the popup that changes the tank, the customs and the commander of one slot of the troop.
 * `_currentSlot` is the slot that all three tabs work on; the cells get it through a callback, so
 * they see the slot that is current when they ask. A change of tab, slot or profile leads to the
 * active tab's list being filled again from the profile. Tanks go through a scroll list for which
 * this class is the delegate, while customs and commanders are laid out as rows of two. A player
 * in a team is held to the team's tier.
 */
#include "garage/quick_equip/quick_equip_tank_popup.h"

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/clans/clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/commander_modifier.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/bottom_bar/troop_slot_view.h"
#include "garage/commanders/cells/equip_commander_item.h"
#include "garage/commanders/commander_manager.h"
#include "garage/customs/custom_standing.h"
#include "garage/customs/decorate_window.h"
#include "garage/quick_equip/tank_equip_item.h"
#include "garage/tank_list/tank_facts.h"
#include "garage/tank_list/tank_filters.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "garage/troop/troop_rules.h"
#include "garage/troop/troop_screens.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "metagame/records/parties/team_party.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(QuickEquipTankPopup);

namespace {

// The tier of the player's team, or 0 for a player without one.
int TierOfTeam() {
  const auto& team = App::UserProfile().CurrentTeam();
  // A tier that cannot be read as a number also gives 0, which the rest of the popup takes as no
  // restriction.
  return team ? ParseNumber<int>(team->tier).value_or(0) : 0;
}

bool IsUsable(int slot) {
  return TankSlotBuildFactoryManager::GetTankSlotStatus(slot) == TankSlotStatus::Unlocked;
}

// Splits a list into rows of two. Five entries give three pairs, and the second half of the last
// is a default value, which the cells receive as an empty place.
template <class Row>
std::vector<std::pair<Row, Row>> InPairs(const std::vector<Row>& rows) {
  std::vector<std::pair<Row, Row>> pairs;
  for (size_t i = 0; i < rows.size(); i += 2)
    pairs.emplace_back(rows[i], i + 1 < rows.size() ? rows[i + 1] : Row());
  return pairs;
}

}  // namespace

void QuickEquipTankPopup::Wire(Wiring& w) {
  w.Click(_gotoButton, &QuickEquipTankPopup::GoToPage);
  w.On(_tabs->OnTabChanged, [this](const std::string&, const std::string& tab) {
    if (tab == "Tank") ListTanks(_currentTier);
    if (tab == "Decorate") ListCustoms();
    if (tab == "Commander") ListCommanders();
  });
  w.On(_decorateTabs->OnTabChanged, [this](const std::string&, const std::string& tab) {
    // A tab whose name is not a kind of custom falls back to patterns.
    _kind = ParseEnum<CustomsKind>(tab).value_or(CustomsKind::Parrern);
    ListCustoms();
  });
  for (int slot = 0; slot < std::ssize(_tankSlotCells); ++slot) {
    if (!_tankSlotCells[slot]) continue;
    w.Click(_tankSlotCells[slot]->button, [this, slot] {
      // A locked slot is not chosen; the tap offers to unlock it instead.
      if (!IsUsable(slot)) return UnlockTankSlotPop::Open(slot, false);
      TakeAdvise(slot);
      Refresh();
    });
  }
}

void QuickEquipTankPopup::OnAssembled() {
  Window::OnAssembled();
  _customs.Bind(_customsList, _customsCell,
                [this](CustomsComplexItem& cell, const Pair& row) { SetupCustoms(cell, row); });
  _commanders.Bind(_commanderList, _commanderCell,
                   [this](CommanderComplexItem& cell, const CommanderPair& row) {
                     // The slot is passed as a function and not as a number, because the player
                     // can choose another slot while the cell stays on the screen.
                     cell.Setup(row.first, row.second, [this] { return _currentSlot; });
                   });
}

void QuickEquipTankPopup::OnCreated() {
  Window::OnCreated();
  _scrollRectEx->Delegate = this;
  _tabs->RegisterCallbacks();
  _decorateTabs->RegisterCallbacks();
  // The toggles have to exist before the window is first shown, because `ShowTeam` goes through
  // them.
  MakeTiers();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // These events carry no arguments, so they can share one handler. It returns at once while the
    // popup is hidden.
    for (Event<>* changed : {&profile.DroneChanged, &profile.PatternChanged, &profile.DecalChanged,
                             &profile.TrailChanged, &profile.EquippedTankChanged})
      changed->Bind(this, &QuickEquipTankPopup::Refresh);
    profile.ConsumableInventory().Removed.Bind(this, [this](const auto&) { Refresh(); });
    Refresh();
  });
  App::TankSlotBuildFactoryManager().SlotChanged.Bind(this, [this](int) { Refresh(); });
  App::ClanStoreManager().UserCardsRefreshed.Bind(this, &QuickEquipTankPopup::Refresh);
}

void QuickEquipTankPopup::Show() {
  Window::Show();
  // Sets the tier before the refresh below, which lists the tanks by it.
  ShowTeam();
  _decorateTabs->FindTab("Drones")->SetActive(App::UserProfile().UnlockedDrone());
  _decorateTabs->FindTab("Trail")->SetActive(App::UserProfile().UnlockedTrail());
  Refresh();
}

// A team fights with tanks of one tier, so the others cannot be listed.
void QuickEquipTankPopup::ShowTeam() {
  const int team = TierOfTeam();
  _currentTier = team;
  for (int tier = 0; tier < std::ssize(_tiers); ++tier) {
    // The index of a toggle is its tier, and index 0 stands for all tiers. For a team of tier 5
    // only toggle 5 can be tapped and is on; without a team all can be tapped and toggle 0 is on.
    _tiers[tier]->SelfToggle().SetInteractable(team == 0 || tier == team);
    _tiers[tier]->SelfToggle().SetIsOnSilently(tier == team);
  }
  _hint->SetText(team == 0 ? _hintKey.GetLocalized()
                           : _teamTierKey.GetLocalized(Utils::IntToRoman(team)));
}

void QuickEquipTankPopup::Dismiss() {
  Window::Dismiss();
  // The choice of commander decides whether the fourth card slot is open, so this is checked when
  // the popup goes. The modifier can be null.
  if (const auto& commanders = App::UserProfile().CommanderModifier())
    commanders->CheckUnlock4thSlot();
}

void QuickEquipTankPopup::TakeAdvise(int slotIndex) {
  // For a player with a team, a slot that is not unlocked gives way to slot 0. Without a team a
  // locked slot is kept, and tapping a tank then offers to unlock it.
  _currentSlot = App::UserProfile().HasTeam() && !IsUsable(slotIndex) ? 0 : slotIndex;
  App::UserProfile().ChangeEquippedTankByIndex(slotIndex);
}

void QuickEquipTankPopup::SelectTab(Tab tab) {
  // The order must match the `Tab` enum, which serves as the index, and the names must match those
  // compared in `Wire` and `Refresh`.
  static constexpr std::array<const char*, 3> kTabs{"Tank", "Decorate", "Commander"};
  _tabs->RawActivateTab(kTabs[static_cast<int>(tab)]);
  if (tab == Tab::Decorate) SelectDecorateTab(CustomsKind::Parrern);
}

void QuickEquipTankPopup::SelectTier(int tier) {
  // A team has already fixed the tier, so the request is ignored.
  if (TierOfTeam() != 0) return;
  for (int each = 0; each < std::ssize(_tiers); ++each)
    _tiers[each]->SelfToggle().SetIsOnSilently(each == tier);
  ListTanks(tier);
}

void QuickEquipTankPopup::SelectDecorateTab(CustomsKind kind) {
  _decorateTabs->RawActivateTab(std::string(EnumName(kind)));
}

void QuickEquipTankPopup::Refresh() {
  // Events arrive while the popup is hidden too. They can be dropped, because `Show` refreshes
  // once it is open.
  if (!ActiveInHierarchy()) return;
  ShowSlots();
  const std::string& tab = _tabs->ActiveTabKey();
  if (tab == "Tank") ListTanks(_currentTier);
  if (tab == "Decorate") ListCustoms();
  if (tab == "Commander") ListCommanders();
}

void QuickEquipTankPopup::ShowSlots() {
  const auto& troop = App::UserProfile().EquippedTanks();
  for (int slot = 0; slot < std::ssize(_tankSlotCells); ++slot) {
    TroopSlotView& cell = *_tankSlotCells[slot];
    // There can be more cells than slots in the troop; those beyond its end are set up without a
    // tank.
    cell.Setup(slot, slot < std::ssize(troop) ? troop[slot] : nullptr);
    cell.troopSelect->SetActive(slot == _currentSlot);
    cell.equippedMark->SetActive(false);
  }
}

// The tanks.

void QuickEquipTankPopup::MakeTiers() {
  // Created before the other toggles, so that it comes first under the shared parent.
  TankFilterTierItem& all = Utils::InstantiateListItem(*_tierItem, *_tierParent);
  _tiers = MakeTierToggles(_tierItem, *_tierParent, _tierKey, [this](int tier) {
    ui::Sounds().PlayTabsAndJoinButtons();
    ListTanks(tier);
  });
  all.SetUp(LocalizationKey("quickEquip.allTiers").GetLocalized(), [this](bool on) {
    if (on) ListTanks(0);
  });
  auto* group = _tierParent->GetComponent<ToggleGroup>();
  // One toggle of the group stays on, so the list always has a tier.
  group->allowSwitchOff = false;
  all.SelfToggle().SetGroup(group);
  // Goes to the front, which shifts the others by one and makes the index of each equal to its
  // tier, as `ShowTeam` and `SelectTier` expect.
  _tiers.insert(_tiers.begin(), Ref(&all));
}

// The chosen slot's tank is always among them, so that it can be taken out.
void QuickEquipTankPopup::ListTanks(int tier) {
  // The list goes back to its start only when the tier changes. A refresh with the same tier, such
  // as after equipping a tank, keeps the player's place.
  if (std::exchange(_currentTier, tier) != tier) _scrollRectEx->GoToStart();
  const User::LocalProfile& player = App::UserProfile();
  const auto& troop = player.EquippedTanks();
  const TankPtr own =
      _currentSlot >= 0 && _currentSlot < std::ssize(troop) ? troop[_currentSlot] : nullptr;
  _tanks = player.Inventory().Items<TankItem>();
  // Tier 0 keeps everything. With tier 5 asked for and a tier 4 tank in the chosen slot, that tank
  // stays and other tier 4 tanks go.
  std::erase_if(
      _tanks, [&](const TankPtr& tank) { return tier > 0 && tank->Tier() != tier && tank != own; });
  // The strongest tank comes first, and tanks of equal power keep the order of the inventory.
  std::ranges::stable_sort(_tanks, std::greater(),
                           [](const TankPtr& tank) { return CurrentTankPower(*tank); });
  _tanks.empty() ? _notTankContent->ShowEmpty("quickEquip.noTanks", "tank")
                 : _notTankContent->Hide();
  // While the popup is hidden, only `_tanks` is filled; the refresh in `Show` loads the cells.
  if (ActiveInHierarchy()) _scrollRectEx->LoadData();
}

Vector2 QuickEquipTankPopup::GetCellSize(int, bool& isTitle) {
  isTitle = false;
  return RectOf(*_tankItemCell).Size();
}

// Called by the scroll list for the cell at an index of `_tanks`. The listeners are set along with
// the tank each time, so a cell needs nothing from its earlier use.
ScrollRectItemEx* QuickEquipTankPopup::GetScrollRectItemEx(ScrollRectEx& scrollRect, int index) {
  auto& cell = static_cast<TankEquipItem&>(scrollRect.GetScrollRectItemEx(*_tankItemCell));
  cell.AddListener([this] { return _currentSlot; },
                   [this](const TankPtr& tank) { OnTankItemClick(tank); });
  cell.Setup(_tanks[index]);
  return &cell;
}

// A tap does one of three things. With tanks A and B in slots 0 and 1 and slot 0 chosen, tapping A
// takes it out, tapping B exchanges the two slots, and tapping a tank outside the troop puts it
// into slot 0.
void QuickEquipTankPopup::OnTankItemClick(const TankPtr& tank) {
  User::LocalProfile& player = App::UserProfile();
  const auto& troop = player.EquippedTanks();
  if (!tank || _currentSlot < 0 || _currentSlot >= std::ssize(troop)) return;
  if (!IsUsable(_currentSlot)) return UnlockTankSlotPop::Open(_currentSlot, false);
  // For a tank outside the troop this equals the size of the troop, which leads to the last branch
  // below.
  const int place = std::ranges::find(troop, tank) - troop.begin();
  if (place == _currentSlot) {
    // The removal can be refused, and the player is then told so.
    if (!Troop::Remove(player, _currentSlot))
      App::GameEventsController().PlainTextPrompt(_removeTankErrorTipKey.GetLocalized());
  } else if (place < std::ssize(troop)) {
    Troop::Exchange(player, place, _currentSlot);
  } else {
    Troop::Equip(player, _currentSlot, tank);
  }
  Refresh();
}

// What the tanks wear.

namespace {

using HandlerResponses::ConsumableType;

// The type under which the inventory stores unused customs of this kind.
ConsumableType ConsumableOf(CustomsKind kind) {
  switch (kind) {
    case CustomsKind::Parrern:
      return ConsumableType::Pattern;
    case CustomsKind::Decals:
      return ConsumableType::Decal;
    case CustomsKind::Drones:
      return ConsumableType::Drone;
    case CustomsKind::Trail:
      return ConsumableType::TankTrail;
    // The clan's cards have no type here; `ListCustoms` takes them from the clan's store and
    // doesn't ask for one.
    default:
      return ConsumableType::None;
  }
}

// An unused custom is so far only an entry with an id, so an item is made from its definition for
// the cell to show. An id that the catalogue doesn't know gives null. Any kind other than the
// first three is looked up among the trails, so clan cards must not come here.
CustomPtr NewCustom(CustomsKind kind, UniqueId id) {
  const auto create = [id](const auto& definitions) -> CustomPtr {
    const auto found = definitions.Get(id);
    return found ? found->CreateItem() : nullptr;
  };
  const Catalogue& all = Catalogue::Current();
  if (kind == CustomsKind::Parrern) return create(all.tankPatterns);
  if (kind == CustomsKind::Decals) return create(all.tankDecals);
  return kind == CustomsKind::Drones ? create(all.dronePowerUps) : create(all.tankTrailDatas);
}

// The pieces in use, the one that lasts longest first.
std::vector<std::shared_ptr<TimedGearItem>> HeldPieces(CustomsKind kind) {
  const User::LocalProfile& player = App::UserProfile();
  auto held = player.Inventory().Items<TimedGearItem>();
  std::erase_if(held, [&](const auto& piece) {
    const auto* drone = dynamic_cast<const DroneItem*>(piece.get());
    // Drops pieces of other kinds, those with an empty id and those whose rank is still locked. A
    // drone that comes free with VIP is dropped as well while the player has no VIP.
    return KindOf(*piece) != kind || piece->Id().IsEmpty() || !player.IsRankUnlocked(piece.get()) ||
           (drone && drone->VIPFree() && !player.HasVip());
  });
  std::ranges::stable_sort(held, std::greater(), &TimedGearItem::ExpireTime);
  return held;
}

// The player's own cards of the clan's store, in the same order.
std::vector<std::shared_ptr<SocialCardItem>> HeldCards(CustomsKind kind) {
  std::vector<std::shared_ptr<SocialCardItem>> cards;
  for (const Def<SocialCardItemData>& card : App::Clan().Store().cards) {
    if (card->Type() == CardTypeOf(kind) && App::ClanStoreManager().IsOwnerClanCard(IdOf(card)))
      cards.push_back(App::ClanStoreManager().ItemOf(card));
  }
  std::ranges::stable_sort(cards, std::greater(), &SocialCardItem::ExpireTime);
  return cards;
}

}  // namespace

// Pieces the player already has come first, followed by the unused ones waiting in the inventory.
// The kinds of clan cards come from the clan's store alone.
void QuickEquipTankPopup::ListCustoms() {
  std::vector<Entry> entries;
  if (_kind == CustomsKind::ClanCard || _kind == CustomsKind::ClanCardFlag) {
    for (const auto& card : HeldCards(_kind)) entries.push_back({card});
  } else {
    for (const auto& piece : HeldPieces(_kind)) entries.push_back({piece});
    for (const auto& waiting : App::UserProfile().ConsumableInventory().OrderItems()) {
      if (waiting.type != ConsumableOf(_kind)) continue;
      // An entry that the catalogue cannot turn into an item is skipped, so it takes no place in a
      // row.
      if (const CustomPtr custom = NewCustom(_kind, waiting.itemId))
        entries.push_back({custom, waiting});
    }
  }
  entries.empty() ? _customsNullContent->ShowEmpty("quickEquip.noCustoms", "paint")
                  : _customsNullContent->Hide();
  // The exchange records the kind now listed and gives back the previous one. The same kind keeps
  // the scroll position, while a new kind starts from the top.
  std::exchange(_listedKind, _kind) == _kind ? _customs.SetRows(InPairs(entries))
                                             : _customs.SetRowsFromStart(InPairs(entries));
}

// In a row with a single piece, the second half is a default entry. The last callback lets the
// cell have the list filled again after it has changed something.
void QuickEquipTankPopup::SetupCustoms(CustomsComplexItem& cell, const Pair& row) {
  cell.SetInvetoryItem(row.first.waiting, row.second.waiting);
  cell.Setup(
      row.first.custom, row.second.custom, [this] { return _currentSlot; },
      [this] { ListCustoms(); });
}

// The commanders.

void QuickEquipTankPopup::ListCommanders() {
  std::vector<Def<CommanderData>> commanders;
  for (const auto& item : App::CommanderManager().GetCommanderItems())
    commanders.push_back(item->Data());
  commanders.empty() ? _commanderNullContent->ShowEmpty("quickEquip.noCommanders", "commander")
                     : _commanderNullContent->Hide();
  _commanders.SetRows(InPairs(commanders));
}

// Leads to the page where the player can get more of what the active tab lists. Any tab but Tank
// and Commander leads to the customs, opened at the kind that was listed here.
void QuickEquipTankPopup::GoToPage() {
  ui::Sounds().PlayTabsAndJoinButtons();
  const std::string& tab = _tabs->ActiveTabKey();
  if (tab == "Tank") return App::ShowTankStore();
  if (tab == "Commander") return App::CommanderManager().ShowCommanderList();
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  ui::Get<DecorateWindow>()->SelectTab(_kind);
}
