// What a client makes of a room's messages.
#include "battle/modes/game_status.h"
#include "data/gear/ammo_data.h"
#include "engine/math/random.h"
#include "profile/inventory/inventory.h"
#include "support/battle/room_test.h"

namespace {

using namespace TankNetwork;
using namespace TankNetworkEvents;

// Opens a room with the fixture's defaults; the tests then act on the server's tanks and compare
// what the clients show.
class RoomEventsTest : public RoomTest {
 protected:
  RoomEventsTest() { OpenRoom(); }
};

TEST_F(RoomEventsTest, EachClientHearsOfAHitAndOfASkillOnce) {
  RoomClient &shooter = Join(), &target = Join(), &bystander = Join();
  SkipWaitingPhase();
  TankController &gun = ServerTank(shooter), &victim = ServerTank(target);
  // Puts the victim 8 units down the line of fire, so the shot needs no aiming.
  victim.Object().SetPosition(gun.Position() + gun.FireDirection() * 8.f);
  int skills = 0;
  for (const auto& client : clients)
    client->session->SkillActivationEvent.Bind(room.Get(), [&] { ++skills; });

  Steps();
  session.TankFired(gun, session.StandardAmmo());
  session.SkillActivation(gun, nullptr, UniqueId::Generate(), 1, true);
  StepFor(0.5f);
  // Without damage the energies compared below would agree even if no client had heard of the hit.
  ASSERT_FALSE(victim.FullEnergy());
  // One for each of the three clients, the one who used the skill included.
  EXPECT_EQ(skills, 3);
  for (const RoomClient* client : {&shooter, &target, &bystander}) {
    EXPECT_EQ(client->CopyOf(victim).TimesHit(), 1);
    EXPECT_EQ(client->CopyOf(victim).Energy(), victim.Energy());
  }
}

TEST_F(RoomEventsTest, ABadLineLosesNoHit) {
  // Set before anyone joins, so the joining too has to get through. With 3 in 10 lost, plain
  // sending would bring about 7 of the 10 hits.
  conditions = {.delay = 0.05, .loss = 0.3f};
  RoomClient &shooter = Join(), &target = Join();
  SkipWaitingPhase();
  TankController &gun = ServerTank(shooter), &victim = ServerTank(target);
  victim.Object().SetPosition(gun.Position() + gun.FireDirection() * 8.f);
  for (int shot = 0; shot < 10; ++shot) {
    StepFor(0.3f);
    // Restored before each shot, so that ten hits in a row do not destroy him.
    victim.FullRecover();
    session.TankFired(gun, session.StandardAmmo());
  }
  // Time for resent messages to arrive. The count must then be exactly 10, which also rules out a
  // hit counted twice.
  StepFor(1);
  EXPECT_EQ(shooter.CopyOf(victim).TimesHit(), 10);
}

TEST_F(RoomEventsTest, TheResultSetsTheStockOfShells) {
  const Def<AmmoData> dart = Get<AmmoData>("Dart");
  RoomClient& client = Join([&](User::Profile& card) {
    card.SetStats({.Battles = 20});
    card.SetAmmo({{dart, 9}});
  });
  User::Inventory& inventory = client.player->Inventory();
  // Five of them came when the room had his record already.
  client.In([&] { inventory.Set(dart->CreateItem(), 9 + 5); });
  // Books one shot without firing. The room knows of 9 shells and the client has 14, so the result
  // must take 1 off his 14 and not put the room's 8 in their place.
  ServerTank(client).UserProfile()->Stats().AddShot(IdOf(dart));
  session.Status()->EndGame(0);
  StepFor(0.2f);
  EXPECT_EQ(inventory.GetAmount(inventory.Find(IdOf(dart))), 8 + 5);
}

TEST_F(RoomEventsTest, RandomMessagesHarmNoClient) {
  RoomClient& client = Join();
  Join();
  // A fixed seed, so a failure can be repeated.
  Random random(5);
  for (int16_t id = ServerShotReceived; id <= ServerRemoveElectroMagnetic; id += 5) {
    // The message that ends the battle gets no random rounds. The ids advance by 5, and each of
    // the others gets 100 frames.
    for (int round = 0; round < 100 && id != ServerBattleFinished; ++round) {
      const ConnectionPtr connection = ServerTank(client).Owner();
      // The frame starts with a proper id, so only the contents are random and they reach that
      // message's handler.
      NetworkWriter& writer = connection->BeginFrame(id);
      // Mostly zeros and small numbers, which name tanks and kinds that there are.
      for (int left = random.Range(0, 100); left > 0; --left)
        writer.Write(
            static_cast<uint8_t>(random.Value() < 0.7f ? 0 : random.Range(0, round % 2 ? 3 : 256)));
      connection->SendFrame(Channel::kEvents);
    }
    Steps();
  }
  EXPECT_TRUE(client.HasTank());
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace
