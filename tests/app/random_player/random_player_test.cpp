#include "support/game/random_player/random_player.h"

#include "app/services.h"
#include "commerce/store/window/store_window.h"
#include "engine/world/component_class.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

namespace {

using testing::HasSubstr;

// tests/random_player reads these lines.
void PrintWindows(const std::set<std::string>& seen) {
  for (const ComponentClass* kind : ComponentClass::All()) {
    if (kind->create && dynamic_cast<GameScreen::Window*>(kind->create().get()))
      fmt::print("{} {}\n", seen.contains(kind->name) ? "seen" : "unseen", kind->name);
  }
}

struct RandomPlayerRun : AppWithRoomsTest, testing::WithParamInterface<int> {};

// The seed also decides who plays, on what line, and from which day: odd seeds have a line that
// breaks, and of each four the last two have a slow one. Every event comes round within 28 days.
TEST_P(RandomPlayerRun, FindsNothing) {
  const unsigned seed = GetParam();
  const int steps = NumberFromEnvironment("BRAKMOR_STEPS", 120);
  const LocalServer::ReadyPlayer players[] = {
      LocalServer::ReadyPlayer::Veteran(), {.battles = 8}, {}};
  PassTime(TimeSpan::FromDays(seed / 4 % 28));
  SignInAs(players[seed % std::size(players)]);
  const BadLine::Faults line{.mishaps = seed % 2 == 1, .slow = seed % 4 >= 2};
  RandomPlayer player(*this, {.seed = seed, .steps = steps, .line = line});
  // A long run goes on after what it has found, but tells it only once.
  std::set<std::string> found;
  for (bool stuck = false; player.StepsMade() < steps && !world.IsQuitting() && !stuck;) {
    const Expected<> played = player.Play();
    if (played) break;
    stuck = !std::getenv("BRAKMOR_SEED") || played.error().starts_with(RandomPlayer::kDeadEnd);
    if (found.insert(played.error().substr(0, played.error().find('\n'))).second)
      ADD_FAILURE() << played.error() << "\nTo repeat it: tests/random_player " << seed;
    if (!stuck) Resync();
  }
  if (!std::getenv("BRAKMOR_SEED")) return;
  fmt::print("steps {}\n", player.StepsMade());
  PrintWindows(player.SeenWindows());
}

std::vector<int> Seeds() {
  if (std::getenv("BRAKMOR_SEED")) return {NumberFromEnvironment("BRAKMOR_SEED", 0)};
  return {0, 1, 2, 3};
}

INSTANTIATE_TEST_SUITE_P(, RandomPlayerRun, testing::ValuesIn(Seeds()),
                         testing::PrintToStringParamName());

// Each fault is planted in a fresh game, and the player must name it.
struct PlantedFaultTest : AppWithRoomsTest {
  PlantedFaultTest() { SignIn(); }

  std::string Found() {
    const Expected<> played = RandomPlayer(*this, {.seed = 7, .steps = 1}).Play();
    return played ? "nothing" : played.error();
  }
};

TEST_F(PlantedFaultTest, AnErrorInTheLog) {
  Log::Error("planted");
  EXPECT_THAT(Found(), testing::AllOf(HasSubstr("Logged: planted"), HasSubstr("seed 7")));
}

TEST_F(PlantedFaultTest, GoodsThatOnlyTheServerHas) {
  EditPlayer([](Json& record) { record.Set("techTreePoints", 4711); });
  EXPECT_THAT(Found(), HasSubstr("global tech points: 4711"));
}

TEST_F(PlantedFaultTest, AScreenThatCannotBeLeft) {
  App::ScreenManager()->ShowScreen(Screens::Store);
  const auto guard = App::ScreenManager()->ForbidDismiss(Add());
  EXPECT_THAT(Found(), HasSubstr("dead end"));
}

}  // namespace
