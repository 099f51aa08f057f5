#pragma once

#include <string>
#include <vector>

#include "engine/world/component.h"
#include "ui/fwd.h"

// What the states of the nearest animator, on this object or above it, do to this object. A state
// lasts until the last key of all its clips. In a layout:
//   "components": [{"type": "Keyframes", "clips": [
//     {"state": "Enter", "alpha": [[0, 0], [0.2, 1]], "scale": [[0, 2], [0.2, 0.9], [0.3, 1]]}]}]
// A clip of the state "Shown" needs no animator: it plays whenever the object is switched on. The
// named animations of assets/ui/theme.json are such clips.
// A layout group puts its children back, so only an object outside of one can be moved.
class Keyframes final : public Component {
 public:
  // Pairs of a time in seconds and a value. It eases from each to the next.
  using Track = std::vector<Vector2>;
  struct Clip {
    // An animator enters this one whenever its object is switched on.
    std::string state = "Default";
    Track alpha, scale, x, y, turn;
    Track lift;  // Like `y`, but counted from where the layout has put the object.
    float delay = 0;
    bool loop = false;  // Only for "Shown". A loop turns at an even pace and eases its other tracks
                        // in and out.
    FIELDS(state, alpha, scale, x, y, turn, lift, delay, loop)
  };
  static constexpr char kShown[] = "Shown";

  // Starts the "Shown" clips again, after this many seconds. Nothing happens on a hidden object.
  void Replay(float delay = 0);
  // Puts the object into the final state of its "Shown" clips, and removes these clips.
  void Forget();

  std::vector<Clip> clips;

 private:
  void OnAssembled() override;
  void OnEnabled() override { Replay(); }
  Routine PlayShown(size_t index, float delay);
  void Animate(const std::string& state, float share);
  void Pose(const Clip& clip, float seconds);

  Ref<Animator> _animator;
  float _lifted = 0;
  FIELDS(clips, _lifted)
};
