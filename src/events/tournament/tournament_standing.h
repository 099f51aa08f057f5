// How the signed-in player stands in a tournament.
#pragma once

#include <string>

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/time/time_span.h"
#include "metagame/records/fwd.h"

enum class TournamentState { Locked, CanEnter, InTournament, RequiredTankNeeded, RewardCollect };

namespace Tournaments {

// Null in a tournament that the player has never entered.
HandlerResponses::UserTournament* RecordOf(UniqueId tournament);
// Owning it counts, whether it is in the troop or not.
bool HasAnyTankOfTier(int tier);
bool HasMedalOf(const Def<TournamentData>& tournament);
// The player has the medal of the tournament before this one, if there is one.
bool HasRequiredMedal(const TournamentData& tournament);
bool IsLocked(const TournamentData& tournament);
// All tanks of the troop have the tournament's tier.
bool TroopFits(const TournamentData& tournament);
TournamentState StateOf(const TournamentData& tournament);
// 0 for a free one.
int EntryPriceOf(const TournamentData& tournament);
// The mode of its battles.
Def<ModeData> ModeOf(UniqueId tournament);
// What a player who waits for a battle of this mode reads. A tournament's title names its tier.
std::string BattleTitleOf(const ModeData& mode);

// The one whose battle was fought last, in this run of the game. The list opens with it.
UniqueId& LastFought();

}  // namespace Tournaments
