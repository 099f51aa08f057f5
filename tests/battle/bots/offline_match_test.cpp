// Whole matches of eight, in which a bot drives the player's tank too.
#include <sanitizer/allocator_interface.h>

#include "battle/bots/bot_factory.h"
#include "battle/scene/item.h"
#include "support/battle/shipped_match_test.h"

namespace {

// An upper bound of 9000 steps, so that a match which never shows its results ends in a failed
// check instead of running on.
constexpr int kLongestMatch = 300 * 30;

// A tank is stuck while it lives, neither aims at an enemy nor gets anywhere.
struct Watch {
  void Step() {
    if (!tank) return;
    // The anchor moves only when the count starts over. A tank that circles within 3 of it is
    // therefore stuck however much it drives, while a slow one is not as soon as it gets further
    // away.
    if (tank->IsDead() || driver->Engaged() || Session().StopRegisteringInputs() ||
        glm::distance(tank->Position(), anchor) > 3) {
      anchor = tank->Position();
      stuck = 0;
    }
    // The step is added after any reset, so even a tank that is never stuck ends with one physics
    // step here.
    longestStuck = std::max(longestStuck, stuck += Clock::kPhysicsStep);
  }

  Ref<TankController> tank;
  Ref<AIController> driver;
  // Shared with the tank's profile, so the stats can still be read at the end when the `Ref` to
  // the tank has turned null.
  std::shared_ptr<TankNetwork::BattleProfile> profile;
  Vector3 anchor{0};
  float stuck = 0, longestStuck = 0;
};

class BotMatch : public ShippedMatchTest {
 public:
  BotMatch(std::string_view play, int seed, int frames = 1) {
    framesPerStep = frames;
    StartOffline(play, seed);
    // The player's tank must have its driver before the watches are made, because each watch takes
    // the `AIController` from its tank once and uses it without a check.
    BotFactory::AddOfflineBot(*session.LocalController());
    for (TankController* tank : Tanks())
      watches.push_back({tank, tank->GetComponent<AIController>(), tank->UserProfile()});
  }

  // What each tank has done in the end.
  std::vector<std::string> Play() {
    // The watches are fed after every step, since each of their calls stands for one physics step
    // of time.
    for (int step = 0; step < kLongestMatch && hud.results == 0; ++step) {
      Steps();
      for (Watch& watch : watches) watch.Step();
    }
    std::vector<std::string> lines;
    for (const Watch& watch : watches) {
      const TankNetwork::BattleStats& stats = watch.profile->Stats();
      lines.push_back(fmt::format("{}: {} points, {}:{}, {} shots, {} damage, {} m",
                                  watch.profile->Nickname(), stats.score, stats.kills, stats.deaths,
                                  stats.Shots(), stats.damageInflicted, stats.distanceDriven));
    }
    return lines;
  }

  std::vector<Watch> watches;

 private:
  // GoogleTest leaves this pure virtual. An empty body lets a test create matches as plain
  // objects, with their own play and seed, and several in a row.
  void TestBody() override {}
};

class BotMatchTest : public testing::TestWithParam<const char*> {};

TEST_P(BotMatchTest, RunsToItsResultWithAllFightingAndNoneStuck) {
  BotMatch match(GetParam(), 7);
  const auto scores = match.Play();
  SCOPED_TRACE(testing::PrintToString(scores));
  // Exactly one showing of the results: 0 would mean the step limit was reached, 2 that the match
  // ended twice.
  EXPECT_EQ(match.hud.results, 1);
  EXPECT_EQ(match.hud.clock, 0);
  EXPECT_THAT(match.log.Errors(), testing::IsEmpty());
  ASSERT_EQ(match.watches.size(), 8u);
  int kills = 0;
  for (const Watch& watch : match.watches) {
    EXPECT_GT(watch.profile->Stats().Shots(), 0) << watch.profile->Nickname();
    EXPECT_LT(watch.longestStuck, 10) << watch.profile->Nickname();
    kills += watch.profile->Stats().kills;
  }
  EXPECT_GE(kills, 4);
}

INSTANTIATE_TEST_SUITE_P(Shipped, BotMatchTest,
                         testing::Values("FreeForAllMillbrook", "FreeForAllSaltpan",
                                         "FreeForAllFrostdock", "TeamBattleSaltpan"),
                         [](const auto& info) { return info.param; });

TEST(SeededMatchTest, TheSeedAloneDecidesWhateverTheFrameRate) {
  const auto play = [](int seed, int frames) {
    return BotMatch("FreeForAllMillbrook", seed, frames).Play();
  };
  const auto scores = play(3, 1);
  // One frame a step is played again as well, which shows that a repeat gives the same lines
  // before the frame rate is varied. The other seed below guards against lines that are equal
  // whatever the seed.
  for (const int frames : {1, 2, 4})
    EXPECT_EQ(play(3, frames), scores) << frames << " frames a step";
  EXPECT_NE(play(4, 1), scores);
}

#if __has_feature(address_sanitizer)
// Each thread counts in its own copy, so memory taken by other threads does not show up in the
// test's count.
thread_local int allocations = 0;

// What is new in a step may take memory: a tank's first shell of a kind, a kill, a respawn, an
// item.
TEST(SeededMatchTest, ASteadyStepAllocatesNothing) {
  __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++allocations; },
                                            [](const volatile void*) {});
  BotMatch match("FreeForAllMillbrook", 7);
  // A fingerprint of what may rightly take memory. If it differs before and after a step,
  // something new happened and the step is not judged.
  const auto situation = [&] {
    std::vector<int> facts{static_cast<int>(match.world.Roots().size()),
                           static_cast<int>(match.log.Lines().size())};
    for (const Watch& watch : match.watches) {
      const TankNetwork::BattleStats& stats = watch.profile->Stats();
      facts.insert(facts.end(), {watch.tank->IsAlive(), stats.TotalPacks(),
                                 static_cast<int>(stats.consumedAmmo.size())});
    }
    for (const Item* item : match.world.FindAll<Item>()) facts.push_back(item->HasLanded());
    return facts;
  };
  match.StepFor(60);
  int steady = 0;
  for (int step = 0; step < 1800; ++step) {
    const auto before = situation();
    // Building the fingerprint allocates too. The count is therefore cleared after the first one
    // and copied before the second is made.
    allocations = 0;
    match.Steps();
    const int counted = allocations;
    if (situation() != before) continue;
    ++steady;
    EXPECT_EQ(counted, 0) << "in step " << step;
  }
  // Without this the test would pass when nearly every step was skipped. More than 1000 of the
  // 1800 steps have to be judged.
  EXPECT_GT(steady, 1000);
}
#endif

}  // namespace
