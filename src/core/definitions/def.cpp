/*
 * Holds, prints and reads references to definitions, whatever their class.
 */
#include "core/definitions/def.h"

#include "core/definitions/definition_reading.h"
#include "core/types/uniquely_identified.h"
#include "engine/world/world.h"

std::string DefinitionAsset::ToString() const {
  return fmt::format("{} ({})", name, TypeName(typeid(*this)));
}

AnyDef::AnyDef(DefinitionAsset* definition) {
  // A definition made by `make_shared` gives its owner here and is kept alive. For one held by a
  // `unique_ptr` the lock is empty, and the result is a pointer that owns nothing yet isn't null.
  if (definition) _definition = {definition->weak_from_this().lock(), definition};
}

UniqueId AnyDef::Id() const { return IdOf(dynamic_cast<const IUniquelyIdentified*>(Asset())); }

std::string AnyDef::ToString() const { return _definition ? _definition->ToString() : "null"; }

Json AnyDef::ToJson() const { return _definition ? Json(_definition->AssetName()) : Json(); }

// A `DefinitionReading` resolves references itself; other readings ask the service and report its
// failure.
void AnyDef::Read(const std::string& className, const Json& json, Reading& reading) {
  DefinitionAsset* found = nullptr;
  if (auto* definitions = dynamic_cast<DefinitionReading*>(&reading)) {
    found = definitions->Resolve(className, json);
  } else if (auto known = Service<DefinitionSet>().Find(className, json)) {
    found = *known;
  } else {
    reading.Report(known.error());
  }
  if (found) *this = AnyDef(found);
}
