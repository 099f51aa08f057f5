/*
 * Writes the server's decals, patterns, drones and trails over their definitions. `WriteGear`
 * holds what all of them share; customs and drones add their own values after it, and trails need
 * nothing more. None of the writers can refuse an entry, so each definition found is reported.
 */
#include "app/injection/sections.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"

namespace Injection {
namespace {

// A template because the entry types are only alike in the names of their members. A new kind of
// gear can use it if its entry has all the members read here.
template <class Entry>
void WriteGear(TimedGearData& gear, const Entry& entry) {
  // Builds on the attributes that the gear has now instead of starting from blank ones, so the
  // current value must be read before it is set.
  gear.SetAttributesChange(gear.AttributesChange().ForCustoms(
      entry.armorIncrease, entry.attackIncrease, entry.movementIncrease, entry.fireSpeedIncrease));
  // Merges the price into the store info already there, which is why this is no plain setter.
  MergePrice(gear, entry.purchaseInfo);
  gear.SetUnlockedRank(Catalogue::Current().GetUnlockedRankData(entry.rankUnlocked));
  gear.SetDuration(TimeSpan::FromHours(entry.durationHours));
  gear.SetAvailableInChests(entry.availableInChests);
  gear.SetAffectedByVIP(entry.affectedByVIP);
  gear.SetRarity(entry.rarity);
  gear.SetIsNew(entry.isNew);
}

void WriteCustom(TankCustomsData& custom, const Server::Custom& entry) {
  WriteGear(custom, entry);
  custom.SetStartDateStr(entry.startDate);
  custom.SetEndDateStr(entry.endDate);
}

void WriteDrone(DronePowerUpData& drone, const Server::Drone& entry) {
  WriteGear(drone, entry);
  // These base values are kept apart from the increases that `WriteGear` has written. The fire
  // speed goes into the rounds per minute.
  drone.SetBaseAttributesChange({._moveSpeed = entry.baseMoveSpeed,
                                 ._visualAreaRadius = entry.baseVisualAreaRadius,
                                 ._attackIncrease = entry.baseAttackIncrease,
                                 ._powerIncrease = entry.basePowerIncrease,
                                 ._roundsPerMinute = entry.baseFireSpeedIncrease});
  drone.SetRequiresPremium(entry.requiresPremium);
}

}  // namespace

void InjectCustoms(Frame& frame, const Document& document) {
  frame.Apply(document.store.decal, frame.catalogue.tankDecals, "TankDecalData", WriteCustom);
  frame.Apply(document.store.pattern, frame.catalogue.tankPatterns, "TankPatternData", WriteCustom);
}

void InjectDrones(Frame& frame, const Document& document) {
  frame.Apply(document.store.drone, frame.catalogue.dronePowerUps, "DronePowerUpData", WriteDrone);
}

void InjectTrails(Frame& frame, const Document& document) {
  // The entry type is spelled out because a bare template name can't be passed as a function.
  frame.Apply(document.store.trail, frame.catalogue.tankTrailDatas, "TankTrailData",
              WriteGear<Server::Trail>);
}

}  // namespace Injection
