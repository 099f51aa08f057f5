#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/error.h"
#include "engine/fields/fields.h"
#include "engine/time/clock.h"
#include "engine/world/event.h"
#include "engine/world/routine.h"
#include "engine/world/scene_object.h"

namespace engine {

// A behaviour attached to a scene object. Its hooks run in this order:
//   OnCreated (at the first activation) > OnEnabled > OnStart > OnPhysics, OnFrame, OnLateFrame
//   > OnDisabled > OnDestroyed (only after OnCreated)
// An exception thrown by a hook is logged, and the component keeps running. The constructor runs
// before the component has an object. A class that templates name or copy needs
// `REGISTER_COMPONENT`.
class Component : public Tracked {
 public:
  Component();
  Component(const Component&) = delete;
  ~Component() override;

  SceneObject& Object() const { return *_object; }
  void SetActive(bool active) const { _object->SetActive(active); }
  bool ActiveSelf() const { return _object->ActiveSelf(); }
  bool ActiveInHierarchy() const { return _object->ActiveInHierarchy(); }
  template <class T>
  T* GetComponent() const {
    return _object->GetComponent<T>();
  }

  // Disabling a component stops its hooks, but not its routines.
  bool Enabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const { return _running; }

  // Destroys only this component. `Object().Destroy()` destroys the whole object.
  void Destroy(float delay = 0);
  void DestroyNow();

  // Runs the first step at once. The routine ends with the component, and when the object is
  // deactivated; on an inactive object nothing starts, and that is logged.
  RoutineHandle Start(Routine routine) { return Start({}, std::move(routine)); }
  RoutineHandle Start(std::string_view name, Routine routine);
  void Stop(const RoutineHandle& routine) { routine.Stop(); }
  void Stop(std::string_view name);
  void StopAll();

  // Delayed calls, in game time. They survive deactivation and `StopAll`, and end with the
  // component.
  void Invoke(std::string_view name, float delay, std::function<void()> call);
  void InvokeRepeating(std::string_view name, float delay, float interval,
                       std::function<void()> call);
  bool IsInvoking(std::string_view name) const;
  void CancelInvoke(std::string_view name);
  void CancelAllInvokes();

  // Calls `OnAssembled`. Only code that builds object trees needs this.
  void NotifyAssembled();
  // Makes `OnStart` run again before the next frame hook, for an object that is reused.
  void Restart();

  template <class Visit>
  void Fields(Visit&&) {}

 protected:
  // Called when the tree has been loaded, built or copied and all its fields are set. It runs
  // before `OnCreated`, even on an inactive object.
  virtual void OnAssembled() {}
  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStart() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

  // These hooks are called on every created component of an active object, even a disabled one.
  virtual void OnPause(bool paused) {}
  virtual void OnFocus(bool focused) {}
  virtual void OnLowMemory() {}
  virtual void OnQuit() {}

 private:
  friend class Fiber;
  friend class SceneObject;
  friend class World;

  enum FrameHook { kPhysics, kFrame, kLateFrame, kFrameHookCount };

  // Override these as needed. The default bodies remove the component from the hook's list, so that
  // only overridden hooks are called. They are private so that no override calls them.
  virtual void OnPhysics() { Unhook(kPhysics); }
  virtual void OnFrame() { Unhook(kFrame); }
  virtual void OnLateFrame() { Unhook(kLateFrame); }

  void Unhook(FrameHook hook);
  // Runs the hooks that a change of the enabled or active state calls for. It is re-entrant,
  // because a hook may change that state again.
  void Refresh();
  void RunStart();
  void Call(void (Component::*hook)());
  void Shutdown();
  void LogFault(const Fault& fault) const;
  RoutineHandle Launch(std::string_view name, Routine routine, int kind);
  void StopFibers(int kinds, const std::string_view* name);

  SceneObject* _object = nullptr;
  std::vector<std::shared_ptr<Fiber>> _fibers;
  int _hookSlots[kFrameHookCount] = {-1, -1, -1};
  bool _hookUnused[kFrameHookCount] = {};
  bool _enabled = true, _creating = false, _created = false, _running = false, _started = false;
  bool _dying = false, _dead = false;
};

}  // namespace engine
