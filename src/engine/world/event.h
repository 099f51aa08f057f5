#pragma once

#include <concepts>
#include <type_traits>

#include "engine/base/error.h"
#include "engine/world/ref.h"

namespace engine {

// The part of `Event` that does not depend on its arguments.
class EventBase {
 public:
  EventBase() = default;
  // Subscriptions are not copied: a copy starts without any, and assignment keeps the target's.
  EventBase(const EventBase&) {}
  EventBase& operator=(const EventBase&) { return *this; }
  ~EventBase();

  bool HasHandlers() const;
  // Removes every handler that `owner` has bound.
  void RemoveAll(const Tracked* owner);
  void Clear();

 protected:
  struct Handler {
    virtual ~Handler() = default;
    virtual bool SameCallAs(const Handler& other) const = 0;
    bool Live() const { return !removed && (!owned || owner); }

    AnyRef owner;
    bool owned = false, once = false, removed = false;
  };

  void Add(Handler* handler, const Tracked* owner, bool once);
  void Drop(const Handler& like, const Tracked* owner);
  void Run(void (*call)(Handler&, void*), void* context) const;

 private:
  struct List;
  List* _list = nullptr;
};

// `changed.Bind(this, &Panel::OnChanged)`.
//  - Handlers run in the order of binding; binding the same one again moves it to the end.
//  - A handler is removed when its owner is destroyed. It takes all of the arguments, or none.
//  - `Raise` runs over the list as it stood, skipping what was removed meanwhile. Destroying the
//    event removes all. An error in a handler passes to the caller.
template <class... Args>
class Event : public EventBase {
 public:
  // `call` is a method of `owner`, or a lambda; only `RemoveAll` removes a lambda.
  template <class Owner, class Call>
  void Bind(Owner* owner, Call call) {
    Add(new Bound<Owner, Call>(owner, std::move(call)), owner, false);
  }
  // Binds a handler that runs only once. It is removed just before it is called.
  template <class Owner, class Call>
  void BindOnce(Owner* owner, Call call) {
    Add(new Bound<Owner, Call>(owner, std::move(call)), owner, true);
  }
  template <class Owner, class Method>
  void Remove(Owner* owner, Method method) {
    Drop(Bound<Owner, Method>(owner, method), owner);
  }

  using Function = void (*)(Args...);
  void Bind(Function function) {
    Add(new Bound<void, Function>(nullptr, function), nullptr, false);
  }
  void Remove(Function function) { Drop(Bound<void, Function>(nullptr, function), nullptr); }

  void Raise(Args... args) const {
    ForEach([&](Typed& handler) { handler.Run(args...); });
  }
  // An error in a handler is logged, and the others still run.
  void RaiseGuarded(std::string_view context, Args... args) const {
    ForEach([&](Typed& handler) { Guarded(context, [&] { handler.Run(args...); }); });
  }

 private:
  struct Typed : Handler {
    virtual void Run(Args&... args) = 0;
  };

  template <class Call>
  void ForEach(Call call) const {
    Run([](Handler& h, void* context) { (*static_cast<Call*>(context))(static_cast<Typed&>(h)); },
        &call);
  }

  template <class Owner, class Call>
  struct Bound final : Typed {
    Bound(Owner* self, Call call) : self(self), call(std::move(call)) {}

    void Run(Args&... args) override {
      if constexpr (!std::is_member_pointer_v<Call>) {
        if constexpr (std::is_invocable_v<Call&, Args&...>)
          call(args...);
        else
          call();
      } else if constexpr (std::is_invocable_v<Call, Owner*, Args&...>) {
        (self->*call)(args...);
      } else {
        (self->*call)();
      }
    }
    bool SameCallAs(const Handler& other) const override {
      if constexpr (std::is_class_v<Call>)
        return false;
      else
        return typeid(other) == typeid(Bound) && static_cast<const Bound&>(other).call == call;
    }

    Owner* self;
    Call call;
  };
};

}  // namespace engine
