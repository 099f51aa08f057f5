// Finding things in a finished tree: links, controls, and what is missing.
#include "engine/canvas/canvas_element.h"
#include "ui/build.h"
#include "ui/build/lineage.h"
#include "ui/screen_manager.h"
#include "ui/window.h"
#include "ui/wiring.h"

namespace ui {
namespace {

Component* ComponentOn(const SceneObject& object, const ComponentClass& kind) {
  for (const auto& component : object.Components()) {
    // The cast also succeeds for derived classes, so a search for a base class finds the first
    // component of any kind of it.
    if (kind.cast(*component)) return component.get();
  }
  return nullptr;
}

AnyRef FindInWorld(const ComponentClass& kind) {
  Component* found = nullptr;
  for (SceneObject* root : World::Current().Roots()) {
    // The callback returns false on a hit; that ends the walk, and its false result ends the loop
    // over the roots.
    if (!root->Walk(Search::IncludeInactive,
                    [&](SceneObject& object) { return !(found = ComponentOn(object, kind)); }))
      break;
  }
  // For other types, such as texts and images, there are many in the world, and any one would be as
  // good as another. So they are not looked up.
  return dynamic_cast<CanvasElement*>(found) || dynamic_cast<RectTransform*>(found) ? nullptr
                                                                                    : found;
}

// Whether this is the class of a particular window, which the menus can build.
bool IsOwnWindowClass(const ComponentClass& kind) {
  // The class record does not tell the bases, so an instance is made just for the cast and dropped
  // at once. The general Window class is ruled out by name first.
  return kind.create && kind.name != TypeName<GameScreen::Window>() &&
         dynamic_cast<GameScreen::Window*>(kind.create().get());
}

AnyRef LookUp(const Component& owner, const std::string& className) {
  const ComponentClass* kind = ComponentClass::Find(className);
  if (!kind) return {};
  // The nearest wins: the owner's own object, then its ancestors, then what FindByName gives, then
  // a window got by name, and last the whole world. The owner is never the answer to its own link.
  for (SceneObject* object = &owner.Object(); object; object = object->Parent()) {
    Component* found = ComponentOn(*object, *kind);
    if (found && found != &owner) return found;
  }
  if (Component* built = FindByName(className); built && built != &owner) return built;
  // Needs a running ScreenManager, and skips a window whose link names its own class, which would
  // otherwise ask for another of itself.
  if (GameScreen::ScreenManager::Instance() && IsOwnWindowClass(*kind) &&
      ComponentClass::Find(owner) != kind)
    return &GetByName(className);
  const AnyRef found = FindInWorld(*kind);
  return found == &owner ? AnyRef() : found;
}

// Breadth first.
SceneObject* FindBelow(const SceneObject& root, std::string_view name, bool intoWidgets) {
  std::vector<SceneObject*> queue = root.Children();
  // The loop goes by index because the queue grows while it runs. The reference is to the scene
  // object, not to the queue's slot, so it stays valid when the vector moves.
  for (size_t i = 0; i < queue.size(); ++i) {
    SceneObject& object = *queue[i];
    if (object.name == name) return &object;
    // A widget can be found by its own name, but its children are left out unless intoWidgets is
    // set.
    if (!intoWidgets && object.GetComponent<IWired>()) continue;
    std::ranges::copy(object.Children(), std::back_inserter(queue));
  }
  return nullptr;
}

}  // namespace

SceneObject* FindPart(const SceneObject& root, std::string_view path) {
  const size_t slash = path.find('/');
  // Parts outside nested widgets win; only if there is none are the widgets searched. Each step of
  // a path may lie at any depth: "Header/Title" finds the first Header, then a Title anywhere
  // below it. If that Header has no Title the result is null, and no other Header is tried.
  SceneObject* part = FindBelow(root, path.substr(0, slash), false);
  if (!part) part = FindBelow(root, path.substr(0, slash), true);
  return part && slash != path.npos ? FindPart(*part, path.substr(slash + 1)) : part;
}

Button* Wiring::FindControl(std::string_view name) const {
  const SceneObject* control = FindPart(_owner.Object(), name);
  return control ? control->GetComponent<Button>() : nullptr;
}

void Connect(Component& component) {
  if (const ComponentClass* kind = ComponentClass::Find(component)) {
    for (const Field& field : Lineage::Of(component).fields) {
      const Type& type = field.type();
      // Only empty links are looked up, so one that is already set stays. All of this comes before
      // Wire, which can then use the links.
      if (type.kind != Type::Kind::Reference || type.role != Type::Role::Link) continue;
      AnyRef& link = *static_cast<AnyRef*>(field.In(kind->cast(component)));
      if (!link) link = LookUp(component, type.target());
    }
  }
  if (auto* wired = dynamic_cast<IWired*>(&component)) {
    Wiring wiring(component);
    wired->Wire(wiring);
  }
}

std::vector<std::string> MissingParts(Component& root) {
  std::vector<std::string> missing;
  for (Component* component :
       root.Object().GetComponentsInChildren<Component>(Search::IncludeInactive)) {
    const auto check = [&](const Type& type, void* value, std::string_view name) {
      // Optional references and links may stay empty without being listed. Inactive objects are
      // searched too, since templates are kept hidden.
      const bool required = type.role == Type::Role::Part || type.role == Type::Role::Template;
      if (type.kind == Type::Kind::Reference && required && !*static_cast<AnyRef*>(value))
        missing.push_back(fmt::format("{}: {}", component->Object().Path(), name));
    };
    void* record = ComponentClass::Of(*component).cast(*component);
    for (const Field& field : Lineage::Of(*component).fields)
      WalkValues(field.type(), field.In(record), check, field.name);
  }
  return missing;
}

}  // namespace ui
