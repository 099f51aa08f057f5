/*
 * Keeps a table of manager classes, filled while the program's static constants are initialised,
 * and makes a manager when it is first looked up or when its whole lifetime is added. Instances
 * are not remembered here: a lookup scans the components of the holder, so managers of the garage
 * come and go with that holder.
 */
#include "app/managers.h"

#include <map>

#include "app/session.h"
#include "engine/base/type_name.h"
#include "garage/garage_controllers.h"

namespace App {
namespace {

struct DeclaredManager {
  const std::type_info* type;
  Lifetime lifetime;
  std::unique_ptr<Component> (*create)();
};

// All managers that were declared, by the name of their class.
std::map<std::string, DeclaredManager>& DeclaredManagers() {
  // A local static exists from the first call on. Declarations run from static initialisers of
  // other .cpp files, whose order is not fixed, so a plain global might not exist yet.
  static std::map<std::string, DeclaredManager> managers;
  return managers;
}

Component* FindOrAddManager(const DeclaredManager& manager) {
  Component* holder =
      manager.lifetime == Lifetime::Application ? &GetInstance() : ::GarageControllers::Instance();
  if (!holder) return nullptr;
  for (const std::unique_ptr<Component>& component : holder->Object().Components()) {
    const Component& candidate = *component;
    // Compares the exact dynamic class, so a derived manager is not found under its base.
    if (typeid(candidate) == *manager.type) return component.get();
  }
  return &holder->Object().AddComponent(manager.create());
}

}  // namespace

bool DeclareManager(const std::type_info& type, Lifetime lifetime,
                    std::unique_ptr<Component> (*create)()) {
  DeclaredManagers()[TypeName(type)] = {&type, lifetime, create};
  return true;
}

Component* FindManager(const std::type_info& type, bool required) {
  const std::string name = TypeName(type);
  const auto declared = DeclaredManagers().find(name);
  if (declared == DeclaredManagers().end()) {
    throw InvalidOperationError(fmt::format(
        "{} is no manager: its .cpp lacks LIVES_WITH_APPLICATION or LIVES_WITH_GARAGE", name));
  }
  Component* manager = FindOrAddManager(declared->second);
  if (!manager && required)
    throw InvalidOperationError(fmt::format("{} was asked for outside the menus", name));
  return manager;
}

void AddManagers(Lifetime lifetime) {
  for (const auto& [name, manager] : DeclaredManagers()) {
    if (manager.lifetime == lifetime) FindOrAddManager(manager);
  }
}

}  // namespace App
