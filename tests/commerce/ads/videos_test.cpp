#include "app/sound/sound_switches.h"
#include "commerce/ads/ads_manager.h"
#include "commerce/ads/local/sample_ad.h"
#include "commerce/store/window/store_window.h"
#include "data/rewards/ads_placement_data.h"
#include "garage/left_panel/garage_left_panel.h"
#include "profile/ads_placement_state.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

class VideosTest : public ClaimsTest {
 public:
  static SampleAd* Ad() { return World::Current().FindFirst<SampleAd>(); }

  Def<Ads::PlacementData> Placement(std::string_view name) {
    for (const auto& placement : Profile().AdsPlacements())
      if (placement->AssetName() == name) return placement;
    return nullptr;
  }
  int Views(std::string_view name) {
    return Profile().GetAdsPlacementState(Placement(name))->_cycleCount;
  }
  // Watches the ad that is on the screen to its end.
  void Watch() {
    ASSERT_TRUE(PlayUntil([] { return Ad() != nullptr; }, 5));
    EXPECT_FALSE(App::AudioEnabled());
    ASSERT_TRUE(PlayUntil([&] { return ui.Visible(Ad(), "_collectButton"); }, 10));
    Wait(0.5);
    ui.Picture("sample_ad_earned");
    ui.Tap(Ad(), "_collectButton");
    Wait(0.1);
    EXPECT_EQ(Ad(), nullptr);
    EXPECT_TRUE(App::AudioEnabled());
  }
};

TEST_F(VideosTest, AWatchedVideoIsPaidOnceAndOneThatIsClosedEarlyIsNot) {
  Enter();
  const auto panel = ui::Get<GarageLeftPanel>();
  App::SetMusicEnabled(false);
  App::SetPreAdMusicEnabled(false);
  const int gems = Profile().HardCurrency();
  ui.Tap(panel, "_watchAdButton");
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
  EXPECT_THAT(CollectRewards(*this), testing::ElementsAre("Gems x2"));
  EXPECT_EQ(Profile().HardCurrency(), gems + 2);
  EXPECT_FALSE(App::MusicEnabled());
  ExpectBothSidesAgree();
  EXPECT_EQ(Views("LeftPanelGold"), 1);
}

}  // namespace
