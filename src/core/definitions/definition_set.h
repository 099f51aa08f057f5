#pragma once

#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "engine/base/expected.h"

// Owns the shipped definitions, and finds them by name or id. As a service it is what the `Def`
// fields of templates and layouts are looked up in.
class DefinitionSet {
 public:
  DefinitionSet() = default;
  DefinitionSet(const DefinitionSet&) = delete;
  DefinitionSet& operator=(const DefinitionSet&) = delete;
  virtual ~DefinitionSet() = default;

  // One without a name is kept, but never found or listed.
  DefinitionAsset& Add(std::unique_ptr<DefinitionAsset> definition);
  // False when the id is taken.
  bool AddId(UniqueId id, DefinitionAsset& definition);

  // The one definition of that class, or of a class derived from it, that a stored reference names.
  Expected<DefinitionAsset*> Find(std::string_view className, const Json& reference) const;
  // None when there is no such definition.
  template <class T>
  Def<T> Find(std::string_view nameOrId) const {
    return static_cast<T*>(Named(TypeName<T>(), nameOrId).value_or(nullptr));
  }
  // In the order of their files.
  std::vector<DefinitionAsset*> AllOf(std::string_view className) const;
  // Those without a name too.
  std::span<const std::unique_ptr<DefinitionAsset>> All() const { return _definitions; }

 private:
  Expected<DefinitionAsset*> Named(std::string_view className, std::string_view nameOrId) const;

  std::vector<std::unique_ptr<DefinitionAsset>> _definitions;
  std::unordered_multimap<std::string_view, DefinitionAsset*> _byName;
  std::unordered_map<UniqueId, DefinitionAsset*> _byId;
};
