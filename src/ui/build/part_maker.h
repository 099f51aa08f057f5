#pragma once

#include "engine/world/component_class.h"
#include "ui/build/blueprint.h"
#include "ui/wiring.h"

namespace ui {

// Walks a component's field table and its `Wire`, and gives each empty field its default: an
// object, a key, a picture. The new objects are listed in the blueprint, and have no place yet.
class PartMaker final : private Wiring::Builder {
 public:
  // Builds a hidden object with a component of the class; null when that cannot be done.
  using Make =
      std::function<Component*(const ComponentClass&, const std::string& name, Slot& slot)>;

  PartMaker(Blueprint& blueprint, Make make) : _blueprint(blueprint), _make(std::move(make)) {}

  void Run();

 private:
  void Fill(const Type& type, void* value, const std::string& name);
  void FillList(const Type& type, void* list, const std::string& name);
  void FillReference(const Type& type, AnyRef& field, const std::string& name);
  void Gather(size_t firstPart, const std::string& name);

  void AddSibling(const std::string& className) override;
  void AddControl(std::string_view name) override;

  Blueprint& _blueprint;
  Make _make;
};

}  // namespace ui
