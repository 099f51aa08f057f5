// Two friends of one clan, each with a whole client: the short ways to one another.
#include "app/clock.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/session/tank_network_manager.h"
#include "commerce/popups/alert_popup_window.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/events/event_system.h"
#include "engine/storage/settings.h"
#include "garage/top_bar/top_bar.h"
#include "match/hud/game_hud.h"
#include "metagame/records/parties/friendly_party.h"
#include "social/chat/window/chat_window.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_tips_popup.h"
#include "support/engine/hand.h"
#include "support/game/battle_test.h"
#include "support/game/dead_air.h"
#include "support/game/two_friends_test.h"
#include "ui/messages/notifications_controller.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"

namespace {

// Drives two clients of one clan through a squad's life: invitation, joining, readiness, battle,
// return and the next battle. FormSquad must come before Fight, because Fight expects both players
// on the squad page with a squad of two. The static queries read the current client and serve the
// player directly or his friend through InHis.
class SquadWaysTest : public TwoFriendsTest {
 protected:
  SquadWaysTest() {
    FriendComes();
    PlayBothFor(1);
  }

  static bool IsOnSquadPage() {
    return App::State() == App::AppState::Menus && App::ScreenManager()->IsOnTop(&Levels()) &&
           Levels().Current() == LevelSelectController::Mode::Squad;
  }
  // The count of screens guards against the moment when the menus' scene is there but has no
  // screen yet.
  static bool IsHome() {
    return App::State() == App::AppState::Menus && !App::ChangingScene() &&
           App::ScreenManager()->Count() > 0;
  }
  // Eight tanks on this client mean that both sides of four have appeared.
  static bool IsFighting() {
    return App::State() == App::AppState::Battle && !App::ChangingScene() &&
           Session().SpawnedOnClient().size() == 8;
  }
  // Whether the members of the player's squad are ready, in the order of their coming.
  static std::vector<bool> Ready() {
    std::vector<bool> ready;
    // Without a squad the list stays empty, so a comparison with {true, true} checks the number of
    // members and their readiness at once.
    if (const auto& squad = App::UserProfile().CurrentParty())
      for (const auto& member : squad->members) ready.push_back(member.ready);
    return ready;
  }

  // The player opens a squad, and his friend joins it where its invitation has led him, or in the
  // chat.
  void FormSquad(bool inChat) {
    OpenMode(ModeCardType::TeamDeathmacth_Squad);
    Tap(Levels(), "_createSquadButton");
    const auto isInvited = [] {
      const auto& toasts = ui::Get<NotificationsController>()->Notifications();
      // Only the front notice counts, and only once it is open, because the tap that follows must
      // hit it.
      return !toasts.empty() && toasts.front().open;
    };
    ASSERT_TRUE(PlayUntilHe(isInvited));
    PlayBothFor(1);
    InHis([&] {
      Picture("squad_invitation");
      // The hand is given the friend's world, since the notice to be touched is in his client. The
      // other way, through the chat, goes on below.
      if (!inChat) return Hand((*friends)[0].world).Tap(ui::Get<NotificationsController>());
      App::ScreenManager()->AppendWindow(ui::Get<ChatWindow>());
      ui::Get<ChatWindow>()->SetFriendlyBattleActive();
    });
    PlayBothFor(1);
    InHis([&] {
      // The notice leads him straight to the squad page, while the chat leaves him where he was.
      ASSERT_EQ(IsOnSquadPage(), !inChat);
      EXPECT_TRUE(
          inChat ||
          ui::Driver(World::Current()).Get<ModeItem>(Levels(), "_squadItems[0]").Selected());
      // The message is sought in the window he now has before him. Both ways end on the squad
      // page.
      BattleMessage* squad = inChat ? SquadIn(*ui::Get<ChatWindow>()) : SquadIn(Levels());
      ASSERT_TRUE(squad);
      Picture(inChat ? "squad_in_chat" : "squad_invited");
      Tap(squad, "_button");
    });
    ASSERT_TRUE(PlayUntilHe([] { return Ready().size() == 2 && IsOnSquadPage(); }));
  }
  void Fight() {
    InHis([&] { Tap(Levels(), "_readySquadButton"); });
    // The leader's own client must know that his friend is ready, or his start would raise a
    // question.
    ASSERT_TRUE(PlayBoth([] { return Ready() == std::vector{true, true}; }));
    Tap(Levels(), "_squadBattleButton");
    ASSERT_TRUE(PlayBoth([&] { return IsFighting() && InHis(IsFighting); }));
    // Two rooms would mean that the friends had been parted.
    EXPECT_EQ(hosted->Worlds().size(), 1);
  }
};

TEST_F(SquadWaysTest, FriendsFightComeBackAndStartTheNextBattleTogether) {
  FormSquad(false);
  Fight();
  EndBattles();
  ASSERT_TRUE(PlayBoth([&] { return Shows(GameHud::Find(), "_timeoutScreen/_continueButton"); }));
  PlayBothFor(4);
  TapThroughResults(*this);
  // The leader goes through his results, the friend leaves at once. Both ways home must keep the
  // squad.
  InHis([] { GameHud::Find()->Exit(); });
  const auto isBack = [] { return IsHome() && App::UserProfile().HasParty(); };
  ASSERT_TRUE(PlayBoth([&] { return isBack() && InHis(isBack); }));
  PlayBothFor(1.5);
  Picture("squad_waits");
  // With a squad waiting, the garage's battle button opens its page without a choice of mode.
  Tap(ui::Get<GarageBottonBar>(), "_battleButton");
  InHis([&] { Tap(ui::Get<GarageBottonBar>(), "_battleButton"); });
  PlayBothFor(1);
  EXPECT_TRUE(IsOnSquadPage());
  EXPECT_TRUE(InHis(IsOnSquadPage));
  Picture("squad_again");
  // Fight counts the rooms again, so the first battle's room must be gone by now.
  Fight();
}

// His line to the room breaks alone, or the one to the server as well.
TEST_F(SquadWaysTest, ALeaderWhoHasNotReachedTheBattleComesAfterHisFriend) {
  FormSquad(false);
  const int before = Profile().Energy();
  for (const bool isOffline : {false, true}) {
    SCOPED_TRACE(isOffline);
    // Each round needs both players on the squad page. FormSquad sees to the first, the end of the
    // loop to the second.
    InHis([&] { Tap(Levels(), "_readySquadButton"); });
    ASSERT_TRUE(PlayBoth([] { return Ready() == std::vector{true, true}; }));
    // Only the leader's world loses its way to the rooms, so his friend gets into the battle.
    world.Provide<engine::Dialer>(std::make_shared<DeadAir>());
    // In the second round his question to the server for a room is dropped as well.
    if (isOffline) server->Next("metagame.battleHandler.getRoomServer", LocalServer::Mishap::Drop);
    Tap(Levels(), "_squadBattleButton");
    const auto& error = Windows::ServerErrorWindow;
    ASSERT_TRUE(PlayBoth(
        [&] { return error.IsBuilt() && error->ActiveInHierarchy() && InHis(IsFighting); }));
    PlayBothFor(1);
    Picture(isOffline ? "squad_missed_offline" : "squad_missed");
    // A working line must be in place before the retry is tapped.
    world.Provide<engine::Dialer>(std::make_shared<engine::Dialer>());
    Tap(error.Get(), "_retryButton");
    ASSERT_TRUE(PlayBoth([] { return Session().HasDriven() && IsFighting(); }));
    EXPECT_EQ(hosted->Worlds().size(), 1);
    // The made-up mates do not count as players, so 2 means that the leader joined his friend.
    InRoom([] { EXPECT_EQ(Session().PlayersCount(), 2); });
    // The amount was taken before the first round, so it bounds both.
    EXPECT_LT(Profile().Energy(), before);
    EXPECT_EQ(server->Player(kPlayer)["energy"].AsInt(), Profile().Energy());

    GameHud::Find()->Exit();
    InHis([] { GameHud::Find()->Exit(); });
    const auto isBack = [] { return IsHome() && App::UserProfile().HasParty(); };
    ASSERT_TRUE(PlayBoth([&] { return isBack() && InHis(isBack); }));
    ReachHome();
    Tap(ui::Get<GarageBottonBar>(), "_battleButton");
    InHis([&] { Tap(ui::Get<GarageBottonBar>(), "_battleButton"); });
    PlayBothFor(1);
  }
}

TEST_F(SquadWaysTest, AMemberGoesToTheGarageAndTheLeaderMayStartWithoutHim) {
  FormSquad(true);
  InHis([&] { Tap(Levels(), "_readySquadButton"); });
  ASSERT_TRUE(PlayBoth([] { return Ready() == std::vector{true, true}; }));
  InHis([&] { Tap(ui::Get<TopBar>(), "_backButton"); });
  // The order is that of coming: the leader first, then the friend. Going back to the garage takes
  // away his readiness but not his place.
  ASSERT_TRUE(PlayBoth([] { return Ready() == std::vector{true, false}; }));
  EXPECT_TRUE(InHis([] { return App::UserProfile().HasParty() && !IsOnSquadPage(); }));

  Tap(Levels(), "_squadBattleButton");
  PlayBothFor(1);
  auto* question = world.FindFirst<PopUpBuilder>();
  ASSERT_TRUE(question);
  Picture("squad_not_all_ready");
  // The second button starts without those who are not ready.
  Tap(question, "_buttons[1]");
  ASSERT_TRUE(PlayBoth(IsFighting));
  // The friend is neither drawn into the battle nor put out of the squad.
  EXPECT_TRUE(InHis([] { return IsHome() && App::UserProfile().HasParty(); }));
}

TEST_F(SquadWaysTest, BothHearThatTeamBattlesOpenThoughTheyAreBusyInTheGarage) {
  const auto isTold = [] {
    GameScreen::ScreenManager& screens = *App::ScreenManager();
    const bool isTold = screens.IsOnTop(ui::Find<TeamBattleTipPopup>());
    // Each call closes one popup at most and leaves the lowest screen open, so asking again and
    // again works through the queue.
    if (!isTold && screens.Count() > 1) screens.Back();  // Another popup's turn.
    return isTold;
  };
  const auto knowsHours = [] { return App::TeamOpen(); };
  ASSERT_TRUE(PlayBoth([&] { return knowsHours() && InHis(knowsHours); }));
  ReachHome();
  const auto getBusy = [] {
    // Notes the present hours as already announced to this player, so that a tip seen later can
    // only be about the next ones.
    Service<Settings>().SetString(TeamBattleTipPopup::ShownKey(App::UserProfile().PublicId()),
                                  App::CurrentTeamStartTime().ToString());
    while (App::ScreenManager()->Count() > 1) App::ScreenManager()->Back();
    Hand(World::Current()).Tap(Vector2(640, 700));
  };
  getBusy();
  InHis(getBusy);
  // Ends up five minutes after the present hours close: with a close at 12:00 and a time of 11:20
  // it passes 45 minutes.
  PassTime(App::CurrentTeamEndTime().AddMinutes(5) - App::ServerTime());
  const DateTime now = Time::Device().Utc();
  // The friend's device is set to the player's time, so both clients judge the hours alike.
  InHis([&] { World::Current().clock.SetDevice(now); });
  EXPECT_TRUE(PlayBoth(isTold));
  EXPECT_TRUE(PlayUntilHe(isTold));
  PlayBothFor(1);
  Picture("team_hours_begin");
}

}  // namespace
