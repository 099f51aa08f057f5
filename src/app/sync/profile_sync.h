// Windows change the profile in place; this listens, and tells the server. An answer changes
// nothing here, and a refusal makes the application load the whole profile again.
#pragma once

#include "core/fwd.h"
#include "engine/world/event.h"
#include "profile/fwd.h"

namespace App {

// One profile is listened to at a time. Listening also switches on its rewards for new ranks.
void SendChangesOf(User::LocalProfile& profile);
void StopSendingChanges();

// Each sends what the profile has now, for changes that raise no event: a piece that has moved from
// one slot to another, say.
void UpdateUserFlagServer();
void UpdatePowerUpCardSlot();
void UpdateEquipDecal();
void UpdateEquipPattern();
void UpdateEquippedDrone();
void UpdateEquipTrail();
// Shows the troop to the player's team, if there is one.
void TryUpdateEquippedTanks();
void UpdateCrashReportTank();

// Whether the server has accepted a change of tank.
Event<bool>& EquippedTankCallBack();

}  // namespace App
