#pragma once

#include "core/app/singleton.h"
#include "core/device/network_clocks.h"

namespace ZRV {

// The trusted clock: the device's time, corrected by its distance from a network time. Until that
// distance is known for the first time, it stands still at the last valid time. A build that names
// no time source has nothing to wait for, and trusts the device.
class AppDateTime final : public AutoCreateManager<AppDateTime> {
 public:
  static DateTime UtcNow();
  static bool Validated();
  static bool Invalid() { return !Validated(); }
  static Event<bool>& OnValidationChanged();

  static Core::Ntp::HTTPClock& HttpClock() { return Instance()->_httpClock; }
  static Core::Ntp::NtpClock& NtpClock() { return Instance()->_ntpClock; }

 private:
  void OnCreated() override;
  void OnStart() override { Synchronise(); }
  void OnFrame() override;
  void OnPause(bool paused) override;

  DateTime Now();
  void Synchronise();
  void TakeOffset(TimeSpan offset);
  DateTime LatestValidTime();
  void SaveLatestValidTime();

  Core::Ntp::NtpClock _ntpClock;
  Core::Ntp::HTTPClock _httpClock;
  TimeSpan _serverOffset;
  std::optional<DateTime> _latestValidTime;
  bool _waitingClock = false, _validated = false;
};

}  // namespace ZRV
