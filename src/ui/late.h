// A part of a window that is built when it is first used, such as the panel of a mode or the page
// behind a tab. The field table has only its place, which the layout names and sizes:
//   ui::Late<TeamContent> _teamPanel;          "_teamPanel.place": {"panel": "none", "fill": 0}
#pragma once

#include "engine/base/type_name.h"
#include "engine/world/component.h"
#include "ui/fwd.h"

namespace ui {

class AnyLate {
 public:
  Ref<SceneObject> place;
  FIELDS(place)

 protected:
  explicit AnyLate(const char* name) : _name(name) {}

  SceneObject* Built() const;
  Component& Build(const std::string& className) const;

 private:
  const char* _name;
};

template <class T>
class Late : public AnyLate {
 public:
  // With a name, a layout file of that name is laid over the class's.
  Late(const char* name = "") : AnyLate(name) {}

  // Null while it has not been built. Use this for what only matters to a part that is there.
  T* Find() const { return Built() ? Built()->template GetComponent<T>() : nullptr; }
  // These build it.
  T& operator*() const {
    T* built = Find();
    return built ? *built : static_cast<T&>(Build(TypeName<T>()));
  }
  T* operator->() const { return &**this; }

  // Builds it only to show it.
  void SetActive(bool active) const {
    if (active) (*this)->SetActive(true);
    place->SetActive(active);
  }
};

}  // namespace ui
