/*
 * Keeps a test's world, its local server and its client in step. Restart turns the fixture's
 * fields into options for a fresh server, PassTime sets both clocks, and AwaitRequest waits for
 * what the server has received. ConnectedTest adds a user and connects in its constructor.
 */
#include "support/metagame/server_test.h"

#include "local_server/world/pauses.h"
#include "metagame/link/certificate_validator.h"

void LocalServerTest::Restart(std::optional<LocalServer::Identity> tls) {
  LocalServer::Options options = LocalServer::ShippedOptions();
  options.tls = tls;
  options.playersFile = home / "players.json";
  options.bundles = home / "bundles";
  options.rooms = rooms;
  options.keepsRequests = true;
  options.publishesDefinitions = publishesGameData;
  options.limits = limits;
  options.playsOnUnsaved = playsOnUnsaved;
  options.chat = chat;
  options.tutorials = tutorials;
  options.lesson = lesson;
  options.time = Time::Device().Utc();
  // The defects go with the old server, so they are checked first. It is then destroyed before the
  // next one starts on the same players file.
  ExpectNoDefects();
  server.reset();
  server = LocalServer::Server::Start(options).value();
  server->Transact([](auto&) { Service<LocalServer::Pauses>().areSkipped = true; });
  Service<Environments>().all = {server->Environment()};
  if (tls) Service<MetagameLink::Client::TrustedKeys>().Add(tls->certificate).value();
}

void LocalServerTest::ExpectNoDefects() {
  if (server) EXPECT_THAT(server->TakeDefects(), testing::IsEmpty());
}

void LocalServerTest::PassTime(TimeSpan span) {
  // Computed once, so that both clocks get exactly the same date.
  const DateTime later = Time::Device().Utc() + span;
  world.clock.SetDevice(later);
  server->SetTime(later);
}

Json LocalServerTest::AwaitRequest(std::string_view route, size_t count) {
  const bool came = AwaitPeer([&] { return server->Received(route).size() >= count; });
  EXPECT_TRUE(came) << "The server never got " << route;
  // `count` starts at one. After a timeout an empty Json is returned instead of reading past the
  // end.
  return came ? server->Received(route)[count - 1] : Json();
}

ConnectedTest::ConnectedTest() {
  user->publicId = UniqueId::Parse(server->Player(user->id)["publicId"].AsString());
  Env().SetGUID(user->id.ToString());
  client.ProfileUpdateFailed.Bind(
      &client, [this](const std::string& route) { failedRoutes.push_back(route); });
  EXPECT_EQ(Connect(), ConnectionResult::Success);
}

ConnectionResult ConnectedTest::Connect() {
  const ConnectionResult result =
      Await(client.Connect(Env()))->ResultOr(ConnectionResult::ConnectionError);
  client.SetUser(user);
  return result;
}
