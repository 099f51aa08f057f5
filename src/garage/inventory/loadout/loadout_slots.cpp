/*
 * Draws one slot of the deck or of the ammunition row, from the player's profile or, while a
 * championship is set, from that bounty war's battle info. The base class does the shared part:
 * Refresh asks the subclass for the content, fills the tile and the caption from it, and hands the
 * same content to ShowMarks. Profile events, the setters and being enabled all lead to Refresh,
 * which does nothing while a picker keeps the slot closed. Taps end in events that carry the slot,
 * so the owner decides what follows.
 */
#include "garage/inventory/loadout/loadout_slots.h"

#include <algorithm>

#include "app/catalogue.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_modifier.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "events/championship/championship_data.h"
#include "events/championship/screen/championship_banned_cards.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/quick_equip/quick_equip.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/competition/bounty_war.h"
#include "metagame/records/parties/team_party.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EquipCardItem);
REGISTER_COMPONENT(EquipAmmoCardItem);

namespace {

using HandlerResponses::BountyItemType;
using HandlerResponses::BountyStockItem;
using HandlerResponses::ChampionshipExtendBattleInfo;
using Mode = LevelSelectController::Mode;

// Slots count from 0, so the fourth one has the number 3.
constexpr int kFourthSlot = 3, kMostShown = 99;

Mode CurrentMode() {
  const auto levels = ui::Find<LevelSelectController>();
  return levels ? levels->Current() : Mode::None;
}

int AmountHeld(UniqueId id) {
  const User::Inventory& inventory = App::UserProfile().Inventory();
  return inventory.GetAmount(inventory.Find(id));
}

template <class T>
T EntryAt(const std::vector<T>& list, int index) {
  // A list may be shorter than the row. With three entries, slot 3 gives a default value, which is
  // a null reference or an empty id, and callers treat that as an empty slot. The index must not
  // be negative.
  return index < std::ssize(list) ? list[index] : T();
}

// The item of the bounty war's stock in this slot; null for an empty slot. A slot stores either the
// id of the item or, as for ammunition, the id of its definition.
const BountyStockItem* StockIn(const ChampionshipExtendBattleInfo& info,
                               const std::vector<UniqueId>& slots, int slot) {
  const UniqueId id = EntryAt(slots, slot);
  const std::vector<BountyStockItem>& stock = info.stock;
  // Without this, an empty slot could match a stock item whose own id is empty.
  if (id.IsEmpty()) return nullptr;
  // The whole stock is searched by the item's own id first, and by the definition's id only if
  // that finds nothing. Among several items of one definition, the first wins.
  for (const auto named : {&BountyStockItem::uniqueId, &BountyStockItem::id}) {
    const auto found = std::ranges::find(stock, id, named);
    // Points into `info.stock`, so the result must not outlive the info or a change of its stock.
    if (found != stock.end()) return &*found;
  }
  return nullptr;
}

Color ColorOf(PowerUpCardData::Type type) {
  switch (type) {
    case PowerUpCardData::Type::Attack:
      return ui::Theme::kRed;
    case PowerUpCardData::Type::Support:
      return ui::Theme::kGreen;
    default:
      return ui::Theme::kBlue;
  }
}

}  // namespace

void LoadoutSlot::Wire(Wiring& w) {
  w.Click(_button, [this] { CardSelected(false); });
  w.StartsHidden(_selected, _closed);
}

void LoadoutSlot::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.EquippedPowerUpSlotChanged.Bind(this, &LoadoutSlot::Refresh);
    // The id of the changed ammunition is ignored: any such change redraws the slot.
    profile.AmmoChanged.Bind(this, [this](UniqueId) { Refresh(); });
    Refresh();
  });
}

// Before it was hidden, the slot may have shown the equipment of a bounty war.
void LoadoutSlot::OnEnabled() {
  if (App::IsValid()) Refresh();
}

// After this, OnEnabled draws the player's own loadout, unless the owner sets the championship
// again.
void LoadoutSlot::OnDisabled() { bountyWarChampionship = nullptr; }

void LoadoutSlot::ApplyChampionshipRestrictions(bool state) {
  // Unlike the championship of a bounty war, this flag survives hiding the slot and lasts until
  // the next call.
  _applyChampionshipRestrictions = state;
  Refresh();
}

void LoadoutSlot::SetupBountyWarChampionship(std::shared_ptr<ChampionshipData> championship) {
  bountyWarChampionship = std::move(championship);
  // A hidden slot just keeps the pointer, and OnEnabled draws it later.
  if (ActiveInHierarchy()) Refresh();
}

void LoadoutSlot::Close() {
  _tile->SetActive(false);
  _empty->SetActive(false);
  _closed->SetActive(true);
  // Slot 0 reads "1".
  _number->SetText(std::to_string(slot + 1));
  _title->SetText("");
  // Empty content takes away the marks of the former card. The deck's tip and team mark also ask
  // IsShowing, so `_showingState` has to be false before Close is called.
  ShowMarks({});
}

void LoadoutSlot::Refresh() {
  // A closed slot ignores profile events and keeps its number until HandleShowingState opens it.
  if (!_showingState) return;
  const SlotContent content = Content();
  _content->SetActive(content.exists);
  _closed->SetActive(false);
  _tile->SetActive(content.item != nullptr);
  _empty->SetActive(!content.item);
  if (content.item) {
    const ui::RewardLook look = LookOf(content);
    _tile->Show(look);
    // The cast to a reference throws if the definition has no title, so whatever Content returns
    // must be an ITitled.
    _title->SetText(dynamic_cast<const ITitled&>(*content.item).Title());
  } else {
    const LocalizationKey caption = Locked() ? "levelSelect.lockedSlot" : "levelSelect.emptySlot";
    _title->SetText(content.exists ? caption.GetLocalized() : "");
  }
  ShowMarks(content);
}

void LoadoutSlot::HandleShowingState(bool state) {
  // The order of the tests matters, because ReportReopened raises an event: it may run only when
  // an open slot is opened again. If it returns false, the slot stays open and is refreshed.
  if (_showingState && state && ReportReopened()) {
    _showingState = false;
  } else {
    // Set before Refresh, which would return at once for a closed slot.
    _showingState = state;
    if (state) return Refresh();
  }
  Close();
}

// The deck.

void EquipCardItem::Wire(Wiring& w) {
  LoadoutSlot::Wire(w);
  w.Click(_lockedPanel, &EquipCardItem::ShowLockedTip);
  w.StartsHidden(_noPowerUpsTip, _highlight, _forbidden, _unvalableContent, _unvalableTeam,
                 _powerUpsAlert, _lockedPanel, _rarityBountyWarGo, _cardRarity);
}

bool EquipCardItem::Locked() const {
  // The bounty war is tested first, so a commander's modifier can't open the slot there.
  return slot == kFourthSlot &&
         (IsBountyWar() || !App::UserProfile().CommanderModifier()->Unlock4thSlot());
}

void EquipCardItem::ShowLockedTip() {
  App::GameEventsController().PlainTextPrompt(_lockedTipKey.GetLocalized());
}

SlotContent EquipCardItem::Content() const {
  const User::LocalProfile& profile = App::UserProfile();
  if (!IsBountyWar()) {
    const Def<PowerUpCardData> card = EntryAt(profile.BattleDeck(), slot);
    // The cap concerns the player's own cards: 120 held cards read "x99". The count from a bounty
    // war's stock is shown as it is.
    return {.item = card, .count = card ? std::clamp(AmountHeld(IdOf(card)), 0, kMostShown) : 0};
  }
  const auto& info = bountyWarChampionship->battleInfo;
  if (!info) return {.exists = false};
  // With three entries in `equipCard`, slot 3 fails 3 < 3, and Refresh hides its content.
  SlotContent content{.exists = slot < std::ssize(info->equipCard)};
  if (const BountyStockItem* entry = StockIn(*info, info->equipCard, slot)) {
    // The catalogue is asked by the definition's id, even if the slot named the item by its own
    // id.
    content.item = Catalogue::Current().powerUpCards.Get(entry->id);
    content.count = entry->num;
    content.isSpecial = BountyWar::IsSpecialCard(*bountyWarChampionship, entry->id);
  }
  // A card waits if some are left and none of the war's slots holds its own id. This is worked out
  // for filled slots too; ShowMarks drops it for them.
  content.stockIsWaiting = std::ranges::any_of(info->stock, [&](const BountyStockItem& entry) {
    return entry.type == BountyItemType::Card && entry.num > 0 &&
           !std::ranges::count(info->equipCard, entry.uniqueId);
  });
  return content;
}

ui::RewardLook EquipCardItem::LookOf(const SlotContent& content) const {
  const RewardItemData card(content.item, ItemType::Props, 1);
  return {.picture = Rewards::PictureOf(card),
          .rarity = Rewards::RarityOf(card),
          .text = fmt::format("x{}", content.count)};
}

// A power-up card works only with tanks of its tier or a higher one.
bool EquipCardItem::IsUnavailable(const PowerUpCardData& card) const {
  const Mode mode = CurrentMode();
  if (IsBountyWar() || mode == Mode::Squad) return false;
  int highest = 0;
  for (const auto& tank : App::UserProfile().EquippedTanks())
    if (tank) highest = std::max(highest, tank->Tier());
  // With tanks of tiers 2 and 4, a card of tier 5 is marked and one of tier 4 is not. Without
  // tanks `highest` stays 0, and the tier marks nothing.
  return (highest > 0 && card.Tier() > highest) ||
         (mode == Mode::PveBattle && App::CommanderReplicaManager().IsLimit(card.UniqueId()));
}

void EquipCardItem::ShowMarks(const SlotContent& content) {
  const auto card = content.item.As<PowerUpCardData>();
  _lockedPanel->SetActive(Locked());
  _powerUpsAlert->SetActive(!card && content.stockIsWaiting);
  _rarityBountyWarGo->SetActive(card && content.isSpecial);
  _noPowerUpsTip->SetActive(_pointsOutEmptiness && IsShowing() && !card && !IsBountyWar() &&
                            !Locked() &&
                            (App::GetTutorialsDate(TutorialType::EquipmentProps, 5) ||
                             App::GetTutorialsDate(TutorialType::EquipmentProps, 6)));
  // This follows the mode of the level selection, not IsBountyWar, so in that mode the rarity is
  // hidden for the player's own cards too.
  _cardRarity->SetActive(card && CurrentMode() != Mode::BountyWar);
  if (card) {
    _cardRarityText->SetText(Rewards::RarityNameOf(*card));
    _cardRarityText->SetColor(card->CardRarity() == PowerUpCardData::Rarity::Common
                                  ? Color::White()
                                  : ui::ColorOf(Rewards::RarityOf({card, ItemType::Props, 1})));
  }
  _forbidden->SetActive(card && _applyChampionshipRestrictions &&
                        IsBannedInChampionship(IdOf(card)));
  _unvalableContent->SetActive(card && IsUnavailable(*card));
  _bg->SetActive(card != nullptr);
  if (card) _bg->SetColor(ColorOf(card->CardType()));
  // Each refresh that draws the marks removes the highlight, so ShowHighlight has to come after
  // it.
  _highlight->SetActive(false);
  TeamIsUseCard();
}

void EquipCardItem::TeamIsUseCard() {
  const User::LocalProfile& profile = App::UserProfile();
  // Reads the deck itself instead of taking the content, so that it can also be called between
  // refreshes.
  const Def<PowerUpCardData> card = EntryAt(profile.BattleDeck(), slot);
  const auto& team = profile.CurrentTeam();
  // The team's tier is text. A team of "3" marks a card of tier 4, since 3 < 4. Text that isn't a
  // number falls back to the card's own tier, which is never below itself, so no mark appears.
  _unvalableTeam->SetActive(IsShowing() && !IsBountyWar() && card && team &&
                            ParseNumber<int>(team->tier).value_or(card->Tier()) < card->Tier());
}

void EquipCardItem::SetNoPowerUpsTip(bool show) {
  // Kept for ShowMarks, which decides about the tip anew and would otherwise bring a hidden one
  // back.
  _pointsOutEmptiness = show;
  _noPowerUpsTip->SetActive(show && !IsBountyWar() && !Locked() &&
                            !EntryAt(App::UserProfile().BattleDeck(), slot) &&
                            App::UserProfile().UnlockedPowerUps());
}

void EquipCardItem::CardSelected(bool isTournament) {
  // Between these two steps, the tutorial wants the player to tap something else.
  if (App::GetTutorialsDate(TutorialType::EquipmentProps, 5) &&
      !App::GetTutorialsDate(TutorialType::EquipmentProps, 6))
    return;
  ui::Sounds().PlayTabsAndJoinButtons();
  QuickEquip::SetCardsForTournaments(isTournament);
  // Without a date for this tutorial step, a tap makes its sound but reports nothing.
  if (App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4)) EventCardSelected.Raise(*this);
  _highlight->SetActive(false);
}

bool EquipCardItem::ReportReopened() {
  // With no handler, nobody would react to the closing, so false keeps the slot open.
  if (!EventSelectedActiveCard.HasHandlers() ||
      !App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4))
    return false;
  EventSelectedActiveCard.Raise();
  return true;
}

// The ammunition.

SlotContent EquipAmmoCardItem::Content() const {
  const User::LocalProfile& profile = App::UserProfile();
  if (!IsBountyWar()) {
    const auto shells = EntryAt(profile.EquippedAmmos(), slot);
    // The default content still exists, so the slot is drawn as empty rather than hidden.
    if (!shells) return {};
    return {.item = shells->Data(), .count = profile.Inventory().GetAmount(shells)};
  }
  const auto& info = bountyWarChampionship->battleInfo;
  if (!info) return {.exists = false};
  if (const BountyStockItem* entry = StockIn(*info, info->equipAmmo, slot))
    return {.item = Catalogue::Current().ammo.Get(entry->id), .count = entry->num};
  // A war's slot without stock shows the ammunition that `kAmmoSort` names for its place, with a
  // count of 0. A place beyond that list doesn't exist.
  if (slot >= std::ssize(BountyWar::kAmmoSort)) return {.exists = false};
  return {.item = Catalogue::Current().ammo.Get(BountyWar::kAmmoSort[slot])};
}

ui::RewardLook EquipAmmoCardItem::LookOf(const SlotContent& content) const {
  const auto ammo = content.item.As<AmmoData>();
  const RewardItemData reward(ammo, ItemType::Ammo, 1);
  return {.picture = Rewards::PictureOf(reward), .rarity = Rewards::RarityOf(reward)};
}

void EquipAmmoCardItem::ShowMarks(const SlotContent& content) {
  const auto ammo = content.item.As<AmmoData>();
  int level = 1;
  // The null test has to precede Standard. Standard ammunition is never locked, nor is any in a
  // bounty war. `level` goes into the caption of the lock.
  const bool locked =
      !IsBountyWar() && ammo && !ammo->Standard() && !App::UserProfile().AmmoUnlocked(ammo, &level);
  _lockedPanel->Show(locked ? lockedLevelKey.GetLocalized(level) : "");
  _vipTag->SetActive(ammo && ammo->Rarity() == "Vip");
  _amount->SetActive(ammo && !ammo->Standard() && !locked);
  _amount->SetText(fmt::format("x{}", content.count));
  // A bounty war's placeholder has the count 0, so it reads "x0" in red, unless it is standard and
  // shows no amount.
  _amount->SetColor(content.count < 1 ? ui::Theme::kRed : ui::Theme::kText);
}

void EquipAmmoCardItem::CardSelected(bool) {
  ui::Sounds().PlayTabsAndJoinButtons();
  EventAmmoSelected.Raise(*this);
}

bool EquipAmmoCardItem::ReportReopened() {
  if (!EventSelectedActiveAmmoCard.HasHandlers() || !App::UserProfile().AmmoTutorialDone())
    return false;
  EventSelectedActiveAmmoCard.Raise();
  return true;
}
