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
  // Goes from the home page to this screen. Each step of the road names a control: "_buyButton", or
  // words on it, or any in "StoreWindow/". What is out of view is scrolled to. Without a road he
  // taps here and there until the screen comes by itself.
  void SeeScreen(const std::string& screen, const std::vector<std::string>& road);
  // The classes of the windows and the names of the screens that he has seen.
  const std::set<std::string>& SeenWindows() const { return _seenWindows; }
  const std::set<std::string>& SeenScreens() const { return _seenScreens; }

 private:
  struct Choice {
    std::string kind;  // All entries of a list are one kind, unless they lead to different places.
    ui::Reachable control;
  };

  // The controls that he could tap here, and that still lead to something new.
  std::vector<Choice> Choices() const;
  const Choice* Next(const std::vector<Choice>& choices) const;
  bool IsUntried(const Choice& choice) const;
  void Tap(const Choice& choice, const std::vector<Choice>& choices);
  bool TapStep(const std::string& step);
  // Shows more of a list; false when there is no more.
  bool Scroll(bool down = true);
  void GoBack();
  void GoHome();
  void Look();
  void NoteScreens();
  void Wait(double seconds);
  bool IsHome() const;
  // The class of the window that he would tap in.
  static std::string Place();

  AppWithRoomsTest& _game;
  const std::string _prefix;
  Hand _hand{_game.world};
  std::map<std::string, int> _taps;             // Counts by the control's kind.
  std::map<std::string, int> _scrolls;          // Counts by place.
  std::map<std::string, int> _exits;            // Counts by place, since the last visit home.
  std::map<std::string, std::string> _leadsTo;  // From a control's kind to a place.
  std::set<std::string> _unfinished;            // Places in which something is untried.
  std::set<std::string> _seenControls, _seenWindows, _seenScreens;
  std::string _lastTap;
  int _pictures = 0, _stuck = 0;
};
