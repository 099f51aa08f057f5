/*
 * Cuts the compiler's spelling of a template's values into a table of names, which is then
 * searched in order both ways.
 */
#include "engine/base/enum_names.h"

#include "engine/base/strings.h"

namespace engine {

// The signature ends like "[Values = <(Team)-1, Team::A, Team::B, (Team)2>]".
EnumTable::EnumTable(std::string_view signature, int first) {
  // The names stay views into the signature, so its text must outlive the table, as
  // `__PRETTY_FUNCTION__` does.
  signature.remove_prefix(signature.find("= <") + 3);
  signature.remove_suffix(std::string_view(">]").size());
  int value = first;
  for (std::string_view spelling : Split(signature, ',')) {
    // "Team::A" leaves "A", and "(Team)2" leaves "2", which is a number and so no name.
    std::string_view name = spelling.substr(spelling.find_last_of(":) ") + 1);
    if (name.ends_with('_')) name.remove_suffix(1);
    if (!ParseNumber<long>(name)) _entries.push_back({value, name});
    ++value;
  }
}

std::string EnumTable::Name(int value) const {
  for (const Entry& entry : _entries) {
    if (entry.value == value) return std::string(entry.name);
  }
  return std::to_string(value);
}

std::optional<int> EnumTable::Value(std::string_view name, bool ignoreCase) const {
  for (const Entry& entry : _entries) {
    if (ignoreCase ? EqualsIgnoringCase(entry.name, name) : entry.name == name) return entry.value;
  }
  return std::nullopt;
}

}  // namespace engine
