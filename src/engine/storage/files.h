#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/expected.h"

namespace engine {

Expected<std::string> ReadFile(const std::filesystem::path& path);

// Writes beside the file and renames, so a reader finds the old bytes or the new, never a part.
// Makes missing folders. Only the owner may read the file.
Expected<> WriteFile(const std::filesystem::path& path, std::string_view bytes);

// After a file was made, renamed or removed: that outlasts a power cut only once its folder is
// stored, too.
void SyncFolderOf(const std::filesystem::path& file);

// Removes what `WriteFile` has left in a folder when its process was killed. Nobody may be writing
// there.
void RemoveUnfinishedFiles(const std::filesystem::path& folder);

// Whether a name from outside can stand for one file inside a folder: letters, digits, "-", "_" and
// "." but not in front, and at most 200 of them.
bool IsPlainFileName(std::string_view name);

// Where a world keeps its files; a service.
struct Folders {
  Folders();

  // What ships with the program: the nearest "assets" beside or above the executable.
  std::filesystem::path assets;
  // What must last, and what may be thrown away. Whoever makes the world sets both.
  std::filesystem::path data, cache;
};

}  // namespace engine
