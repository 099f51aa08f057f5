/*
 * Works through the hosts one at a time with a single ping under way, driven by Update. A host
 * that fails once is dropped along with its measurements, and the first to answer _nMeasures times
 * gives the average. If the hosts run out, IsDone is set while Success stays false and Time keeps
 * its maximum.
 */
#include "battle/hosting/region_ping.h"

#include <numeric>

#include "engine/world/world.h"

std::shared_ptr<RegionPing> RegionPing::Start(std::string region,
                                              const std::vector<std::string>& hostnames,
                                              unsigned nMeasures) {
  const auto ping = std::make_shared<RegionPing>();
  ping->Region = std::move(region);
  ping->_hostnames.assign(hostnames.begin(), hostnames.end());
  ping->_nMeasures = nMeasures;
  ping->IsDone = hostnames.empty() || nMeasures == 0;
  if (ping->IsDone)
    Log::Error("[RegionPing] Invalid parameters for region {}", ping->Region);
  else
    TaskUpdater::Register(ping);
  return ping;
}

void RegionPing::Update() {
  // The first update has no ping yet, so it takes the first host here.
  if (IsDone || (!_ping && !UseNextHost())) return;
  const std::optional<int> roundTrip = _ping->Poll();
  if (!roundTrip) return;
  if (*roundTrip == Ping::kNoAnswer) {
    Log::Info("[RegionPing] Host {} for region {} failed, using next", _usedHostname, Region);
    UseNextHost();
    return;
  }
  _measurements.push_back(*roundTrip);
  if (_measurements.size() < _nMeasures) {
    _ping = Service<Pinger>().Send(_usedHostname);
    return;
  }
  EvaluatePing();
  Success = IsDone = true;
}

bool RegionPing::UseNextHost() {
  if (_hostnames.empty()) {
    IsDone = true;
    return false;
  }
  _usedHostname = std::move(_hostnames.front());
  _hostnames.pop_front();
  // Otherwise the average would mix the times of different hosts.
  _measurements.clear();
  _ping = Service<Pinger>().Send(_usedHostname);
  return true;
}

void RegionPing::EvaluatePing() {
  if (_measurements.empty()) return;
  // Round trips of 40, 50 and 63 give 51; the sum starts as 0.0 to keep fractions.
  Time = std::accumulate(_measurements.begin(), _measurements.end(), 0.0) /
         static_cast<double>(_measurements.size());
}
