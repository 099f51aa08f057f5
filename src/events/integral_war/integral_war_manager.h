#pragma once

#include "core/fwd.h"
#include "engine/world/component.h"
#include "metagame/records/fwd.h"

// The points war.
class IntegralWarManager final : public Component {
 public:
  void CopyTo(const HandlerResponses::UserPlayingMode& mode);
};
