/*
 * Sends pushes from the local server and checks what the app makes of them: which events are
 * raised, what changes in the clan war, what a battle listener is told and when the app connects
 * again. Push returns once the log tells of the route's arrival, so a test can check right after
 * it. Handlers bound through Hear write to one shared list, which shows the order of events as
 * well as the absence of one.
 */
#include "app/overlays.h"
#include "app/overlays/connecting.h"
#include "app/push_events.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "metagame/records/clans/clan_war.h"
#include "metagame/session/room_info.h"
#include "social/clans/clan_state.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"

namespace {

constexpr UniqueId kClan = "c1a9c1a9-0000-4000-8000-000000000001"_id;

struct Pushes : GarageTest {
  // The log line is counted before sending because earlier pushes leave the same line: after two
  // pushes the third waits for a count above 2. A failed ASSERT here ends only this helper, and
  // the test body goes on.
  void Push(std::string_view route, const Json& data = Json::Object{}) {
    const int before = log.Count("push route received");
    server->Push(route, data);
    ASSERT_TRUE(AwaitPeer([&] { return log.Count("push route received") > before; })) << route;
  }
  void PushText(std::string_view route, std::string_view json) {
    Push(route, Json::Parse(json).value());
  }
  // Takes events of different argument types, as the handler ignores what it is told. The name is
  // copied into the handler, so it outlives the caller's string.
  void Hear(auto& event, std::string name) {
    event.Bind(&App::GetInstance(), [this, name] { heard.push_back(name); });
  }

  std::vector<std::string> heard;
};

TEST_F(Pushes, EachRouteRaisesItsEventAndNoOther) {
  const std::pair<const char*, Event<const Json&>*> plain[] = {
      {"party.update", &App::PartyUpdated()},
      {"team.update", &App::TeamUpdated()},
      {"syncBattle.start", &App::SyncBattleStart()},
      {"gashapon.prize", &App::GashaponPrizeUpdated()},
      {"gashapon.prize.luck", &App::GashaponPrizeUpdatedForLuck()},
      {"championship.msg", &App::ChampionshipUpdated()},
      {"web.pay", &App::WebPayUpdated()}};
  // These events are bound one by one; BattleStart, for one, hands over a room and not Json, so it
  // does not fit the array above.
  std::vector<std::string> routes{"chest.deliver", "clan.match", "clanwar.setParticipation",
                                  "team.startBattle", "battle.start"};
  Hear(App::HandleChestDeliveredByPush(), routes[0]);
  Hear(App::ClanWarUpdated(), routes[1]);
  Hear(App::ClanWarParticipationUpdated(), routes[2]);
  Hear(App::TeamStartBattle(), routes[3]);
  Hear(App::BattleStart(), routes[4]);
  // Appending while binding keeps routes in the order in which they are pushed below. The vector
  // may move its strings as it grows, which does no harm since Hear has its own copy.
  for (const auto& [route, event] : plain) Hear(*event, routes.emplace_back(route));

  for (const std::string& route : routes)
    PushText(route, R"({"participating": true, "action": {}})");
  // Twelve routes must give exactly twelve names in the same order, so a second event for one
  // route fails here just as a missing one does.
  EXPECT_EQ(heard, routes);
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(Pushes, ThoseOfTheClanReachItsManagers) {
  server->AnswerUnknownWithSuccess();
  for (const char* route : {"clan.clanChestReceived", "clan.clanGiftReceived",
                            "clan.clanHelpChange", "clan.update", "clan.notice"})
    PushText(route, R"({"action": {}})");
  EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(Pushes, AnUnknownOrMalformedOneChangesNothing) {
  Hear(App::ClanWarUpdated(), "war");
  Hear(App::BattleStart(), "battle");
  // Raised at the client directly, not sent by the server. Only the capitals differ from the known
  // party.update, so routes are matched by case.
  App::GetMetagameHandlerClient().EventPushReceived.Raise("Party.Update", {});
  EXPECT_EQ(log.Count("Unknown push route received: Party.Update"), 1);
  PushText("clan.match", R"({"clanWar": {"clanScore": []}})");
  PushText("battle.start", R"({"action": {"mapId": "nonsense"}})");
  PushText("syncbattle.update", R"({"action": {}})");
  EXPECT_THAT(heard, testing::IsEmpty());
}

TEST_F(Pushes, ASyncBattleUpdateIsMergedIntoTheWar) {
  PushText("clan.match", R"({"isWarBattleDay": true, "clanWar": {"clanScore": 5}})");
  EXPECT_TRUE(App::ClanWarDate()->isWarBattleDay);
  for (const bool ready : {false, true}) {
    const Json state = Json::Object{{"clanId", kClan}, {"ready", ready}};
    Push("syncbattle.update",
         Json::Object{{"action", Json::Object{{"joinStates", Json::Array(1, state)}}}});
    // The second update finds the clan's entry from the first and must change it, not add another.
    ASSERT_EQ(App::ClanWar()->syncBattle->joinStates.size(), 1);
    EXPECT_EQ(App::ClanWar()->syncBattle->joinStates[0].ready, ready);
  }
  EXPECT_EQ(App::ClanWar()->clanScore, 5);
}

TEST_F(Pushes, ABattlesStartTellsTheRoom) {
  MetagameRoomInfo room;
  App::BattleStart().Bind(&App::GetInstance(), [&](const MetagameRoomInfo& told) { room = told; });
  Push(
      "battle.start",
      Json::Object{
          {"action",
           Json::Object{{"host", "127.0.0.1"}, {"port", 7777}, {"mapId", ""}, {"modeId", kClan}}}});
  EXPECT_TRUE(room.IsValid());
  EXPECT_EQ(std::tuple(room.Port, room.MapId, room.ModeId), std::tuple(7777, UniqueId(), kClan));
  // An action that is no object still raises the event, but with an invalid room. Without the
  // event the valid room from the first push would remain.
  PushText("battle.start", R"({"action": "soon"})");
  EXPECT_FALSE(room.IsValid());
}

TEST_F(Pushes, TwoOfThemReconnect) {
  const Def<PlayData> play = Catalogue::Current().playDatas[0];
  Push("singleLifeBattle.ended", Json::Object{{"action", Json::Object{{"mapId", IdOf(play)}}}});
  EXPECT_THAT(ui::Driver(world).TextOf(world.FindFirst<ConnectingAfterBattle>(), "_messageLabel"),
              testing::HasSubstr(play->Name()));
  // The first reconnect must be over before the second push, so that each makes its own handshake:
  // one from signing in and two from here give 3.
  Settle();
  Push("game.newVersion");
  EXPECT_EQ(App::Connecting(), 1);
  EXPECT_FALSE(world.FindFirst<ConnectingAfterBattle>());
  Settle();
  EXPECT_EQ(server->Received("handshake").size(), 3);
}

}  // namespace
