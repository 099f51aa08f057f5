#pragma once

#include <deque>
#include <limits>

#include "core/tasks/task_updater.h"
#include "engine/net/ping.h"

// Measures the round trip to a region of battle servers: the average over the first of its hosts
// that answers every time.
class RegionPing final : public Framework::IUpdatableTask {
 public:
  // The measurement runs for as long as the caller holds the returned task. With nothing to
  // measure, the task is done at once.
  static std::shared_ptr<RegionPing> Start(std::string region,
                                           const std::vector<std::string>& hostnames,
                                           unsigned nMeasures);

  void Update() override;
  bool IsDisposed() const override { return IsDone; }
  // False when there is no further host to try.
  bool UseNextHost();
  // Sets `Time` from what has been measured so far.
  void EvaluatePing();

  std::string Region;
  double Time = std::numeric_limits<double>::max();  // In milliseconds.
  bool IsDone = false, Success = false;

 private:
  std::deque<std::string> _hostnames;
  std::string _usedHostname;
  std::unique_ptr<Ping> _ping;
  std::vector<int> _measurements;
  unsigned _nMeasures = 0;
};
