/*
 * Draws the faults of the line from a seed. The server calls `Decide` on its own thread while the
 * game's frames call the rest, so the flags are atomic and the list of mishaps has a lock. Each
 * thread has a generator to itself.
 */
#include "support/game/random_player/bad_line.h"

#include "engine/base/enum_names.h"

using LocalServer::Mishap;

BadLine::BadLine(LocalServer::Server& server, unsigned seed)
    : _server(server), _random(seed), _delays(seed) {
  _server.SetMischief([this](const auto& request) { return Decide(request.route); });
}

// The callback holds `this`, so it must not outlive the object.
BadLine::~BadLine() { _server.SetMischief({}); }

void BadLine::SetFaults(Faults faults) {
  _faults = faults;
  _server.SetSlow(faults.slow);
  // `Step` releases answers only while the line is slow, so those still held are let go here.
  if (!faults.slow && !faults.mishaps) _server.ReleaseDelayed();
}

// An answer takes a second on average, and a few take five.
void BadLine::Step() {
  constexpr int kFrames = 10;
  // The player's frames last 0.1 seconds, so one chance in 10 gives an average of a second.
  if (_faults.load().slow && _delays() % kFrames == 0) _server.ReleaseDelayed();
}

Mishap BadLine::Decide(const std::string& route) {
  // A connect alone sends about twenty requests, and most connects should get through.
  constexpr int kOneIn = 30;
  constexpr Mishap kMishaps[] = {Mishap::Withhold, Mishap::Delay, Mishap::Repeat,
                                 Mishap::Break,    Mishap::Drop,  Mishap::Lose};
  // With 20 requests, a connect meets no mishap with a chance of (29/30)^20, about 51%.
  if (!_faults.load().mishaps || _random() % kOneIn != 0) return Mishap::None;
  const Mishap mishap = kMishaps[_random() % std::size(kMishaps)];
  // A repeated answer still arrives, so the client has no time-out to wait for.
  if (mishap != Mishap::Repeat) _stalled = true;
  const std::scoped_lock lock(_mutex);
  _mishaps.push_back(fmt::format("{}: {}", route, EnumName(mishap)));
  return mishap;
}

std::vector<std::string> BadLine::TakeMishaps() {
  const std::scoped_lock lock(_mutex);
  return std::exchange(_mishaps, {});
}

bool BadLine::Explains(std::string_view error) {
  constexpr std::string_view kMarks[] = {"isconnect",
                                         "Profile update failed",
                                         "[LinkClient]",
                                         "The connect has failed",
                                         "[endReceive]",
                                         "[Transporter]",
                                         "Failed to get championship entry",
                                         "Failed to load championships",
                                         "Failed to sign up",
                                         "[Battle Pack] Purchase failed",
                                         "[GetPlayerStoredDataInternal]"};
  return std::ranges::any_of(kMarks, [&](std::string_view mark) { return error.contains(mark); });
}
