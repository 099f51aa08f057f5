// Keeps track of which of a player's tanks must rest, by the same rules as his respawn window.
#pragma once

#include "battle/modes/tank_rotation.h"
#include "battle/records/battle_profile.h"
#include "battle/records/tank_rests.h"
#include "local_server/battles.h"

namespace RoomServer {

// Puts what a bounty war has lent in place of the player's own.
void Lend(User::Profile& player, const LocalServer::LentTroop& lent);

class Troop {
 public:
  // If the battle's tier locks bar the tank that the player has chosen, this equips the first one
  // that they admit. False when there is none.
  static bool ChooseFirstTank(User::Profile& player);

  explicit Troop(std::shared_ptr<const TankNetwork::BattleProfile> card);

  // If the player has died since the last call, counts that death for the tank that he has now. So
  // call this before he gets another tank.
  void CatchUp();
  // Ends the rest of the tank that was destroyed last, since the player has paid for it.
  void EndRest();

  int Deaths() const { return _deaths; }
  int UsableCount() const;
  // Whether the battle admits the slot's tank, and that tank need not rest.
  bool IsFree(int slot) const;
  // The slot that he has chosen if it is free, else the one whose turn it is.
  int SlotToRespawnWith() const;
  TankNetwork::TankRests Rests(bool dead) const;

 private:
  int Chosen() const { return _card->Profile().EquippedTankIndex(); }

  std::shared_ptr<const TankNetwork::BattleProfile> _card;
  std::vector<RotationSlot> _slots;
  int _turns = 0, _deaths = 0, _destroyed = 0, _next = 0;
};

}  // namespace RoomServer
