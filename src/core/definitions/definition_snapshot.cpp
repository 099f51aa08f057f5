/*
 * Copies definitions field by field into blank twins, and back again on `Restore`.
 */
#include "core/definitions/definition_snapshot.h"

#include "core/definitions/definition_class.h"

namespace {

void CopyFields(const Type& record, void* to, void* from) {
  for (const Field& field : record.fields(from)) {
    const Type& type = field.type();
    // A type with `assign` is copied whole, a record without it field by field; other fields are
    // left alone.
    if (type.assign)
      type.assign(field.In(to), field.In(from));
    else if (type.kind == Type::Kind::Record)
      CopyFields(type, field.In(to), field.In(from));
  }
}

void CopyFields(DefinitionAsset& to, DefinitionAsset& from) {
  // Both sides must have the same class, as the cast of another would give null.
  const DefinitionClass& kind = DefinitionClass::Of(from);
  CopyFields(*kind.type, kind.cast(to), kind.cast(from));
}

}  // namespace

void DefinitionSnapshot::Add(DefinitionAsset& definition) {
  const Kept& kept = _kept.emplace_back(&definition, DefinitionClass::Of(definition).create());
  CopyFields(*kept.copy, definition);
}

void DefinitionSnapshot::Restore() const {
  for (const Kept& kept : _kept) CopyFields(*kept.definition, *kept.copy);
}
