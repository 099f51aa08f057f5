// The synchronised battles of a clan war: from the war's page through the lobby and the battle to
// the raised score.
#include "app/catalogue.h"
#include "app/push_events.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "data/clans/clan_war_data.h"
#include "data/modes/play_data.h"
#include "local_server/features/clans/war.h"
#include "match/hud/game_hud.h"
#include "social/clans/clan_state.h"
#include "social/clans/social_window.h"
#include "social/clans/war/clan_war_popup_screen.h"
#include "social/clans/war/social_battle_window.h"
#include "social/clans/war/war_facts.h"
#include "social/teams/lobby/sync_battle_lobby.h"
#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"
#include "support/game/holdings.h"
#include "support/game/other_clients.h"
#include "support/ui/ui_driver.h"
#include "ui/messages/notifications_controller.h"
#include "ui/screen_manager.h"

namespace {

// Takes a clan's synchronised battles from the war page through the lobby into a hosted room and
// back, with client, local server and rooms running side by side. The fixture moves on to a
// running war and signs in; the tests then open the page and the lobby, let time pass until a room
// takes the players in, and reach into the room's own state through InRoom. One test follows a
// lone player to a victory and its effect on the score, the other brings a second client of the
// same clan.
class SyncBattleTest : public AppWithRoomsTest {
 protected:
  // The tests begin on a Monday, so this is the first day of a war.
  SyncBattleTest() {
    PassTime(TimeSpan::FromDays(1));
    SignInAs(LocalServer::ReadyPlayer::Veteran());
    // A constructor cannot hold an ASSERT, so a war that fails to appear is noted here without
    // stopping the test.
    EXPECT_TRUE(PlayUntil([] { return App::HasClanWar(); }));
  }

  static Ref<SyncBattleLobbyWindow> Lobby() { return ui::Get<SyncBattleLobbyWindow>(); }
  // Gives 0 when the war has no synchronised battle, when that has no lobby yet, and when the
  // lobby is empty. The client must know a war already.
  static size_t PlayersInLobby() {
    const auto& battle = App::ClanWar()->syncBattle;
    return battle && battle->lobby ? battle->lobby->players.size() : 0;
  }
  static bool IsFighting() {
    // The state and the change of scene are checked first, so the session is asked only once the
    // battle is there. Eight tanks must have spawned and input must be accepted.
    return App::State() == App::AppState::Battle && !App::ChangingScene() &&
           Session().SpawnedOnClient().size() == 8 && !Session().StopRegisteringInputs();
  }

  void OpenWarPage() {
    ReachHome();
    App::ScreenManager()->ShowScreen(Screens::Social);
    ASSERT_TRUE(PlayUntil([] { return !ui::Get<SocialWindow>()->ClanRefreshing(); }));
    ui.Settle();
    ui.Tap(ui::Get<SocialWindow>(), "_tabs[4].button");
    PlayFor(1.5);
  }
  void OpenLobby() {
    ui.Tap(ui::Get<SocialBattleWindow>(), "_syncBattles/_lobbyButton");
    ui.Settle();
    ASSERT_TRUE(App::ScreenManager()->IsOnTop(Lobby()));
    // The window opens before the server's list of players has arrived, so this waits until
    // somebody is in it.
    ASSERT_TRUE(PlayUntil([] { return PlayersInLobby() > 0; }));
  }
  // Both clocks move on, as they do for a player of the game.
  void SecondsPass(int count) {
    // Goes second by second and plays a little after each step, because one long jump would carry
    // the client past the numbers of the countdown.
    for (int second = 0; second < count; ++second) {
      PassTime(TimeSpan::FromSeconds(1));
      PlayFor(0.2);
    }
  }
  // By more than the bots can change in the last second.
  void WinBattle() {
    InRoom([] {
      const GameTeam own = Session().ValidPlayerControllers().front()->Team();
      Session().UpdateServerTeamScore(GameMode::DeathMatch, own, 100'000);
      // The score is set before the clock is cut to its last second, so that the match ends by its
      // own rules with this lead.
      Session().Status()->SetGameTime(1);
    });
    // The client and the room have to run together here, since the end is reached in the room and
    // shown by the client.
    ASSERT_TRUE(PlayWithRooms(
        [&] { return ui.Visible(GameHud::Find(), "_timeoutScreen/_continueButton"); }));
  }

  ui::Driver ui{world};
};

TEST_F(SyncBattleTest, AVictoryRaisesTheScoreOfTheWarOnce) {
  OpenWarPage();
  ui.Picture("sync_battle_invitation");
  // Noted before the battle, to measure the bonus of the victory against it at the end.
  const int64_t before = ClanWarScore(*App::ClanWar()).own;

  // Who leaves the lobby is not drawn into a battle.
  OpenLobby();
  ui.PressBack();
  ui.Settle();
  ASSERT_TRUE(PlayUntil([] { return PlayersInLobby() == 0; }));
  SecondsPass(30);
  EXPECT_TRUE(hosted->IsEmpty());
  EXPECT_EQ(App::State(), App::AppState::Menus);

  // Who loses the line is back afterwards, and made-up players come to the lone one.
  OpenLobby();
  ui.Picture("sync_battle_waiting");
  Resync();
  // Exactly one: the player is back in the lobby after the reconnect and is not listed twice.
  ASSERT_TRUE(PlayUntil([] { return PlayersInLobby() == 1; }));
  std::vector<int> counted;
  App::SyncBattleStartInSeconds().Bind(Lobby().Get(), [&](int left) { counted.push_back(left); });
  // A fast client plays these seconds before the server has looked at its lobbies.
  for (int second = 0; second < 400 && counted.empty(); ++second) SecondsPass(1);
  ui.Picture("sync_battle_countdown");
  // While the countdown runs, Back no longer leaves the lobby, unlike earlier in this test.
  ui.PressBack();
  EXPECT_TRUE(App::ScreenManager()->IsOnTop(Lobby()));
  const int energy = Profile().Energy();
  ASSERT_TRUE(PlayWithRooms(IsFighting));
  // Each number must have arrived once and in order, without a gap or a repeat.
  EXPECT_THAT(counted, testing::ElementsAre(5, 4, 3, 2, 1));
  EXPECT_EQ(Profile().Energy(), energy - Session().PlayData()->Mode()->EnergyCost());
  InRoom([] {
    for (const auto& client : Session().ValidClients()) {
      const bool isOwn = client->UserProfile->ClanName() == "Iron Orchard";
      // The room's one real player gives the side to compare with. The check works both ways: clan
      // members must be on it, and everybody else must not.
      const auto own = Session().ValidPlayerControllers().front()->Team();
      EXPECT_EQ(client->UserProfile->Team() == own, isOwn) << client->UserProfile->Nickname();
    }
  });
  WinBattle();
  PlayFor(4);
  TapThroughResults(*this);
  // Waits for three things that need not come together: the client is back in the menus, the room
  // has closed and the win has been counted.
  ASSERT_TRUE(PlayWithRooms([&] {
    return App::State() == App::AppState::Menus && hosted->IsEmpty() &&
           App::ClanWar()->clanSyncBattleWins == 1;
  }));
  Settle();
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::Social));
  EXPECT_EQ(ui::Get<SocialWindow>()->CurrTab(), SocialTab::Campaign);
  ui.Picture("sync_battle_back_at_war");
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));

  // After a fresh start the client has to get the war from the server again, so the checks below
  // do not rest on what it remembered.
  StartAgain();
  SignIn();
  ASSERT_TRUE(PlayUntil([] { return App::HasClanWar(); }));
  EXPECT_EQ(App::ClanWar()->clanSyncBattleWins, 1);
  EXPECT_EQ(App::ClanWar()->opponentSyncBattleWins, 0);
  EXPECT_EQ(App::ClanWar()->syncBattle->results, "W");
  // The victory adds half of the score: 1001 before gives at least 3003 / 2 = 1501 in whole
  // numbers. It may be more, as the clan can go on scoring.
  EXPECT_GE(ClanWarScore(*App::ClanWar()).own, before * 3 / 2);
  OpenWarPage();
  ui.Picture("sync_battle_won");

  // The list of the fighters tells what the victory has added.
  ui.Tap(ui::Get<SocialBattleWindow>(), "_mainButton");
  ui.Settle();
  const auto details = ui::Get<ClanWarPopUpScreen>();
  ui.Tap(details, "_panelButtons[1]");
  PlayFor(0.5);
  EXPECT_TRUE(ui.Visible(details, "_killBonus"));
  EXPECT_FALSE(ui.Visible(details, "_opponentKillBonus"));
  ui.Picture("clan_war_bonus");
}

TEST_F(SyncBattleTest, AClanMateIsCalledToTheLobbyAndFightsOnTheSameSide) {
  OtherClients mates{*this, {"5ec2e7aa-2222-4222-8222-222222222222"_id}};
  OpenWarPage();
  const auto playBoth = [&](double seconds) {
    // The end is worked out once, when the lambda is made. Inside its body it would move along
    // with the clock and never be reached.
    return mates.Play(
        [end = world.clock.Real() + seconds, this] { return world.clock.Real() >= end; });
  };
  ASSERT_TRUE(playBoth(5));
  OpenLobby();
  const auto isCalled = [] {
    const auto& toasts = ui::Get<NotificationsController>()->Notifications();
    return !toasts.empty() && toasts.front().open;
  };
  // The check runs inside the other client, so it reads that client's notifications and not those
  // of the player who opened the lobby.
  ASSERT_TRUE(mates.Play([&] { return mates.All(isCalled); }));
  EXPECT_TRUE(mates[0].In(&SocialBattleWindow::HasAlert));
  ASSERT_TRUE(playBoth(15));  // He does not look at once.
  mates[0].In([&] {
    ui::Driver(mates[0].world).Picture("sync_battle_call");
    Hand(mates[0].world).Tap(ui::Get<NotificationsController>());
  });
  ASSERT_TRUE(mates.Play([] { return PlayersInLobby() == 2; }));
  PassTime(TimeSpan::FromSeconds(8));
  // Two real players are in already, so the turns wait for 2, 3 and 4 players, with two seconds
  // passing after each. Made-up players fill the places one after another.
  for (int joins = 0; joins < 3; ++joins) {
    ASSERT_TRUE(mates.Play([&] { return PlayersInLobby() >= 2 + size_t(joins); }));
    PassTime(TimeSpan::FromSeconds(2));
  }
  // Keyed by player, so looking again overwrites an entry, and a size of 2 means that both real
  // players have been seen. Bots are left out.
  std::map<UniqueId, GameTeam> sides;
  ASSERT_TRUE(mates.Play([&] {
    if (hosted->Worlds().empty()) return false;
    InRoom([&] {
      for (const auto& client : Session().ValidClients())
        if (client->IsPlayer()) sides[client->UserPublicId] = client->UserProfile->Team();
    });
    return sides.size() == 2;
  }));
  EXPECT_EQ(sides.begin()->second, sides.rbegin()->second);
  // Both must have been sent to one shared room and not to one each.
  EXPECT_EQ(hosted->Worlds().size(), 1);
}

}  // namespace
