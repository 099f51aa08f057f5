/*
 * Keeps one entry per registered component class and finds it by name or by the type of a live
 * component. Stored calls reach methods through it: Run asks its target first and then the other
 * components of the object, and CallOperation tries the component's own class before the rest of
 * the registry.
 */
#include "engine/world/component_class.h"

#include <typeindex>

#include "engine/base/strings.h"
#include "engine/world/hook.h"

namespace engine {
namespace {

// Filled before `main`, and only read afterwards.
struct Registry {
  // Owns the entries. The two maps below hold pointers to them and views of their names, which
  // stay valid because an unordered_map does not move its elements when it grows.
  std::unordered_map<std::type_index, ComponentClass> byType;
  std::map<std::string_view, const ComponentClass*> byName;
  std::unordered_map<std::string_view, const ComponentClass*> quickly;  // The same, unsorted.
};

Registry& Classes() {
  // Built on first use, so registrations from other source files find it ready in whatever order
  // their statics are initialized.
  static Registry registry;
  return registry;
}

}  // namespace

ComponentClass& ComponentClass::Add(const std::type_info& id, const Type& type,
                                    std::unique_ptr<Component> (*create)(),
                                    void* (*cast)(Component&)) {
  auto [place, added] = Classes().byType.try_emplace(id);
  ComponentClass& entry = place->second;
  // A second registration gets the existing entry, so operations chained to it join the earlier
  // ones.
  if (!added) return entry;
  entry.name = TypeName(id);
  entry.type = &type;
  entry.create = create;
  entry.cast = cast;
  Classes().byName.emplace(entry.name, &entry);
  Classes().quickly.emplace(entry.name, &entry);
  return entry;
}

const ComponentClass* ComponentClass::Find(std::string_view name) {
  auto found = Classes().quickly.find(name);
  return found == Classes().quickly.end() ? nullptr : found->second;
}

const ComponentClass* ComponentClass::Find(const Component& component) {
  // To look a type up by itself, the standard library goes through its whole name each time.
  static thread_local std::unordered_map<const std::type_info*, const ComponentClass*> known;
  // Misses are remembered as null too, which relies on the registry being complete before the
  // first lookup.
  const auto [place, isNew] = known.try_emplace(&typeid(component));
  if (isNew) {
    auto found = Classes().byType.find(typeid(component));
    place->second = found == Classes().byType.end() ? nullptr : &found->second;
  }
  return place->second;
}

const ComponentClass& ComponentClass::Of(const Component& component) {
  if (const ComponentClass* found = Find(component)) return *found;
  throw InvalidOperationError(
      fmt::format("{} lacks REGISTER_COMPONENT", TypeName(typeid(component))));
}

std::vector<const ComponentClass*> ComponentClass::All() {
  std::vector<const ComponentClass*> all;
  for (const auto& [name, entry] : Classes().byName) all.push_back(entry);
  return all;
}

int ComponentClass::WholeNumber(std::string_view argument) {
  if (const auto number = ParseNumber<int>(argument)) return *number;
  throw FormatError(fmt::format("The operation's argument \"{}\" is no whole number", argument));
}

bool ComponentClass::CallOperation(Component& component, std::string_view operation,
                                   std::string_view argument) {
  auto call = [&](const ComponentClass& entry) {
    auto found = entry._operations.find(operation);
    // The cast must succeed first, because the stored operation casts by reference and would throw
    // for a component of another class.
    if (found == entry._operations.end() || !entry.cast(component)) return false;
    found->second(component, argument);
    return true;
  };
  const ComponentClass* own = Find(component);
  // The search through all classes is how inherited operations are found: a class derived from
  // Timer that registers no "Pause" itself gets the one registered for Timer.
  return (own && call(*own)) || std::ranges::any_of(Classes().byName, [&](const auto& named) {
           return call(*named.second);
         });
}

void StoredCall::Run() const {
  if (!target) return;
  // The path may name just the object, so its other components are asked too.
  if (ComponentClass::CallOperation(*target, operation, argument)) return;
  for (Component* sibling : target->Object().GetComponents<Component>()) {
    if (ComponentClass::CallOperation(*sibling, operation, argument)) return;
  }
  Log::Error("Nothing on \"{}\" has the operation {}", target->Object().Path(), operation);
}

}  // namespace engine
