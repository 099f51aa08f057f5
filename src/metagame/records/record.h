// The common includes and types of all server records.
//
// A record is a plain struct whose members are named like the server's keys. A member that is
// missing or null reads as empty; it is a `std::optional` only where its absence means something
// else.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/types/unique_id.h"
#include "engine/base/ordered_map.h"
#include "engine/fields/fields.h"
#include "engine/time/date_time.h"

namespace engine {
// Declared for records that instantiate their field table in their own .cpp.
struct Type;
template <class T>
const Type& TypeOf();
}  // namespace engine

// JSON objects, in the order of their text.
template <class T>
using IdMap = OrderedMap<UniqueId, T>;
template <class T>
using TextMap = OrderedMap<std::string, T>;
