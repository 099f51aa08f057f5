#pragma once

#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/world/component.h"

namespace engine {
class UdpQuery;
}

namespace ZRV::Core::Ntp {

// Where the time is asked; a service that starts with the values of the resource "NetworkTime".
struct TimeSources {
  TimeSources();
  bool IsEmpty() const { return ntpServers.empty() && serverUrl.empty(); }

  std::vector<std::string> ntpServers;
  int ntpPort = 123;
  std::string serverUrl;  // Answers with the Unix time in seconds.
  FIELDS(ntpServers, ntpPort, serverUrl)
};

class NetworkClock : public Tracked {
 public:
  // A time has arrived since the last `Sync`.
  bool Ready() const { return _ready; }
  DateTime ServerTime() const { return _serverTime; }
  Event<> OnReady;

 protected:
  void Forget() { _ready = false; }
  void Publish(DateTime time);

 private:
  DateTime _serverTime;
  bool _ready = false;
};

// A minimal SNTP client. It believes only an answer that returns the request's random stamp.
class NtpClock : public NetworkClock {
 public:
  static constexpr double kTimeout = 10;

  NtpClock();
  ~NtpClock() override;

  // Asks the next server of the list.
  void Sync();

 private:
  void Poll();

  std::unique_ptr<UdpQuery> _query;
  std::string _stamp;
  RealTime _deadline;
  size_t _lastServer = 0;
};

class HTTPClock : public NetworkClock {
 public:
  Routine Sync();
};

}  // namespace ZRV::Core::Ntp
