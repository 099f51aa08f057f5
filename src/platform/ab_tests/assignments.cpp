#include "platform/ab_tests/assignments.h"

#include <zlib.h>

#include <algorithm>

#include "core/analytics/marks.h"
#include "core/analytics/module.h"
#include "core/crypto/encodings.h"
#include "engine/storage/settings.h"
#include "platform/remote_config/remote_config.h"

namespace ZRV::Modules::ABTest {
namespace {

constexpr std::string_view kDisabledForUser = "ZRV.ABTests.DisableTestsForUser";
constexpr std::string_view kKnownTests = "ABTest.KnowTests";
constexpr std::string_view kLastSavedHash = "ZRV.ABTests.DefaultSerializer.LastSavedHash";

using Tests = std::vector<Test>;

struct Config {
  std::optional<Tests> tests;
  FIELDS(tests)
};

struct State {
  std::shared_ptr<ITestSerializer> remote;
  // One collection, filled anew each time: a second would go out beside the outdated first.
  std::shared_ptr<QueryParameters> reported = std::make_shared<QueryParameters>();
};

std::optional<Tests> ConfiguredTests() { return RemoteConfig::Get<Config>("ZorvaneABTests").tests; }

int HashOf(Tests tests) {
  std::ranges::stable_sort(tests, {}, &Test::name);
  std::string joined;
  for (const Test& test : tests) joined += test.ToString();
  return static_cast<int>(crc32_z(0, reinterpret_cast<const Bytef*>(joined.data()), joined.size()));
}

void Save(const Tests& tests) {
  Settings& settings = Service<Settings>();
  settings.SetString(kKnownTests, Crypto::ToBase64(WriteJson(tests).ToString()));
  if (const auto& remote = Service<State>().remote) {
    remote->Save(tests);
    settings.SetInt(kLastSavedHash, HashOf(tests));
  }
  settings.Save();
}

Tests Load() {
  const std::string stored = Service<Settings>().GetString(kKnownTests);
  if (stored.empty()) return {};
  const Expected<Json> json = Json::Parse(Crypto::FromBase64(stored).value_or(""));
  if (Tests tests; json && ReadJson(tests, *json)) return tests;
  Service<Settings>().DeleteKey(kKnownTests);
  if (const auto& remote = Service<State>().remote) remote->Clear();
  return {};
}

void UpdateRemoteConfig(const Tests& tests, bool forceUpdate) {
  const auto& reported = Service<State>().reported;
  reported->Clear();
  for (const Test& test : tests) {
    if (!test.IsFinished())
      reported->Add(fmt::format("abt[{}]", test.name), std::to_string(test.version));
  }
  RemoteConfig::AddCustomParameters(reported);
  if (forceUpdate) RemoteConfig::ForceUpdate();
}

void UpdateAnalytics(const Tests& tests) {
  for (const Test& test : tests) {
    if (!test.IsTrackable()) continue;
    const std::string group = test.FormatedGroup();
    if (!::Analytics::Once(
            fmt::format("ABTestLogEventABTestAttribution{}{}{}", test.name, test.version, group)))
      continue;
    Analytics::LogEvent("ABTestAttribution",
                        {{"name", test.name}, {"version", test.version}, {"group", group}});
  }
}

void ConfigUpdated() {
  const std::optional<Tests> configured = ConfiguredTests();
  if (!configured) return;
  Tests known = Load();
  bool refusedOne = false;
  for (const Test& test : *configured) {
    if (const auto same = std::ranges::find(known, test.name, &Test::name); same != known.end()) {
      *same = test;
      continue;
    }
    known.push_back(test);
    if (Service<Settings>().HasKey(kDisabledForUser)) {
      known.back().Burn();
      refusedOne = true;
    }
  }
  Save(known);
  UpdateAnalytics(known);
  UpdateRemoteConfig(known, refusedOne);
}

}  // namespace

std::string Test::ToString() const {
  return fmt::format("{}:{}={}", name, version, FormatedGroup());
}

void Initialize() {
  RemoteConfig::Changed().Bind(ConfigUpdated);
  UpdateRemoteConfig(Load(), false);
}

Tests GetTests() { return ConfiguredTests().value_or(Tests()); }

void DisableNewTests() { Service<Settings>().SetInt(kDisabledForUser, 1); }

void ResetDisableNewTests() { Service<Settings>().DeleteKey(kDisabledForUser); }

void DisableSpecificTest(const std::string& testName) {
  Tests known = Load();
  const auto test = std::ranges::find(known, testName, &Test::name);
  (test != known.end() ? *test : known.emplace_back(Test{.name = testName, .version = 1})).Burn();
  Save(known);
}

void RegisterTestSaver(std::shared_ptr<ITestSerializer> serializer) {
  const Tests tests = serializer->Load();
  Service<State>().remote = std::move(serializer);
  if (HashOf(tests) != Service<Settings>().GetInt(kLastSavedHash)) UpdateRemoteConfig(tests, true);
}

}  // namespace ZRV::Modules::ABTest
