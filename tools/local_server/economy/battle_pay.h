// What a battle costs and brings. The client works out the same by itself, to show it at once.
#pragma once

#include "local_server/battles.h"
#include "local_server/economy/ledger.h"

class ModeData;

namespace LocalServer {

void PayEntry(Ledger& ledger, const ModeData& mode);
// `results` is that member of a player's line.
void PayForMatch(Ledger& ledger, const ModeData& mode, const Json& results);
// The room has let it happen, so nothing is refused: a balance stops at 0.
void Settle(Ledger& ledger, const Bill& bill);

}  // namespace LocalServer
