/*
 * Drives the app's request functions against a local server and checks what they send, what they
 * give back and what they leave in the profile. An answer is set up before the call, and
 * afterwards `Sent` turns the last body on the route into a short text to compare. Answers arrive
 * asynchronously, so the tests wait for the call to end before they look at the profile or the
 * result.
 */
#include "app/requests/accounts.h"
#include "app/requests/check_in.h"
#include "app/requests/chests.h"
#include "app/requests/clan_store.h"
#include "app/requests/clans.h"
#include "app/requests/exchanges.h"
#include "app/requests/matchmaking.h"
#include "app/requests/missions.h"
#include "app/requests/parties.h"
#include "app/requests/purchases.h"
#include "app/requests/rankings.h"
#include "app/requests/tournaments.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "data/catalogue.h"
#include "data/tokens/token_kinds.h"
#include "events/pve/commander_replica_manager.h"
#include "profile/inventory/inventory.h"
#include "support/game/game_test.h"

namespace {

constexpr UniqueId kA = "00000000-0000-4000-8000-00000000000a"_id,
                   kB = "00000000-0000-4000-8000-00000000000b"_id;

struct Facade : GarageTest {
  Facade() {
    server->AnswerUnknownWithSuccess();
    Profile().SetEnergy(7);
    Profile().SetHardCurrency(100);
    // The tests below have requests refused on purpose, so the failure event starts without
    // handlers.
    client.ProfileUpdateFailed.Clear();
  }

  // The last body on a route as "key=value key=value", with short marks for the ids.
  std::string Sent(const std::string& route) {
    std::vector<std::string> keys;
    const std::vector<Json> bodies = server->Received("metagame." + route);
    // Gives a readable mismatch when no request came, and keeps `back()` from being called on an
    // empty list.
    if (bodies.empty()) return "nothing";
    for (const auto& [key, value] : bodies.back().Members()) {
      if (key != "accessToken")
        keys.push_back(key + "=" +
                       (value.IsNumber() ? fmt::to_string(value.AsDouble())
                                         : Replace(value.ToString(), "\"", "")));
    }
    // The ids are replaced in the joined text, so they are also found inside nested values.
    std::string text = fmt::to_string(fmt::join(keys, " "));
    for (const auto& [mark, id] :
         {std::pair{"$P", kPlayer}, {"$U", Profile().PublicId()}, {"$A", kA}, {"$B", kB}})
      text = Replace(text, id.ToString(), mark);
    return text;
  }
  void Answer(const std::string& route, std::string_view json) {
    server->Answer("metagame." + route, Json::Parse(json).value());
  }

  MetagameHandlerClient& client = App::GetMetagameHandlerClient();
};

TEST_F(Facade, ASearchNamesWhatIsChosenAndTellsWhyItWasRefused) {
  const std::string route = "metagameHandler.getRoomServer";
  // The region and the commander aren't arguments of `FindMatch`; it picks them up from the client
  // and the commander manager.
  client.ChosenRegion = "eu";
  App::CommanderReplicaManager().CommanderId = kA;
  Answer(route, R"({"success": true, "jid": "j"})");
  const AsyncRoomResponse accepted = Await(App::FindMatch(kA, kB))->Result();
  EXPECT_EQ(Sent(route), "uid=$P modeId=$A mapId=$B energy=7 region=eu commanderId=$A");
  EXPECT_EQ(std::tuple(accepted.Success, accepted.Jid, accepted.Error.Empty()),
            std::tuple(true, "j", true));

  // The refusal doesn't fault the task. It comes back as a result without success, with this code
  // turned into the bot flag error.
  server->On("metagame." + route, [](LocalServer::Call&) {
    return LocalServer::Refusal{"bot", 451};
  });
  const AsyncRoomResponse refused = Await(App::FindMatch(kA, kB))->Result();
  EXPECT_FALSE(refused.Success);
  EXPECT_TRUE(refused.Error.HasCustomError(HandlerErrorCode::BotFlag));
}

TEST_F(Facade, AnExchangeTakesWhatTheServerTook) {
  const Def<TankTokenData> token = MakeDefinition<TankTokenData>();
  token->SetConversionType("tankShredCurrency");
  token->SetConversionRates(10);
  Profile().Inventory().Add(token->GetItem(), 30);
  const auto exchange = [&](int taken) {
    // Stays empty until the callback runs, which tells a callback that never came from a gain of
    // 0.
    std::optional<int> gained;
    server->Answer("metagame.teamHandler.exchangeToken", Json::Object{{"conversionNum", taken}});
    App::ExchangeToken(token, 30, [&](int shreds) { gained = shreds; });
    EXPECT_TRUE(AwaitPeer([&] { return gained.has_value(); }));
    return std::tuple(gained, Profile().TankShredCurrency(),
                      Profile().Inventory().GetAmount(token->GetItem()));
  };
  // With nothing taken the callback gets -1 and all 30 tokens stay, which the next exchange relies
  // on.
  EXPECT_EQ(exchange(0), std::tuple(-1, 0, 30));
  // At 10 tokens for a shred, 25 taken tokens give 25 / 10 = 2 shreds, and 30 - 25 = 5 tokens
  // remain.
  EXPECT_EQ(exchange(25), std::tuple(2, 2, 5));
}

TEST_F(Facade, AFailedRefreshKeepsTheTournaments) {
  const auto refresh = [&] {
    App::UpdateTournaments();
    EXPECT_TRUE(AwaitPeer([&] { return !client.AwaitsServer(); }));
    return Profile().Tournaments();
  };
  const auto fetched = refresh();
  EXPECT_TRUE(fetched);
  // Refuses the next request on this route, so the second refresh has no new list to store.
  server->Next("metagame.tournamentHandler.getTournaments", Mishap::Refuse);
  EXPECT_EQ(refresh(), fetched);
}

}  // namespace
