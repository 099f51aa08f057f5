/*
 * Drives a world through its frames and holds what lives in it: objects, hook lists, routines and
 * services. `Step` fixes the order: physics steps, frame hooks, waiting routines, late hooks,
 * layout and rendering, then the destruction of what is due. Hooks may add and remove things while
 * lists are being walked, so removal leaves gaps and destroyed objects rest in the graveyard until
 * the frame's end. Code finds its world through a stack kept per thread, on which living worlds
 * and open scopes have their entries.
 */
#include "engine/world/world.h"

#include <atomic>

#include "engine/world/scheduler.h"

namespace engine {
namespace {

// The living worlds of this thread and the open scopes; the last is current.
thread_local std::vector<World*> worlds;
thread_local World* current = nullptr;

void Push(World& world) { worlds.push_back(current = &world); }

void Pop(World& world) {
  // Takes out the last entry of this world, which need not be on top. From A B A, popping A leaves
  // A B, and B is current. `base()` points one past the match, hence the - 1.
  worlds.erase(std::ranges::find(worlds.rbegin(), worlds.rend(), &world).base() - 1);
  current = worlds.empty() ? nullptr : worlds.back();
}

}  // namespace

struct World::Internals {
  // Whoever leaves a list leaves a gap, so that a run over it can go on; the next run closes the
  // gaps.
  struct HookList {
    std::vector<Component*> components;
    bool hasGaps = false;
  };
  struct Doomed {
    AnyRef victim;
    GameTime due;
  };

  Scheduler scheduler;
  std::array<HookList, Component::kFrameHookCount> hooks;
  std::vector<Ref<Component>> unstarted;
  std::vector<Doomed> doomed;
  // Destroyed, but their code may still be running.
  std::vector<std::unique_ptr<Tracked>> graveyard;
  std::vector<size_t> serviceOrder;
  int lastInstanceId = 0;

  // The list is emptied before its contents are deleted, because destructors may bury more; the
  // loop goes on until none do.
  void EmptyGraveyard() {
    while (!graveyard.empty()) std::exchange(graveyard, {});
  }
};

// The new world is current at once. Its entry is on this thread's list, so the world must be
// destroyed on the same thread.
World::World() : _internals(std::make_unique<Internals>()) { Push(*this); }

World::~World() {
  {
    Scope scope(*this);
    Quit();
    // Hooks and destructors may still make objects and ask for services.
    auto& order = _internals->serviceOrder;
    do {
      while (!_roots.empty()) _roots.back()->DestroyNow();
      _internals->EmptyGraveyard();
      if (order.empty()) continue;
      // Services go one per round, the last stored first. What a service's destructor leaves
      // behind is thus cleared away while the services stored before it still exist.
      const std::shared_ptr<void> last = std::move(_services[order.back()]);
      order.pop_back();
    } while (!order.empty() || !_roots.empty() || !_internals->graveyard.empty());
  }
  Pop(*this);
}

World& World::Current() {
  if (!current) throw InvalidOperationError("This thread has no world");
  return *current;
}

bool World::HasCurrent() { return current != nullptr; }

World::Scope::Scope(World& world) : _world(world) { Push(world); }

World::Scope::~Scope() { Pop(_world); }

void World::Step(double seconds) {
  Scope scope(*this);
  clock.BeginFrame(seconds);
  RunPhase(Phase::Begin);
  while (clock.BeginPhysicsStep()) {
    RunHooks(Component::kPhysics);
    RunPhase(Phase::Physics);
    Routines().Run(Scheduler::kPhysicsStep, clock);
  }
  RunHooks(Component::kFrame);
  Routines().Run(Scheduler::kFrame, clock);
  RunPhase(Phase::Animate);
  RunHooks(Component::kLateFrame);
  RunPhase(Phase::Layout);
  RunPhase(Phase::Render);
  Routines().Run(Scheduler::kEndOfFrame, clock);
  DestroyDue();
  RunPhase(Phase::End);
  _internals->EmptyGraveyard();
}

void World::RunPhase(Phase phase) { On(phase).RaiseGuarded("A service of the frame"); }

void World::RunStarts() {
  auto& unstarted = _internals->unstarted;
  // The size is read anew each time, so components added by a start are started in this same pass.
  for (size_t i = 0; i < unstarted.size(); ++i) {
    if (Component* component = unstarted[i].Get()) component->RunStart();
  }
  unstarted.clear();
}

void World::RunHooks(Component::FrameHook hook) {
  RunStarts();
  auto& [components, hasGaps] = _internals->hooks[hook];
  if (std::exchange(hasGaps, false)) {
    std::erase(components, nullptr);
    // `Delist` writes to the list by slot, so closing the gaps means numbering everything again.
    for (int slot = 0; Component * component : components) component->_hookSlots[hook] = slot++;
  }
  constexpr std::array kHooks{&Component::OnPhysics, &Component::OnFrame, &Component::OnLateFrame};
  const auto call = kHooks[hook];
  // The count is fixed first: a component that joins during the run is called from the next run
  // on. Joining may move the list's storage, hence the index.
  for (size_t i = 0, count = components.size(); i < count; ++i) {
    if (Component* component = components[i]) {
      try {
        (component->*call)();
      } catch (...) {
        component->LogFault(Fault::Current());
      }
    }
  }
}

void World::Enlist(Component& component) {
  if (!component._started) return _internals->unstarted.push_back(&component);
  for (int hook = 0; hook < Component::kFrameHookCount; ++hook) {
    // A slot of 0 or more means it is in this list already; joining twice would call the hook
    // twice.
    if (component._hookUnused[hook] || component._hookSlots[hook] >= 0) continue;
    auto& components = _internals->hooks[hook].components;
    component._hookSlots[hook] = static_cast<int>(components.size());
    components.push_back(&component);
  }
}

void World::Delist(Component& component, Component::FrameHook hook) {
  const int slot = std::exchange(component._hookSlots[hook], -1);
  if (slot < 0) return;
  _internals->hooks[hook].components[slot] = nullptr;
  _internals->hooks[hook].hasGaps = true;
}

void World::DestroyLater(Tracked& victim, float delay) {
  _internals->doomed.push_back({&victim, clock.Now() + delay});
}

void World::DestroyDue() {
  auto& doomed = _internals->doomed;
  // Hooks run by a destruction may doom more; with no delay, those are due at once and go in this
  // same loop.
  for (size_t i = 0; i < doomed.size(); ++i) {
    if (doomed[i].due > clock.Now()) continue;
    Tracked* victim = doomed[i].victim.Untyped();
    if (auto* object = dynamic_cast<SceneObject*>(victim)) {
      object->DestroyNow();
    } else if (victim) {
      // Relies on objects and components being the only victims; another kind of `Tracked` would
      // be cast wrongly here.
      static_cast<Component*>(victim)->DestroyNow();
    }
  }
  // Asks whether the victim is gone, not whether it was due, so entries for things destroyed
  // earlier by other means go too.
  std::erase_if(doomed, [](const Internals::Doomed& entry) { return !entry.victim; });
}

void World::Bury(std::unique_ptr<Tracked> remains) {
  _internals->graveyard.push_back(std::move(remains));
}

Scheduler& World::Routines() { return _internals->scheduler; }

SceneObject& World::Add(std::string name, SceneObject* parent) {
  auto* object = new SceneObject(*this, std::move(name), ++_internals->lastInstanceId);
  object->_parent = parent;
  object->_scene = activeScene;
  // `Siblings` picks the list by `_parent`, which must therefore be set before.
  object->Siblings().emplace_back(object);
  object->MarkChanged();
  return *object;
}

SceneObject& World::Create(std::string name, bool active) {
  SceneObject& object = Add(std::move(name), nullptr);
  object.SetActive(active);
  return object;
}

SceneObject& World::CreateTemplate(std::string name) {
  SceneObject& object = Add(std::move(name), nullptr);
  // The switch is set directly, not by `SetActive`, and `SpreadActivity` keeps a root with
  // `_template` inactive.
  object._template = object._activeSelf = true;
  object.KeepAcrossScenes();
  return object;
}

std::vector<SceneObject*> World::Roots(Search search) const {
  std::vector<SceneObject*> roots;
  for (const auto& root : _roots) {
    if (!root->_template && (root->_activeSelf || search == Search::IncludeInactive))
      roots.push_back(root.get());
  }
  return roots;
}

SceneObject* World::FindTag(std::string_view tag) const {
  SceneObject* found = nullptr;
  for (SceneObject* root : Roots(Search::Active)) {
    // Goes on while the tag differs. At a match the pointer is stored and, not being null, turns
    // the answer into false, which ends the walk.
    auto look = [&](SceneObject& object) { return object.tag != tag || !(found = &object); };
    if (!root->Walk(Search::Active, look)) break;
  }
  return found;
}

size_t World::NextSlot() {
  static std::atomic<size_t> next = 0;
  return next++;
}

void* World::Store(size_t slot, std::shared_ptr<void> service) {
  if (slot >= _services.size()) _services.resize(slot + 1);
  // A service that is replaced moves to the end of the order, so it is dropped as early as a new
  // one.
  std::erase(_internals->serviceOrder, slot);
  _internals->serviceOrder.push_back(slot);
  // The old service ends up in the parameter and is released only after the new one is in place.
  _services[slot].swap(service);
  return _services[slot].get();
}

void World::Broadcast(const std::function<void(Component&)>& hook) {
  for (Component* component : FindAll<Component>()) {
    try {
      // Asked just before each call, since an earlier hook may have destroyed this component after
      // the list was made.
      if (component->_created && !component->_dying) hook(*component);
    } catch (...) {
      component->LogFault(Fault::Current());
    }
  }
}

void World::SetPaused(bool paused) {
  if (std::exchange(_paused, paused) == paused) return;
  Scope scope(*this);
  Broadcast([&](Component& component) { component.OnPause(paused); });
  PauseChanged.RaiseGuarded("Pausing", paused);
}

void World::SetFocused(bool focused) {
  if (std::exchange(_focused, focused) == focused) return;
  Scope scope(*this);
  Broadcast([&](Component& component) { component.OnFocus(focused); });
  FocusChanged.RaiseGuarded("A change of focus", focused);
}

void World::NotifyLowMemory() {
  Scope scope(*this);
  Broadcast(&Component::OnLowMemory);
  LowMemory.RaiseGuarded("Low memory");
}

void World::Quit() {
  // The flag is not set back here, so the destructor's call does nothing if the world has quit
  // before.
  if (std::exchange(_quitting, true)) return;
  Scope scope(*this);
  Broadcast(&Component::OnQuit);
  Quitting.RaiseGuarded("Quitting");
}

}  // namespace engine
