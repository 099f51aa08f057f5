// The daily rewards that follow the first purchase.
#pragma once

#include "core/tasks/task.h"
#include "metagame/records/fwd.h"

namespace App {

// Claims the due rewards, unless today's has been claimed or the player has not paid.
void TryGetFirstPayRewards();
// The one claim of these rewards, also for their window. It pays the days that are new in the
// server's answer, so no day is paid twice. A call during a claim is ignored.
void TryGetFirstPayRewardsInternal();

// Raised after the purchase, and when a claim has ended, well or badly.
Event<>& FirstPayRewardsChanged();

// Lays the cards of a gift out in the chest view. It books nothing, and ends once they are shown.
TaskPtr<> ClaimGiftPacksRewards(Component& owner, const HandlerResponses::ChestRewards& rewards);
// Raised when that view has closed.
Event<>& ApplyEmailAnnexRewardsAction();

}  // namespace App
