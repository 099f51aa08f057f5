/*
 * Checks what the battle HUD shows and what analytics records when the line to the room is lost.
 * The tests set the client's connection status by hand, let time pass in steps, and then look at
 * the error popup and the recorded events. The fixture first builds the HUD and marks the match as
 * started with a reconnection token, so that a drop counts as one in a running match.
 */
#include "core/analytics/services/recorder.h"
#include "engine/canvas/controls/button.h"
#include "platform/localization/localization_key.h"
#include "support/game/dead_air.h"
#include "support/game/hud_test.h"

namespace {

using enum ClientState::StatusType;

struct LostConnectionTest : HudTest {
  LostConnectionTest() {
    world.Provide<engine::Dialer>(std::make_shared<DeadAir>());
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

TEST_F(LostConnectionTest, ThePopupComesOnlyIfTheLineStaysAwayAndFollowsItFromThen) {
  state.SetStatus(Disconnected);
  StepFor(1);
  EXPECT_EQ(state.Status(), Reconnecting);
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup"));
  // The drop is now two seconds old. After one second the client was already reconnecting, but the
  // popup had not yet come.
  StepFor(1);
  Picture("reconnecting");
  EXPECT_TRUE(ui.Visible(hud, "_errorPopup/_reconnectLoading"));
  EXPECT_FALSE(ui.Get<Button>(hud, "_errorPopup/_reconnectButton").Interactable());

  // The error and the empty token are set before the status, so that the HUD finds them when the
  // change reaches it. Without a place to return to, the popup offers the way home instead of
  // reconnecting.
  state.Error.code = TankNetworkManager::ErrorReconnectionTimeout;
  state.ReconnectionToken.clear();
  state.SetStatus(Disconnected);
  Picture("place_given_up");
  EXPECT_EQ(ui.TextOf(hud, "_errorPopup/_text"),
            LocalizationKey("battleError.timedOut").GetLocalized());
  EXPECT_TRUE(ui.Visible(hud, "_errorPopup/_homeButton"));
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup/_reconnectButton"));
  state.SetStatus(Reconnecting);
  state.SetStatus(Connected);
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup"));
  // Two drops were reported, but they belong to one interruption and count once.
  EXPECT_EQ(Recorded("MatchDisconnected"), 1);
  EXPECT_EQ(Recorded("MatchReconnected"), 1);
}

TEST_F(LostConnectionTest, ADropAfterTheEndIsNoNews) {
  hud->ShowTimeOut();
  state.SetStatus(Disconnected);
  StepFor(2);
  EXPECT_FALSE(ui.Visible(hud, "_errorPopup"));
  EXPECT_EQ(Recorded("MatchDisconnected"), 0);
}

}  // namespace
