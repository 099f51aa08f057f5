/*
 * Finds the region with the best connection and makes it known to the matchmaking client. After a
 * sync, MeasureRegionsOnce starts a routine that asks for the hosts, pings them, sorts the regions
 * that answered and lets BestRegion choose. The results live in the RegionState service, which the
 * small getters read. A failure leaves that state as it was, so a later sync can try again.
 */
#include "app/shell/server_region.h"

#include <algorithm>

#include "app/requests/matchmaking.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "battle/hosting/region_ping.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"

namespace App {
namespace {

constexpr unsigned kPingsPerRegion = 5;
// Most players meet there, so another region wins only if its time is below this share.
constexpr std::string_view kPreferredRegion = "europe";
constexpr double kShareToBeatPreferred = 0.75;

struct RegionState {
  RegionPtr chosen;
  std::vector<RegionPtr> available;
  bool canShowSelector = false;
  RoutineHandle measuring;
};

RegionPtr AvailableRegionNamed(std::string_view name) {
  const auto found = std::ranges::find(AvailableRegions(), name, &RegionPing::Region);
  return found == AvailableRegions().end() ? nullptr : *found;
}

// Needs at least one available region. A region picked by the player wins if it has answered and
// was picked at least twice in a row. Otherwise, with 100 for the preferred region, a fastest time
// of 80 still loses to it, while 70 wins.
RegionPtr BestRegion() {
  const Settings& settings = Service<Settings>();
  const RegionPtr picked = AvailableRegionNamed(settings.GetString(kUserSelectedRegion));
  if (picked && settings.GetInt(kUserSelectedRegionTimes) > 1) return picked;
  const RegionPtr fastest = AvailableRegions().front();
  const RegionPtr preferred = AvailableRegionNamed(kPreferredRegion);
  return preferred && fastest->Time >= kShareToBeatPreferred * preferred->Time ? preferred
                                                                               : fastest;
}

// Once in a run. If the line broke meanwhile, the next connect does it.
void MeasureRegionsOnce() {
  RegionState& state = Service<RegionState>();
  // The list is filled only on success, so an empty one means not measured yet. The running check
  // prevents a second measurement beside the first.
  if (state.available.empty() && !state.measuring.IsRunning())
    state.measuring = GetInstance().Start(CalculateBestServerLocation());
}

}  // namespace

REFRESH_AFTER_SYNC(Last, MeasureRegionsOnce);

const RegionPtr& ServerRegion() { return Service<RegionState>().chosen; }
const std::vector<RegionPtr>& AvailableRegions() { return Service<RegionState>().available; }
bool CanShowRegionSelector() { return Service<RegionState>().canShowSelector; }

// The name is read before the pointer is moved away, and the event comes last so that listeners
// find the new region in place. Null clears the choice and sends an empty name.
void SetServerRegion(RegionPtr region) {
  GetMetagameHandlerClient().ChosenRegion = region ? region->Region : "";
  Service<RegionState>().chosen = std::move(region);
  ServerRegionUpdated().Raise();
}

Routine CalculateBestServerLocation() {
  const RealTime start = Time::Real();
  const auto request = GetRoomServerIps();
  co_await request;
  if (request->Exception() || !request->Result()) {
    Log::Warning("[App] CalculateBestServerLocation request failed");
    co_return;
  }

  // All regions start their pings before the wait begins, so the total time follows the slowest
  // region and not the sum.
  std::vector<RegionPtr> regions;
  for (const auto& [name, hosts] : *request->Result())
    regions.push_back(RegionPing::Start(name, hosts, kPingsPerRegion));
  while (!std::ranges::all_of(regions, &RegionPing::IsDone)) co_await EndOfFrame{};
  std::erase_if(regions, [](const RegionPtr& region) { return !region->Success; });
  if (regions.empty()) {
    Log::Warning("[CalculateBestServerLocation] no available servers");
    co_return;
  }

  std::ranges::stable_sort(regions, {}, &RegionPing::Time);
  RegionState& state = Service<RegionState>();
  // The player gets the selector when the preferred region is not the fastest, even if BestRegion
  // then settles on it.
  state.canShowSelector = regions.front()->Region != kPreferredRegion;
  // Must come before BestRegion, which searches this list.
  state.available = std::move(regions);
  SetServerRegion(BestRegion());
  Log::Info("[CalculateBestServerLocation] Saving new server region: {}, elapsed time: {:.2f}",
            ServerRegion()->Region, Time::Real() - start);
}

}  // namespace App
