// What is equipped, held and being built.
#include "engine/base/pending.h"
#include "local_server/routes.h"

namespace LocalServer {
namespace {

constexpr int kBuildMinutes = 1;

Json GetInventory(Call& call) {
  return Json::Object{{"inventoryItems", call.Player()["inventoryItems"].Items()}};
}

Json GetFreeDrone(Call& call) {
  Pending("the definitions in the local server");  // Which drone, and for how long.
  return Json::Object{{"id", UniqueId::Generate()},
                      {"droneId", UniqueId::Empty},
                      {"expiresAt", call.now.AddDays(1)}};
}

Json BuildSlot(const Call& call, Json overTime) {
  return Json::Object{{"soltIndex", call.body["soltIndex"]},
                      {"isClaim", false},
                      {"buildTime", kBuildMinutes},
                      {"buildOverTime", std::move(overTime)}};
}

Json BuildActive(Call& call) { return BuildSlot(call, call.now.AddMinutes(kBuildMinutes)); }

Json ClaimBuildReward(Call& call) {
  return Json::Object{{"buildItem", BuildSlot(call, nullptr)}, {"chestRewards", Json::Array{}}};
}

const Routes kUserRoutes("metagame.userHandler",
                         {
                             {"setActiveTank", Keep({{"equippedTankIndex", "equippedTankIndex"},
                                                     {"equippedTanksIds", "equippedTanks"}})},
                             {"setActivePattern",
                              Keep({{"equippedPatternsIds", "equippedPatterns"}})},
                             {"setActiveDecal", Keep({{"equippedDecalsIds", "equippedDecals"}})},
                             {"setActiveTrail", Keep({{"equippedTrailsIds", "equippedTrails"}})},
                             {"setActiveDrone", Keep({{"equippedDronesIds", "equippedDrones"}})},
                             {"setEquippedAmmos", Keep({{"equippedAmmosIds", "equippedAmmos"}})},
                             {"getInventory", GetInventory},
                             {"getFreeDrone", GetFreeDrone},
                             {"fixedTankGiveReward", Always(R"({"fixedTankGiveReward": true})")},
                             {"buildActive", BuildActive},
                             {"claimBuildReward", ClaimBuildReward},
                         });

const Routes kMetagameRoutes("metagame.metagameHandler",
                             {{"buildDeck", Keep({{"battleDeck", "battleDeck"}})}});

}  // namespace
}  // namespace LocalServer
