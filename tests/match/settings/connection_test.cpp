#include "core/analytics/services/recorder.h"
#include "engine/canvas/controls/button.h"
#include "engine/netplay/enet_link.h"
#include "platform/localization/localization_key.h"
#include "support/game/hud_test.h"

namespace {

using enum ClientState::StatusType;

struct LostConnectionTest : HudTest {
  LostConnectionTest() {
    BuildHud().SetGameRules({GameMode::FreeForAll, 180, 0});
    Steps();
    state.Started = true;
    state.ReconnectionToken = "token";
  }
  auto Recorded(std::string_view event) {
    return std::ranges::count(recorder.Entries(), event, &Analytics::Recorder::Entry::event);
  }

  ClientState& state = session.ClientState();
  Analytics::Recorder& recorder = Analytics::Recorder::Install();
};

TEST_F(LostConnectionTest, ThePopupFollowsTheConnectionUntilItIsBack) {
  state.Error.code = LinkError::kTimedOut;
  state.SetStatus(Disconnected);
  Picture("disconnected");
  EXPECT_TRUE(ui.Visible(hud, "_errorPopup/_reconnectButton"));
  EXPECT_EQ(ui.TextOf(hud, "_errorPopup/_text"),
            LocalizationKey("battleError.disconnected").GetLocalized());
  state.SetStatus(Reconnecting);
  EXPECT_TRUE(ui.Visible(hud, "_errorPopup/_reconnectLoading"));
  EXPECT_FALSE(ui.Get<Button>(hud, "_errorPopup/_reconnectButton").Interactable());
  state.Error.code = TankNetworkManager::ErrorReconnectionTimeout;
  state.SetStatus(Disconnected);
  EXPECT_EQ(ui.TextOf(hud, "_errorPopup/_text"),
            LocalizationKey("battleError.timedOut").GetLocalized());
  state.SetStatus(Reconnecting);
  state.SetStatus(Connected);
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup"));
  EXPECT_EQ(Recorded("MatchDisconnected"), 1);
  EXPECT_EQ(Recorded("MatchReconnected"), 1);
}

TEST_F(LostConnectionTest, ADropAfterTheEndIsNoNews) {
  hud->ShowTimeOut();
  state.SetStatus(Disconnected);
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup"));
  EXPECT_EQ(Recorded("MatchDisconnected"), 0);
}

}  // namespace
