// The region of battle servers in which the player searches. It is measured once in a run, after
// the first connect. Where no region answers the pings, none is sent and the server chooses.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "core/fwd.h"
#include "engine/world/routine.h"

class RegionPing;

namespace App {

using RegionPtr = std::shared_ptr<RegionPing>;

// The settings that tell which region the player picked last, and how many times in a row.
inline constexpr std::string_view kUserSelectedRegion = "kUserSelectedRegion";
inline constexpr std::string_view kUserSelectedRegionTimes = "kUserSelectedRegionTimes";

// Null while none is chosen. Setting it raises `ServerRegionUpdated`.
const RegionPtr& ServerRegion();
void SetServerRegion(RegionPtr region);
// The regions that have answered, the fastest first.
const std::vector<RegionPtr>& AvailableRegions();
bool CanShowRegionSelector();

Routine CalculateBestServerLocation();

}  // namespace App
