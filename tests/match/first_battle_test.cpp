// A new player's offline battle after the lesson, through nothing but mouse, keys and what is on
// the screen.
#include "app/offline.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/battle_random.h"
#include "battle/records/battle_profile.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/navigation/nav_mesh.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "match/hud/game_hud.h"
#include "match/results/mach_result_screen.h"
#include "support/engine/hand.h"
#include "support/engine/sound_recorder.h"
#include "support/game/battle_test.h"
#include "support/game/holdings.h"
#include "support/ui/inspection.h"
#include "support/ui/ui_driver.h"

namespace {

// The fixture plays with fed mouse and key events. HuntUntil sets the pointer and holds the left
// button, then Hunt works one frame at a time; the pointer position is kept in mouse between
// frames, so Hunt relies on HuntUntil having set it.
struct FirstBattle : AppTest {
  TankController& Own() { return *Session().LocalController(); }

  // Dead bots are passed over, and on equal distances the earlier one stays. With no bot alive the
  // result is null, which Hunt answers by letting a frame pass.
  TankController* Nearest() {
    TankController* nearest = nullptr;
    const auto distance = [&](TankController* tank) { return Own().DistanceTo(*tank); };
    for (const Ref<TankController>& bot : Session().ValidBotControllers()) {
      if (bot->IsAlive() && (!nearest || distance(bot.Get()) < distance(nearest)))
        nearest = bot.Get();
    }
    return nearest;
  }

  // One frame of somebody who drives at the nearest enemy, and fires when he has him in the sight.
  void Hunt() {
    TankController* prey = Nearest();
    if (!prey) return world.Step(Clock::kPhysicsStep);
    Vector3 way = prey->Position() - Own().Position();
    const bool seen = Own().FireHitsTank(Normalized(way));
    // A path is sought just when a shot along the straight line would miss. If none is found, way
    // keeps pointing straight at the prey.
    if (NavPath path;
        !seen && NavSurface::Current()->CalculatePath(Own().Position(), prey->Position(), path)) {
      // Corners within 3 of the tank count as reached; steering at one underfoot would give a
      // direction that swings wildly.
      const auto next = std::ranges::find_if(path.corners, [&](Vector3 corner) {
        return glm::distance(corner, Own().Position()) > 3;
      });
      if (next != path.corners.end()) way = *next - Own().Position();
    }
    // The height is dropped so that a prey on a slope does not spoil the heading. The pointer then
    // moves by at most 12 a frame: an angle of 40 gives 12, one of -5 gives -5.
    const float off = SignedAngle(Own().FireDirection(), {way.x, 0, way.z}, kUp);
    mouse.x += Clamp(off, -12.f, 12.f);
    input.FeedMouseMove(mouse);
    input.FeedKey(Key::W, !seen && std::abs(off) < 40);
    // Even frames alone may press the key, so there is a release between two presses even while
    // the gun stays ready.
    input.FeedKey(Key::Space, Own().CanFire() && Own().FireHitsTank(Own().FireDirection()) &&
                                  world.clock.FrameCount() % 2 == 0);
    world.Step(Clock::kPhysicsStep);
  }

  // Gives up after 70 * 30 = 2100 frames. The keys are let go on either outcome, so the tank does
  // not drive on into the next stage.
  [[nodiscard]] bool HuntUntil(const std::function<bool()>& done) {
    input.FeedMouseMove(mouse = {480, 330});
    input.FeedKey(Key::MouseLeft, true);
    for (int frame = 0; frame < 70 * 30 && !done(); ++frame) Hunt();
    for (const Key key : {Key::MouseLeft, Key::W, Key::Space}) input.FeedKey(key, false);
    return done();
  }

  Input& input = Service<Input>();
  Vector2 mouse{0};
  ui::Driver ui{world};
};

TEST_F(FirstBattle, IsFoughtOfflineAndEndsInTheGarage) {
  Service<Screen>().SetSize(960, 540);
  BattleRandom::Current().Reseed(1);
  App::GetInstance();
  App::SkipsFirstBattle() = true;
  RunFor(1.5);
  ui::Picture(world, "first_0_title");
  ASSERT_TRUE(PlayUntil([] { return App::State() == App::AppState::Menus; }));
  Settle();
  App::GoToOfflineBattle();
  ASSERT_TRUE(PlayUntil([] { return Session().LocalController() != nullptr; }));
  RunFor(1);
  ui::Picture(world, "first_1_loading");
  Settle();
  RunFor(1);
  ui::Picture(world, "first_2_start");

  const SoundRecorder sounds;
  // A reference, so the conditions below see the numbers change as the battle goes on.
  const TankNetwork::BattleStats& stats = Own().UserProfile()->Stats();
  ASSERT_TRUE(HuntUntil([&] { return stats.damageInflicted > 0; }));
  RunFor(0.1);
  ui::Picture(world, "first_3_hit");
  ASSERT_TRUE(HuntUntil([&] { return stats.kills > 0; }));
  RunFor(0.5);
  ui::Picture(world, "first_4_kill");
  for (const char* sound : {"shot", "explosion"})
    EXPECT_THAT(sounds.played, testing::Contains(testing::HasSubstr(sound)));

  RunClockOut(*this);
  RunFor(1.5);
  ui::Picture(world, "first_5_verdict");
  RunFor(6);
  ui::Picture(world, "first_6_results");
  TapThroughResults(*this);
  // The id has to be there first, since the last check looks the player up on the server by it.
  ASSERT_TRUE(PlayUntil([&] { return !Profile().Id().IsEmpty(); }));
  Settle();
  RunFor(1);
  ui::Picture(world, "first_7_garage");
  EXPECT_EQ(App::State(), App::AppState::Menus);
  EXPECT_TRUE(App::GarageControllers()->GarageTankSelectController()->TankInstance());
  EXPECT_EQ(Profile().Stats().Battles, 1);
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(Profile().Id())));
}

}  // namespace
