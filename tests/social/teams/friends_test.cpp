// Two friends want to fight together. Each has a whole client of his own, and works it by taps.
#include "app/clock.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "commerce/popups/alert_popup_window.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/features/squads/squads.h"
#include "match/hud/game_hud.h"
#include "match/start_battle_controller.h"
#include "metagame/records/parties/friendly_party.h"
#include "social/chat/battle_invites_message_controller.h"
#include "social/teams/lobby/auto_match_popup.h"
#include "social/teams/lobby/leave_group.h"
#include "social/teams/lobby/team_lobby_window.h"
#include "social/teams/team_content.h"
#include "social/teams/team_edit_popup.h"
#include "social/teams/team_hours.h"
#include "support/game/dead_air.h"
#include "support/game/stored_squads.h"
#include "support/game/two_friends_test.h"
#include "ui/popups/popup_builder.h"
#include "ui/screen_manager.h"

namespace {

// Plays two clients against one server. The test body acts as the player, and InHis runs a piece
// of code as his friend, so the same App and ui calls answer for whichever of them is current.
// That is why the small queries below are static and can be handed to InHis as they are. A test
// forms a squad or a team by taps, lets seconds pass until the server has filled it or started its
// battle, and then compares what the two clients and the server hold.
class FriendsTest : public TwoFriendsTest {
 protected:
  // All clocks move on, the server's too.
  bool SecondsPassUntil(const std::function<bool()>& done, int most = 300) {
    // The condition is asked before each second, so one that already holds costs no time. With
    // most = 20 it is asked up to 20 times here and once more at the return.
    for (int second = 0; second < most && !done(); ++second) {
      PassTime(TimeSpan::FromSeconds(1));
      // After the clocks jump, both clients need some play to take in what the server sent, or the
      // next check would see the old state.
      PlayBothFor(0.2);
    }
    return done();
  }

  // Goes by way of the lobby and the popup, and ends when the player's own profile holds a team.
  // It returns void because ASSERT_TRUE leaves the function with a plain return.
  void CreateTeam() {
    ASSERT_TRUE(PlayUntil([] { return App::TeamPeriods().has_value(); }));
    OpenMode(ModeCardType::TeamMacth);
    Tap(ui::Get<TeamLobbyWindow>(), "CreateTeam");
    PlayBothFor(1);
    Tap(ui::Get<TeamEditPopup>(), "_createButton");
    ASSERT_TRUE(PlayBoth([] { return TeamMates() > 0; }));
  }
  // Needs a friend who has come and a team of the player's. The friend finds the team by the name
  // that its cell shows, which is read from the player's profile.
  void HeJoinsTheTeam() {
    ASSERT_TRUE(PlayUntilHe([] { return App::TeamPeriods().has_value(); }));
    OpenMode(ModeCardType::TeamMacth, true);
    const std::string name = Profile().CurrentTeam()->name;
    ASSERT_TRUE(PlayUntilHe([&] { return bool(TeamInLobby(name)); }));
    InHis([&] { Tap(TeamInLobby(name), "_joinButton"); });
    // Equal counts alone would also fit two clients without a team, 0 and 0. Above 1, they mean
    // that he is in and that both clients have heard of it.
    ASSERT_TRUE(PlayBoth([&] { return InHis(TeamMates) == TeamMates() && InHis(TeamMates) > 1; }));
    PlayBothFor(2);
  }
  // Skips cells that are not shown, and gives null when no cell bears the name, so callers can
  // wait on it. The driver is made for the current world, so inside InHis it reads the friend's
  // lobby.
  static Ref<TeamLobbyCellView> TeamInLobby(std::string_view name) {
    const auto lobby = ui::Get<TeamLobbyWindow>();
    for (auto* cell : lobby->Object().GetComponentsInChildren<TeamLobbyCellView>()) {
      if (cell->ActiveInHierarchy() &&
          ui::Driver(World::Current()).TextOf(cell, "_teamNameText") == name)
        return cell;
    }
    return nullptr;
  }

  // The names stand in the order of the squad's members; without a squad the list is empty.
  static std::vector<std::string> SquadMates() {
    std::vector<std::string> names;
    if (const auto& squad = App::UserProfile().CurrentParty())
      for (const auto& member : squad->members) names.push_back(member.name);
    return names;
  }
  static size_t TeamMates() {
    const auto& team = App::UserProfile().CurrentTeam();
    return team ? team->members.size() : 0;
  }
  // A popup on its way out is still active, so it is left out here.
  static bool CountsDown() {
    const auto popup = ui::Find<AutoMatchPopup>();
    return popup && popup->Active() && !popup->Dismissing();
  }
  static Ref<BattleMessage> SquadInList() { return SquadIn(Levels()); }
};

TEST_F(FriendsTest, WhoComesLateTakesThePlaceOfAMadeUpSquadMember) {
  OpenMode(ModeCardType::TeamDeathmacth_Squad);
  Tap(Levels(), "_createSquadButton");
  // The player is alone at first. The others come only as the seconds pass.
  ASSERT_TRUE(PlayBoth([] { return SquadMates().size() == 1; }));
  ASSERT_TRUE(SecondsPassUntil([] { return SquadMates().size() == 4; }));

  FriendComes();
  OpenMode(ModeCardType::TeamDeathmacth_Squad, true);
  ASSERT_TRUE(PlayUntilHe([] { return bool(SquadInList()); }));
  InHis([&] {
    Picture("squad_open_to_friends");
    Tap(SquadInList(), "_button");
  });
  const std::string name = InHis([] { return App::UserProfile().Nickname(); });
  // The squad had four before, so the number alone would not show that the leader's client knows
  // of the change. His name at the end does.
  ASSERT_TRUE(PlayBoth([&] {
    return InHis([] { return SquadMates().size() == 4; }) && SquadMates().back() == name;
  }));
  EXPECT_EQ(SquadMates().size(), 4);

  // Real players keep their places, and whoever finds none reads that.
  InHis([] { Tap(Levels(), "_leaveSquadBattleButton"); });
  // He has to be out of the squad before its mates are rewritten, since the list is to show it to
  // him as to a stranger.
  ASSERT_TRUE(PlayUntilHe([] { return SquadMates().empty(); }));
  const std::vector<UniqueId> others = {"5ec2e7aa-3333-4333-8333-333333333333"_id,
                                        "5ec2e7aa-4444-4444-8444-444444444444"_id,
                                        "5ec2e7aa-5555-4555-8555-555555555555"_id};
  for (const UniqueId other : others)
    server->MakePlayer(other, LocalServer::ReadyPlayer::Veteran());
  server->Transact([&](LocalServer::Transaction& change) {
    LocalServer::Mates& mates = change.Shared<StoredSquads>().all.front().mates;
    // The first mate, the leader, stays. With the three others the squad has four again, this time
    // without a made-up member to give way.
    mates.resize(1);
    for (const UniqueId other : others) mates.push_back({other, true});
  });
  // A transaction of its own, so that the push shows the mates which the one before has stored.
  server->Transact([](LocalServer::Transaction& push) { ShowToSquad(push, kPlayer); });
  ASSERT_TRUE(PlayUntilHe([] { return SquadInList() && Shows(SquadInList(), "_whyNot"); }));
  InHis([&] {
    EXPECT_FALSE(Shows(SquadInList(), "_button"));
    Picture("squad_full_of_friends");
  });
}

TEST_F(FriendsTest, WhoComesWhileTheSquadFightsWaitsInItForTheLeader) {
  OpenMode(ModeCardType::TeamDeathmacth_Squad);
  Tap(Levels(), "_createSquadButton");
  ASSERT_TRUE(SecondsPassUntil([] { return SquadMates().size() > 1; }));
  Tap(Levels(), "_squadBattleButton");
  // The question comes only if somebody is not ready, which depends on the made-up mates. The
  // second button starts without them.
  if (auto* question = world.FindFirst<PopUpBuilder>()) Tap(question, "_buttons[1]");
  ASSERT_TRUE(PlayBoth([] { return Session().LocalController() && !App::ChangingScene(); }));

  FriendComes();
  OpenMode(ModeCardType::TeamDeathmacth_Squad, true);
  InHis([&] {
    Picture("squad_fights");
    Tap(SquadInList(), "_button");
  });
  ASSERT_TRUE(PlayUntilHe([] { return !SquadMates().empty(); }));
  PlayBothFor(1);
  InHis([&] {
    // The tip stands there as long as the leader is away in his battle.
    EXPECT_TRUE(Shows(Levels(), "_readyUpTip"));
    Picture("squad_leader_fights");
  });
  GameHud::Find()->Exit();
  // In a battle the leader's profile holds no squad. It comes back after he leaves, so the lists
  // can only be compared then.
  ASSERT_TRUE(PlayBoth([] { return !SquadMates().empty(); }));
  EXPECT_EQ(SquadMates(), InHis(SquadMates));
}

// The newcomer has not tapped ready, so the countdown that was running must stop, and the team
// stays at four because he replaces a made-up mate.
TEST_F(FriendsTest, WhoComesLateTakesThePlaceOfAMadeUpTeamMate) {
  CreateTeam();
  ASSERT_TRUE(SecondsPassUntil([] { return TeamMates() == 4; }));
  ASSERT_TRUE(SecondsPassUntil(CountsDown));
  FriendComes();
  HeJoinsTheTeam();
  EXPECT_FALSE(CountsDown());
  EXPECT_EQ(TeamMates(), 4);
}

TEST_F(FriendsTest, ATeamKeepsAPlaceForAFriendUntilTheLeaderWantsToStart) {
  FriendComes();
  CreateTeam();
  // With a friend online the last place stays free, so this wait runs through its whole 120
  // seconds before the count of 3 is checked.
  EXPECT_FALSE(SecondsPassUntil([] { return TeamMates() == 4; }, 120));
  EXPECT_EQ(TeamMates(), 3);
  Tap(Levels().TeamPanel(), "_teamBattleButton");
  // The leader's tap ends the waiting for a friend: the fourth place is filled within 20 seconds.
  EXPECT_TRUE(SecondsPassUntil([] { return TeamMates() == 4; }, 20));
}

TEST_F(FriendsTest, AfterATeamMatchOneTapBringsTheSameFriendsTogether) {
  CreateTeam();
  FriendComes();
  HeJoinsTheTeam();
  InHis([] { Tap(Levels().TeamPanel(), "_readyTeamButton"); });
  const auto fights = [] {
    return App::State() == App::AppState::Battle && !App::ChangingScene() &&
           Session().LocalController();
  };
  ASSERT_TRUE(SecondsPassUntil([] { return TeamMates() == 4; }));
  // Nobody taps to start. Once the team is full and ready, the passing seconds bring the countdown
  // and the battle.
  ASSERT_TRUE(SecondsPassUntil([&] { return fights() && InHis(fights); }));
  GameHud::Find()->Exit();
  InHis([] { GameHud::Find()->Exit(); });
  const auto isInLobby = [] {
    return App::State() == App::AppState::Menus && !App::ChangingScene() &&
           App::ScreenManager()->IsOnTop(ui::Get<TeamLobbyWindow>());
  };
  ASSERT_TRUE(PlayBoth([&] { return isInLobby() && InHis(isInLobby); }));
  PlayBothFor(2);
  Picture("team_again");
  // He gathers first and has a team before the leader taps, so the leader must be led into that
  // one.
  InHis([] { Tap(ui::Get<TeamLobbyWindow>(), "GatherAgain"); });
  ASSERT_TRUE(PlayUntilHe([] { return TeamMates() > 0; }));
  Tap(ui::Get<TeamLobbyWindow>(), "GatherAgain");
  // Two separate teams of one would also have equal counts, 1 and 1, hence the demand for more
  // than one.
  ASSERT_TRUE(PlayBoth([&] { return TeamMates() > 1 && TeamMates() == InHis(TeamMates); }));
}

TEST_F(FriendsTest, WhoHasNotReachedTheBattleOfHisTeamComesAfterItOrHasHisGemsBack) {
  const auto gems = [&](UniqueId player) { return server->Player(player)["hardCurrency"].AsInt(); };
  const auto fights = [] {
    return App::State() == App::AppState::Battle && !App::ChangingScene() && Session().HasDriven();
  };
  const auto& error = Windows::ServerErrorWindow;
  // IsBuilt is asked first, so the check does not reach into a window that has not been built.
  const auto isShown = [&] { return error.IsBuilt() && error->ActiveInHierarchy(); };
  // Only the player's world gets the dead line to the rooms. His friend still reaches the battle.
  const auto breakAndMend = [&](bool isBroken) {
    world.Provide<engine::Dialer>(isBroken ? std::make_shared<DeadAir>()
                                           : std::make_shared<engine::Dialer>());
  };
  FriendComes();
  CreateTeam();
  HeJoinsTheTeam();
  InHis([] { Tap(Levels().TeamPanel(), "_readyTeamButton"); });
  ASSERT_TRUE(SecondsPassUntil([] { return TeamMates() == 4; }));
  const int before = gems(kPlayer);
  breakAndMend(true);
  // The battle has begun without the player: he reads of the error while his friend fights.
  ASSERT_TRUE(SecondsPassUntil([&] { return isShown() && InHis(fights); }));
  EXPECT_LT(gems(kPlayer), before);
  PlayBothFor(1);
  Picture("team_missed");
  // The line has to work again before the retry, which uses it at once.
  breakAndMend(false);
  Tap(error.Get(), "_retryButton");
  ASSERT_TRUE(PlayBoth(fights));
  // One room means that the retry led into the battle already running and opened no second one.
  EXPECT_EQ(hosted->Worlds().size(), 1);
  EXPECT_LT(gems(kPlayer), before);
  EXPECT_EQ(gems(kPlayer), Profile().HardCurrency());
  // His friend never lost the line and paid once, so a second charge for the retry would show as a
  // difference here.
  EXPECT_EQ(gems(kPlayer), gems(kFriend));
}

// The leader's client starts the battle before the server hears that the member is not ready.
TEST_F(FriendsTest, NoSquadTakesAlongWhoIsAskedWhetherHeLeaves) {
  FriendComes();
  OpenMode(ModeCardType::TeamDeathmacth_Squad);
  Tap(Levels(), "_createSquadButton");
  ASSERT_TRUE(PlayUntilHe([] { return App::BattleInvites().PartysNumber() > 0; }));
  OpenMode(ModeCardType::TeamDeathmacth_Squad, true);
  InHis([] { Tap(SquadInList(), "_button"); });
  ASSERT_TRUE(PlayBoth([] { return SquadMates().size() > 1; }));
  PlayBothFor(1);
  InHis([] { Tap(Levels(), "_readySquadButton"); });
  // Without a membership the pointer is null, which counts as not ready.
  const auto isReady = [] {
    const auto* self = App::UserProfile().CurrentPartyMembership();
    return self && self->ready;
  };
  ASSERT_TRUE(PlayUntilHe(isReady));
  const int energy = InHis([] { return App::UserProfile().Energy(); });

  // Called directly, with no play before the next line, so the request for the battle is already
  // out when the friend is asked.
  App::Get<StartBattleController>().FindPartyMatchNow();
  // He never answers the question, so he remains a member while the battle begins.
  InHis([] { App::AskToLeaveParty([] {}); });
  ASSERT_TRUE(PlayBoth([] { return Session().LocalController() && !App::ChangingScene(); }));
  PlayBothFor(10);
  EXPECT_TRUE(
      InHis([] { return App::State() == App::AppState::Menus && SquadMates().size() > 1; }));
  EXPECT_EQ(server->Player(kFriend)["energy"].AsInt(), energy);
}

// A player's level opens the maps. The one with fewer battles has only the first.
TEST_F(FriendsTest, WhoHasMoreMapsMeetsAFriendWithFewer) {
  using namespace LocalServer;
  FriendComes();
  // In this minute it would be the turn of a map that he does not have.
  while (App::ServerTime().Minute() % 3 != 1) PassTime(TimeSpan::FromSeconds(60));
  // Both searches share one transaction, so no minute can change between them.
  server->Transact([](Transaction& search) {
    const UniqueId mode = IdOf(Catalogue::Current().Find<ModeData>("FreeForAll"));
    Ledger &his = search.LedgerOf(kFriend), &own = search.LedgerOf(kPlayer);
    his.user.levelId = IdOf(Catalogue::Current().playerLevels[0]);
    const Json first = SeatPlayer(own, PlaysFor(own, mode));
    // The port tells the room, so equal ports mean that both were seated in the same one.
    EXPECT_EQ(SeatPlayer(his, PlaysFor(his, mode))["port"], first["port"]);
  });
}

// The map changes with the minute.
TEST_F(FriendsTest, WhoSearchAtTheSameTimeMeet) {
  FriendComes();
  // Leads to second 58 of the next minute: from second 20 it is 98 seconds, and 20 + 98 = 60 + 58.
  PassTime(TimeSpan::FromSeconds(118 - App::ServerTime().Second()));
  for (const bool his : {false, true}) {
    OpenMode(ModeCardType::FreeForAll, his);
    const auto search = [] { Tap(Levels(), "_singleBattleButton"); };
    his ? InHis(search) : search();
    PlayBothFor(1);
    // From second 58 these three seconds cross into the next minute, so the two search on
    // different sides of the change of map.
    PassTime(TimeSpan::FromSeconds(3));
  }
  const auto fights = [] { return Session().LocalController() && !App::ChangingScene(); };
  ASSERT_TRUE(PlayBoth([&] { return fights() && InHis(fights); }));
  EXPECT_EQ(hosted->Worlds().size(), 1);
  InRoom([] { EXPECT_EQ(Session().PlayersCount(), 2); });
}

TEST_F(FriendsTest, WhoseGameDiesOnTheWayToABattleFindsHisEntryBack) {
  FriendComes();
  const auto energy = [] { return App::UserProfile().Energy(); };
  const auto onServer = [&] { return server->Player(kFriend)["energy"].AsInt(); };
  const auto search = [&] {
    OpenMode(ModeCardType::FreeForAll, true);
    InHis([] { Tap(Levels(), "_singleBattleButton"); });
  };
  const int before = InHis(energy);
  // Three moments on the way into a battle: the server has taken the entry, the client has a
  // connection, and he has a controller.
  const std::function<bool()> steps[] = {
      [&] { return onServer() < before; },
      [&] { return InHis([] { return Session().ClientConnection() != nullptr; }); },
      [&] { return InHis([] { return Session().LocalController() != nullptr; }); }};
  for (const auto& hasCome : steps) {
    // The distance from the start of the array gives the index of the step, 0 to 2.
    SCOPED_TRACE(&hasCome - steps);
    search();
    ASSERT_TRUE(PlayBoth(hasCome));
    EXPECT_LT(onServer(), before);
    friends->Crash(0);
    // Nothing is played after the crash, so the entry must be back as soon as his client is there
    // again.
    EXPECT_EQ(InHis(energy), before);
    EXPECT_EQ(onServer(), before);
  }
  for (int i = 0; i < 2; ++i) PlayBothFor(35);  // The rooms give up his seats.
  // Giving up the seats must not return an entry a second time.
  EXPECT_EQ(onServer(), before);

  search();
  ASSERT_TRUE(PlayBoth(steps[2]));
  PlayBothFor(8);  // The battle begins.
  const int paid = InHis(energy);
  EXPECT_LT(paid, before);
  friends->Crash(0);
  // Once the battle has begun, the entry is spent and a crash does not bring it back.
  EXPECT_EQ(InHis(energy), paid);
  EXPECT_EQ(onServer(), paid);
}

// The battle would cost him gems.
TEST_F(FriendsTest, NoBattleOfATeamBeginsWhileAMemberIsAskedWhetherHeLeaves) {
  CreateTeam();
  FriendComes();
  HeJoinsTheTeam();
  ASSERT_TRUE(SecondsPassUntil([] { return TeamMates() == 4; }));
  InHis([] { Tap(Levels().TeamPanel(), "_readyTeamButton"); });
  // First the member is asked, then the leader. Either open question must hold the battle back in
  // both clients.
  for (const bool his : {true, false}) {
    SCOPED_TRACE(his);
    const auto in = [&](auto action) { his ? InHis(action) : action(); };
    PlayBothFor(1);
    in([] { Tap(Levels().TeamPanel(), "_leaveTeamButton"); });
    PassTime(TimeSpan::FromSeconds(10));  // The made-up mates get ready.
    PlayBothFor(12);
    EXPECT_FALSE(CountsDown());
    EXPECT_FALSE(InHis(CountsDown));
    in([&] {
      Picture(his ? "team_leave_member" : "team_leave_leader");
      // Closing the question is not leaving, so the team is whole for the next round and for the
      // countdown at the end.
      Tap(World::Current().FindFirst<PopUpBuilder>(), "_closeButton");
    });
  }
  ASSERT_TRUE(PlayBoth([&] { return CountsDown() && InHis(CountsDown); }));
}

}  // namespace
