/*
 * Exercises the main gun and the sub weapon through time: loading, the trigger, the choice of ammo
 * and what a shot meets on its way. Tests pull the trigger or call Shoot, then count physics
 * steps, 30 to the second, until the gun reports a state. Energy, statistics and fired ammo names
 * show which shell really left the barrel.
 */
#include "support/battle/tank_test.h"

using testing::ElementsAre;

namespace {

using TankGun = TankTest;

TEST_F(TankGun, ReloadTable) {
  const struct {
    const char* model;
    int shots;
    float loadingTime;           // On the HUD, right after the last shot.
    std::vector<float> seconds;  // Until each further shell.
  } kCases[] = {
      {"Scout", 1, 2, {2}}, {"Drum", 1, 7, {7}}, {"Drum", 2, 7, {7, 3}}, {"Drum", 3, 5, {2, 3, 3}}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(fmt::format("{} shots of {}", c.shots, c.model));
    TankController& tank = range.AddTank({}, 0, c.model);
    for (int shot = 0; shot < c.shots; ++shot) {
      // The first shot is ready at once, while later ones wait about 23 steps between shells of
      // the same drum.
      EXPECT_NEAR(StepsUntil([&] { return tank.CanFire(); }), shot ? 23 : 0, 1);
      Shoot(tank);
    }
    EXPECT_FLOAT_EQ(tank.LoadingTime(), c.loadingTime);
    for (const float seconds : c.seconds) {
      const int before = tank.Shells();
      EXPECT_NEAR(StepsUntil([&] { return tank.Shells() > before; }), seconds * 30, 1);
    }
    EXPECT_EQ(tank.Shells(), tank.MaxShells());
    EXPECT_FALSE(tank.Reloading());
    EXPECT_EQ(tank.ReloadPercent(), 1);
    tank.Object().DestroyNow();
  }
}

TEST_F(TankGun, ATriggerReleasedAfterDeathStaysReleasedInTheNextLife) {
  TankController& tank = range.AddTank();
  TankController& killer = range.AddTank({0, 0, 20});
  tank.FireButtonState(true);
  tank.ClientKilled(&killer, false, true);
  // Released while the tank is dead. If the release were lost, the gun would fire in the new life
  // and still be loading after the five steps below.
  tank.FireButtonState(false);
  tank.InstantRespawnTime();
  StepsUntil([&] { return tank.IsAlive(); });
  Steps(5);
  EXPECT_TRUE(tank.CanFire());
}

TEST_F(TankGun, SpecialShellsRunOutAndOthersAreNotFired) {
  TankController& tank = range.AddTank({}, 0, "Drum");
  TankController& target = range.AddTank({0, 0, 30});
  tank.UserProfile()->AddAmmo(Get<AmmoData>("Heavy"), 1, true);
  tank.UserProfile()->AddAmmo(Get<AmmoData>("Tracer"), 1, false);
  // The one Heavy costs 150. The second try finds none left and the Tracer is not for this gun, so
  // both fire the plain shell for 100, making 350 in all.
  for (const auto& [ammo, energy] : {std::pair{"Heavy", 850}, {"Heavy", 750}, {"Tracer", 650}}) {
    tank.SelectAmmo(Get<AmmoData>(ammo));
    Shoot(tank);
    EXPECT_EQ(target.Energy(), energy);
    Steps(30);
  }
  EXPECT_EQ(tank.UserProfile()->Stats().backHits, 3);
  EXPECT_EQ(tank.UserProfile()->Stats().damageInflicted, 350);
}

TEST_F(TankGun, TheSubWeaponEmptiesItsMagazineAndChangesIt) {
  TankController& tank = range.AddTank({}, 0, "Drum");
  tank.UserProfile()->AddAmmo(Get<AmmoData>("Tracer"), 1, false);
  tank.Reset();
  std::vector<std::string> fired;
  tank.EventSubWeaponFired.Bind(&range, [&](TankController&, const Def<AmmoData>& ammo) {
    fired.push_back(ammo->Name());
    // The test plays the client here and reports each shot back; the names show that the magazine
    // goes on to Bullet once the single Tracer is spent.
    tank.ClientFiredShot(ammo);
  });
  tank.SubWeaponFireButtonState(true);
  EXPECT_EQ(StepsUntil([&] { return tank.SubWeaponReloading(); }), 9);
  EXPECT_THAT(fired, ElementsAre("Tracer", "Bullet"));
  tank.SubWeaponFireButtonState(false);
  Steps(45);
  // Half of the change after 45 steps and both shells after 90 make it 3 seconds long.
  EXPECT_NEAR(tank.SubWeaponReloadPercent(), 0.5f, 0.01f);
  EXPECT_NEAR(StepsUntil([&] { return tank.SubWeaponShells() == 2; }), 45, 1);
  EXPECT_FALSE(range.AddTank({9, 0, 0}).CanFireBySubWeapon());
}

struct CloakedVisual : Tracked, ServerTankVisual {
  TankVisualMode VisualMode() const override { return TankVisualMode::Cloak; }
};

TEST_F(TankGun, OnlyACloakedShooterPassesACloakedTankAndAParryPassesWalls) {
  TankController& tank = range.AddTank();
  TankController& hidden = range.AddTank({0, 0, 20}, 90);
  TankController& behind = range.AddTank({0, 0, 40}, 180);
  CloakedVisual visual;
  hidden.SetVisual(&visual);
  EXPECT_EQ(tank.Fire().target.Get(), &hidden);
  EXPECT_EQ(tank.Fire().hitArea, TankArea::Side);
  tank.InCloak = true;
  EXPECT_EQ(tank.Fire().target.Get(), &behind);
  EXPECT_EQ(tank.Fire().hitArea, TankArea::Front);

  range.AddWall({0, 1, 10}, {9, 4, 1});
  EXPECT_TRUE(tank.Fire().Missed());
  EXPECT_FALSE(tank.FireHitsTank(kForward));
  // A wreck does not stop shots, so the parry can reach the tank behind. It starts at 4, in front
  // of the wall at 10, and therefore has to cross it.
  hidden.SetEnergy(0);
  EXPECT_EQ(tank.FireByParry({0, 0, 4}, kForward).target.Get(), &behind);
}

}  // namespace
