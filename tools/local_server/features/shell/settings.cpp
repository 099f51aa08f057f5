// What the settings window and the choice of a region ask for.
#include "local_server/routes.h"

namespace LocalServer {
namespace {

Json GetPlayerStoredData(Call& call) {
  Json record = call.Peek(call.PlayerId());
  record.Remove("id");
  return Json::Object{{"user", std::move(record)}};
}

// The battle rooms run on this machine.
Json GetRoomAvailableRegions(Call&) { return Json::Object{{"local", Json::Array{"127.0.0.1"}}}; }

const Routes kStoredDataRoutes("metagame.userHandler",
                               {{"getPlayerStoredDate", GetPlayerStoredData}});
const Routes kRegionRoutes("metagame.metagameHandler",
                           {{"getRoomAvailableRegions", GetRoomAvailableRegions}});

}  // namespace
}  // namespace LocalServer
