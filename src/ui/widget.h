// The bases of components whose parts come from a template (see docs/windows.md):
//   class UserName : public ui::Widget          class RankRow : public ui::Cell
//   class ButtonExt : public ui::Wired<Button>  class Store : public GameScreen::Window
#pragma once

#include "engine/world/component.h"
#include "ui/fwd.h"

namespace ui {

class IWired {
 public:
  // Override this to set values that the builder cannot derive from the fields. It runs before the
  // builder reads the field table, and the builder fills only what is still empty. Copies take
  // their values from the original.
  virtual void Defaults() {}
  // Declares what the template binds (see wiring.h). It runs several times, so it must have no
  // other effects.
  virtual void Wire(Wiring& w) {}

 protected:
  ~IWired() = default;
};

// Looks up the component's empty links and makes its bindings.
void Connect(Component& component);

template <class Base>
class Wired : public Base, public IWired {
 protected:
  // Overrides call this first.
  void OnAssembled() override {
    Base::OnAssembled();
    Connect(*this);
  }
};

using Widget = Wired<Component>;
// Needs engine/canvas/scrolling/list_view.h.
using Cell = Wired<ListCell>;

}  // namespace ui
