// From the garage into a room and back: the whole client, the local server, and its rooms.
#include "app/scenes.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "data/gear/ammo_data.h"
#include "data/modes/play_data.h"
#include "match/battle_session.h"
#include "match/start_battle_controller.h"
#include "profile/inventory/inventory.h"
#include "room_server/rooms.h"
#include "support/game/battle_test.h"

namespace {

class OnlineBattleTest : public AppTest {
 protected:
  OnlineBattleTest() {
    rooms = hosted;
    Restart();
    SignIn();
  }
  ~OnlineBattleTest() override {
    server.reset();
    rooms.reset();
  }

  // The rooms keep step with the client.
  [[nodiscard]] bool PlayWithRooms(const std::function<bool()>& done) {
    RealTime last = world.clock.Real();
    return PlayUntil([&] {
      const RealTime now = world.clock.Real();
      if (now > last) hosted->Step(now - std::exchange(last, now));
      own.emplace(world);
      return done();
    });
  }
  void InRoom(auto action) {
    const World::Scope room(*hosted->Worlds().at(0));
    action();
  }
  void Search(std::string_view mode) {
    StartBattleController::Instance()->FindMatch(Catalogue::Current().Find<ModeData>(mode));
  }
  auto Belongings() {
    const User::BattleStats& stats = Profile().Stats();
    const User::Inventory& inventory = Profile().Inventory();
    return std::vector{Profile().SoftCurrency(),
                       Profile().HardCurrency(),
                       Profile().TotalTechPoints(),
                       Profile().Energy(),
                       Profile().LeagueScore(),
                       stats.Battles,
                       stats.Wins,
                       stats.Kills,
                       stats.Score,
                       stats.ShotsFired,
                       Catalogue::Current().ranks.IndexOf(Profile().Rank()),
                       inventory.GetAmount(inventory.Find(IdOf(shell)))};
  }

  const std::shared_ptr<RoomServer::Rooms> hosted =
      std::make_shared<RoomServer::Rooms>(RoomServer::Rooms::Options{
          .definitions = LocalServer::ShippedOptions().definitions, .ownThread = false});
  // Or the newest room's world would be the current one.
  std::optional<World::Scope> own;
  const Def<AmmoData> shell = Catalogue::Current().Find<AmmoData>("Piercing");
};

TEST_F(OnlineBattleTest, TheServerPaysWhatTheResultsHaveShown) {
  const auto before = Belongings();
  Search("FreeForAll");
  ASSERT_TRUE(PlayWithRooms([] {
    return Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }));
  EXPECT_EQ(App::State(), App::AppState::Battle);
  ASSERT_NE(Session().LocalController(), nullptr);
  EXPECT_FALSE(Session().OfflineMode());

  InRoom([&] {
    TankController& player = *Session().ValidPlayerControllers().front();
    Session().TankFired(player, Catalogue::Current().ammo.Get(IdOf(shell)));
    player.UserProfile()->Stats().AddCollected(MapItemType::SoftCurrencyItem);
    for (const Ref<TankController>& bot : Session().ValidBotControllers())
      bot->InflictDamage(bot->MaxEnergy(), player, {}, false, false, true);
    Session().Status()->SetGameTime(1);
  });
  ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
  EXPECT_EQ(Profile().Stats().Kills, 7);
  EXPECT_EQ(Profile().Stats().Wins, 1);
  const auto shown = Belongings();
  EXPECT_GT(shown.front(), before.front());
  EXPECT_EQ(shown.back(), before.back() - 1);

  BattleSession::Exit();
  Settle();
  EXPECT_EQ(App::State(), App::AppState::Menus);
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

TEST_F(OnlineBattleTest, WithoutEnergyThereIsNoSeat) {
  EditPlayer([](Json& record) { record.Set("energy", 0); });
  Search("FreeForAll");
  ASSERT_TRUE(PlayUntil([] { return !StartBattleController::Instance()->IsSearching(); }));
  EXPECT_TRUE(hosted->IsEmpty());
  EXPECT_EQ(Session().ClientConnection(), nullptr);
}

}  // namespace
