// What nearly every test stands on.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/world/world.h"

namespace engine {

// An empty folder that goes with its contents.
class TempFolder {
 public:
  TempFolder();
  TempFolder(const TempFolder&) = delete;
  ~TempFolder();

  const std::filesystem::path& Path() const { return _path; }
  std::filesystem::path operator/(const std::filesystem::path& name) const { return _path / name; }

 private:
  std::filesystem::path _path;
};

// Keeps what is logged while it lives.
class LogCapture {
 public:
  LogCapture();

  std::vector<std::string> Lines(Log::Level from = Log::Level::Debug) const;
  std::vector<std::string> Errors() const { return Lines(Log::Level::Error); }
  // How many lines hold this text.
  int Count(std::string_view text) const;
  void Clear();

 private:
  mutable std::mutex _mutex;
  std::vector<std::pair<Log::Level, std::string>> _lines;
  Log::Listener _listener;
};

// A world with folders of its own, a seeded shared generator, and a device whose date starts at
// 2026-01-05 12:00 UTC, a Monday. The log is printed only for a test that fails.
class WorldTest : public testing::Test {
 public:
  static constexpr float kFrame = 1.0f / 60;

  WorldTest();

  // Ends the world, and makes another one with the same folders and date. What nobody has stored is
  // gone, as after a restart of the program.
  void RenewWorld();

  void Frames(int count = 1);
  void RunFor(double seconds);
  // Steps frames until `done`, for at most `seconds` on the world's clock; tells whether it came.
  [[nodiscard]] bool RunUntil(const std::function<bool()>& done, double seconds = 10);
  // The same for what other threads or sockets must do first. For five seconds of the machine's
  // time frames take none on the world's clock, so nothing times out on a slow machine; it gives up
  // after a minute.
  [[nodiscard]] bool AwaitPeer(const std::function<bool()>& done);

  // A component on an active object of its own.
  template <class T = Component, class... Args>
  T& Add(Args&&... args) {
    return world.Create("Test").AddComponent<T>(std::forward<Args>(args)...);
  }

  // An active tree from its stored form (see object_template.h).
  SceneObject& Load(std::string_view stored);

  TempFolder home;
  LogCapture log;
  World world;

 private:
  void MoveIn(DateTime date);
};

}  // namespace engine
