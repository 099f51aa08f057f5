/*
 * Copies an object tree in stages: check that the component classes are registered, build an
 * inactive copy, redirect its references, attach it to the parent, optionally place it, then
 * notify and activate. The map from originals to copies, filled while building, serves both to
 * redirect references and to find the part that the caller gets back.
 */
#include "engine/world/instantiate.h"

#include "engine/world/component_class.h"
#include "engine/world/world.h"

namespace engine {
namespace {

// The copy is built inactive, and activated when it is whole and in its place.
class Copier {
 public:
  Copier(const SceneObject& original, SceneObject* parent) : _original(original) {
    // This raises before anything is made.
    for (Component* component :
         original.GetComponentsInChildren<Component>(Search::IncludeInactive)) {
      ComponentClass::Of(*component);
    }
    _copy = &original.GetWorld().Create(original.name + "(Clone)", false);
    CopyObject(original, *_copy);
    // Needs a pass of its own after the whole tree exists, since a field may refer to a part that
    // is copied later than its owner.
    for (Component* component : _components) PointAtCopies(*component);
    _copy->SetParent(parent);
  }

  Copier& Place(Vector3 position, Quaternion rotation) {
    _copy->SetPosition(position);
    _copy->SetRotation(rotation);
    return *this;
  }

  // Answers with the copy of `part`.
  template <class T>
  T& Finish(const T& part) {
    // Every component is told before the activation below, so no OnCreated runs ahead of another
    // component's OnAssembled.
    for (Component* component : _components) component->NotifyAssembled();
    _copy->SetActive(_original.ActiveSelf());
    return static_cast<T&>(*_copies.at(&part));
  }

 private:
  void CopyObject(const SceneObject& from, SceneObject& to) {
    _copies[&from] = &to;
    to.tag = from.tag;
    to.layer = from.layer;
    to.SetLocalPosition(from.LocalPosition());
    to.SetLocalRotation(from.LocalRotation());
    to.SetLocalScale(from.LocalScale());
    for (const auto& component : from.Components()) CopyComponent(*component, to);
    // A child gets its own active flag at once, but stays inactive in the hierarchy as long as the
    // root of the copy is off.
    for (SceneObject* child : from.Children())
      CopyObject(*child, to.AddChild(child->name, child->ActiveSelf()));
  }

  void CopyComponent(Component& from, SceneObject& object) {
    const ComponentClass& kind = ComponentClass::Of(from);
    if (!kind.create) throw InvalidOperationError(kind.name + " has no default constructor");
    Component& to = object.AddComponent(kind.create());
    to.SetEnabled(from.Enabled());
    // The field table works on untyped pointers, so both must first be cast to the exact class it
    // describes.
    void *source = kind.cast(from), *target = kind.cast(to);
    for (const Field& field : kind.type->fields(source)) {
      // A field whose type has no assign function keeps the value its constructor gave it.
      if (auto assign = field.type().assign) assign(field.In(target), field.In(source));
    }
    _copies[&from] = &to;
    _components.push_back(&to);
  }

  void PointAtCopies(Component& component) {
    const ComponentClass& kind = ComponentClass::Of(component);
    WalkValues(*kind.type, kind.cast(component),
               [&](const Type& type, void* value, std::string_view) {
                 if (type.kind != Type::Kind::Reference) return;
                 AnyRef& reference = *static_cast<AnyRef*>(value);
                 // A reference to a sibling inside the tree is found here and moved to the
                 // sibling's copy. One to an object outside is not in the map and goes on pointing
                 // at the same object, and an empty one stays empty.
                 if (auto copy = _copies.find(reference.Untyped()); copy != _copies.end())
                   reference = copy->second;
               });
  }

  const SceneObject& _original;
  SceneObject* _copy;
  std::unordered_map<const Tracked*, Tracked*> _copies;
  std::vector<Component*> _components;
};

}  // namespace

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
  return Copier(original, parent).Finish(original);
}

SceneObject& Instantiate(const SceneObject& original, Vector3 position, Quaternion rotation,
                         SceneObject* parent) {
  return Copier(original, parent).Place(position, rotation).Finish(original);
}

Component& InstantiateComponent(const Component& original, SceneObject* parent) {
  // Copies the component's whole object with its children, then looks up the counterpart of this
  // one component.
  return Copier(original.Object(), parent).Finish(original);
}

Component& InstantiateComponent(const Component& original, Vector3 position, Quaternion rotation,
                                SceneObject* parent) {
  return Copier(original.Object(), parent).Place(position, rotation).Finish(original);
}

}  // namespace engine
