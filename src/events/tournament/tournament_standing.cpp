/*
 * Works out how the signed-in player stands in a tournament from the profile, the catalogue and
 * the rules. StateOf joins the lock checks, the player's record and the equipped tanks into one
 * state, and PrizeWaits builds on that state. The results are computed anew on every call; the one
 * value stored here is the id behind LastFought.
 */
#include "events/tournament/tournament_standing.h"

#include "app/session.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_rules.h"
#include "data/modes/mode_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_item.h"
#include "engine/world/world.h"
#include "platform/localization/localization_key.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace Tournaments {

using HandlerResponses::UserTournament;

// The result points at the element inside the profile's list, not at a copy, so it is good only
// while that list stays unchanged.
UserTournament* RecordOf(UniqueId tournament) {
  const auto& records = App::UserProfile().Tournaments();
  if (!records) return nullptr;
  const auto found =
      std::ranges::find(records->tournaments, tournament, &UserTournament::tournamentId);
  return found == records->tournaments.end() ? nullptr : &*found;
}

bool HasAnyTankOfTier(int tier) {
  return std::ranges::any_of(App::UserProfile().Inventory().Items<TankItem>(),
                             [tier](const auto& tank) { return tank->Tier() == tier; });
}

// A tournament without a medal gives false. The span of one medal is built only after that check.
bool HasMedalOf(const Def<TournamentData>& tournament) {
  return tournament->Medal() &&
         App::UserProfile().HasMedalRequirements(std::span(&tournament->Medal(), 1));
}

bool HasRequiredMedal(const TournamentData& tournament) {
  return !tournament.RequiredTournament() || HasMedalOf(tournament.RequiredTournament());
}

bool IsLocked(const TournamentData& tournament) {
  return !HasRequiredMedal(tournament) || !HasAnyTankOfTier(tournament.Tier());
}

// Empty places in the troop are skipped, so a troop without tanks fits too.
bool TroopFits(const TournamentData& tournament) {
  return std::ranges::all_of(App::UserProfile().EquippedTanks(), [&](const auto& tank) {
    return !tank || tank->Tier() == tournament.Tier();
  });
}

TournamentState StateOf(const TournamentData& tournament) {
  using enum TournamentState;
  // The lock comes first and hides the rest: a player who no longer owns a tank of the tier gets
  // Locked even in the middle of a run.
  if (IsLocked(tournament)) return Locked;
  const UserTournament* record = RecordOf(tournament.UniqueId());
  if (record && record->isInTournament)
    return TroopFits(tournament) ? InTournament : RequiredTankNeeded;
  return record && record->pendingAcknowledgeEnd ? RewardCollect : CanEnter;
}

bool PrizeWaits() {
  // RewardCollect implies that there is a record, so the state must be tested before RecordOf is
  // dereferenced.
  return std::ranges::any_of(Catalogue::Current().tournaments, [](const auto& each) {
    return StateOf(*each) == TournamentState::RewardCollect &&
           TournamentRules::PrizeFor(*each, RecordOf(IdOf(each))->currentWins);
  });
}

// A player without a record enters free, just like one whose record says that the wait is over.
int EntryPriceOf(const TournamentData& tournament) {
  const UserTournament* record = RecordOf(tournament.UniqueId());
  if (!record || record->IsFree(tournament.FreeWaitTime())) return 0;
  return TournamentRules::EntryPrice(tournament, record->timesWonBeforeFreeEntry);
}

// The first mode that matches wins; without one the result is an empty Def.
Def<ModeData> ModeOf(UniqueId tournament) {
  for (const Def<ModeData>& mode : Catalogue::Current().modes) {
    if (mode->Tournament() && IdOf(mode->Tournament()) == tournament) return mode;
  }
  return {};
}

std::string BattleTitleOf(const ModeData& mode) {
  const Def<TournamentData>& tournament = mode.Tournament();
  return tournament ? LocalizationKey("search.tournament").GetLocalized(tournament->Tier())
                    : mode.Title();
}

// The wrapper type is local, so no other code can ask Service for this id by accident. Callers
// read and write through the reference.
UniqueId& LastFought() {
  struct Fought {
    UniqueId tournament;
  };
  return Service<Fought>().tournament;
}

}  // namespace Tournaments
