#pragma once

namespace LocalServer {

class Ledger;

// Whether the new player's gift still has rewards for this player.
bool IsVictoryGiftRunning(Ledger& ledger);

}  // namespace LocalServer
