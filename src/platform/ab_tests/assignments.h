// The tests that this device has been assigned to. They are kept in the stored settings, reported
// back with every request for the remote configuration, and each is recorded once as an event.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/fields/fields.h"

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

// After the remote configuration has been initialised, and before its first download.
void Initialize();
// Those of the present configuration.
std::vector<Test> GetTests();

// The player stays out of the tests that are first seen from now on.
void DisableNewTests();
void ResetDisableNewTests();
// Holds until the configuration names the test again.
void DisableSpecificTest(const std::string& testName);

// A second place, off the device. When it holds other tests than it was last given, those are
// reported at once.
void RegisterTestSaver(std::shared_ptr<ITestSerializer> serializer);

}  // namespace ZRV::Modules::ABTest
