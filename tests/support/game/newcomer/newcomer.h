#pragma once

#include <deque>
#include <functional>

#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/newcomer/asked.h"

// A player who knows nothing of the game but what its screen shows. He does what he is asked, finds
// everything else by the words on it, and reaches it with his finger. In battle he drives and
// fires, and after half a minute the clock runs out. Whatever he cannot find or leave is an error.
//   player.Press("Store");
//   player.Press("Buy", "Repair");   // The "Buy" that is nearest to "Repair".
class Newcomer {
 public:
  explicit Newcomer(AppWithRoomsTest& game) : _game(game) {}

  void Press(std::string_view words, std::string_view nearestTo = {});
  // For buttons that show a picture instead of words.
  void PressIcon(std::string_view part);
  void Type(std::string_view field, std::string text);
  // Closes whatever is open.
  void GoHome();
  // Plays on as he is asked until `done` holds on a calm screen.
  void PlayUntil(std::string_view aim, const std::function<bool()>& done);
  // One more battle, from the garage and back.
  void PlayBattle();
  void Wait(double seconds);

  // What can be read now, from back to front.
  static std::vector<std::string> Read();
  static bool Reads(std::string_view words);

  // Raised in the middle of each battle, and before he leaves its results.
  std::function<void()> fighting, leaving;

 private:
  std::optional<Target> Find(std::string_view words, std::string_view nearestTo) const;
  void PressWhen(std::string_view aim, const std::function<std::optional<Target>()>& find);
  bool IsCalm() const;
  bool IsHome() const;
  void Tap(const Target& target);
  void LeaveWhatHasOpened();
  void Fight();
  [[noreturn]] void GiveUp(std::string_view aim) const;

  AppWithRoomsTest& _game;
  Hand _hand{_game.world};
  std::deque<std::string> _lastPresses;
};
