// The tests that this device has been assigned to. They are kept in the stored settings, reported
// back with every request for the remote configuration, and each is recorded once as an event.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/analytics/params.h"
#include "core/fwd.h"
#include "engine/fields/fields.h"
#include "engine/world/event.h"
#include "platform/network/query_parameters.h"

namespace ZRV::Modules::ABTest {

struct Test {
  bool IsFinished() const { return state == "finished"; }
  bool IsTrackable() const { return state != "noanalytics" && !IsFinished() && version > 0; }
  std::string FormatedGroup() const { return group.empty() ? "(undef)" : group; }
  // A negative version tells the service that the device stays out of the test.
  void Burn() {
    if (version > 0) version = -version;
  }
  std::string ToString() const;

  std::string name, group;
  int version = 0;
  std::string state;
  FIELDS(name, group, version, state)
};

// A place where the known tests are kept.
class ITestSerializer {
 public:
  virtual ~ITestSerializer() = default;
  virtual void Save(const std::vector<Test>& tests) = 0;
  virtual std::vector<Test> Load() = 0;
  virtual void Clear() = 0;
};

struct Config {
  std::optional<std::vector<Test>> tests;
  FIELDS(tests)
};

// Where the assignments come from, and where they are reported back to.
class IConfig {
 public:
  virtual ~IConfig() = default;
  virtual Config Get() = 0;
  virtual Event<>& Update() = 0;
  // It is the same collection each time. With `update` the configuration is fetched anew.
  virtual void AddCustomParameters(std::shared_ptr<const QueryParameters> customParameters,
                                   bool update) = 0;
};

// Hears of every running assignment at each change of the configuration.
class IAnalyticsLogger {
 public:
  virtual ~IAnalyticsLogger() = default;
  virtual void LogEvent(std::string_view eventId, ::Analytics::Params parameters) = 0;
};

// Call it after the remote configuration has been initialised, and before its first download.
// Arguments that are not given default to the remote configuration, the stored settings and the
// analytics module.
void Initialize(std::shared_ptr<IConfig> config = {},
                std::shared_ptr<ITestSerializer> testSerializer = {},
                std::shared_ptr<IAnalyticsLogger> logger = {});
// The tests of the present configuration.
std::vector<Test> GetTests();

// The player stays out of the tests that are first seen from now on.
void DisableNewTests();
void ResetDisableNewTests();
// The player stays out of this test until the configuration names it again.
void DisableSpecificTest(const std::string& testName);

// A second place, off the device. When it holds other tests than it was last given, those are
// reported at once.
void RegisterTestSaver(std::shared_ptr<ITestSerializer> serializer);

}  // namespace ZRV::Modules::ABTest
