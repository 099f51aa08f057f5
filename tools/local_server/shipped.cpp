/*
 * Builds options from the current world's `Folders`, so that world must exist before the call.
 */
#include "local_server/shipped.h"

#include "engine/storage/files.h"
#include "engine/world/world.h"

namespace LocalServer {

Options ShippedOptions() {
  return {.definitions = Service<Folders>().assets / "definitions",
          .publishesDefinitions = true,
          .gameData = GameDataSettings::Data()};
}

}  // namespace LocalServer
