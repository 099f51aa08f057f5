/*
 * Requests the free drone; a failed request, or an answer with an empty id, leaves the inventory
 * as it was.
 */
#include "app/requests/rewards.h"

#include "app/requests/records/gear_additions.h"
#include "metagame/records/user/owned.h"

void App::GiveFreeDrone() {
  GetMetagameHandlerClient().GiveFreeDrone()->OnFinished(&GetInstance(), [](auto& request) {
    const auto drone = request.ResultOr(nullptr);
    if (drone && !drone->id.IsEmpty()) AddDroneToInventory(*drone);
  });
}
