// The whole client on the local server, as a player of the real game meets it.
#include "app/overlays.h"
#include "app/root/app_root.h"
#include "battle/battle_host.h"
#include "battle/records/match_end_info.h"
#include "data/catalogue.h"
#include "engine/storage/files.h"
#include "local_server/game_data/game_data.h"
#include "local_server/world/hooks.h"
#include "local_server/world/pages.h"
#include "metagame/records/mapping.h"
#include "platform/remote_config/remote_config.h"
#include "support/game/game_test.h"

namespace {

using testing::IsEmpty;

// Being a global, the hook is in place before the tests run. It puts the day of the server's clock
// into the config, which lets a test see whether the config on the client follows the time.
const LocalServer::OnConfig kTodaySection([](Json& config, DateTime now) {
  config.Set("Today", now.Date());
});

// "path: date" for each date in `json` that `accepts` turns down. The year 2100 stands for "never".
void ListDates(const Json& json, const std::string& path,
               const std::function<bool(DateTime)>& accepts, std::vector<std::string>& refused) {
  // Objects add ".key" to the path and lists add "[]". A date under "b" in a list "a" is reported
  // as "config.a[].b: " and its text when the path began as "config".
  for (const auto& [key, value] : json.Members())
    ListDates(value, path + "." + key, accepts, refused);
  for (const Json& item : json.Items()) ListDates(item, path + "[]", accepts, refused);
  const std::string& text = json.AsString();
  // Ten characters are taken as a day without a time and get midnight UTC. Text that does not
  // parse as a date is passed over.
  const auto date = DateTime::Parse(text.size() == 10 ? text + "T00:00:00Z" : text);
  if (date && date->IsSet() && date->Year() < 2100 && !accepts(*date))
    refused.push_back(path + ": " + text);
}

TEST_F(VeteranTest, StartsInTheGarageWithATroopAndTheGameData) {
  EXPECT_GE(Profile().Level(), 10);
  EXPECT_EQ(Profile().EquippedTankCount(), 3);
  EXPECT_EQ(log.Count("Metagame injected (new hash)"), 1);
  // A member of the user record that the client skipped would be logged, so none may be.
  EXPECT_EQ(log.Count("Skipped in the user record"), 0);
  EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(AppTest, APlayerCanStartAtAnyNumberOfBattles) {
  SignInAs({.battles = 10});
  EXPECT_EQ(Profile().Stats().Battles, 10);
  EXPECT_EQ(Profile().Level(), 5);
  // Beside the sign-in, the id of the ready player is looked up as well and has to lead to the
  // same number of battles.
  EXPECT_EQ(LocalServer::ReadyPlayerWith(*LocalServer::ReadyPlayerId("battles-10"))->battles, 10);
}

TEST_F(VeteranTest, FindsTheWorldRunningAfter400Days) {
  PassTime(TimeSpan::FromDays(400));
  server->ForgetReceived();
  Resync();
  // The expected outcome is that the three seconds run out: the client must not start to connect
  // again by itself. The single handshake checked next is that of Resync.
  EXPECT_FALSE(PlayUntil([] { return App::Connecting() != 0; }, 3));
  EXPECT_EQ(server->Received("handshake").size(), 1);
  EXPECT_THAT(log.Errors(), IsEmpty());

  const DateTime now = Time::Device().Utc();
  EXPECT_EQ(ZRV::Modules::RemoteConfig::Get<DateTime>("Today"), now.Date());
  const auto reset = DateTime::Parse(server->Player(kPlayer)["nextLeagueReset"].AsString());
  // The next reset lies in the future but at most a week ahead, so it has moved along with the 400
  // days.
  EXPECT_TRUE(reset > now && reset <= now.AddDays(7));

  std::vector<std::string> stale;
  // 400 days have passed, so a date fixed around the start is now about 400 days old and fails the
  // limit of 200. Dates that are worked out from `now` stay within it.
  const auto near = [now](DateTime date) { return std::abs((date - now).TotalDays()) < 200; };
  server->Transact([&](LocalServer::Transaction&) {
    ListDates(HandlerResponses::WriteGameData(LocalServer::GameDataAt(now)), "game data", near,
              stale);
    ListDates(LocalServer::ConfigAt(now), "config", near, stale);
  });
  EXPECT_THAT(stale, IsEmpty());
}

TEST_F(GarageTest, AnOfflineBattleWhoseAnswerWasLostIsPaidOnce) {
  constexpr char kReport[] = "metagame.metagameHandler.offlineMatchEnded";
  // The first report reaches the server but its answer is lost, so the client cannot tell that the
  // battle was counted and sends it again.
  server->Next(kReport, Mishap::Drop);
  Profile().SetStats({.Battles = 1});
  BattleHost::Current().OfflineMatchEnd(std::make_shared<TankNetwork::MatchEndUserInfo>());
  ASSERT_TRUE(PlayUntil([&] { return server->Received(kReport).size() == 2; }));
  Settle();

  const Json record = server->Player(kPlayer);
  // The server has seen two reports and still counts one battle. In the next line the money on
  // both sides has to agree too, so the repeat was not paid on either.
  EXPECT_EQ(record["totalBattles"], Json(1));
  EXPECT_EQ(record["softCurrency"], Json(Profile().SoftCurrency()));
}

TEST_F(AppTest, ContentNeverSaysWhen) {
  std::vector<std::string> dates;
  for (const char* folder : {"definitions", "server"}) {
    // With the error code a folder that does not exist gives an empty walk instead of an
    // exception.
    std::error_code noFolder;
    for (const auto& file : std::filesystem::recursive_directory_iterator(
             Service<Folders>().assets / folder, noFolder)) {
      if (file.path().extension() != ".json") continue;
      ListDates(
          Json::Parse(ReadFile(file).value()).value(), file.path().filename(),
          [](DateTime) { return false; }, dates);
    }
  }
  EXPECT_THAT(dates, IsEmpty());
}

}  // namespace
