/*
 * Plays one named state at a time and counts its time in passes, so 1.0 is one full run of the
 * clip. While enabled, `Advance` runs in the Animate phase: it takes at most one waiting trigger,
 * moves the time on, then raises `Animated`, runs the cues and raises `Ended`. `Play` counts each
 * entry in `_entries`, by which `Advance` and `RunCues` notice that called code has entered a
 * state.
 */
#include "engine/animation/animator.h"

#include "engine/world/component_class.h"
#include "engine/world/hook.h"
#include "engine/world/world.h"

namespace engine {

REGISTER_COMPONENT(Animator);

void Animator::OnEnabled() {
  Object().GetWorld().On(Phase::Animate).Bind(this, &Animator::Advance);
}

void Animator::OnDisabled() {
  Object().GetWorld().On(Phase::Animate).RemoveAll(this);
  // Switching off the component alone keeps state, flags and triggers; with an inactive object,
  // they start over.
  if (ActiveInHierarchy()) return;
  Play(initialState);
  _flags.clear();
  _triggers.clear();
}

void Animator::Play(std::string_view state, int, float normalizedTime) {
  _state = state;
  _time = normalizedTime;
  _passesEnded = 0;
  _stopped = false;
  ++_entries;
}

void Animator::SetTrigger(std::string_view trigger) {
  // Moves a repeated trigger to the back: with A, B waiting, setting A again gives B, A.
  ResetTrigger(trigger);
  _triggers.emplace_back(trigger);
}

void Animator::ResetTrigger(std::string_view trigger) { std::erase(_triggers, trigger); }

void Animator::SetBool(std::string_view flag, bool value) {
  auto [entry, added] = _flags.emplace(flag, value);
  // The exchange stores the value, so it must stay left of `&&`. A new flag goes on even when
  // false: a first `SetBool("Open", false)` can play "Close".
  if (std::exchange(entry->second, value) == value && !added) return;
  if (const Transition* transition = FindTransition(flag, value)) return Play(transition->state);
  if (flag == "Open") Play(value ? "Open" : "Close");
}

bool Animator::GetBool(std::string_view flag) const {
  auto entry = _flags.find(flag);
  return entry != _flags.end() && entry->second;
}

float Animator::ClipLength(std::string_view name) const {
  const State* state = FindState(name);
  return state ? std::max(state->length, 0.001f) : kDefaultLength;
}

void Animator::Advance() {
  if (!_triggers.empty()) {
    const Transition* transition = FindTransition(_triggers.front(), true);
    // A trigger without a transition is itself the name of the state.
    Play(transition ? transition->state : _triggers.front());
    _triggers.erase(_triggers.begin());
  }
  if (_stopped) return;
  const float before = _time;
  _time +=
      (unscaled ? Time::UnscaledDeltaTime() : Time::DeltaTime()) * speed / ClipLength(StateName());

  const State* state = FindState(StateName());
  const bool loops = state && state->loop;
  if (!loops && _passesEnded > 0) return;

  // Listeners may enter another state; then the rest is no longer due.
  const std::string name = StateName(), next = state && !loops ? state->next : "";
  const int entry = _entries;
  Animated.Raise(name, loops ? Repeat(_time, 1) : Clamp01(_time));
  if (state && entry == _entries) RunCues(*state, before, _time);
  if (entry != _entries || FloorToInt(_time) <= _passesEnded) return;
  _passesEnded = FloorToInt(_time);
  Ended.Raise(name);
  if (entry == _entries && !next.empty()) Play(next);
}

void Animator::RunCues(const State& state, float from, float to) {
  const int entry = _entries;
  const bool loops = state.loop;
  const float length = ClipLength(state.name);
  // An operation may change the states, or enter another one.
  for (const Cue& cue : std::vector(state.events)) {
    float due = Clamp01(cue.time / length);
    // Moves the cue to its first time at or after `from`: due 0.25 with `from` 1.1 becomes 1.25.
    if (loops) due += std::ceil(from - due);
    // A state that has ended is not advanced again, so a cue at its very end cannot wait.
    const bool reached = due < to || (!loops && to >= 1);
    // `from` counts and `to` does not, so a cue on the border of two frames runs once, in the
    // later one.
    if (from <= due && reached && entry == _entries)
      StoredCall{this, cue.operation, cue.argument}.Run();
  }
}

const Animator::State* Animator::FindState(std::string_view name) const {
  auto found = std::ranges::find(states, name, &State::name);
  return found == states.end() ? nullptr : &*found;
}

const Animator::Transition* Animator::FindTransition(std::string_view parameter, bool value) const {
  auto found = std::ranges::find_if(transitions, [&](const Transition& transition) {
    return transition.parameter == parameter && transition.value == value;
  });
  return found == transitions.end() ? nullptr : &*found;
}

}  // namespace engine
