// The tower of fortune.
#include "app/services.h"
#include "data/missions/main_mission_data.h"
#include "engine/device/device.h"
#include "engine/world/world.h"
#include "events/missions/missions_manager.h"
#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "metagame/records/events/tower_of_fortune.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::TowerOfFortune;
using HandlerResponses::TowerOfFortuneMetadata;
using HandlerResponses::TowerOfFortunePlayResponse;

namespace {

// The run goes out as the caller holds it: its id, its state as text, and its floor. Play and
// finish send exactly these three keys and continue adds one more, so a change here reaches three
// routes at once.
Json::Object KeysOfRun(const TowerOfFortuneData& run) {
  return {{"towerOfFortuneId", run.Id}, {"state", run.StateAsString()}, {"floor", run.Floor}};
}

}  // namespace

Reply<TowerOfFortuneMetadata> MetagameHandlerClient::GetTowerOfFortuneMetadata() {
  const auto read = [](const Response& response) {
    // A body that holds a levelLock key is not parsed as metadata: the reader gives a null record
    // instead. Callers must therefore test the result for null before they use it.
    return response.body.Contains("levelLock") ? nullptr
                                               : response.ReadRecord<TowerOfFortuneMetadata>();
  };
  return CallAndRead<TowerOfFortuneMetadata>({.route = "metagame.towerOfFortuneHandler.getMetadata",
                                              .keys = {{"platform", Service<Device>().platform}},
                                              .turn = Turn::Queued},
                                             read);
}

Reply<TowerOfFortune> MetagameHandlerClient::StartTowerOfFortune() {
  return Call<TowerOfFortune>({.route = "metagame.towerOfFortuneHandler.start"});
}

Reply<TowerOfFortunePlayResponse> MetagameHandlerClient::PlayTowerOfFortune(
    const TowerOfFortuneData& run) {
  return Call<TowerOfFortunePlayResponse>(
      {.route = "metagame.towerOfFortuneHandler.play", .keys = KeysOfRun(run)});
}

Reply<TowerOfFortune> MetagameHandlerClient::ContinueTowerOfFortune(const TowerOfFortuneData& run,
                                                                    bool paidWithAds) {
  // KeysOfRun returns a fresh object, so the extra key added here does not leak into the play or
  // finish requests.
  Json::Object keys = KeysOfRun(run);
  keys.push_back({"paidWithAds", paidWithAds});
  return Call<TowerOfFortune>(
      {.route = "metagame.towerOfFortuneHandler.continue", .keys = std::move(keys)});
}

Reply<TowerOfFortune> MetagameHandlerClient::FinishTowerOfFortune(const TowerOfFortuneData& run) {
  return CallAndRead<TowerOfFortune>(
      {.route = "metagame.towerOfFortuneHandler.finish", .keys = KeysOfRun(run)},
      [](const Response& response) {
        // The draw counts towards the main missions when the answer is read, not when the request
        // is made. It comes before ReadRecord, so the step stays counted even if reading the
        // record throws.
        App::MissionsManager().UpdateMainMissionProgress(MainMissionType::DRAW, 1);
        return response.ReadRecord<TowerOfFortune>();
      });
}
