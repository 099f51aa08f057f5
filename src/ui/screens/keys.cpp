/*
 * Builds the menus' windows and screens at their first use and returns the same objects
 * afterwards. Lookups by class name and by key go through two maps in one service, where an empty
 * reference means that the object must be built under the screen manager's object. A screen's key
 * builds the screen and then resolves its windows, which may build those too.
 */
#include "ui/screens/keys.h"

#include <map>

#include "ui/build.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

namespace ui {
namespace {

// The references become empty when the menus are unloaded.
struct BuiltInMenus {
  // A build holds a reference to its entry while nested builds add more, so the container must not
  // move its elements.
  std::map<std::string, Ref<Component>> byClass;
  std::map<const AnyKey*, Ref<Component>> byKey;
};

// A local static exists before the first key registers, whatever order the source files are
// initialised in, and outlives the keys whose destructors erase themselves from it.
std::vector<const ScreenKey*>& DeclaredScreens() {
  static std::vector<const ScreenKey*> screens;
  return screens;
}

SceneObject& MenusCanvas(std::string_view wanted) {
  const auto* screens = GameScreen::ScreenManager::Instance();
  if (!screens)
    throw InvalidOperationError(fmt::format("{} was asked for outside the menus", wanted));
  return screens->Object();
}

void BuildInto(Ref<Component>& built, const std::string& className, SceneObject& parent,
               std::string name = {}) {
  Build(className, &parent,
        {.name = std::move(name), .prepare = [&built](Component& made) { built = &made; }});
}

}  // namespace

Component& GetByName(const std::string& className) {
  Ref<Component>& built = Service<BuiltInMenus>().byClass[className];
  if (!built) BuildInto(built, className, MenusCanvas(className));
  return *built;
}

Component* FindByName(const std::string& className) {
  return Service<BuiltInMenus>().byClass[className].Get();
}

// Keeps only a reference to `className`, so that string must outlive the key.
AnyKey::AnyKey(std::string name, const std::string& className)
    : _name(std::move(name)), _className(className) {}

Component& AnyKey::Resolve() const {
  Ref<Component>& built = Service<BuiltInMenus>().byKey[this];
  if (!built) Build(MenusCanvas(_name), built);
  return *built;
}

Component* AnyKey::Built() const { return Service<BuiltInMenus>().byKey[this].Get(); }

void AnyKey::Build(SceneObject& parent, Ref<Component>& built) const {
  BuildInto(built, _className, parent, _name);
}

ScreenKey::ScreenKey(std::string name, std::vector<ScreenWindow> windows, ScreenOptions options)
    : Key(std::move(name)), _windows(std::move(windows)), _options(std::move(options)) {
  DeclaredScreens().push_back(this);
}

ScreenKey::~ScreenKey() { std::erase(DeclaredScreens(), this); }

const std::vector<const ScreenKey*>& ScreenKey::All() { return DeclaredScreens(); }

void ScreenKey::Build(SceneObject& parent, Ref<Component>& built) const {
  auto& screen = parent.AddChild(Name()).AddComponent<GameScreen::UIScreen>();
  built = &screen;
  screen.SetOptions(_options);
  for (const ScreenWindow& window : _windows) {
    const AnyRef made = window.key ? AnyRef(*window.key) : AnyRef(&GetByName(window.className));
    // The cast throws if the component is not a `Window`.
    screen.Add(dynamic_cast<GameScreen::Window&>(*made.Untyped()));
  }
}

}  // namespace ui
