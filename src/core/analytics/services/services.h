// The outside services. Each is a service of the world, and by default there is nobody behind it.
// All calls and all answers happen on the main thread.
#pragma once

#include <functional>
#include <string>

#include "core/analytics/params.h"
#include "engine/base/expected.h"

namespace Analytics {

class OutsideService {
 public:
  virtual ~OutsideService() = default;
  // While it is false, events for this service are not even put together.
  virtual bool Listens() const { return false; }
};

enum class UserWrite { Set, SetOnce, Add };

// Keeps events, and properties for each player.
class EventService : public OutsideService {
 public:
  // From now on it records the install, and each start and end, by itself.
  virtual void Start(Text timeServer) {}
  virtual void LogIn(Text publicId) {}
  virtual std::string DeviceId() const { return {}; }
  // Of a `firstOnly` event it keeps the first that a device sends.
  virtual void Track(Text event, const Params& parameters, bool firstOnly) {}
  virtual void SetUser(UserWrite write, const Params& properties) {}
};

// Counts the milestones and purchases of the players that a campaign has brought.
class Milestones : public OutsideService {
 public:
  virtual void Send(Text event, const Params& parameters) {}
  virtual void Purchase(float price, Text name, Text currency) {}
};

// Tells which campaign an install came from.
class Attribution : public OutsideService {
 public:
  virtual void Start(Text key) {}
  virtual std::string DeviceId() const { return {}; }
  virtual void SetUser(Text publicId) {}
  virtual void Log(Text event, const Params& texts) {}
};

// Collects crashes, with the events and keys that came before them.
class CrashService : public OutsideService {
 public:
  // Nothing else may be called until `done` has told of a success.
  virtual void Start(std::function<void(Expected<>)> done) {}
  virtual void OnLink(std::function<void(Text link)> received) {}
  virtual void Log(Text event, const Params& texts) {}
  virtual void Breadcrumb(Text line) {}
  virtual void SetKey(Text key, Text value) {}
  virtual void SetUser(Text publicId) {}
  virtual void ReportError(Text error) {}
};

// The maker's own event log.
class NativeAnalytics : public OutsideService {
 public:
  virtual void Start(Text key, bool debugBuild) {}
  virtual void Log(Text event, const Params& texts, bool timed) {}
  // All the fields that go with every later event.
  virtual void SetHeader(const Params& texts) {}
  virtual std::string AdvertisingId() const { return {}; }
};

// The maker's log of technical incidents.
class NativeMonitor : public OutsideService {
 public:
  virtual void Start() {}
  virtual void Send(Text event, const Params& texts) {}
};

}  // namespace Analytics
