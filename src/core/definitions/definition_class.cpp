/*
 * Keeps the table from class names to the entries that create and cast definitions, filled by the
 * registrations.
 */
#include "core/definitions/definition_class.h"

namespace {

// Filled before `main`, and only read afterwards.
std::map<std::string, DefinitionClass, std::less<>>& Classes() {
  // Built on first use, since registrations in other .cpp files may run before this one's. Map
  // entries stay in place, so references to them outlast later additions.
  static std::map<std::string, DefinitionClass, std::less<>> classes;
  return classes;
}

}  // namespace

REGISTER_DEFINITION(DefinitionAsset);

const DefinitionClass& DefinitionClass::Add(const std::string& name, DefinitionClass entry) {
  return Classes()[name] = entry;
}

const DefinitionClass* DefinitionClass::Find(std::string_view name) {
  const auto found = Classes().find(name);
  return found == Classes().end() ? nullptr : &found->second;
}

const DefinitionClass& DefinitionClass::Of(const DefinitionAsset& definition) {
  const std::string name = TypeName(typeid(definition));
  if (const DefinitionClass* found = Find(name)) return *found;
  throw InvalidOperationError(fmt::format("{} lacks its REGISTER_DEFINITION", name));
}
