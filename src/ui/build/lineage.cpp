/*
 * Works out which fields of a component the builder has to fill and which layout file belongs to
 * its class. Lineage::Of keeps one result for each registered class in the Lineages service; the
 * first component of a class is traced, and later ones share the answer. Trace follows the C++
 * runtime's type records from the class up through its bases.
 */
#include "ui/build/lineage.h"

#include <cxxabi.h>

#include "engine/world/world.h"
#include "ui/build/layout/layout_file.h"

namespace ui {
namespace {

struct Lineages {
  std::unordered_map<const ComponentClass*, Lineage> known;
  std::unordered_map<std::type_index, const ComponentClass*> classes;

  Lineages() {
    for (const ComponentClass* kind : ComponentClass::All()) classes[*kind->type->id] = kind;
  }
};

// The mangled name is all that still tells the namespace.
bool IsOfEngine(const std::type_info& type) {
  // In the Itanium name mangling, N opens a nested name and 6 is the length of "engine".
  return std::string_view(type.name()).starts_with("N6engine");
}

// Asking each registered class whether the component is one of its kind takes far longer than
// following the compiler's own records.
void VisitBases(const std::type_info& type,
                const std::function<void(const std::type_info&)>& visit) {
  // The class itself is visited before its bases, and the first base's whole line before the
  // second base. A base reached by two ways is visited twice.
  visit(type);
  if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) {
    VisitBases(*single->__base_type, visit);
  } else if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
    for (unsigned i = 0; i < several->__base_count; ++i)
      VisitBases(*several->__base_info[i].__base_type, visit);
  }
}

Lineage Trace(Component& component, const ComponentClass& own) {
  const auto fieldsOf = [&](const ComponentClass& kind) {
    return kind.type->fields(kind.cast(component));
  };
  Lineage lineage{IsOfEngine(*own.type->id), {fieldsOf(own).begin(), fieldsOf(own).end()}};
  if (lineage.isEngines) return {true};

  const auto& classes = Service<Lineages>().classes;
  VisitBases(typeid(component), [&](const std::type_info& type) {  // The nearest come first.
    const auto found = classes.find(type);
    if (found == classes.end()) return;
    const ComponentClass& base = *found->second;
    if (IsOfEngine(type)) {
      // Fields are matched by name: if the class lists a, b and c and an engine base lists a, then
      // b and c remain.
      for (const Field& theirs : fieldsOf(base))
        std::erase_if(lineage.fields,
                      [&](const Field& field) { return field.name == theirs.name; });
    } else if (lineage.layout.empty() && LayoutFile::Exists(base.name)) {
      // The first match is kept, and the walk starts at the component's own class, so its own file
      // wins over a base's.
      lineage.layout = base.name;
    }
  });
  return lineage;
}

}  // namespace

bool Lineage::IsEngines(const Component& component) { return IsOfEngine(typeid(component)); }

const Lineage& Lineage::Of(Component& component) {
  const ComponentClass& kind = ComponentClass::Of(component);
  auto& known = Service<Lineages>().known;
  const auto found = known.find(&kind);
  // Trace finishes before the entry is created. References into an unordered_map survive later
  // insertions, so callers may keep the result.
  return found != known.end() ? found->second : known[&kind] = Trace(component, kind);
}

}  // namespace ui
