// How the windows and screens of the menus are reached. Each is built at its first use and lives
// until the menus are left. See docs/windows.md.
//
// A window is found by its class:
//   ui::Get<StoreWindow>()->ShowTab(tab);
// A screen is found by a key, which the header of its feature declares:
//   namespace Screens {
//   inline const ui::ScreenKey Store{"Store", ui::Windows<StoreWindow>(),
//                                    {.title = "store.title", .fullScreen = true}};
//   }
#pragma once

#include <string>
#include <vector>

#include "engine/base/type_name.h"
#include "ui/screens/menus_screen.h"
#include "ui/screens/ui_screen.h"

namespace ui {

// The same as `Get` and `Find` below, for a class that is known by its name.
Component& GetByName(const std::string& className);
Component* FindByName(const std::string& className);

// The one window of this class in the menus, which is built if it has not been used yet. Any other
// registered component can be had in the same way. Outside the menus this raises an error.
template <class T>
Ref<T> Get() {
  return static_cast<T*>(&GetByName(TypeName<T>()));
}
// The same window, but empty if it has not been built or the menus are not loaded. Use it to ask
// about a window, or to refresh one, without building it.
template <class T>
Ref<T> Find() {
  return static_cast<T*>(FindByName(TypeName<T>()));
}

// What the keys of windows and of screens share. A key is a constant at namespace scope.
class AnyKey {
 public:
  AnyKey(const AnyKey&) = delete;

  const std::string& Name() const { return _name; }

  // Passing a key on builds its object; asking and comparing do not.
  operator AnyRef() const { return &Resolve(); }
  bool IsBuilt() const { return Built() != nullptr; }
  friend bool operator==(const AnyKey& key, const AnyRef& other) {
    return other && other == key.Built();
  }

 protected:
  AnyKey(std::string name, const std::string& className);
  ~AnyKey() = default;

  Component& Resolve() const;
  Component* Built() const;
  // Sets `built` before anything can ask for the key again.
  virtual void Build(SceneObject& parent, Ref<Component>& built) const;

 private:
  std::string _name;
  const std::string& _className;
};

// A further window of a class that the menus have more than once. A layout file named like the key
// is laid over the class's own.
//   inline const ui::Key<DescriptionPopup> ClanRules{"ClanRules"};
template <class T>
class Key : public AnyKey {
 public:
  explicit Key(std::string name) : AnyKey(std::move(name), TypeName<T>()) {}

  T* Get() const { return static_cast<T*>(&Resolve()); }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  // Null while it has not been built.
  T* Find() const { return static_cast<T*>(Built()); }
};

// One of a screen's windows: by its key, or else by the name of its class.
struct ScreenWindow {
  const AnyKey* key = nullptr;
  std::string className;
};

// The windows of a screen, from back to front: those of the classes, then those of the keys. The
// classes only need to be declared.
template <class... Classes>
std::vector<ScreenWindow> Windows(const std::derived_from<AnyKey> auto&... keys) {
  return {ScreenWindow{.className = TypeName<Classes>()}..., ScreenWindow{.key = &keys}...};
}

struct ScreenOptions {
  // For the top bar: the key of the title's text, and what the bar shows beside it. On a screen of
  // the first level the bar has no back button.
  std::string title;
  bool hasRuleIcon = false, hasPanelLine = false, firstLevel = false;
  // The screen hides the whole hall, so the main camera is off while it is open.
  bool fullScreen = false;
  // The screen lies over the top screen like a popup, and does not replace it.
  bool appended = false;
  // Whether the back key may leave the screen.
  bool allowEscape = true;
  // The menus start on this screen when `App::GoToMenus` names one of these, after the delay.
  std::vector<GameScreen::MenusScreen> opensFor;
  float openDelay = 0;
};

class ScreenKey final : public Key<GameScreen::UIScreen> {
 public:
  ScreenKey(std::string name, std::vector<ScreenWindow> windows, ScreenOptions options = {});
  ~ScreenKey();

  // Every screen that the program declares.
  static const std::vector<const ScreenKey*>& All();

  const ScreenOptions& Options() const { return _options; }

 private:
  void Build(SceneObject& parent, Ref<Component>& built) const override;

  std::vector<ScreenWindow> _windows;
  ScreenOptions _options;
};

}  // namespace ui
