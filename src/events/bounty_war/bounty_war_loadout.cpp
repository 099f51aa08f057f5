// The loadout of a bounty war: the player's choice out of his stock, on the tanks that the war
// lends. Each change is sent to the server, whose answer replaces the loadout.
#include "events/bounty_war/bounty_war_loadout.h"

#include "app/clock.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_clone.h"
#include "events/championship/championship_data.h"

using HandlerResponses::BountyItemType;
using HandlerResponses::BountyPack;
using HandlerResponses::BountyPackItem;

namespace {

using BattleInfo = HandlerResponses::ChampionshipExtendBattleInfo;
using SlotList = std::vector<UniqueId>;

// Returns the list itself, so callers edit the record in place. Tech leaves the switch and gets
// the last return, which also serves a value outside the enumeration.
SlotList& SlotsOf(BattleInfo& info, BountyItemType type) {
  switch (type) {
    case BountyItemType::Drone:
      return info.equipDrone;
    case BountyItemType::Pattern:
      return info.equipPattern;
    case BountyItemType::Decal:
      return info.equipDecal;
    case BountyItemType::Card:
      return info.equipCard;
    case BountyItemType::Ammo:
      return info.equipAmmo;
    case BountyItemType::Tech:
      break;
  }
  return info.equipTech;
}

// An empty id takes the piece off. Cards belong to no tank.
void Fit(TankItem& tank, BountyItemType type, UniqueId definition) {
  // Ammo, cards and techs match none of the tests below, so callers may pass any kind.
  const Catalogue& all = Catalogue::Current();
  if (type == BountyItemType::Drone)
    tank.SetEquippedDrone(Utils::NewItem(all.dronePowerUps, definition));
  if (type == BountyItemType::Pattern)
    tank.SetEquippedPattern(Utils::NewItem(all.tankPatterns, definition));
  if (type == BountyItemType::Decal)
    tank.SetEquippedDecal(Utils::NewItem(all.tankDecals, definition));
}

// A copy of the shipped suit, with this war's price and contents. `entryOf` gives nothing for an
// unknown piece.
template <class Suit, class EntryOf>
Def<Suit> SuitOf(const Suit& shipped, const BountyPack& pack,
                 void (Suit::*fill)(std::optional<std::vector<typename Suit::Data>>),
                 const EntryOf& entryOf) {
  // The shipped suit belongs to the catalogue and must stay unchanged, so the price, rank and
  // contents of this war go into a new definition.
  const Def<Suit> suit = MakeDefinition<Suit>();
  shipped.CopyTo(*suit);
  suit->SetPrice(pack.price);
  suit->SetUnlockedRank(Catalogue::Current().ranks.Get(pack.rankUnlocked));
  std::vector<typename Suit::Data> entries;
  for (const BountyPackItem& item : pack.items) {
    if (std::optional<typename Suit::Data> entry = entryOf(item)) entries.push_back(*entry);
  }
  // A suit of which no piece is known comes back empty, and AddIfAny then keeps it out of the
  // store.
  if (entries.empty()) return {};
  ((*suit).*fill)(std::move(entries));
  return suit;
}

template <class T>
void AddIfAny(std::vector<Def<T>>& list, Def<T> suit) {
  if (suit) list.push_back(std::move(suit));
}

// Finds out the kind of the suit by trying each type in turn, and adds the copy to the store list
// of that kind. A suit of another type is ignored.
void AddSuit(BountyWarExtendData& round, const Def<BountyWarSuitData>& shipped,
             const BountyPack& pack) {
  const Catalogue& all = Catalogue::Current();
  if (const auto suit = shipped.As<BountyWarAmmoSuitData>()) {
    using Data = BountyWarAmmoSuitData::Data;
    AddIfAny(round.StoreAmmoDatas,
             SuitOf(*suit, pack, &BountyWarAmmoSuitData::SetAmmos,
                    [&](const BountyPackItem& item) -> std::optional<Data> {
                      const Def<AmmoData> ammo = all.ammo.Get(item.id);
                      if (!ammo) return std::nullopt;
                      // A negative number counts as none. Ammo alone also carries a limit.
                      return Data{ammo, std::max(item.num, 0), item.durationHours, item.limit};
                    }));
  } else if (const auto suit = shipped.As<BountyWarDecorateSuitData>()) {
    using Data = BountyWarDecorateSuitData::Data;
    AddIfAny(round.StoreDecorateDatas,
             SuitOf(*suit, pack, &BountyWarDecorateSuitData::SetCustoms,
                    [&](const BountyPackItem& item) -> std::optional<Data> {
                      // One suit may mix patterns and decals, so an id that is no pattern is
                      // looked up among the decals.
                      Def<TankCustomsData> custom = all.tankPatterns.Get(item.id);
                      if (!custom) custom = all.tankDecals.Get(item.id);
                      if (!custom) return std::nullopt;
                      return Data{custom, std::max(item.num, 0), item.durationHours};
                    }));
  } else if (const auto suit = shipped.As<BountyWarPowerUpCardSuitData>()) {
    using Data = BountyWarPowerUpCardSuitData::Data;
    const Def<BountyWarPowerUpCardSuitData> cards =
        SuitOf(*suit, pack, &BountyWarPowerUpCardSuitData::SetPowerUpCards,
               [&](const BountyPackItem& item) -> std::optional<Data> {
                 const Def<PowerUpCardData> card = all.powerUpCards.Get(item.id);
                 if (!card) return std::nullopt;
                 // Unlike the other kinds, a card counts at least once: a number of 0 becomes 1
                 // here, but stays 0 for a drone.
                 return Data{card, std::max(item.num, 1), item.durationHours};
               });
    // Cards may be empty if no card was known. The view type is what IsSpecialCard goes by later.
    if (cards) cards->SetViewType(pack.viewType);
    AddIfAny(round.StorePowerUpCardDatas, cards);
  } else if (const auto suit = shipped.As<BountyWarDroneSuitData>()) {
    using Data = BountyWarDroneSuitData::Data;
    AddIfAny(round.StoreDroneDatas,
             SuitOf(*suit, pack, &BountyWarDroneSuitData::SetDrones,
                    [&](const BountyPackItem& item) -> std::optional<Data> {
                      const Def<DronePowerUpData> drone = all.dronePowerUps.Get(item.id);
                      if (!drone) return std::nullopt;
                      return Data{drone, std::max(item.num, 0), item.durationHours};
                    }));
  }
}

}  // namespace

BountyWarExtendData::BountyWarExtendData(const HandlerResponses::ChampionshipExtend& extend) {
  const Catalogue& all = Catalogue::Current();
  // The techs are gathered first, because the tanks below are lent with them. Ids that the
  // catalogue does not know are skipped.
  for (const UniqueId id : extend.techTrees) {
    if (const Def<TechTreeNodeTypeData> type = all.techTreeNodes.Get(id))
      ActivateTechDatas.push_back(type);
  }
  ActivateTanks = Utils::LendTanks(extend.tanks, ActivateTechDatas);
  for (const auto& [id, pack] : extend.packs) {
    if (const Def<BountyWarSuitData> suit = all.bountyWarSuitDatas.Get(id))
      AddSuit(*this, suit, pack);
  }
}

// A card is special if a suit with a view type in the current round's store contains it. The same
// card in a suit without one does not count, and without round data no card is special.
bool BountyWar::IsSpecialCard(const ChampionshipData& war, UniqueId cardId) {
  const BountyWarExtendData* extend = war.Extend();
  return extend && std::ranges::any_of(extend->StorePowerUpCardDatas, [cardId](const auto& suit) {
           return !suit->ViewType().empty() &&
                  std::ranges::any_of(suit->PowerUpCards(), [cardId](const auto& entry) {
                    return IdOf(entry.Card) == cardId;
                  });
         });
}

// Gives the data of the current round, or null before a round is set or if that round has none.
// The pointer does not own the data.
const BountyWarExtendData* ChampionshipData::Extend() const {
  if (roundType == ChampionshipRoundType::None) return nullptr;
  return (roundType == ChampionshipRoundType::Round1 ? round1Extend : round2Extend).get();
}

const std::vector<std::shared_ptr<TankItem>>& ChampionshipData::ActivateTanks() const {
  // Static, so that the returned reference stays valid when there is no round data.
  static const std::vector<std::shared_ptr<TankItem>> kNone;
  const BountyWarExtendData* extend = Extend();
  return extend ? extend->ActivateTanks : kNone;
}

std::vector<UniqueId> ChampionshipData::ActivateTankIds() const {
  std::vector<UniqueId> ids;
  for (const auto& tank : ActivateTanks()) ids.push_back(tank->UniqueId());
  return ids;
}

const BountyWar::StockItem* ChampionshipData::InStock(UniqueId uniqueId) const {
  // Empty slots are looked up too, so an empty id must not reach the search. The pointer that is
  // returned leads into the stock and does not outlive a change of it.
  if (!battleInfo || uniqueId.IsEmpty()) return nullptr;
  const auto found =
      std::ranges::find(battleInfo->stock, uniqueId, &BountyWar::StockItem::uniqueId);
  return found == battleInfo->stock.end() ? nullptr : &*found;
}

// Without a record, this gives kSlots empty ids. Otherwise it is the live list, so a reference
// held by a caller shows later edits. The cast lets SlotsOf serve this method too; the list goes
// out as const.
const SlotList& ChampionshipData::Slots(BountyItemType type) const {
  static const SlotList kNone(BountyWar::kSlots);
  return battleInfo ? SlotsOf(const_cast<BattleInfo&>(*battleInfo), type) : kNone;
}

UniqueId ChampionshipData::InSlot(BountyItemType type, int slot) const {
  const SlotList& slots = Slots(type);
  // A slot outside the list reads as empty, so callers need not check the range.
  return slot >= 0 && slot < std::ssize(slots) ? slots[slot] : UniqueId();
}

void ChampionshipData::InitRoundType(ChampionshipRoundType round) {
  // Set first, because Extend and with it the tanks and techs depend on the round.
  roundType = round;
  if (!IsBountyWar()) return;
  // Comes before the skills are read, since it may clear the techs of the first round.
  InitBattleInfos();
  for (int slot = 0; const auto& tank : ActivateTanks())
    Utils::UseSkill(*tank, InSlot(BountyItemType::Tech, slot++));
}

void ChampionshipData::SetBattleInfo(std::optional<BattleInfo> info) {
  battleInfo = std::move(info);
  // A new record knows nothing of the tanks, so all is fitted again. The kinds cleaned on the way
  // are sent only if a slot was emptied, so a record that needs no cleaning sends none of them.
  if (IsBountyWar()) InitRoundType(roundType);
}

void ChampionshipData::InitBattleInfos() {
  if (!Extend() || !battleInfo) return;
  BattleInfo& info = *battleInfo;
  const bool isSecond = roundType == ChampionshipRoundType::Round2;
  // The record still comes from the first round: its techs do not carry over, and they may be sent
  // once more. The new name set below keeps this from happening again with the same record.
  if (isSecond && info.round == "round1") {
    info.equipTech.clear();
    info.doubleNum = 0;
    _hasSentTechs = false;
  }
  info.round = isSecond ? "round2" : "round1";
  // Must be read before the lists are filled up, because after the resize equipTech is no longer
  // empty.
  const bool needsTechs = isSecond && info.equipTech.empty();
  // Only the stock is cleared here. CleanSlots then empties the slots of the lost pieces and sends
  // each list once, where unequipping would send it for each piece.
  DropExpired(false);

  // These slots hold ids of definitions, not of pieces in the stock, so CleanSlots would take them
  // all for gone. They are only filled up to kSlots, and a longer list is not cut.
  for (const BountyItemType type : {BountyItemType::Ammo, BountyItemType::Tech}) {
    SlotList& slots = SlotsOf(info, type);
    slots.resize(std::max<size_t>(slots.size(), BountyWar::kSlots));
  }
  for (const BountyItemType type : {BountyItemType::Decal, BountyItemType::Pattern,
                                    BountyItemType::Card, BountyItemType::Drone}) {
    if (CleanSlots(type)) SendSlots(type);
  }
  // Sent only once for each record, because the answer may come back without the skills.
  if (needsTechs && !std::exchange(_hasSentTechs, true)) InitNormalEquipTechs();
}

// Empties the slots whose piece is gone, and puts the others on the tanks.
bool ChampionshipData::CleanSlots(BountyItemType type) {
  SlotList& slots = SlotsOf(*battleInfo, type);
  slots.resize(std::max<size_t>(slots.size(), BountyWar::kSlots));
  bool changed = false;
  for (int slot = 0; slot < BountyWar::kSlots; ++slot) {
    // An empty slot counts as gone, but not as a change. If B has left the stock, {A, empty, B}
    // becomes {A, empty, empty} and the result is true; a second call gives false.
    const BountyWar::StockItem* piece = InStock(slots[slot]);
    // A card stays in the stock at zero and is then gone as well. For the other kinds, only a
    // missing entry counts.
    const bool isGone = !piece || (type == BountyItemType::Card && piece->num <= 0);
    changed |= isGone && !slots[slot].IsEmpty();
    if (isGone) slots[slot] = {};
    // Needed for empty slots too, to take off what the tank still wears.
    FitSlot(type, slot);
  }
  return changed;
}

void ChampionshipData::FitSlot(BountyItemType type, int slot) {
  // Slot n belongs to the nth lent tank. Slots without a tank are skipped, and so is the -1 that
  // Equip passes for a piece that was in no slot.
  if (slot < 0 || slot >= std::ssize(ActivateTanks())) return;
  const BountyWar::StockItem* piece = InStock(InSlot(type, slot));
  // The slot holds the id of the player's own piece, while the tank needs the id of its
  // definition. A piece that is not in the stock leaves the tank bare.
  Fit(*ActivateTanks()[slot], type, piece ? piece->id : UniqueId());
}

void ChampionshipData::SendSlots(BountyItemType type) {
  // The whole list goes out, not the changed slot alone, so the local list must be final by now.
  App::ChampionshipManager().BountyWarEquipSuit(type, id, Slots(type));
}

void ChampionshipData::InitNormalEquipTechs() {
  if (!battleInfo || !Extend() || Extend()->ActivateTechDatas.empty()) return;
  SlotList& slots = battleInfo->equipTech;
  // Any tech already chosen is left alone. An empty list means that InitBattleInfos has not filled
  // it up yet.
  if (slots.empty() || std::ranges::any_of(slots, [](UniqueId id) { return !id.IsEmpty(); }))
    return;
  // The first tech of the round goes into each slot: with techs {T, U}, all slots get T.
  const UniqueId type = IdOf(Extend()->ActivateTechDatas.front());
  std::ranges::fill(slots, type);
  for (const auto& tank : ActivateTanks()) Utils::UseSkill(*tank, type);
  SendSlots(BountyItemType::Tech);
}

// A piece that is on a tank is only moved into an empty slot. A card may replace another one.
bool ChampionshipData::Equip(BountyItemType type, int slot, UniqueId uniqueId) {
  if (!battleInfo || slot < 0) return false;
  SlotList& slots = SlotsOf(*battleInfo, type);
  // Makes room for the slot. It must come before the search, because growing the list would
  // invalidate the iterator.
  slots.resize(std::max<size_t>(slots.size(), slot + 1));
  const auto old = std::ranges::find(slots, uniqueId);
  const int oldSlot = old == slots.end() ? -1 : static_cast<int>(old - slots.begin());
  // Already in place, which counts as success, and nothing is sent.
  if (oldSlot == slot) return true;
  // With drones {A, B}, moving B to slot 0 is refused and nothing changes. With cards {A, B}, the
  // same call goes on and gives {B, empty}.
  if (oldSlot >= 0 && type != BountyItemType::Card && !slots[slot].IsEmpty()) return false;
  slots[slot] = uniqueId;
  // Empties the old slot, so that one piece is never in two slots.
  if (oldSlot >= 0) slots[oldSlot] = {};
  FitSlot(type, slot);
  // Refits the tank that lost the piece; without this, it would go on wearing it.
  FitSlot(type, oldSlot);
  SendSlots(type);
  return true;
}

void ChampionshipData::Unequip(BountyItemType type, int slot) {
  if (!battleInfo || slot < 0 || slot >= std::ssize(Slots(type))) return;
  SlotsOf(*battleInfo, type)[slot] = {};
  // The slot is empty by now, so this takes the piece off the tank.
  FitSlot(type, slot);
  SendSlots(type);
}

void ChampionshipData::Exchange(BountyItemType type, int currentSlot, int targetSlot) {
  const auto exists = [&](int slot) { return slot >= 0 && slot < std::ssize(Slots(type)); };
  if (!battleInfo || !exists(currentSlot) || !exists(targetSlot) || currentSlot == targetSlot)
    return;
  SlotList& slots = SlotsOf(*battleInfo, type);
  // The piece moves from the target slot to the current one and leaves its slot empty. It is no
  // swap: with {A, B}, current 0 and target 1, the result is {B, empty}, and A is only in the
  // stock.
  slots[currentSlot] = std::exchange(slots[targetSlot], UniqueId());
  FitSlot(type, currentSlot);
  FitSlot(type, targetSlot);
  SendSlots(type);
}

void ChampionshipData::EquipAmmo(UniqueId definition) {
  // The place in kAmmoSort decides the slot, so the third kind of ammo goes into slot 2. A
  // definition that is not in the list is ignored.
  const auto found = std::ranges::find(BountyWar::kAmmoSort, definition);
  if (!battleInfo || found == BountyWar::kAmmoSort.end()) return;
  SlotList& slots = battleInfo->equipAmmo;
  slots.resize(std::max<size_t>(slots.size(), BountyWar::kSlots));
  // Sends only if the slot held something else, so repeated calls cost no request.
  if (std::exchange(slots[found - BountyWar::kAmmoSort.begin()], definition) != definition)
    SendSlots(BountyItemType::Ammo);
}

// Asks about the kinds that are worn by tanks. A card in a slot gives false.
bool ChampionshipData::EquippedById(UniqueId uniqueId) const {
  return battleInfo &&
         std::ranges::any_of(
             std::array{BountyItemType::Drone, BountyItemType::Pattern, BountyItemType::Decal},
             [&](BountyItemType type) { return std::ranges::count(Slots(type), uniqueId) > 0; });
}

bool ChampionshipData::CheckBountyWarExpiringItems(bool unequip) {
  // DropExpired reads the record without a check, so the test must come first. The result tells
  // whether any piece was dropped.
  return battleInfo && DropExpired(unequip);
}

bool ChampionshipData::DropExpired(bool unequip) {
  const DateTime now = App::ServerTime();
  const auto isExpired = [now](const BountyWar::StockItem& item) {
    // A piece without an expiry stays for good, and one that expires at this very moment is still
    // kept.
    return item.expireTime && *item.expireTime < now;
  };
  if (std::ranges::none_of(battleInfo->stock, isExpired)) return false;
  std::vector<BountyWar::StockItem> expired;
  // The copies are needed because the pieces leave the stock before their slots are emptied, and
  // the loop still reads their type and id.
  std::ranges::copy_if(battleInfo->stock, std::back_inserter(expired), isExpired);
  std::erase_if(battleInfo->stock, isExpired);
  for (const BountyWar::StockItem& item : expired) {
    if (!unequip || !EquippedById(item.uniqueId)) continue;
    const SlotList& slots = Slots(item.type);
    // Each piece found is taken off its tank and its list is sent. A drone that expired in slot 1
    // leads to Unequip for drones with slot 1.
    Unequip(item.type, static_cast<int>(std::ranges::find(slots, item.uniqueId) - slots.begin()));
  }
  return true;
}
