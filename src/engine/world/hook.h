#pragma once

#include <string>
#include <vector>

#include "engine/fields/fields.h"
#include "engine/fwd.h"
#include "engine/world/event.h"

namespace engine {

// An operation, registered by name, of a component that a template chose.
struct StoredCall {
  Link<Component> target;
  std::string operation;
  std::string argument;  // For an operation that takes a text or a whole number.

  void Run() const;
  FIELDS(target, operation, argument)
};

// An event that a template can bind too. The stored calls run first, and do not get the event's
// arguments.
template <class... Args>
struct Hook : Event<Args...> {
  std::vector<StoredCall> calls;

  void Raise(Args... args) const {
    for (const StoredCall& call : std::vector(calls)) call.Run();
    Event<Args...>::Raise(args...);
  }
  FIELDS(calls)
};

}  // namespace engine
