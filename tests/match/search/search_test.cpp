// Every kind of search against every way in which the server can behave.
#include "app/overlays/app_overlays.h"
#include "app/overlays/loading.h"
#include "app/push_events.h"
#include "app/root/app_root.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/session/tank_network_manager.h"
#include "commerce/popups/alert_popup_window.h"
#include "core/assets/asset_manager.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "match/captcha/captcha_window.h"
#include "match/search/join_match_window.h"
#include "match/start_battle_controller.h"
#include "metagame/records/parties/team_party.h"
#include "social/teams/lobby/leave_group.h"
#include "support/core/content_host.h"
#include "support/game/dead_air.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

using SearchKind = FindMatchTask::Kind;

// Keeps one signed-in app in which a search can be started, answered by a pushed room and checked.
// Begin starts a search from a known state, PushRoom plays the part of the server that has found a
// room, and Expect compares the window on top, the joining state and the number of requests.
class SearchTest : public AppTest {
 protected:
  // What the player sees in the end.
  enum class OnTop { LevelSelection, Waiting, Error, Captcha, ModeSelection };

  SearchTest() {
    world.Provide<engine::Dialer>(std::make_shared<DeadAir>());
    SignInAs({.battles = 8});
    Play(1);
  }

  static StartBattleController& Launcher() { return App::Get<StartBattleController>(); }
  // A client connection exists from the moment the client sets out for the room, so this holds
  // even though the room does not answer.
  static bool IsJoining() { return Session().ClientConnection() != nullptr; }

  // Nobody answers there, so the client stays at the room's door.
  Json RoomPush() const {
    return Json::Object{{"action", Json::Object{{"host", "127.0.0.1"},
                                                {"port", 9},
                                                {"modeId", play->ModeId()},
                                                {"mapId", play->MapSceneId()}}}};
  }
  // Raises the event directly, so a room can arrive at a moment of the test's choosing, even
  // before the server has answered the request.
  void PushRoom() { App::BattleStart().Raise(MetagameRoomInfo::Read(RoomPush()["action"])); }

  // Long frames keep the table cheap.
  void Play(double seconds) {
    for (double played = 0; played < seconds; played += 0.1) world.Step(0.1);
  }

  // First undoes what an earlier search may have left: its connection, group, download and open
  // page. The received requests are forgotten after that, so counts in Expect start from zero with
  // this search.
  void Begin(SearchKind kind) {
    Session().StopClient();
    Session().ConnectToServerResultEvent.Raise(false, 1);
    Profile().SetCurrentParty(nullptr);
    Profile().SetCurrentTeam(nullptr);
    Play(0.5);
    Launcher().CancelDownloadMap();
    App::GoToOfflineFreeFoAllMode();
    Play(0.5);
    server->ForgetReceived();
    // The single search goes through the real button and returns here. The other kinds call the
    // launcher themselves, so their party or team has to be set and the waiting window opened
    // before the call.
    if (kind == SearchKind::Single)
      return ui.Tap(ui::Get<LevelSelectController>(), "_singleBattleButton");
    if (kind == SearchKind::Party)
      Profile().SetCurrentParty(std::make_shared<FriendlyBattleParty::Party>());
    if (kind == SearchKind::Team)
      Profile().SetCurrentTeam(std::make_shared<TeamBattleParty::Party>());
    IDownloadMapHandler::Open(TankNetwork::GameMode::FreeForAll);
    const UniqueId id = UniqueId::NamespaceDNS;
    if (kind == SearchKind::Party) Launcher().FindPartyMatchNow();
    if (kind == SearchKind::Team) Launcher().FindTeamMatchNow();
    if (kind == SearchKind::Tournament) Launcher().FindTournamentMatchNow(id);
    if (kind == SearchKind::Championship) Launcher().FindChampionshipMatchNow();
    if (kind == SearchKind::BountyWar) Launcher().FindBountyWarMatchNow(id);
  }

  void Expect(OnTop top, bool joining, const std::string& route, size_t requests) {
    const GameScreen::ScreenManager& screens = *App::ScreenManager();
    // The order must match the values of OnTop, as the value serves as the index: Waiting is 1 and
    // picks JoinMatchWindow. Find is used and not Get, since most of these windows need not be
    // there.
    const AnyRef windows[] = {ui::Find<LevelSelectController>(), ui::Find<JoinMatchWindow>(),
                              Windows::ServerErrorWindow.Find(), ui::Find<CaptchaWindow>(),
                              ui::Find<ModeSelectWindow>()};
    EXPECT_TRUE(screens.IsOnTop(windows[static_cast<int>(top)]))
        << screens.Top()->Object().name << " is on top";
    // The waiting window is the one among these that cannot be dismissed while it is on top.
    EXPECT_EQ(screens.CanDismiss(), top != OnTop::Waiting);
    EXPECT_EQ(IsJoining(), joining);
    // One flag serves both checks: in the states compared here, the launcher is searching exactly
    // when a connection to a room is being made.
    EXPECT_EQ(Launcher().IsSearching(), joining);
    EXPECT_EQ(server->Received(route).size(), requests);
  }

  ui::Driver ui{world};
  const Def<PlayData> play = Catalogue::Current().Find<PlayData>("FreeForAllMillbrook");
};

struct SearchCase {
  SearchKind kind;
  std::string route;
};

class EverySearch : public SearchTest, public testing::WithParamInterface<SearchCase> {};

// All steps share one app, and Begin cleans up between them. The answer set by accept or refuse
// stays until another replaces it, so the steps up to "cancelled" live on the first accept, and
// "silence" must accept again after the refusals.
TEST_P(EverySearch, EndsWellWhateverTheServerDoes) {
  const auto& [kind, route] = GetParam();
  const bool single = kind == SearchKind::Single;
  // A little longer than the launcher waits for a room. After about 9 seconds it must still be
  // searching and after about 11 it must have given up; for the bounty war it is 29 and 31.
  const double deadline = kind == SearchKind::BountyWar ? 31 : 11;
  const auto accept = [&] { server->Answer(route, Json::Object{{"success", true}, {"jid", "1"}}); };
  const auto refuse = [&](LocalServer::Refusal refusal) {
    server->On(route, [refusal](LocalServer::Call&) { return refusal; });
  };
  // AwaitRequest returns when the request has reached the server, not when the client has dealt
  // with the answer. The extra tenth of a second between the two Settles gives the answer time to
  // arrive and take effect.
  const auto search = [&] {
    Begin(kind);
    AwaitRequest(route);
    Settle();
    const RealTime answered = world.clock.Real() + 0.1;
    ASSERT_TRUE(PlayUntil([&] { return world.clock.Real() > answered; }));
    Settle();
  };
  // The trace puts the step's name into each failure message. A failed ASSERT ends just the lambda
  // it stands in, so later steps still run.
  const auto step = [&](const char* name, const std::function<void()>& run) {
    SCOPED_TRACE(name);
    run();
  };

  // The room is pushed twice and must be joined once. Then the connection is reported as failed,
  // which has to turn the waiting window into an error without a new request.
  step("accepted", [&] {
    accept();
    search();
    PushRoom();
    PushRoom();
    Play(2.5);
    Expect(OnTop::Waiting, true, route, 1);
    Session().StopClient();
    Session().ConnectToServerResultEvent.Raise(false, 1);
    Play(0.5);
    Expect(OnTop::Error, false, route, 1);
  });
  // The answer is held back until the room has been pushed. When it comes late, it must not
  // disturb the joining that is already under way.
  step("a push before the answer", [&] {
    server->Next(route, Mishap::Delay);
    Begin(kind);
    AwaitRequest(route);
    PushRoom();
    server->ReleaseDelayed();
    Play(2.5);
    Expect(OnTop::Waiting, true, route, 1);
  });
  // The search has ended in an error, yet a room that comes late is still joined. Party and team
  // get the waiting window back, while the other kinds go on over the level selection.
  step("a push after the deadline", [&] {
    search();
    Play(deadline - 2);
    EXPECT_TRUE(Launcher().IsSearching());
    Play(2);
    Expect(OnTop::Error, false, route, 1);
    PushRoom();
    Play(0.5);
    const bool inGroup = kind == SearchKind::Party || kind == SearchKind::Team;
    Expect(inGroup ? OnTop::Waiting : OnTop::LevelSelection, true, route, 1);
  });
  // Hiding the window does not end the search: the pages can be used again, and a room pushed
  // afterwards is joined.
  step("left", [&] {
    search();
    ui.Tap(ui::Get<JoinMatchWindow>(), "Hide");
    Play(0.5);
    EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(
        kind == SearchKind::Party ? Screens::LevelSelection : Screens::SelectionMode));
    EXPECT_TRUE(App::ScreenManager()->CanDismiss());
    PushRoom();
    EXPECT_TRUE(IsJoining());
  });
  step("cancelled", [&] {
    search();
    ui::Get<JoinMatchWindow>()->CancelDownload();
    // Plays past the deadline to show that a cancelled search does not bring up a late error.
    Play(deadline);
    Expect(OnTop::LevelSelection, false, route, 1);
  });
  step("refused", [&] {
    refuse({"no room"});
    search();
    Play(2.5);
    Expect(OnTop::Error, false, route, 1);
  });
  // The single search asks a second time after this refusal and shows the error when that fails
  // too, hence 2 requests. The other kinds return to the level selection after one.
  step("mismatch", [&] {
    refuse({"energy mismatch"});
    search();
    ASSERT_TRUE(PlayUntil([] { return !Launcher().IsSearching(); }));
    Settle();
    Play(0.5);
    Expect(single ? OnTop::Error : OnTop::LevelSelection, false, route, single ? 2 : 1);
  });
  step("bot flag", [&] {
    refuse({"bot", 451});
    search();
    Play(deadline);
    Expect(single ? OnTop::Captcha : OnTop::Error, false, route, 1);
  });
  // The first answer is withheld, so the search runs into its deadline. The further 12 seconds
  // give time for a repeated request: 23 seconds in all for most kinds, 43 for the bounty war.
  step("silence", [&] {
    accept();
    server->Next(route, Mishap::Withhold);
    Begin(kind);
    AwaitRequest(route);
    Play(deadline);
    Settle();
    Play(12);
    // Only the bounty war waits long enough for its request to be sent again.
    const size_t requests = kind == SearchKind::BountyWar ? 2 : 1;
    AwaitRequest(route, requests);
    Expect(OnTop::Error, false, route, requests);
    ui.PressBack();
    Play(0.5);
    EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::LevelSelection));
  });
}

// Each kind is paired with the route on which its request must arrive; the kind's name becomes the
// name of the test.
INSTANTIATE_TEST_SUITE_P(
    Search, EverySearch,
    testing::Values(
        SearchCase{SearchKind::Single, "metagame.metagameHandler.getRoomServer"},
        SearchCase{SearchKind::Party, "metagame.battleHandler.getRoomServer"},
        SearchCase{SearchKind::Team, "metagame.teamHandler.getRoomServer"},
        SearchCase{SearchKind::Tournament, "metagame.tournamentHandler.getRoomServer"},
        SearchCase{SearchKind::Championship, "metagame.championshipHandler.getRoomServer"},
        SearchCase{SearchKind::BountyWar, "metagame.championshipHandler.joinRoomServer"}),
    [](const auto& info) { return EnumName(info.param.kind); });

TEST_F(SearchTest, BattlesThatOthersStartAreJoinedWithoutASearch) {
  auto team = std::make_shared<TeamBattleParty::Party>();
  // The team is gone from the profile as soon as the battle starts, so its size has to be carried
  // over into the session: 4 members here, 4 in PartyMembers.
  team->members.resize(4);
  Profile().SetCurrentTeam(team);
  App::TeamStartBattle().Raise();
  EXPECT_FALSE(Profile().HasTeam());
  EXPECT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::JoinMatchScreen));
  PushRoom();
  EXPECT_TRUE(IsJoining());
  EXPECT_EQ(Session().PartyMembers, 4);

  Session().StopClient();
  Session().ConnectToServerResultEvent.Raise(false, 1);
  std::vector<int> counted;
  App::SyncBattleStartInSeconds().Bind(&Launcher(), [&](int left) { counted.push_back(left); });
  App::SyncBattleStart().Raise(RoomPush());
  // The countdown lasts five seconds: after 4.8 the client must not have joined, after 5.2 it must
  // have. The bound handler collects the seconds left, from 5 down to 1.
  RunFor(4.8);
  EXPECT_FALSE(IsJoining());
  RunFor(0.4);
  EXPECT_TRUE(IsJoining());
  EXPECT_THAT(counted, testing::ElementsAre(5, 4, 3, 2, 1));
}

// On a slow line, the others may start before the server knows that he leaves.
TEST_F(SearchTest, WhoIsLeavingASquadIsNotDrawnIntoItsBattleButIntoHisOwn) {
  constexpr char kLeave[] = "metagame.battleHandler.leaveParty";
  const auto squad = std::make_shared<FriendlyBattleParty::Party>();
  squad->party = UniqueId::NamespaceDNS;
  Profile().SetCurrentParty(squad);
  // Holding back the answer keeps him in the state of leaving, in which the first pushed room must
  // be ignored. Once the answer is released, the same push is accepted.
  server->Next(kLeave, Mishap::Delay);
  App::EnsureLeaveParty();
  AwaitRequest(kLeave);
  PushRoom();
  Play(0.5);
  EXPECT_FALSE(IsJoining());
  server->ReleaseDelayed();
  ASSERT_TRUE(PlayUntil([] { return !App::IsLeavingGroup(); }));
  PushRoom();
  EXPECT_TRUE(PlayUntil(IsJoining));
}

TEST_F(SearchTest, WhoMinimisesTheGameWhileItJoinsARoomIsNotLeftWaiting) {
  server->Answer("metagame.metagameHandler.getRoomServer", Json::Object{{"success", true}});
  Begin(SearchKind::Single);
  PushRoom();
  ASSERT_TRUE(PlayUntil(IsJoining));
  world.SetPaused(true);
  // No frames are played during the pause; the device's clock alone moves on by 11 seconds. The
  // deadline must therefore be noticed on return, within the next half second.
  world.clock.SetDevice(Time::Device().Utc().AddSeconds(11));
  world.SetPaused(false);
  Play(0.5);
  EXPECT_FALSE(Launcher().IsSearching());
  EXPECT_TRUE(App::ScreenManager()->CanDismiss());
}

TEST_F(SearchTest, AMissingMapIsDownloadedAndSearchedAgainButAFailedDownloadEndsTheSearch) {
  using AssetSystem::AssetManager;
  const std::string route = "metagame.metagameHandler.getRoomServer";
  server->Answer(route, Json::Object{{"success", true}, {"jid", "1"}});
  ContentHost host;
  // The address is copied into the lambda, since the provider is kept outside this test's own
  // variables.
  AssetManager::RepositoryProvider() = [url = host.Url()] { return LocalizedHost(url); };
  Await(AssetManager::LoadAssetsDataTask(host.Publish({{"map", {{"map.txt", "walls"}}}})));
  // Points the play's map at another scene and starts a search on it. The pushed room must then
  // lead to the download display instead of straight into the room.
  const auto searchOnMap = [&](const char* scene) {
    ASSERT_TRUE(ReadJson(*play->MapSceneData(), Json::Object{{"_mapScene", scene}}));
    Begin(SearchKind::Single);
    AwaitRequest(route);
    PushRoom();
    ASSERT_TRUE(RunUntil([&] { return ui.Visible(ui::Get<JoinMatchWindow>(), "_download"); }));
    RunFor(1.5);
  };

  // The host publishes map.txt and nothing else, so this download must fail and end the search.
  searchOnMap("guid:nowhere.txt");
  Expect(OnTop::Error, false, route, 1);

  ui.Picture("search_error");
  ui.Tap(Windows::ServerErrorWindow.Get(), "_retryButton");
  RunFor(0.5);
  // Retrying starts a new request without Begin, so the count goes on from 1 to 2.
  AwaitRequest(route, 2);
  EXPECT_TRUE(App::ScreenManager()->IsOnTop(ui::Get<JoinMatchWindow>()));

  searchOnMap("guid:map.txt");
  // Begin has cleared the count, so these 2 are the search itself and its repetition after the
  // download. The room pushed before the download is not joined; a fresh push is needed.
  AwaitRequest(route, 2);
  EXPECT_TRUE(play->Ready());
  EXPECT_FALSE(IsJoining());
  PushRoom();
  EXPECT_TRUE(RunUntil(IsJoining, 3));
}

TEST_F(SearchTest, TheWaitingWindowRevealsTheMapAndShowsADownload) {
  const std::string route = "metagame.metagameHandler.getRoomServer";
  server->Answer(route, Json::Object{{"success", true}, {"jid", "1"}});
  Begin(SearchKind::Single);
  // Begin has already tapped this button. The second tap must not send another request, as the
  // count of 1 below shows.
  ui.Tap(ui::Get<LevelSelectController>(), "_singleBattleButton");
  AwaitRequest(route);
  RunFor(2.1);
  const Ref<JoinMatchWindow> window = ui::Get<JoinMatchWindow>();
  EXPECT_EQ(server->Received(route).size(), 1u);
  EXPECT_EQ(ui.TextOf(window, "_matchText"), "00:02");
  ui.Picture("search_waiting");
  ui.Tap(window, "Right");
  RunFor(0.5);
  EXPECT_EQ(ui.TextOf(window, "_item2/_lockText"), "Level 5");
  ui.Picture("search_locked_map");

  // The window's download methods are called by hand, so no file is fetched. The picture shows 3
  // of 8 MiB, given in bytes.
  window->DownloadNeeded();
  EXPECT_EQ(ui.TextOf(window, "_progressText"), "(100%)");
  window->UpdateProgress(3 << 20, 8 << 20);
  ui.Picture("search_download");
  window->DownloadFinished();

  PushRoom();
  ASSERT_TRUE(RunUntil(IsJoining, 3));
  EXPECT_EQ(ui.TextOf(window, "_currentMapName"), "MILLBROOK");
}

// The player has hidden the waiting window, and looks at another mode when the battle comes.
TEST_F(SearchTest, ABattleIsNamedByItsModeWhateverPageIsOpen) {
  server->Answer("metagame.tournamentHandler.getRoomServer", Json::Object{{"success", true}});
  App::GoToOfflineFreeFoAllMode();
  Play(0.5);
  // The search is for a tournament while the free-for-all page is open. The window must take its
  // title from the search: the entry at index 1 gives tier II.
  Launcher().FindTournamentMatchNow(IdOf(Catalogue::Current().tournaments[1]));
  IDownloadMapHandler::Open(TankNetwork::GameMode::FreeForAll);
  EXPECT_EQ(ui.TextOf(ui::Get<JoinMatchWindow>(), "_battleMode"), "Challenge, tier II");

  Loading& loading = *AppRoot::Get().Overlays().loading;
  // The loading screen is handed a play of another tier than the one searched for, and must name
  // the battle after that play.
  loading.SetupLoading(Catalogue::Current().Find<PlayData>("ChallengeSaltpan"), 2);
  EXPECT_EQ(ui.TextOf(loading, "_battleMode"), "CHALLENGE, TIER I");
}

}  // namespace
