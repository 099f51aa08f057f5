/*
 * Gives the remote configuration a getter that answers with text fetched earlier, or keeps its
 * callback until `Fetch` brings the first text. The two meet in the `ConfigSource` service.
 * `Getter` must run before `Fetch`, which otherwise finds `inUse` false and returns at once.
 */
#include "metagame/game_data/local_config.h"

#include "engine/net/web_request.h"

namespace LocalConfig {
namespace {

using ZRV::Modules::RemoteConfig;

struct ConfigSource {
  bool inUse = false;
  // What was fetched last; none before the first connect.
  std::optional<std::string> text;
  RemoteConfig::Done waiting;
};

void GetFetchedConfig(const ZRV::Modules::SecureNetworking::Target&, RemoteConfig::Done done) {
  ConfigSource& source = Service<ConfigSource>();
  if (source.text) return done(true, *source.text);
  source.waiting = std::move(done);
}

}  // namespace

RemoteConfig::ClientGet Getter() {
  const bool inUse =
      ZRV::Modules::ModuleData::Shared<ZRV::Modules::RemoteConfigData>().host.empty();
  Service<ConfigSource>().inUse = inUse;
  return inUse ? GetFetchedConfig : RemoteConfig::ClientGet();
}

Routine Fetch(std::string serverUrl) {
  if (!Service<ConfigSource>().inUse || !serverUrl.starts_with("http://127.0.0.1:")) co_return;
  const auto request = co_await WebRequest::Fetch({.url = serverUrl + "/config"});
  if (!request->Succeeded()) {
    Log::Warning("The local server's configuration cannot be fetched: {}", request->ErrorText());
    co_return;
  }
  ConfigSource& source = Service<ConfigSource>();
  source.text = request->Response().body;
  // The exchange empties the slot before the callback runs, so one callback is answered only once.
  if (const RemoteConfig::Done done = std::exchange(source.waiting, {}))
    done(true, *source.text);
  else if (RemoteConfig* config = RemoteConfig::Instance())
    config->Download();
}

}  // namespace LocalConfig
