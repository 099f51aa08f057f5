/*
 * Demangles a type's name with the C++ ABI's own function, then edits the text into dotted form.
 */
#include "engine/base/type_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

#include "engine/base/strings.h"

namespace engine {

std::string TypeName(const std::type_info& type) {
  std::unique_ptr<char, decltype(&std::free)> readable(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  std::string name =
      Replace(readable ? readable.get() : type.name(), "(anonymous namespace)::", "");
  // The template asks for the type of T*, so the star goes first: "engine::Framework::Music*" ends
  // as "Framework.Music".
  if (name.ends_with('*')) name.pop_back();
  if (name.starts_with("engine::")) name.erase(0, std::string_view("engine::").size());
  return Replace(name, "::", ".");
}

std::string_view PlainName(std::string_view typeName) {
  return typeName.substr(typeName.rfind('.') + 1);
}

}  // namespace engine
