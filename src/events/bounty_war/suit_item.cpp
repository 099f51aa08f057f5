/*
 * Turns the store records of a war into suits for display, and runs the row that shows one suit.
 * SuitsOf builds the pieces through Describe, and Setup copies the suit into the row. The row then
 * compares its pieces with the war's stock and the slot chosen in the store to pick one action:
 * equip, exchange, unequip or none. Buying goes through the store window, which remembers the
 * slot, while equipping and unequipping act on the war directly and then refresh the store.
 */
#include "events/bounty_war/suit_item.h"

#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "core/text/time_texts.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "events/bounty_war/bounty_war_store_window.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/texts/effect_texts.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SuitItem);

using HandlerResponses::BountyItemType;

namespace {

ItemType KindOf(BountyItemType type) {
  switch (type) {
    case BountyItemType::Card:
      return ItemType::Props;
    case BountyItemType::Ammo:
      return ItemType::Ammo;
    case BountyItemType::Drone:
      return ItemType::Drone;
    // Patterns and decals both count as paintings.
    default:
      return ItemType::Painting;
  }
}

// Copies what the store records have in common; addPieces adds what differs between the types.
template <class Suit, class AddPieces>
void Add(std::vector<BountyWar::Suit>& suits, const std::vector<Def<Suit>>& store,
         const AddPieces& addPieces) {
  for (const Def<Suit>& suit : store) {
    BountyWar::Suit& shown = suits.emplace_back(
        BountyWar::Suit{IdOf(suit), suit->Price(), suit->UnlockedRank(), suit->Unlocked()});
    addPieces(*suit, shown);
  }
}

void AddPiece(BountyWar::Suit& suit, BountyItemType type, UniqueId definition, const auto& entry) {
  // The definition supplies texts and picture, while amount and hours belong to this offer.
  BountyWar::Piece piece = BountyWar::Describe(type, definition);
  piece.amount = entry.Amount;
  piece.hours = entry.DurationHours;
  suit.pieces.push_back(std::move(piece));
}

// Names the tab to the alert that tells of missing gems.
const char* SourceOf(BountyItemType type) {
  switch (type) {
    case BountyItemType::Drone:
      return "BountyWarDroneStore";
    case BountyItemType::Card:
      return "BountyWarPowerUpCardStore";
    case BountyItemType::Ammo:
      return "BountyWarAmmoStore";
    default:
      return "BountyWarDecprateStore";
  }
}

void Toast(const char* key) {
  App::GameEventsController().PlainTextPrompt(LocalizationKey(key).GetLocalized());
}

}  // namespace

BountyWar::Piece BountyWar::Describe(BountyItemType type, UniqueId definition) {
  const Catalogue& all = Catalogue::Current();
  // The definition is looked up in one catalogue after another, whatever the type says; the type
  // only decides the kind used for picture and rarity.
  Piece piece{.type = type};
  if (const auto drone = all.dronePowerUps.Get(definition)) {
    piece.data = drone;
    piece.title = drone->Title();
    const float attack = drone->BaseAttributesChange().AttackIncrease();
    // The attribute is a factor: 1.15 becomes 15. Rounding matters, because the float result can
    // lie just below 15.
    piece.effect = LocalizationKey("bountyWar.attack").GetLocalized(RoundToInt((attack - 1) * 100));
  } else if (const auto card = all.powerUpCards.Get(definition)) {
    piece.data = card;
    piece.title = card->Title();
    piece.effect = card->Description();
  } else if (const auto ammo = all.ammo.Get(definition)) {
    piece.data = ammo;
    piece.title = ammo->Title();
    piece.effect = ammo->Description();
  } else {
    Def<TankCustomsData> custom = all.tankPatterns.Get(definition);
    if (!custom) custom = all.tankDecals.Get(definition);
    // An unknown definition yields a piece with nothing but its type, so data stays null and there
    // is no title or picture.
    if (!custom) return piece;
    piece.data = custom;
    piece.title = custom->Title();
    piece.effect = Utils::CustomsEffectText(*custom, true);
  }
  const RewardItemData reward(piece.data, KindOf(type), 1);
  piece.picture = Rewards::PictureOf(reward);
  piece.rarity = Rewards::RarityOf(reward);
  return piece;
}

std::vector<BountyWar::Suit> BountyWar::SuitsOf(const ChampionshipData& war, BountyItemType type) {
  std::vector<Suit> suits;
  const BountyWarExtendData* round = war.Extend();
  // A war without extended data has no store, and the list is empty.
  if (!round) return suits;
  switch (type) {
    case BountyItemType::Drone:
      Add(suits, round->StoreDroneDatas, [](const auto& suit, Suit& shown) {
        for (const auto& entry : suit.Drones())
          AddPiece(shown, BountyItemType::Drone, IdOf(entry.Drone), entry);
      });
      break;
    case BountyItemType::Card:
      Add(suits, round->StorePowerUpCardDatas, [](const auto& suit, Suit& shown) {
        shown.isSpecial = !suit.ViewType().empty();
        for (const auto& entry : suit.PowerUpCards())
          AddPiece(shown, BountyItemType::Card, IdOf(entry.Card), entry);
      });
      break;
    case BountyItemType::Ammo:
      Add(suits, round->StoreAmmoDatas, [](const auto& suit, Suit& shown) {
        for (const auto& entry : suit.Ammos()) {
          AddPiece(shown, BountyItemType::Ammo, IdOf(entry.Ammo), entry);
          // The limit belongs to the ammo piece just added, so this must follow AddPiece. For the
          // other types it is not set here.
          shown.pieces.back().limit = entry.Limit;
        }
      });
      break;
    default:
      Add(suits, round->StoreDecorateDatas, [](const auto& suit, Suit& shown) {
        for (const auto& entry : suit.Customs()) {
          // One decoration suit can mix patterns and decals, and each goes into a slot of its own
          // type, so the type is decided for every entry.
          const bool isPattern = entry.Custom.template As<TankPatternData>() != nullptr;
          AddPiece(shown, isPattern ? BountyItemType::Pattern : BountyItemType::Decal,
                   IdOf(entry.Custom), entry);
        }
      });
  }
  return suits;
}

// Adds up all stock entries of the same definition: entries of 3 and 2 give 5. Without battle info
// the amount is 0.
int BountyWar::AmountHeld(const ChampionshipData& war, const Piece& piece) {
  int held = 0;
  if (!war.battleInfo) return held;
  for (const StockItem& item : war.battleInfo->stock)
    if (item.id == IdOf(piece.data)) held += item.num;
  return held;
}

void SuitItem::Wire(Wiring& w) {
  w.Click(_buyButton, &SuitItem::Buy);
  w.Click(_equipButton, &SuitItem::OnEquipClick);
  w.Click(_exchangeButton, &SuitItem::OnEquipClick);
  w.Click(_unequipButton, &SuitItem::OnUnequipClick);
  w.StartsHidden(_equipButton, _exchangeButton, _unequipButton, _rankLockedContent, _exclusive);
}

std::shared_ptr<ChampionshipData> SuitItem::War() const {
  return App::ChampionshipManager().BountyWarChampionship();
}

void SuitItem::Setup(const BountyWar::Suit& suit, BountyWarStoreWindow& store) {
  _data = suit;
  // Has to be set before RefreshStateInfos, which asks the store for the current slot. The row
  // does not own the store.
  _store = &store;
  if (_data.pieces.empty()) return;
  // The first piece stands for the whole suit where there is room for one value: background
  // colour, duration, limit and type.
  const BountyWar::Piece& first = _data.pieces.front();
  std::vector<std::string> titles, effects;
  for (const BountyWar::Piece& piece : _data.pieces) {
    titles.push_back(piece.title);
    if (!piece.effect.empty()) effects.push_back(piece.effect);
  }
  _titleText->SetText(fmt::format("{}", fmt::join(titles, " + ")));
  _tipsText->SetText(fmt::format("{}", fmt::join(effects, "\n")));
  _showcase->SetColor(ui::ColorOf(first.rarity));
  for (size_t i = 0; i < _pictures.size(); ++i) {
    // Spare pictures are hidden, since a row may have shown a longer suit before. Pieces beyond
    // the last picture are not drawn.
    _pictures[i]->SetActive(i < _data.pieces.size());
    if (i < _data.pieces.size())
      _pictures[i]->Show({_data.pieces[i].picture, _data.pieces[i].amount, _data.pieces[i].rarity});
  }
  _durationText->SetText(Utils::FormatTimeSpanShorter(TimeSpan::FromHours(first.hours)));
  _exclusive->SetActive(_data.isSpecial);
  _rankLockedContent->SetActive(!_data.unlocked);
  _enableButtonGo->SetActive(_data.unlocked);
  if (!_data.unlocked && _data.unlockedRank) {
    _rankText->SetText(_data.unlockedRank->TitleWithoutGrade());
    _rankIcon->SetSprite(_data.unlockedRank->Sprite());
  }
  RefreshStateInfos();
}

// Finds a stock item that can go into a slot, or returns an empty id. A card qualifies even if it
// is already in a slot, as long as its count is above zero; an item of another type must not be in
// any slot of that type.
UniqueId SuitItem::Spare(const ChampionshipData& war, const BountyWar::Piece& piece) const {
  if (!war.battleInfo) return {};
  for (const BountyWar::StockItem& item : war.battleInfo->stock) {
    if (item.type != piece.type || item.id != IdOf(piece.data) || item.num <= 0) continue;
    if (piece.type == BountyItemType::Card ||
        !std::ranges::count(war.Slots(piece.type), item.uniqueId))
      return item.uniqueId;
  }
  return {};
}

// The suit must have at least one piece, because the first is read unchecked. Shells have no
// action here.
SuitItem::Action SuitItem::ActionFor(const ChampionshipData& war) const {
  if (_data.pieces.front().type == BountyItemType::Ammo) return Action::None;
  const int slot = _store->CurrentSlot();
  bool fits = false, allSpare = true;
  for (const BountyWar::Piece& piece : _data.pieces) {
    const BountyWar::StockItem* worn = war.InStock(war.InSlot(piece.type, slot));
    // One matching piece in the chosen slot is enough to offer Unequip for the whole suit.
    if (worn && worn->id == IdOf(piece.data)) return Action::Unequip;
    const bool hasSpare = !Spare(war, piece).IsEmpty();
    fits |= hasSpare && !worn;
    allSpare &= hasSpare;
  }
  // Equip needs just one piece with a spare and an empty place. With an empty pattern slot,
  // another decal worn and both pieces spare, the result is Equip. Exchange needs a spare of every
  // piece and no such empty place.
  return fits ? Action::Equip : allSpare ? Action::Exchange : Action::None;
}

void SuitItem::RefreshStateInfos() {
  const auto war = War();
  if (!war || _data.pieces.empty()) return;
  // The largest amount among the pieces is shown, not the sum: a pattern held once and a decal not
  // held give 1.
  int held = 0;
  for (const BountyWar::Piece& piece : _data.pieces)
    held = std::max(held, BountyWar::AmountHeld(*war, piece));
  const int limit = _data.pieces.front().limit;
  _haveAmountText->SetText(limit > 0
                               ? LocalizationKey("bountyWar.store.haveOf").GetLocalized(held, limit)
                               : LocalizationKey("bountyWar.store.have").GetLocalized(held));

  const Action action = ActionFor(*war);
  const BountyItemType type = _data.pieces.front().type;
  const bool isCounted = type == BountyItemType::Card || type == BountyItemType::Ammo;
  // Cards and ammo are used up, so they can be bought again at any time. Other suits offer the
  // purchase only when there is nothing to do with them in this slot.
  _buyButton->SetActive(isCounted || action == Action::None);
  // Asking the manager keeps the button locked when the row is set up again during the purchase.
  _buyButton->SetInteractable(App::ChampionshipManager().SuitInPurchase() != _data.id);
  _buyButton->Show(
      {.currency = Currency::Hard, .amount = _data.price, .secondary = action != Action::None});
  _equipButton->SetActive(action == Action::Equip);
  _exchangeButton->SetActive(action == Action::Exchange);
  _unequipButton->SetActive(action == Action::Unequip);
}

void SuitItem::Buy() {
  ui::Sounds().PlayDiamondsBuySpendButton();
  const auto war = War();
  if (!war || !_data.unlocked || _data.pieces.empty()) return;
  const BountyWar::Piece& first = _data.pieces.front();
  // A limit of 0 means none. With a limit of 10 and 8 held, a pack of 3 is refused, while a pack
  // of 2 fills the stock exactly.
  if (first.limit > 0 && first.limit < BountyWar::AmountHeld(*war, first) + first.amount)
    return Toast("bountyWar.store.full");
  if (App::UserProfile().HardCurrency() < _data.price)
    return App::ShowShortage(Currency::Hard, _data.price, SourceOf(first.type));
  // Locks the button at once; the next refresh sets it from the manager's state.
  if (_store->BuySuit(*war, _data)) _buyButton->SetInteractable(false);
}

// The toast is shown only if an item has really been equipped.
void SuitItem::OnEquipClick() {
  ui::Sounds().PlaySideBarButtons();
  const auto war = War();
  if (!war) return;
  // Must be read before the loop, because equipping changes the slots that ActionFor looks at.
  const bool exchanges = ActionFor(*war) == Action::Exchange;
  bool equipped = false;
  for (const BountyWar::Piece& piece : _data.pieces) {
    // Pieces without a spare are skipped, so part of a suit can still be equipped.
    if (const UniqueId id = Spare(*war, piece); !id.IsEmpty())
      equipped |= war->Equip(piece.type, _store->CurrentSlot(), id);
  }
  _store->Refresh();
  if (equipped) Toast(exchanges ? "bountyWar.store.exchanged" : "bountyWar.store.equipped");
}

void SuitItem::OnUnequipClick() {
  ui::Sounds().PlaySideBarButtons();
  const auto war = War();
  if (!war) return;
  // Slots are cleared by the type of each piece, so a suit of a pattern and a decal empties both.
  for (const BountyWar::Piece& piece : _data.pieces)
    war->Unequip(piece.type, _store->CurrentSlot());
  _store->Refresh();
  Toast("bountyWar.store.unequipped");
}
