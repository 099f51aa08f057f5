#pragma once

#include <vector>

#include "core/fwd.h"
#include "engine/world/component.h"
#include "engine/world/hook.h"

class FlyPath;

// A point of a flight, with its own direction of view. It tells when the flight arrives there.
class PathNode final : public Component {
 public:
  float SpeedMultiplier() const { return _speedMultiplier; }
  void SetSpeedMultiplier(float factor) { _speedMultiplier = factor; }
  // How long the flight stays here.
  float WaitTime() const { return _waitTime; }
  void SetWaitTime(float seconds) { _waitTime = seconds; }
  FlyPath* PathManager() const { return _path.Get(); }
  void SetPathManager(FlyPath* path) { _path = path; }

  void Arrive();
  // For whoever comes too late for the event.
  bool HasArrived() const { return _arrived; }
  Hook<> EventOnArrive;

 private:
  float _speedMultiplier = 1, _waitTime = 0;
  Ref<FlyPath> _path;
  bool _arrived = false;
  FIELDS(_speedMultiplier, _waitTime, EventOnArrive)
};

// Flies its object along a smooth curve through the nodes. The object's body pulls it after the
// moving target, so it trails softly.
class FlyPath final : public Component {
 public:
  // Goes on where it was, or begins.
  void Enable();
  void PlayForward(bool resetPosition);
  void PlayReverse(bool resetPosition);
  void SetSpeed(float speed) { _moveSpeed = speed; }
  float MoveSpeed() const { return _moveSpeed; }
  // Freezes the flight for good.
  void StopCamera();
  bool IsStop() const { return _isStop; }
  void SetIsStop(bool stop) { _isStop = stop; }
  bool FlightEnabled() const { return _flying; }

  // To be called after every change of the nodes.
  void GeneratePath();
  const std::vector<Vector3>& Points() const { return points; }
  const std::vector<float>& Speeds() const { return speeds; }

  const std::vector<Ref<PathNode>>& ControlPoints() const { return controlPoints; }
  // The nearest index counts; null without nodes.
  PathNode* GetNode(int index) const;
  // A node that is not on the list yet.
  PathNode& CreateNode();
  void AddLast();
  // Halfway to the next one.
  void AddAfterNode(PathNode& node);
  void AddNodeLast(PathNode& node);
  void AddNodeFirst(PathNode& node);
  void RemoveNode(PathNode& node);

  // The object rests at the end.
  Hook<> EventFinishedPath;

 private:
  void OnStart() override;
  void OnPhysics() override;
  void OnDisabled() override { _running = _flying = false; }

  void Play(int direction, bool resetPosition);
  void Advance();
  void PassPoint();
  void Pull();
  int Last() const { return static_cast<int>(points.size()) - 1; }
  float LengthFrom(int point) const;
  Quaternion RotationAt(int point, int next, float share) const;

  float _moveSpeed = 2;         // Units a second, before the nodes' factors.
  float _moveAcceleration = 5;  // From the distance to the target to the body's speed.
  float _lookAcceleration = 3;
  bool _moveOnStart = true, _startAtPosition = true;
  int _count = 7;  // Points between two nodes.
  std::vector<Ref<PathNode>> controlPoints;

  std::vector<Vector3> points, forwards, ups;
  std::vector<float> speeds;
  int currentPoint = 0, _direction = 1;
  float interPoint = 0;  // The share of the way to the next point.
  float _waitingTime = 0;
  bool _running = false, _flying = false, _isStop = false;
  FIELDS(_moveSpeed, _moveAcceleration, _lookAcceleration, _moveOnStart, _startAtPosition, _count,
         controlPoints, EventFinishedPath)
};
