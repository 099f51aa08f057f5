// A destroyed tank rests. An honest client asks for the next one by itself; for one that does not,
// or whose wish comes too late, the room changes it at the respawn.
#include "battle/tank/tank_controller.h"
#include "room_server/room.h"

namespace RoomServer {

void Room::KeepRotation(Place& place, TankController& tank) {
  Troop& troop = *place.troop;
  troop.CatchUp();
  const ConnectionPtr owner = tank.Owner();
  const int connection = owner ? owner->Id() : 0;
  const bool died = std::exchange(place.toldDeaths, troop.Deaths()) != troop.Deaths();
  const bool rejoined = std::exchange(place.toldConnection, connection) != connection;
  if (troop.Deaths() == 0 || !(died || rejoined)) return;

  if (!std::exchange(place.rotates, true))
    tank.EventRespawn.Bind(this, [this, &tank] { ReplaceRestingTank(tank); });
  TankNetwork::TankRests told = troop.Rests(tank.IsDead());
  told.killedBy = tank.WhoKilledMe();
  told.isRevengeBought = place.avengedAt == troop.Deaths();
  told.instantRespawns = place.instantRespawns;
  tank.SendToOwner(TankNetworkEvents::ServerTankRests, told);
}

void Room::ReplaceRestingTank(TankController& tank) {
  const User::Profile& player = tank.UserProfile()->Profile();
  const Place* place = PlaceOf(player.PublicId());
  if (!place || place->troop->SlotToRespawnWith() == player.EquippedTankIndex()) return;
  GiveTank(tank, place->troop->SlotToRespawnWith());
  tank.Reset();  // `Reset` again: the tank was just filled up as the other one.
}

void Room::GiveTank(TankController& tank, int slot) {
  tank.ChangeEquippedTankByIndex(slot);
  Session().SendToAll(
      TankNetworkEvents::ServerChangeEquippedTank,
      TankNetwork::ChangeEquippedTankEvent{tank.UserId(), static_cast<int16_t>(slot)});
}

}  // namespace RoomServer
