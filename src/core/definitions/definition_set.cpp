/*
 * Stores definitions in the order they are added and indexes them by name and by id. Lookups go
 * through `Named`, which matches the class by casting, so instances of derived classes count too.
 */
#include "core/definitions/definition_set.h"

#include "core/definitions/definition_class.h"

DefinitionAsset& DefinitionSet::Add(std::unique_ptr<DefinitionAsset> definition) {
  DefinitionAsset& added = *_definitions.emplace_back(std::move(definition));
  // The key is a view of the definition's own name, so that name must not change while it is
  // indexed. The object itself stays put when the vector grows.
  if (!added.AssetName().empty()) _byName.emplace(added.AssetName(), &added);
  return added;
}

bool DefinitionSet::AddId(UniqueId id, DefinitionAsset& definition) {
  // The first holder of an id keeps it.
  return _byId.emplace(id, &definition).second;
}

Expected<DefinitionAsset*> DefinitionSet::Find(std::string_view className,
                                               const Json& reference) const {
  if (!reference.IsString()) return Failure("expected the name or id of a {}", className);
  return Named(className, reference.AsString());
}

Expected<DefinitionAsset*> DefinitionSet::Named(std::string_view className,
                                                std::string_view nameOrId) const {
  const DefinitionClass* wanted = DefinitionClass::Find(className);
  if (!wanted) return Failure("{} is no class of definitions", className);

  DefinitionAsset* found = nullptr;
  for (auto [at, end] = _byName.equal_range(nameOrId); at != end; ++at) {
    // Definitions of unrelated classes may share a name. The lookup is ambiguous only if two of
    // them fit the wanted class, which may happen when it is a common base.
    if (!wanted->cast(*at->second)) continue;
    if (found) return Failure("more than one {} is named \"{}\"", className, nameOrId);
    found = at->second;
  }
  if (found) return found;

  // Ids are tried only when no name fits, so a name wins over an equal id.
  const auto byId = _byId.find(UniqueId::ParseOrEmpty(nameOrId));
  if (byId != _byId.end() && wanted->cast(*byId->second)) return byId->second;
  return Failure("there is no {} \"{}\"", className, nameOrId);
}

std::vector<DefinitionAsset*> DefinitionSet::AllOf(std::string_view className) const {
  std::vector<DefinitionAsset*> all;
  const DefinitionClass* wanted = DefinitionClass::Find(className);
  if (!wanted) return all;
  for (const auto& definition : _definitions) {
    if (!definition->AssetName().empty() && wanted->cast(*definition))
      all.push_back(definition.get());
  }
  return all;
}
