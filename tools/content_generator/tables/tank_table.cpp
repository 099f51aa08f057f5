// Every tank is the first one, times the growth of its tier and the character of its role.
#include "content_generator/tables/tables.h"

namespace ContentGenerator {
namespace {

using Object = Json::Object;

// The frictions and the mass are also factors of the forces in TankEntry, so a change here leaves
// the intended speeds as they are and scales the forces instead.
constexpr double kMass = 30, kForwardFriction = 3, kRotationFriction = 4;
// The values of a Medium tank of tier 1, whose factors are all 1.
constexpr double kFirstEnergy = 600, kFirstDamage = 100, kFirstPrice = 1500;
// The growth of the tanks' power from one tier to the next. It is more than the difference between
// light and heavy tanks, so that the weakest tank of a tier beats the strongest of the tier below.
constexpr double kPowerPerTier = 1.55;
constexpr double kPricePerTier = 4, kPricePerStep = 1.6, kSoftPerHard = 100;

// Energy x damage x rate of fire is about the same for all; the slow ones get a little more.
struct Character {
  // `energy`, `damage` and `price` are factors on the first tank's values; the others go into the
  // attributes as they are or, for `speed` and `turnRate`, by way of a force. CharacterOf fills
  // them by position, so their order matters.
  double energy, damage, roundsPerMinute, speed, turnRate, turretSpeed, frontArmor, price;
};

Character CharacterOf(TankRole role) {
  switch (role) {
    case TankRole::Light:
      return {0.85, 0.85, 27, 12.5, 115, 120, 0.95, 1.1};
    case TankRole::Medium:
      return {1, 1, 20, 10, 90, 90, 0.9, 1};
    case TankRole::Heavy:
      return {1.25, 1.25, 14, 8, 70, 65, 0.8, 1.3};
    case TankRole::Hunter:
      return {0.85, 1.55, 14, 9.5, 80, 60, 0.9, 1.2};
  }
  // Each role has returned by now. A new role needs a case of its own, since reaching this line is
  // undefined behaviour.
  std::unreachable();
}

// Marks an amount that is added to an attribute, unlike the `_scale` in Gains, which is a factor.
Json Bias(Json value) { return Object{{"_bias", std::move(value)}}; }

// Hours, minutes and seconds, with at least two digits each: 7680 seconds become "02:08:00".
std::string Duration(int seconds) {
  return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

Json Camera(float near, float far, float low, float high, float lookAt) {
  return Object{{"_minDistance", near},
                {"_maxDistance", far},
                {"_minYDistance", low},
                {"_maxYDistance", high},
                {"_posOffset", Json::Array{0, lookAt, 0}}};
}

// Works out a tank's base figures once, in its fields, and lets Make put them together with what
// the design says. It keeps only a reference to the design, which must outlive it.
class TankEntry {
 public:
  explicit TankEntry(const TankDesign& design) : _design(design) {}

  Json Make() const {
    const std::string key = "tank." + _design.Key();
    // A design without an id of its own gets one from its name and an empty piece.
    Json tank = Object{{"name", _design.name},
                       {"_uniqueId", _design.id.empty() ? Id("") : _design.id},
                       {"_templateAssetId", Id("template")},
                       {"_title", key},
                       {"_tankIntroduction", key + ".story"},
                       {"_tankType", fmt::format("tank.role.{}", EnumName(_design.role))},
                       {"_tankOrigin", fmt::format("tank.origin.{}", _design.tier)},
                       {"_tankServicePeriod", fmt::format("tank.period.{}", _design.tier)},
                       {"_thumbnail", _design.PicturePath()},
                       {"_tierThumbnail", fmt::format("sprites/tiers/{}", _design.tier)},
                       {"_tankColor", CardColors()},
                       {"_templateVisual", _design.VisualPath()},
                       {"_garageTemplate", _design.GaragePath()},
                       {"_shieldScale", Json::Array{8.2, 6.4, 8.2}},
                       {"_shieldOffset", Json::Array{0, 0.9, 0}},
                       {"_garageCamera", Camera(11, 13, 4, 35, 1.2f)},
                       {"_inGameCamera", Camera(11, 15, 5, 8, 2.5f)},
                       {"_tier", _design.tier},
                       {"_unlockedRank", _design.rank},
                       {"_requiresPremium", _design.premium},
                       {"_storeInfo", Price()},
                       {"_mass", kMass},
                       {"_baseAttributes", Attributes()},
                       {"_parts", Parts()},
                       {"_upgradeAttributeGain", Object{{"_attributeGainList", Gains()}}},
                       {"_techTree", Object{{"_nodes", TechNodes()}}}};
    if (!_design.medal.empty()) tank.Set("_medalRequirements", Json::Array{_design.medal});
    // This must come after the object is built, because the second weapon adds a part to `_parts`.
    if (_design.weapon != SecondWeapon::Null) AddSecondWeapon(tank);
    return tank;
  }

 private:
  // The ids hang on the tank's name and on the piece, so changing either gives other ids. Pieces
  // must differ within a tank, or two things would share an id.
  std::string Id(std::string_view piece) const {
    return StableId(fmt::format("tank/{}/{}", _design.name, piece));
  }

  Json CardColors() const {
    constexpr std::array kTierColors{"#9DB08A", "#5BA8E0", "#B07BE0", "#F0A23C"};
    // Each tier needs a color here: `at` throws for a tier below 1 or above 4.
    const char* color = kTierColors.at(_design.tier - 1);
    return Object{{"_tierColor", color},
                  {"_bgColor", "#263140"},
                  {"_topColor", color},
                  {"_premiumBgColor", "#4A3B1C"},
                  {"_premiumTopColor", "#FFC83D"}};
  }

  Json Price() const {
    // A Heavy of tier 1 costs 1500 * 1.3 = 1950, rounded to 2000. Were it premium, it would cost
    // 19.5, rounded to 20, in hard currency, and any shreds on top.
    const double soft = _tierPrice * _character.price;
    if (!_design.premium) return Object{{"_softCurrencyCost", RoundFigure(soft)}};
    Json price = Object{{"_hardCurrencyCost", RoundFigure(soft / kSoftPerHard)}};
    if (_design.shreds > 0) price.Set("_tankShredsCost", _design.shreds);
    return price;
  }

  Json Attributes() const {
    return Object{{"_totalEnergy", _energy},
                  {"_baseDamage", _damage},
                  {"_roundsPerMinute", _character.roundsPerMinute},
                  {"_turretSpeed", _character.turretSpeed},
                  {"_force", _force},
                  {"_forwardFriction", kForwardFriction},
                  {"_turnForce", _turnForce},
                  {"_rotationFriction", kRotationFriction},
                  {"_frontArmorMultiplier", _character.frontArmor},
                  {"_sideArmorMultiplier", 1},
                  {"_backArmorMultiplier", 1.2},
                  {"_frontDamageMultiplier", 1},
                  {"_sideDamageMultiplier", 1},
                  {"_backDamageMultiplier", 1},
                  {"_lowEnergyDamageMultiplier", 1},
                  {"_fullEnergyDamageMultiplier", 1},
                  {"_zoomLevel", 1},
                  {"_shells", 1}};
  }

  // All steps of a part together add the given share of the base value.
  Json Parts() const {
    // The share is split evenly over the steps. At three steps, 20 rounds per minute and a share
    // of 0.12 give 0.8 for each.
    const auto step = [&](double base, double share) { return Bias(base * share / _steps); };
    // For attributes that are whole numbers. Rounding each step can miss the share a little: 510
    // energy at 0.22 gives 37.4, so three steps add 111 and not 112.2.
    const auto wholeStep = [&](int base, double share) {
      return Bias(std::lround(base * share / _steps));
    };
    Json parts;
    const auto add = [&](std::string name, Object change) {
      parts.Set("_" + name, Part(name, "_attributesChange", std::move(change)));
    };
    add("muzzle", {{"_baseDamage", wholeStep(_damage, 0.3)}});
    add("turret", {{"_roundsPerMinute", step(_character.roundsPerMinute, 0.12)}});
    add("chassis", {{"_totalEnergy", wholeStep(_energy, 0.22)}});
    add("track", {{"_totalEnergy", wholeStep(_energy, 0.1)}});
    // Both forces grow alike, which keeps the turning circle.
    add("engine", {{"_force", step(_force, 0.12)}, {"_turnForce", step(_turnForce, 0.12)}});
    return parts;
  }

  // Each step carries the same change; only its price and delivery time grow. `changeField` tells
  // whether the tank's attributes or those of its second weapon are meant.
  Json Part(const std::string& name, std::string_view changeField, const Json& change) const {
    Json::Array steps;
    for (int step = 0; step < _steps; ++step) {
      // The cost depends on the tier and not on the role. In tier 1 the steps cost 75, 120 and
      // 190.
      const int cost = RoundFigure(_tierPrice / 20 * std::pow(kPricePerStep, step));
      Json price = Object{{"_softCurrencyCost", cost}};
      // The first steps come at once: nobody waits in the first minutes with a tank.
      if (step > 0)
        price.Set("_deliveryTime", Duration(30 * step * step * _design.tier * _design.tier));
      // The pieces are counted from 1, as in "muzzle/1".
      steps.push_back(Object{{"_uniqueId", Id(fmt::format("{}/{}", name, step + 1))},
                             {std::string(changeField), change},
                             {"_storeInfo", price}});
    }
    return Object{{"_title", "part." + name}, {"_upgrades", steps}};
  }

  Json::Array Gains() const {
    Json::Array gains;
    // The division drops fractions, and the last gain needs every step: with three steps the
    // levels are 2, 3 and 4, with four 2, 3 and 5, with five 2, 4 and 6.
    for (int gain = 1; gain <= 3; ++gain) {
      // One attribute for each step, because the windows name one.
      gains.push_back(Object{
          {"_needLevel", 1 + _steps * gain / 3},
          {"_thumbnail", fmt::format("sprites/gains/{}", gain)},
          {"_attributesChange", Object{{"_baseDamage", Object{{"_scale", 1 + 0.02 * gain}}}}}});
    }
    return gains;
  }

  // One root, and a study for every two skills. The first of the two follows from it, the second
  // takes a prototype more.
  Json::Array TechNodes() const {
    Json::Array nodes;
    const auto add = [&](const std::string& name, const std::string& type, int depth) {
      // Each level of depth doubles the cost: 20, 40, 80 and 160 in tier 1, and 50, 100, 200 and
      // 400 in tier 2.
      const int cost = RoundFigure(20 * std::pow(2.5, _design.tier - 1) * (1 << depth));
      Json price = Object{{"_techPointsCost", cost}};
      // The root comes at once: nobody waits for the first step with a tank.
      if (depth > 0)
        price.Set("_deliveryTime", Duration(60 * depth * depth * _design.tier * _design.tier));
      // The id comes from the node's name, so a skill may stand only once in a design.
      nodes.push_back(Object{{"_name", name},
                             {"_uniqueId", Id("tech/" + name)},
                             {"_depth", depth},
                             {"_type", type},
                             {"_storeInfo", price}});
    };
    add("Blueprints", "Blueprints", 0);
    for (size_t i = 0; i < _design.skills.size(); ++i) {
      const std::string& skill = _design.skills[i];
      // The skills form pairs by their order in the design, so reordering them changes their
      // depths and costs. With an odd number, the last study has one skill.
      const bool isSecond = i % 2 == 1;
      if (isSecond)
        add(skill + "Prototype", "Prototype", 2);
      else
        add(skill + "Trials", "Trials", 1);
      // Only a commander can open the fourth card slot. The branch keeps the name that its ids in
      // players' records come from.
      add(skill, skill == "Quartermaster" ? "QuickHands" : skill, isSecond ? 3 : 2);
    }
    return nodes;
  }

  // A whole load does the damage of one shell of the main gun.
  void AddSecondWeapon(Json& tank) const {
    const bool rockets = _design.weapon == SecondWeapon::RocketLauncher;
    // Rockets share the damage of a shell between two, the machine gun among twenty bullets.
    const int load = rockets ? 2 : 20;
    // The factor 1.0 keeps the division from dropping the fraction before it is rounded: a damage
    // of 130 gives 6.5 for a bullet, and so 7.
    const double damage = std::round(1.0 * _damage / load);
    tank.Set("_accessoryWeaponType", _design.weapon);
    // A copy, because its first letter is changed below. The skill itself is set before that, with
    // its capital; only the text's name has the small letter. An empty skill has no first letter
    // to change.
    if (std::string skill = _design.weaponSkill; !skill.empty()) {
      tank.Set("_accessoryWeaponSkill", skill);
      skill[0] = static_cast<char>(std::tolower(skill[0]));
      tank.Set("_accessoryWeaponSkillDes", "skill." + skill + ".effect");
    }
    tank.Set("_accessoryWeaponThumbnail", rockets ? "sprites/ammo/rocket" : "sprites/ammo/belt");
    tank.Set(
        "_accessoryWeaponUnlockLevelInfo",
        Object{{"_muzzle", 2}, {"_turret", 2}, {"_chassis", 2}, {"_track", 2}, {"_engine", 2}});
    tank.Set("_baseAccessoryWeaponAttributes", Object{{"_damage", damage},
                                                      {"_bulletCapacity", load},
                                                      {"_bulletReplacementTime", 12},
                                                      {"_attackInterval", rockets ? 0.6 : 0.15}});
    // The bias stays a fraction here, since a bullet's share is small: 5 damage over three steps
    // gives 0.5 for each.
    tank.Member("_parts").Set("_accessoryWeapon",
                              Part("accessoryWeapon", "_accessoryWeaponAttributes",
                                   Object{{"_damage", Bias(damage * 0.3 / _steps)}}));
  }

  const TankDesign& _design;
  // The fields are initialized in the order of their declaration, and the later ones use the
  // earlier, so they can't be reordered freely.
  const Character _character = CharacterOf(_design.role);
  const double _growth = std::pow(kPowerPerTier, _design.tier - 1);
  const double _tierPrice = kFirstPrice * std::pow(kPricePerTier, _design.tier - 1);
  // Rounded before the upgrades are worked out, so these start from the figure that the table
  // shows. A Heavy of tier 2 has 600 * 1.25 * 1.55 = 1162.5 energy, rounded to 1200.
  const int _energy = RoundFigure(kFirstEnergy * _character.energy * _growth);
  const int _damage = RoundFigure(kFirstDamage * _character.damage * _growth);
  // Divided by friction and mass, the force gives the speed again: for a Light tank 12.5 * 3 * 30
  // = 1125.
  const double _force = _character.speed * kForwardFriction * kMass;
  const double _turnForce = _character.turnRate * kRotationFriction * kMass;
  // Tier 1 has three upgrades for each part, tier 2 four, and the higher ones five.
  const int _steps = std::min(2 + _design.tier, 5);
};

}  // namespace

void AddTankTable(Output& output, std::span<const TankDesign> tanks) {
  Json table;
  // The table keeps the order of the designs. Each entry lives only while its row is made.
  for (const TankDesign& tank : tanks) table.Add(TankEntry(tank).Make());
  output.Add("definitions/generated/TankData", table);
}

}  // namespace ContentGenerator
