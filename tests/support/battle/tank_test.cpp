/*
 * Opens a bare range that stands in for the match. Definitions are written as JSON and installed,
 * and `AddTank` builds equipped tanks from them. The range listens to each tank: a shot goes
 * through `OnFired`, which registers what it hits, and a received hit through `OnHit`, which
 * decides on a kill. `Open` comes before `AddTank`, which looks its models up in the catalogue.
 */
#include "support/battle/tank_test.h"

namespace {

// Each part gets one upgrade, with an id made from both names, as in `TestId("Scoutmuzzle")`.
// `more` goes into the object as it is, so it must be empty or end with a comma.
std::string TankDefinition(std::string_view name, int shells, std::string_view more = "") {
  std::string parts;
  for (std::string_view part : {"muzzle", "turret", "chassis", "track", "engine"}) {
    parts += fmt::format(R"({}"_{}": {{"_upgrades": [{{"_uniqueId": "{}"}}]}})",
                         parts.empty() ? "" : ",", part, TestId(fmt::format("{}{}", name, part)));
  }
  // Multipliers of 1 leave the base damage as it is from every side.
  return fmt::format(R"({{"name": "{}", "_tier": 1, "_parts": {{{}}}, {}
    "_baseAttributes": {{"_turnForce": 9000, "_force": 900, "_forwardFriction": 3,
      "_rotationFriction": 5, "_roundsPerMinute": 30, "_turretSpeed": 90, "_totalEnergy": 1000,
      "_baseDamage": 100, "_frontDamageMultiplier": 1, "_backDamageMultiplier": 1,
      "_sideDamageMultiplier": 1, "_lowEnergyDamageMultiplier": 1, "_fullEnergyDamageMultiplier": 1,
      "_frontArmorMultiplier": 1, "_sideArmorMultiplier": 1, "_backArmorMultiplier": 1,
      "_zoomLevel": 2, "_shells": {}}}}})",
                     name, parts, more, shells);
}

}  // namespace

TankRange& TankRange::Open(std::vector<DefinitionFile> files) {
  constexpr std::string_view kMachineGun = R"("_accessoryWeaponType": "MachineGun",
    "_baseAccessoryWeaponAttributes": {"_damage": 12.5, "_bulletCapacity": 2.9,
      "_bulletReplacementTime": 3, "_attackInterval": 0.25},)";
  files.push_back({"RankData", R"([{"name": "Private"}])"});
  files.push_back({"FlagData", R"([{"name": "Flag"}])"});
  files.push_back({"TankData", fmt::format("[{}, {}]", TankDefinition("Scout", 1),
                                           TankDefinition("Drum", 3, kMachineGun))});
  files.push_back({"AmmoData", R"([{"name": "Shell", "_standard": true},
    {"name": "Heavy", "_limit": 9, "_damageMultiplier": {"_scale": 1.5}, "_armorPenetration": 0.1},
    {"name": "Bullet", "_subWeaponStandard": true, "_weaponType": "MachineGun"},
    {"name": "Tracer", "_weaponType": "MachineGun", "_damageMultiplier": {"_scale": 2}}])"});
  InstallDefinitions(std::move(files));

  auto& range = World::Current().Create("Range").AddComponent<TankRange>();
  // Also the place where tanks come back, as `SelectSpawnPoint` returns this object.
  range.Object().SetPosition({50, 0, 50});
  range.Object().SetRotation(Yaw(90));
  CurrentImplementation<TankSession>::Set(range);
  return range;
}

TankController& TankRange::AddTank(Vector3 position, float yaw, std::string_view model) {
  const auto item = Catalogue::Current().Find<TankData>(model)->CreateItem();
  for (TankPartName part : kMainTankParts) item->PartsUpgrades().Set(part, 1);
  // `_nextId` rises only below, in the battle profile, so both profiles share a number: 1 for the
  // first tank.
  const auto owner = std::make_shared<User::Profile>(TestId(std::to_string(_nextId)));
  owner->SetEquippedTanks({item});
  owner->SetEquippedTank(item);

  TankController& tank = TankController::Create(*item->Data(), position, Yaw(yaw));
  tank.SetUserProfile(
      std::make_shared<TankNetwork::BattleProfile>(_nextId++, owner, GameTeam::None));
  tank.SetTank(item);
  tank.Reset();
  tank.EventFired.Bind(this, &TankRange::OnFired);
  tank.EventHitReceived.Bind(this, &TankRange::OnHit);
  return tank;
}

SceneObject& TankRange::AddWall(Vector3 center, Vector3 size, int layer) {
  SceneObject& wall = World::Current().Create("Wall");
  wall.layer = layer;
  wall.SetPosition(center);
  wall.AddComponent<BoxCollider>().size = size;
  return wall;
}

TankController* TankRange::TankControllerFromId(int16_t id) const {
  for (TankController* tank : Object().GetWorld().FindAll<TankController>()) {
    if (tank->UserId() == id) return tank;
  }
  return nullptr;
}

void TankRange::OnFired(TankController& who, const Def<AmmoData>& ammo) {
  // The hit is registered within this call, and a miss only skips that: the shooter's client part
  // below runs either way.
  if (const Shot shot = who.Fire(); !shot.Missed())
    shot.target->ServerRegisterUserShot(who, ammo, shot.hitPosition, shot.hitNormal, shot.hitArea);
  who.ClientFiredShot(ammo);
}

void TankRange::OnHit(TankController& target, Hit& hit) {
  // A wreck can be hit again, and must not be killed twice.
  if (target.Energy() > 0 || target.IsKilled()) return;
  target.ServerRegisterUserKilled(hit.Attacker(), true);
  // Offline, this side has to play the client's part too.
  if (offline) target.ClientKilled(&hit.Attacker(), false, true);
}
