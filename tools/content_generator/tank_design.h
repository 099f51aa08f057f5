#pragma once

#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/fields/fields.h"
#include "engine/math/color.h"

namespace ContentGenerator {

enum class TankRole { Light, Medium, Heavy, Hunter };
enum class TurretStyle { Dome, Drum, Box, Wedge };
enum class GunStyle { Plain, Brake, Sleeve, Twin };
enum class SecondWeapon { Null, MachineGun, RocketLauncher };
enum class TankExtra {
  Skirts,
  Barrels,
  Crates,
  Log,
  Plough,
  Bricks,
  Exhausts,
  Basket,
  Radar,
  Smoke
};

// What is decided about a tank, in designs/tanks.json. Its numbers, model and picture follow.
struct TankDesign {
  // As it stands in paths and in the names of texts.
  std::string Key() const;
  std::string VisualPath() const { return "tanks/" + Key() + "/visual"; }
  std::string GaragePath() const { return "tanks/" + Key() + "/garage"; }
  std::string PicturePath() const { return "sprites/tanks/" + Key(); }

  std::string name;
  std::string id;  // Set only if code names the tank.
  int tier = 1;
  TankRole role = TankRole::Medium;
  bool premium = false;
  int shreds = 0;  // For a tank that also costs tank shreds.
  std::string rank;
  std::string medal;                // The medal of the challenge that must be won first.
  std::vector<std::string> skills;  // One for each branch of the tech tree.
  SecondWeapon weapon = SecondWeapon::Null;
  std::string weaponSkill;

  Color paint, trim;
  TurretStyle turret = TurretStyle::Box;
  GunStyle gun = GunStyle::Plain;
  int wheels = 5;
  std::vector<TankExtra> extras;

  FIELDS(name, id, tier, role, premium, shreds, rank, medal, skills, weapon, weaponSkill, paint,
         trim, turret, gun, wheels, extras)
};

inline std::string TankDesign::Key() const {
  std::string key = name;
  key.front() |= 'a' - 'A';
  return key;
}

}  // namespace ContentGenerator
