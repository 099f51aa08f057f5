/*
 * Builds an entry's object under the screen manager's object at its first use and keeps it in
 * `_built`; a screen also builds those of its windows that are still missing.
 */
#include "ui/screens/lazy.h"

#include "ui/build.h"
#include "ui/screen_manager.h"
#include "ui/window.h"

namespace GameScreen {

AnyLazy::AnyLazy(ScreenManager* owner, std::string name, const std::string& className)
    : _owner(*owner), _name(std::move(name)), _className(className) {
  owner->_entries.push_back(this);
}

Component& AnyLazy::Resolve() const {
  if (!_built) Build();
  return *_built;
}

void AnyLazy::Build() const {
  ui::Build(_className, &_owner.Object(),
            {.name = _name, .prepare = [this](Component& built) { _built = &built; }});
}

void LazyScreen::Build() const {
  UIScreen& screen = _owner.Object().AddChild(Name()).AddComponent<UIScreen>();
  _built = &screen;
  // The flags are bits: 3 makes the screen full and stops the back key.
  screen.SetFullScreen(_flags & kFullScreen);
  screen.SetAllowEscape(!(_flags & kNoEscape));
  for (const AnyLazy* entry : _windows)
    screen.Add(dynamic_cast<Window&>(*AnyRef(*entry).Untyped()));
}

}  // namespace GameScreen
