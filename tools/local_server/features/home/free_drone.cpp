// The drone that comes free with VIP. Everyone may hold it; only a VIP can fly it.
#include "data/catalogue.h"
#include "data/gear/drone_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/ledger.h"

namespace LocalServer {
namespace {

// The client asks again for a drone that has less than ten years left.
constexpr int kYearsToRenew = 10, kYearsGranted = 50, kDaysPerYear = 365;

Json GetFreeDrone(Ledger& ledger, const Json&) {
  const DateTime lasting = ledger.now.AddDays(kYearsToRenew * kDaysPerYear);
  for (const Def<DronePowerUpData>& drone : Catalogue::Current().dronePowerUps) {
    const auto lasts = [&](const HandlerResponses::UserDrone& held) {
      return held.droneId == drone->UniqueId() && held.expiresAt > lasting;
    };
    if (!drone->VIPFree() || std::ranges::any_of(ledger.user.drones, lasts)) continue;
    ledger.GrantGear(*drone, TimeSpan::FromDays(kYearsGranted * kDaysPerYear));
    return WriteJson(ledger.user.drones.back());
  }
  return Json::Object{};
}

const Routes kFreeDroneRoutes("metagame.userHandler", {{"getFreeDrone", Booked(GetFreeDrone)}});

}  // namespace
}  // namespace LocalServer
