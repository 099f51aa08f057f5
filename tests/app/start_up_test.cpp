/*
 * Starts the whole app against a local server and checks where the player ends up: in the garage,
 * in a first offline battle, or before a panel for an update, maintenance, a ban, a kick or a lost
 * connection. A test first arranges the player and the server's mishaps, since they must be in
 * place before the app connects, and then lets time run. StartUp holds the shared steps, and
 * ExpectGarage is the common proof that a start or a recovery is complete.
 */
#include "app/clock.h"
#include "app/offline.h"
#include "app/overlays.h"
#include "app/scenes.h"
#include "app/services.h"
#include "core/analytics/services/recorder.h"
#include "data/progress/flag_data.h"
#include "engine/canvas/events/event_system.h"
#include "engine/device/device.h"
#include "engine/graphics/screen.h"
#include "engine/storage/files.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/garage_controllers.h"
#include "garage/top_bar/top_bar.h"
#include "injection/injection_test.h"
#include "match/settings/control_mode.h"
#include "support/game/battle_test.h"
#include "support/ui/ui_driver.h"
#include "ui/windows/connection_windows.h"
#include "ui/windows/gdpr_window.h"

namespace {

using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr const char* kCreateUser = "metagame.userHandler.createUser";
constexpr const char* kGetUser = "metagame.userHandler.getUser";
constexpr const char* kGetHash = "metagame.metagameHandler.getMetadataHash";

struct StartUp : AppTest {
  // With a stored id the app signs in as this player. Without it the device counts as new, plays a
  // first battle and asks the server to create a user.
  void KnowPlayer() { Env().SetGUID(kPlayer.ToString()); }
  // A new device leaves its first battle at once.
  void PlayUntilMenus() {
    // The condition also acts: it sends the app out of a battle whenever it finds it in one, and
    // then reports whether the menus are reached.
    EXPECT_TRUE(PlayUntil([] {
      if (App::State() == App::AppState::Battle) App::GoToMenus();
      return App::State() == App::AppState::Menus;
    }));
  }
  void PlayUntilSignedIn() {
    PlayUntilMenus();
    // A new device can reach the menus before it has an account, so the id is awaited separately.
    EXPECT_TRUE(PlayUntil([&] { return !Profile().Id().IsEmpty(); }));
    Settle();
  }

  // The garage is up and uncovered, with this player and a tank in it.
  void ExpectGarage(std::string_view name = "Rookie") {
    EXPECT_TRUE(App::IsMetagameConnected());
    EXPECT_FALSE(App::ConnectionError() || App::ForceUpdate() || App::Maintenance() ||
                 App::Banned() || App::UserKicked());
    const auto* window = world.FindFirst<TopBar>();
    // A failed ASSERT leaves this function and not the calling test. It keeps the lines below from
    // reading a null window.
    ASSERT_TRUE(window);
    EXPECT_FALSE(world.FindFirst<GDPRWindow>());
    EXPECT_THAT(ui.TextOf(window, "_userName"), testing::StartsWith(name));
    EXPECT_TRUE(App::GarageControllers()->GarageTankSelectController()->TankInstance());
  }
  // Paths here start at the app itself, where the connection panels are found, and not at a window
  // of the scene.
  void Tap(std::string_view path) { ui.Tap(App::GetInstance(), path); }
  std::string TextOf(std::string_view path) { return ui.TextOf(App::GetInstance(), path); }

  ui::Driver ui{world};
};

TEST_F(StartUp, AKnownPlayerIsInTheGarageWithinASecond) {
  EditPlayer([](Json& player) { player.Set("name", "Ada"), player.Set("softCurrency", 4321); });
  int syncs = 0;
  // Bound before signing in, so that the first sync is counted as well. A start must need exactly
  // one.
  App::ServerSyncDone().Bind(&App::GetInstance(), [&] { ++syncs; });
  EXPECT_TRUE(Profile().Id().IsEmpty());
  SignIn();
  ExpectGarage("Ada");
  EXPECT_EQ(ui.TextOf(world.FindFirst<TopBar>(), "_softCurrencyLabel"), "4,321");
  EXPECT_EQ(syncs, 1);
  EXPECT_LT(world.clock.Real().seconds, 1);
  EXPECT_THAT(server->Received(kCreateUser), IsEmpty());
  EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(StartUp, ANewDeviceBeginsOfflineAndGetsAnAccountInTheMenus) {
  Service<Device>().region = "xb";
  ASSERT_TRUE(PlayUntil([&] { return Profile().Nickname() == "Rookie"; }));
  ASSERT_TRUE(PlayUntil([] { return Session().LocalController() != nullptr; }));
  Settle();
  // Set during the offline battle and read again at the end: signing in and a resync must not
  // reset it.
  App::SetModekey(1);
  // The nickname and the battle were there before this check, so neither can have come from the
  // server.
  EXPECT_THAT(server->ReceivedRoutes(), IsEmpty());
  PlayUntilSignedIn();
  ExpectGarage();
  EXPECT_EQ(App::UserGUID(), Profile().Id());
  EXPECT_EQ(Profile().CountryFlag()->Code(), "XB");
  EXPECT_EQ(server->Received(kCreateUser).size(), 1);
  // The resync replaces the local figures with the server's. An unchanged balance and zero battles
  // show that the abandoned first battle left no trace in the account.
  const int owned = Profile().SoftCurrency();
  Resync();
  EXPECT_EQ(Profile().Stats().Battles, 0);
  EXPECT_EQ(Profile().SoftCurrency(), owned);
  EXPECT_THAT(log.Errors(), IsEmpty());
  EXPECT_EQ(App::Modekey(), 1);
}

TEST_F(StartUp, ANewDeviceThatAsksForABattleSkipsTheFirstOne) {
  App::SkipsFirstBattle() = true;
  ASSERT_TRUE(PlayUntil([] {
    // Checked at every turn of the wait, so even a brief visit to the battle fails the test.
    EXPECT_NE(App::State(), App::AppState::Battle);
    return App::State() == App::AppState::Menus && !App::ChangingScene();
  }));
  ExpectGarage();
}

TEST_F(StartUp, AnOldVersionStopsAtTheUpdatePanel) {
  server->NextHandshake(Json::Object{{"status", "update_available"}});
  KnowPlayer();
  Settle();
  // Half a minute gives the client time for further attempts, and the single handshake below shows
  // that it makes none.
  RunFor(30);
  EXPECT_TRUE(App::ForceUpdate());
  EXPECT_EQ(server->Received("handshake").size(), 1);
  bool left = false;
  Service<Device>().MovedToBackground.Bind(&App::GetInstance(), [&] { left = true; });
  Tap("GameUpdate/Quit");
  EXPECT_TRUE(RunUntil([&] { return left; }));
}

TEST_F(StartUp, MaintenanceWaitsForThePlayersRetry) {
  server->SetMaintenance(true);
  KnowPlayer();
  Settle();
  // The server is well again before the wait begins, so a panel that is still up after 30 seconds
  // shows that the client does not retry by itself.
  server->SetMaintenance(false);
  RunFor(30);
  EXPECT_TRUE(App::Maintenance());
  Tap("Retry");
  Settle();
  ExpectGarage();
}

TEST_F(StartUp, AnIdThatTheServerRefusesIsKept) {
  // A refused id must not be taken for a new device: creating another user here would part the
  // player from the account he has.
  server->Next(kGetUser, Mishap::Refuse);
  KnowPlayer();
  Settle();
  EXPECT_TRUE(App::Maintenance());
  EXPECT_EQ(App::UserGUID(), kPlayer);
  EXPECT_THAT(server->Received(kCreateUser), IsEmpty());
}

TEST_F(StartUp, ABanCountsDownAndEnds) {
  EditPlayer(
      [end = Time::Device().Utc().AddSeconds(5)](Json& player) { player.Set("bannedUntil", end); });
  KnowPlayer();
  Settle();
  EXPECT_TRUE(App::Banned());
  EXPECT_THAT(TextOf("_bannedEndTimeText"), HasSubstr("00:00:05"));
  // At most 2.9 of the 5 seconds are left after this, and the label is expected to show them as 3.
  RunFor(2.1);
  EXPECT_THAT(TextOf("_bannedEndTimeText"), HasSubstr("00:00:03"));
  // Puts the server's clock 3 seconds ahead of the device's, just past the end of the ban, so that
  // it lets the player in.
  server->SetTime(Time::Device().Utc().AddSeconds(3));
  PlayUntilSignedIn();
  ExpectGarage();
}

TEST_F(StartUp, ABanOfMoreThanAYearIsPermanent) {
  EditPlayer(
      [end = Time::Device().Utc().AddDays(366)](Json& player) { player.Set("bannedUntil", end); });
  KnowPlayer();
  Settle();
  EXPECT_THAT(TextOf("_bannedEndTimeText"), HasSubstr("permanent"));
}

TEST_F(StartUp, AKickStaysUntilThePlayerReconnects) {
  SignIn();
  // The third reason is one the client has no text for and leads to the general message. Each
  // round ends signed in, which the next kick relies on.
  for (const auto& [reason, text] : {std::pair("account share", "another device"),
                                     {"server full", "places on the server are taken"},
                                     {"whatever", "ended your session"}}) {
    server->Kick(reason);
    ASSERT_TRUE(AwaitPeer(App::UserKicked));
    App::ResyncServer();  // As for a request whose answer the kick has cut off.
    RunFor(15);
    EXPECT_FALSE(App::IsMetagameConnected());
    EXPECT_THAT(TextOf("GameKick/_text"), HasSubstr(text));
    EXPECT_EQ(TextOf("GameKick/_idText"), Profile().PublicId().ToString());
    Tap("Reconnect");
    Settle();
    ExpectGarage();
  }
}

TEST_F(StartUp, AKickInTheMiddleOfAConnectEndsIt) {
  // The withheld answer holds the connect open at getUser, so the kick is sure to arrive in the
  // middle of it.
  server->Next(kGetUser, Mishap::Withhold);
  KnowPlayer();
  App::GetInstance();
  AwaitRequest(kGetUser);
  server->Kick();
  ASSERT_TRUE(AwaitPeer(App::UserKicked));
  RunFor(30);
  EXPECT_TRUE(App::UserKicked());
  // No attempt is under way and there was one handshake: the kick ended the connect instead of
  // setting off a retry.
  EXPECT_EQ(App::Connecting(), 0);
  EXPECT_EQ(server->Received("handshake").size(), 1);
}

TEST_F(StartUp, AKickWhileTheMenusLoadStays) {
  KnowPlayer();
  ASSERT_TRUE(PlayUntil(App::ChangingScene));
  server->Kick();
  ASSERT_TRUE(AwaitPeer(App::UserKicked));
  RunFor(10);
  EXPECT_TRUE(App::UserKicked());
}

TEST_F(StartUp, TheClientWaitsForAServerThatIsGone) {
  // The pointer is null from here on and must not be used before Restart.
  server.reset();
  KnowPlayer();
  ASSERT_TRUE(PlayUntil(App::ConnectionError));
  RunFor(0.1f);
  // Asking what lies under the middle of the screen proves more than that the panel exists: it
  // must also be on top and take the touch.
  const SceneObject* middle = Service<EventSystem>().Hit(Service<Screen>().Size() / 2.f);
  ASSERT_TRUE(middle);
  EXPECT_TRUE(middle->GetComponentInParent<ConnectionError>()) << middle->Path();
  // This wait is meant to run out. The count of connects stays at 1 for the whole 30 seconds, so
  // the client neither gives up nor starts a second one.
  EXPECT_FALSE(PlayUntil([] { return App::Connecting() != 1; }, 30));
  Restart();
  Settle();
  ExpectGarage();
}

struct LostLine : StartUp, testing::WithParamInterface<const char*> {};

TEST_P(LostLine, IsFollowedByAnotherAttempt) {
  // The empty hash makes the client ask for it, without which the kGetHash case would have no
  // request to drop. The player is not made known either, because createUser is sent for a new
  // device.
  server->NextHandshake(Json::Object{{"metagameHash", ""}});
  server->Next(GetParam(), Mishap::Drop);
  PlayUntilMenus();
  ASSERT_TRUE(PlayUntil(App::ConnectionError));
  Settle();
  ExpectGarage();
  // One handshake for the lost line and one for the attempt that succeeds.
  EXPECT_EQ(server->Received("handshake").size(), 2);
}

INSTANTIATE_TEST_SUITE_P(AtEachStep, LostLine, testing::Values(kGetHash, kCreateUser, kGetUser));

TEST_F(StartUp, ALineLostInTheHandshakeIsTriedAgain) {
  // A silent server does not close the line, so the client has to notice by itself that no answer
  // comes. Hence the long limit of 60 below.
  server->SetSilent(true);
  KnowPlayer();
  ASSERT_TRUE(RunUntil(App::ConnectionError, 60));
  server->SetSilent(false);
  Settle();
  ExpectGarage();
}

TEST_F(StartUp, ALineLostWhileTheMenusLoadIsNoticedAtTheEnd) {
  KnowPlayer();
  ASSERT_TRUE(PlayUntil(App::ChangingScene));
  server->DropConnections();
  ASSERT_TRUE(AwaitPeer([] { return !App::IsMetagameConnected(); }));
  Settle();
  ExpectGarage();
}

TEST_F(StartUp, AClockSetBackDoesNotMoveTheServersTime) {
  const DateTime now = Time::Device().Utc();
  // The ban ended a day ago. By the device's clock, set back 30 days, it would seem to last
  // another 29, so reaching the garage shows that the server's time is used.
  EditPlayer([&](Json& player) { player.Set("bannedUntil", now.AddDays(-1)); });
  world.clock.SetDevice(now.AddDays(-30));
  SignIn();
  ExpectGarage();
  EXPECT_NEAR((App::ServerTime() - now).TotalSeconds(), 0, 2);
}

TEST_F(StartUp, GameDataThatLacksAMemberIsRefusedUntilTheServerMendsIt) {
  Json document = CurrentGameData();
  // The altered 27 marks this document. Finding it in the profile at the end proves that the
  // mended data was loaded.
  document.Member("game").Member("maxEnergy").Set("normalPlayer", 27);
  // Taken before the member is removed, so that the same document can be published whole later on.
  const std::string sound = document.ToString();
  document.Remove("chests");
  server->Publish(document.ToString());
  KnowPlayer();
  App::GetInstance();
  ASSERT_TRUE(PlayUntil([&] { return log.Count("The game data lacks chests") > 0; }));

  server->Publish(sound);
  PlayUntilSignedIn();
  ExpectGarage();
  EXPECT_EQ(App::UserProfile().MaxEnergy(), 27);
}

TEST_F(StartUp, ADamagedCacheOfTheGameDataIsFetchedAgain) {
  server->Publish(CurrentGameData().ToString());
  SignIn();
  int damaged = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator(Service<Folders>().cache)) {
    if (file.is_regular_file()) damaged += WriteFile(file.path(), "rubbish").has_value();
  }
  // Guards against an empty cache, with which the test would damage nothing and prove nothing.
  ASSERT_GT(damaged, 0);
  Resync();
  ExpectGarage();
  // Once for the first sign-in and once more for the damaged copy.
  EXPECT_EQ(log.Count("Updating local file"), 2);
}

TEST_F(StartUp, AServerThatSaysTheLeastIsEnough) {
  // Borrowed from the stored player, so that the sparse answer names a tank that the game data
  // contains.
  const Json tank = server->Player(kPlayer)["tanks"][0]["tankId"];
  const Json user = Json::Object{{"id", kPlayer},
                                 {"publicId", UniqueId::Generate()},
                                 {"name", "Guest"},
                                 {"tanks", Json::Array(1, Json::Object{{"tankId", tank}})},
                                 {"equippedTanks", Json::Array(1, tank)}};
  server->AnswerAllWithSuccess();
  server->Answer(kCreateUser, Json::Object{{"userId", kPlayer}});
  server->Answer(kGetUser, Json::Object{{"user", user}});
  PlayUntilSignedIn();
  // Again a wait that must run out: for 5 seconds no new connect may begin, although most answers
  // hold nothing but success.
  EXPECT_FALSE(PlayUntil([] { return App::Connecting() != 0; }, 5));
  ExpectGarage("Guest");
  EXPECT_EQ(server->Received("handshake").size(), 1);
  EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(StartUp, ThePrivateIdIsInNoRecordAndNoLogLine) {
  const Analytics::Recorder& recorder = Analytics::Recorder::Install();
  PlayUntilSignedIn();
  const std::string secret = Profile().Id().ToString();
  // The push and the kick both carry the id on purpose, so that code which logs or records
  // incoming messages has a chance to leak it.
  server->Push("party.update", Json::Object{{"userId", secret}});
  ASSERT_TRUE(AwaitPeer([&] { return log.Count("push json received") > 0; }));
  server->Kick(secret);
  ASSERT_TRUE(AwaitPeer(App::UserKicked));
  Tap("Reconnect");
  RunFor(2);

  std::string sent;
  for (const auto& entry : recorder.Entries()) sent += entry.ToString() + "\n";
  // Without this check the next one could pass on an empty recording. It shows that entries do
  // name the player, by the public id.
  EXPECT_THAT(sent, HasSubstr(Profile().PublicId().ToString()));
  EXPECT_THAT(sent, Not(HasSubstr(secret)));
  EXPECT_EQ(log.Count(secret), 0);
}

}  // namespace
