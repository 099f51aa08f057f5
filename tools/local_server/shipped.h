#pragma once

#include "local_server/server.h"

namespace LocalServer {

// Options that fit the client's own assets. It reads them through the current world.
Options ShippedOptions();

}  // namespace LocalServer
