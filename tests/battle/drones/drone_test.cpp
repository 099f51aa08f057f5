/*
 * Plays battles between a tank with a drone and a row of enemies, in a room that has a server
 * world and a world for each client. `Begin` has to come first: it puts the drone into the profile
 * while the client joins, skips the waiting phase, and then clears walls and places the tanks.
 * After that the tests step time, change the server's tanks, and compare the energy lost there
 * with what the client's copy of the drone shows.
 */
#include "battle/drones/drone_bullet.h"
#include "battle/drones/drone_controller.h"
#include "battle/drones/drone_visual.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "engine/math/random.h"
#include "support/battle/room_test.h"

namespace {

using testing::IsEmpty;

// Anna has the drone; the others stand in a row before her, on open ground.
struct Drones : RoomTest {
  void Begin(std::string_view drone, int others, std::string_view play = "FreeForAllSaltpan") {
    OpenRoom(play);
    anna = &Join([&](User::Profile& card) {
      for (const auto& tank : card.EquippedTanks()) {
        if (tank) tank->SetEquippedDrone(Get<DronePowerUpData>(drone)->CreateItem());
      }
    });
    for (int count = 0; count < others; ++count) foes.push_back(&ServerTank(Join()));
    SkipWaitingPhase();
    // The layers are compared by their numbers, so this switches off `ShortWall` and every box on
    // a higher layer, and leaves lower ones such as the ground's alone if they have boxes.
    for (auto* wall : world.FindAll<BoxCollider>()) {
      if (wall->Object().layer >= Layers::ShortWall) wall->SetEnabled(false);
    }
    Put(Own(), 0, 0);
    // Foes stand at (0, 14), (4, 18) and (8, 22), about 14, 18.4 and 23.4 from the drone's owner.
    // Their index is thus also their order by distance, which the tests about targets rely on.
    for (float z = 14; TankController * foe : foes) Put(*foe, z - 14, z), z += 4;
  }
  static void Put(TankController& tank, float x, float z) {
    tank.Object().SetPosition({x, 0, z});
    tank.Object().SetRotation({});
    tank.InitState();
  }
  TankController& Own() { return ServerTank(*anna); }
  static int Lost(const TankController* tank) { return tank->MaxEnergy() - tank->Energy(); }
  // The product is rounded up, so expected losses must be multiples of this whole number and not
  // of the raw product.
  int DroneDamage() {
    return CeilToInt(Own().DroneController->DamageMultiplier() *
                     static_cast<float>(Own().Tank()->UpgradedAttributes().BaseDamage()));
  }
  // Waits for the next hit that the server's tank reports. The handler refers to a local variable,
  // so it has to be removed before the function returns.
  void AwaitShot() {
    bool shot = false;
    Own().DroneHitAction.Bind(&session, [&] { shot = true; });
    EXPECT_TRUE(StepUntil([&] { return shot; }));
    Own().DroneHitAction.RemoveAll(&session);
  }

  RoomClient* anna = nullptr;
  std::vector<TankController*> foes;
};

TEST_F(Drones, ItFiresAtTheNearestEnemyThatItCanSeeAndClientsShowEachShot) {
  Begin("Gnat", 3);
  int shown = 0;
  anna->Tank().DroneHitAction.Bind(anna->session.Get(), [&] { ++shown; });
  AwaitShot();
  EXPECT_EQ(std::tuple(Lost(foes[0]), Lost(foes[1])), std::tuple(DroneDamage(), 0));
  // The nearest foe is hidden after one hit, so the next shot has to go to the second and leave
  // the first one's loss unchanged.
  foes[0]->InCloak = true;
  AwaitShot();
  EXPECT_EQ(std::tuple(Lost(foes[0]), Lost(foes[1])), std::tuple(DroneDamage(), DroneDamage()));

  // Now the first two foes are hidden in different ways and the third is 40 away. The sum stays at
  // the one hit that the second foe took before, and the client's count stays at two.
  foes[1]->IsAntiRadar = true;
  Put(*foes[2], 0, 40);
  StepFor(8);
  EXPECT_EQ(Lost(foes[1]) + Lost(foes[2]), DroneDamage());
  EXPECT_EQ(shown, 2);
  EXPECT_LT(glm::distance(anna->Tank().DroneVisual->Object().Position(),
                          Own().DroneController->Position()),
            1);
  EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Drones, ADodgedShotDoesNoHarm) {
  Begin("Gnat", 1);
  foes[0]->DodgeModifier.Put(1, 100);
  StepFor(10);
  EXPECT_EQ(Lost(foes[0]), 0);
}

TEST_F(Drones, TheChargedShotStrikesThoseAroundItsTarget) {
  Begin("Nightjar", 3);
  // The third foe goes 25 behind the owner, about 39 from the target, while the second stays less
  // than 6 from it.
  Put(*foes[2], 0, -25);
  for (int charge = 0; charge < 3; ++charge) AwaitShot();
  StepFor(0.5f);
  EXPECT_EQ(Lost(foes[1]), 0);
  EXPECT_TRUE(anna->Tank().DroneController->MissileExt);
  EXPECT_TRUE(anna->Tank().DroneVisual->HasEffect("PoisedSkill_Effect"));
  AwaitShot();
  StepFor(0.5f);
  // The second foe had lost nothing after three shots, so its double loss comes wholly from the
  // fourth.
  EXPECT_EQ(std::tuple(Lost(foes[0]), Lost(foes[1]), Lost(foes[2])),
            std::tuple(4 * DroneDamage(), 2 * DroneDamage(), 0));
  EXPECT_FALSE(anna->Tank().DroneController->MissileExt);
}

TEST_F(Drones, AnOverloadedShotFliesAsABurst) {
  Begin("Gadfly3", 1);
  // A reference to the client's own handle, not a copy, so each check below sees the drone that
  // the tank has at that moment, or none.
  const Ref<DroneController>& drone = anna->Tank().DroneController;
  ASSERT_TRUE(StepUntil(
      [&] {
        // Healing the target at each check keeps it alive through the long wait for an overloaded
        // shot.
        foes[0]->FullRecover();
        return drone && drone->MissileExt &&
               drone->MissileExt->Object().Find("Third")->ActiveInHierarchy();
      },
      90));
  EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Drones, EachLifeHasOneAndItsSkillsLeaveWithIt) {
  Begin("Nightjar", 1);
  // The tank is destroyed at two ages of the drone, soon after it appears and some seconds later.
  for (const float life : {1.0f, 5.0f}) {
    StepFor(life);
    const Ref<DroneController> old = Own().DroneController;
    ASSERT_TRUE(old);
    Own().InflictDamage(1'000'000, *foes[0], {}, false, false, true);
    Own().InstantRespawnTime();
    StepFor(1);
    // The skills have to be gone before the drone itself is. The copied handle turns false only
    // when the old object is destroyed, which is checked 2.5 seconds later.
    EXPECT_THAT(old->CurrentSkills(), IsEmpty());
    StepFor(2.5f);
    EXPECT_FALSE(old);
    EXPECT_EQ(world.FindAll<DroneController>().size(), 1);
    EXPECT_EQ(anna->world.FindAll<DroneController>().size(), 1);
    ASSERT_TRUE(anna->Tank().DroneController);
    EXPECT_EQ(anna->Tank().DroneController->CurrentSkills().size(), 1);
  }
}

TEST_F(Drones, ItDoesNotStayWithANextTankThatHasNone) {
  Begin("Nightjar", 1);
  ASSERT_TRUE(Own().DroneController);
  // The profile is changed before the tank is destroyed, so that the respawn already finds no
  // drone there.
  Own().UserProfile()->Profile().EquippedTanks()[1]->SetEquippedDrone(nullptr);
  Own().InflictDamage(1'000'000, *foes[0], {}, false, false, true);
  Own().InstantRespawnTime();
  StepFor(3.5f);
  EXPECT_THAT(world.FindAll<DroneController>(), IsEmpty());
}

TEST_F(Drones, ACloakRenewedWhileItFadesStays) {
  Begin("Gnat", 0);
  StepFor(1);
  DroneVisual& visual = *anna->Tank().DroneVisual;
  // Runs the change inside the client's world, lets time pass, and tells which mode the drone then
  // shows.
  const auto after = [&](void (DroneVisual::*change)(), float seconds) {
    anna->In([&] { (visual.*change)(); });
    StepFor(seconds);
    return visual.Mode();
  };
  using enum DroneVisual::VisualMode;
  EXPECT_EQ(after(&DroneVisual::ApplyCloak, 1), Cloak);
  EXPECT_EQ(after(&DroneVisual::RemoveCloak, 0.5f), Cloak);
  // The second cloak comes half a second into the fade. Three seconds later the first fade would
  // long be over, so it must have been given up and not have ended the new cloak.
  EXPECT_EQ(after(&DroneVisual::ApplyCloak, 3), Cloak);
  EXPECT_EQ(after(&DroneVisual::RemoveCloak, 1.2f), Base);
}

TEST_F(Drones, ItsSkillEndsWhenItsTankLeavesTheBattle) {
  Begin("Tinker", 1);
  StepFor(4);
  // The player goes while his drone may have a skill at work; anything that still reaches for the
  // tank in the next seconds would show up in the log.
  session.RemovePlayer(session.FindClient(Own().UserId()));
  StepFor(3);
  EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(Drones, ADamagedStateHarmsNobody) {
  Begin("Gnat", 1);
  StepFor(4);
  NetworkWriter sound;
  Own().DroneController->Serialize(sound, false);
  Random random(1);
  for (size_t round = 0; round < 200; ++round) {
    // Each round starts from the sound record, so damage does not add up. A record of 20 bytes
    // would be cut to lengths 0 to 19 in the first 20 rounds, and have one byte replaced in each
    // of the other 180.
    auto bytes = std::vector(sound.Bytes().begin(), sound.Bytes().end());
    using Byte = decltype(bytes)::value_type;
    if (round < bytes.size())
      bytes.resize(round);
    else
      bytes[random.Range(0, static_cast<int>(bytes.size()))] =
          static_cast<Byte>(random.Range(0, 256));
    anna->In([&] {
      NetworkReader reader({bytes.data(), bytes.size()});
      anna->Tank().DroneController->Deserialize(reader, false);
    });
    Steps();
  }
  StepFor(2);
  EXPECT_TRUE(std::isfinite(anna->Tank().DroneVisual->Object().Position().x));
}

}  // namespace
