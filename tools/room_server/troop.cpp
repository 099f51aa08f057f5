#include "room_server/troop.h"

#include "battle/session/tank_network_manager.h"
#include "data/competitions/tournament_data.h"
#include "data/tanks/tank_item.h"
#include "profile/profile.h"

namespace RoomServer {
namespace {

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
  return CountsInTeamMatch(tank) && (!tournament || tournament->Tier() == tank->Tier()) &&
         !IsBarredByChampionship(*tank);
}

}  // namespace

bool Troop::ChooseFirstTank(User::Profile& player) {
  for (int slot = 0; slot < std::ssize(player.EquippedTanks()); ++slot) {
    if (!IsAdmitted(player.EquippedTank().get())) player.ChangeEquippedTankByIndex(slot);
  }
  return IsAdmitted(player.EquippedTank().get());
}

Troop::Troop(std::shared_ptr<const TankNetwork::BattleProfile> card) : _card(std::move(card)) {
  for (const auto& tank : _card->Profile().EquippedTanks()) {
    _turns += CountsInTeamMatch(tank.get());
    _slots.push_back({.usable = IsAdmitted(tank.get())});
  }
}

void Troop::CatchUp() {
  if (std::exchange(_deaths, _card->Stats().deaths) == _card->Stats().deaths) return;
  _destroyed = Chosen();
  _next = NextTankSlot(_slots, _destroyed, true, _turns);
}

void Troop::EndRest() { _slots[_destroyed].rest = 0; }

int Troop::UsableCount() const {
  return static_cast<int>(std::ranges::count_if(_slots, &RotationSlot::usable));
}

bool Troop::IsFree(int slot) const {
  return slot >= 0 && slot < std::ssize(_slots) && _slots[slot].usable && _slots[slot].rest == 0;
}

int Troop::SlotToRespawnWith() const { return IsFree(Chosen()) ? Chosen() : _next; }

TankNetwork::TankRests Troop::Rests(bool dead) const {
  TankNetwork::TankRests told;
  for (const RotationSlot& slot : _slots) told.rests.push_back(static_cast<int16_t>(slot.rest));
  if (dead) told.nextSlot = static_cast<int16_t>(SlotToRespawnWith());
  return told;
}

}  // namespace RoomServer
