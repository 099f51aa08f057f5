#include "ui/build/lineage.h"

#include "engine/world/world.h"
#include "ui/build/layout/layout_file.h"

namespace ui {
namespace {

struct Lineages {
  std::map<const ComponentClass*, Lineage> known;
};

// The mangled name is all that still tells the namespace.
bool IsEngines(const ComponentClass& kind) {
  return std::string_view(kind.type->id->name()).starts_with("N6engine");
}

Lineage Trace(Component& component, const ComponentClass& own) {
  const auto fieldsOf = [&](const ComponentClass& kind) {
    return kind.type->fields(kind.cast(component));
  };
  Lineage lineage{IsEngines(own), {fieldsOf(own).begin(), fieldsOf(own).end()}};
  if (lineage.isEngines) return {true};

  size_t nearest = 0;  // A class has all the fields of its bases.
  for (const ComponentClass* base : ComponentClass::All()) {
    if (!base->cast(component)) continue;
    const size_t nearness = base == &own ? SIZE_MAX : fieldsOf(*base).size() + 1;
    if (IsEngines(*base)) {
      for (const Field& theirs : fieldsOf(*base))
        std::erase_if(lineage.fields,
                      [&](const Field& field) { return field.name == theirs.name; });
    } else if (nearness > nearest && LayoutFile::Exists(base->name)) {
      lineage.layout = base->name;
      nearest = nearness;
    }
  }
  return lineage;
}

}  // namespace

const Lineage& Lineage::Of(Component& component) {
  const ComponentClass& kind = ComponentClass::Of(component);
  auto& known = Service<Lineages>().known;
  const auto found = known.find(&kind);
  return found != known.end() ? found->second : known[&kind] = Trace(component, kind);
}

}  // namespace ui
