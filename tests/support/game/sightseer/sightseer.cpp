/*
 * Explores the game's screens in a fixed order of preference, without chance. `SeeEverything` goes
 * on until nothing untried is left within reach, while `SeeScreen` follows a given road to one
 * screen. Both work in rounds: `Look` records what is new, `Choices` lists the controls, and a
 * tap, a scroll or `GoBack` moves on. Controls are remembered by kind and places by the class of
 * their window; what `Tap` learns about where a kind leads is what `Next` uses to return to
 * unfinished places. Time passes in `Wait`, which also notes the active screens.
 */
#include "support/game/sightseer/sightseer.h"

#include "app/overlays.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/session/tank_network_manager.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "support/game/game_test.h"
#include "support/ui/inspection/screen_contents.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

namespace {

// "Grid/Cell (Clone) 12/Buy" and "Grid/Cell 3/Buy" are one kind.
std::string KindOf(std::string path) {
  // Without digits, "Cell 12/Buy" and "Cell 3/Buy" both become "Cell /Buy", so one tap stands for
  // a whole list. The cast matters because `isdigit` is undefined for negative characters, which
  // UTF-8 text can contain.
  std::erase_if(path, [](char c) { return std::isdigit(static_cast<unsigned char>(c)); });
  return path;
}

bool LeavesTheGame(std::string_view kind) {
  // The missing first letters let one part match both cases, as in "Language" and "language".
  static constexpr std::string_view kParts[] = {"anguage", "ogout", "SignOut", "Quit", "Account"};
  return std::ranges::any_of(kParts, [&](auto part) { return kind.contains(part); });
}

bool LeadsBack(std::string_view kind) {
  static constexpr std::string_view kParts[] = {"lose", "Back", "back", "ackdrop"};
  // Only the control's own name counts, so "Backpack/Buy" does not lead back. In a path without a
  // slash, `rfind` gives `npos`, and adding 1 makes that 0: the whole path is the name.
  const std::string_view name = kind.substr(kind.rfind('/') + 1);
  return std::ranges::any_of(kParts, [&](auto part) { return name.contains(part); });
}

bool IsTopBar(std::string_view path) { return path.contains("TopBar"); }

// What stands on the control, or on the whole card that it belongs to.
std::vector<std::string> WordsOn(const ui::Reachable& control) {
  SceneObject* object = Service<EventSystem>().Hit(control.pixel);
  if (!object) return {};
  if (auto* cell = object->GetComponentInParent<ListCell>())
    object = &cell->Object();
  else if (auto* owner = object->GetComponentInParent<Control>())
    object = &owner->Object();
  std::vector<std::string> words;
  for (const Text* text : object->GetComponentsInChildren<Text>())
    if (text->ActiveInHierarchy() && !text->GetText().empty()) words.push_back(text->GetText());
  return words;
}

// Whether the step is the control's name, words on it, or, with a slash at its end, what holds it.
bool IsMeant(const std::string& step, const ui::Reachable& control) {
  // "Shop/" matches any control below a holder whose name ends in "Shop". "Buy" matches a path
  // that ends in "/Buy", but not one that ends in "/QuickBuy".
  if (step.ends_with('/')) return control.path.contains(step);
  return control.path.ends_with('/' + step) || std::ranges::count(WordsOn(control), step) > 0;
}

// The cards of the mode selection lead to different places.
bool EntriesDiffer(std::string_view kind) { return kind.contains("ModeSelectWindow"); }

}  // namespace

// An untried control comes first, then scrolling, then the way back. At home with nothing left to
// do he rests, and the walk ends after five rests of 2 seconds with no tap between them.
void Sightseer::SeeEverything() {
  constexpr int kMostSteps = 3000, kMostTries = 40, kMostRests = 5, kMostScrolls = 6;
  int rests = 0;
  Wait(1);
  for (int step = 0; step < kMostSteps && !_game.world.IsQuitting(); ++step) {
    Look();
    // A battle is cut short, but the windows after its end are explored like others.
    if (App::State() == App::AppState::Battle && !Session().IsMatchOver()) {
      _game.EndBattles();
      Wait(2);
      continue;
    }
    const std::vector<Choice> choices = Choices();
    if (const Choice* next = Next(choices)) {
      rests = 0;
      Tap(*next, choices);
    } else if (_scrolls[Place()] < kMostScrolls && Scroll()) {
      // The count belongs to the place and lasts for the whole walk, so an endless list cannot
      // hold him.
      ++_scrolls[Place()];
    } else if (!IsHome()) {
      // Nothing is left to try here, so `Next` must not lead him back to this place.
      _unfinished.erase(Place());
      GoBack();
      // `_stuck` counts the tries to leave since the place last changed or a choice was last
      // tapped.
      if (_stuck > kMostTries) {
        ADD_FAILURE() << "He cannot leave " << Place() << "; his last tap was on " << _lastTap;
        return;
      }
    } else if (++rests > kMostRests) {
      return;
    } else {
      Wait(2);  // A popup may be about to come.
    }
  }
  ADD_FAILURE() << "He has not come to an end; his last tap was on " << _lastTap;
}

void Sightseer::SeeScreen(const std::string& screen, const std::vector<std::string>& road) {
  constexpr int kMostLooks = 120;
  GoHome();
  for (const std::string& step : road) {
    if (TapStep(step)) continue;
    std::string there;
    for (const Choice& choice : Choices())
      there += fmt::format("\n  {} \"{}\"", choice.control.path,
                           fmt::join(WordsOn(choice.control), "|"));
    ADD_FAILURE() << "On his way to " << screen << " he finds no " << step << " in " << Place()
                  << ", but" << there;
    return;
  }
  for (int looks = 0; looks < kMostLooks; ++looks) {
    Look();
    // A screen that was seen on the road, or earlier in this object's life, counts too.
    if (_seenScreens.contains(screen)) return;
    // With a road, he has arrived and merely waits for the screen. Without one, he explores until
    // it turns up.
    const std::vector<Choice> choices = Choices();
    if (!road.empty() || choices.empty())
      Wait(1);
    else if (const Choice* next = Next(choices))
      Tap(*next, choices);
    else
      GoBack();
  }
  ADD_FAILURE() << "He has not seen " << screen << ", but stands before " << Place();
}

bool Sightseer::TapStep(const std::string& step) {
  constexpr int kMostTries = 40;
  bool down = true;
  for (int tries = 0; tries < kMostTries; ++tries) {
    Look();
    const std::vector<Choice> choices = Choices();
    const auto found = std::ranges::find_if(
        choices, [&](const Choice& choice) { return IsMeant(step, choice.control); });
    if (found != choices.end()) {
      Tap(*found, choices);
      Wait(0.7);
      return true;
    }
    // When nothing moves any more, the end of the list is reached and he turns round, so controls
    // above the starting point are found too.
    if (!Scroll(down)) {
      down = !down;
      Wait(0.5);
    }
  }
  return false;
}

bool Sightseer::Scroll(bool down) {
  constexpr float kNotches = 3;
  // The views are kept as `Ref` because time passes between them, and a window may close and take
  // its views along.
  std::vector<std::pair<Ref<ScrollView>, Vector2>> views;
  const ui::ScreenContents screen;
  for (const ui::ShownObject& shown : screen.objects) {
    const Rect visible = shown.Clipped(shown.box).Intersection(screen.area);
    if (auto* view = shown.object->GetComponent<ScrollView>(); view && !visible.IsEmpty())
      views.emplace_back(view, visible.Center());
  }
  for (const auto& [view, middle] : views) {
    if (!view) continue;
    const Vector2 before = view->Content().AnchoredPosition();
    _hand.Wheel(middle, down ? -kNotches : kNotches);
    Wait(0.2);
    // Success is judged by the content's movement, since the wheel has no effect on a view that is
    // at its end. The first view that moves ends the search.
    if (view && glm::distance(view->Content().AnchoredPosition(), before) > 1) return true;
  }
  return false;
}

void Sightseer::GoHome() {
  constexpr int kMostSteps = 60, kCalm = 3;
  // Home must hold for three looks in a row with no popup due, because one may open just after he
  // arrives. After 60 steps he stops trying, wherever he is.
  for (int steps = 0, calm = 0; steps < kMostSteps && calm < kCalm; ++steps) {
    Look();
    if (IsHome()) {
      calm = AwaitsPopup() ? 0 : calm + 1;
      Wait(0.5);
    } else {
      calm = 0;
      GoBack();
    }
  }
}

// The last window in the screen's order names the place. The top bar is passed over, or it could
// stand for the page that it belongs to. Without a window the name is empty.
std::string Sightseer::Place() {
  const ui::ScreenContents screen;
  std::string place;
  for (const ui::ShownObject& shown : screen.objects) {
    const auto* window = shown.object->GetComponent<GameScreen::Window>();
    if (window && !IsTopBar(shown.object->name)) place = ComponentClass::Of(*window).name;
  }
  return place;
}

std::vector<Sightseer::Choice> Sightseer::Choices() const {
  std::vector<Choice> choices;
  for (ui::Reachable& control : ui::ReachableControls()) {
    std::string kind = KindOf(control.path);
    // The words are added before the digits are removed, so a changing number on a card does not
    // make it a new kind.
    if (EntriesDiffer(kind))
      kind = KindOf(fmt::format("{} {}", kind, fmt::join(WordsOn(control), " ")));
    // Controls to tap are picked from this list, so those that would end the session are dropped
    // here.
    if (!LeavesTheGame(kind)) choices.push_back({std::move(kind), std::move(control)});
  }
  // The bar leads away from every page, so it comes last.
  std::ranges::stable_partition(choices, [](auto& choice) { return !IsTopBar(choice.kind); });
  return choices;
}

// Controls that lead back do not count as untried, or he would close a window before he has seen
// the rest of it.
bool Sightseer::IsUntried(const Choice& choice) const {
  return !LeadsBack(choice.kind) && !_taps.contains(choice.kind);
}

// The result points into `choices`, so that list must outlive it.
const Sightseer::Choice* Sightseer::Next(const std::vector<Choice>& choices) const {
  constexpr int kMostVisits = 5;
  for (const Choice& choice : choices) {
    if (IsUntried(choice)) return &choice;
  }
  const std::string here = Place();
  // With nothing untried here, a known way to an unfinished place will do. The limit on visits
  // stops him from going round in circles. `at` finds its entry because `Tap` counts a kind before
  // it records where it leads.
  for (const Choice& choice : choices) {
    const auto target = _leadsTo.find(choice.kind);
    if (target != _leadsTo.end() && target->second != here &&
        _unfinished.contains(target->second) && _taps.at(choice.kind) < kMostVisits)
      return &choice;
  }
  return nullptr;
}

void Sightseer::Tap(const Choice& choice, const std::vector<Choice>& choices) {
  const std::string from = Place();
  // The tap is counted before the test for untried kinds below, so this control no longer counts
  // as one. If A, B and C were untried and A leads away, B and C leave the place unfinished.
  ++_taps[choice.kind];
  _hand.Tap(choice.control.pixel);
  Wait(0.8);
  const std::string to = Place();
  _lastTap = choice.control.path;
  _stuck = 0;
  if (to == from) return;
  _leadsTo[choice.kind] = to;
  // `choices` dates from before the tap, so it still describes the place that he has left.
  if (std::ranges::any_of(choices, [&](auto& other) { return IsUntried(other); }))
    _unfinished.insert(from);
  else
    _unfinished.erase(from);
}

void Sightseer::GoBack() {
  // Some windows are left only by their buttons, and a tip by any tap. A question whether to leave
  // goes and comes with the back key.
  const std::string from = Place();
  const int tries = ++_exits[from];
  ++_stuck;
  // Two presses of the key are followed by one tap. The third try taps control 1 and the sixth
  // control 2; with 4 controls, the twelfth comes round to control 0.
  if (tries % 3 != 0) {
    _hand.Stroke(Key::Escape);
  } else if (const std::vector<Choice> choices = Choices(); !choices.empty()) {
    _hand.Tap(choices[tries / 3 % choices.size()].control.pixel);
  } else {
    _hand.Tap(Vector2(5, 300));
  }
  Wait(0.8);
  if (Place() != from) _stuck = 0;
  // The tries start afresh on the next trip from home.
  if (IsHome()) _exits.clear();
}

void Sightseer::Look() {
  int newControls = 0;
  // `second` is true for a kind not seen before. One new control alone is not worth a picture; two
  // are, or a new window.
  for (const Choice& choice : Choices()) newControls += _seenControls.insert(choice.kind).second;
  bool isNew = newControls > 1;
  const ui::ScreenContents screen;
  for (const ui::ShownObject& shown : screen.objects) {
    // `|=` evaluates its right side even when `isNew` is already true, so all the windows are
    // recorded.
    if (const auto* window = shown.object->GetComponent<GameScreen::Window>())
      isNew |= _seenWindows.insert(ComponentClass::Of(*window).name).second;
  }
  if (isNew && std::getenv("BRAKMOR_PICTURES"))
    ui::InspectEveryView(_game.world, fmt::format("{}_{:03}_{}", _prefix, ++_pictures, Place()));
}

// Some screens are gone after a second.
void Sightseer::NoteScreens() {
  // `Wait` calls this after each frame, so a screen that comes and goes between two looks is still
  // noted.
  const auto screens = App::ScreenManager();
  if (!screens) return;
  for (const ui::ScreenKey* key : ui::ScreenKey::All())
    if (screens->IsActiveScreen(*key)) _seenScreens.insert(key->Name());
}

bool Sightseer::IsHome() const {
  const auto screens = App::ScreenManager();
  return App::State() == App::AppState::Menus && !App::ChangingScene() && App::Connecting() == 0 &&
         screens && screens->Top() == &screens->BootScreen() && screens->CanDismiss();
}

void Sightseer::Wait(double seconds) {
  constexpr double kLongFrame = 0.1;
  for (double left = seconds; left > 0 && !_game.world.IsQuitting(); left -= kLongFrame) {
    // The clock stands while the server owes an answer, so a slow server causes no time-outs in
    // the client. If the answer does not come, the assertion fails the test and ends this wait.
    ASSERT_TRUE(_game.AwaitPeer([] { return !App::GetMetagameHandlerClient().AwaitsServer(); }));
    _game.world.Step(kLongFrame);
    _game.StepRooms();
    // The world's step has moved the device's clock, so the server's is set to match before its
    // transaction runs.
    _game.server->SetTime(Time::Device().Utc());
    _game.server->Transact([](auto&) {});
    NoteScreens();
  }
}
