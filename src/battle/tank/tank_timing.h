// What the server keeps about a tank's past: how fast its inputs came, and where it stood.
#pragma once

#include <array>
#include <optional>

#include "core/fwd.h"
#include "engine/math/vectors.h"
#include "engine/time/clock.h"

// Keeps a client from driving faster by sending more: each input costs a step's time, and time that
// was not spent is carried over for two seconds at most.
class InputBudget {
 public:
  // A batch of inputs that costs more time than is left is refused as a whole, and the time that
  // was left is lost.
  bool Admit(int inputs, GameTime now);

 private:
  std::optional<GameTime> _lastPacket;
  double _packetRemaningTime = 0;
};

struct TankPose {
  Vector3 position{0};
  float rotation = 0;
};

// The tank's poses during the last second, one for each tenth.
class PoseHistory {
 public:
  static constexpr int kPoses = 10;

  void Reset(TankPose pose) { _poses.fill(pose); }
  // Call it once for each applied input.
  void Step(TankPose pose);
  void BeginRewind() { _rewound = _next; }
  // The first call returns the oldest pose, the next ones return the newest and then ever older
  // ones.
  TankPose Rewind();

 private:
  std::array<TankPose, kPoses> _poses;
  int _next = 0, _rewound = 0;
  float _sinceSaved = 0;
};
