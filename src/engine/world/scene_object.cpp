/*
 * Keeps a tree in which a linked object is owned by its parent's child list, or by the world's
 * list of roots if it has no parent. Calls that switch, move or remove objects settle the flags
 * and collect the components concerned first, and run hooks through `Refresh` afterwards. A
 * destroyed subtree is unlinked and handed to the world's graveyard, so its memory outlives the
 * call. Places are stored relative to the parent, and world values are worked out by climbing the
 * parents at each call.
 */
#include "engine/world/scene_object.h"

#include "engine/base/strings.h"
#include "engine/world/world.h"

namespace engine {
namespace {

// A flattened axis has no inverse; everything on it comes out as 0.
Vector3 Divide(Vector3 value, Vector3 scale) {
  for (int i = 0; i < 3; ++i) value[i] = scale[i] == 0 ? 0 : value[i] / scale[i];
  return value;
}

}  // namespace

// An answer depends only on the component's class, since no component has a virtual base.
void* RememberedCast(Component& component, void* (*cast)(Component&)) {
  struct Answer {
    const std::type_info* from;
    void* (*cast)(Component&);
    // Bytes from the `Component` part to the wanted type, possibly negative. Empty means that the
    // cast failed, which is remembered too.
    std::optional<ptrdiff_t> distance;
  };
  static thread_local std::array<Answer, 2048> answers;

  const std::type_info& from = typeid(component);
  // The upper bits of the product depend on all bits of both addresses.
  const uint64_t mixed =
      (reinterpret_cast<uintptr_t>(&from) * 31 + reinterpret_cast<uintptr_t>(cast)) *
      0x9E3779B97F4A7C15;
  // The shift leaves the top 11 bits, 0 to 2047, which fits the 2048 slots exactly; change both
  // together. Another pair that lands here overwrites the old answer.
  Answer& answer = answers[mixed >> 53];
  char* const start = reinterpret_cast<char*>(&component);
  if (answer.from != &from || answer.cast != cast) {
    answer = {&from, cast, {}};
    if (void* found = cast(component)) answer.distance = static_cast<char*>(found) - start;
  }
  return answer.distance ? start + *answer.distance : nullptr;
}

SceneObject::SceneObject(World& world, std::string name, int instanceId)
    : name(std::move(name)), _world(world), _instanceId(instanceId) {}

SceneObject::~SceneObject() = default;

std::string SceneObject::Path() const { return _parent ? _parent->Path() + '/' + name : name; }

void SceneObject::SetActive(bool active) {
  if (std::exchange(_activeSelf, active) == active) return;
  MarkChanged();
  RefreshActivity();
}

// All flags are set before the first hook runs, so a hook sees the whole tree as it will be.
void SceneObject::RefreshActivity() {
  std::vector<Component*> affected;
  SpreadActivity(affected);
  for (Component* component : affected) component->Refresh();
}

void SceneObject::SpreadActivity(std::vector<Component*>& affected) {
  const bool active = _activeSelf && (_parent ? _parent->_activeInHierarchy : !_template);
  // What lies below depends on this object only through this flag, so when it stands still the
  // subtree is skipped. Switching off a parent thus never goes below a child that was off already.
  if (std::exchange(_activeInHierarchy, active) == active) return;
  for (const auto& component : _components) affected.push_back(component.get());
  for (const auto& child : _children) child->SpreadActivity(affected);
}

void SceneObject::Destroy(float delay) { _world.DestroyLater(*this, delay); }

// Every hook runs while the whole tree is still there.
void SceneObject::DestroyNow() {
  // Hooks run below may ask to destroy this object, or one inside it, again; those calls end here.
  if (_dying) return;
  std::vector<SceneObject*> objects;
  std::vector<Component*> components;
  Walk(Search::IncludeInactive, [&](SceneObject& object) {
    object._dying = true;
    objects.push_back(&object);
    object.Collect(components);
    return true;
  });
  for (Component* component : components) component->_dying = true;
  for (Component* component : components) component->Refresh();
  for (Component* component : components) component->Shutdown();
  for (SceneObject* object : objects) {
    object->_activeInHierarchy = false;
    object->Retire();
  }
  _world.Bury(Detach());
}

SceneObject& SceneObject::Root() const {
  return _parent ? _parent->Root() : const_cast<SceneObject&>(*this);
}

SceneObject::List& SceneObject::Siblings() const {
  return _parent ? _parent->_children : _world._roots;
}

std::unique_ptr<SceneObject> SceneObject::Detach() {
  // Has to come first: it climbs the parent links, and the old ancestors must see the change
  // before the link is cut.
  MarkChanged();
  auto place = Siblings().begin() + SiblingIndex();
  // Ownership moves out before the erase, which would otherwise delete the object.
  std::unique_ptr<SceneObject> self = std::move(*place);
  Siblings().erase(place);
  // Below a root `_scene` may be stale, as only the root's is read. It is copied while the parent
  // is still known, so the object stays in its scene.
  _scene = Scene();
  _parent = nullptr;
  return self;
}

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
  if (parent == _parent || _dying) return;
  if (parent && parent->IsChildOf(*this)) {
    throw InvalidOperationError(fmt::format("\"{}\" cannot be put below itself", Path()));
  }
  if (parent && parent->_dying) return DestroyNow();
  // Read before `Detach`, since they are computed through the old parent.
  const Vector3 position = Position(), scale = Scale();
  const Quaternion rotation = Rotation();
  std::unique_ptr<SceneObject> self = Detach();
  _parent = parent;
  Siblings().push_back(std::move(self));
  if (keep == Keep::World) {
    SetPosition(position);
    SetRotation(rotation);
    // A world scale of 6 under a parent with scale 2 is stored as 3. Where the parent's scale is
    // 0, 0 is stored and the world scale is lost.
    _scale = parent ? Divide(scale, parent->Scale()) : scale;
  }
  // `Detach` told the old ancestors; this tells the new ones.
  MarkChanged();
  RefreshActivity();
}

void SceneObject::ReleaseChildren() {
  std::vector<Component*> affected;
  for (SceneObject* child : Children()) {
    _world._roots.push_back(child->Detach());
    // With no parent above it, a child that is switched on is now active even if this object was
    // not.
    child->SpreadActivity(affected);
  }
  for (Component* component : affected) component->Refresh();
}

bool SceneObject::IsChildOf(const SceneObject& ancestor) const {
  return this == &ancestor || (_parent && _parent->IsChildOf(ancestor));
}

SceneObject& SceneObject::AddChild(std::string childName, bool active) {
  if (_dying) throw ObjectDisposedError(fmt::format("\"{}\" is destroyed", name));
  SceneObject& child = _world.Add(std::move(childName), this);
  child.SetActive(active);
  return child;
}

SceneObject& SceneObject::Child(int index) const {
  if (index >= 0 && index < ChildCount()) return *_children[index];
  throw RangeError(fmt::format("\"{}\" has no child {}", Path(), index));
}

std::vector<SceneObject*> SceneObject::Children() const {
  std::vector<SceneObject*> children;
  children.reserve(_children.size());
  for (const auto& child : _children) children.push_back(child.get());
  return children;
}

SceneObject* SceneObject::Find(std::string_view path) const {
  auto* object = const_cast<SceneObject*>(this);
  // A plain name needs no splitting. Names that start with "." take the long way, where "." and
  // ".." have their meaning, and an empty path gives the object itself.
  if (!path.contains('/') && !path.empty() && path[0] != '.') {
    const auto child = std::ranges::find(_children, path, &SceneObject::name);
    return child != _children.end() ? child->get() : nullptr;
  }
  for (std::string_view step : Split(path, '/')) {
    if (step.empty() || step == ".") continue;
    auto child = std::ranges::find(object->_children, step, &SceneObject::name);
    object = step == ".."                       ? object->_parent
             : child != object->_children.end() ? child->get()
                                                : nullptr;
    if (!object) break;
  }
  return object;
}

int SceneObject::SiblingIndex() const {
  const List& siblings = Siblings();
  return std::ranges::find(siblings, this, &List::value_type::get) - siblings.begin();
}

void SceneObject::SetSiblingIndex(int index) {
  if (_dying) return;
  List& siblings = Siblings();
  const auto from = siblings.begin() + SiblingIndex();
  const auto to = siblings.begin() + Clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  if (from == to) return;
  // With A B C D, moving A to 2 gives B C A D, and moving D to 1 gives A D B C; the others keep
  // their order.
  from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
  MarkChanged();
}

void SceneObject::MarkChanged() {
  ++_world._changes;
  // Objects below are not told, so a child's revision stands still while an ancestor moves it in
  // the world.
  for (SceneObject* object = this; object; object = object->_parent) ++object->_revision;
}

void SceneObject::SetLocalPosition(Vector3 position) {
  if (std::exchange(_position, position) != position) MarkChanged();
}

void SceneObject::SetLocalRotation(Quaternion rotation) {
  if (std::exchange(_rotation, rotation) != rotation) MarkChanged();
}

void SceneObject::SetLocalScale(Vector3 scale) {
  if (std::exchange(_scale, scale) != scale) MarkChanged();
}

void SceneObject::SetPosition(Vector3 position) {
  SetLocalPosition(_parent ? _parent->InverseTransformPoint(position) : position);
}

void SceneObject::SetRotation(Quaternion rotation) {
  SetLocalRotation(_parent ? glm::conjugate(_parent->Rotation()) * rotation : rotation);
}

Vector3 SceneObject::TransformPoint(Vector3 local) const {
  // Scale, then rotation, then position: at (1, 0, 0) with scale 2 and no turn, (3, 0, 0) becomes
  // (7, 0, 0).
  const Vector3 inParent = _position + _rotation * (_scale * local);
  return _parent ? _parent->TransformPoint(inParent) : inParent;
}

Vector3 SceneObject::InverseTransformPoint(Vector3 world) const {
  // The ancestors are undone first, from the top down, then this object's own steps in reverse: (7
  // - 1) / 2 is 3 again.
  const Vector3 inParent = _parent ? _parent->InverseTransformPoint(world) : world;
  return Divide(glm::conjugate(_rotation) * (inParent - _position), _scale);
}

Matrix4 SceneObject::LocalToWorld() const {
  const Matrix4 local = Placement(_position, _rotation, _scale);
  return _parent ? _parent->LocalToWorld() * local : local;
}

Component& SceneObject::AddComponent(std::unique_ptr<Component> component) {
  if (_dying) throw ObjectDisposedError(fmt::format("\"{}\" is destroyed", name));
  Component& added = *_components.emplace_back(std::move(component));
  added._object = this;
  MarkChanged();
  // Hooks may run here and ask for the object, so `_object` is set before. `added` stays good if
  // they add more components, since the list holds pointers.
  added.Refresh();
  return added;
}

}  // namespace engine
