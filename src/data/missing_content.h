#pragma once

#include <optional>
#include <string>

#include "core/fwd.h"
#include "engine/fields/type.h"

// The complaint about a field that names a text, picture, template or scene that cannot be had.
std::optional<std::string> FindMissingContent(const Type& type, const void* value);
