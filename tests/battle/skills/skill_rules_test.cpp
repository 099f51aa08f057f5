// The numbers of single skills, on tanks of 1000 energy and 100 damage.
#include "battle/ammo/ammo_damage_controller.h"
#include "battle/hud.h"
#include "battle/skills/debuff_controller.h"
#include "data/gear/skill_data.h"
#include "data/tanks/ui_attributes.h"
#include "engine/netplay/network_manager.h"
#include "support/battle/tank_test.h"

using testing::ElementsAre;
using testing::Pair;
using testing::SizeIs;

namespace {

// The name doubles as the template's file name, and the numbers are raw JSON fields. They must not
// be empty, because Definitions puts a comma before them.
struct Kind {
  std::string name, controller, numbers;
};

const Kind kKinds[] = {
    {"Sloped", "ProtectionSkillController",
     R"("_protection": {"_chance": 1.1, "_armor": {"_min": 0.5, "_max": 0.5}})"},
    {"Capped", "ProtectionSkillController",
     R"("_protection": {"_chance": 1.1, "_maxArmorRatioDamage": 0.02})"},
    {"Shelter", "LuckyShelterSkillController",
     R"("_randomDefense": {"_weight": 1, "_ratio": 0.25})"},
    {"Saving", "LifeSavingSkillController", R"("_lifeSaving": {"_count": 1, "_time": 1})"},
    {"Fate", "FateLifeSavingController", R"("_randomRegeneration": {"_weight": 1, "_ratio": 0.1})"},
    {"Twist", "TwistFateKillController", R"("_randomRegeneration": {"_weight": 1, "_ratio": 0.1})"},
    {"Mountain", "DragonLuDefenseAsMountain", R"("_radius": 0)"},
    {"DroneParry", "ParryDroneController",
     R"("_parry": {"_randomParam": 100, "_parryPercent": 50})"},
    {"Parry", "DragonLuParryController", R"("_parry": {"_randomParam": 100, "_parryPercent": 60})"},
    {"Shield", "LifeShieldSkillController",
     R"("_modifiers": {"_attributes": {"_totalEnergy": {"_bias": 600}}})"},
    {"Nano", "NanoBarrierSkillController",
     R"("_modifiers": {"_attributes": {"_totalEnergy": {"_scale": 1.5}}})"},
    {"Loop", "AdaptiveLoopDroneSkillController", R"("_energyRange": {"_min": 0, "_max": 0.5},
      "_randomModifiers": [{}, {}, {"_modifierData": {"_attributes": {"_totalEnergy": {"_bias": 100}}}}])"},
    {"Cleanse", "HealsDiseaseSkillController",
     R"("_healsDisease": {"_healsDisease": true, "_time": 1}, "_cd": {"_cdTime": 2})"},
    {"Repair", "RegenerationSkillController", R"("_regeneration": {"_interval": 2, "_ratio": 0.05,
      "_trigger": {"type": "TimeWithoutDamage", "time": 5}})"},
    {"Balance", "DPSBalanceSkillController",
     R"("_DPSBalance": {"_desiredRPM": 60, "_DPSBonus": 0.1, "_allowFireHold": true})"},
    {"Scaling", "DamagedScalingBonusSkill",
     R"("_armorScaling": {"_maxSpeedIncrease": 0.3, "_maxArmorMissingValueToScale": 0.6})"},
    {"Stacks", "HitBonusSkillController", R"("_hit": {"_resetOnTargetChange": true},
      "_modifiers": {"_attributes": {"_baseDamage": {"_scale": 1.5}}, "_maxAccumulated": 2})"},
    {"Quick", "QuickShotSkillController", R"("_modifiersList": [
      {"_attributes": {"_baseDamage": {"_scale": 1.5}}}, {"_attributes": {"_baseDamage": {"_scale": 2}}}])"},
    {"Drill", "SubContinueHitSameController",
     R"("_damageMultiplier": {"_count": 2, "_damageMultiplier": 0.25, "_timer": 1})"},
    {"Pierce", "SubArmorIgnoreController", R"("_radius": 0)"},
    {"Flames", "SpecialAmmoSkillController", R"("_specialAmmo": {"_ammoTemplate": "flame"})"},
    {"Execution", "SpecialAmmoSkillController",
     R"("_specialAmmo": {"_ammoTemplate": "execution"})"},
    {"Barred", "SubReciveUseWarCardController", R"("_cd": {"_cdTime": 2})"},
    {"Weak", "SubReduceDamagaDebuffController",
     R"("_modifiers": {"_attributes": {"_baseDamage": {"_scale": 0.5}}}, "_cd": {"_cdTime": 2})"}};

// Builds one JSON array: an opening bracket precedes the first object and a comma each later one.
// Doubled braces in the format are literal, while those inside the numbers arrive as an argument
// and need no doubling.
std::string Definitions() {
  std::string all;
  for (const Kind& kind : kKinds) {
    all += fmt::format(R"({}{{"name": "{}", "_templates": ["{}"], {}}})", all.empty() ? "[" : ",",
                       kind.name, kind.name, kind.numbers);
  }
  return all + "]";
}

enum Blow { Shell, Flame, Drone, SubWeapon };

struct SkillRules : TankTest {
  // The skill table goes through the base constructor, and the body then adds the template files
  // before a test can call Give. The names flame and execution must match the _ammoTemplate values
  // above.
  SkillRules() : TankTest({{"SkillData", Definitions()}}) {
    const auto add = [](const std::string& name, std::string_view controller) {
      Service<Resources>().AddFile(
          name + ".json", fmt::format(R"({{"components": [{{"type": "{}"}}]}})", controller));
    };
    for (const Kind& kind : kKinds) add(kind.name, kind.controller);
    add("flame", "FlameAmmoController");
    add("execution", "ClanSkillKillAmmoController");
  }

  void Give(TankController& to, std::string_view skill) { to.AddSkill(Get<SkillData>(skill)); }
  void Serve(TankController& served) {
    if (!network) network = &Add<NetworkManager>();
    network->StartServer();
    network->Spawn(served);
  }
  // Deals a given damage directly, without a shot in flight, and returns what the hit came to in
  // the end. A SubWeapon blow keeps the shell's source and differs only by its flag; a Drone blow
  // changes both source and flag.
  int Strike(TankController& target, TankController& who, int damage, Blow blow = Shell) {
    DamageSource source = ShotDamageSource(Get<AmmoData>("Shell"));
    if (blow == Flame) source = FlameDamageSource(FlameDamageSource::DamageType::Flame);
    if (blow == Drone) source = NullDamageSource();
    return target.InflictDamage(damage, who, source, blow == Drone, blow == SubWeapon).Damage;
  }
  // Rounds because a quotient of floats can fall just short of a whole number of steps.
  void Wait(float seconds) { Steps(RoundToInt(seconds / Clock::kPhysicsStep)); }

  TankController& tank = range.AddTank();
  TankController& foe = range.AddTank({0, 0, 30});
  engine::Ref<NetworkManager> network;
};

// Each list of blows meets a new target of 1000 energy. Shield adds 600 second energy: 200 leave
// 400 of it, and of the next 500 only 100 reach the tank. Loop gets its 100 after the tank is down
// to half: 60 leave 40, and the next 60 cost 20.
TEST_F(SkillRules, WhatIsLeftOfAHit) {
  // Both energies are compared before the wait, so a wait prepares the next blow. Saving holds the
  // tank at 1 against a second 5000, but 1.1 seconds later a blow of 1 kills.
  struct Step {
    int damage;
    Blow blow;
    int energy, second = 0;
    float wait = 0;  // Afterwards.
  };
  // Skills act in the order given. Sloped halves 1000 to 500 before it meets the 600 + 500 of
  // Shield and Nano, so 600 remain. With Shield before Capped, 700 lose 600 to the shield and the
  // other 100 are cut to 0.02 * 1000 = 20.
  const std::pair<std::vector<std::string>, std::vector<Step>> cases[] = {
      {{"Sloped"}, {{101, Shell, 950}, {100, Flame, 850}}},
      {{"Capped"}, {{101, Shell, 980}, {100, Drone, 880}}},
      {{"Shelter"}, {{10, Shell, 992}, {10, Flame, 982}}},
      {{"Saving"}, {{5000, Shell, 1}, {5000, Shell, 1, 0, 1.1f}, {1, Shell, 0}}},
      {{"Fate"},
       {{500, Flame, 500},
        {50, Shell, 550},
        {50, Shell, 500, 0, 2.1f},
        {50, Shell, 550},
        {550, Shell, 0}}},
      {{"Twist"}, {{900, Shell, 100}, {100, Shell, 200}, {200, Shell, 0}}},
      {{"Saving", "Twist"}, {{1000, Shell, 1, 0, 1.1f}, {1, Shell, 101}}},
      {{"Mountain"}, {{7, Flame, 997}, {1, Shell, 997}}},
      {{"DroneParry"}, {{101, Drone, 950}, {100, Shell, 850}}},
      {{"Parry"}, {{101, Shell, 960}, {100, SubWeapon, 860}, {100, Flame, 760}}},
      {{"Shield"}, {{200, Shell, 1000, 400}, {500, Shell, 900}, {100, Shell, 800}}},
      {{"Sloped", "Shield", "Nano"}, {{1000, Shell, 1000, 600}, {700, Flame, 900}}},
      {{"Shield", "Capped"}, {{700, Shell, 980}}},
      {{"Loop"},
       {{500, Shell, 500, 0, 0.1f},
        {60, Shell, 500, 40},
        {60, Shell, 480, 0, 0.1f},
        {60, Shell, 420}}},
      {{"Cleanse"},
       {{50, Flame, 1000},
        {50, Shell, 950},
        {50, Flame, 950, 0, 1.1f},
        {50, Flame, 900, 0, 2},
        {50, Flame, 900}}}};
  for (const auto& [skills, steps] : cases) {
    SCOPED_TRACE(testing::PrintToString(skills));
    TankController& target = range.AddTank({-30, 0, 0});
    Serve(target);
    for (const std::string& skill : skills) Give(target, skill);
    Steps();
    // Raised after the skills are given and one step has run, so that controllers listening by
    // then hear of the stop. Mountain then takes 3 from a blow of 7 and nothing from a blow of 1.
    target.EventTankMoveOrStop.Raise(false);
    for (const Step& step : steps) {
      // A parried shell costs the striker energy, so the foe is refilled before each blow.
      foe.FullRecover();
      Strike(target, foe, step.damage, step.blow);
      EXPECT_THAT(std::pair(target.Energy(), target.SecondEnergy), Pair(step.energy, step.second));
      Wait(step.wait);
    }
    target.Object().DestroyNow();
  }
}

TEST_F(SkillRules, AShieldEndsWithItsTankAndComesBackWithIt) {
  Give(tank, "Shield");
  tank.ServerRegisterUserKilled(foe, true);
  Strike(tank, foe, 100);
  EXPECT_EQ(tank.SecondEnergy, 0);
  tank.Reset();
  tank.Respawn({}, {});
  EXPECT_EQ(tank.SecondEnergy, 600);
  EXPECT_EQ(tank.SecondMaxEnergy, 600);
}

// Nano adds 500 second energy to a tank of 1000. A blow of 250 leaves 250 as armour and turns the
// lost 250 into attack, so both labels show 1 + 250 / 1000 and a damage of 100 becomes 125.
TEST_F(SkillRules, TheBarrierTurnsIntoFirepowerAndSaysSo) {
  struct Labels : Component, BattleHud {
    void SetDroneSkillInfo(UIAttrType type, float factor) override { shown[type] = factor; }
    std::map<UIAttrType, float> shown;
  };
  auto& hud = Add<Labels>();
  CurrentImplementation<BattleHud>::Set(hud);
  Serve(tank);
  Give(tank, "Nano");
  Steps();
  tank.SetOfflineLocalPlayer(true);
  Strike(tank, foe, 250);
  Steps();
  EXPECT_EQ(tank.CurrentAttributes().BaseDamage(), 125);
  EXPECT_EQ(hud.shown[UIAttrType::ExtraArmor], 1.25f);
  EXPECT_EQ(hud.shown[UIAttrType::Attack], 1.25f);
}

TEST_F(SkillRules, BonusesFollowTheTank) {
  // The damage follows from the fixed rate: 100 at 30 rounds a minute make 3000, a tenth more is
  // 3300, and 3300 / 60 is 55.
  Give(tank, "Balance");
  EXPECT_EQ(tank.CurrentAttributes().RoundsPerMinute(), 60);
  EXPECT_EQ(tank.CurrentAttributes().BaseDamage(), 55);

  Give(foe, "Scaling");
  Steps();
  // The bonus grows with the missing share of energy: at 500 it is 0.3 * 0.5 / 0.6 = 0.25. At 250
  // the missing 0.75 exceeds 0.6, so it stays at 0.3. Ending with 1000 shows that it also goes
  // away.
  for (const auto [energy, factor] : {std::pair{500, 1.25f}, {250, 1.3f}, {1000, 1.f}}) {
    foe.SetEnergy(energy);
    EXPECT_FLOAT_EQ(foe.CurrentAttributes().Force(), 900 * factor);
  }
}

TEST_F(SkillRules, StacksGrowToTheirLimitAndStartOver) {
  TankController& third = range.AddTank({30, 0, 0});
  const auto damageAfter = [&](TankController& target) {
    Strike(target, tank, 1);
    return tank.CurrentAttributes().BaseDamage();
  };
  Give(tank, "Stacks");
  // A braced list is evaluated from left to right, so the strikes land in the order written.
  // Stacks add up, giving 200 and not 225 for two, and the hit that changes the target resets them
  // without counting as a new one.
  EXPECT_THAT((std::array{damageAfter(foe), damageAfter(foe), damageAfter(foe), damageAfter(third),
                          damageAfter(third)}),
              ElementsAre(150, 200, 200, 100, 150));

  Give(foe, "Drill");
  const auto bullet = [&](TankController& target) { return Strike(target, foe, 100, SubWeapon); };
  // A bullet profits from those before it, up to 1 + 2 * 0.25. Changing to the third tank keeps
  // the 150 here; a pause longer than the _timer of 1 second starts over.
  EXPECT_THAT((std::array{bullet(tank), bullet(tank), bullet(tank), bullet(tank), bullet(third)}),
              ElementsAre(100, 125, 150, 150, 150));
  Wait(1.1f);
  EXPECT_EQ(bullet(tank), 100);
}

TEST_F(SkillRules, AStepFromTheWireStaysWithinTheList) {
  Give(tank, "Quick");
  // Numbers count from 1. One beyond the two entries takes the last modifier and a negative one
  // takes none, so no number reaches outside the list.
  for (const auto [number, damage] : {std::pair{1, 150}, {INT_MAX, 200}, {INT_MIN, 100}}) {
    range.SkillActivationEvent.Raise(tank.UserId(), 0, TestId("Quick"), number, true);
    EXPECT_EQ(tank.CurrentAttributes().BaseDamage(), damage);
    tank.DroneHitCheck();
  }
}

TEST_F(SkillRules, OneTanksBulletsIgnoreArmourAndNobodyElses) {
  Give(tank, "Pierce");
  for (TankController* each : {&tank, &foe}) each->ArmorModifier.Put(1, 0.5f);
  EXPECT_EQ(Strike(foe, tank, 100, SubWeapon), 100);
  EXPECT_EQ(Strike(foe, tank, 100), 50);
  EXPECT_EQ(Strike(tank, foe, 100, SubWeapon), 50);
}

TEST_F(SkillRules, RepairsWaitForQuiet) {
  Serve(tank);
  Give(tank, "Repair");
  Strike(tank, foe, 500);
  // Five quiet seconds plus the first interval of two make 7 * 30 = 210 steps; the repair is 0.05
  // * 1000 = 50.
  EXPECT_NEAR(StepsUntil([&] { return tank.Energy() == 550; }), 210, 3);
  EXPECT_NEAR(StepsUntil([&] { return tank.Energy() == 600; }), 60, 1);
}

TEST_F(SkillRules, FlamesDoNotAddUpAndEndWithTheirTimeOrEitherTank) {
  const auto burning = [&] { return world.FindAll<SpecialAmmoController>().size(); };
  Give(tank, "Flames");
  // The blows deal 0, so what is lost comes from burning: two hits cost five burns of 50, not ten.
  Strike(foe, tank, 0);
  Strike(foe, tank, 0);
  Wait(6);
  EXPECT_EQ(foe.Energy(), 750);
  EXPECT_EQ(burning(), 0);

  Strike(foe, tank, 0);
  EXPECT_TRUE(RemoveFlames(foe));
  EXPECT_FALSE(RemoveFlames(foe));
  Wait(6);
  EXPECT_EQ(foe.Energy(), 750);

  TankController& third = range.AddTank({30, 0, 0});
  Strike(third, tank, 0);
  Strike(third, tank, 1000);
  Steps();
  EXPECT_EQ(burning(), 0);

  Strike(foe, tank, 0);
  // Has to come last, because the fixture's tank reference must not be used after this.
  tank.Object().DestroyNow();
  Wait(2);
  EXPECT_EQ(foe.Energy(), 750);
  EXPECT_EQ(burning(), 0);
}

// The second flame waits behind the first. When that one finishes at 0.8 seconds, the second
// begins a whole interval: nothing is lost by 1.6 and 50 by 1.9. Counted from its own hit, it
// would have burned at 1.0.
TEST_F(SkillRules, AFlameThatTakesOverBurnsAfterAWholeInterval) {
  Give(tank, "Flames");
  Strike(foe, tank, 0);
  Strike(foe, tank, 0);
  Wait(0.8f);
  world.FindFirst<SpecialAmmoController>()->Finish();
  Wait(0.8f);
  EXPECT_EQ(foe.Energy(), 1000);
  Wait(0.3f);
  EXPECT_EQ(foe.Energy(), 950);
}

// The foe loses 40 while the whole 101 flies back, which takes time, hence the tank's 1000 at
// first. The third tank is the comparison: it burns for 50 while the foe stays at 960.
TEST_F(SkillRules, AParriedShellFliesBackAndSetsNoFire) {
  TankController& third = range.AddTank({30, 0, 0});
  Give(tank, "Flames");
  Give(foe, "Parry");
  Strike(foe, tank, 101);
  Strike(third, tank, 0);
  EXPECT_EQ(tank.Energy(), 1000);
  Wait(1.5f);
  EXPECT_EQ(tank.Energy(), 899);
  EXPECT_EQ(foe.Energy(), 960);
  EXPECT_EQ(third.Energy(), 950);
}

TEST_F(SkillRules, ExecutionWaitsForTheLineAndPassesArmour) {
  Give(tank, "Execution");
  Strike(foe, tank, 899);
  // Full armour goes on after the 899, which must land unreduced. It would bring an ordinary hit
  // to 0, yet the execution kills once the energy is down to 100.
  foe.ArmorModifier.Put(1, 1);
  Steps(5);
  EXPECT_EQ(foe.Energy(), 101);
  foe.SetEnergy(100);
  Steps();
  EXPECT_TRUE(foe.IsKilled());
}

TEST_F(SkillRules, ADebuffIsRenewedAndEndsWithItsTimeOrItsTank) {
  const auto bar = [&] { DebuffController::Inflict(tank, Get<SkillData>("Barred")); };
  // The flag reads contrary to its name: it is true while cards are barred.
  const auto free = [&] { return !tank.IsEnableUseCard(); };
  bar();
  Wait(1);
  bar();
  // The renewal after one second restarts the full two, so 60 steps remain and not 30.
  EXPECT_NEAR(StepsUntil(free), 60, 1);
  bar();
  tank.SetEnergy(0);
  EXPECT_EQ(StepsUntil(free), 1);
  EXPECT_THAT(tank.CurrentSkills(), SizeIs(1));
}

// Unlike Barred, this debuff outlasts death: it still halves the blow one second later in the new
// life, and is gone after 2.1 seconds.
TEST_F(SkillRules, AWeakenedTankStaysWeakInItsNextLife) {
  DebuffController::Inflict(tank, Get<SkillData>("Weak"));
  EXPECT_EQ(Strike(foe, tank, 100), 50);
  tank.SetEnergy(0);
  Wait(1);
  tank.FullRecover();
  EXPECT_EQ(Strike(foe, tank, 100), 50);
  Wait(1.1f);
  EXPECT_EQ(Strike(foe, tank, 100), 100);
}

}  // namespace
