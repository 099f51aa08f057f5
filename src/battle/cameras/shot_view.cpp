/*
 * Tries several places round a shell's path, casting rays at three moments of the flight, and
 * derives the camera's place and turn from the one that is blocked least often. The ShotView
 * constructor settles the side once, and EyeFor and TurnFrom only compute from it. ShellChase
 * instead carries a given view along, and needs Follow before Eye whenever the shell has moved.
 */
#include "battle/cameras/shot_view.h"

#include "battle/cameras/orbitable.h"
#include "engine/physics/physics.h"

namespace {

// Follows something that travels `whole` far, and comes to rest `stop` before its end.
float FollowedTo(float travelled, float whole, float stop) {
  // With a whole of 100 and a stop of 9 it slows down from 82: 91 travelled gives 88.75, and 100
  // gives 91. The speed falls evenly to zero.
  const float slowFrom = whole - 2 * stop;
  if (travelled <= slowFrom || stop <= 0) return travelled;
  const float share = (travelled - slowFrom) / (2 * stop);
  return slowFrom + 2 * stop * (share - share * share / 2);
}

}  // namespace

bool TanksAround(Vector3 eye) {
  constexpr float kRoom = 2.5f;
  std::vector<Collider*> tanks;
  Service<Physics>().OverlapSphere(eye, kRoom, Layers::Mask(Layers::Tank), tanks);
  return !tanks.empty();
}

bool IsHidden(Vector3 point, Vector3 eye, float clearance) {
  // The ray runs on past the eye, so a wall close behind the camera counts too.
  const float reach = glm::distance(point, eye) + clearance;
  return FreeView(point, Normalized(eye - point), reach,
                  Layers::StopsCamera | Layers::Mask(Layers::Tank)) < reach;
}

void ShellChase::Follow(Vector3 shell, float seconds) {
  constexpr float kDegreesPerSecond = 0.4f * 60;
  const Quaternion round = AngleAxis(kDegreesPerSecond * seconds, kUp);
  // This needs the shell's old position, which is therefore replaced last. Place and turn share
  // one rotation, so the shell keeps its spot in the picture.
  _eye = shell + round * (_eye - _shell);
  _turn = round * _turn;
  _shell = shell;
}

Vector3 ShellChase::Eye(float joined) const {
  return Lerp(_eye, _shell + Normalized(_eye - _shell), joined);
}

ShotView::ShotView(Vector3 from, Vector3 to, Vector3 eye) : _from(from), _to(to) {
  // The best first. None is higher than the battle's own camera, or trees would be in the way.
  constexpr Side kSides[] = {{25, 5, 1.8f}, {50, 8, 2.4f}, {80, 10, 2.8f},
                             {110, 10, 3},  {140, 10, 3},  {0, 7, 3}};
  const float nearer = glm::dot(glm::cross(to - from, eye - from), kUp) > 0 ? -1 : 1;
  Side best{};
  int leastHidden = INT_MAX;
  for (const Side& side : kSides) {
    for (const float sign : {nearer, -nearer}) {
      _side = {side.angle * sign, side.distance, side.height};
      const int hidden = CountHidden();
      // A tie keeps the earlier candidate, so the order of the list and of the signs decides.
      if (hidden >= leastHidden) continue;
      leastHidden = hidden;
      best = _side;
    }
  }
  _side = best;
}

Vector3 ShotView::EyeFor(Vector3 shell) const {
  const Vector3 way = Normalized((_to - _from) * Vector3(1, 0, 1));
  // From behind, the camera must keep away from the explosion.
  constexpr float kStop = 9;
  // From straight behind the full 9 remain, at 80 degrees about 1.6, and from 90 on nothing.
  const float stop = kStop * std::max(std::cos(_side.angle * kDegToRad), 0.f);
  const float anchor = FollowedTo(glm::distance(_from, shell), glm::distance(_from, _to), stop);
  return _from + way * anchor - AngleAxis(_side.angle, kUp) * way * _side.distance +
         kUp * _side.height;
}

// Both the shell and the target are in the picture.
Quaternion ShotView::TurnFrom(Vector3 eye, Vector3 shell) const {
  // The sum of two unit vectors points midway between them, however far away each end is.
  return LookRotation(Normalized(shell - eye) + Normalized(_to - eye));
}

int ShotView::CountHidden() const {
  constexpr float kClearance = 1;
  int hidden = 0;
  for (const float share : {0.4f, 0.7f, 1.f}) {
    const Vector3 shell = Lerp(_from, _to, share), eye = EyeFor(shell);
    hidden += IsHidden(shell, eye, kClearance) + IsHidden(_to, eye, kClearance) + TanksAround(eye);
  }
  return hidden;
}
