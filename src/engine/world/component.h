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

// Behaviour on a scene object. Its life:
//   OnCreated (at the first activation) > OnEnabled > OnStart > OnPhysics, OnFrame, OnLateFrame
//   > OnDisabled > OnDestroyed (only after OnCreated)
// An error that leaves a hook is logged, and the component stays. The constructor runs before the
// component has an object. A class that templates name or copy needs `REGISTER_COMPONENT`.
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

  // The component's own switch. It stops the hooks, not the routines.
  bool Enabled() const { return _enabled; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const { return _running; }

  // Removes this component alone; `Object().Destroy()` removes all.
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

  // Calls `OnAssembled`; for whoever builds a tree of objects.
  void NotifyAssembled();
  // Has `OnStart` run again before the next frame hook, as for an object that is used anew.
  void Restart();

  template <class Visit>
  void Fields(Visit&&) {}

 protected:
  // The tree was loaded, built or copied and all its fields are set. Runs before `OnCreated`,
  // active or not.
  virtual void OnAssembled() {}
  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStart() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

  // These reach every created component of an active object.
  virtual void OnPause(bool paused) {}
  virtual void OnFocus(bool focused) {}
  virtual void OnLowMemory() {}
  virtual void OnQuit() {}

 private:
  friend class Fiber;
  friend class SceneObject;
  friend class World;

  enum FrameHook { kPhysics, kFrame, kLateFrame, kFrameHookCount };

  // Override these freely. They are private because these bodies take the component off the list,
  // which is how only overridden hooks come to be called.
  virtual void OnPhysics() { Unhook(kPhysics); }
  virtual void OnFrame() { Unhook(kFrame); }
  virtual void OnLateFrame() { Unhook(kLateFrame); }

  void Unhook(FrameHook hook);
  // Brings the hooks in line with the switches. Hooks may flip those, and so come back in here.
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
