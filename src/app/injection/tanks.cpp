/*
 * Writes the store's tanks into the catalogue, along with their part upgrades and tech tree nodes.
 * InjectTank first refuses entries with unusable base values, then sets the tank's own fields, and
 * after that goes down to the parts and nodes, which are reported to the frame one by one. The
 * order matters because WriteUpgrade works out forces from the base attributes that InjectTank has
 * just set.
 */
#include "app/injection/sections.h"
#include "data/tanks/tank_data.h"

namespace Injection {
namespace {

// Builds a complete set of attributes, so nothing of the tank's former base values remains. The
// damage multipliers that are not taken from the entry are 1, which leaves a product unchanged.
TankAttributes AttributesOf(const Server::Tank& entry) {
  return {{._turnForce = entry.turnForce,
           ._force = entry.force,
           ._forwardFriction = entry.forwardFriction,
           ._rotationFriction = entry.rotationFriction,
           ._roundsPerMinute = entry.roundsPerMinute,
           ._turretSpeed = entry.turretSpeed,
           ._totalEnergy = entry.totalEnergy,
           ._baseDamage = entry.baseDamage,
           ._frontDamageMultiplier = 1,
           ._backDamageMultiplier = 1,
           ._sideDamageMultiplier = 1,
           ._lowEnergyDamageMultiplier = 1,
           ._fullEnergyDamageMultiplier = 1,
           ._frontArmorMultiplier = entry.frontArmorMultiplier,
           ._sideArmorMultiplier = entry.sideArmorMultiplier,
           ._backArmorMultiplier = entry.rearArmorMultiplier,
           ._zoomLevel = 1,
           ._shells = 1}};
}

void WriteUpgrade(const TankData& tank, TankPartUpgrade& step, const Server::Upgrade& entry) {
  // The document states movement as the screens show it. The tank turns faster in the same ratio.
  const TankAttributes& base = tank.BaseAttributes();
  // Solves movement = force / (friction * mass) * SpeedToMovement for the force. With an increase
  // of 2, friction 3, mass 10 and a factor of 5, the force is 2 * 3 * 10 / 5 = 12. If the base
  // turn force is 50 and the base force 100, the turn force below grows by 50 / 100 * 12 = 6.
  const float force =
      entry.movementIncrease * base.ForwardFriction() * tank.Mass() / TankData::SpeedToMovement;
  const auto biased = ScaleBias::Biased;

  // Starts from the step's present change, so that attributes not assigned below keep their
  // values.
  TankAttributesChange change = step.AttributesChange();
  change._turnForce = biased(base.TurnForce() / base.Force() * force);
  change._force = biased(force);
  change._roundsPerMinute = biased(entry.fireSpeedIncrease);
  change._totalEnergy = biased(entry.armorIncrease);
  change._baseDamage = biased(entry.attackIncrease);
  step.SetAttributesChange(change);
  step.SetAccessoryWeaponAttributes({biased(entry.damage), biased(entry.bulletCapacity),
                                     biased(entry.bulletReplacementTime),
                                     biased(entry.attackInterval)});
  MergePrice(step, entry.purchaseInfo);
}

void InjectUpgrades(Frame& frame, TankData& tank, TankPartName name,
                    const std::vector<Server::Upgrade>& entries) {
  TankPart& part = tank.Parts()[name];
  // A differing count is logged but does not stop the work; the entries that match are still
  // written. An empty list is passed over without a message.
  if (!entries.empty() && std::ssize(entries) != part.Count())
    Log::Info("Update level count differs for {}({}) : {} expected {}", tank.Name(), part.Title(),
              entries.size(), part.Count());

  for (int i = 0; i < std::ssize(entries); ++i) {
    const Server::Upgrade& entry = entries[i];
    // Levels count from 1 while i counts from 0. For levels 1, 2, 4 the third entry draws this
    // warning, since 3 was expected, and is then still looked up as level 4.
    if (entry.level != i + 1) Log::Warning("Upgrade json {} level {} out of order", entry.id, i);
    TankPartUpgrade* step = part.Get(entry.level);
    // Level and id must both agree. Otherwise the entry is skipped, so that its values do not land
    // on a different upgrade.
    if (!step || step->UniqueId() != entry.id) {
      Log::Warning("Upgrade json {} not matched", entry.id);
      continue;
    }
    WriteUpgrade(tank, *step, entry);
    frame.Report(*step);
  }
}

void InjectParts(Frame& frame, TankData& tank, const Server::Upgrades& upgrades) {
  InjectUpgrades(frame, tank, TankPartName::Muzzle, upgrades.muzzle);
  InjectUpgrades(frame, tank, TankPartName::Turret, upgrades.turret);
  InjectUpgrades(frame, tank, TankPartName::Chassis, upgrades.chassis);
  InjectUpgrades(frame, tank, TankPartName::Track, upgrades.track);
  InjectUpgrades(frame, tank, TankPartName::Engine, upgrades.engine);
  InjectUpgrades(frame, tank, TankPartName::AccessoryWeapon, upgrades.accessoryWeapon);
}

// Nodes are found by id alone, so their order in the entry does not matter. An unknown id is
// reported and the remaining nodes are still handled.
void InjectNode(Frame& frame, TankData& tank, const Server::TechTreeNode& entry) {
  TechTreeNode* node = tank.TechTreeInfo().Find(entry.id);
  if (!node) return WarnNotFound("Tank Tech Node", entry.id);
  MergePrice(*node, entry.purchaseInfo);
  frame.Report(*node);
}

bool InjectTank(Frame& frame, TankData& tank, const Server::Tank& entry) {
  // Speed, turning and reloading divide by these.
  if (entry.force <= 0 || entry.forwardFriction <= 0 || entry.roundsPerMinute <= 0)
    return Unsound(tank.UniqueId(),
                   "its force, forwardFriction and roundsPerMinute must be above 0");

  const Catalogue& catalogue = frame.catalogue;
  // Stands in for absent requirements, so a tank whose entry names none ends up with an empty list
  // and not with its former one.
  const std::vector<UniqueId> none;
  tank.SetTier(entry.tier);
  tank.SetBaseAttributes(AttributesOf(entry));
  tank.SetBaseAccessoryWeaponAttributes(
      {entry.damage, entry.bulletCapacity, entry.bulletReplacementTime, entry.attackInterval});
  MergePrice(tank, entry.purchaseInfo);
  tank.SetUnlockedRank(catalogue.GetUnlockedRankData(entry.rankUnlocked));
  tank.SetMedalsRequirements(FindAll(catalogue.medals, entry.medalsRequirements.value_or(none)));
  tank.SetActivityRequirements(
      FindAll(catalogue.activityDatas, entry.activityRequirements.value_or(none)));
  tank.SetRequiresPremium(entry.requiresPremium);
  // Must follow SetBaseAttributes: WriteUpgrade reads the base forces and friction back from the
  // tank and divides by the base force.
  InjectParts(frame, tank, entry.upgrades);
  for (const Server::TechTreeNode& node : entry.techTree) InjectNode(frame, tank, node);
  return true;
}

}  // namespace

void InjectTanks(Frame& frame, const Document& document) {
  frame.Apply(document.store.tank, frame.catalogue.tanks, "TankData",
              std::bind_front(InjectTank, std::ref(frame)));
}

}  // namespace Injection
