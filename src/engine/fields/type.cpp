/*
 * Turns a record's member names and addresses into field descriptions, and walks any described
 * value down to its innermost parts.
 */
#include "engine/fields/type.h"

#include "engine/base/strings.h"

namespace engine {

void detail::FieldCollector::Add(std::string_view names, std::initializer_list<Member> members) {
  const Member* member = members.begin();
  // `member` moves on once per name, so both lists must have the same order and length.
  for (std::string_view name : Split(names, ',')) {
    name = Trim(name);
    // `class_` is stored as `class`.
    if (name.ends_with('_')) name.remove_suffix(1);
    // A field that a derived class declares anew hides that of its base.
    std::erase_if(fields, [&](const Field& field) { return field.name == name; });
    // Relative to the record, so one instance's table serves the others of its type.
    const ptrdiff_t offset =
        static_cast<const char*>(member->address) - static_cast<const char*>(_record);
    fields.push_back({name, offset, member++->type});
  }
}

void WalkValues(const Type& type, void* value,
                const std::function<void(const Type&, void*, std::string_view)>& visit,
                std::string_view name) {
  visit(type, value, name);
  if (type.kind == Type::Kind::Record) {
    for (const Field& field : type.fields(value))
      WalkValues(field.type(), field.In(value), visit, field.name);
  } else if (type.element) {
    // The size is asked anew each turn, after `visit` may have changed the container.
    for (size_t i = 0; i < type.size(value); ++i)
      WalkValues(type.element(), type.at(value, i), visit, name);
  }
}

}  // namespace engine
