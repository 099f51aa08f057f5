// The consumable inventory, and gifts.
#include "data/catalogue.h"
#include "data/gear/drone_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/rewards/ads_placement_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/wares.h"
#include "metagame/records/mapping.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;

// Reads the player's stored record directly, without a ledger, as it changes nothing.
Json GetInventory(Call& call) {
  return Json::Object{{"inventoryItems", call.Player()["inventoryItems"].Items()}};
}

// An entry can be used once: it is removed as it is handed over. One that is marked as not valid
// is refused like a missing one, and stays.
UserInventoryItem TakeEntry(Ledger& ledger, UniqueId id) {
  std::vector<UserInventoryItem>& entries = ledger.user.inventoryItems;
  const auto found = std::ranges::find(entries, id, &UserInventoryItem::id);
  if (found == entries.end() || !found->valid) throw Refusal{"no such entry"};
  // Copied first, since erasing invalidates the iterator.
  const UserInventoryItem entry = *found;
  entries.erase(found);
  return entry;
}

// The client does the same with the answer, but that may be lost.
void PutOnChosenTank(UserProfile& user, UniqueId definition, UniqueId piece) {
  const Catalogue& catalogue = Catalogue::Current();
  // The catalogue tells which list the piece belongs in. Whatever is no decal, pattern or drone is
  // taken for a trail, so a new kind of gear needs its own case here.
  auto& worn = catalogue.tankDecals.Contains(definition)      ? user.equippedDecals
               : catalogue.tankPatterns.Contains(definition)  ? user.equippedPatterns
               : catalogue.dronePowerUps.Contains(definition) ? user.equippedDrones
                                                              : user.equippedTrails;
  const size_t slot = user.equippedTankIndex;
  // The lists run parallel to the equipped tanks. If this one is too short for the chosen tank,
  // the piece is not put on, though the player still has it.
  if (slot < worn.size()) worn[slot] = piece;
}

// Only the answer names the new piece as active.
Json ConsumeInventoryItem(Ledger& ledger, const Json& body) {
  const UserInventoryItem entry = TakeEntry(ledger, IdIn(body["itemId"]));
  // The entry's own duration goes before the definition's: 24 hours on the entry give 24, while 0
  // gives the standard time.
  const auto lasting = [&](TimeSpan standard) {
    return entry.durationHours > 0 ? TimeSpan::FromHours(entry.durationHours) : standard;
  };
  UniqueId piece;
  if (const Def<TimedGearData> gear = FindGear(entry.itemId)) {
    piece = ledger.GrantGear(*gear, lasting(gear->Duration()), entry.requiredTier);
    PutOnChosenTank(ledger.user, entry.itemId, piece);
  } else if (const auto pass = Catalogue::Current().unlimitedEnergyPacks.Get(entry.itemId)) {
    std::optional<DateTime>& end = ledger.user.freeEnergyEndingDate;
    // A running pass is extended, and an expired one starts from now. At 12:00, a 24-hour pass on
    // top of one that ends at 15:00 lasts until 15:00 tomorrow.
    end = std::max(end.value_or(ledger.now), ledger.now) + lasting(pass->Duration());
  } else {
    throw Refusal{"this entry cannot be used up"};
  }

  // A copy, so that the active ids set on it reach the answer but not the ledger. After an energy
  // pass the piece is empty, and so are all four ids.
  UserProfile told = ledger.user;
  told.activeDecalId = told.activePatternId = told.activeDroneId = told.activeTrailId = piece;
  return Json::Object{{"user", WriteUserProfile(told)}};
}

Json WatchedAd(Ledger& ledger, const Json& body) {
  const auto& placements = Catalogue::Current().userProfileData->AdsPlacements();
  const auto found = std::ranges::find(placements, IdIn(body["adid"]), &AdsPlacementData::UniqueId);
  if (found == placements.end()) throw Refusal{"no such placement"};
  const AdsPlacementData& placement = **found;

  // The first view of a placement creates its state here.
  UserAdState& state = ledger.user.adsStates[placement.UniqueId()];
  // Must come before the increment, so that this view counts towards whichever cycle RollOver
  // leaves in place.
  placement.RollOver(state.cycleStartDate, state.cycleCount, ledger.now);
  ++state.cycleCount;
  for (const auto& change : placement.Rewards()) ledger.Apply(*change);
  // Of the placement's ammo only the kind that the request names is added. If none matches, the
  // other rewards still stand.
  for (const auto& [ammo, amount] : placement.Ammos()) {
    if (IdOf(ammo) == IdIn(body["ammoid"]))
      Ledger::Add(ledger.user.ammoCollection[IdOf(ammo)], amount);
  }
  return {};
}

// The reply to fixedTankGiveReward is fixed and touches no record.
const Routes kInventoryRoutes("metagame.userHandler",
                              {
                                  {"getInventory", GetInventory},
                                  {"watchedAd", Booked(WatchedAd)},
                                  {"fixedTankGiveReward",
                                   Always(R"({"fixedTankGiveReward": true})")},
                              });
const Routes kItemRoutes("metagame.storeHandler",
                         {{"consumeInventoryItem", Booked(ConsumeInventoryItem)}});

}  // namespace
}  // namespace LocalServer
