#pragma once

#include <filesystem>

#include "engine/fields/mapping.h"
#include "engine/world/world.h"

namespace LocalServer {

// A file or folder below assets/server/, where the content lives that only the server knows.
std::filesystem::path ContentPath(std::string_view name);
// Raises an error that names the file and the line of a mistake.
void ReadContentFile(const Type& type, void* value, std::string_view name);

// The file that `T::kFile` names, read at its first use. A `Def` or a `LocalAnnex` in it names
// definitions by their names, and unknown keys are mistakes.
template <class T>
const T& ContentOf() {
  struct Loaded {
    Loaded() { ReadContentFile(TypeOf<T>(), &content, T::kFile); }
    T content;
  };
  return Service<Loaded>().content;
}

}  // namespace LocalServer
