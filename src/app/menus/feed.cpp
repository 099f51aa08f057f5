/*
 * Runs a feed's requests one at a time: `_running` is the outcome of the current one, and `_next`
 * is shared by all callers waiting for the one after it. Ended plans the pause, announces new
 * data, starts the waiting request and completes the outcome.
 */
#include "app/menus/feed.h"

#include "app/scenes.h"
#include "app/session.h"
#include "core/server_clock.h"
#include "engine/world/world.h"
#include "metagame/session/request_queue.h"

namespace App {

TaskPtr<bool> AnyFeed::Refresh() {
  const bool isStillToBeSent = _running && !_next && _awaitsTurn && *_awaitsTurn;
  return isStillToBeSent ? _running : RefreshAnew();
}

TaskPtr<bool> AnyFeed::RefreshAnew() {
  if (!std::exchange(_watching, true))
    World::Current().On(Phase::End).Bind(this, &AnyFeed::WatchClock);
  if (!_next) _next = Framework::MakeTask<Framework::ActionTask<bool>>();
  // Copied first, because Run empties `_next` and the request may end at once.
  const Outcome outcome = _next;
  if (!_running) Run();
  return outcome;
}

void AnyFeed::DropOldAnswer() {
  if (!_running) return;
  _dropsAnswer = true;
  RefreshAnew();
}

void AnyFeed::Run() {
  _running = std::exchange(_next, nullptr);
  _dropsAnswer = false;
  // Cleared so that the value read after Send cannot stem from an earlier request.
  Service<RequestQueue>().newestWaits.reset();
  bool sent = false;
  Guarded("Sending a feed's request", [&] {
    Send();
    sent = true;
  });
  _awaitsTurn = Service<RequestQueue>().newestWaits;
  if (!sent && _running) Ended(false);
}

void AnyFeed::Ended(bool good) {
  const Outcome outcome = std::exchange(_running, nullptr);
  _failed = !good;
  _lastEnd = Time::Real();
  // With a first pause of 5, repeated failures wait 5, 10, 20 seconds and so on, up to 900.
  _pause = IsOverdue() ? std::min(std::max(2 * _pause, _firstPause), kLongestPause) : 0;
  // A handler of Changed may destroy this feed or start a request itself, so both are checked
  // before Run.
  const AnyRef alive = this;
  if (good) Changed.RaiseGuarded("A feed has changed");
  if (alive && _next && !_running) Run();
  outcome->Complete(good);
}

bool AnyFeed::HasExpired() const { return _expiry.IsSet() && ServerClock::Now() >= _expiry; }

// The client's idea of the server's time may be a little ahead. The server would still give the old
// data then, and perhaps with a new date.
bool AnyFeed::IsOverdue() const {
  constexpr TimeSpan kMargin = TimeSpan::FromSeconds(1);
  return (_failed && _retries) || (_expiry.IsSet() && ServerClock::Now() >= _expiry + kMargin);
}

void AnyFeed::WatchClock() {
  if (_running || Time::Real() - _lastEnd < _pause || !IsOverdue()) return;
  if (State() == AppState::Menus && IsMetagameConnected()) Refresh();
}

}  // namespace App
