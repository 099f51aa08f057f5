#pragma once

#include <filesystem>

#include "core/fwd.h"
#include "engine/base/expected.h"

// Sets and makes the world's folders, and opens its settings there. With an empty `home` they are
// the user's XDG folders.
Expected<> MoveIn(World& world, const std::filesystem::path& home);
