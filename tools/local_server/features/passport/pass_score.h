#pragma once

namespace LocalServer {

class Ledger;

// Books the pass score of a mission, a gift and the like. The client adds the same amount to its
// own record by `ApplyPassScoreChangeAtMission`.
void AddPassScore(Ledger& ledger, int score);

}  // namespace LocalServer
