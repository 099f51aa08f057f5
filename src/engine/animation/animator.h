#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/world/component.h"

namespace engine {

// A machine of timed states. It works without any set-up: every name is a state of 0.1 s,
// `Play("X")` and the trigger "X" enter X, and the flag "Open" leads to "Open" and to "Close".
// `states` and `transitions` say what differs from that. It moves nothing itself: listeners of
// `Animated` do.
//
// Disabled, it stands still. When its object is deactivated, it goes back to the start.
class Animator final : public Component {
 public:
  static constexpr float kDefaultLength = 0.1f;

  // An animation event: calls an operation of a component on the animator's object.
  struct Cue {
    float time = 0;  // In seconds from the start of the state, or of each pass of a loop.
    std::string operation, argument;
    FIELDS(time, operation, argument)
  };
  struct State {
    std::string name;
    float length = kDefaultLength;
    bool loop = false;  // `Ended` is raised at every pass.
    std::string next;   // Entered at the end, if there is one.
    std::vector<Cue> events;
    FIELDS(name, length, loop, next, events)
  };
  // Where a flag's change to `value`, or a trigger, leads.
  struct Transition {
    std::string parameter;
    bool value = true;
    std::string state;
    FIELDS(parameter, value, state)
  };

  std::string initialState = "Default";
  std::vector<State> states;
  std::vector<Transition> transitions;
  float speed = 1;
  bool unscaled = false;

  // Both tell the state's name; `Animated` also the share of it that has played, 0 to 1.
  Event<const std::string&, float> Animated;
  Event<const std::string&> Ended;

  // There is one layer only.
  void Play(std::string_view state, int layer = 0, float normalizedTime = 0);
  // Taken at the next update, unless it is reset before.
  void SetTrigger(std::string_view trigger);
  void ResetTrigger(std::string_view trigger);
  void SetBool(std::string_view flag, bool value);
  bool GetBool(std::string_view flag) const;
  // Holds the present state until another is entered.
  void Stop() { _stopped = true; }

  const std::string& StateName(int layer = 0) const {
    return _state.empty() ? initialState : _state;
  }
  bool IsIn(std::string_view state) const { return StateName() == state; }
  // Goes on growing past 1.
  float NormalizedTime(int layer = 0) const { return _time; }
  float ClipLength(std::string_view state) const;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Advance();
  // Both times are normalized.
  void RunCues(const State& state, float from, float to);
  const State* FindState(std::string_view name) const;
  const Transition* FindTransition(std::string_view parameter, bool value) const;

  std::string _state;
  float _time = 0;
  int _passesEnded = 0, _entries = 0;
  bool _stopped = false;
  std::map<std::string, bool, std::less<>> _flags;
  std::vector<std::string> _triggers;
  FIELDS(initialState, states, transitions, speed, unscaled)
};

}  // namespace engine
