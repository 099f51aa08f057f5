/*
 * Holds an event's handlers in a separately allocated list, so that a handler may bind, remove or
 * even destroy the event while it is being raised. Removal marks handlers first; Sweep erases
 * them, or frees an orphaned list, once no raise is under way.
 */
#include "engine/world/event.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/scope_exit.h"
#include "engine/world/event_census.h"

namespace engine {
namespace {

thread_local ptrdiff_t boundHandlers = 0;

}  // namespace

ptrdiff_t BoundHandlerCount() { return boundHandlers; }

// While it is being raised, handlers are only marked, and the list outlives its event.
struct EventBase::List {
  std::vector<std::unique_ptr<Handler>> handlers;
  int raising = 0;
  bool orphaned = false;

  ~List() { boundHandlers -= std::ssize(handlers); }

  void Sweep() {
    if (raising > 0) return;
    // Nothing may touch the list after this; its destructor takes the remaining handlers off the
    // count.
    if (orphaned) return delete this;
    boundHandlers -= std::erase_if(handlers, [](const auto& handler) { return !handler->Live(); });
  }

  template <class Test>
  void RemoveIf(Test test) {
    for (const auto& handler : handlers) handler->removed |= test(*handler);
    Sweep();
  }
};

EventBase::~EventBase() {
  if (!_list) return;
  // Set before Clear, whose Sweep then frees the list, or leaves that to the outermost Run.
  _list->orphaned = true;
  Clear();
}

bool EventBase::HasHandlers() const {
  return _list && std::ranges::any_of(_list->handlers, &Handler::Live);
}

void EventBase::RemoveAll(const Tracked* owner) {
  if (_list)
    _list->RemoveIf([&](const Handler& handler) { return handler.owner.Untyped() == owner; });
}

void EventBase::Clear() {
  if (_list) _list->RemoveIf([](const Handler&) { return true; });
}

void EventBase::Add(Handler* handler, const Tracked* owner, bool once) {
  handler->owner = owner;
  handler->owned = owner != nullptr;
  handler->once = once;
  // Done before the new handler is listed, or a bound method would match itself.
  Drop(*handler, owner);
  if (!_list) _list = new List;
  _list->handlers.emplace_back(handler);
  ++boundHandlers;
}

void EventBase::Drop(const Handler& like, const Tracked* owner) {
  if (!_list) return;
  _list->RemoveIf([&](const Handler& handler) {
    return handler.owner.Untyped() == owner && like.SameCallAs(handler);
  });
}

void EventBase::Run(void (*call)(Handler&, void*), void* context) const {
  List* list = _list;  // `this` may be gone after any handler.
  if (!list) return;
  ++list->raising;
  ScopeExit done([list] {
    if (--list->raising == 0 && list->orphaned) list->Sweep();
  });
  // The count is fixed at the start: if the first of three handlers binds a fourth, that one waits
  // for the next raise. Indices hold because nothing is erased meanwhile.
  for (size_t i = 0, count = list->handlers.size(); i < count; ++i) {
    Handler& handler = *list->handlers[i];
    if (!handler.Live()) continue;
    // Marked before the call, so that a nested raise skips a one-time handler.
    handler.removed = handler.once;
    call(handler, context);
  }
}

}  // namespace engine
