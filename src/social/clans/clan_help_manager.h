#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"

// The requests for help among a clan's members.
class ClanHelpManager final : public Component {
 public:
  void ProcessPush(const Json& push);
};
