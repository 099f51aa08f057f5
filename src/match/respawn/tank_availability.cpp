/*
 * Compares a tank's tier with what the session's tournament, championship entry or team match asks
 * for. Each lock applies only if the session has such a rule; without any, only an empty slot is
 * refused.
 */
#include "match/respawn/tank_availability.h"

#include "battle/session/tank_network_manager.h"
#include "data/competitions/tournament_data.h"
#include "data/tanks/tank_item.h"
#include "events/championship/championship_data.h"

namespace TankAvailability {

bool TournamentModeLocked(const TankItem& tank) {
  const Def<TournamentData> tournament = Session().Tournament();
  return tournament && tournament->Tier() != tank.Tier();
}

bool ChampionshipEntryModeLocked(const TankItem& tank) {
  const auto& entry = Session().ChampionshipEntry;
  return entry && entry->championship->tier != tank.Tier();
}

bool TeamMatchModeLockedByTier(int tier) {
  const int admitted = Session().TeamMatchModeLimitTier();
  // Zero or less means no limit. With a limit of 8, tiers 7 and 9 are both locked.
  return admitted > 0 && admitted != tier;
}

bool IsAvailable(const TankItem* tank) {
  return tank && !TournamentModeLocked(*tank) && !ChampionshipEntryModeLocked(*tank);
}

bool TankCantUse(const TankItem* tank) {
  // IsAvailable is false for null, so the tank is dereferenced only if there is one.
  return !IsAvailable(tank) || TeamMatchModeLockedByTier(tank->Tier());
}

}  // namespace TankAvailability
