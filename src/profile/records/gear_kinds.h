// Decals, patterns, drones and trails are kept alike; this table tells where each kind stands.
#pragma once

#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "metagame/records/user/user_profile.h"

namespace HandlerResponses {

// Gives the item the piece's id, dates and tier.
void Describe(TimedGearItem& item, const UserCustom& piece);
// Fills in the dates that the server may leave out. `data` is null for an unknown definition.
void CompleteDates(UserCustom& piece, const TimedGearData* data);

// Holds no player data, only a name and pointers to members, which are applied to a catalogue, a
// piece or a record at the call. One template can thus serve each kind: `record.*kind.owned` with
// `kDecals` is `record.decals`.
template <class TData, class TPiece>
struct GearKind {
  using Item = TData::Item;

  // Asks for the current catalogue at each call, because the constexpr table can only name a list
  // and not hold one.
  const DefinitionList<TData>& Definitions() const { return Catalogue::Current().*definitions; }
  // Goes by the definition's id, such as `decalId`, and not by `id`, which tells one owned piece
  // from another. The result is null for an unknown definition, and callers have to test it.
  Def<TData> DataOf(const TPiece& piece) const { return Definitions().Get(piece.*definitionId); }

  // The item of one owned piece, on a private copy of the definition; null when that is unknown.
  std::shared_ptr<Item> CreateItem(const TPiece& piece) const {
    const Def<TData> data = DataOf(piece);
    if (!data) return nullptr;
    // The cast checks nothing at run time, so `TData::CreateItem` has to make a `TData::Item`.
    auto item = std::static_pointer_cast<Item>(PrivateCopyOf(data)->CreateItem());
    Describe(*item, piece);
    return item;
  }

  std::string_view name;
  DefinitionList<TData> Catalogue::*definitions;
  UniqueId TPiece::*definitionId;
  // Both lists hold the same type of piece, but `CompleteDates` goes over `owned` only.
  std::vector<TPiece> UserProfile::*owned, UserProfile::*expired;
  // Ids of owned pieces, not of definitions, in the order of the tank slots: the entry at index 2
  // is worn by the tank in slot 2.
  std::vector<UniqueId> UserProfile::*equipped;
  UniqueId UserProfile::*activeId;
};

// The values must follow the order of the fields. `owned` and `expired` have the same type, so the
// compiler would accept them swapped.
inline constexpr GearKind<TankDecalData, UserDecal> kDecals{"decal",
                                                            &Catalogue::tankDecals,
                                                            &UserDecal::decalId,
                                                            &UserProfile::decals,
                                                            &UserProfile::expiredDecals,
                                                            &UserProfile::equippedDecals,
                                                            &UserProfile::activeDecalId};
inline constexpr GearKind<TankPatternData, UserPattern> kPatterns{"pattern",
                                                                  &Catalogue::tankPatterns,
                                                                  &UserPattern::patternId,
                                                                  &UserProfile::patterns,
                                                                  &UserProfile::expiredPatterns,
                                                                  &UserProfile::equippedPatterns,
                                                                  &UserProfile::activePatternId};
inline constexpr GearKind<DronePowerUpData, UserDrone> kDrones{"drone",
                                                               &Catalogue::dronePowerUps,
                                                               &UserDrone::droneId,
                                                               &UserProfile::drones,
                                                               &UserProfile::expiredDrones,
                                                               &UserProfile::equippedDrones,
                                                               &UserProfile::activeDroneId};
inline constexpr GearKind<TankTrailData, UserTrail> kTrails{"trail",
                                                            &Catalogue::tankTrailDatas,
                                                            &UserTrail::trailId,
                                                            &UserProfile::trails,
                                                            &UserProfile::expiredTrails,
                                                            &UserProfile::equippedTrails,
                                                            &UserProfile::activeTrailId};

// Each call passes a different type, so `visit` must be generic, like a lambda with an `auto`
// parameter. A new kind has to be added here too, or `CompleteDates` would pass over its pieces.
void ForEachGearKind(auto visit) {
  visit(kDecals);
  visit(kPatterns);
  visit(kDrones);
  visit(kTrails);
}

// The same for all that the player owns.
void CompleteDates(UserProfile& record);

}  // namespace HandlerResponses
