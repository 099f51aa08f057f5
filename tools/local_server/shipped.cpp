#include "local_server/shipped.h"

#include "engine/base/pending.h"

namespace LocalServer {

Options ShippedOptions() {
  Pending("the definitions in the local server");  // The starter tank.
  return {.gameData = GameDataSettings::Data()};
}

}  // namespace LocalServer
