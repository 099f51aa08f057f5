// The world owns the scene objects and steps them. One frame:
//   1. Phase::Begin: input, and results from other threads
//   2. each physics step that is due: OnPhysics, Phase::Physics, routines waiting for a step
//   3. OnFrame, then delayed calls and the routines waiting for a frame, a time or a task
//   4. Phase::Animate, OnLateFrame, Phase::Layout, Phase::Render
//   5. routines waiting for the end of the frame, destruction, Phase::End
// OnStart hooks that are due run ahead of OnPhysics, OnFrame and OnLateFrame.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/world/component.h"

namespace engine {

class Scheduler;

enum class Phase { Begin, Physics, Animate, Layout, Render, End };

// A world and everything in it belong to one thread. Several worlds can exist at once. The current
// world is the one being stepped, else that of the innermost `Scope`, else the newest.
class World {
 public:
  World();
  World(const World&) = delete;
  // Runs the quit hooks, destroys all objects, then the services in reverse order of creation.
  ~World();

  static World& Current();
  static bool HasCurrent();

  class Scope {
   public:
    explicit Scope(World& world);
    Scope(const Scope&) = delete;
    ~Scope();

   private:
    World& _world;
  };

  Clock clock;
  // The scene that new root objects are added to.
  int activeScene = 1;

  // Runs one frame and advances the clocks by `seconds` of real time.
  void Step(double seconds);
  // Raised once a frame in that phase; services bind their per-frame work here. An error in a
  // handler is logged.
  Event<>& On(Phase phase) { return _phases[static_cast<int>(phase)]; }

  // Grows whenever the revision of any object does.
  uint64_t Changes() const { return _changes; }

  SceneObject& Create(std::string name, bool active = true);
  // Creates the root of a template: a tree that never runs and is only copied.
  SceneObject& CreateTemplate(std::string name);
  // The root objects, except those of templates.
  std::vector<SceneObject*> Roots(Search search = Search::IncludeInactive) const;

  template <class T>
  T* FindFirst(Search search = Search::Active) const {
    for (SceneObject* root : Roots(search)) {
      if (T* found = root->GetComponentInChildren<T>(search)) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> FindAll(Search search = Search::Active) const {
    std::vector<T*> all;
    for (SceneObject* root : Roots(search)) {
      for (T* found : root->GetComponentsInChildren<T>(search)) all.push_back(found);
    }
    return all;
  }
  // The first active object with this tag.
  SceneObject* FindTag(std::string_view tag) const;

  // Returns this world's single instance of T, creating it at the first call. Use it in place of a
  // static variable.
  template <class T>
  T& Service() {
    if (T* service = FindService<T>()) return *service;
    Scope scope(*this);
    return Provide(std::make_shared<T>());
  }
  template <class T>
  T* FindService() const {
    const size_t slot = SlotOf<T>();
    return slot < _services.size() ? static_cast<T*>(_services[slot].get()) : nullptr;
  }
  // Replaces the service with another implementation:
  // `Provide<Seam>(std::make_shared<RealThing>())`.
  template <class T>
  T& Provide(std::shared_ptr<T> service) {
    return *static_cast<T*>(Store(SlotOf<T>(), std::move(service)));
  }

  // Notifications from the operating system. Components get them first, then the events are raised.
  void SetPaused(bool paused);
  void SetFocused(bool focused);
  void NotifyLowMemory();
  // Runs the quit hooks once. The main loop stops afterwards.
  void Quit();
  bool IsPaused() const { return _paused; }
  bool IsQuitting() const { return _quitting; }
  Event<bool> PauseChanged, FocusChanged;
  Event<> LowMemory, Quitting;

 private:
  friend class Component;
  friend class Fiber;
  friend class SceneObject;
  struct Internals;

  template <class T>
  static size_t SlotOf() {
    static const size_t slot = NextSlot();
    return slot;
  }
  static size_t NextSlot();
  void* Store(size_t slot, std::shared_ptr<void> service);

  SceneObject& Add(std::string name, SceneObject* parent);
  Scheduler& Routines();
  void Enlist(Component& component);
  void Delist(Component& component, Component::FrameHook hook);
  void DestroyLater(Tracked& victim, float delay);
  void Bury(std::unique_ptr<Tracked> remains);
  void RunStarts();
  void RunHooks(Component::FrameHook hook);
  void RunPhase(Phase phase);
  void DestroyDue();
  void Broadcast(const std::function<void(Component&)>& hook);

  SceneObject::List _roots;
  std::vector<std::shared_ptr<void>> _services;
  std::array<Event<>, 6> _phases;
  std::unique_ptr<Internals> _internals;
  uint64_t _changes = 1;
  bool _paused = false, _focused = true, _quitting = false;
};

// The current world's service of type T.
template <class T>
T& Service() {
  return World::Current().Service<T>();
}

}  // namespace engine
