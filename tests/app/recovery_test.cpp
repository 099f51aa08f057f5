/*
 * Checks how the app finds its way back to the server after a lost line, an untrusted key, a
 * failing step, a long pause or a battle. Tests change the player's record on the server or
 * disturb the connection, then ask for a resync or let time pass, and compare the new profile with
 * what they expect. The count of handshakes is the common measure: signing in makes the first, so
 * 2 means one reconnect. Settle has to come before such a count, or a connect may still be under
 * way.
 */
#include <sanitizer/allocator_interface.h>

#include "app/catalogue.h"
#include "app/offline.h"
#include "app/overlays.h"
#include "app/overlays/app_overlays.h"
#include "app/root/app_root.h"
#include "app/root/connect_loop.h"
#include "app/scenes.h"
#include "core/tasks/task.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "data/progress/player_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "metagame/link/certificate_validator.h"
#include "social/clans/clan_state.h"
#include "support/game/game_test.h"
#include "support/ui/inspection.h"

namespace {

struct Recovery : GarageTest {
  size_t Connects() { return server->Received("handshake").size(); }
  // The pause itself takes no time: the seconds come in the single long step after it ends, as
  // they do when a sleeping app is woken.
  void Pause(double seconds) {
    world.SetPaused(true);
    world.SetPaused(false);
    world.Step(seconds);
    Settle();
  }
};

TEST_F(Recovery, ALostLineBringsANewProfile) {
  // This reference does not keep the profile alive. It turns false once the reconnect has replaced
  // the profile, so whoever holds on to a profile across a connect must expect that.
  const Ref<User::LocalProfile> old = &Profile();
  EditPlayer([](Json& player) { player.Set("hardCurrency", 77); });
  server->DropConnections();
  ASSERT_TRUE(AwaitPeer([] { return App::Connecting() > 0; }));
  App::ResyncServer();
  Settle();
  EXPECT_FALSE(old);
  EXPECT_EQ(Profile().HardCurrency(), 77);
  EXPECT_EQ(Connects(), 2);
}

TEST_F(Recovery, AServerWithAnotherKeyIsNamedUntilItsKeyIsTrusted) {
  using MetagameLink::Client::TrustedKeys;
  EditPlayer([](Json& player) { player.Set("name", "Ada"); });
  Resync();
  Restart(LocalServer::Identity::Generate());
  // Takes the trusted keys out and leaves none, so the restarted server's new identity is refused.
  // They are kept to be put back later.
  const TrustedKeys right = std::exchange(Service<TrustedKeys>(), {});
  const auto named = [] {
    return AppRoot::Get().Overlays().Shows(AppOverlays::Panel::UntrustedServer);
  };
  App::ResyncServer();
  ASSERT_TRUE(PlayUntil(named));
  EXPECT_EQ(log.Count("does not match the pinned certificate"), 1);
  ui::Picture(world, "UntrustedServer");
  // No resync is asked for here: the retries that go on by themselves must succeed once the key is
  // trusted.
  Service<TrustedKeys>() = right;
  Settle();
  EXPECT_FALSE(named());
}

// The wait grows by a second for each retry up to 10, with at most 4 more on top: retry 2 waits 2
// to 6 seconds, retry 11 and retry 500 both 10 to 14.
TEST_F(Recovery, RetriesWaitLongerUpToALimit) {
  for (const auto& [retry, least] :
       {std::pair(1, 1.f), {2, 2.f}, {10, 10.f}, {11, 10.f}, {500, 10.f}}) {
    EXPECT_THAT(ConnectLoop::RetryDelay(retry),
                testing::AllOf(testing::Ge(least), testing::Le(least + 4)));
  }
}

TEST_F(Recovery, ARequestThatFailsAfterEverySyncDoesNotHammerTheServer) {
  // Raises the failure at each look and then yields false, so the run lasts its full 20 seconds.
  const auto fail = [] { App::GetMetagameHandlerClient().ProfileUpdateFailed.Raise("some.route"); };
  (void)PlayUntil([&] { return fail(), false; }, 20);
  EXPECT_THAT(Connects(), testing::AllOf(testing::Ge(4), testing::Le(8)));
}

TEST_F(Recovery, AFaultInAStepCountsAsUnreachable) {
  // Bound for one call only, so the first connect breaks on the exception and a later one gets
  // through, which the last check needs.
  App::ClanWarUpdated().BindOnce(&App::GetInstance(), [] { throw Error("broken"); });
  App::ResyncServer();
  EXPECT_TRUE(PlayUntil(App::ConnectionError));
  Settle();
  EXPECT_FALSE(App::ConnectionError() || App::ForceUpdate());
}

TEST_F(Recovery, ABattleGoesOnAndTheMenusReconnect) {
  const Def<PlayData> play = Catalogue::Current().playDatas[0];
  Def<PlayData> loaded;
  App::BattleSceneLoaded().Bind(&App::GetInstance(),
                                [&](const Def<PlayData>& data) { loaded = data; });
  App::GoToBattle(play);
  ASSERT_TRUE(RunUntil(App::ChangingScene));
  // Asked for in the middle of the scene change, this must not keep the battle from loading.
  App::GoToMenus();
  Settle();
  EXPECT_EQ(loaded, play);
  // A resync during a battle drops the connection but leaves the battle running; only the way to
  // the menus connects again.
  App::ResyncServer();
  RunFor(1);
  EXPECT_EQ(App::State(), App::AppState::Battle);
  EXPECT_FALSE(App::IsMetagameConnected());

  App::GoToMenus();
  ASSERT_TRUE(PlayUntil(App::IsMetagameConnected));
  EXPECT_EQ(Connects(), 2);
}

TEST_F(Recovery, TheMenusReconnectOnlyWhenAsked) {
  // The unforced visit has to come first, as its count of 1 shows that going to the menus alone
  // makes no handshake.
  for (const bool force : {false, true}) {
    App::GoToMenus(App::MenusScreen::Garage, force);
    Settle();
    EXPECT_EQ(Connects(), force ? 2 : 1);
  }
}

TEST_F(Recovery, TheConnectionSceneConnectsInSilenceAndLeadsToTheMenus) {
  App::GoToConnectionRequired();
  EXPECT_EQ(App::State(), App::AppState::FirstConnection);
  ASSERT_TRUE(PlayUntil([] { return App::State() == App::AppState::Menus; }));
  Settle();
  EXPECT_EQ(Connects(), 2);
}

TEST_F(Recovery, ALongPauseReconnectsAndALongerOneBeginsASession) {
  Pause(59);
  EXPECT_EQ(Connects(), 1);
  Pause(61);
  EXPECT_EQ(Connects(), 2);
  EXPECT_TRUE(App::IsFirstSession());
  // 1801 seconds, just over half an hour, begin a new session, while the 61 seconds before only
  // reconnected. The session's length then starts anew and leaves out the pause.
  Pause(30 * 60 + 1);
  EXPECT_FALSE(App::IsFirstSession());
  EXPECT_LT(App::SessionLength(), 5);
}

// The computer has slept under an open window, so nobody told of a pause.
TEST_F(Recovery, ALongSleepReconnectsTooAfterABattleOnceThePlayerIsHome) {
  world.Step(61);
  Settle();
  EXPECT_EQ(Connects(), 2);
  // Set directly, without loading a battle scene, as only the state matters to the check for a
  // long step.
  AppRoot::Get().state = App::AppState::Battle;
  world.Step(61);
  Settle();
  EXPECT_EQ(Connects(), 2);
  // No further time passes here, so the third handshake comes from the sleep during the battle,
  // which was remembered until now.
  AppRoot::Get().state = App::AppState::Menus;
  Settle();
  EXPECT_EQ(Connects(), 3);
}

TEST_F(Recovery, AnOfflineBattlesGainsStayOnlyOnceTheServerHasTakenThem) {
  const int servers = Profile().SoftCurrency(), hard = Profile().HardCurrency();
  // The first report yields false and the second true. After the first connect the 50 are gone
  // again, as the server never took them; after the second they count, and the third must not
  // report again.
  int sent = 0;
  // The gains hold the rewards of the ranks that the score reaches.
  App::ResendMatchEndAtConnect([&] { return Framework::CompletedTask(++sent == 2); },
                               {.softCurrency = 50, .stats = {.Battles = 1, .Score = 5000}});
  Profile().SetSoftCurrency(servers + 50);
  Resync();
  EXPECT_EQ(Profile().SoftCurrency(), servers);

  // What is paid in the same connect comes on top.
  EditPlayer([](Json& player) { player.Remove("tutorials"); });
  // The removed tutorials make this reward due in the same connect as the report, hence 50 + 7 =
  // 57 and the reward of the level reached.
  App::UserProfileData().SetTutorialCurrencyRewards(CurrencyChange(7));
  Resync();
  const LocalAnnex& newLevel = Profile().PlayerLevel()->Reward();
  EXPECT_EQ(Profile().SoftCurrency(), servers + 57 + newLevel.softCurrency);
  EXPECT_EQ(Profile().HardCurrency(), hard + newLevel.hardCurrency);
  EXPECT_EQ(Profile().Stats().Battles, 1);
  Resync();
  EXPECT_EQ(sent, 2);
}

TEST_F(Recovery, AnotherPlayerDoesNotInheritAnUnreportedBattle) {
  bool sent = false;
  // The assignment is meant: it notes the call and also gives the task its result.
  App::ResendMatchEndAtConnect([&] { return Framework::CompletedTask(sent = true); }, {});
  App::ChangeCurrentPlayer(UniqueId::Generate());
  Settle();
  EXPECT_FALSE(sent);
}

TEST_F(Recovery, ACardThatIsTwiceInTheDeckLeavesIt) {
  const auto& cards = Catalogue::Current().powerUpCards;
  const UniqueId twice = IdOf(cards[0]), once = IdOf(cards[1]);
  // Both copies leave, not just the second, and the other card keeps its place: twice, once,
  // twice, empty becomes empty, once, empty, empty.
  EditPlayer(
      [&](Json& player) { player.Set("battleDeck", Json::Array{twice, once, twice, nullptr}); });
  Resync();
  EXPECT_THAT(Profile().BattleDeck(), testing::ElementsAre(nullptr, cards[1], nullptr, nullptr));
}

TEST_F(Recovery, ASlotWithAPieceThatIsNoLongerOwnedIsEmptiedOnTheServer) {
  const Json stale = Json::Array{UniqueId::Generate(), UniqueId::Generate(), UniqueId()};
  for (const char* kind :
       {"equippedPatterns", "equippedDecals", "equippedDrones", "equippedTrails"}) {
    EditPlayer([&](Json& player) { player.Set(kind, stale); });
    Resync();
    // The resync only brings the stale slots to the client. Its correction reaches the server
    // later, so the record is watched until it differs.
    EXPECT_TRUE(AwaitPeer([&] { return server->Player(kPlayer)[kind] != stale; })) << kind;
  }
}

#if __has_feature(address_sanitizer)
TEST_F(Recovery, AHundredReconnectsLeaveNothingBehind) {
  // The log and the list of received requests grow with every connect, so they are emptied before
  // memory is measured.
  const auto reconnect = [&](int times) {
    for (int i = 0; i < times; ++i) Resync();
    log.Clear();
    server->ForgetReceived();
    return __sanitizer_get_current_allocated_bytes();
  };
  // Answers that come in a rush need larger buffers and queues, which go with the next connect. So
  // a single look varies by thousands, but the least of ten hardly does.
  const auto leastHeld = [&] {
    size_t least = reconnect(1);
    for (int look = 1; look < 10; ++look) least = std::min(least, reconnect(1));
    return least;
  };
  const auto countComponents = [&] {
    return world.FindAll<Component>(Search::IncludeInactive).size();
  };
  // Lets buffers and caches grow to their usual size before the first measurement.
  reconnect(10);
  const size_t components = countComponents(), bytes = leastHeld();
  const Ref<User::LocalProfile> old = &Profile();
  // With the ten looks that follow, this makes a hundred connects, so the limit below leaves 16
  // bytes for each.
  reconnect(90);
  const size_t bytesAfter = leastHeld();
  EXPECT_FALSE(old);
  EXPECT_EQ(countComponents(), components);
  // A handler or an object for each would be thousands. What the line happens to hold for a while
  // is up to a thousand.
  EXPECT_LT(static_cast<int64_t>(bytesAfter - bytes), 1600);
}
#endif

}  // namespace
