/*
 * Plays chains of timed steps, once per frame. The `Tweens` service owns the states and advances
 * them in the Animate phase; a `Tween` handle has only a weak pointer, so its calls do nothing
 * once the state is gone. Killing just sets a flag, and the next update erases what is no longer
 * alive.
 */
#include "engine/animation/tween.h"

#include <deque>

#include "engine/world/world.h"

namespace engine {

struct Tween::State {
  struct Step {
    float time;
    std::function<void(float)> apply;
    Ease ease;
  };

  // A kept tween that has completed is alive but not playing, so it stays in the list for a
  // restart.
  bool Alive() const { return owner && !killed; }
  bool Playing() const { return Alive() && !completed; }

  // Callbacks may kill, complete, restart or extend the tween at any point.
  void Advance(float seconds) {
    elapsed += seconds;
    if (!started) {
      if (elapsed < options.delay) return;
      // Time beyond the delay counts for the first step: with a delay of 0.5, 0.6 s starts 0.1 s
      // into it.
      elapsed -= options.delay;
      started = true;
      if (options.onStart) options.onStart();
    }
    // `started` is asked again each time because `apply` may call `Restart`, which clears it.
    while (started && Playing() && current < steps.size()) {
      const Step& step = steps[current];
      // A step of 0 s is over at once, so it never gets to the division.
      const bool over = elapsed >= step.time;
      const float share = over ? 1 : Eased(step.ease, elapsed / step.time);
      if (over) {
        // Moves on before calling `apply`, so that a restart in there is not overwritten. The rest
        // of the time carries over: 0.25 s over steps of 0.1 s ends two and leaves 0.05 s for the
        // third.
        elapsed -= step.time;
        ++current;
      }
      if (step.apply) step.apply(share);
      if (!over) break;
    }
    if (Playing() && options.onUpdate) options.onUpdate();
    if (started && Playing() && current == steps.size()) Finish();
  }

  void Finish() {
    // All set before the callback, which may restart a kept tween or append to it.
    completed = true;
    elapsed = 0;
    killed = !options.keep;
    if (options.onComplete) options.onComplete();
  }

  AnyRef owner;
  TweenOptions options;
  int madeInFrame = Time::FrameCount();
  std::deque<Step> steps;  // A step stays in place while it adds others.
  size_t current = 0;
  float elapsed = 0;
  bool started = false, completed = false, killed = false;
};

namespace {

struct Tweens : Tracked {
  Tweens() { World::Current().On(Phase::Animate).Bind(this, &Tweens::Update); }

  void Update() {
    // Callbacks may make tweens and so grow the list: hence an index rather than iterators.
    // `tween` stays valid, as the list holds only pointers to the states.
    for (size_t i = 0; i < all.size(); ++i) {
      Tween::State& tween = *all[i];
      if (!tween.Playing() || tween.madeInFrame == Time::FrameCount()) continue;
      const float seconds = tween.options.unscaled ? Time::UnscaledDeltaTime() : Time::DeltaTime();
      if (!Guarded("A tween", [&] { tween.Advance(seconds); })) tween.killed = true;
    }
    std::erase_if(all, [](const auto& tween) { return !tween->Alive(); });
  }

  std::vector<std::shared_ptr<Tween::State>> all;
};

}  // namespace

Tween::Tween(const Tracked& owner, TweenOptions options) {
  _state = Service<Tweens>().all.emplace_back(std::make_shared<State>(&owner, std::move(options)));
}

const Tween& Tween::Append(float time, std::function<void(float)> apply,
                           std::optional<Ease> ease) const {
  if (const auto state = _state.lock()) {
    state->steps.push_back(
        {std::max(time, 0.f), std::move(apply), ease.value_or(state->options.ease)});
    // Wakes a kept tween that had completed. `current` stays behind the old steps, so just the new
    // ones play.
    state->completed = false;
  }
  return *this;
}

const Tween& Tween::AppendCallback(std::function<void()> call) const {
  return Append(0, [call = std::move(call)](float) { call(); });
}

bool Tween::IsPlaying() const {
  const auto state = _state.lock();
  return state && state->Playing();
}

void Tween::Kill() const {
  if (const auto state = _state.lock()) state->killed = true;
}

void Tween::Complete() const {
  // Taking ordinary delays and step times off the largest float leaves it as it is, so each
  // remaining step is over and gets a share of 1 within this call.
  if (IsPlaying()) _state.lock()->Advance(std::numeric_limits<float>::max());
}

void Tween::Restart() const {
  if (const auto state = _state.lock()) {
    state->current = 0;
    state->elapsed = 0;
    state->started = state->completed = false;
  }
}

Tween TweenFloat(const Tracked& owner, float from, float to, float time,
                 std::function<void(float)> set, TweenOptions options) {
  return TweenValue(owner, from, to, time, std::move(set), std::move(options));
}

Tween TweenInt(const Tracked& owner, int from, int to, float time, std::function<void(int)> set,
               TweenOptions options) {
  return Tween(owner, std::move(options)).Append(time, [=](float t) {
    set(RoundToInt(from + (static_cast<double>(to) - from) * t));
  });
}

Tween DelayedCall(const Tracked& owner, float delay, std::function<void()> call) {
  // Without steps, the tween finishes in the same update in which its delay runs out.
  return Tween(owner, {.delay = delay, .unscaled = true, .onComplete = std::move(call)});
}

void KillTweens(std::string_view id) {
  for (const auto& tween : Service<Tweens>().all) tween->killed |= tween->options.id == id;
}

void KillTweens(const Tracked& owner) {
  for (const auto& tween : Service<Tweens>().all) tween->killed |= tween->owner.Untyped() == &owner;
}

}  // namespace engine
