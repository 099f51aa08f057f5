/*
 * Keeps the list of known tests in step with the remote configuration. Initialize chooses the
 * source, the store and the logger, binds ConfigUpdated to the source's change event and reports
 * the stored tests. Each change then merges the configured tests into the stored ones, saves them,
 * logs the trackable ones and hands names and versions back as request parameters. The disabling
 * calls only alter stored data; nothing is sent until a later report.
 */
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

class DefaultConfig final : public IConfig {
  Config Get() override { return RemoteConfig::Get<Config>("ZorvaneABTests"); }
  Event<>& Update() override { return RemoteConfig::Changed(); }
  void AddCustomParameters(std::shared_ptr<const QueryParameters> customParameters,
                           bool update) override {
    RemoteConfig::AddCustomParameters(std::move(customParameters));
    if (update) RemoteConfig::ForceUpdate();
  }
};

// The stored settings. The remote saver, if there is one, gets a copy.
class DefaultSerializer final : public ITestSerializer {
  void Save(const Tests& tests) override;
  Tests Load() override;
  void Clear() override;
};

// Records each event once for the same values.
class DefaultLogger final : public IAnalyticsLogger {
  void LogEvent(std::string_view eventId, ::Analytics::Params parameters) override {
    std::string mark = fmt::format("ABTestLogEvent{}", eventId);
    // Only the values enter the mark, so a new version or group of a test makes another mark and
    // is logged again.
    for (const auto& [key, value] : parameters) mark += ::Analytics::TextOf(value);
    if (::Analytics::Once(mark)) Analytics::LogEvent(eventId, std::move(parameters));
  }
};

struct State {
  std::shared_ptr<IConfig> config = std::make_shared<DefaultConfig>();
  std::shared_ptr<ITestSerializer> local = std::make_shared<DefaultSerializer>(), remote;
  std::shared_ptr<IAnalyticsLogger> logger = std::make_shared<DefaultLogger>();
  // The same collection is filled anew each time. If a second one were added, the outdated first
  // would be sent too.
  std::shared_ptr<QueryParameters> reported = std::make_shared<QueryParameters>();
};

std::optional<Tests> ConfiguredTests() { return Service<State>().config->Get().tests; }
ITestSerializer& Known() { return *Service<State>().local; }

// Sums up a list in one number, to tell whether two lists differ. Sorted by name, b at version 1
// without a group and a at version 2 in group x are joined as "a:2=xb:1=(undef)", whichever came
// first. The state is not part of it.
int HashOf(Tests tests) {
  std::ranges::stable_sort(tests, {}, &Test::name);
  std::string joined;
  for (const Test& test : tests) joined += test.ToString();
  return static_cast<int>(crc32_z(0, reinterpret_cast<const Bytef*>(joined.data()), joined.size()));
}

void DefaultSerializer::Save(const Tests& tests) {
  Settings& settings = Service<Settings>();
  settings.SetString(kKnownTests, Crypto::ToBase64(WriteJson(tests).ToString()));
  if (const auto& remote = Service<State>().remote) {
    remote->Save(tests);
    // Notes what the remote saver was last given; RegisterTestSaver compares it with what a saver
    // then holds.
    settings.SetInt(kLastSavedHash, HashOf(tests));
  }
  settings.Save();
}

Tests DefaultSerializer::Load() {
  const std::string stored = Service<Settings>().GetString(kKnownTests);
  if (stored.empty()) return {};
  const Expected<Json> json = Json::Parse(Crypto::FromBase64(stored).value_or(""));
  if (Tests tests; json && ReadJson(tests, *json)) return tests;
  // Text that cannot be read is dropped, in the remote saver too, and the device goes on with no
  // known tests.
  Clear();
  return {};
}

void DefaultSerializer::Clear() {
  Service<Settings>().DeleteKey(kKnownTests);
  if (const auto& remote = Service<State>().remote) remote->Clear();
}

void UpdateRemoteConfig(const Tests& tests, bool forceUpdate) {
  const auto& reported = Service<State>().reported;
  reported->Clear();
  for (const Test& test : tests) {
    // Finished tests are not reported. A test x at version 2 is sent as abt[x]=2, and as abt[x]=-2
    // once burned.
    if (!test.IsFinished())
      reported->Add(fmt::format("abt[{}]", test.name), std::to_string(test.version));
  }
  Service<State>().config->AddCustomParameters(reported, forceUpdate);
}

void UpdateAnalytics(const Tests& tests) {
  for (const Test& test : tests) {
    if (!test.IsTrackable()) continue;
    Service<State>().logger->LogEvent(
        "ABTestAttribution",
        {{"name", test.name}, {"version", test.version}, {"group", test.FormatedGroup()}});
  }
}

void ConfigUpdated() {
  const std::optional<Tests> configured = ConfiguredTests();
  if (!configured) return;
  Tests known = Known().Load();
  bool refusedOne = false;
  for (const Test& test : *configured) {
    // The configured entry replaces the stored one whole, so a burned version gives way to it.
    // Stored tests that the configuration does not name are kept.
    if (const auto same = std::ranges::find(known, test.name, &Test::name); same != known.end()) {
      *same = test;
      continue;
    }
    known.push_back(test);
    if (Service<Settings>().HasKey(kDisabledForUser)) {
      // Version 2 becomes -2, which keeps the test out of the analytics below. The flag then
      // forces a fetch, so that the service hears of the refusal at once.
      known.back().Burn();
      refusedOne = true;
    }
  }
  // Saved before the report, because a forced fetch may bring another update: the test is then
  // already known and is not refused again.
  Known().Save(known);
  UpdateAnalytics(known);
  UpdateRemoteConfig(known, refusedOne);
}

}  // namespace

std::string Test::ToString() const {
  return fmt::format("{}:{}={}", name, version, FormatedGroup());
}

void Initialize(std::shared_ptr<IConfig> config, std::shared_ptr<ITestSerializer> testSerializer,
                std::shared_ptr<IAnalyticsLogger> logger) {
  State& state = Service<State>();
  state.config = config ? std::move(config) : std::make_shared<DefaultConfig>();
  state.local = testSerializer ? std::move(testSerializer) : std::make_shared<DefaultSerializer>();
  state.logger = logger ? std::move(logger) : std::make_shared<DefaultLogger>();
  state.config->Update().Bind(ConfigUpdated);
  // No fetch is forced: the first download is still to come and will carry these parameters.
  UpdateRemoteConfig(Known().Load(), false);
}

Tests GetTests() { return ConfiguredTests().value_or(Tests()); }

void DisableNewTests() { Service<Settings>().SetInt(kDisabledForUser, 1); }

void ResetDisableNewTests() { Service<Settings>().DeleteKey(kDisabledForUser); }

void DisableSpecificTest(const std::string& testName) {
  // A known version 3 is stored as -3; an unknown name is added at version 1 and stored as -1.
  Tests known = Known().Load();
  const auto test = std::ranges::find(known, testName, &Test::name);
  (test != known.end() ? *test : known.emplace_back(Test{.name = testName, .version = 1})).Burn();
  Known().Save(known);
}

void RegisterTestSaver(std::shared_ptr<ITestSerializer> serializer) {
  const Tests tests = serializer->Load();
  Service<State>().remote = std::move(serializer);
  if (HashOf(tests) != Service<Settings>().GetInt(kLastSavedHash)) UpdateRemoteConfig(tests, true);
}

}  // namespace ZRV::Modules::ABTest
