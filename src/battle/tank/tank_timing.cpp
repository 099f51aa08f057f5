#include "battle/tank/tank_timing.h"

#include <utility>

bool InputBudget::Admit(int inputs, GameTime now) {
  // Slightly less than a physics step, so that an honest client is never refused because of
  // rounding.
  constexpr double kCostOfInput = 0.03333333, kMostCarried = 2;
  const double cost = inputs * kCostOfInput;
  const double earned = _lastPacket ? now - *_lastPacket : cost;
  const double budget = std::min(_packetRemaningTime + earned, kMostCarried);
  _lastPacket = now;
  _packetRemaningTime = std::max(budget - cost, 0.0);
  return cost <= budget;
}

void PoseHistory::Step(TankPose pose) {
  _sinceSaved += Clock::kPhysicsStep;
  if (_sinceSaved <= 1.f / kPoses) return;
  _sinceSaved = 0;
  _poses[_next] = pose;
  _next = (_next + 1) % kPoses;
}

TankPose PoseHistory::Rewind() {
  return _poses[std::exchange(_rewound, (_rewound + kPoses - 1) % kPoses)];
}
