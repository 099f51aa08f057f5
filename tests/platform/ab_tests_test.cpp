/*
 * Follows A/B test assignments from a served configuration to the analytics events they cause and
 * the abt parameters of the next request. The download is replaced by a function that stores the
 * query and the callback, so a request stays open until Serve answers it. Further tests swap in
 * another source or store of tests, refuse tests, and read feature settings from the same
 * configuration.
 */
#include "platform/ab_tests/ab_tests.h"

#include "engine/storage/settings.h"
#include "platform/ab_tests/ab_test_controller.h"
#include "platform/ab_tests/assignments.h"
#include "support/core/analytics_test.h"

namespace ZRV::Modules {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ABTestsTest : public AnalyticsTest {
 protected:
  ABTestsTest() { Restart(); }

  // Starts both modules afresh while the stored settings remain, so what a test sees afterwards in
  // the query was remembered from before.
  void Restart() {
    RemoteConfig::Initialize(
        [this](const SecureNetworking::Target& target, RemoteConfig::Done done) {
          query = *target.queryParameters;
          answer = std::move(done);
        });
    ABTest::Initialize();
    Frames();
  }

  // The callback is taken out before it runs, because running it may start a new request that
  // stores its own callback in answer; clearing it afterwards would lose that one.
  void Serve(const std::string& text) { std::exchange(answer, {})(true, text); }

  // Answers the running request, and starts the next.
  void Assign(std::string_view tests) {
    Serve(fmt::format(R"({{"ZorvaneABTests":{{"tests":[{}]}}}})", tests));
    // Starts another request so that query shows the parameters resulting from the assignment just
    // served.
    RemoteConfig::Instance()->Download();
  }

  Lines Events() {
    Lines lines = Take();
    // Monitor lines are dropped so that the tests can compare the complete list of the remaining
    // events.
    std::erase_if(lines, [](const std::string& line) { return line.starts_with("Monitor"); });
    return lines;
  }

  QueryParameters query;
  RemoteConfig::Done answer;
};

TEST_F(ABTestsTest, EachAssignmentIsRecordedOnceAndOnlyTheLatestIsReported) {
  Assign(R"({"name":"A","group":"B","version":2})");
  EXPECT_THAT(Events(),
              ElementsAre(R"(Native ABTestAttribution {"name":"A","version":"2","group":"B"})"));
  EXPECT_THAT(query.Values("abt[A]"), ElementsAre("2"));

  // With noanalytics there is no event, yet the test is still sent in the query, and even after
  // the restart at the end.
  Assign(R"({"name":"Quiet","version":1,"state":"noanalytics"})");
  EXPECT_THAT(Events(), IsEmpty());

  // The new version replaces 2 in the query instead of standing beside it, and the missing group
  // is recorded as (undef).
  Assign(R"({"name":"A","version":3})");
  EXPECT_THAT(
      Events(),
      ElementsAre(R"x(Native ABTestAttribution {"name":"A","version":"3","group":"(undef)"})x"));
  EXPECT_THAT(query.Values("abt[A]"), ElementsAre("3"));

  // A finished test disappears from the query and causes no event.
  Assign(R"({"name":"A","version":4,"state":"finished"})");
  EXPECT_THAT(Events(), IsEmpty());
  EXPECT_THAT(query.Values("abt[A]"), IsEmpty());

  Restart();
  EXPECT_THAT(query.Values("abt[Quiet]"), ElementsAre("1"));
}

TEST_F(ABTestsTest, AnotherSourceTakesThePlaceOfTheRemoteConfiguration) {
  // A source made by hand: Get supplies the assignment, Update the signal to read it, and
  // AddCustomParameters catches what would otherwise go into the query.
  struct Source : ABTest::IConfig {
    ABTest::Config Get() override { return {std::vector<ABTest::Test>{{"A", "B", 4}}}; }
    Event<>& Update() override { return changed; }
    void AddCustomParameters(std::shared_ptr<const QueryParameters> given, bool) override {
      reported = *given;
    }

    Event<> changed;
    QueryParameters reported;
  };
  const auto source = std::make_shared<Source>();
  ABTest::Initialize(source);
  source->changed.Raise();
  // The brackets of abt[A] are percent-encoded in the text form, as %5B and %5D.
  EXPECT_EQ(source->reported.ToString(), "abt%5BA%5D=4");
  EXPECT_THAT(Events(), ElementsAre(testing::StartsWith("Native ABTestAttribution")));
}

TEST_F(ABTestsTest, ARefusalIsToldAtOnce) {
  ABTest::DisableNewTests();
  Serve(R"({"ZorvaneABTests":{"tests":[{"name":"A","group":"B","version":2}]}})");
  // A new request is open though the test didn't start one: the refusal goes out at once, as -2,
  // and the refused test gets no event.
  EXPECT_TRUE(answer);
  EXPECT_THAT(query.Values("abt[A]"), ElementsAre("-2"));
  EXPECT_THAT(Events(), IsEmpty());

  // This test hasn't been assigned yet; naming it is enough to have it reported as -1 after a
  // restart.
  ABTest::DisableSpecificTest("Later");
  Restart();
  EXPECT_THAT(query.Values("abt[Later]"), ElementsAre("-1"));
}

TEST_F(ABTestsTest, DamagedKnownTestsAreForgotten) {
  // Stored tests that can't be decoded must not stop the start, and their key is removed.
  Service<Settings>().SetString("ABTest.KnowTests", "not base64!");
  Restart();
  EXPECT_FALSE(Service<Settings>().HasKey("ABTest.KnowTests"));
}

TEST_F(ABTestsTest, ASaverThatKnowsOtherTestsHasThemReported) {
  struct Saver : ABTest::ITestSerializer {
    void Save(const std::vector<ABTest::Test>& tests) override { held = tests; }
    std::vector<ABTest::Test> Load() override { return held; }
    void Clear() override { held.clear(); }
    std::vector<ABTest::Test> held;
  };
  const auto saver = std::make_shared<Saver>();
  saver->held = {{.name = "Old", .version = 5}};
  // Closes the running request, so the query checked below comes from registering the saver, whose
  // Old test is unknown until then.
  Serve("{}");
  ABTest::RegisterTestSaver(saver);
  EXPECT_THAT(query.Values("abt[Old]"), ElementsAre("5"));

  Serve(R"({"ZorvaneABTests":{"tests":[{"name":"A","version":2}]}})");
  // The saver now holds the tests that are already known, so registering it again starts no
  // request and answer stays empty.
  ABTest::RegisterTestSaver(saver);
  EXPECT_EQ(saver->held.at(0).name, "A");
  EXPECT_FALSE(answer);
}

TEST_F(ABTestsTest, AFeatureReadsTheSectionNamedAfterItsTest) {
  using namespace ABTestManager;
  constexpr auto kOffers = ABTestManager::Test::Offers;
  // With no section served, the defaults put the packs into group 1; the New type served below
  // gives -1. A section that is absent also leaves its feature disabled, as the last check shows.
  EXPECT_EQ(GetConfig<OffersConfig>(kOffers).PacksGroup(), 1);

  Serve(fmt::format(
      R"({{"Offers":{{"Enabled":true,"ActiveOffersType":"New","ExcludedRemoteOfferIds":["{}"]}}}})",
      kPublicId));
  const auto offers = GetConfig<OffersConfig>(kOffers);
  EXPECT_TRUE(offers.Enabled);
  EXPECT_EQ(offers.PacksGroup(), -1);
  EXPECT_FALSE(offers.CanShowRemoteOffer(kPublicId));
  EXPECT_TRUE(offers.CanShowRemoteOffer({}));
  EXPECT_FALSE(GetConfig<TowerOfFortuneConfig>(ABTestManager::Test::TowerOfFortune).Enabled);
}

TEST_F(ABTestsTest, AControllerShowsItsGroupEachTimeItIsEnabled) {
  SceneObject &control = world.Create("Control"), &variant = world.Create("Variant");
  // Created inactive so that the component gets its fields before it is first enabled and looks up
  // its group.
  SceneObject& panel = world.Create("Panel", false);
  panel.AddComponent<ABTestController>().Fields(
      [&](auto, auto& name, auto& controlGroup, auto& testGroup) {
        name = "NewPanel";
        controlGroup = &control;
        testGroup = &variant;
      });
  panel.SetActive(true);
  EXPECT_TRUE(control.ActiveSelf() && !variant.ActiveSelf());

  Serve(R"({"NewPanel":{"Enabled":true}})");
  // The group is chosen on enabling, so the panel goes off and on again to take up the
  // configuration served meanwhile.
  panel.SetActive(false);
  panel.SetActive(true);
  EXPECT_TRUE(!control.ActiveSelf() && variant.ActiveSelf());
}

}  // namespace
}  // namespace ZRV::Modules
