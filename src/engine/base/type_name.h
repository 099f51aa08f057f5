// Names of types as files and logs spell them: "Framework.Music", and "Camera" for the engine's
// own.
#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {

std::string TypeName(const std::type_info& type);

// "Framework.Music" gives "Music".
std::string_view PlainName(std::string_view typeName);

// Also for a class that is only declared.
template <class T>
const std::string& TypeName() {
  static const std::string name = TypeName(typeid(T*));
  return name;
}

}  // namespace engine
