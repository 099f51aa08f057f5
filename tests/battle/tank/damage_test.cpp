/*
 * Checks what a hit costs a tank and what follows from it, with an attacker and a target 30 apart
 * that are made anew for each fixture test. The damage table goes through ServerRegisterUserShot,
 * which works out the damage from area, ammo and energy, while most later tests hand a fixed
 * number to InflictDamage. From there they follow the order of the events, the choice of the
 * assistant, and death and respawn. The last test shows how modifiers from different sources
 * combine into the attributes that the gun uses.
 */
#include "battle/tank/damage_rules.h"
#include "support/battle/tank_test.h"

namespace {

// Larger than any tank's energy, and at the edge of int, so it also shows that the armour
// arithmetic does not overflow.
constexpr int kOutright = std::numeric_limits<int>::max();

struct TankDamage : TankTest {
  TankController& attacker = range.AddTank();
  TankController& target = range.AddTank({0, 0, 30});
};

TEST_F(TankDamage, DamageTable) {
  TankAttributes attributes = attacker.BaseAttributes();
  attributes._backDamageMultiplier = 1.5f;
  attributes._sideDamageMultiplier = 1.25f;
  attributes._fullEnergyDamageMultiplier = 1.125f;
  attributes._lowEnergyDamageMultiplier = 2;
  attributes._frontArmorMultiplier = 0.333f;
  attributes._backArmorMultiplier = 0.8f;
  attacker.SetBaseAttributes(attributes);
  target.SetCurrentAttributes(attributes);

  using enum TankArea;
  // Fractions are rounded up at each multiplier: a front hit of 33.3 becomes 34, and at full
  // energy 34 * 1.125 = 38.25 becomes 39, where a single rounding would give 38. Armour rounds the
  // other way, 62.5 to 62. Low energy begins below half, so 499 doubles the 120 and 500 does not.
  // The last case takes the 70 that are left and must stay last, because it kills.
  const struct {
    TankArea area;
    const char* ammo;
    int energy;
    float armor;
    int taken;
  } kCases[] = {{Front, "Shell", 999, 0, 34},     {Side, "Shell", 999, 0, 125},
                {Back, "Shell", 999, 0, 120},     {None, "Shell", 999, 0, 100},
                {Back, "Shell", 1000, 0, 135},    {Front, "Shell", 1000, 0, 39},
                {Back, "Shell", 500, 0, 120},     {Back, "Shell", 499, 0, 240},
                {Side, "Heavy", 999, 0, 188},     {Side, "Shell", 999, 0.5f, 62},
                {Side, "Heavy", 999, 0.1f, 188},  {Side, "Heavy", 999, 0.6f, 94},
                {Side, "Heavy", 999, FLT_MAX, 0}, {Back, "Shell", 70, 0, 70}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(&c - kCases);
    target.SetEnergy(c.energy);
    // The same key replaces the armour of the case before instead of adding to it.
    target.ArmorModifier.Put(1, c.armor);
    const Hit hit = target.ServerRegisterUserShot(attacker, Get<AmmoData>(c.ammo), {}, {}, c.area);
    EXPECT_EQ(hit.Damage, c.taken);
    EXPECT_EQ(target.Energy(), c.energy - c.taken);
  }
  EXPECT_TRUE(target.IsKilled());
}

TEST(DamageRules, AreasAndExtremes) {
  // The border lies about 60 degrees from the nose or the tail: 0.5 along the axis is still a side
  // hit, 0.51 is a front hit. A hull turned by 90 faces along positive x.
  EXPECT_EQ(HitArea(0, {0.87f, 0, 0.5f}), TankArea::Side);
  EXPECT_EQ(HitArea(0, {0.87f, 0, -0.5f}), TankArea::Side);
  EXPECT_EQ(HitArea(90, {0.51f, 0, 0.86f}), TankArea::Front);
  EXPECT_EQ(HitArea(90, {-1, 0, 0}), TankArea::Back);
  // The second factor is taken off the armour: 0.6 - 0.1 leaves half, and 22.5 becomes 22. If it
  // exceeds the armour, the damage stays as it was and does not grow.
  EXPECT_EQ(DamageThroughArmor(45, 0.6f, 0.1f), 22);
  EXPECT_EQ(DamageThroughArmor(kOutright, 1, 0), 0);
  EXPECT_EQ(DamageThroughArmor(kOutright, 0.9f, 1), kOutright);
}

TEST_F(TankDamage, TheChainKeepsItsOrderAndAKillSkipsTheArmour) {
  std::string order;
  const auto note = [&](auto& event, char mark) {
    event.Bind(&range, [&order, mark] { order += mark; });
  };
  note(target.FirstEventPostHitInterceptor, 'a');
  note(attacker.EventAfterHited, 'b');
  note(target.EventInjured, 'c');
  note(attacker.EventAfterSubWeaponHited, 'd');
  note(target.EventHitInterceptor, 'e');
  note(target.EventPostHitInterceptor, 'f');
  note(target.EventHitReceived, 'g');
  note(attacker.EventHitInflicted, 'h');
  note(attacker.DroneHitAction, 'i');
  target.ArmorModifier.Put(1, 0.5f);
  target.ArmorModifier.Put(2, 0.25f);
  target.EventHitInterceptor.Bind(&range, [](Hit& hit) { hit.Damage -= 10; });

  // Only the stronger armour counts, and it acts before the listener: 100 * 0.5 - 10 = 40. The
  // second hit then takes the remaining 960; with both flags false and the last argument true it
  // leaves out d, e and i.
  EXPECT_EQ(target.InflictDamage(100, attacker, {}, true, true).Damage, 40);
  EXPECT_EQ(std::exchange(order, ""), "abcdefghi");
  EXPECT_EQ(target.InflictDamage(kOutright, attacker, {}, false, false, true).Damage, 960);
  EXPECT_EQ(order, "abcfgh");
}

TEST_F(TankDamage, TheSubWeaponsDamageIsTheLastListenersAnswer) {
  TankController& gunner = range.AddTank({20, 0, 0}, 0, "Drum");
  EXPECT_EQ(target.CalculateDamageBySubWeapon(gunner, Get<AmmoData>("Bullet"), TankArea::Back, 9),
            13);
  // Both listeners write the same answer, so the one bound last decides: 25 * 3 = 75, not 250.
  for (const float factor : {10.f, 3.f}) {
    gunner.EventCalculateDamageBySubWeapon.Bind(
        &range, [factor](auto&, auto&, auto&, auto, auto& weapon, AccessoryAttributes& answer) {
          answer._damage = weapon.Damage() * factor;
        });
  }
  EXPECT_EQ(target.CalculateDamageBySubWeapon(gunner, Get<AmmoData>("Tracer"), TankArea::Back, 9),
            75);
}

TEST_F(TankDamage, TheOfflinePlayerCannotDie) {
  target.SetOfflineLocalPlayer(true);
  target.SetEnergy(30);
  EXPECT_EQ(target.InflictDamage(30, attacker).Damage, 0);
  EXPECT_EQ(target.InflictDamage(29, attacker).Damage, 29);
}

TEST_F(TankDamage, TheAssistGoesToTheFirstWhoDealtHalf) {
  TankController& helper = range.AddTank({20, 0, 0});
  const auto assistant = [&](std::vector<std::pair<TankController*, int>> hits) {
    target.FullRecover();
    for (const auto& [who, damage] : hits) target.InflictDamage(damage, *who);
    target.HandleAssist(attacker);
    return target.Assisted().Get();
  };
  // Half means 500 of 1000, summed over several hits. In the third case the killer himself was
  // first to reach it, so the helper's equal 500 earn nothing.
  EXPECT_EQ(assistant({{&helper, 499}, {&attacker, 100}}), nullptr);
  EXPECT_EQ(assistant({{&helper, 250}, {&helper, 250}, {&attacker, 5000}}), &helper);
  EXPECT_EQ(assistant({{&attacker, 500}, {&helper, 500}}), nullptr);
}

TEST_F(TankDamage, AWreckStopsNothingAndComesBackAfterTenSeconds) {
  Shoot(target);
  target.InflictDamage(kOutright, attacker);
  EXPECT_EQ(target.WhoKilledMe(), attacker.UserId());
  EXPECT_EQ(attacker.UserProfile()->Stats().maxComboMultiplier, 1);
  EXPECT_FALSE(attacker.FireHitsTank(kForward));

  EXPECT_NEAR(StepsUntil([&] { return target.IsAlive(); }), 300, 1);
  EXPECT_EQ(target.Position(), Vector3(50, 0, 50));
  EXPECT_TRUE(target.FullEnergy() && target.CanFire());
  Steps(2);
  EXPECT_TRUE(attacker.FireHitsTank({1, 0, 1}));

  target.InflictDamage(kOutright, attacker);
  target.InstantRespawnTime();
  EXPECT_EQ(StepsUntil([&] { return target.IsAlive(); }), 1);
  target.SetDontRespawn(true);
  target.InflictDamage(kOutright, attacker);
  // The count stops at 1000 steps without a respawn, far beyond the usual 300.
  EXPECT_EQ(StepsUntil([&] { return target.IsAlive(); }), 1000);
}

TEST_F(TankDamage, SkillsAddUpCardsMultiplyAndPickUpsComeOnTop) {
  TankAttributesChange change;
  change._baseDamage = ScaleBias::Scaled(1.5f);
  for (const int16_t key : {1, 2}) {
    attacker.SkillAttributeModifiers.Put(TestId(std::to_string(key)), change);
    attacker.PowerUpAttributeModifiers.Put(key, change);
  }
  // The two skills add up to a factor of 2, the two power-ups multiply to 2.25, and 100 * 2 * 2.25
  // is 450.
  EXPECT_EQ(attacker.CurrentAttributes().BaseDamage(), 450);
  attacker.ClanCardAttributes[0] = attacker.ClanCardAttributes[1] = change;
  attacker.PowerUpDropAttributeModifiers.Put(TestId("boost"), change);
  EXPECT_EQ(attacker.CalculateHighestDamage(attacker, Get<AmmoData>("Heavy")), 600);
  range.rules = {GameMode::BountyWarMatch, 60, 0};
  // The cards and rules were written directly, so the attributes are computed again. The pick-up
  // adds half of the base 100 to the 450; the clan cards leave no trace in this mode.
  attacker.CacheAttributes();
  EXPECT_EQ(attacker.CurrentAttributes().BaseDamage(), 500);
}

}  // namespace
