/*
 * Settles which metagame server the client talks to and as which player. ChooseServer first checks
 * the player's id, then either points the environment at the server from the options or starts a
 * local one and points it there. Use sets the environment and the id, and InstallStandIns replaces
 * billing, sign-in and ads where the server is a local one.
 */
#include "client/servers.h"

#include "app/session.h"
#include "commerce/ads/local/local_ads.h"
#include "commerce/billing/local_billing.h"
#include "engine/storage/files.h"
#include "local_server/shipped.h"
#include "metagame/game_data/local_config.h"
#include "metagame/link/certificate_validator.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "platform/environment/keychain_access.h"
#include "room_server/rooms.h"
#include "social/accounts/local_sign_in.h"

namespace {

namespace Keychain = ZRV::Core::UserSpace::KeychainAccess;

// Replaces the whole list, so the chosen server is the only environment left. An empty `player`
// leaves the login id untouched.
void Use(AppEnvironment environment, const std::string& player) {
  if (!player.empty()) Keychain::UseIdForThisRun(player);
  Service<Environments>().all = {std::move(environment)};
}

// What stands in for outside services. Only the local server knows it, alone or in this program.
void InstallStandIns(LocalBilling::ServerUrl serverUrl) {
  LocalBilling::Install(std::move(serverUrl));
  LocalSignIn::Install();
  ZRV::Modules::LocalAds::Install();
}

}  // namespace

Expected<std::unique_ptr<LocalServer::Server>> ChooseServer(const ClientOptions& options) {
  // The ready-made names are tried before the text is parsed as an id. If neither fits, a text
  // that is not empty is an error, while an empty one just means that no player was named.
  std::optional<UniqueId> id = LocalServer::ReadyPlayerId(options.player);
  if (!id) id = UniqueId::TryParse(options.player);
  if (!options.player.empty() && !id)
    return Failure("--player needs a user id like {}, \"veteran\" or \"battles-N\"",
                   UniqueId::Empty);
  const std::string player = id ? id->ToString() : "";

  if (options.server) {
    const bool tls = !options.pin.empty();
    const Expected<> pinned =
        tls ? Service<MetagameLink::Client::TrustedKeys>().AddFile(options.pin) : Expected<>();
    if (!pinned) return Failure("--pin: {}", pinned.error());
    // Comes before Use, which then sets an id given with --player for this run.
    Keychain::UseIdOfServer(options.server->host, options.server->port);
    Use({LocalizedHost(options.server->host), options.server->port, tls}, player);
    // No other server runs on the players' machines.
    if (options.server->host == "127.0.0.1" || options.server->host == "localhost")
      InstallStandIns([] { return App::GetMetagameHandlerClient().MetagameServerHttpUrl(); });
    // Null is a success here: there is no local server for the caller to hold.
    return nullptr;
  }

  LocalServer::Options local = LocalServer::ShippedOptions();
  local.playersFile = Service<Folders>().data / "players.json";
  local.startsInBackground = true;  // The client reports mistakes in them.
  local.chat = true;
  local.tutorials = true;
  local.testers = true;
  local.playsOnUnsaved = true;
  local.lesson = options.lesson;
  // The rooms get the same definitions as the metagame server, so that both go by the same game
  // data.
  local.rooms = std::make_shared<RoomServer::Rooms>(RoomServer::Rooms::Options{local.definitions});
  auto server = LocalServer::Server::Start(local);
  if (!server) return server;
  Use((*server)->Environment(), player);
  Service<LocalConfig::OwnServer>() = {(*server)->HttpUrl(), !options.lesson.empty()};
  // The address is copied into the function, because `server` itself moves to the caller on return
  // and a reference to it would dangle.
  InstallStandIns([url = (*server)->HttpUrl()] { return url; });
  return server;
}
