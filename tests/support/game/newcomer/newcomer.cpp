/*
 * Runs the newcomer through one loop, PlayUntil, which looks at the screen and then does one
 * thing: fight, tap what is asked, leave what is in the way, or wait. The public actions hand it
 * their own condition, so the game's demands are met while he looks for his goal. ForEachReadable
 * supplies the texts, and Find turns words into a pixel to tap. Time passes in Wait or, in battle,
 * in the game's own play calls. A goal that is not reached ends in GiveUp, which throws.
 */
#include "support/game/newcomer/newcomer.h"

#include "app/overlays.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/session/tank_network_manager.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/control.h"
#include "engine/canvas/events/event_system.h"
#include "engine/canvas/text/text.h"
#include "garage/modes/mode_unlock_controller.h"
#include "support/game/battle_test.h"
#include "support/game/newcomer/gunner.h"
#include "support/ui/inspection/screen_contents.h"
#include "support/ui/reachable.h"
#include "support/ui/ui_driver.h"
#include "tutorial/windows/unlock_function_effects.h"
#include "ui/screen_manager.h"

namespace {

// How long he looks for something before he closes what has opened over it.
constexpr double kPatience = 3;

std::string PlainText(const Text& text) {
  std::string plain;
  bool inTag = false;
  for (const char c : text.GetText()) {
    if (text.RichText() && c == '<') inTag = true;
    // The flag falls only after this test, so the '>' is dropped as well: "<b>Go</b>" gives "Go".
    // Without rich text a '<' is kept like any other character.
    if (!inTag) plain += c;
    if (c == '>') inTag = false;
  }
  return plain;
}

bool Says(const Text& text, std::string_view words) {
  // The whole text has to match, apart from case, so "Battle" does not find "Battle!".
  return ToUpper(PlainText(text)) == ToUpper(words);
}

template <class Visit>
void ForEachReadable(Visit visit) {
  const ui::ScreenContents screen;
  for (const ui::ShownObject& shown : screen.objects) {
    const auto* text = dynamic_cast<const Text*>(shown.graphic);
    if (!text || !shown.IsSeen() || text->GetText().empty()) continue;
    const Rect visible = shown.Clipped(shown.box).Intersection(screen.area);
    if (visible.IsEmpty()) continue;
    if (ui::OpacityOf({&shown + 1, &screen.objects.back()}, visible.Center()) > 0.5f) continue;
    // The centre of the visible part is passed on, not that of the whole box, so a text cut off by
    // a list's edge still gives a pixel on the screen.
    visit(*text, visible.Center());
  }
}

template <class Window>
bool IsUp() {
  const auto window = ui::Find<Window>();
  return window && window->Active();
}

}  // namespace

std::vector<std::string> Newcomer::Read() {
  std::vector<std::string> texts;
  ForEachReadable([&](const Text& text, Vector2) { texts.push_back(PlainText(text)); });
  return texts;
}

bool Newcomer::Reads(std::string_view words) {
  return std::ranges::any_of(Read(), [&](const std::string& text) { return text.contains(words); });
}

std::optional<Target> Newcomer::Find(std::string_view words, std::string_view nearestTo) const {
  std::optional<Vector2> landmark;
  if (!nearestTo.empty()) {
    ForEachReadable([&](const Text& text, Vector2 pixel) {
      if (Says(text, nearestTo)) landmark = pixel;
    });
    // Without its landmark the search fails, rather than settle for any text with the right words.
    if (!landmark) return {};
  }
  std::optional<Target> found;
  ForEachReadable([&](const Text& text, Vector2 pixel) {
    if (!Says(text, words)) return;
    // The words stand on the button, or beside one that covers the whole card.
    const SceneObject* hit = Service<EventSystem>().Hit(pixel);
    const Control* control = hit ? hit->GetComponentInParent<Control>() : nullptr;
    if (!control || !control->AcceptsInput()) return;
    // The text must lie below the parent of the control that was hit. That accepts words beside a
    // button on the same card, and rejects words that merely have an unrelated control behind
    // them.
    const SceneObject* card = control->Object().Parent();
    if (!card || !text.Object().IsChildOf(*card)) return;
    // With a landmark the nearest match stays: one at 40 pixels is not replaced by one at 90.
    // Without a landmark each later match replaces the one before, so the frontmost wins.
    if (found && landmark &&
        glm::distance(pixel, *landmark) >= glm::distance(found->pixel, *landmark))
      return;
    found = {pixel, std::string(words)};
  });
  return found;
}

bool Newcomer::IsCalm() const {
  if (App::ChangingScene() || App::Connecting() != 0) return false;
  // Moving windows and unlock effects matter in the menus alone; a battle counts as calm once
  // nothing connects and no scene changes.
  if (App::State() != App::AppState::Menus) return true;
  return !ui::Driver(_game.world).WindowsMove() && !IsUp<UnlockFunctionEffects>() &&
         !IsUp<ModeUnlockController>();
}

bool Newcomer::IsHome() const {
  const auto screens = App::ScreenManager();
  return screens && screens->Top() == &screens->BootScreen();
}

void Newcomer::Wait(double seconds) {
  constexpr double kLongFrame = 0.05;
  // Time passes in whole slices, so 0.12 seconds take three steps. Before each slice the server's
  // answer is awaited, and after it the server's clock is set to the device's, so the two do not
  // drift apart.
  for (double left = seconds; left > 0; left -= kLongFrame) {
    if (!_game.AwaitPeer([] { return !AwaitsServer(); })) GiveUp("get an answer from the server");
    _game.world.Step(kLongFrame);
    _game.StepRooms();
    _game.server->SetTime(Time::Device().Utc());
  }
}

void Newcomer::Tap(const Target& target) {
  constexpr size_t kKept = 40;
  _lastPresses.push_back(target.name);
  if (_lastPresses.size() > kKept) _lastPresses.pop_front();
  _hand.Tap(target.pixel);
  Wait(0.3);
}

void Newcomer::GiveUp(std::string_view aim) const {
  // The views are inspected before the throw, while the screen is still as he found it.
  ui::InspectEveryView(_game.world, "newcomer_stuck");
  throw InvalidOperationError(
      fmt::format("The newcomer cannot {}.\nHis last presses: {}\nThe screen says: {}", aim,
                  fmt::join(_lastPresses, ", "), fmt::join(Read(), " | ")));
}

void Newcomer::PlayUntil(std::string_view aim, const std::function<bool()>& done) {
  constexpr int kMostSteps = 600;
  double searched = 0;
  for (int step = 0; step < kMostSteps; ++step) {
    // `done` is not asked while anything moves, but these waits use up steps too, so a screen that
    // never calms down ends in GiveUp.
    if (!IsCalm()) {
      Wait(0.2);
      continue;
    }
    if (done()) return;
    if (App::State() == App::AppState::Battle) {
      Fight();
      searched = 0;
    } else if (const auto asked = App::ScreenManager() ? WhatIsAsked() : std::nullopt) {
      Tap(*asked);
      searched = 0;
    } else if (searched > kPatience) {
      // `searched` grows only while nothing is asked, and each action resets it. So something is
      // closed only after about three seconds of fruitless looking.
      LeaveWhatHasOpened();
      searched = 0;
    } else {
      Wait(0.2);
      searched += 0.2;
    }
  }
  GiveUp(aim);
}

void Newcomer::LeaveWhatHasOpened() {
  // On the home screen Escape is not pressed, since there is nothing there to leave.
  if (IsHome() || !App::ScreenManager() || !App::ScreenManager()->CanDismiss()) return;
  _lastPresses.push_back("back");
  _hand.Stroke(Key::Escape);
  Wait(0.3);
}

void Newcomer::PressWhen(std::string_view aim, const std::function<std::optional<Target>()>& find) {
  std::optional<Target> target;
  // The target is set from inside the condition. PlayUntil returns only when that has held and
  // throws otherwise, so the target is there for the tap below.
  PlayUntil(aim, [&] {
    target = find();
    if (!target) return false;
    // A list may still be on its way to rest.
    Wait(0.1);
    const auto now = find();
    // Two looks must give the same pixel. If it moved, the loop goes on and both looks are made
    // again.
    return now && now->pixel == target->pixel;
  });
  Tap(*target);
}

void Newcomer::Press(std::string_view words, std::string_view nearestTo) {
  PressWhen(fmt::format("press \"{}\"", words), [&] { return Find(words, nearestTo); });
}

void Newcomer::PressIcon(std::string_view part) {
  PressWhen(fmt::format("press {}", part), [&]() -> std::optional<Target> {
    for (const ui::Reachable& control : ui::ReachableControls()) {
      // The end of the control's path is compared, and the first match is taken.
      if (control.path.ends_with(part)) return Target{control.pixel, std::string(part)};
    }
    return {};
  });
}

void Newcomer::Type(std::string_view field, std::string text) {
  PressIcon(field);
  // Selects what the field holds, so that typing replaces it.
  _hand.Stroke(Key::A, Key::Control);
  _hand.Type(std::move(text));
}

void Newcomer::GoHome() {
  // A lesson points at its button a moment after a page has opened.
  constexpr int kPatientSteps = 5;
  int calm = 0, idle = 0;
  PlayUntil("get home", [&] {
    // Counts checks in a row away from home with nothing asked. The sixth closes what is open,
    // well before PlayUntil's own patience would run out.
    idle = IsHome() || WhatIsAsked() ? 0 : idle + 1;
    if (idle > kPatientSteps) {
      LeaveWhatHasOpened();
      idle = 0;
    }
    const bool rests = IsHome() && !WhatIsAsked() && !AwaitsPopup();
    calm = rests ? calm + 1 : 0;
    // Nine restful checks in a row are needed, because a popup or a lesson may still come up; one
    // that does starts the count again.
    return calm > 8;
  });
}

void Newcomer::PlayBattle() {
  const int battles = _game.Profile().Stats().Battles;
  const auto isOver = [&] {
    // The count must have risen as well, since the menus are also where he starts.
    return App::State() == App::AppState::Menus && _game.Profile().Stats().Battles > battles;
  };
  GoHome();
  Press("BATTLE");
  // A press follows whatever the game asks on its way, even through a whole battle, so the
  // remaining presses are skipped once one has ended.
  if (!isOver()) Press("Free for All");
  if (!isOver()) Press("Battle!");
  PlayUntil("end a battle", isOver);
}

void Newcomer::Fight() {
  constexpr double kSecondsOfFight = 25;
  const auto isOn = [] {
    return Session().LocalController() && !Session().StopRegisteringInputs();
  };
  if (!_game.PlayWithRooms(isOn)) GiveUp("begin to fight");
  Gunner gunner(_game.world);
  const RealTime end = _game.world.clock.Real() + kSecondsOfFight;
  // `fighting` comes due halfway through, after 12.5 of the 25 seconds.
  RealTime nextShot, shown = _game.world.clock.Real() + kSecondsOfFight / 2;
  while (_game.world.clock.Real() < end && !Session().IsMatchOver()) {
    gunner.Drive();
    gunner.Aim();
    if (_game.world.clock.Real() > nextShot) {
      gunner.Fire();
      nextShot = _game.world.clock.Real() + 0.5;
    }
    if (fighting && _game.world.clock.Real() > shown) {
      fighting();
      shown = end;
    }
    _game.PlayFor(0.1);
  }
  // Drive leaves W held between its calls, so without this the key would still be down after the
  // fight.
  gunner.LetGo();
  _game.EndBattles();
  // The results exist only after the match has ended, so this wait must come before they are
  // tapped through.
  if (!_game.PlayWithRooms([] { return Session().IsMatchOver(); })) GiveUp("end the battle");
  _game.PlayFor(4);
  TapThroughResults(_game, leaving);
  if (!_game.PlayWithRooms([] { return App::State() == App::AppState::Menus; }))
    GiveUp("leave the battle");
}
