// The ground that features stand on, shown with a small feature of this file's own.
#include <set>

#include "engine/net/web_request.h"
#include "engine/storage/files.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"
#include "local_server/latest_time.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/hooks.h"
#include "local_server/world/pages.h"
#include "local_server/world/timers.h"
#include "metagame/link/handshake.h"
#include "metagame/link/message_protocol.h"
#include "metagame/link/transporter.h"
#include "support/metagame/server_test.h"

namespace LocalServer {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Defines a route, a daily tick, two battle hooks and a section of the configuration as static
// objects, and checks through them what the server promises to features: failed work leaves
// nothing behind, state outlasts a restart, and time follows the server's clock. `Almanac` is the
// state they count in, one for each player and a shared one. Most tests run two clients in one
// world, where the second collects its pushes. The last ones work on the stored file or on a
// schedule alone. The hooks run in all battles here, so 13 shots must stay reserved for the
// failure.
constexpr char kGiftPush[] = "clan.clanGiftReceived";

// The same type serves twice: `State` gives a player's own copy, `Shared` the one of the whole
// world. Each gift therefore counts in both the giver's and the shared one.
struct Almanac {
  static constexpr char kKey[] = "test.almanac";

  int gifts = 0, days = 0, shots = 0;
  FIELDS(gifts, days, shots)
};

// The payment comes last, so that a refusal has something to undo.
Json Give(Ledger& giver, const Json& body) {
  Transaction& transaction = giver.transaction;
  // The request names the taker by his public id, while ledgers and pushes go by the id found
  // here.
  const UniqueId taker = transaction.PlayerWith(IdIn(body["to"]));
  const int amount = body["amount"].AsInt();
  // If a giver who has 100 offers 101, the taker has been credited by the time `Take` fails, and
  // the credit must go again.
  Ledger::Add(transaction.LedgerOf(taker).user.hardCurrency, amount);
  ++transaction.Shared<Almanac>().gifts;
  ++giver.State<Almanac>().gifts;
  transaction.Push(taker, kGiftPush, Json::Object{{"amount", amount}});
  // The reminder belongs to the transaction like the rest: it has to vanish with a refused gift
  // and outlast a restart with a successful one.
  transaction.PushAt(giver.now + Hours(1), taker, kGiftPush, Json::Object{{"reminder", true}});
  // This failure is a returned value, while an amount too high fails inside `Take`. Both ways have
  // to undo everything above.
  if (amount == 13) return Refusal{"unlucky"};
  Ledger::Take(giver.user.hardCurrency, amount);
  return {};
}

const Routes kGiftRoutes("test", {{"give", Booked(Give)}});
// Counts the runs of the tick, not the days that have passed.
const Tick kCountDays(kDaily, [](Transaction& tick) { ++tick.Shared<Almanac>().days; });
// Must stay defined before the hook that fails. Objects of one file are constructed in the order
// of their definitions, and a test relies on these shots being counted first.
const OnBattleEnd kCountShots([](Ledger& ledger, const BattleEnd& battle) {
  ledger.State<Almanac>().shots += battle.Count("shotsFired");
});
// It fails after it has changed something of every kind, and after `kCountShots` has run.
const OnBattleEnd kFailAtThirteenShots([](Ledger& ledger, const BattleEnd& battle) {
  // Battles with any other number of shots pass through untouched.
  if (battle.Count("shotsFired") != 13) return;
  Ledger::Add(ledger.user.hardCurrency, 1'000'000);
  // This change goes through the raw record and the others through ledgers, so both views have to
  // be restored.
  ledger.transaction.Record(ledger.user.id).Set("appleId", "a");
  ledger.transaction.LedgerOf(MadeUpPlayers()[0].id).user.hardCurrency = 1'000'000;
  ++ledger.State<Almanac>().gifts;
  ++ledger.transaction.Shared<Almanac>().gifts;
  ledger.transaction.PushToAll(kGiftPush, Json::Object{});
  // The test looks for this text among the server's defects.
  throw InvalidOperationError("unlucky");
});
// Gives the end of the latest weekly period, so the value shows which clock `now` comes from.
const OnConfig kAlmanacSection([](Json& config, DateTime now) {
  config.Set("Almanac", kWeekly.Latest(now).end);
});

// A second client, in the same world as the first.
class TwoClientsTest : public ConnectedTest {
 protected:
  // The id has to be set before the public one can be looked up with it, and the handler bound
  // before the connection is made, so that no push is missed.
  TwoClientsTest() {
    other->id = "5ec2e7aa-2222-4222-8222-222222222222"_id;
    other->publicId = IdIn(server->Player(other->id)["publicId"]);
    otherClient.EventPushReceived.Bind(&otherClient, [this](const std::string&, const Json& data) {
      pushes.push_back(data.ToString());
    });
    ConnectOther();
  }

  void ConnectOther() {
    // Both clients connect with the same environment, so the id is switched for this handshake and
    // then put back. Otherwise a later `Connect` would sign the first client in as the other
    // player.
    Env().SetGUID(other->id.ToString());
    EXPECT_EQ(Await(otherClient.Connect(Env()))->Result(), ConnectionResult::Success);
    otherClient.SetUser(other);
    Env().SetGUID(user->id.ToString());
    // The server pushes only once it has read the end of the handshake.
    Await(otherClient.CallOk({.route = "metagame.userHandler.getInventory"}));
  }
  // `UserKey::None` is for requests that bring a user's id among their own keys.
  bool Ask(std::string route, Json::Object keys = {}, UserKey key = UserKey::UserId) {
    return Await(client.CallOk({.route = route, .keys = std::move(keys), .user = key}))->Result();
  }
  bool GiveOther(int amount) {
    return Ask("test.give", {{"to", other->publicId}, {"amount", amount}});
  }
  // Whatever was pushed before this answer has arrived.
  std::vector<std::string> TakePushes() {
    Await(otherClient.CallOk({.route = "metagame.userHandler.getInventory"}));
    Frames();
    // Empties the list, so each call gives only what has come since the last one.
    return std::exchange(pushes, {});
  }
  int Gold(UniqueId player) { return server->Player(player)["hardCurrency"].AsInt(); }
  // Copies the state out while the transaction lasts. An empty owner stands for the shared
  // almanac.
  Almanac AlmanacOf(UniqueId owner) {
    Almanac almanac;
    server->Transact([&](Transaction& look) { almanac = look.State<Almanac>(owner); });
    return almanac;
  }

  MetagameHandlerClient& otherClient = Add<MetagameHandlerClient>();
  std::shared_ptr<TestUser> other = std::make_shared<TestUser>();
  std::vector<std::string> pushes;
};

TEST_F(TwoClientsTest, WhatOneDoesReachesTheOtherAndOutlastsTheServer) {
  ASSERT_TRUE(GiveOther(30));
  EXPECT_THAT(TakePushes(), ElementsAre(R"({"amount":30})"));

  Restart();
  ConnectOther();
  // Both start with 100, and 30 has changed hands.
  EXPECT_EQ(std::pair(Gold(user->id), Gold(other->id)), std::pair(70, 130));
  EXPECT_EQ(AlmanacOf({}).gifts, 1);
  EXPECT_EQ(std::pair(AlmanacOf(user->id).gifts, AlmanacOf(other->id).gifts), std::pair(1, 0));

  // The reminder is due one hour after the gift: nothing after 59 minutes, one push at 60, and no
  // second one. It was booked before the restart, so it must have been stored.
  PassTime(Minutes(59));
  EXPECT_THAT(TakePushes(), IsEmpty());
  PassTime(Minutes(1));
  EXPECT_THAT(TakePushes(), ElementsAre(R"({"reminder":true})"));
  EXPECT_THAT(TakePushes(), IsEmpty());
}

TEST_F(TwoClientsTest, ARequestThatFailsHalfWayChangesNeither) {
  // Joins both files, so that a write to either of them shows. The one with the changes may not
  // exist.
  const auto stored = [this] {
    return ReadFile(home / "players.json").value() +
           ReadFile(home / "players.json.changes").value_or("");
  };
  const std::string before = stored();
  // 13 is refused by the route itself, 101 because the giver has only 100.
  for (const int amount : {13, 101}) EXPECT_FALSE(GiveOther(amount));
  // Longer than the hour of the reminder, so one left over from a refused gift would show up.
  PassTime(Hours(2));
  EXPECT_THAT(TakePushes(), IsEmpty());
  EXPECT_EQ(stored(), before);
}

TEST_F(TwoClientsTest, ARequestActsOnlyForThePlayerOfItsConnection) {
  constexpr char kRename[] = "metagame.userHandler.setUserNickname";
  // Four attempts: each name of the key with both the private and the public id of the other
  // player.
  for (const char* key : {"userId", "uid"}) {
    for (const UniqueId id : {other->id, other->publicId})
      EXPECT_FALSE(Ask(kRename, {{key, id}, {"name", "Mallory"}}, UserKey::None));
  }
  EXPECT_FALSE(Ask("metagame.userHandler.getUser", {{"userId", MadeUpPlayers()[0].id}}));

  // Signs in anew without the player's id. The rename must fail on that connection as well.
  Env().ClearGUID();
  ASSERT_EQ(Connect(), ConnectionResult::Success);
  EXPECT_FALSE(Ask(kRename, {{"name", "Mallory"}}));
  for (const UniqueId id : {user->id, other->id})
    EXPECT_NE(server->Player(id)["name"], Json("Mallory"));
}

// The client has settled by then what the old line has lost.
TEST_F(TwoClientsTest, WhatAnOldLineStillBringsAfterANewHandshakeChangesNothing) {
  using namespace MetagameLink::Client;
  // Uses the transport alone, so the two steps of the handshake are sent by hand and the line
  // stays open beside the client's.
  Transporter old({"127.0.0.1", server->Port()}, [] {});
  old.send(PackageType::PKG_HANDSHAKE,
           HandShakeService::Request(Json::Object{{"userId", user->id}}));
  old.send(PackageType::PKG_HANDSHAKE_ACK);
  // The two clients of the fixture account for the first two handshakes.
  AwaitRequest("handshake", 3);
  // From here on the player has a newer connection, and the old line must no longer act for him.
  ASSERT_EQ(Connect(), ConnectionResult::Success);
  const Json gift = Json::Object{{"to", other->publicId}, {"amount", 5}};
  old.send(PackageType::PKG_DATA, MessageProtocol().encode("test.give", 1, gift).value());
  EXPECT_TRUE(Ask("metagame.userHandler.getInventory"));
  // Had the gift counted, it would be 95 and 105.
  EXPECT_EQ(std::pair(Gold(user->id), Gold(other->id)), std::pair(100, 100));
}

TEST_F(TwoClientsTest, AnUnknownRouteIsRefusedAndReported) {
  EXPECT_FALSE(Ask("metagame.userHandler.getUsr"));
  EXPECT_THAT(server->TakeDefects(), ElementsAre(HasSubstr("getUsr")));
}

TEST_F(TwoClientsTest, OnlyTestersFillTheirOwnBankAndPass) {
  const std::string bank = "metagame.userHandler.giveBankLoad",
                    pass = "metagame.metagameHandler.upadteMilitaryMerit";
  // The whole record is compared, so a change anywhere in it would show.
  const auto before = server->Player(user->id);
  EXPECT_FALSE(Ask(bank, {{"bankLoad", 50}}));
  EXPECT_FALSE(Ask(pass, {{"category", 0}, {"score", 50}}));
  EXPECT_EQ(server->Player(user->id), before);
}

TEST_F(TwoClientsTest, TicksAndTheConfigurationGoByTheServersClock) {
  for (const TimeSpan span : {Hours(11), Hours(1), Days(400)}) {
    // Called for the transaction it makes, which comes before the time moves on. The result is
    // dropped.
    AlmanacOf({});
    PassTime(span);
  }
  // The last leap alone spans 400 days, yet the total is three: the tick runs once after it and
  // doesn't make up for each day.
  EXPECT_EQ(AlmanacOf({}).days, 3);

  const auto request = WebRequest::Fetch({.url = server->HttpUrl("/config")});
  ASSERT_TRUE(AwaitPeer([&] { return request->IsDone(); }));
  // The week's end lies where the 400 days have led, not near the system's date.
  EXPECT_EQ(Json::Parse(request->Response().body).value()["Almanac"], Json(DateTime(2027, 2, 15)));
}

TEST_F(TwoClientsTest, AnOfflineBattleEndsOnceHoweverOftenItIsReported) {
  const auto report = [&](UniqueId id) {
    const Json result =
        Json::Object{{"reportId", id}, {"results", Json::Object{{"shotsFired", 2}}}};
    // A repeated report is answered with success too, although it no longer counts.
    EXPECT_TRUE(Ask("metagame.metagameHandler.offlineMatchEnded", {{"result", result}}));
  };
  // The two constants serve merely as different fixed ids. The first is reported again after a
  // restart, so the server must have stored which reports it has seen.
  report(UniqueId::NamespaceDNS);
  Restart();
  ASSERT_EQ(Connect(), ConnectionResult::Success);
  report(UniqueId::NamespaceDNS);
  report(UniqueId::NamespaceURL);
  EXPECT_EQ(server->Player(user->id)["totalBattles"], Json(2));
  // Two battles with 2 shots each. Had the repetition counted, there would be 3 battles and 6
  // shots.
  EXPECT_EQ(AlmanacOf(user->id).shots, 4);
}

TEST_F(TwoClientsTest, AnOfflineBattleBringsNoMoreThanASoundClientClaims) {
  const auto report = [](int packs, int score, int deaths, int others) {
    Json results = Json::Object{{"score", score}, {"deaths", deaths}, {"win", true}};
    for (const char* key : {"softPacks", "hardPacks", "gasPacks", "scorePacks"})
      results.Set(key, packs);
    for (const char* key : {"kills", "integral", "rarePowerupsUsed", "epicPowerupsUsed"})
      results.Set(key, others);
    return Json::Object{{"result", Json::Object{{"results", results}}}};
  };
  constexpr char kRoute[] = "metagame.metagameHandler.offlineMatchEnded";
  // These figures are the most that the server is expected to credit: 6 packs of each kind, a
  // score of 1000, 10 deaths and nothing of the rest. Whoever changes a ceiling has to change it
  // here too.
  EXPECT_TRUE(Ask(kRoute, report(6, 1000, 10, 0)));
  Await(otherClient.CallOk({.route = kRoute, .keys = report(INT_MAX, INT_MAX, INT_MAX, INT_MAX)}));
  const Json own = server->Player(user->id), boaster = server->Player(other->id);
  // The boaster must end up exactly where the first player does. As `totalBattles` is among the
  // keys, his report has to be cut down, not thrown out.
  for (const char* key : {"softCurrency", "hardCurrency", "energy", "totalScore", "leagueScore",
                          "totalDeaths", "totalKills", "tokenCollection", "totalBattles"})
    EXPECT_EQ(boaster[key], own[key]) << key;
}

TEST_F(TwoClientsTest, AHookThatFailsLeavesNothingBehindAndTheRestCountsOnce) {
  const Json result = Json::Object{{"results", Json::Object{{"shotsFired", 13}}}};
  // Taken before the battle, since the failing hook changes this player's currency too.
  const Json madeUp = server->Player(MadeUpPlayers()[0].id);
  // The failure of a hook stays with the server, and the client still gets its success.
  EXPECT_TRUE(Ask("metagame.metagameHandler.offlineMatchEnded", {{"result", result}}));
  EXPECT_THAT(server->TakeDefects(), ElementsAre(HasSubstr("unlucky")));

  const Json record = server->Player(user->id);
  EXPECT_EQ(record["totalBattles"], Json(1));
  // The count of the earlier hook survives the undoing of the later one, and isn't doubled by a
  // second run.
  EXPECT_EQ(AlmanacOf(user->id).shots, 13);
  // Only an upper bound, since the battle itself may pay something.
  EXPECT_LT(record["hardCurrency"].AsInt(), 1'000'000);
  EXPECT_NE(record["appleId"], Json("a"));
  EXPECT_EQ(server->Player(MadeUpPlayers()[0].id), madeUp);
  // Neither count can be negative here, so a sum of 0 means that both are 0.
  EXPECT_EQ(AlmanacOf(user->id).gifts + AlmanacOf({}).gifts, 0);
  EXPECT_THAT(TakePushes(), IsEmpty());
}

TEST_F(TwoClientsTest, TheLedgerAndTheRecordSeeEachOthersChanges) {
  server->Transact([&](Transaction& change) {
    Ledger& ledger = change.LedgerOf(user->id);
    ledger.user.hardCurrency = 1;
    Json& record = change.Record(user->id);
    // Reads through the record the 1 just written through the ledger, and stores 2.
    record.Set("softCurrency", record["hardCurrency"].AsInt() + 1);
    record.Set("appleId", "a");
    // Asks for the ledger again to see the 2 from the record, then writes 3 through the older
    // reference, which must still be valid.
    ledger.user.energy = change.LedgerOf(user->id).user.softCurrency + 1;
  });
  const Json record = server->Player(user->id);
  EXPECT_EQ(Json(Json::Array{record["hardCurrency"], record["softCurrency"], record["energy"],
                             record["appleId"]})
                .ToString(),
            R"([1,2,3,"a"])");
}

TEST_F(TwoClientsTest, MadeUpPlayersDifferAndKeepTheirChanges) {
  // Even a player whom nobody plays can be given something, and the server has to keep that beyond
  // a restart.
  ASSERT_TRUE(Ask("test.give", {{"to", MadeUpPlayers()[7].publicId}, {"amount", 5}}));
  const Json changed = server->Player(MadeUpPlayers()[7].id);
  Restart();
  EXPECT_EQ(server->Player(MadeUpPlayers()[7].id), changed);

  std::map<std::string, std::set<std::string>> seen;
  server->Transact([&](Transaction& look) {
    // Only the two players of the clients count as real, although the gift has changed a made-up
    // one.
    EXPECT_EQ(look.RealPlayers().size(), 2);
    for (const MadeUpPlayer& player : MadeUpPlayers()) {
      for (const char* key : {"name", "leagueId"})
        seen[key].insert(look.Peek(player.id)[key].AsString());
    }
  });
  // Sets drop duplicates, so this holds only if 120 different names occur. In the same way the
  // players have to spread over 15 leagues.
  EXPECT_EQ(seen["name"].size(), 120);
  EXPECT_EQ(seen["leagueId"].size(), 15);
}

// The first server has the latest time of the home, and the next one only the system's date.
TEST_F(LocalServerTest, TheTimeOfAHomeNeverGoesBackAndPassesWhileItIsClosed) {
  const auto file = home / "players.json";
  // `closed` is how many days ago the first server has ended; without it, it was an older version.
  const auto timeAfter = [&](DateTime latest, std::optional<double> closed) {
    Restart();
    server->SetTime(latest);
    // Gives the server something to store after its time has been set.
    server->Transact([](Transaction& change) { ++change.Shared<Almanac>().gifts; });
    // The server has to be gone before the file is edited, or it could write over the changes.
    server.reset();
    Json stored = Json::Parse(ReadFile(file).value()).value(), shared = stored["shared"];
    auto last = FromJson<LatestTime>(shared[LatestTime::kKey]).value();
    // Moves the stored date back, or forward if `closed` is negative. Without a number the date is
    // left at its default.
    last.systemDate = closed ? last.systemDate.AddDays(-*closed) : DateTime();
    WriteFile(file, stored.Set("shared", shared.Set(LatestTime::kKey, WriteJson(last))).ToString())
        .value();
    Options options = ShippedOptions();
    options.playersFile = file;
    const auto next = Server::Start(options).value();
    DateTime time;
    next->Transact([&](Transaction& look) { time = look.now; });
    return time;
  };
  const DateTime system = SystemUtcNow(), ahead = system.AddDays(400);
  // Time spent closed is added to the home's latest time, but at most 30 days of it and never less
  // than none: 1 day adds 1, 3000 add 30, -400 add nothing. In the last case the home is 400 days
  // behind and closed for one, which still leaves it behind the system's date, so that date wins.
  const struct {
    DateTime latest;
    std::optional<double> closed;
    DateTime expected;
  } kCases[] = {{ahead, 0, ahead},
                {ahead, 1, ahead.AddDays(1)},
                {ahead, 3000, ahead.AddDays(30)},  // The system's date was far behind.
                {ahead, -400, ahead},              // It was ahead.
                {ahead, {}, ahead},
                {system.AddDays(-400), 1, system}};
  for (const auto& [latest, closed, expected] : kCases) {
    const DateTime time = timeAfter(latest, closed);
    EXPECT_GE(time, expected) << closed.value_or(-1);
    // The clock runs on during the test, so the time may lie up to half a day above the expected
    // one.
    EXPECT_LT(time, expected.AddDays(0.5)) << closed.value_or(-1);
  }
}

TEST_F(LocalServerTest, APlayerOfWhomOnlyAPartIsLeftIsMadeWhole) {
  const UniqueId id = "5ec2e7aa-3333-4333-8333-333333333333"_id;
  // Stops the server before its file is replaced, so that the next one starts from the new
  // contents.
  server.reset();
  // Two fields are all that is left. Even the id is found only in the key under which they are
  // stored.
  const Json rest = Json::Object{{"softCurrency", 77}, {"name", "Ada"}};
  ASSERT_TRUE(
      WriteFile(home / "players.json", Json(Json::Object{{id.ToString(), rest}}).ToString()));
  Restart();
  // A player under a fresh id shows what a whole one looks like.
  const Json player = server->Player(id), sound = server->Player(UniqueId::Generate());
  EXPECT_EQ(IdIn(player["id"]), id);
  // Compares the number of fields, since values such as the id must differ between the two.
  EXPECT_EQ(player.Members().size(), sound.Members().size());
  EXPECT_EQ(player["levelId"], sound["levelId"]);
  EXPECT_EQ(player["tanks"], sound["tanks"]);
  // What was left must survive, and not be replaced by a new player's values.
  EXPECT_EQ(player["softCurrency"], Json(77));
  EXPECT_EQ(player["name"], Json("Ada"));
}

TEST(Calendar, TellsTheEditionOfAnyMoment) {
  // An edition starts every Saturday at midnight and lasts until Monday. The start belongs to it
  // and the end doesn't: the 10th at 0:00 is running, the 12th at 0:00 is over, and one second
  // before the 10th the latest start is still the 3rd.
  constexpr Schedule kWeekend{.every = Days(7), .lasts = Days(2), .offset = Days(5)};
  const struct {
    DateTime now, latestStart;
    bool running;
  } kCases[] = {{DateTime(2026, 1, 10), DateTime(2026, 1, 10), true},
                {DateTime(2026, 1, 9, 23, 59, 59), DateTime(2026, 1, 3), false},
                {DateTime(2026, 1, 12), DateTime(2026, 1, 10), false},
                {DateTime(1999, 12, 26), DateTime(1999, 12, 25), true}};
  for (const auto& [now, latestStart, running] : kCases) {
    const Period latest = kWeekend.Latest(now), next = kWeekend.Next(now);
    EXPECT_EQ(latest.start, latestStart) << now.ToString();
    // Between two editions it gives the coming one: on the 12th that is the 17th, seven days after
    // the latest start.
    EXPECT_EQ(kWeekend.RunningOrNext(now).start, running ? latestStart : latestStart.AddDays(7));
    // Turns go round from edition to edition: 0, 1, 2 and then 0 again.
    EXPECT_EQ(next.Turn(3), (latest.Turn(3) + 1) % 3);
    // Neighbouring editions need different ids, or what is stored under one would be taken for the
    // other's.
    EXPECT_NE(next.Id("war"), latest.Id("war"));
  }
}

}  // namespace
}  // namespace LocalServer
