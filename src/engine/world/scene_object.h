#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/fwd.h"
#include "engine/math/vectors.h"
#include "engine/world/ref.h"

namespace engine {

enum class Search { Active, IncludeInactive };
// Which placement an object keeps when it gets another parent.
enum class Keep { Local, World };

// A dynamic_cast of a component. Searches ask the same of the same classes again and again, so its
// answers are remembered.
void* RememberedCast(Component& component, void* (*cast)(Component&));
template <class T>
T* CastTo(Component& component) {
  if constexpr (std::is_convertible_v<Component*, T*>)
    return &component;
  else
    return static_cast<T*>(RememberedCast(component, [](Component& whole) -> void* {
      return const_cast<std::remove_const_t<T>*>(dynamic_cast<T*>(&whole));
    }));
}

// A node of the world's tree: it has a place, and owns its components and children. A plain pointer
// or reference to an object or component is good until the frame ends; keep a `Ref` for longer.
class SceneObject final : public Tracked {
 public:
  // The scene of objects that no scene load takes away.
  static constexpr int kNoScene = 0;

  std::string name, tag;
  int layer = 0;
  int hideFlags = 0;

  ~SceneObject() override;

  World& GetWorld() const { return _world; }
  int InstanceId() const { return _instanceId; }
  // The names from the top down, joined by "/".
  std::string Path() const;

  bool ActiveSelf() const { return _activeSelf; }
  bool ActiveInHierarchy() const { return _activeInHierarchy; }
  // All hooks that follow from the change run inside the call.
  void SetActive(bool active);
  // Part of a tree that only serves for copies: never active, never found, in no scene.
  bool IsTemplate() const { return Root()._template; }

  // At the end of the frame, or of the first one after `delay` seconds of game time.
  void Destroy(float delay = 0);
  void DestroyNow();

  int Scene() const { return Root()._scene; }
  // Both apply to the whole tree that the object is in.
  void MoveToScene(int scene) { Root()._scene = scene; }
  void KeepAcrossScenes() { MoveToScene(kNoScene); }

  // The tree.
  SceneObject* Parent() const { return _parent; }
  SceneObject& Root() const;
  void SetParent(SceneObject* parent, Keep keep = Keep::Local);
  // Makes all children top objects. Those that become active do so together, before any hook runs.
  void ReleaseChildren();
  // True for the object itself too.
  bool IsChildOf(const SceneObject& ancestor) const;
  SceneObject& AddChild(std::string name, bool active = true);
  int ChildCount() const { return static_cast<int>(_children.size()); }
  SceneObject& Child(int index) const;
  // A copy of the list, so the tree may change while it is walked.
  std::vector<SceneObject*> Children() const;
  // By a path like "Turret/Gun"; "." is this object and ".." its parent.
  SceneObject* Find(std::string_view path) const;
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }

  // Grows whenever this object or one below it moves, is switched, added, removed or marked, so
  // what is derived from a tree can be kept while the number stands still.
  uint32_t Revision() const { return _revision; }
  void MarkChanged();

  // The place, relative to the parent and in the world.
  Vector3 LocalPosition() const { return _position; }
  Quaternion LocalRotation() const { return _rotation; }
  Vector3 LocalScale() const { return _scale; }
  Vector3 LocalEulerAngles() const { return engine::EulerAngles(_rotation); }
  void SetLocalPosition(Vector3 position);
  void SetLocalRotation(Quaternion rotation);
  void SetLocalScale(Vector3 scale);
  void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(Euler(degrees)); }

  Vector3 Position() const { return _parent ? _parent->TransformPoint(_position) : _position; }
  Quaternion Rotation() const { return _parent ? _parent->Rotation() * _rotation : _rotation; }
  Vector3 Scale() const { return _parent ? _parent->Scale() * _scale : _scale; }
  Vector3 EulerAngles() const { return engine::EulerAngles(Rotation()); }
  void SetPosition(Vector3 position);
  void SetRotation(Quaternion rotation);
  void SetEulerAngles(Vector3 degrees) { SetRotation(Euler(degrees)); }
  void LookAt(Vector3 target, Vector3 up = kUp) {
    SetRotation(LookRotation(target - Position(), up));
  }

  Vector3 Right() const { return Rotation() * kRight; }
  Vector3 Up() const { return Rotation() * kUp; }
  Vector3 Forward() const { return Rotation() * kForward; }
  Vector3 TransformPoint(Vector3 local) const;
  Vector3 InverseTransformPoint(Vector3 world) const;
  Matrix4 LocalToWorld() const;

  // Components. T may be a base class or an interface; searches go depth first.
  // On an active object, `OnCreated` and `OnEnabled` have run when this returns.
  template <class T, class... Args>
  T& AddComponent(Args&&... args) {
    return static_cast<T&>(AddComponent(std::make_unique<T>(std::forward<Args>(args)...)));
  }
  Component& AddComponent(std::unique_ptr<Component> component);
  const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

  template <class T>
  T* GetComponent() const {
    for (const auto& component : _components) {
      if (T* found = CastTo<T>(*component)) return found;
    }
    return nullptr;
  }
  template <class T>
  T& GetOrAddComponent() {
    T* found = GetComponent<T>();
    return found ? *found : AddComponent<T>();
  }
  template <class T>
  std::vector<T*> GetComponents() const {
    std::vector<T*> found;
    Collect(found);
    return found;
  }
  // These three begin with the object itself.
  template <class T>
  T* GetComponentInParent() const {
    T* found = GetComponent<T>();
    return found || !_parent ? found : _parent->GetComponentInParent<T>();
  }
  template <class T>
  T* GetComponentInChildren(Search search = Search::Active) const {
    T* found = nullptr;
    Walk(search, [&](SceneObject& object) { return !(found = object.GetComponent<T>()); });
    return found;
  }
  template <class T>
  std::vector<T*> GetComponentsInChildren(Search search = Search::Active) const {
    std::vector<T*> found;
    Walk(search, [&](SceneObject& object) { return object.Collect(found), true; });
    return found;
  }

  // Visits this object, and those below it that are not switched off, until `visit` answers false.
  // The tree must not change meanwhile.
  template <class Visit>
  bool Walk(Search search, Visit&& visit) const {
    if (!visit(const_cast<SceneObject&>(*this))) return false;
    for (const auto& child : _children) {
      if (search == Search::Active && !child->_activeSelf) continue;
      if (!child->Walk(search, visit)) return false;
    }
    return true;
  }

 private:
  friend class Component;
  friend class World;
  using List = std::vector<std::unique_ptr<SceneObject>>;

  SceneObject(World& world, std::string name, int instanceId);

  template <class T>
  void Collect(std::vector<T*>& found) const {
    for (const auto& component : _components) {
      if (T* match = CastTo<T>(*component)) found.push_back(match);
    }
  }
  List& Siblings() const;
  std::unique_ptr<SceneObject> Detach();
  void RefreshActivity();
  void SpreadActivity(std::vector<Component*>& affected);

  World& _world;
  SceneObject* _parent = nullptr;
  List _children;
  std::vector<std::unique_ptr<Component>> _components;
  Vector3 _position{0}, _scale{1};
  Quaternion _rotation;
  uint32_t _revision = 0;
  int _instanceId, _scene = kNoScene;
  bool _activeSelf = false, _activeInHierarchy = false, _template = false, _dying = false;
};

}  // namespace engine
