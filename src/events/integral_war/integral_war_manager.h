#pragma once

#include "app/managers.h"
#include "metagame/records/fwd.h"

// The points war.
class IntegralWarManager final : public Component {
 public:
  void CopyTo(const HandlerResponses::UserPlayingMode& mode);
};

namespace App {

inline ::IntegralWarManager& IntegralWarManager() { return Get<::IntegralWarManager>(); }

}  // namespace App
