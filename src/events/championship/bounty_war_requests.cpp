// The requests that only a bounty war has: its suits, its loadout and its double battles.
#include "engine/base/pending.h"
#include "events/championship/championship_manager.h"

// The result is false whatever ids are passed, so a caller sees no purchase reported.
bool ChampionshipManager::BountyWarBuySuit(UniqueId championshipId, UniqueId suitId) {
  Pending("the bounty war");
  return false;
}

void ChampionshipManager::BountyWarEquipSuit(HandlerResponses::BountyItemType kind,
                                             UniqueId championshipId,
                                             const std::vector<UniqueId>& itemIds) {
  Pending("the bounty war");
}

void ChampionshipManager::BountyWarSetIsDouble(UniqueId championshipId, bool active) {
  Pending("the bounty war");
}

// No task is started here: the returned pointer is default-constructed, so a caller has to allow
// for an empty one before it waits for a result.
TaskPtr<std::shared_ptr<HandlerResponses::ChampionshipExtendBattleInfo>>
ChampionshipManager::UpdateEquipTechIds(UniqueId championshipId,
                                        const std::vector<UniqueId>& techIds) {
  Pending("the bounty war");
  return {};
}
