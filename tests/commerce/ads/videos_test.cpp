/*
 * Plays rewarded video ads from the tap to the payout. A video is opened by a button or by
 * ShowVideo, Watch takes the sample ad to its collect button, CollectRewards reads what was
 * revealed, and ExpectBothSidesAgree compares the game's profile with the server's record. Tests
 * shape the player by EditPlayer, which changes the server's record, and then need Resync to bring
 * the change into the game. A server mishap is armed before the video starts, because the request
 * it is meant for follows when the ad ends.
 */
#include "app/overlays.h"
#include "app/sound/sound_switches.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/ads/local/sample_ad.h"
#include "commerce/popups/out_of_energy.h"
#include "commerce/store/free/ads_free_list_item.h"
#include "commerce/store/window/store_window.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/rewards/ads_placement_data.h"
#include "garage/home/right_side_home_window.h"
#include "garage/left_panel/garage_left_panel.h"
#include "metagame/records/user/extend_record.h"
#include "profile/ads_placement_state.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using testing::ElementsAre;

// Sent when a view has been earned. The mishap test arms one mishap per view for this route.
constexpr char kReport[] = "metagame.userHandler.watchedAd";

class VideosTest : public ClaimsTest {
 public:
  // Null while no ad is on the screen, which is what the waits test for. It is looked up anew at
  // each call, so no test holds a pointer to an ad that has gone.
  static SampleAd* Ad() { return World::Current().FindFirst<SampleAd>(); }

  // Reads the count from the game's own profile. It says nothing of the server's count by itself,
  // so the tests pair it with ExpectBothSidesAgree. The placement must already have a state, as
  // the result is dereferenced at once.
  int Views(std::string_view name) {
    return Profile().GetAdsPlacementState(AdsManager::PlacementNamed(name))->_cycleCount;
  }
  // Lets time pass for requests that get no answer.
  void WaitOut(double seconds) {
    // The end is fixed once, before the polling, so the steps of 0.25 all count towards the same
    // deadline.
    const RealTime end = Time::Real() + seconds;
    EXPECT_TRUE(AwaitPeer([&] {
      world.Step(0.25);
      return Time::Real() > end;
    }));
    Settle();
  }
  // Watches the ad that is on the screen to its end.
  void Watch() {
    // A failed ASSERT leaves only Watch and not the test that called it, so further failures may
    // follow from the first one.
    ASSERT_TRUE(PlayUntil([] { return Ad() != nullptr; }, 5));
    EXPECT_FALSE(App::AudioEnabled());
    ASSERT_TRUE(PlayUntil([&] { return ui.Visible(Ad(), "_collectButton"); }, 10));
    ui.Tap(Ad(), "_collectButton");
    // Waits for both the ad to go and the sound to return, so that the next video starts from a
    // quiet state and its own check of the sound means something.
    ASSERT_TRUE(PlayUntil([] { return !Ad() && App::AudioEnabled(); }, 5));
  }
};

TEST_F(VideosTest, AWatchedVideoIsPaidOnceAndOneThatIsClosedEarlyIsNot) {
  Enter();
  const auto panel = ui::Get<GarageLeftPanel>();
  // With both music switches off, the later checks can tell that the end of an ad brings back the
  // sound but not the music.
  App::SetMusicEnabled(false);
  App::SetPreAdMusicEnabled(false);
  const int gems = Profile().HardCurrency();
  Wait(1);
  ui.Picture("home_with_videos");
  ui.Tap(panel, "_watchAdButton");
  // This second placement is tapped before an ad is up. One close must still bring the sound back,
  // so the two taps may not leave another ad running.
  ui.Tap(panel, "_watchAdButtonAmmo");
  ASSERT_TRUE(PlayUntil([] { return Ad() != nullptr; }, 5));
  EXPECT_FALSE(App::AudioEnabled());
  Wait(2);
  ui.Picture("sample_ad");
  ui.Tap(Ad(), "_closeButton");
  Wait(2);  // The button rests for a second.
  EXPECT_TRUE(App::AudioEnabled());
  EXPECT_FALSE(App::MusicEnabled());
  EXPECT_EQ(Profile().HardCurrency(), gems);

  ui.Tap(panel, "_watchAdButton");
  Watch();
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Gems x2"));
  EXPECT_FALSE(App::MusicEnabled());

  ui.Tap(ui::Get<RightSideHomeWindow>(), "_watchAdsOnlyButton");
  Watch();
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Gems x3"));
  // Two gems from the left panel and three from home make five. The ad that was closed early adds
  // nothing.
  EXPECT_EQ(Profile().HardCurrency(), gems + 5);
  ExpectBothSidesAgree();
  // This placement was opened twice but counts one view, since closing early uses none up.
  EXPECT_EQ(Views("LeftPanelGold"), 1);
  EXPECT_EQ(Views("HomeGold"), 1);
}

TEST_F(VideosTest, AVideoPaysTheShellsThatItHasOfferedAndNoMoreThanItsLimit) {
  Enter();
  const auto placement = AdsManager::PlacementNamed("LeftPanelAmmo");
  // An empty collection leaves room for whichever kind is drawn, so the verdict in the loop can't
  // depend on the draw.
  EditPlayer([](Json& player) { player.Set("ammoCollection", Json::Object{}); });
  Resync();
  for (int view = 0; view < placement->CycleLimit(); ++view) {
    // This is more than a question: the call draws a kind and leaves its id in adsAmmoId, from
    // which the next statement reads the offer.
    ASSERT_EQ(App::AdsManager().CanShowAmmosAd(placement), AdsManager::AmmoAdVerdict::Allowed);
    const auto offered = Catalogue::Current().ammo.Get(App::AdsManager().adsAmmoId);
    const auto video = App::AdsManager().ShowVideo(placement);
    // Taps during the video draw again.
    for (int i = 0; i < 5; ++i) (void)App::AdsManager().CanShowAmmosAd(placement);
    Watch();
    EXPECT_TRUE(video->Result());
    // The reward must be the kind noted before the video, although five later draws may have
    // changed adsAmmoId meanwhile.
    EXPECT_THAT(CollectRewards(*this), ElementsAre(offered->Title() + " x5"));
  }
  // The loop has used up the cycle's limit, so one more request must end without a reward, and the
  // tip about it may be shown.
  EXPECT_FALSE(App::AdsManager().ShowVideo(placement)->Result());
  EXPECT_TRUE(App::AdsManager().CanShowNoTimesTip(placement));
  ExpectBothSidesAgree();
  // One second more than the cycle, so that the check doesn't fall on the boundary itself.
  PassTime(placement->CycleDuration() + TimeSpan::FromSeconds(1));
  EXPECT_TRUE(App::AdsManager().CanShowVideo(placement));
}

// One kind is drawn first, and then the player must have room for it.
TEST_F(VideosTest, AVideoForShellsNeedsRoomForTheDrawnKind) {
  Enter();
  using enum AdsManager::AmmoAdVerdict;
  const auto placement = AdsManager::PlacementNamed("LeftPanelAmmo");
  const auto kinds = placement.As<AdsPlacementData>()->Ammos();
  // The helper below takes three amounts and indexes them by kind, so another number of kinds
  // would break it.
  ASSERT_EQ(kinds.size(), 3);
  const auto own = [&](std::array<int, 3> amounts) {
    Json::Object owned;
    for (size_t i = 0; i < kinds.size(); ++i)
      owned.push_back({IdOf(kinds[i].data).ToString(), amounts[i]});
    EditPlayer([&](Json& player) { player.Set("ammoCollection", owned); });
    Resync();
  };
  const int limit = kinds[0].data->Limit();
  // The first kind is full, the second lacks room by a single shell, and the third is empty. With
  // a limit of 100 and a reward of 5, the second holds 96, and 96 + 5 = 101 is one too many. The
  // first kind's limit serves for all three, so they must share it.
  own({limit, limit - kinds[1].amount + 1, 0});
  std::set<int> drawn;
  // If the draw is even, the chance that one of three kinds stays out of 200 draws is about 3 ×
  // (2/3)^200, which is next to nothing.
  for (int i = 0; i < 200; ++i) {
    const auto verdict = App::AdsManager().CanShowAmmosAd(placement);
    const int kind = App::AdsManager().ammoindex;
    drawn.insert(kind);
    // The verdict must follow the drawn kind alone. A full kind isn't swapped for one that has
    // room.
    EXPECT_EQ(verdict, kind == 0 ? Full : kind == 1 ? WouldOverfill : Allowed);
    if (verdict == Allowed) EXPECT_EQ(App::AdsManager().adsAmmoId, IdOf(kinds[kind].data));
  }
  EXPECT_EQ(drawn.size(), kinds.size());

  own({limit, limit, limit});
  ui.Tap(ui::Get<GarageLeftPanel>(), "_watchAdButtonAmmo");
  Wait(0.7);
  ui.Picture("ammo_full");
  EXPECT_FALSE(Ad());
}

// A network that promises ads and then opens none.
struct BrokenAds final : ZRV::Modules::AdNetworks {
  // Reports itself loaded and ready, so the game gets as far as Show before anything goes wrong.
  // Both signals are sent from inside the call, before Load or Show returns.
  struct Ad final : ZRV::Modules::NetworkAd {
    explicit Ad(ZRV::Modules::AdOrder made) : order(std::move(made)) {}
    void Load() override { order.signal(ZRV::Modules::AdSignal::Loaded, ""); }
    bool IsReady() const override { return true; }
    void Show() override { order.signal(ZRV::Modules::AdSignal::FailedToShow, "test"); }
    ZRV::Modules::AdOrder order;
  };
  struct Network final : ZRV::Modules::AdService {
    void Start(const std::string&, std::function<void(const std::string&)> done) override {
      done("");
    }
    std::unique_ptr<ZRV::Modules::NetworkAd> Make(ZRV::Modules::AdOrder order) override {
      return std::make_unique<Ad>(std::move(order));
    }
  };
  std::shared_ptr<ZRV::Modules::AdService> Find(std::string_view id) override {
    return id == "test" ? std::make_shared<Network>() : nullptr;
  }
};

TEST_F(VideosTest, AVideoThatDoesNotOpenCostsNoViewAndCanBeTriedAgain) {
  // Put in place before Enter, so that the game meets this network from its first request on.
  world.Provide<ZRV::Modules::AdNetworks>(std::make_shared<BrokenAds>());
  Enter();
  Wait(1);
  const auto popup = ui::Get<NoAdsPopUP>();
  ui.Tap(ui::Get<GarageLeftPanel>(), "_watchAdButton");
  for (int attempt = 0; attempt < 2; ++attempt) {
    ASSERT_TRUE(Shows(popup));
    EXPECT_TRUE(App::AudioEnabled());
    EXPECT_EQ(Views("LeftPanelGold"), 0);
    if (attempt == 0) ui.Picture("no_video");
    ui.Tap(popup, "_retryButton");
    // The popup must be gone before the next round looks for it. Otherwise the old one could pass
    // for the answer to the retry.
    ASSERT_TRUE(BackAt(1));
  }
  ASSERT_TRUE(Shows(popup));
}

TEST_F(VideosTest, AVideoFillsUpTheEnergy) {
  Enter();
  EditPlayer([](Json& player) { player.Set("energy", 1); });
  Resync();
  // Read back after the Resync instead of being taken as 1, because the gain is measured from
  // here: 1 would become 5.
  const int energy = Profile().Energy();
  const auto window = ui::Get<OutOfEnergy>();
  Stack().AppendWindow(window);
  ASSERT_TRUE(Shows(window));
  ui.Picture("out_of_energy_video");
  ui.Tap(window, "_videoButton");
  Watch();
  EXPECT_THAT(CollectRewards(*this), testing::SizeIs(1));
  EXPECT_EQ(Profile().Energy(), energy + 4);
  ExpectBothSidesAgree();
}

// Whatever becomes of the report, the view is paid once on both sides.
TEST_F(VideosTest, NoMishapOfTheReportLosesOrDoublesTheReward) {
  Enter();
  const auto placement = AdsManager::PlacementNamed("LeftPanelGold");
  const int gems = Profile().HardCurrency();
  int views = 0;
  // Totals run on from round to round: after the third view the gems must be up by 6 and the count
  // must be 3. A reward lost or doubled in one round therefore also shows in the later ones.
  const auto check = [&] {
    ++views;
    EXPECT_EQ(Profile().HardCurrency(), gems + 2 * views);
    ExpectBothSidesAgree();
    EXPECT_EQ(Views("LeftPanelGold"), views);
  };
  for (const Mishap mishap : {Mishap::Withhold, Mishap::Lose, Mishap::Drop, Mishap::Repeat}) {
    SCOPED_TRACE(static_cast<int>(mishap));
    server->Next(kReport, mishap);
    const auto video = App::AdsManager().ShowVideo(placement);
    Watch();
    EXPECT_TRUE(video->Result());
    // A report that gets no answer can be settled only after the game has waited for it, so the
    // check comes after a long pause.
    WaitOut(25);
    check();
  }
  // The profile is replaced while the ad is on the screen.
  const auto video = App::AdsManager().ShowVideo(placement);
  // The ad must be up before the Resync, so that a video begun under the old profile is paid into
  // the new one. This is the fifth view, so ten gems are due in all.
  ASSERT_TRUE(PlayUntil([] { return Ad() != nullptr; }, 5));
  Resync();
  Watch();
  Wait(1);
  check();
}

TEST_F(VideosTest, AVideoThatEndsWhileTheGameConnectsIsPaidAfterwards) {
  Enter();
  const int gems = Profile().HardCurrency();
  const auto video = App::AdsManager().ShowVideo(AdsManager::PlacementNamed("HomeGold"));
  ASSERT_TRUE(PlayUntil([] { return Ad() != nullptr; }, 5));
  // Holding back this answer keeps the game connecting for the whole of the video. The check of
  // Connecting after Watch proves that the case was really met.
  server->Next("metagame.userHandler.getUser", Mishap::Delay);
  App::ResyncServer();
  Watch();
  EXPECT_NE(App::Connecting(), 0);
  server->ReleaseDelayed();
  ASSERT_TRUE(PlayUntil([&] { return video->IsFinished(); }, 20));
  EXPECT_EQ(Profile().HardCurrency(), gems + 3);
  ExpectBothSidesAgree();
}

TEST_F(VideosTest, TheStoreGivesAFewGiftsADayForVideos) {
  Enter();
  const auto before = Holdings(Profile());
  Stack().ShowScreen(Screens::Store);
  const auto store = ui::Get<StoreWindow>();
  ASSERT_TRUE(Shows(store));
  store->ShowChests();
  Wait(2);
  AdsFreeListItem* gift = World::Current().FindFirst<AdsFreeListItem>();
  ASSERT_TRUE(gift);
  ui.Picture("store_video_gift");
  for (const Mishap mishap : {Mishap::None, Mishap::Refuse, Mishap::Withhold, Mishap::Lose}) {
    const int claimed = Profile().ExtendRecordData()->adsFreeItem.claimAdsFreeItemCount;
    server->Next("metagame.storeHandler.claimAdsFreeItem", mishap);
    // Looked up again in each round, since the store may have been left and its list shown anew.
    gift = World::Current().FindFirst<AdsFreeListItem>();
    ui.Tap(gift, "_getButtongObj");
    Watch();
    if (mishap == Mishap::Withhold || mishap == Mishap::Lose) WaitOut(12);
    if (mishap != Mishap::Refuse) EXPECT_EQ(CollectRewards(*this).size(), 1);
    // Compared in the first round alone. After that the holdings differ from the start anyway, and
    // the check would prove nothing.
    if (mishap == Mishap::None) EXPECT_NE(Holdings(Profile()), before);
    ExpectBothSidesAgree();
    // A refused claim uses up no gift, while a lost or withheld answer still counts one. Starting
    // from 0, the four rounds give 1, 1, 2 and 3.
    EXPECT_EQ(Profile().ExtendRecordData()->adsFreeItem.claimAdsFreeItemCount,
              claimed + (mishap != Mishap::Refuse));
    if (!Stack().IsActiveScreen(Screens::Store)) Stack().ShowScreen(Screens::Store);
    ASSERT_TRUE(Shows(store));
    store->ShowChests();
    Wait(2);
  }
}

}  // namespace
