// How the managers and controllers of the features are made and found. See docs/application.md.
//
// A manager is a component that says in its own .cpp how long it lives:
//   LIVES_WITH_APPLICATION(FreeItemManager);   From the start of the program to its end.
//   LIVES_WITH_GARAGE(DebtController);         Made anew each time the menus are loaded.
// `App::Get<FreeItemManager>()` finds either kind.
#pragma once

#include <memory>
#include <typeinfo>

#include "core/fwd.h"
#include "engine/world/component.h"
#include "engine/world/world.h"

#define LIVES_WITH_APPLICATION(Class) APP_DECLARE_MANAGER(Class, Application, __COUNTER__)
#define LIVES_WITH_GARAGE(Class) APP_DECLARE_MANAGER(Class, Garage, __COUNTER__)

#define APP_DECLARE_MANAGER(Class, life, number) APP_DECLARE_MANAGER_AS(Class, life, number)
#define APP_DECLARE_MANAGER_AS(Class, life, number)                            \
  [[maybe_unused]] static const bool kManager##number = ::App::DeclareManager( \
      typeid(::Class), ::App::Lifetime::life,                                  \
      []() -> std::unique_ptr<::engine::Component> { return std::make_unique<::Class>(); })

namespace App {

enum class Lifetime { Application, Garage };

// For the macros and templates of this file.
bool DeclareManager(const std::type_info& type, Lifetime lifetime,
                    std::unique_ptr<Component> (*create)());
Component* FindManager(const std::type_info& type, bool required);

// Makes all managers of this lifetime, in the order of their names. A manager that another one asks
// for in its `OnCreated` is made at that moment, so none depends on this order.
void AddManagers(Lifetime lifetime);

// The manager of this class. For one that lives with the garage, this raises an error while the
// menus are not loaded.
template <class T>
T& Get() {
  Ref<T>& known = Service<Ref<T>>();
  if (!known) known = static_cast<T*>(FindManager(typeid(T), true));
  return *known;
}

// The same for code that may also run in a battle: null while the menus are not loaded.
template <class T>
T* Find() {
  Ref<T>& known = Service<Ref<T>>();
  if (!known) known = static_cast<T*>(FindManager(typeid(T), false));
  return known.Get();
}

}  // namespace App
