// The ads module with networks that misbehave.
#include "commerce/ads/module/ads.h"
#include "commerce/ads/networks/network_provider.h"
#include "core/analytics/services/recorder.h"
#include "engine/storage/settings.h"
#include "support/game/game_test.h"

namespace ZRV::Modules {
namespace {

using testing::ElementsAre;

// Holds has an ad before it is asked. Loads, Fails and Twice answer within Cache, Twice with two
// successes. Silent never answers, and for Late the test calls Finish itself once the module has
// given up waiting.
enum class Answer { Holds, Loads, Fails, Silent, Late, Twice };

// A network that does what the test has scripted. It reports from inside the call it was given,
// the hardest timing for the module, which may still be in the middle of its own work.
class ScriptedProvider final : public IProvider {
 public:
  // Both providers write to the same list, which therefore shows the order in which they were
  // asked. It must outlive them.
  ScriptedProvider(std::string id, std::vector<std::string>& asked)
      : _id(std::move(id)), _asked(asked) {}

  const std::string& Id() const override { return _id; }
  bool Initialized() const override { return true; }
  void Initialize(const AdPlacements&) override {}
  bool Supports(AdType) const override { return true; }
  bool HasAvailable(const AttributedProvider&) const override { return ready; }
  void Cache(const AttributedProvider& ad) override {
    _asked.push_back(_id);
    // Stored before any answer, because Finish reports with it.
    last = ad;
    for (int i = 0; i < (answer == Answer::Twice ? 2 : 1); ++i) {
      if (answer == Answer::Loads || answer == Answer::Twice) Finish(true);
      if (answer == Answer::Fails) Finish(false);
    }
  }
  void Show(const AttributedProvider& ad, const std::string& location) override {
    // An ad can be shown once. It is used up before the events go out, so whoever reacts to them
    // sees no ad left.
    ready = false;
    last = ad;
    for (const AdEvent event : show) Ads::Report(event, ad, location);
  }
  void ShowBanner(const AttributedProvider& ad, const std::string& location, BannerPlace) override {
    _asked.push_back(_id);
    last = ad;
    // Any other answer, such as Silent, leaves the module waiting.
    if (answer == Answer::Loads) Ads::Report(AdEvent::ViewStart, ad, location);
    if (answer == Answer::Fails) Ads::Report(AdEvent::ViewError, ad, location);
  }
  void CloseBanner(const AttributedProvider&) override { _asked.push_back("close " + _id); }

  void Finish(bool loaded) {
    // Set before the report, so that the module finds the new state when the event arrives.
    ready = loaded;
    Ads::Report(loaded ? AdEvent::CacheSuccess : AdEvent::CacheFail, last);
  }

  Answer answer = Answer::Silent;
  bool ready = false;
  std::vector<AdEvent> show;
  AttributedProvider last;

 private:
  std::string _id;
  std::vector<std::string>& _asked;
};

class AdsModuleTest : public AppTest {
 public:
  AdsModuleTest() {
    world.Provide<AdNetworks>(std::make_shared<AdNetworks>());
    // One object for each step of the waterfall, with the network as key. The order makes a the
    // first choice and b the second.
    config.networks.videos = {Json::Object{{"a", "1"}}, Json::Object{{"b", "2"}}};
    config.networks.interstitials = config.networks.banners = config.networks.videos;
    config.interstitialsMinIntervalSec = 0;
    config.bannersAllowFirstSession = true;
    App::GetInstance();
    Pass(0.1);
    ads = &App::Get<Ads>();
    // Kept off until both providers are registered and the module has its configuration.
    ads->SetAutoCache(false);
    for (const auto& provider : {a, b}) ads->RegisterProvider(provider);
    // The configuration is fetched through this function, so the tests can go on changing config
    // after the setup.
    ads->Initialize([this] { return config; }, [] { return true; });
    ads->SetAutoCache(true);
  }

  void Pass(double seconds) {
    // Small steps let timeouts run out one after another, as they would in play.
    for (double passed = 0; passed < seconds; passed += 0.05) world.Step(0.05);
  }
  // Hands over the list and leaves it empty, so each check sees only what is new.
  std::vector<std::string> Asked() { return std::exchange(asked, {}); }
  // The events of videos since the last call, without their common parameters.
  std::vector<std::string> Events() {
    std::vector<std::string> events;
    for (const auto& [to, event, parameters] : recorder.Entries()) {
      const Json facts = parameters.ToJson();
      if (to != ::Analytics::Recorder::To::Native || !event.starts_with("ads:") ||
          facts["type"].AsString() != "rewardedVideo")
        continue;
      // Cuts off the prefix, so ads:timeout from a becomes timeout a.
      events.push_back(event.substr(4) + " " + facts["provider"].AsString());
    }
    recorder.Clear();
    return events;
  }

  ::Analytics::Recorder& recorder = ::Analytics::Recorder::Install();
  AdsConfig config;
  // Has to stand before the two providers, which keep a reference to it.
  std::vector<std::string> asked;
  std::shared_ptr<ScriptedProvider> a = std::make_shared<ScriptedProvider>("a", asked),
                                    b = std::make_shared<ScriptedProvider>("b", asked);
  Ads* ads = nullptr;
};

TEST_F(AdsModuleTest, TheNetworksAreAskedInTurnUntilOneHasAnAd) {
  using enum Answer;
  const struct {
    Answer a, b;
    std::vector<std::string> asked;
    bool ready;
  } cases[] = {{Holds, Loads, {}, true},          {Loads, Loads, {"a"}, true},
               {Twice, Loads, {"a"}, true},       {Fails, Loads, {"a", "b"}, true},
               {Silent, Loads, {"a", "b"}, true}, {Late, Silent, {"a", "b"}, true},
               {Fails, Fails, {"a", "b"}, false}, {Silent, Silent, {"a", "b"}, false}};
  for (const auto& row : cases) {
    SCOPED_TRACE(fmt::format("{} {}", EnumName(row.a), EnumName(row.b)));
    world.SetPaused(true);  // Forgives the silent ones.
    ads->SetAutoCache(false);
    world.SetPaused(false);
    ads->SetAutoCache(true);
    a->answer = row.a;
    b->answer = row.b;
    a->ready = row.a == Holds;
    b->ready = false;
    ads->CacheAd(AdType::Video);
    // The second request must not start another round: no network appears twice in the expected
    // lists.
    ads->CacheAd(AdType::Video);
    // Longer than the module waits for one network. A silent a has timed out by now and b has been
    // asked.
    Pass(6);
    // The answer comes after the module has moved on to b, and the ad still counts.
    if (row.a == Late) a->Finish(true);
    Pass(6);
    EXPECT_EQ(Asked(), row.asked);
    EXPECT_EQ(a->ready || b->ready, row.ready);
    const auto events = Events();
    if (row.a == Silent && row.b == Loads)
      EXPECT_THAT(events, ElementsAre("cache-request a", "timeout a", "cache-request b",
                                      "cache-success b"));
  }
}

TEST_F(AdsModuleTest, EveryShowEndsOnce) {
  using enum AdEvent;
  const struct {
    std::vector<AdEvent> events;
    std::vector<bool> ends;
  } cases[] = {{{ViewStart, ViewReward, ViewClose}, {true}},
               {{ViewStart, ViewReward, ViewReward, ViewClose, ViewClose}, {true}},
               {{ViewStart, ViewNoReward, ViewClose}, {false}},
               {{ViewStart, ViewClose}, {false}},
               {{ViewError}, {false}},
               {{}, {false}}};
  for (const auto& row : cases) {
    a->ready = true;
    a->show = row.events;
    std::vector<bool> ends;
    EXPECT_TRUE(ads->Show(AdType::Video, "test", [&](bool end) { ends.push_back(end); }));
    // Events are reported within Show, even the closing one, yet the module still counts as
    // displaying until time passes.
    EXPECT_TRUE(ads->DisplayingAd());
    // Long enough for the last row, which reports nothing and is ended by time alone.
    Pass(16);
    EXPECT_EQ(ends, row.ends);
    // Only rows that begin with ViewStart have more than one event.
    EXPECT_EQ(ads->VideoHasOpened(), row.events.size() > 1);
    EXPECT_FALSE(ads->DisplayingAd());
  }
  // With no ad, and with the ads off, the answer is the same.
  a->ready = false;
  for (const AdType type : {AdType::Video, AdType::Interstitial, AdType::Banner}) {
    // Flips for each type, so both reasons for a refusal are tried.
    config.enable = !config.enable;
    int ends = 0;
    // A sum of 1 can only come from a single call with false: two calls would give 2, and a reward
    // 10.
    EXPECT_FALSE(ads->Show(type, "test", [&](bool end) { ends += end ? 10 : 1; }));
    Pass(0.2);
    EXPECT_EQ(ends, 1);
  }
}

TEST_F(AdsModuleTest, TheLimitsOfASessionHold) {
  config.videosMaxImpressionsPerSession = 1;
  config.crossPromoOpeningOneTimeAdEnable = true;
  config.crossPromoOpeningOneTimeAdCurrentCampaign = "spring";
  config.crossPromoNetworks.interstitials = {Json::Object{{"b", "3"}}};
  const auto show = [&](AdType type) {
    // Both are refilled each time, so a refusal comes from a limit and not from a lack of ads.
    a->ready = b->ready = true;
    a->show = b->show = {AdEvent::ViewStart, AdEvent::ViewClose};
    const bool shown = ads->Show(type, "test", {});
    Pass(0.2);
    return shown;
  };
  EXPECT_TRUE(show(AdType::Video));
  EXPECT_FALSE(show(AdType::Video));
  world.SetPaused(true);
  // Coming back from a pause lifts the limit of one video.
  world.SetPaused(false);
  EXPECT_TRUE(show(AdType::Video));
  config.interstitialsMinIntervalSec = 30;
  EXPECT_FALSE(show(AdType::Interstitial));
  Pass(30);
  // One ad for another game on each device.
  a->ready = b->ready = true;
  ads->InitializeProviders();
  // The mark is stored under a name that ends with the campaign, so another campaign would have
  // its own.
  EXPECT_EQ(Service<Settings>().GetInt("ZRV.Ads.OneTimeAdspring"), 1);
  EXPECT_FALSE(ads->ShowOneTimeAd());
  // The 30 s of the interval are over, yet an interstitial is refused right after the providers
  // were initialized.
  EXPECT_FALSE(show(AdType::Interstitial));
}

TEST_F(AdsModuleTest, ABannerIsReplacedByABetterOneAndRenewed) {
  // Throws away what the setup has asked for.
  Asked();
  b->answer = Answer::Loads;
  ads->LoadBanner("test", 320, 50);
  Pass(6);
  EXPECT_THAT(Asked(), ElementsAre("a", "b"));
  // The better network answers after its time is up, with the ad it was given then. It takes over,
  // and b is closed.
  Ads::Report(AdEvent::ViewStart, a->last, "test");
  Pass(0.2);
  EXPECT_THAT(Asked(), ElementsAre("close b"));
  a->answer = Answer::Fails;
  Pass(31);
  // Within 31 s the banner is closed and the search starts again at the top, where a now fails and
  // b takes its place.
  EXPECT_THAT(Asked(), ElementsAre("close a", "a", "b"));
  ads->StopLoadingBanner();
  Pass(40);
  // Stopping closes the banner, and 40 s more bring no renewal.
  EXPECT_THAT(Asked(), ElementsAre("close b"));
}

// A network whose answers the test gives.
struct ScriptedService final : AdService, AdConsent {
  struct Ad final : NetworkAd {
    explicit Ad(ScriptedService& service) : service(service) {}
    void Load() override { service.order.signal(AdSignal::Loaded, ""); }
    bool IsReady() const override { return true; }
    void Show() override {
      // A signal can lead to a new order that replaces this one. The copy keeps the function alive
      // while it runs.
      const auto signal = service.order.signal;
      for (const AdSignal each : service.show) signal(each, "");
    }
    ScriptedService& service;
  };
  AdConsent* Consent() override { return this; }
  void Update(Done done) override { ++asked, done(""); }
  // Kept until the test calls it, as if the player were still reading the form.
  void ShowFormIfRequired(Done done) override { form = done; }
  bool MayRequestAds() const override { return agrees; }
  void Tell(bool consented) override { told = consented; }
  void Start(const std::string&, std::function<void(const std::string&)> done) override {
    done("");
  }
  // The latest order replaces the one before, so signals always go to the newest ad.
  std::unique_ptr<NetworkAd> Make(AdOrder made) override {
    order = std::move(made);
    return std::make_unique<Ad>(*this);
  }

  int asked = 0;
  Done form;
  bool agrees = false, told = false;
  AdOrder order;
  std::vector<AdSignal> show;
};

TEST_F(AdsModuleTest, ANetworkAsksForConsentOnceAtATimeAndThenReportsItsSignals) {
  const auto service = std::make_shared<ScriptedService>();
  const auto admob = std::make_shared<NetworkProvider>(kAdNetworks[0], service);
  config.networks.videos = {Json::Object{{"admob", "unit"}}};
  ads->RegisterProvider(admob);
  ads->InitializeProviders();
  // Three requests, a second apart, but the form is still open and no second question may be
  // asked.
  for (int i = 0; i < 3; ++i, Pass(1)) ads->CacheAd(AdType::Video);
  EXPECT_EQ(service->asked, 1);
  service->form("");
  EXPECT_FALSE(admob->Initialized());
  // Without consent the network stays off, and the next request is free to ask again.
  ads->CacheAd(AdType::Video);
  Pass(1);
  EXPECT_EQ(service->asked, 2);
  // Set before the form is finished, as the answer is looked up when it closes.
  service->agrees = true;
  service->form("");
  EXPECT_TRUE(admob->Initialized() && service->told);
  Pass(1);

  std::vector<bool> ends;
  const auto end = [&](bool earned) { ends.push_back(earned); };
  for (const bool earned : {true, false}) {
    service->show = {AdSignal::Opened};
    if (earned) service->show.push_back(AdSignal::Earned);
    service->show.push_back(AdSignal::Closed);
    // Closed comes twice on purpose, and still only one end may be reported for each show.
    service->show.push_back(AdSignal::Closed);
    EXPECT_TRUE(ads->Show(AdType::Video, "test", end));
    Pass(1);
  }
  EXPECT_THAT(ends, ElementsAre(true, false));

  // What the networks have earned nothing with goes to the fallback service.
  ads->Fallback().InitializeAds(service);
  service->show = {AdSignal::Opened, AdSignal::Earned, AdSignal::Closed};
  config.networks.videos = {};
  ads->InitializeProviders();
  // Refused, because no network is left for videos. The fallback then shows its own ad, and its
  // reward still reaches the callback.
  EXPECT_FALSE(ads->Show(AdType::Video, "test", end));
  Pass(1);
  service->show = {};
  ads->Show(AdType::Video, "test", end);
  // Asked again while the silent ad is pending. One of the two calls gets its false within a
  // second, the other only when the time for opening has run out.
  ads->Show(AdType::Video, "test", end);
  Pass(1);
  EXPECT_THAT(ends, ElementsAre(true, false, true, false));
  Pass(15);  // It has never opened.
  EXPECT_THAT(ends, ElementsAre(true, false, true, false, false));
  EXPECT_FALSE(ads->VideoHasOpened());
}

}  // namespace
}  // namespace ZRV::Modules
