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
// Whether the player owns a tank of this tier. It need not be in the troop.
bool HasAnyTankOfTier(int tier);
bool HasMedalOf(const Def<TournamentData>& tournament);
// The player has the medal of the tournament before this one, if there is one.
bool HasRequiredMedal(const TournamentData& tournament);
bool IsLocked(const TournamentData& tournament);
// All tanks of the troop have the tournament's tier.
bool TroopFits(const TournamentData& tournament);
TournamentState StateOf(const TournamentData& tournament);
// Whether the player can collect the prize of a run in any tournament.
bool PrizeWaits();
// 0 for a free one.
int EntryPriceOf(const TournamentData& tournament);
// The mode of its battles.
Def<ModeData> ModeOf(UniqueId tournament);
// The title of the window that waits for a battle of this mode. For a tournament, it contains the
// tier.
std::string BattleTitleOf(const ModeData& mode);

// The tournament of the last battle since the program was started, if that battle was one of a
// tournament. The list opens with it.
UniqueId& LastFought();

}  // namespace Tournaments
