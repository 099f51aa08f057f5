// A build that names no host for the remote configuration takes it from a metagame server on this
// machine, which serves it as "/config". It is fetched at every connect, since its dates move.
#pragma once

#include "engine/world/routine.h"
#include "platform/remote_config/remote_config.h"

namespace LocalConfig {

// The HTTP address of a server that runs in this program. A new device fights its first battle
// before it connects, and asks there.
struct OwnServer {
  std::string url;
  // Whether it chooses another first lesson than the usual one. Only then is it worth waiting for.
  bool choosesLesson = false;
};

// For `RemoteConfig::Initialize`. It is empty when the build names a host. It answers with what
// `Fetch` has got, and waits for the first one.
ZRV::Modules::RemoteConfig::ClientGet Getter();

// Ends when the configuration has been fetched from the server with this HTTP address, or has
// failed. It does nothing for a server on another machine, and when the getter is not in use.
Routine Fetch(std::string serverUrl);

}  // namespace LocalConfig
