/*
 * Turns the type and id of an order into a Ware, which holds the price and a `deliver` function
 * that hands the thing over later. FindWare picks a finder by the type; the finder checks the
 * player's present state and throws a Refusal for what he cannot have. The finders grant nothing
 * themselves. Their `deliver` functions hold the Ledger by reference, and those for steps and
 * nodes also reach into a tank's record, so they must run while both are still in place.
 */
#include "local_server/economy/wares.h"

#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/packs/pack_item_data.h"
#include "data/store/finish_early.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "local_server/economy/offers.h"
#include "local_server/economy/pack_sale.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses;
using Role = Metagame::CommanderRoleResult;

const Refusal kUnknown{"no such item"},
    kOutOfTurn{"item mismatch: owned already, or not the next step"};

// Turns a missing definition into a refusal, so that a finder can use the result without a check
// of its own.
template <class T>
Def<T> Required(Def<T> data) {
  if (!data) throw kUnknown;
  return data;
}

// The pointers must stay in the order in which PerTankPart keeps the parts. The result refers into
// `levels`, so writing to it changes the player's record.
int& LevelOf(UserPartsLevels& levels, TankPartName part) {
  const PerTankPart<int*> places{&levels.muzzle, &levels.turret, &levels.chassis,
                                 &levels.track,  &levels.engine, &levels.accessoryWeapon};
  return *places[part];
}

Ware Tank(Ledger& ledger, UniqueId id) {
  const Def<TankData> tank = Required(Catalogue::Current().tanks.Get(id));
  // A tank can be owned only once. Its ware therefore leaves `repeatable` false, unlike packs and
  // gear.
  if (ledger.Tank(id)) throw kOutOfTurn;
  return {tank->BaseStoreInfo(), [&ledger, tank] { ledger.Grant(*tank->CreateItem()); }};
}

// Gear is granted for a duration, so owning it already is no obstacle and it can be ordered again.
Ware Gear(Ledger& ledger, UniqueId id) {
  const Def<TimedGearData> gear = Required(FindGear(id));
  return {.price = gear->BaseStoreInfo(),
          .deliver = [&ledger, gear] { ledger.GrantGear(*gear, gear->Duration()); },
          .repeatable = true};
}

Ware PackOfOffer(Ledger& ledger, UniqueId id) {
  // `false` says that this is no purchase with real money, so the feature that sells the pack may
  // refuse it here.
  const OfferedPack offered = OfferedPacks::Find(ledger, id, false);
  return {.price = Required(offered.pack)->BaseStoreInfo(),
          .deliver = [&ledger, offered] { DeliverOffered(ledger, offered); },
          .repeatable = true};
}

Ware Pack(Ledger& ledger, UniqueId id) {
  const Def<PackItemData> pack = Catalogue::Current().packs.Get(id);
  // An id outside the catalogue may still be one under which a feature sells a pack.
  if (!pack) return PackOfOffer(ledger, id);
  bool soldOut = false;
  OnPackWanted::Run(ledger, *pack, soldOut);
  if (soldOut) throw Refusal{"this pack is sold out"};
  // Delivery uses the default terms, in which no price has been agreed. A coupon's pack thus still
  // needs its coupon at that moment.
  return {.price = pack->BaseStoreInfo(),
          .deliver = [&ledger, pack] { DeliverSoldPack(ledger, pack); },
          .repeatable = true};
}

Ware PartStep(Ledger& ledger, UniqueId id) {
  for (UserTank& owned : ledger.user.tanks) {
    const Def<TankData> tank = Catalogue::Current().tanks.Get(owned.tankId);
    const auto* step = tank ? tank->Parts().AllUpgrades().Find(id) : nullptr;
    if (!step) continue;
    int& level = LevelOf(owned.partsLevels, step->Name);
    // Only the very next step is sold: at level 3 step 4 passes, while steps 3 and 5 are refused.
    if (step->Level != level + 1) throw kOutOfTurn;
    return {.price = tank->Parts()[step->Name][step->Level].BaseStoreInfo(),
            .deliver =
                [&ledger, &level] {
                  ++level;
                  OnPartUpgraded::Run(ledger);
                },
            .freeToFinish = IsPartUpgradeFreeToFinish(id),
            .owner = owned.tankId};
  }
  throw kUnknown;
}

Ware TechNode(Ledger& ledger, UniqueId id) {
  const auto [tank, node] = FindNode(ledger, id);
  // A node needs its parent first; a node without a parent is open from the start.
  if (HasResearched(tank, id) || (node.Parent() && !HasResearched(tank, node.Parent()->UniqueId())))
    throw kOutOfTurn;
  const auto research = [&tank, &node, id] {
    tank.techUpgrades.push_back({id});
    // The first skill that is researched becomes the tank's chosen one. Later skills leave that
    // choice alone.
    if (node.Skill() && !tank.techSkill) tank.techSkill = id;
  };
  return {.price = node.BaseStoreInfo(),
          .deliver = research,
          .tank = &tank,
          .freeToFinish = IsResearchFreeToFinish(tank.tankId)};
}

// A commander rises through the levels of his star, and then to the next star. A loan of him stays
// as it is.
Ware Promotion(Ledger& ledger, const CommanderStep& step, const Role& after, bool isNext) {
  if (!isNext) throw kOutOfTurn;
  // Replaces the commander's permanent entry instead of editing it. This also serves a player who
  // does not have him yet: nothing is erased, and the new entry is his first.
  const auto promote = [&ledger, after] {
    std::vector<Role>& roles = ledger.user.userCommanders;
    std::erase_if(roles,
                  [&](const Role& role) { return role.roleId == after.roleId && !role.expiresAt; });
    roles.push_back(after);
    OnCommanderTrained::Run(ledger);
  };
  return {.price = step.BaseStoreInfo(),
          .deliver = promote,
          .hastenedByVip = false,
          .owner = after.roleId};
}

Ware StarOrLevel(Ledger& ledger, UniqueId id) {
  for (const Def<CommanderData>& commander :
       Required(Catalogue::Current().userProfileData)->CommanderDatas()) {
    const auto& roles = ledger.user.userCommanders;
    const auto role = std::ranges::find_if(
        roles, [&](const Role& each) { return each.roleId == IdOf(commander) && !each.expiresAt; });
    // A commander who is not owned counts as star 0, level 0, so his first purchase is star 1.
    const int star = role == roles.end() ? 0 : role->star,
              level = role == roles.end() ? 0 : role->level;
    // Tells whether the current star has no level left, and is set when the loop passes that star.
    // The stars must therefore be listed in rising order. On star 2 at level 2 of 3, level 3 still
    // exists and star 3 is refused; at level 3 it is sold. Without the commander no star matches,
    // and it stays true.
    bool isLastLevel = true;
    for (const CommanderQualityData& each : commander->StarList()) {
      // A new star brings its first level along, or level 0 if it has none.
      if (each.UniqueId() == id)
        return Promotion(ledger, each,
                         {IdOf(commander), each.Level(),
                          each.LevelList().empty() ? 0 : each.LevelList()[0].Level()},
                         commander->Enable() && each.Level() == star + 1 && isLastLevel);
      // A level is sold only within the star that the player has now.
      if (const CommanderLevelData* next = each.LevelList().Find(id))
        return Promotion(ledger, *next, {IdOf(commander), each.Level(), next->Level()},
                         each.Level() == star && next->Level() == level + 1);
      if (each.Level() == star)
        isLastLevel = std::ranges::none_of(each.LevelList(), [level](const CommanderStep& next) {
          return next.Level() == level + 1;
        });
    }
  }
  throw kUnknown;
}

}  // namespace

bool HasPartToUpgrade(const Ledger& ledger) {
  // The tank is taken by value because LevelOf needs a record that it could change.
  return std::ranges::any_of(ledger.user.tanks, [](UserTank owned) {
    const Def<TankData> tank = Catalogue::Current().tanks.Get(owned.tankId);
    return tank && std::ranges::any_of(tank->Parts().AllUpgrades(), [&](const auto& step) {
             return step.Level > LevelOf(owned.partsLevels, step.Name);
           });
  });
}

Ware FindWare(Ledger& ledger, std::string_view type, UniqueId id) {
  if (type == "tank") return Tank(ledger, id);
  if (type == "upgrade") return PartStep(ledger, id);
  if (type == "techUpgrade") return TechNode(ledger, id);
  if (type == "pack") return Pack(ledger, id);
  // Stars and levels share one finder, as the id alone tells them apart.
  if (type == "commanderUpstar" || type == "commanderUpgrade") return StarOrLevel(ledger, id);
  if (type == "decal" || type == "pattern" || type == "drone" || type == "trail")
    return Gear(ledger, id);
  throw kUnknown;
}

// The ledger is const, yet the tank in the result can be changed, which TechNode relies on. Tanks
// without a definition are passed over.
OwnedNode FindNode(const Ledger& ledger, UniqueId id) {
  for (UserTank& owned : ledger.user.tanks) {
    const Def<TankData> tank = Catalogue::Current().tanks.Get(owned.tankId);
    if (const TechTreeNode* node = tank ? tank->TechTreeInfo().AllNodes().Get(id) : nullptr)
      return {owned, *node};
  }
  throw kUnknown;
}

bool HasResearched(const UserTank& tank, UniqueId node) {
  return std::ranges::count(tank.techUpgrades, node, &UserTechUpgrade::upgradeId) > 0;
}

// The first catalogue that knows the id wins. Null comes back if none does, and Gear turns that
// into a refusal.
Def<TimedGearData> FindGear(UniqueId id) {
  const Catalogue& all = Catalogue::Current();
  if (const auto decal = all.tankDecals.Get(id)) return decal;
  if (const auto pattern = all.tankPatterns.Get(id)) return pattern;
  if (const auto drone = all.dronePowerUps.Get(id)) return drone;
  return all.tankTrailDatas.Get(id);
}

}  // namespace LocalServer
