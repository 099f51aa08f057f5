// The offers that are bought one after another.
#include "local_server/routes.h"

namespace LocalServer {
namespace {

const Routes kStreakRoutes("metagame.storeHandler",
                           {{"getActiveOfferStreakEvents", Always(R"({"activeEvents": []})")}});

}  // namespace
}  // namespace LocalServer
