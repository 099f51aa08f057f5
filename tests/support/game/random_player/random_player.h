// A player who taps at random; docs/inspection.md tells how to run him.
//   1. Each step is a tap, a drag, some typing, the back key or a wait. Controls that he has tried
//      least are preferred. Everything goes through the real input.
//   2. After each step the log must hold no error, and the screen no flaw that stays. Screens that
//      he has often seen are looked at less often.
//   3. Every few dozen steps the line becomes good and he goes home. If he cannot get there, that
//      is a dead end. At home his holdings must equal the server's.
#pragma once

#include <deque>
#include <map>
#include <random>
#include <set>

#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/random_player/bad_line.h"

class RandomPlayer {
 public:
  struct Options {
    unsigned seed = 1;
    int steps = 100;
    BadLine::Faults line;
    // Runs after each frame of his waiting, which is nearly all of them.
    std::function<void()> afterFrame;
  };
  static constexpr std::string_view kDeadEnd = "A dead end";

  // The game is signed in already.
  RandomPlayer(AppWithRoomsTest& game, Options options);

  // A failure tells what was found, the seed, and the last steps. Called again, he goes on from
  // there.
  Expected<> Play();
  // The third check by itself.
  Expected<> VisitHome();
  int StepsMade() const { return _step; }
  std::string LastSteps() const { return fmt::format("{}", fmt::join(_lastSteps, "\n  ")); }
  // The classes of the windows that have been open.
  const std::set<std::string>& SeenWindows() const { return _seenWindows; }

 private:
  // The steps (random_steps.cpp).
  void Step();
  void TapSomething();
  void TapAnywhere();
  Vector2 AnyPixel();
  void DragSomewhere();
  void PressBack();
  void WaitLong();
  void EndBattle();
  // Lets time pass on the world's clock, but only while the server owes no answer.
  void Wait(double seconds);
  int Draw(int count) { return static_cast<int>(_random() % count); }
  void Note(std::string step);

  // The checks (random_player.cpp).
  Expected<> CheckStep();
  Expected<> CheckScreen();
  Expected<> GoHome();
  Expected<> CompareWithServer();
  // Returns the names of the open windows.
  std::string NoteOpenWindows();
  static bool IsHome();

  AppWithRoomsTest& _game;
  const Options _options;
  Hand _hand{_game.world};
  BadLine _line{*_game.server, _options.seed};
  std::mt19937 _random{_options.seed};
  std::map<std::string, int> _taps;  // Counts by the control's path.
  int _step = 0;
  std::map<std::string, int> _looks;  // Counts by the open windows.
  std::set<std::string> _seenWindows;
  std::deque<std::string> _lastSteps;
};

// For the length and the seeds of runs that somebody starts by hand.
int NumberFromEnvironment(const char* name, int fallback);
