/*
 * Visits the promoted game through the panel's own button while a local server refuses or accepts
 * the record of the visit. However often the player goes, there is one record and the gems have
 * gone up.
 */
#include "commerce/promotion/quellarn_controller.h"
#include "engine/device/device.h"
#include "match/results/quellarn_panel.h"
#include "metagame/records/user/extend_record.h"
#include "support/game/claims_test.h"

namespace {

TEST_F(ClaimsTest, AVisitToThePromotedGameIsPaidOnce) {
  Enter();
  ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(App::Get<QuellarnController>().GetIcon()); }));
  QuellarnPanel& panel = ui.Build<QuellarnPanel>();
  int opened = 0;
  Service<Device>().UrlOpened.Bind(&App::GetInstance(), [&](const std::string&) { ++opened; });
  const int gems = Profile().HardCurrency();

  // The first visit is refused and must show no reward. The two after it go through and do show
  // it.
  for (const bool refused : {true, false, false}) {
    if (refused)
      server->Next("metagame.userHandler.setExtendRecord", LocalServer::Mishap::Refuse);
    panel.Show();
    Wait(0.5);
    ui.Tap(&panel, "_button");
    // A double tap must open the link once, so three rounds give 3 and not 6.
    ui.Tap(&panel, "_button");
    Wait(4);
    EXPECT_NE(ui.Visible(&panel, "_rewardPanel"), refused);
    Settle();
  }
  ui.Destroy(&panel);
  EXPECT_EQ(opened, 3);
  EXPECT_EQ(Profile().ExtendRecordData()->quellarn.size(), 1);
  EXPECT_GT(Profile().HardCurrency(), gems);
  ExpectBothSidesAgree();
}

}  // namespace
