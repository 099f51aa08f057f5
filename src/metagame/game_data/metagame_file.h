#pragma once

#include <memory>

#include "metagame/records/fwd.h"

namespace HandlerResponses {

struct MetagameFile {
  // Null when the server has the game data that the definitions hold already.
  std::shared_ptr<const Metagame::Document> metagame;
  bool requiresInject = false;
  std::string hash;  // The hash of `metagame`.
};

}  // namespace HandlerResponses
