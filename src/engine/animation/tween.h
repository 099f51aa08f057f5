// Values that glide by themselves. A tween first moves in the frame after it was made, goes on
// while its owner is inactive, and ends silently when the owner is destroyed.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/animation/ease.h"
#include "engine/math/color.h"
#include "engine/world/component.h"

namespace engine {

struct TweenOptions {
  float delay = 0;
  Ease ease = Ease::Default;
  std::string id;         // For `KillTweens`.
  bool unscaled = false;  // Runs in real time.
  bool keep = false;      // Can be restarted or added to after it has completed.
  std::function<void()> onStart, onUpdate, onComplete;
};

// A handle of steps that play one after another. It does not own them, and an empty or ended one
// ignores all calls.
class Tween {
 public:
  Tween() = default;
  // Starts with no steps; completes at its first update if it has none by then.
  explicit Tween(const Tracked& owner, TweenOptions options = {});

  // `apply` gets the eased share of the way; `ease` defaults to that of the options.
  const Tween& Append(float time, std::function<void(float)> apply,
                      std::optional<Ease> ease = {}) const;
  template <class T, class Set>
  const Tween& AppendValue(T from, T to, float time, Set set, std::optional<Ease> ease = {}) const {
    return Append(
        time, [=](float t) { set(t == 1 ? to : LerpUnclamped(from, to, t)); }, ease);
  }
  // Starts from what `get` answers when the step's turn comes.
  template <class T, class Get, class Set>
  const Tween& AppendTo(Get get, Set set, T to, float time, std::optional<Ease> ease = {}) const {
    return Append(
        time,
        [=, from = std::optional<T>()](float t) mutable {
          if (!from) from = get();
          set(t == 1 ? to : LerpUnclamped(*from, to, t));
        },
        ease);
  }
  const Tween& AppendInterval(float time) const { return Append(time, {}); }
  const Tween& AppendCallback(std::function<void()> call) const;

  bool IsPlaying() const;
  // Stops where it is, without completing.
  void Kill() const;
  // Jumps to the end, and completes.
  void Complete() const;
  void Restart() const;

  struct State;

 private:
  std::weak_ptr<State> _state;
};

inline WaitWhile operator co_await(Tween tween) {
  return WaitWhile([tween] { return tween.IsPlaying(); });
}

// For a float, a vector or a colour.
template <class T, class Set>
Tween TweenValue(const Tracked& owner, T from, T to, float time, Set set,
                 TweenOptions options = {}) {
  return Tween(owner, std::move(options)).AppendValue(from, to, time, std::move(set));
}
Tween TweenFloat(const Tracked& owner, float from, float to, float time,
                 std::function<void(float)> set, TweenOptions options = {});
Tween TweenInt(const Tracked& owner, int from, int to, float time, std::function<void(int)> set,
               TweenOptions options = {});
// In real time.
Tween DelayedCall(const Tracked& owner, float delay, std::function<void()> call);

void KillTweens(std::string_view id);
void KillTweens(const Tracked& owner);

}  // namespace engine
