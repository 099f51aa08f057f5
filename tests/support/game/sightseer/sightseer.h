// A player who wants to see the whole game. He taps each kind of control once, comes back to every
// place where he has left something untried, and looks at whatever is new.
#pragma once

#include <map>
#include <set>

#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/ui/reachable.h"

class Sightseer {
 public:
  // The game is signed in already. The pictures are called PREFIX_NUMBER_WINDOW.
  Sightseer(AppWithRoomsTest& game, std::string prefix) : _game(game), _prefix(std::move(prefix)) {}

  // Ends when he has tried all that he can reach from the home page.
  void SeeEverything();
  // The classes of the windows and the names of the screens that he has seen.
  const std::set<std::string>& SeenWindows() const { return _seenWindows; }
  const std::set<std::string>& SeenScreens() const { return _seenScreens; }

 private:
  struct Choice {
    std::string kind;  // All entries of a list are one kind.
    ui::Reachable control;
  };

  // What he could tap here, and what he has not exhausted yet.
  std::vector<Choice> Choices() const;
  const Choice* Next(const std::vector<Choice>& choices) const;
  bool IsUntried(const Choice& choice) const;
  void Tap(const Choice& choice, const std::vector<Choice>& choices);
  void GoBack();
  void Look();
  void Wait(double seconds);
  bool IsHome() const;
  // The class of the window that he would tap in.
  static std::string Place();

  AppWithRoomsTest& _game;
  const std::string _prefix;
  Hand _hand{_game.world};
  std::map<std::string, int> _taps;             // By the control's kind.
  std::map<std::string, std::string> _leadsTo;  // From a control's kind to a place.
  std::set<std::string> _unfinished;            // Places in which something is untried.
  std::set<std::string> _seenControls, _seenWindows, _seenScreens;
  std::string _lastTap;
  int _pictures = 0, _stuck = 0;
};
