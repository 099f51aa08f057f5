#pragma once

#include "engine/math/vectors.h"

// Whether a wall or a tank stands between the two.
bool IsHidden(Vector3 point, Vector3 eye, float clearance = 0);
// Whether a tank is so near that its explosion would fill the picture.
bool TanksAround(Vector3 eye);

// A camera that keeps its place beside a shell, and slowly turns round it.
class ShellChase {
 public:
  ShellChase(Vector3 shell, Vector3 eye, Quaternion turn) : _shell(shell), _eye(eye), _turn(turn) {}

  // The shell has moved on within so many seconds of real time.
  void Follow(Vector3 shell, float seconds);
  // `joined` is how near it has come: 0 at its own distance, 1 right beside the shell.
  Vector3 Eye(float joined) const;
  const Quaternion& Turn() const { return _turn; }

 private:
  Vector3 _shell, _eye;
  Quaternion _turn;
};

// From where a camera shows a shell on its way. It keeps beside the shell, and comes to rest at
// some distance from the target. Of several sides it takes the one from which nothing, neither a
// wall nor a tank, hides the shell or the target.
class ShotView {
 public:
  // `eye` is where the camera comes from. It stays on that side if the view is as good.
  ShotView(Vector3 from, Vector3 to, Vector3 eye);

  // While the shell is there.
  Vector3 EyeFor(Vector3 shell) const;
  Quaternion TurnFrom(Vector3 eye, Vector3 shell) const;

 private:
  // The place relative to the shell: the angle in degrees from straight behind it, how far away,
  // and how far above.
  struct Side {
    float angle, distance, height;
  };

  // How often something hides the shell or the target, or a tank is too near.
  int CountHidden() const;

  Vector3 _from, _to;
  Side _side{};
};
