/*
 * Tests how other games are promoted to the player. One part taps a panel that opens a link and
 * pays a reward through the server, also when the server refuses at first. Another drives the
 * popup of the cross promotion, whose controller says when it may be shown and rests after it has
 * been closed. The remaining tests cover a controller with conditions supplied by its host, the
 * sample campaigns, and the pictures stored on disk.
 */
#include "commerce/other_games/cross/cross_advertisement_controller.h"
#include "commerce/other_games/cross/cross_advertisement_popup_view.h"
#include "commerce/other_games/cross/promotion_doubles.h"
#include "commerce/other_games/cross/texture_pack_provider.h"
#include "commerce/other_games/quellarn_controller.h"
#include "engine/device/device.h"
#include "engine/storage/files.h"
#include "match/results/quellarn_panel.h"
#include "metagame/records/user/extend_record.h"
#include "platform/remote_config/remote_config.h"
#include "support/engine/hand.h"
#include "support/game/claims_test.h"

namespace {

// The server refuses the first visit, so no reward panel appears, and the next visit can still
// earn it. The third visit shows the panel again but must not add a second record.
TEST_F(ClaimsTest, AVisitToThePromotedGameIsPaidOnce) {
  Enter();
  ASSERT_TRUE(
      PlayUntil([] { return static_cast<bool>(App::Get<QuellarnController>().GetIcon()); }));
  QuellarnPanel& panel = ui.Build<QuellarnPanel>();
  int opened = 0;
  Service<Device>().UrlOpened.Bind(&App::GetInstance(), [&](const std::string&) { ++opened; });
  const int gems = Profile().HardCurrency();

  for (const bool refused : {true, false, false}) {
    if (refused) server->Next("metagame.userHandler.setExtendRecord", LocalServer::Mishap::Refuse);
    panel.Show();
    Wait(0.5);
    ui.Tap(&panel, "_button");
    // The second tap comes at once and must do nothing: three rounds of two taps open three links.
    ui.Tap(&panel, "_button");
    Wait(4);
    EXPECT_NE(ui.Visible(&panel, "_rewardPanel"), refused);
    Settle();
  }
  ui.Destroy(&panel);
  EXPECT_EQ(opened, 3);
  // Two visits were accepted, yet they leave a single entry.
  EXPECT_EQ(Profile().ExtendRecordData()->quellarn.size(), 1);
  EXPECT_GT(Profile().HardCurrency(), gems);
  ExpectBothSidesAgree();
}

using ZRV::Modules::CrossAdvertisementController;

// Closing the popup and following its link have different effects. After closing, the promotion
// rests and is available again 25 hours later. After the link has been opened, the same wait does
// not bring it back.
TEST_F(ClaimsTest, AnotherGameIsPromotedAndThenRests) {
  Enter();
  auto& controller = App::Get<CrossAdvertisementController>();
  ASSERT_TRUE(PlayUntil([&] { return controller.CanAdvertise(); }));
  std::string opened;
  Service<Device>().UrlOpened.Bind(&App::GetInstance(),
                                   [&](const std::string& url) { opened = url; });

  const auto popup = ui::Get<CrossAdvertisementPopupView>();
  controller.Advertise();
  ASSERT_TRUE(Shows(popup));
  ui.Picture("promotion_popup");
  ui.Tap(popup, "_closeButton");
  ASSERT_TRUE(BackAt(1));
  // Closing must not open the link.
  EXPECT_EQ(opened, "");
  EXPECT_FALSE(controller.CanAdvertise());
  PassTime(TimeSpan::FromHours(25));
  Settle();
  EXPECT_TRUE(controller.CanAdvertise());
  controller.Advertise();
  ASSERT_TRUE(Shows(popup));
  Hand(world).Tap(ui.Part(popup, "_actionButton"));
  EXPECT_TRUE(opened.ends_with("/promotion/tidewatch.html")) << opened;
  PassTime(TimeSpan::FromHours(25));
  EXPECT_FALSE(controller.CanAdvertise());
}

TEST_F(ClaimsTest, AnotherHostHasItsOwnConditionsForAPromotion) {
  Enter();
  world.Provide<ZRV::Modules::NativeSupport>(std::make_shared<ZRV::Modules::FakeNativeSupport>());
  world.Provide<ZRV::Modules::AdvertisementAnalytics>(
      std::make_shared<ZRV::Modules::DebugLogAnalytics>());
  bool advanced = true;
  // The condition is asked anew each time, so changing the flag later changes the answer of the
  // same controller. The lambda refers to a local variable, which has to outlive its use.
  auto& controller = CrossAdvertisementController::CreateCustom(
      App::GetInstance().Object(), [&] { return advanced; },
      ZRV::Modules::TexturePackProvider::LanguageFolder);
  ASSERT_TRUE(PlayUntil([&] { return controller.CanAdvertise(); }));
  advanced = false;
  EXPECT_FALSE(controller.CanAdvertise());

  std::string opened;
  Service<Device>().UrlOpened.Bind(&App::GetInstance(),
                                   [&](const std::string& url) { opened = url; });
  // The popup appears although CanAdvertise has just said no. Advertise does not check the
  // condition itself, so callers have to ask first.
  controller.Advertise();
  const auto popup = ui::Get<CrossAdvertisementPopupView>();
  ASSERT_TRUE(Shows(popup));
  Hand(world).Tap(ui.Part(popup, "_actionButton"));
  EXPECT_EQ(opened, "https://example.com");
  EXPECT_EQ(log.Count("Log AdvertisementClick true"), 1);
}

// Two change events lead back to the first campaign, so the sample alternates between two of them.
TEST(RemoteConfigMockTest, TheSampleCampaignsTakeTurns) {
  ZRV::Modules::RemoteConfigMock config;
  const std::string first = config.Get().CampaignName;
  config.CallChangedEvent();
  EXPECT_NE(config.Get().CampaignName, first);
  config.CallChangedEvent();
  EXPECT_EQ(config.Get().CampaignName, first);
}

TEST_F(ClaimsTest, ADamagedStoredPictureIsFetchedAgain) {
  Enter();
  auto& pictures = App::GetInstance().Object().AddComponent<ZRV::Modules::TexturePackProvider>();
  int packs = 0;
  // Each update ends with this event, and the counter tells the test which of the three updates
  // has finished.
  pictures.TexturePackChanged.Bind(&pictures, [&](const ZRV::Modules::TexturePack&) { ++packs; });
  auto config = ZRV::Modules::RemoteConfig::Get<ZRV::Modules::CrossAdvertisementConfig>(
      "ZRVCrossAdvertisement");
  pictures.UpdateCachedTexture(config);
  ASSERT_TRUE(PlayUntil([&] { return packs == 1; }));
  const auto file = Service<Folders>().data / "cross-ads/mini-button.png";
  // Cuts the stored file to its first 900 bytes. The whole picture has to be larger than that,
  // because the later check takes any greater size as proof that it was fetched again.
  ASSERT_TRUE(WriteFile(file, ReadFile(file)->substr(0, 900)));
  pictures.UpdateCachedTexture(config);
  ASSERT_TRUE(PlayUntil([&] { return packs == 2; }));
  EXPECT_GT(ReadFile(file)->size(), 900);

  // A language without pictures of its own shows the default ones.
  config.ForceDefaultLocalization = false;
  pictures.UpdateCachedTexture(config);
  ASSERT_TRUE(PlayUntil([&] { return packs == 3; }));
  EXPECT_TRUE(pictures.Pack().popupBaseTexture);
}

}  // namespace
