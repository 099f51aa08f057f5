/*
 * Runs the picker that fills the deck of power-up cards and, in the same window, lists unused
 * patterns or decals. `_gridState` decides which of the two panels shows, and `_slotClicked` where
 * the next card goes. `Show` builds the row of tiers and `ShowTier` fills the grid; a tapped card
 * comes back to `Selected`, which changes the deck, moves on to the next empty slot and refreshes.
 * Option tiles and held cards are pooled: they are created when a list outgrows them, and hidden
 * rather than destroyed when it shrinks.
 */
#include "garage/quick_equip/quick_equip_power_up_cards.h"

#include <set>

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/item_counts.h"
#include "commerce/store/window/store_window.h"
#include "core/utils/scene_objects.h"
#include "data/catalogue.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_modifier.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "events/championship/screen/championship_banned_cards.h"
#include "garage/customs/custom_cards.h"
#include "garage/customs/decorate_window.h"
#include "garage/inventory/loadout/loadout_slots.h"
#include "garage/inventory/use/consumption_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/quick_equip/gear_option.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/tank_list/tank_filters.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/build.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(QuickEquipPowerUpCards);

namespace {

// Counted from 0, so this is the fourth slot, which opens only when the commander allows it.
constexpr int kLockableSlot = 3;

LevelSelectController::Mode ChosenMode() {
  const auto levels = ui::Find<LevelSelectController>();
  return levels ? levels->Current() : LevelSelectController::Mode::None;
}

// Gives 0 for a troop without tanks. In that case `Show` starts at the lowest tier, and `Selected`
// refuses cards above tier 0 outside Squad mode.
int HighestTierOfTroop() {
  int highest = 0;
  for (const auto& tank : App::UserProfile().EquippedTanks())
    if (tank) highest = std::max(highest, tank->Tier());
  return highest;
}

// A set keeps the tiers distinct and in ascending order, and `Show` relies on that order for its
// search.
std::set<int> TiersOfCards() {
  std::set<int> tiers;
  for (const Def<PowerUpCardData>& card : Catalogue::Current().powerUpCards)
    tiers.insert(card->Tier());
  return tiers;
}

// The ban depends on the mode chosen at the moment, so it is worked out again each time a tile is
// set up.
bool IsBanned(const PowerUpCardData& card) {
  return ChosenMode() == LevelSelectController::Mode::Championship &&
         IsBannedInChampionship(card.UniqueId());
}

bool OwnsTank(const auto& hasTier) {
  return std::ranges::any_of(
      App::UserProfile().Inventory().Items<TankItem>(),
      [&](const std::shared_ptr<TankItem>& tank) { return hasTier(tank->Tier()); });
}

}  // namespace

bool QuickEquipPowerUpCards::IsUpgradeUnlocked(int tier) {
  return OwnsTank([=](int owned) { return owned == tier; });
}

bool QuickEquipPowerUpCards::HasExceedTankTierLimit(int tier, int tankTierLimit) {
  // With tier 3 and a limit of 2, a tank of tier 6 exceeds the limit, while one of tier 5 does
  // not.
  return OwnsTank([=](int owned) { return owned > tier + tankTierLimit; });
}

void QuickEquipPowerUpCards::Wire(Wiring& w) {
  w.Click(_getMorePowerUpsButton, [] {
    ui::Get<StoreWindow>()->ShowChests();
    App::ScreenManager()->ShowScreen(Screens::Store);
  });
  const auto openShop = [](CustomsKind kind) {
    App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
    ui::Get<DecorateWindow>()->SelectTab(kind);
  };
  w.Click(_getMorePatternsButton, [=] { openShop(CustomsKind::Parrern); });
  w.Click(_getMoreDecalsButton, [=] { openShop(CustomsKind::Decals); });
  for (const auto& card : _equipCards) {
    w.On(card->EventCardSelected, [this](EquipCardItem& chosen) {
      // Tapping a slot while customs are listed never closes the window, because `SetUp` has to
      // bring the cards back first.
      const bool isChosen = _gridState == State::PowerUps && chosen.slot == _slotClicked;
      if (_isTournament && isChosen) return App::ScreenManager()->Close(this);
      SetUp(chosen.slot);
    });
  }
}

void QuickEquipPowerUpCards::OnCreated() {
  Window::OnCreated();
  for (int slot = 0; const auto& card : _equipCards) card->slot = slot++;
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.EquippedPowerUpSlotChanged.Bind(this, &QuickEquipPowerUpCards::Refresh);
    User::ConsumableInventory& held = profile.ConsumableInventory();
    held.InventoryChanged.Bind(this, &QuickEquipPowerUpCards::ListCustoms);
    held.Added.Bind(this, [this](auto&) { ListCustoms(); });
    held.Removed.Bind(this, [this](auto&) { ListCustoms(); });
    // A hidden window skips this, since `Show` builds the list anyway when it opens.
    if (ActiveInHierarchy()) ShowTier(_tier);
  });
}

void QuickEquipPowerUpCards::Show() {
  Window::Show();
  _equipCustomsPanel->SetActive(App::UserProfile().UnlockedCustoms());
  // The toggles are built anew each time the window opens. The references are dropped together
  // with the objects, so that none is left to a removed toggle.
  Utils::RemoveAllChildren(*_tierParent);
  _tiers.clear();
  const std::set<int> tiers = TiersOfCards();
  // The list starts with the highest tier that the troop can use.
  const auto above = tiers.upper_bound(HighestTierOfTroop());
  // Takes the highest tier not above the troop's best. For card tiers 1, 3 and 5 and a best tank
  // of tier 4, `above` is 5 and the tier before it is 3. When even the lowest tier is above the
  // troop, that lowest one is used.
  const int start = tiers.empty() ? 0 : above == tiers.begin() ? *above : *std::prev(above);
  _tierParent->SetActive(tiers.size() > 1);
  for (const int tier : tiers) {
    TankFilterTierItem& item = Utils::InstantiateListItem(*_tierItem, *_tierParent);
    item.SetUp(_levelKey.GetLocalized(tier), [this, tier](bool on) {
      // The toggle also reports being switched off, and the tier already listed needs no second
      // load.
      if (!on || tier == _tier) return;
      ui::Sounds().PlayTabsAndJoinButtons();
      ShowTier(tier);
    });
    // Set silently, so that the callback doesn't run and the list is loaded once, by the call at
    // the end.
    item.SelfToggle().SetIsOnSilently(tier == start);
    _tiers.push_back(&item);
  }
  ShowTier(start);
}

void QuickEquipPowerUpCards::ShowTier(int tier) {
  _tier = tier;
  Log::Debug("<color=#00ff00>currPowerUpDataIndex:{}</color>", tier);
  std::vector<Def<PowerUpCardData>> cards;
  for (const Def<PowerUpCardData>& card : Catalogue::Current().powerUpCards)
    if (card->Tier() == tier) cards.push_back(card);
  // The sort is stable, so cards of equal rarity keep the order of the catalogue.
  std::ranges::stable_sort(cards, {}, &PowerUpCardData::CardRarity);
  while (_items.size() < cards.size()) {
    PowerUpCardOption& item = Utils::InstantiateListItem(*_powerUpItemTemplate, *_content);
    item.EventCardUse.Bind(this, &QuickEquipPowerUpCards::Selected);
    _items.push_back(&item);
  }
  // Tiles left over from a longer tier are hidden. They keep their old data, which is why
  // `Refresh` and `PointAtCard` look only at active ones.
  for (size_t i = 0; i < _items.size(); ++i) {
    _items[i]->SetActive(i < cards.size());
    if (i < cards.size()) _items[i]->Setup(cards[i], IsBanned(*cards[i]));
  }
  ShowChosen();
  // This comes after the tiles are set up, because it reads their counts and whether the player
  // has a tank for them.
  PointAtCard();
}

void QuickEquipPowerUpCards::SetUp(int slotClicked) {
  _slotClicked = slotClicked;
  _gridState = State::PowerUps;
  ShowChosen();
}

void QuickEquipPowerUpCards::SelectCustoms(State state) {
  _gridState = state;
  // The first tank is put in use before anything is listed: `ListCustoms` filters by the tier of
  // the tank in use and names it in the title.
  App::UseFirstTank();
  _customs->UpdateCustomsInfo();
  ShowChosen();
}

// Brings everything but the card tiles in line with the state. A slot is marked as selected only
// while cards are listed, so a slot and a custom are never marked together.
void QuickEquipPowerUpCards::ShowChosen() {
  const bool listsCards = _gridState == State::PowerUps;
  const bool restricted = ChosenMode() == LevelSelectController::Mode::Championship;
  for (const auto& card : _equipCards) {
    card->ApplyChampionshipRestrictions(restricted);
    card->Refresh();
    card->SetSelected(listsCards && card->slot == _slotClicked);
  }
  _customs->SetSelected(_gridState == State::Patterns, _gridState == State::Decals);
  _getMorePowerUpsButton->SetInteractable(QuickEquip::LeadsToStore());
  _cardsPanel->SetActive(listsCards);
  _itemsPanel->SetActive(!listsCards);
  ListCustoms();
}

void QuickEquipPowerUpCards::ListCustoms() {
  // The inventory's events call this in any state, and while the cards are listed there is nothing
  // to fill.
  if (_gridState == State::PowerUps) return;
  const bool patterns = _gridState == State::Patterns;
  User::LocalProfile& player = App::UserProfile();
  const auto& tank = player.EquippedTank();
  auto entries = player.ConsumableInventory().OrderItems();
  // A required tier of 0 fits every tank. With a tier 4 tank in use, entries for tiers 0 and 4
  // stay and one for tier 5 goes; without a tank, only those for tier 0 stay.
  std::erase_if(entries, [&](const HeldItem::Entry& entry) {
    return entry.type != (patterns ? HeldItem::Type::Pattern : HeldItem::Type::Decal) ||
           (entry.requiredTier != 0 && (!tank || entry.requiredTier != tank->Tier()));
  });
  const std::vector<HeldItem> items = Held::Grouped(entries);
  while (_heldCards.size() < items.size()) {
    HeldCard& card = Utils::InstantiateListItem(*_customsInventoryCard, *_contentItems);
    // Bound once, when the card is created. The item arrives as an argument, so the handler stays
    // right when the card is given another item later.
    card.ButtonClicked.Bind(this, [](const HeldItem& item) {
      const auto popup = ui::Get<ConsumeCustomItemPopup>();
      popup->Setup(item);
      App::ScreenManager()->AppendWindow(popup);
    });
    _heldCards.push_back(&card);
  }
  for (size_t i = 0; i < _heldCards.size(); ++i) {
    _heldCards[i]->SetActive(i < items.size());
    if (i < items.size()) _heldCards[i]->SetUp(items[i]);
  }
  items.empty() ? _noItemsToShow->ShowEmpty("inventory.empty.paint", "paint")
                : _noItemsToShow->Hide();
  _itemsTitle->SetText(
      LocalizationKey(patterns ? "quickEquip.unusedPatterns" : "quickEquip.unusedDecals")
          .GetLocalized(tank ? tank->Title() : ""));
  _getMorePatternsButton->SetActive(patterns);
  _getMoreDecalsButton->SetActive(!patterns);
}

void QuickEquipPowerUpCards::Refresh() {
  // Profile events reach a hidden window too; the work is left to `Show`, which sets up the tiles
  // again.
  if (!ActiveInHierarchy()) return;
  for (const auto& item : _items)
    if (item->ActiveSelf()) item->Setup(item->Data(), IsBanned(*item->Data()));
  ShowChosen();
}

// Toggles the card: one in the deck is taken out, any other goes into the chosen slot if the
// troop's tier permits.
void QuickEquipPowerUpCards::Selected(PowerUpCardOption& item) {
  User::LocalProfile& player = App::UserProfile();
  const Def<PowerUpCardData> card = item.Data();
  if (std::ranges::count(player.BattleDeck(), card) > 0) {
    // Goes through the whole deck without stopping at the first match, so the card leaves every
    // slot that holds it.
    for (int slot = 0; slot < std::ssize(player.BattleDeck()); ++slot)
      if (player.BattleDeck()[slot] == card) player.SetPowerUpCardSlot(nullptr, slot, true);
  } else if (ChosenMode() != LevelSelectController::Mode::Squad &&
             card->Tier() > HighestTierOfTroop()) {
    // Outside Squad mode a card above the troop's best tier is refused: with a best tank of tier
    // 4, a tier 5 card gets this message. The deck and the chosen slot stay as they were.
    return App::GameEventsController().PlainTextPrompt(_notMatchKey.GetLocalized());
  } else if (_slotClicked < std::ssize(player.BattleDeck())) {
    player.SetPowerUpCardSlot(card, _slotClicked, true);
  }
  ui::Sounds().PlayTabsAndJoinButtons();
  // The order matters: the next slot is looked up in the changed deck, the tiles then take their
  // new counts, and the hand is placed by those counts.
  GoToNextSlot();
  Refresh();
  PointAtCard();
}

// Finds the first empty slot from the left, not the one after the chosen slot. With slots 1 and 3
// empty it chooses 1; with a full deck, the choice stays.
void QuickEquipPowerUpCards::GoToNextSlot() {
  const User::LocalProfile& player = App::UserProfile();
  const auto& deck = player.BattleDeck();
  const int next = std::ranges::find(deck, Def<PowerUpCardData>()) - deck.begin();
  if (next == std::ssize(deck)) return;
  // When the only empty slot is the fourth and the commander has not opened it, the choice stays
  // where it was.
  if (next != kLockableSlot || player.CommanderModifier()->Unlock4thSlot()) SetUp(next);
}

// The tutorial has the player fill three slots. The second battle ends it even if he has not.
void QuickEquipPowerUpCards::PointAtCard() {
  constexpr int kThirdSlotFilled = 5, kSecondBattleFought = 6;
  // Hidden first, so that each early return below leaves no hand on the screen.
  _hand->Hide();
  if (_gridState != State::PowerUps) return;
  for (const int end : {kThirdSlotFilled, kSecondBattleFought})
    if (App::GetTutorialsDate(TutorialType::EquipmentProps, end)) return;
  const auto& deck = App::UserProfile().BattleDeck();
  const int empty = std::ranges::find(deck, Def<PowerUpCardData>()) - deck.begin();
  // With the first three slots filled, the first empty index is 3, or 4 for a full deck of four.
  // The tutorial then has nothing left to point at, and the window closes.
  if (empty >= kLockableSlot) return App::ScreenManager()->Close(this);
  // The hand points at a card the player can really equip: visible in this tier, with a free copy
  // and a tank for it.
  const auto usable = std::ranges::find_if(_items, [](const auto& item) {
    return item->ActiveSelf() && item->Count() > 0 && item->HasTank();
  });
  if (usable == _items.end()) return;
  SceneObject& card = (*usable)->Object();
  SceneObject* button = ui::FindPart(card, "_equipButton");
  // Falls back to the whole tile when the button is not found in it.
  _hand->PointAt(RectOf(button ? *button : card));
}

void QuickEquipPowerUpCards::OnDisabled() {
  Window::OnDisabled();
  App::SetItemInventorySettings(InventoryTab::PowerUps);
  const auto levels = ui::Find<LevelSelectController>();
  // The level screen is refreshed only in the PvE mode, and only if it exists.
  if (levels && levels->Current() == LevelSelectController::Mode::PveBattle) levels->Refresh(true);
}
