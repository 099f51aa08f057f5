// What the server tells on its own initiative.
#pragma once

#include "core/fwd.h"
#include "engine/world/event.h"
#include "metagame/records/fwd.h"

struct MetagameRoomInfo;

namespace App {

// Raised with the whole push, unchanged.
Event<const Json&>& PartyUpdated();
Event<const Json&>& TeamUpdated();
Event<const Json&>& SyncBattleStart();
Event<const Json&>& GashaponPrizeUpdated();
Event<const Json&>& GashaponPrizeUpdatedForLuck();
Event<const Json&>& ChampionshipUpdated();
Event<const Json&>& WebPayUpdated();

Event<const MetagameRoomInfo&>& BattleStart();
Event<>& TeamStartBattle();
Event<const HandlerResponses::ChestDeliveredByPush&>& HandleChestDeliveredByPush();

Event<int>& SyncBattleStartInSeconds();
inline void CallSyncBattleStartInSeconds(int seconds) { SyncBattleStartInSeconds().Raise(seconds); }

}  // namespace App
