/*
 * Gives the time as the device's clock plus an offset learned from a server. The offset comes from
 * the settings or from whichever of the NTP and HTTP clocks answers first, and `TakeOffset` makes
 * it valid. Until then the clock stands still at the latest valid time, which is saved now and
 * then for later runs.
 */
#include "core/device/app_date_time.h"

#include "engine/storage/settings.h"
#include "engine/world/component_class.h"

namespace ZRV {
namespace {

constexpr std::string_view kOffsetKey = "AppDateTimeServerOffset";
constexpr std::string_view kLatestValidTimeKey = "AppDateTime_LatestValidTime";
constexpr TimeSpan kSaveInterval = TimeSpan::FromMinutes(10);

// The event is not a member of the clock, so that subscribing to it doesn't create the clock.
struct Validation {
  Event<bool> changed;
};

}  // namespace

REGISTER_COMPONENT(AppDateTime);

DateTime AppDateTime::UtcNow() {
  AppDateTime* clock = Instance();
  return clock ? clock->Now() : Time::Device().Utc();
}

bool AppDateTime::Validated() {
  const AppDateTime* clock = Instance();
  return clock && clock->_validated;
}

Event<bool>& AppDateTime::OnValidationChanged() { return Service<Validation>().changed; }

void AppDateTime::OnCreated() {
  AutoCreateManager::OnCreated();
  // An offset from an earlier run validates the clock at once. With no time sources to ask, the
  // device's own time is accepted.
  if (const auto stored = TimeSpan::Parse(Service<Settings>().GetString(kOffsetKey))) {
    TakeOffset(*stored);
  } else if (Service<Core::Ntp::TimeSources>().IsEmpty()) {
    TakeOffset(TimeSpan::Zero());
  }
}

void AppDateTime::OnFrame() {
  if (_waitingClock && (_ntpClock.Ready() || _httpClock.Ready())) {
    _waitingClock = false;
    // NTP wins if both are ready in the same frame; an answer that comes later is ignored.
    const DateTime time = _ntpClock.Ready() ? _ntpClock.ServerTime() : _httpClock.ServerTime();
    TakeOffset(time - Time::Device().Utc());
    Service<Settings>().SetString(kOffsetKey, _serverOffset.ToString());
    Service<Settings>().Save();
  }
  // After a save at 12:00 the next one here comes once the clock has passed 12:10.
  if (_validated && Now() - LatestValidTime() > kSaveInterval) SaveLatestValidTime();
}

void AppDateTime::OnPause(bool paused) {
  if (!paused && !_validated) Synchronise();
  SaveLatestValidTime();
}

DateTime AppDateTime::Now() {
  return _validated ? Time::Device().Utc() + _serverOffset : LatestValidTime();
}

void AppDateTime::Synchronise() {
  _waitingClock = true;
  _ntpClock.Sync();
  Start(_httpClock.Sync());
}

void AppDateTime::TakeOffset(TimeSpan offset) {
  _serverOffset = offset;
  // The flag must be set before saving, which does nothing on an unvalidated clock. A later offset
  // raises no second event.
  const bool wasValid = std::exchange(_validated, true);
  SaveLatestValidTime();
  if (!wasValid) OnValidationChanged().Raise(true);
}

DateTime AppDateTime::LatestValidTime() {
  if (!_latestValidTime) {
    // The fallback to the device's time is kept, so repeated calls give the same moment.
    _latestValidTime = DateTime::Parse(Service<Settings>().GetString(kLatestValidTimeKey))
                           .value_or(Time::Device().Utc());
  }
  return *_latestValidTime;
}

void AppDateTime::SaveLatestValidTime() {
  if (!_validated) return;
  _latestValidTime = Now();
  Service<Settings>().SetString(kLatestValidTimeKey,
                                _latestValidTime->Format("yyyy-MM-ddTHH:mm:ss.fffffffZ"));
}

}  // namespace ZRV
