#pragma once

#include "engine/world/world.h"
#include "ui/build.h"

namespace ui {

// Builds and works windows in a test. A part is named by its field, its control or a path of such
// names ("_rewardItem/_icon"); a name that leads nowhere raises an error. Taps go straight to the
// part, whatever covers it; `Hand` goes through the screen.
class Driver {
 public:
  // A component, or a pointer or `Ref` to one.
  struct Owner {
    Owner(const Component& component) : object(component.Object()) {}
    Owner(const Component* component) : Owner(*component) {}
    template <class T>
    Owner(const Ref<T>& component) : Owner(*component) {}

    SceneObject& object;
  };

  explicit Driver(World& world) : _world(world) {}

  // The screen manager's canvas, or else one of the driver's own.
  SceneObject& Root();
  template <class T>
  T& Build(Parts parts = Parts::Full) {
    return ui::Build<T>(&Root(), parts);
  }
  void Destroy(Owner owner) { owner.object.DestroyNow(); }

  SceneObject& Part(Owner owner, std::string_view name) const;
  template <class T>
  T& Get(Owner owner, std::string_view name) const {
    return *Ref(Part(owner, name).GetComponent<T>());
  }
  bool Visible(Owner owner, std::string_view name) const {
    return Part(owner, name).ActiveInHierarchy();
  }
  // The text of the part, or else the first visible text below it.
  std::string TextOf(Owner owner, std::string_view name) const;

  // A part that is hidden or locked does nothing, as under a finger.
  void Tap(Owner owner, std::string_view name);
  // Replaces what the input field holds.
  void Type(Owner owner, std::string_view name, std::string_view text);
  void PressBack();
  // Says yes if the game asks whether the player wants to buy something.
  void Agree();
  // Runs frames, one at the least, until no window is opening or closing; gives up after 5 s.
  void Settle();
  bool WindowsMove() const;

  // Inspects the screen, and fails the test on a finding; see `ui::Picture`.
  void Picture(std::string_view name);
  // The short way to have a window or a widget inspected with real data. It builds one, lets `fill`
  // set it up, shows it unless `fill` has, takes its picture a second later, and destroys it:
  //   ui.Present<RankWindow>("rank_full", [&](RankWindow& window) { window.Setup(ranking); });
  template <class T>
  void Present(std::string_view name, const std::function<void(T&)>& fill = {}) {
    const Ref<T> built = &Build<T>();
    if (fill) fill(*built);
    PresentBuilt(name, *built);
  }

 private:
  void PresentBuilt(std::string_view name, Component& built);

  World& _world;
  Ref<SceneObject> _root;
};

}  // namespace ui
