#pragma once

#include <optional>

#include "core/fwd.h"
#include "engine/time/clock.h"

namespace MetagameLink::Client {

// A time limit in real time, to be asked about once a frame. It counts from the next frame: the
// clock shows when the present one began, and after a long load that would use up the limit at
// once.
class Deadline {
 public:
  explicit Deadline(double seconds) : _seconds(seconds), _frame(Time::FrameCount()) {}

  bool HasPassed() {
    if (!_end && Time::FrameCount() != _frame) _end = Time::Real() + _seconds;
    return _end && *_end <= Time::Real();
  }

 private:
  double _seconds;
  int _frame;
  std::optional<RealTime> _end;
};

}  // namespace MetagameLink::Client
