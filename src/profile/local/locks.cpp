/*
 * Answers whether content is open to the player, judged by rank, level, medals or the levels of
 * the whole party. It only reads the profile and the game data and changes neither. As a rule a
 * missing lock or requirement counts as open; IsSameRank and AmmoUnlocked depart from this. The
 * level checks share Reaches, while NumberOf turns the same requirement into a number.
 */
#include "data/gear/ammo_data.h"
#include "data/modes/mode_data.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_item.h"
#include "metagame/records/parties/friendly_party.h"
#include "profile/ammo_locks.h"
#include "profile/local/state.h"

namespace User {
namespace {

// What needs no level is open from the first.
int NumberOf(const Def<PlayerLevelData>& needed) { return needed ? needed->Level() : 1; }
// The needed level itself is enough: what needs 8 opens at 8.
bool Reaches(int level, const Def<PlayerLevelData>& needed) {
  return !needed || level >= needed->Level();
}

}  // namespace

bool LocalProfile::IsRankUnlocked(const IRankUnlockable* lock) const {
  const Def<RankData> needed = lock ? lock->UnlockedRank() : nullptr;
  // The player's rank is read only if one is needed.
  return !needed || *Rank() >= *needed;
}

// Asks for an exact match, not for a rank that is high enough. A missing lock answers false here,
// and a lock without a rank matches only players of the first rank.
bool LocalProfile::IsSameRank(const IRankUnlockable* lock) const {
  if (!lock) return false;
  return lock->UnlockedRank() ? Rank() == lock->UnlockedRank()
                              : IData::Ranks().IndexOf(Rank()) == 0;
}

bool LocalProfile::IsPlayerLevelUnlocked(const ILevelUnlockable* lock) const {
  return !lock || Reaches(Level(), lock->UnlockedLevel());
}

bool LocalProfile::IsPartyLevelUnlocked(const ILevelUnlockable* lock) const {
  // Outside a party there is nobody to hold the player back.
  if (!lock || !HasParty()) return true;
  const auto& levels = IData::PlayerLevels();
  // One member below the level closes the content for the whole party, unless that member has all
  // maps unlocked.
  return std::ranges::all_of(CurrentParty()->members, [&](const auto& member) {
    // A level that this version does not know is a higher one.
    return member.isAllMapsUnlocked ||
           Reaches(levels.Get(member.levelId, levels[levels.Count() - 1])->Level(),
                   lock->UnlockedLevel());
  });
}

bool LocalProfile::IsPlayerLevelUnlockedForTeamWar() const {
  for (const auto& mode : Catalogue::Current().modes) {
    // The first mode of this kind decides; without one, nothing is locked.
    if (mode->GameMode() == TankNetwork::GameMode::TeamMatch)
      return IsPlayerLevelUnlocked(mode.get());
  }
  return true;
}

// Each medal on the list must be held itself or through one of its parents: if B has the parents C
// and D, holding D is enough for B. Empty entries and an empty list pass.
bool LocalProfile::HasMedalRequirements(std::span<const Def<MedalData>> medals) const {
  const auto held = [this](const Def<MedalData>& medal) { return HasMedal(IdOf(medal)); };
  return std::ranges::all_of(medals, [&](const auto& medal) {
    return !medal || held(medal) || std::ranges::any_of(medal->ParentMedals(), held);
  });
}

bool LocalProfile::IsPackUnlockedTournamentMedal(PackItem& pack) const {
  return std::ranges::all_of(pack.Claimables(), [this](const auto& claimable) {
    const auto* tank = dynamic_cast<const TankItem*>(claimable.get());
    // Only tanks bring medal requirements, so a pack without tanks passes.
    return !tank || HasMedalRequirements(tank->Data()->MedalsRequirements());
  });
}

bool LocalProfile::UnlockedChampionship() const {
  return Reaches(Level(), Data().ChampionshipUnlockLevel());
}
bool LocalProfile::UnlockedPowerUps() const {
  return Reaches(Level(), Data().PowerUpUnlockLevel());
}
bool LocalProfile::UnlockedCustoms() const { return Reaches(Level(), Data().CustomUnlockLevel()); }
bool LocalProfile::UnlockedDrone() const { return Reaches(Level(), Data().DroneUnlockLevel()); }
int LocalProfile::DroneUnlockdLevel() const { return NumberOf(Data().DroneUnlockLevel()); }
bool LocalProfile::UnlockedTrail() const { return Reaches(Level(), Data().TrailUnlockLevel()); }
int LocalProfile::TrailUnlockdLevel() const { return NumberOf(Data().TrailUnlockLevel()); }

// The level is written whenever a pointer is given, whatever the answer, and is 1 if none is
// needed. A false answer can mean that the level is too low or that the ammunition is free.
bool LocalProfile::AmmoUnlocked(const Def<AmmoData>& ammo, int* level) const {
  const Def<PlayerLevelData> needed = LevelNeededFor(ammo);
  if (level) *level = NumberOf(needed);
  const bool isFree = ammo->Standard() || ammo->SubWeaponStandard();  // There is nothing to unlock.
  return !isFree && Reaches(Level(), needed);
}

bool LocalProfile::UnlockedAmmo() const {
  // Free ammunition does not count, so this stays false until the player reaches the level of some
  // other kind.
  return std::ranges::any_of(IData::Ammo(),
                             [this](const auto& ammo) { return AmmoUnlocked(ammo); });
}

// Leaves VIP ammunition out, so reaching the level of a VIP kind alone is not enough.
bool LocalProfile::UnlockedAmmoFilterVIP() const {
  return std::ranges::any_of(
      IData::Ammo(), [this](const auto& ammo) { return !IsVipOnly(*ammo) && AmmoUnlocked(ammo); });
}

int LocalProfile::FreeItemCountPerDayDate() const { return Data().BattlesForFirstOffer(); }

}  // namespace User
