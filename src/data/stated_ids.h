// The ids in a definition's text. Many fields hold a bare id, as the server's records do, and
// loading does not follow those: the check of the content does.
#pragma once

#include <string>
#include <vector>

#include "core/fwd.h"
#include "core/types/unique_id.h"
#include "engine/json/json.h"

struct StatedId {
  std::string path;  // "_stars[0]._uniqueId"
  UniqueId id;
};

struct StatedIds {
  // Leaves out empty ids, and those of what is no definition, such as a server's event.
  static StatedIds In(const Json& fields);

  std::vector<StatedId> declared;  // The ids of the definition and of its records.
  std::vector<StatedId> referred;
};
