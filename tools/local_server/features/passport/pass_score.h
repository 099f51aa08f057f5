#pragma once

namespace LocalServer {

class Ledger;

// Books the pass score of a mission, a gift and the like. The client adds the same amount to its
// own record by `ApplyPassScoreChangeAtMission`. Of the other passes it fetches the record again.
void AddPassScore(Ledger& ledger, int score, int category = 0);
// Books the end of a run up the tower of fortune. The client then fetches its record.
void AddTowerScore(Ledger& ledger);

}  // namespace LocalServer
