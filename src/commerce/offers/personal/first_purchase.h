// Where the player stands with the offer for a first purchase.
#pragma once

#include <vector>

#include "metagame/records/fwd.h"

namespace App {

bool isPaying();
// The player has the offer's earlier form.
bool isOldPaying();
bool hasFirstActive();

bool NewFirstNeedBattlesUnlock();
// Despite their names, both are whole days.
int NewFirstDurationHours();
int NewFirstClaimHours();
// One for each day. A tank that the player owns, or owned when he claimed it, is replaced by coins.
std::vector<HandlerResponses::Email::LocalAnnex> NewFirstRewards();
// Called before a claim, because the server does not tell what a claimed day has paid.
void RememberOwnedFirstRewards();

// It was not bought too late.
bool IsInDurationHoursBuyFirstPay();
// It can still be bought.
bool NewFirstPayIsInDurationHours();
bool NewFirstPayIsInClaimHours();
bool CanShowFirstPayWindow();

}  // namespace App
