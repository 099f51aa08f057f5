/*
 * Drives a component through its life. Refresh compares the wanted state with the one reached,
 * calls the hooks for the difference and enlists the component with its world while it runs.
 * Routines and delayed calls are fibers in one list, told apart by kind, so stopping routines
 * spares delayed calls. DestroyNow goes through Refresh, then Shutdown, and hands the memory to
 * the world.
 */
#include "engine/world/component.h"

#include "engine/world/component_class.h"
#include "engine/world/scheduler.h"
#include "engine/world/world.h"

namespace engine {

REGISTER_COMPONENT(Component);

namespace {

constexpr int kCalls = Fiber::kCall | Fiber::kRepeatingCall;

Routine CallLater(float delay, std::function<void()> call) {
  co_await Seconds{delay};
  call();
}

Routine CallRepeatedly(float delay, float interval, std::function<void()> call) {
  // Counts from the due time, so small delays do not add up: with an interval of 1, a call due at
  // 5.0 that runs at 5.02 is followed by one at 6.0. If it runs at 7.5, the next is due at 7.5,
  // and missed calls are not made up.
  for (GameTime due = Time::Now() + delay;; due = std::max(due + interval, Time::Now())) {
    co_await Seconds{due - Time::Now()};
    Guarded("A repeating call", call);
  }
}

}  // namespace

Component::Component() = default;
Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
  // Before the component has an object, as in a constructor, just the flag is stored.
  if (std::exchange(_enabled, enabled) == enabled || !_object) return;
  _object->MarkChanged();
  Refresh();
}

void Component::Destroy(float delay) { _object->GetWorld().DestroyLater(*this, delay); }

void Component::DestroyNow() {
  if (_dying) return;
  // Set before any hook runs: it makes active() false in Refresh, and a hook that calls DestroyNow
  // again returns at once.
  _dying = true;
  Refresh();
  Shutdown();
  auto& siblings = _object->_components;
  auto self = std::ranges::find(siblings, this, &std::unique_ptr<Component>::get);
  _object->GetWorld().Bury(std::move(*self));
  siblings.erase(self);
  _object->MarkChanged();
}

void Component::Shutdown() {
  if (std::exchange(_dead, true)) return;
  StopFibers(Fiber::kRoutine | kCalls, nullptr);
  if (_created) Call(&Component::OnDestroyed);
  // Comes after OnDestroyed, so that references to the component still work inside that hook.
  Retire();
}

void Component::Refresh() {
  // A state change inside OnCreated is not acted on here; the outer call asks active() again once
  // the hook returns.
  if (_creating) return;
  auto active = [&] { return _object->ActiveInHierarchy() && !_dying; };
  if (active() && !_created) {
    _created = _creating = true;
    Call(&Component::OnCreated);
    _creating = false;
  }
  if (const bool running = active() && _enabled; running != _running) {
    // Stored before the hook, so that a nested Refresh compares with the new state.
    _running = running;
    World& world = _object->GetWorld();
    if (running) world.Enlist(*this);
    for (FrameHook hook : {kPhysics, kFrame, kLateFrame}) {
      if (!running) world.Delist(*this, hook);
    }
    Call(running ? &Component::OnEnabled : &Component::OnDisabled);
  }
  if (!active()) StopAll();
}

void Component::RunStart() {
  // The order of the tests matters: a component that is not running leaves _started untouched and
  // can still start later.
  if (!_running || std::exchange(_started, true)) return;
  Call(&Component::OnStart);
  if (_running) _object->GetWorld().Enlist(*this);
}

void Component::Restart() {
  _started = false;
  if (_running) _object->GetWorld().Enlist(*this);
}

void Component::NotifyAssembled() { Call(&Component::OnAssembled); }

void Component::Unhook(FrameHook hook) {
  _hookUnused[hook] = true;
  _object->GetWorld().Delist(*this, hook);
}

void Component::Call(void (Component::*hook)()) {
  try {
    (this->*hook)();
  } catch (...) {
    LogFault(Fault::Current());
  }
}

void Component::LogFault(const Fault& fault) const {
  engine::LogFault(fault, fmt::format("{} on \"{}\"", TypeName(typeid(*this)), _object->Path()));
}

RoutineHandle Component::Start(std::string_view name, Routine routine) {
  if (_object->ActiveInHierarchy() && !_dying)
    return Launch(name, std::move(routine), Fiber::kRoutine);
  // What ends together with the world may still ask others to go on.
  if (!World::Current().IsQuitting()) {
    Log::Error("{} cannot start a routine: \"{}\" is inactive", TypeName(typeid(*this)),
               _object->Path());
  }
  return {};
}

RoutineHandle Component::Launch(std::string_view name, Routine routine, int kind) {
  if (_dying) return {};
  const auto fiber = std::make_shared<Fiber>(*this, name, kind, std::move(routine));
  // Listed before its first step, so that a stop requested within that step finds it.
  _fibers.push_back(fiber);
  fiber->Resume();
  return RoutineHandle(fiber);
}

void Component::Stop(std::string_view name) { StopFibers(Fiber::kRoutine, &name); }

void Component::StopAll() { StopFibers(Fiber::kRoutine, nullptr); }

void Component::StopFibers(int kinds, const std::string_view* name) {
  // Walks a copy, so that changes to the list during a stop do not upset the loop.
  for (const auto& fiber : std::vector(_fibers)) {
    if ((fiber->kind & kinds) && (!name || fiber->name == *name)) fiber->Stop();
  }
}

void Component::Invoke(std::string_view name, float delay, std::function<void()> call) {
  Launch(name, CallLater(delay, std::move(call)), Fiber::kCall);
}

void Component::InvokeRepeating(std::string_view name, float delay, float interval,
                                std::function<void()> call) {
  Launch(name, CallRepeatedly(delay, interval, std::move(call)), Fiber::kRepeatingCall);
}

bool Component::IsInvoking(std::string_view name) const {
  return std::ranges::any_of(_fibers, [&](const auto& fiber) {
    // A one-time call that is executing no longer counts, so it sees false when it asks about
    // itself; a repeating one still counts.
    const bool spent = fiber->kind == Fiber::kCall && fiber->IsStepping();
    return (fiber->kind & kCalls) && fiber->name == name && fiber->IsRunning() && !spent;
  });
}

void Component::CancelInvoke(std::string_view name) { StopFibers(kCalls, &name); }

void Component::CancelAllInvokes() { StopFibers(kCalls, nullptr); }

}  // namespace engine
