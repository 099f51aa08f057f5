// The state of the offer for a first purchase.
#pragma once

#include <vector>

#include "metagame/records/fwd.h"

namespace App {

bool isPaying();
// Whether the player has bought the old version of this offer.
bool isOldPaying();
bool hasFirstActive();

bool NewFirstNeedBattlesUnlock();
// Despite their names, both are whole days.
int NewFirstDurationHours();
int NewFirstClaimHours();
// The rewards, one for each day. Coins replace a tank that the player owned before he claimed it.
std::vector<HandlerResponses::Email::LocalAnnex> NewFirstRewards();
// Called before a claim, because the server does not tell what a claimed day has paid.
void RememberOwnedFirstRewards();

// Whether the player has bought the offer in time.
bool IsInDurationHoursBuyFirstPay();
// Whether the player can still buy the offer.
bool NewFirstPayIsInDurationHours();
bool NewFirstPayIsInClaimHours();
bool CanShowFirstPayWindow();
// Records once that the player has opened a window about his first purchase.
void RememberFirstPayWindow();

}  // namespace App
