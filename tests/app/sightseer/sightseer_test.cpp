#include "support/game/sightseer/sightseer.h"

namespace {

struct SightseerTest : AppWithRoomsTest {};

// With BRAKMOR_PICTURES he brings home a picture of everything that he has seen.
TEST_F(SightseerTest, TheVeteranGetsAroundByTaps) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  Sightseer veteran(*this, "veteran");
  veteran.SeeEverything();
  for (const char* screen :
       {"Store", "TankStore", "CustomsStore", "DecorateScreen", "CommanderListScreen", "Social",
        "SelectionMode", "Inventory", "MissionsScreen", "Passport", "CheckInRewards",
        "BountyWarRegistrationScreen", "MilitaryMerit", "SideBar", "Leaderboard", "EditUser",
        "RankWindow", "VipLevelInfoScreen", "TankPreview"})
    EXPECT_TRUE(veteran.SeenScreens().contains(screen)) << screen;
  EXPECT_GT(veteran.SeenWindows().size(), 90u);
}

}  // namespace
