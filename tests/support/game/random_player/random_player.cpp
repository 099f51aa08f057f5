/*
 * Runs the random player and judges the game after his steps. `Play` makes a step, has `CheckStep`
 * read the log, the server's defects and the screen, and now and then sends him home to compare
 * holdings. The first failure ends the run and travels up as a value, to which `Play` adds the
 * seed and the last steps. The counts of steps and looks stay in the object between calls.
 */
#include "support/game/random_player/random_player.h"

#include "app/overlays.h"
#include "app/scenes.h"
#include "app/services.h"
#include "engine/world/component_class.h"
#include "support/game/holdings.h"
#include "support/ui/inspection/screen_contents.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

RandomPlayer::RandomPlayer(AppWithRoomsTest& game, Options options)
    : _game(game), _options(options) {}

Expected<> RandomPlayer::Play() {
  constexpr int kStepsBetweenVisitsHome = 40;
  // With 100 steps he visits home after steps 40, 80 and 100.
  while (_step < _options.steps && !_game.world.IsQuitting()) {
    ++_step;
    // `GoHome` makes the line good, so the faults are set anew before each step.
    _line.SetFaults(_options.line);
    Step();
    Expected<> checked = CheckStep();
    if (checked && (_step % kStepsBetweenVisitsHome == 0 || _step == _options.steps))
      checked = VisitHome();
    if (checked) continue;
    _line.SetFaults({});  // The reconnect that follows is not part of the game.
    ui::InspectEveryView(_game.world, fmt::format("random_player_{}_{}", _options.seed, _step));
    Note("stops");
    return Failure("{}\nat step {} of seed {}, after these steps:\n  {}", checked.error(), _step,
                   _options.seed, LastSteps());
  }
  return {};
}

Expected<> RandomPlayer::CheckStep() {
  // The log is emptied once it has been read, so an error is charged to the step that caused it.
  const std::vector<std::string> errors = _game.log.Errors();
  _game.log.Clear();
  _game.server->ForgetReceived();
  for (const std::string& defect : _game.server->TakeDefects())
    return Failure("The server has a defect: {}", defect);
  for (const std::string& error : errors) {
    // A slow line alone excuses no error; only mishaps do, and only for messages that `BadLine`
    // knows.
    if (!_options.line.mishaps || !BadLine::Explains(error)) return Failure("Logged: {}", error);
  }
  constexpr int kAlways = 4, kThenEvery = 15;
  // The count is taken before it grows: looks 0 to 3 are inspected, then 15, 30, 45 and so on.
  const int look = _looks[NoteOpenWindows()]++;
  return look < kAlways || look % kThenEvery == 0 ? CheckScreen() : Expected<>();
}

// Animations cause flaws that go away by themselves, so a flaw counts only if it stays.
Expected<> RandomPlayer::CheckScreen() {
  // Up to four more looks, 0.7 seconds apart, strike out what is no longer found. Flaws that turn
  // up in the meantime are not added; a later step can find them.
  std::vector<ui::Finding> lasting = ui::Inspect(_game.world);
  for (int look = 0; look < 4 && !lasting.empty(); ++look) {
    Wait(0.7);
    const std::vector<ui::Finding> now = ui::Inspect(_game.world);
    std::erase_if(lasting, [&](const ui::Finding& old) {
      return std::ranges::none_of(now, [&](const ui::Finding& finding) {
        return finding.flaw == old.flaw && finding.path == old.path;
      });
    });
  }
  if (lasting.empty()) return {};
  return Failure("The screen has a flaw: {}", lasting.front().ToString());
}

bool RandomPlayer::IsHome() {
  if (App::State() != App::AppState::Menus || App::ChangingScene() || App::Connecting() != 0)
    return false;
  const auto screens = App::ScreenManager();
  return screens && screens->Top() == &screens->BootScreen() && screens->CanDismiss();
}

Expected<> RandomPlayer::VisitHome() {
  const Expected<> home = GoHome();
  return home ? CompareWithServer() : home;
}

Expected<> RandomPlayer::GoHome() {
  constexpr int kTries = 90;
  // On a good line, a failure to get home is the game's own.
  _line.SetFaults({});
  Note("goes home");
  bool backLeads = true;
  for (int tries = 0; tries < kTries && !_game.world.IsQuitting(); ++tries) {
    if (IsHome() && !AwaitsServer()) return {};
    const std::string before = NoteOpenWindows();
    const bool taps = !backLeads && !IsHome();
    if (taps) {
      TapSomething();
    } else if (App::State() == App::AppState::Battle) {
      EndBattle();
    } else {
      PressBack();
    }
    Wait(1);
    // The way home is checked like any other step.
    if (Expected<> checked = CheckStep(); !checked) return checked;
    // Some windows, and the results of a battle, are left only by their buttons. The back key may
    // also ask a question, which a second press would take back.
    const std::string now = NoteOpenWindows();
    // After a tap the back key gets another chance. After the key, it keeps its turn only if the
    // windows changed and did not grow in number. Each name ends in a space, so spaces count
    // windows: from "A " to "A B " a question has probably opened, and a tap must answer it.
    backLeads =
        taps || (now != before && std::ranges::count(now, ' ') <= std::ranges::count(before, ' '));
  }
  if (_game.world.IsQuitting()) return {};
  return Failure(
      "{}: {} tries have not led home. The scene is {}{}, the connect at step {}, and "
      "these windows are open: {}",
      kDeadEnd, kTries, EnumName(App::State()), App::ChangingScene() ? " and changes" : "",
      App::Connecting(), NoteOpenWindows());
}

Expected<> RandomPlayer::CompareWithServer() {
  std::vector<std::string> onlyHere, onlyThere;
  // A report or a reconnect may still be due.
  for (int look = 0; look < 8; ++look) {
    const auto here = Holdings(_game.Profile());
    const auto there = Holdings(_game.server->Player(AppTest::kPlayer));
    if (here == there) return {};
    onlyHere.clear();
    onlyThere.clear();
    // `set_difference` needs both lists sorted. If the client holds a and b, and the server b and
    // c, this leaves a here and c there.
    std::ranges::set_difference(here, there, std::back_inserter(onlyHere));
    std::ranges::set_difference(there, here, std::back_inserter(onlyThere));
    Wait(2);
  }
  return Failure("The client holds {}, but the server {}", onlyHere, onlyThere);
}

// The joined names also serve as the key of `_looks`, so another order of the same windows counts
// as another screen.
std::string RandomPlayer::NoteOpenWindows() {
  std::string names;
  const ui::ScreenContents screen;
  for (const ui::ShownObject& shown : screen.objects) {
    const auto* window = shown.object->GetComponent<GameScreen::Window>();
    if (!window) continue;
    const std::string name(ComponentClass::Of(*window).name);
    _seenWindows.insert(name);
    names += name + ' ';
  }
  return names;
}

// A text that does not begin with a number gives 0, not the fallback.
int NumberFromEnvironment(const char* name, int fallback) {
  const char* text = std::getenv(name);
  return text ? std::atoi(text) : fallback;
}
