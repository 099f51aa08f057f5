/*
 * Writes tanks and the timed gear for them, namely decals, patterns, trails and drones, into the
 * store section. WriteTanks makes one map per kind, and TankOf nests the upgrades of each part and
 * the tech tree in the tank's record. GearOf fills the fields that the gear records have in
 * common; trails use it alone, while CustomOf and DroneOf start from its result and add their own.
 * Part upgrades are written from the Bias of an attribute change, gear from its Scale.
 */
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_data.h"
#include "local_server/game_data/sections.h"

namespace LocalServer {
namespace {

// Makes the list of upgrade steps for one part. The tank is needed as well, because the same force
// moves tanks of different mass and friction differently.
std::vector<Metagame::Upgrade> UpgradesOf(const TankData& tank, const TankPart& part) {
  // A step stores its gain as force, but the document wants movement, so the force is divided by
  // what one unit of movement takes. With friction 2, mass 10 and SpeedToMovement 4 that is 5, and
  // a force of 15 becomes a movement increase of 3. Friction and mass must not be zero, or the
  // division below has no usable result.
  const float forcePerMovement =
      tank.BaseAttributes().ForwardFriction() * tank.Mass() / TankData::SpeedToMovement;
  // The level comes from a step's place in its part, starting at 1, so inserting a step renumbers
  // those after it.
  int level = 0;
  return ConvertAll(part, [&](const TankPartUpgrade& step) {
    const TankAttributesChange& change = step.AttributesChange();
    const AccessoryWeaponAttributes& weapon = step.AccessoryWeaponAttributes();
    return Metagame::Upgrade{.id = step.UniqueId(),
                             .level = ++level,
                             .armorIncrease = change.TotalEnergy().Bias(),
                             .attackIncrease = change.BaseDamage().Bias(),
                             .movementIncrease = change.Force().Bias() / forcePerMovement,
                             .fireSpeedIncrease = change.RoundsPerMinute().Bias(),
                             .damage = weapon.Damage().Bias(),
                             .bulletCapacity = weapon.BulletCapacity().Bias(),
                             .bulletReplacementTime = weapon.BulletReplacementTime().Bias(),
                             .attackInterval = weapon.AttackInterval().Bias(),
                             .purchaseInfo = PriceOf(step.BaseStoreInfo())};
  });
}

// Each part is numbered on its own, so every list starts again at level 1.
Metagame::Upgrades UpgradesOf(const TankData& tank) {
  const TankParts& parts = tank.Parts();
  return {.muzzle = UpgradesOf(tank, parts.Muzzle()),
          .turret = UpgradesOf(tank, parts.Turret()),
          .chassis = UpgradesOf(tank, parts.Chassis()),
          .engine = UpgradesOf(tank, parts.Engine()),
          .track = UpgradesOf(tank, parts.Track()),
          .accessoryWeapon = UpgradesOf(tank, parts.AccessoryWeapon())};
}

// The nodes are published as a flat list, and dependsOnId is what links a node to its parent.
Metagame::TechTreeNode NodeOf(const TechTreeNode& node) {
  return {.id = node.UniqueId(),
          .level = node.Depth(),
          .dependsOnId = IdOf(node.Parent()),
          .purchaseInfo = PriceOf(node.BaseStoreInfo())};
}

// The values of the accessory weapon lie flat beside those of the tank: damage belongs to the
// weapon, baseDamage to the tank itself. These are base values, with the upgrades listed
// separately and not added in.
Metagame::Tank TankOf(const TankData& tank) {
  const TankAttributes& base = tank.BaseAttributes();
  const AccessoryAttributes& weapon = tank.BaseAccessoryWeaponAttributes();
  return {.tier = tank.Tier(),
          .turnForce = base.TurnForce(),
          .force = base.Force(),
          .forwardFriction = base.ForwardFriction(),
          .rotationFriction = base.RotationFriction(),
          .roundsPerMinute = base.RoundsPerMinute(),
          .turretSpeed = base.TurretSpeed(),
          .totalEnergy = base.TotalEnergy(),
          .baseDamage = base.BaseDamage(),
          .frontArmorMultiplier = base.FrontArmorMultiplier(),
          .sideArmorMultiplier = base.SideArmorMultiplier(),
          .rearArmorMultiplier = base.BackArmorMultiplier(),
          .damage = weapon.Damage(),
          .bulletCapacity = weapon.BulletCapacity(),
          .bulletReplacementTime = weapon.BulletReplacementTime(),
          .attackInterval = weapon.AttackInterval(),
          .purchaseInfo = PriceOf(tank.BaseStoreInfo()),
          .upgrades = UpgradesOf(tank),
          .techTree = ListOf(tank.TechTreeInfo().AllNodes(), NodeOf),
          .rankUnlocked = IdOf(tank.UnlockedRank()),
          .medalsRequirements = IdsOf(tank.MedalsRequirements()),
          .activityRequirements = IdsOf(tank.ActivityRequirements()),
          .requiresPremium = tank.RequiresPremium()};
}

// Entry cannot be deduced from the argument, so callers name it. It needs no common base class,
// only members with the names used here.
template <class Entry>
Entry GearOf(const TimedGearData& gear) {
  const TankAttributesChange& change = gear.AttributesChange();
  Entry entry;
  entry.armorIncrease = change.TotalEnergy().Scale();
  entry.attackIncrease = change.BaseDamage().Scale();
  // Needs no conversion like the one in UpgradesOf: movement is force divided by a constant, so
  // scaling one scales the other alike. At 5 force per movement, going from 100 to 110 force is
  // going from 20 to 22 movement, a tenth more in both.
  entry.movementIncrease = change.Force().Scale();
  entry.fireSpeedIncrease = change.RoundsPerMinute().Scale();
  // Keeps the fraction, unlike the hours of a pack: 90 minutes are written as 1.5.
  entry.durationHours = static_cast<float>(gear.Duration().TotalHours());
  entry.purchaseInfo = PriceOf(gear.BaseStoreInfo());
  entry.rankUnlocked = IdOf(gear.UnlockedRank());
  entry.availableInChests = gear.AvailableInChests();
  entry.affectedByVIP = gear.AffectedByVIP();
  entry.rarity = gear.Rarity();
  entry.isNew = gear.IsNew();
  return entry;
}

Metagame::Custom CustomOf(const TankCustomsData& custom) {
  auto entry = GearOf<Metagame::Custom>(custom);
  entry.startDate = custom.StartDateStr();
  entry.endDate = custom.EndDateStr();
  return entry;
}

// A drone has two sets of attributes. GearOf writes those from AttributesChange, and the fields
// that start with base come from BaseAttributesChange, with baseFireSpeedIncrease taken from its
// RoundsPerMinute.
Metagame::Drone DroneOf(const DronePowerUpData& drone) {
  const DroneAttributes& base = drone.BaseAttributesChange();
  auto entry = GearOf<Metagame::Drone>(drone);
  entry.baseMoveSpeed = base.MoveSpeed();
  entry.baseVisualAreaRadius = base.VisualAreaRadius();
  entry.baseAttackIncrease = base.AttackIncrease();
  entry.baseFireSpeedIncrease = base.RoundsPerMinute();
  entry.basePowerIncrease = base.PowerIncrease();
  entry.requiresPremium = drone.RequiresPremium();
  return entry;
}

}  // namespace

void WriteTanks(const Catalogue& catalogue, Metagame::Document& document) {
  Metagame::Store& store = document.store;
  store.tank = MapOf(catalogue.tanks, TankOf);
  store.decal = MapOf(catalogue.tankDecals, CustomOf);
  store.pattern = MapOf(catalogue.tankPatterns, CustomOf);
  // Trails have no fields beyond the common ones, so the template is passed directly, with its
  // type spelled out to make it one concrete function.
  store.trail = MapOf(catalogue.tankTrailDatas, GearOf<Metagame::Trail>);
  store.drone = MapOf(catalogue.dronePowerUps, DroneOf);
}

}  // namespace LocalServer
