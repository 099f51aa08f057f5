/*
 * Turns the nodes into sampled curves and steers a rigid body after a target that moves along
 * them. `GeneratePath` fills `points`, `forwards`, `ups` and `speeds` with matching indexes, where
 * node k lies at k * (_count + 1). In `OnPhysics`, `Advance` and `PassPoint` move the target, then
 * `Pull` draws the object after it. `_running` means that the target moves; `_flying` outlasts it
 * until the object has caught up with the end.
 */
#include "core/paths/fly_path.h"

#include "engine/physics/rigidbody.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(PathNode);
REGISTER_COMPONENT(FlyPath)
    .Operation("Enable", &FlyPath::Enable)
    .Operation("StopCamera", &FlyPath::StopCamera);

namespace {

// Through all values; the ends are their own outer neighbours.
std::vector<Vector3> CatmullRom(const std::vector<Vector3>& values, int slices) {
  // Needs at least one value. Each pair adds slices + 1 entries, so 3 nodes with 7 slices give 1 +
  // 2 * 8 = 17.
  std::vector<Vector3> curve{values.front()};
  const auto last = static_cast<int>(values.size()) - 1;
  for (int i = 0; i < last; ++i) {
    const Vector3 before = values[std::max(i - 1, 0)], from = values[i], to = values[i + 1],
                  after = values[std::min(i + 2, last)];
    // Starts at 1 because the start of a segment is already on the curve. The last step has t = 1,
    // which yields `to` itself.
    for (int step = 1; step <= slices + 1; ++step) {
      const float t = static_cast<float>(step) / static_cast<float>(slices + 1);
      const float t2 = t * t, t3 = t2 * t;
      curve.push_back(before * (t2 - t3 / 2 - t / 2) + from * (1.5f * t3 - 2.5f * t2 + 1) +
                      to * (2 * t2 - 1.5f * t3 + t / 2) + after * (t3 / 2 - t2 / 2));
    }
  }
  return curve;
}

}  // namespace

void PathNode::Arrive() {
  // Set before the event, so that a handler already sees it.
  _arrived = true;
  EventOnArrive.Raise();
}

void FlyPath::OnStart() {
  // The nodes must not travel along with the object.
  for (const Ref<PathNode>& node : controlPoints) {
    if (node->Object().IsChildOf(Object()))
      node->Object().SetParent(Object().Parent(), Keep::World);
    node->SetPathManager(this);
  }
  GeneratePath();
  if (_startAtPosition) {
    Object().SetPosition(points.front());
    Object().SetRotation(RotationAt(0, 0, 0));
  }
  if (_moveOnStart) Enable();
}

void FlyPath::GeneratePath() {
  while (controlPoints.size() < 2) AddLast();
  const auto through = [&](auto value) {
    std::vector<Vector3> values;
    for (const Ref<PathNode>& node : controlPoints) values.push_back((node->Object().*value)());
    return CatmullRom(values, _count);
  };
  points = through(&SceneObject::Position);
  forwards = through(&SceneObject::Forward);
  ups = through(&SceneObject::Up);

  speeds.clear();
  for (size_t i = 0; i + 1 < controlPoints.size(); ++i) {
    for (int j = 0; j <= _count; ++j) {
      // Blends linearly: with `_count` 7 and factors 1 and 2, entry 4 is 1.5.
      speeds.push_back(Lerp(controlPoints[i]->SpeedMultiplier(),
                            controlPoints[i + 1]->SpeedMultiplier(),
                            static_cast<float>(j) / static_cast<float>(_count + 1)));
    }
  }
  // The loops stop short of the last node; this entry brings `speeds` to the length of `points`.
  speeds.push_back(controlPoints.back()->SpeedMultiplier());
}

void FlyPath::Enable() {
  _running = _flying = true;
  if (currentPoint == 0) PlayForward(true);
}

void FlyPath::PlayForward(bool resetPosition) { Play(1, resetPosition); }
void FlyPath::PlayReverse(bool resetPosition) { Play(-1, resetPosition); }

void FlyPath::Play(int direction, bool resetPosition) {
  // A flight may be started before `OnStart`, and `Last` needs the points.
  if (points.empty()) GeneratePath();
  interPoint = 0;
  _running = _flying = true;
  _direction = direction;
  currentPoint = direction > 0 ? 0 : Last();
  // The starting node's wait delays the departure, but its arrival is not raised.
  _waitingTime = (direction > 0 ? controlPoints.front() : controlPoints.back())->WaitTime();
  if (!resetPosition) return;
  Object().SetPosition(points[currentPoint]);
  Object().SetRotation(RotationAt(currentPoint, currentPoint, 0));
}

void FlyPath::StopCamera() {
  if (auto* body = GetComponent<Rigidbody>()) body->velocity = Vector3(0);
  _isStop = true;
}

void FlyPath::OnPhysics() {
  if (_isStop || !_flying) return;
  if (_running && _waitingTime <= 0) Advance();
  // A wait begun in `Advance` already counts this step. `Pull` goes on during waits, so the object
  // closes up on the target.
  if (_waitingTime > 0) _waitingTime -= Clock::kPhysicsStep;
  Pull();
}

float FlyPath::LengthFrom(int point) const {
  return glm::distance(points[point], points[point + _direction]);
}

void FlyPath::Advance() {
  const float length = LengthFrom(currentPoint);
  // Becomes a share of the stretch below, which keeps the speed independent of the spacing: 0.1 on
  // a stretch of 0.5 adds 0.2.
  const float way = _moveSpeed * speeds[currentPoint] * Clock::kPhysicsStep;
  // Two nodes in one place are passed at once.
  interPoint = length > 0 ? interPoint + way / length : 2;
  if (interPoint > 1) PassPoint();
}

void FlyPath::PassPoint() {
  const int next = currentPoint + _direction;
  if (next == 0 || next == Last()) {
    // `currentPoint` stays one short of the end and the share is 1, so `Pull` aims exactly at the
    // end and still has a valid next point.
    interPoint = 1;
    _running = false;
    return (next == 0 ? controlPoints.front() : controlPoints.back())->Arrive();
  }
  // The surplus is taken as a distance before `currentPoint` changes: 1.25 on a stretch of 0.4 is
  // 0.1 too far, which is a share of 0.2 on a next stretch of 0.5.
  const float overshoot = LengthFrom(currentPoint) * (interPoint - 1);
  currentPoint = next;
  if (next % (_count + 1) == 0) {
    const Ref<PathNode> node = controlPoints[next / (_count + 1)];
    _waitingTime = node->WaitTime();
    node->Arrive();
  }
  const float length = LengthFrom(next);
  // A wait drops the surplus, so the target rests on the node itself.
  interPoint = _waitingTime <= 0 && length > 0 ? overshoot / length : 0;
}

Quaternion FlyPath::RotationAt(int point, int next, float share) const {
  return LookRotation(Lerp(forwards[point], forwards[next], share),
                      Lerp(ups[point], ups[next], share));
}

void FlyPath::Pull() {
  constexpr float kNear = 0.01f, kNearDegrees = 0.1f;
  const int next = currentPoint + _direction;
  const Vector3 target = Lerp(points[currentPoint], points[next], interPoint);
  const Quaternion look = RotationAt(currentPoint, next, interPoint);
  auto& body = Object().GetOrAddComponent<Rigidbody>();
  body.angularVelocity = Vector3(0);
  // The further behind, the faster: at `_moveAcceleration` 5, a gap of 0.4 gives a speed of 2, so
  // a target at speed 2 is trailed by about 0.4.
  body.velocity = (target - Object().Position()) * _moveAcceleration;
  Object().SetRotation(
      Nlerp(Object().Rotation(), look, Clamp01(_lookAcceleration * Clock::kPhysicsStep)));

  // A hold at a node is not the end.
  if (_running || glm::distance(Object().Position(), target) >= kNear ||
      Angle(Object().Rotation(), look) >= kNearDegrees)
    return;
  // Cleared before the event, so a handler can start a new flight.
  _flying = false;
  body.velocity = Vector3(0);
  EventFinishedPath.Raise();
}

PathNode* FlyPath::GetNode(int index) const {
  if (controlPoints.empty()) return nullptr;
  return controlPoints[Clamp(index, 0, static_cast<int>(controlPoints.size()) - 1)].Get();
}

PathNode& FlyPath::CreateNode() {
  SceneObject& object = Object().AddChild("Node");
  auto& node = object.AddComponent<PathNode>();
  node.SetPathManager(this);
  return node;
}

void FlyPath::AddLast() {
  constexpr float kFirstStep = 5;
  PathNode& node = CreateNode();
  if (controlPoints.size() == 1) {
    const PathNode& first = *controlPoints.front();
    node.Object().SetPosition(first.Object().Position() + Object().Forward() * kFirstStep);
  } else if (controlPoints.size() > 1) {
    const Vector3 last = controlPoints.back()->Object().Position();
    // Mirrors the last node but one: from 7 and 10 the next lies at 13.
    node.Object().SetPosition(2.f * last -
                              controlPoints[controlPoints.size() - 2]->Object().Position());
  }
  if (!controlPoints.empty()) {
    node.Object().SetRotation(controlPoints.back()->Object().Rotation());
    node.SetSpeedMultiplier(controlPoints.back()->SpeedMultiplier());
  }
  controlPoints.emplace_back(&node);
}

void FlyPath::AddAfterNode(PathNode& node) {
  const auto found = std::ranges::find(controlPoints, Ref(&node));
  if (found == controlPoints.end() || found + 1 == controlPoints.end()) return AddLast();
  const auto index = static_cast<int>(found - controlPoints.begin());
  // Halfway along the sampled curve: index 1 with `_count` 7 gives 8 + 4 = 12, between 8 and 16.
  // The curve must match the current list.
  const int halfway = index * (_count + 1) + (_count + 1) / 2;
  PathNode& added = CreateNode();
  added.Object().SetPosition(points.at(halfway));
  added.Object().SetRotation(RotationAt(halfway, halfway, 0));
  added.SetSpeedMultiplier(speeds[halfway]);
  controlPoints.insert(found + 1, &added);
}

// These three change the list alone: the curve and the node's path manager stay as they were.
void FlyPath::AddNodeLast(PathNode& node) { controlPoints.emplace_back(&node); }
void FlyPath::AddNodeFirst(PathNode& node) { controlPoints.insert(controlPoints.begin(), &node); }
void FlyPath::RemoveNode(PathNode& node) { std::erase(controlPoints, Ref(&node)); }
