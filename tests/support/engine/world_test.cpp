/*
 * Gives each test a world with its own folders, a fixed date and a fixed seed, and the means to
 * move its time on. Time passes only by stepping frames, so the waiting methods step until a
 * condition holds or a limit is reached. Waiting for a peer is the exception in that its limit is
 * measured on the machine's clock.
 */
#include "support/engine/world_test.h"

#include <thread>

#include "engine/math/random.h"
#include "engine/storage/files.h"
#include "engine/storage/object_template.h"

namespace engine {

TempFolder::TempFolder() {
  std::string name = std::filesystem::temp_directory_path() / "brakmor-test-XXXXXX";
  // `mkdtemp` writes the real name over the X's in place, so the string has to be a mutable one,
  // and is kept only afterwards.
  if (!mkdtemp(name.data())) throw Error("Cannot make " + name);
  _path = name;
}

TempFolder::~TempFolder() {
  // The overload with an error code is used because a destructor must not throw.
  std::error_code ignored;
  std::filesystem::remove_all(_path, ignored);
}

// The listener is the last member, so it is built after the mutex and the lines that it uses, and
// destroyed before them.
LogCapture::LogCapture()
    : _listener([this](Log::Level level, std::string_view line) {
        std::scoped_lock lock(_mutex);
        _lines.emplace_back(level, line);
      }) {}

std::vector<std::string> LogCapture::Lines(Log::Level from) const {
  std::scoped_lock lock(_mutex);
  std::vector<std::string> lines;
  for (const auto& [level, line] : _lines) {
    if (level >= from) lines.push_back(line);
  }
  return lines;
}

int LogCapture::Count(std::string_view text) const {
  return std::ranges::count_if(Lines(),
                               [&](const std::string& line) { return line.contains(text); });
}

void LogCapture::Clear() {
  std::scoped_lock lock(_mutex);
  _lines = decltype(_lines)();
}

WorldTest::WorldTest() {
  MoveIn(DateTime(2026, 1, 5, 12));
  Random::Shared().Reseed(1);
}

void WorldTest::MoveIn(DateTime date) {
  world.Service<Folders>().data = home / "data";
  world.Service<Folders>().cache = home / "cache";
  world.clock.SetDevice(date);
}

void WorldTest::RenewWorld() {
  // The date has to be read before the old world ends.
  const DateTime date = world.clock.Device().Utc();
  // The new world takes the same place in memory, so references to `world` itself stay good, but
  // those to objects inside the old one do not. The shared generator is not seeded again.
  std::destroy_at(&world);
  std::construct_at(&world);
  MoveIn(date);
}

SceneObject& WorldTest::Load(std::string_view stored) {
  // The object stays inactive until its whole tree is read and assembled, so nothing in it runs
  // half built.
  SceneObject& object = world.Create("Test", false);
  if (const Expected<> read = ReadObject(object, stored, "test"); !read) throw Error(read.error());
  Assemble(object);
  object.SetActive(true);
  return object;
}

void WorldTest::Frames(int count) {
  while (count-- > 0) world.Step(kFrame);
}

// A part of a frame counts as a whole one, but a thousandth is forgiven as rounding: 6.5 frames
// become 7, and 6.0005 become 6.
void WorldTest::RunFor(double seconds) { Frames(CeilToInt(seconds / kFrame - 1e-3)); }

bool WorldTest::RunUntil(const std::function<bool()>& done, double seconds) {
  // The condition is asked before the time, so one that already holds costs no frame, and one that
  // comes true in the last frame still counts.
  for (const RealTime end = world.clock.Real() + seconds; !done(); Frames()) {
    if (world.clock.Real() >= end) return false;
  }
  return true;
}

bool WorldTest::AwaitPeer(const std::function<bool()>& done) {
  using namespace std::chrono;
  const auto start = steady_clock::now();
  while (!done()) {
    const auto waited = steady_clock::now() - start;
    // The world's clock cannot serve as the limit, since it stands still at first.
    if (waited >= 1min) return false;
    // A request made during a handshake is held until its retry, which only time brings. It passes
    // no faster than the machine's, since the peer may just be busy with a long answer.
    const double seconds = waited < 5s ? 0 : kFrame;
    world.Step(seconds);
    std::this_thread::sleep_for(100us + duration<double>(seconds));  // Leaves the core to the peer.
  }
  return true;
}

}  // namespace engine
