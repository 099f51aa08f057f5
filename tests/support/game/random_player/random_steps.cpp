#include "app/overlays.h"
#include "app/scenes.h"
#include "support/game/random_player/random_player.h"
#include "support/ui/inspection/screen_contents.h"
#include "support/ui/reachable.h"

void RandomPlayer::Step() {
  const bool inBattle = App::State() == App::AppState::Battle;
  const int draw = Draw(100);
  if (inBattle && draw < 15) {
    EndBattle();
  } else if (draw < 69) {
    TapSomething();
  } else if (draw < 72) {
    TapAnywhere();
  } else if (draw < 82) {
    DragSomewhere();
  } else if (draw < 94) {
    PressBack();
  } else if (draw < 97 && !inBattle) {
    WaitLong();
  } else {
    Note("hesitates");
    Wait(4);
  }
  // Now and then the next step comes before the last one has taken effect.
  if (Draw(6) != 0) Wait(0.6);
  if (!_options.line.slow && Draw(4) == 0) _game.server->ReleaseDelayed();
}

void RandomPlayer::TapSomething() {
  const std::vector<ui::SeenControl> targets = ui::SeenControls();
  std::vector<double> weights;
  for (const ui::SeenControl& target : targets)
    weights.push_back(std::pow(1 + _taps[target.path], -2.0));
  // Looking whether a control is covered takes long, so only those that he chooses are looked at.
  size_t chosen = 0;
  std::optional<Vector2> pixel;
  while (!pixel && std::ranges::any_of(weights, std::identity())) {
    chosen = std::discrete_distribution<size_t>(weights.begin(), weights.end())(_random);
    pixel = targets[chosen].FindPixel();
    weights[chosen] = 0;
  }
  // A tip, for one, covers all controls and closes at any tap.
  if (!pixel) return TapAnywhere();
  const ui::SeenControl& target = targets[chosen];
  ++_taps[target.path];

  const bool twice = Draw(8) == 0;
  Note(fmt::format("taps {}{}", target.path, twice ? " twice" : ""));
  _hand.Tap(*pixel);
  if (twice) _hand.Tap(*pixel);
  if (!target.takesText) return;

  const std::string texts[] = {
      "Rex", "7", " ", "Железный кулак", "<b>{0}</size>%s", "دبابة", std::string(300, 'W')};
  const std::string& text = texts[Draw(std::size(texts))];
  Note(fmt::format("types \"{:.20}\"", text));
  _hand.Type(text);
  if (Draw(2) == 0) _hand.Stroke(Key::Enter);
}

Vector2 RandomPlayer::AnyPixel() {
  const Rect area = ui::ScreenContents().area;
  return area.Min() + area.Size() * Vector2{10 + Draw(80), 10 + Draw(80)} / 100.0f;
}

void RandomPlayer::TapAnywhere() {
  const Vector2 pixel = AnyPixel();
  Note(fmt::format("taps at ({}, {})", pixel.x, pixel.y));
  _hand.Tap(pixel);
}

void RandomPlayer::DragSomewhere() {
  const Vector2 from = AnyPixel();
  const float length = Draw(1200) - 600;
  const Vector2 by = Draw(2) == 0 ? Vector2(length, 0) : Vector2(0, length / 2);
  Note(fmt::format("drags from ({}, {}) by ({}, {})", from.x, from.y, by.x, by.y));
  _hand.Flick(from, by);
}

void RandomPlayer::PressBack() {
  // There the key would lead out of the program.
  if (IsHome() || App::Connecting() != 0) return;
  Note("presses the back key");
  _hand.Stroke(Key::Escape);
}

void RandomPlayer::WaitLong() {
  constexpr int kMinutes[] = {2, 10, 45, 5 * 60, 25 * 60, 8 * 24 * 60};
  // An answer that is under way would otherwise arrive days late.
  if (AwaitsServer()) return;
  const int minutes = kMinutes[Draw(std::size(kMinutes))];
  Note(fmt::format("waits for {} minutes", minutes));
  _game.PassTime(TimeSpan::FromMinutes(minutes));
}

void RandomPlayer::EndBattle() {
  // A real battle outlasts every retry, so the server knows with which tanks it was fought.
  constexpr int kPatience = 40;
  for (int i = 0; i < kPatience && AwaitsServer(); ++i) Wait(1);
  Note("lets the battle's clock run out");
  _game.EndBattles();
  Wait(2);
}

void RandomPlayer::Wait(double seconds) {
  constexpr double kLongFrame = 0.1;
  for (double left = seconds; left > 0 && !_game.world.IsQuitting(); left -= kLongFrame) {
    if (!_game.AwaitPeer([&] { return !AwaitsServer() || _line.IsStalled(); })) {
      Log::Error("A request has never ended");
      return;
    }
    if (!AwaitsServer()) _line.Recovered();
    _line.Step();
    _game.world.Step(kLongFrame);
    _game.StepRooms();
    // Keeps the server's clock with the device's, and lets the server finish what it has begun.
    _game.server->SetTime(Time::Device().Utc());
    _game.server->Transact([](auto&) {});
    if (_options.afterFrame) _options.afterFrame();
  }
}

void RandomPlayer::Note(std::string step) {
  constexpr size_t kKept = 25;
  for (const std::string& mishap : _line.TakeMishaps()) _lastSteps.push_back("line: " + mishap);
  _lastSteps.push_back(std::move(step));
  while (_lastSteps.size() > kKept) _lastSteps.pop_front();
}
