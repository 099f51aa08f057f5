// Turns the server's records into the client's.
#pragma once

#include "events/championship/championship_data.h"

namespace ChampionshipRecords {

// An id that no definition has is left out.
ChampionshipRewardData ParseReward(const HandlerResponses::ChampionshipRewards& record);
std::shared_ptr<ChampionshipData> Parse(const HandlerResponses::Championship& record);
// Null without a championship. It makes the entry's round the championship's current one.
std::shared_ptr<ChampionshipEntryData> Parse(const HandlerResponses::ChampionshipEntry& record,
                                             std::shared_ptr<ChampionshipData> championship);

}  // namespace ChampionshipRecords
