/*
 * Counts the player's energy and recharges it from one stored moment, when the next unit is due.
 * The recharge check makes up for all periods that passed since the last call, and the time
 * queries calculate from the same moment.
 */
#include "profile/local/state.h"

namespace User {

int LocalProfile::Energy() const { return _state->energy; }

void LocalProfile::SetEnergy(int energy) {
  // Read before the change: spending from full energy starts a new period, while a period already
  // running goes on untouched.
  const bool wasFull = Energy() >= MaxEnergy();
  if (!Changes(_state->energy, Clamp(energy, 0, MaxEnergy()))) return;
  if (wasFull) _state->nextEnergy = ServerClock::Now() + Data().TimePerNextEnergy();
  EnergyChanged.Raise();
}

int LocalProfile::MaxEnergy() const {
  return Paying() ? Data().MaxEnergyPayingPlayer() : Data().MaxEnergyNormalPlayer();
}

DateTime LocalProfile::NextEnergyTime() const {
  // The stored moment means nothing while energy is full.
  return IsEnergyFull() ? ServerClock::Now() : _state->nextEnergy;
}
void LocalProfile::SetNextEnergyTime(DateTime time) { _state->nextEnergy = time; }

TimeSpan LocalProfile::TimeToNextEnergy() const {
  return IsEnergyFull() ? TimeSpan::Zero() : _state->nextEnergy - ServerClock::Now();
}

DateTime LocalProfile::GetRechargeEnergyTime(int amount) const {
  if (Energy() >= amount) return ServerClock::Now();
  // With 3 units, 6 wanted, a period of 10 minutes and the next unit due in 4, this gives 4 + 10 *
  // 2 = 24 minutes from now.
  return _state->nextEnergy + Data().TimePerNextEnergy() * (amount - Energy() - 1);
}

TimeSpan LocalProfile::GetTimeToRechargeEnergy(int amount) const {
  return Energy() >= amount ? TimeSpan::Zero() : GetRechargeEnergyTime(amount) - ServerClock::Now();
}

DateTime LocalProfile::FreeEnergyEndingDate() const { return _state->freeEnergyEnd; }
void LocalProfile::SetFreeEnergyEndingDate(DateTime date) { _state->freeEnergyEnd = date; }
TimeSpan LocalProfile::FreeEnergyTimeLeft() const {
  return FreeEnergyEndingDate() - ServerClock::Now();
}
bool LocalProfile::HasFreeEnergy() const { return ServerClock::Now() < FreeEnergyEndingDate(); }

void LocalProfile::CheckEnergyRecharge() {
  const DateTime now = ServerClock::Now();
  const TimeSpan period = Data().TimePerNextEnergy();
  DateTime& next = _state->nextEnergy;
  // The wait is never longer than one period, even if the stored moment lies further ahead.
  next = std::min(next, now + period);
  int energy = Energy();
  // With 2 of 10 units, a period of 10 minutes and a unit due 25 minutes ago, three units are
  // added and the next is due in 5 minutes.
  for (const int max = MaxEnergy(); energy < max && now >= next; ++energy) next += period;
  // The setter also cuts energy down to a maximum that has become lower.
  SetEnergy(energy);
}

}  // namespace User
