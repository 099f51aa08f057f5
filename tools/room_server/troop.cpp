/*
 * Equips a profile with lent gear and works out which tank slot a player may respawn with. `Lend`
 * and `ChooseFirstTank` change the profile; a `Troop` only reads it. Its constructor records once
 * which slots the battle admits, so the tanks must be in place before then. After that, `CatchUp`
 * turns a new death into rests and a next slot, and the other methods answer from that state.
 */
#include "room_server/troop.h"

#include "battle/session/tank_network_manager.h"
#include "data/competitions/tournament_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_clone.h"
#include "profile/profile.h"

namespace RoomServer {
namespace {

// A limit of 0 or less means none; otherwise the tier must match exactly, so a limit of 5 refuses
// tier 4 too.
bool CountsInTeamMatch(const TankItem* tank) {
  const int tier = Session().TeamMatchModeLimitTier();
  return tank && (tier <= 0 || tank->Tier() == tier);
}

bool IsBarredByChampionship(const TankItem& tank) {
  const auto& match = Session().MatchInfo();
  return match && match->Config && match->Config->isChampionship && match->Config->botsTier > 0 &&
         match->Config->botsTier != tank.Tier();
}

bool IsAdmitted(const TankItem* tank) {
  const Def<TournamentData> tournament = Session().Tournament();
  // `CountsInTeamMatch` must come first: it turns away a null tank before the other two checks
  // dereference it.
  return CountsInTeamMatch(tank) && (!tournament || tournament->Tier() == tank->Tier()) &&
         !IsBarredByChampionship(*tank);
}

using HandlerResponses::BountyStockItem;

// `named` selects the id to compare: ammo slots name the item's `id`, the other slots its
// `uniqueId`. The result points into `lent` and lasts no longer than its stock.
const BountyStockItem* InStock(const LocalServer::LentTroop& lent,
                               const std::vector<UniqueId>& slots, size_t slot,
                               UniqueId BountyStockItem::* named) {
  const std::vector<BountyStockItem>& stock = lent.loadout.stock;
  const auto found =
      std::ranges::find(stock, slot < slots.size() ? slots[slot] : UniqueId(), named);
  return found == stock.end() ? nullptr : &*found;
}

}  // namespace

void Lend(User::Profile& player, const LocalServer::LentTroop& lent) {
  const Catalogue& all = Catalogue::Current();
  const auto& loadout = lent.loadout;
  std::vector<Def<TechTreeNodeTypeData>> skills;
  for (const UniqueId id : loadout.equipTech) {
    const Def<TechTreeNodeTypeData> type = all.techTreeNodes.Get(id);
    // Several slots may name the same skill, but it is passed on once; ids that the catalogue
    // lacks are dropped.
    if (type && !std::ranges::count(skills, type)) skills.push_back(type);
  }
  const auto tanks = Utils::LendTanks(lent.tanks, skills);
  for (size_t slot = 0; slot < tanks.size(); ++slot) {
    const auto worn = [&](const std::vector<UniqueId>& slots) {
      const BountyStockItem* piece = InStock(lent, slots, slot, &BountyStockItem::uniqueId);
      return piece ? piece->id : UniqueId();
    };
    tanks[slot]->SetEquippedDrone(Utils::NewItem(all.dronePowerUps, worn(loadout.equipDrone)));
    tanks[slot]->SetEquippedPattern(Utils::NewItem(all.tankPatterns, worn(loadout.equipPattern)));
    tanks[slot]->SetEquippedDecal(Utils::NewItem(all.tankDecals, worn(loadout.equipDecal)));
    if (slot < loadout.equipTech.size()) Utils::UseSkill(*tanks[slot], loadout.equipTech[slot]);
  }

  User::Profile::Deck deck;
  OrderedMap<Def<PowerUpCardData>, int> cards;
  for (size_t slot = 0; slot < loadout.equipCard.size(); ++slot) {
    const BountyStockItem* piece =
        InStock(lent, loadout.equipCard, slot, &BountyStockItem::uniqueId);
    const Def<PowerUpCardData> card = piece ? all.powerUpCards.Get(piece->id) : nullptr;
    // A missing card still takes its place, so that deck positions go on matching the slots.
    deck.push_back(card);
    // Assigned, not added: if two slots hold the same card with `num` 3, the count is 3, not 6.
    if (card) cards[card] = piece->num;
  }
  // Pads the deck to the old one's length but never cuts it: 3 lent cards in place of a deck of 5
  // leave two empty places. It must read the old deck before `SetBattleDeck` replaces it.
  deck.resize(std::max<size_t>(deck.size(), player.BattleDeck().size()));
  OrderedMap<Def<AmmoData>, int> shells;
  for (size_t slot = 0; slot < loadout.equipAmmo.size(); ++slot) {
    const BountyStockItem* piece = InStock(lent, loadout.equipAmmo, slot, &BountyStockItem::id);
    if (const Def<AmmoData> ammo = piece ? all.ammo.Get(piece->id) : nullptr)
      shells[ammo] = piece->num;
  }

  player.SetUserCommanders({});  // The client ignores them too.
  player.SetEnableBountyWarTechNodes(true);
  player.SetBountyWarEquippedTechNodes(loadout.equipTech);
  player.SetBattleInfo(loadout);
  player.SetEquippedTanks(tanks);
  player.SetEquippedTankIndex(0);
  if (!tanks.empty()) player.SetEquippedTank(tanks.front());
  player.SetBattleDeck(std::move(deck));
  player.SetCards(std::move(cards));
  player.SetAmmo(std::move(shells));
}

bool Troop::ChooseFirstTank(User::Profile& player) {
  for (int slot = 0; slot < std::ssize(player.EquippedTanks()); ++slot) {
    // Once an admitted tank is equipped, the remaining turns of the loop change nothing. If slot 0
    // is barred and slot 1 is not, the player ends on slot 1. The check after the loop covers the
    // last slot tried.
    if (!IsAdmitted(player.EquippedTank().get())) player.ChangeEquippedTankByIndex(slot);
  }
  return IsAdmitted(player.EquippedTank().get());
}

Troop::Troop(std::shared_ptr<const TankNetwork::BattleProfile> card) : _card(std::move(card)) {
  for (const auto& tank : _card->Profile().EquippedTanks()) {
    // `_turns` looks at the team match limit alone, so it may exceed `UsableCount` when a
    // tournament or championship bars a tank.
    _turns += CountsInTeamMatch(tank.get());
    _slots.push_back({.usable = IsAdmitted(tank.get())});
  }
}

void Troop::CatchUp() {
  // Compares totals, so two deaths between calls are handled as one.
  if (std::exchange(_deaths, _card->Stats().deaths) == _card->Stats().deaths) return;
  _destroyed = Chosen();
  _next = NextTankSlot(_slots, _destroyed, true, _turns);
}

// `_destroyed` is 0 until the first death, so call this only after one. `_next` stays as it was,
// but `SlotToRespawnWith` prefers the chosen slot once it is free.
void Troop::EndRest() { _slots[_destroyed].rest = 0; }

int Troop::UsableCount() const {
  return static_cast<int>(std::ranges::count_if(_slots, &RotationSlot::usable));
}

bool Troop::IsFree(int slot) const {
  return slot >= 0 && slot < std::ssize(_slots) && _slots[slot].usable && _slots[slot].rest == 0;
}

// If slot 1 is chosen but resting and `_next` is 0, the answer is 0; if he then picks a free slot
// 2, it is 2. `_next` itself is not checked again.
int Troop::SlotToRespawnWith() const { return IsFree(Chosen()) ? Chosen() : _next; }

TankNetwork::TankRests Troop::Rests(bool dead) const {
  TankNetwork::TankRests told;
  for (const RotationSlot& slot : _slots) told.rests.push_back(static_cast<int16_t>(slot.rest));
  // For a living tank `nextSlot` keeps its default.
  if (dead) told.nextSlot = static_cast<int16_t>(SlotToRespawnWith());
  return told;
}

}  // namespace RoomServer
