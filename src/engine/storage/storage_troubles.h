// What those who write files that must not be lost tell the player, beside `StoredFile`.
#pragma once

#include <filesystem>

#include "engine/base/expected.h"

namespace engine {

// Logs a failed write, and lists it in `StoredFile::TroublesIn` until one to the same file
// succeeds.
Expected<> NoteWrite(const std::filesystem::path& file, Expected<> written);
// Renames a damaged file. Answers with the new name, which is never that of a file that was set
// aside earlier.
Expected<std::string> SetAside(const std::filesystem::path& file);
// Fails if the last write to one of the files in a folder has failed.
Expected<> CheckAllIsSaved(const std::filesystem::path& folder);

}  // namespace engine
