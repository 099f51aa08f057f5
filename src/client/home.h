#pragma once

#include <filesystem>

#include "core/fwd.h"
#include "engine/storage/folder_lock.h"

// Sets and makes the world's folders, and opens its settings there. With an empty `home` they are
// the user's XDG folders. The lock must be held until the last file there has been written.
Expected<FolderLock> MoveIn(World& world, const std::filesystem::path& home);
