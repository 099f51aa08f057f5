#pragma once

#include <optional>

#include "app/managers.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"

// The points war.
class IntegralWarManager final : public Component {
 public:
  // When the tokens of the war run out; none while that is not known.
  std::optional<DateTime> TokenExpireDate() const;
  void CopyTo(const HandlerResponses::UserPlayingMode& mode);
};

namespace App {

inline ::IntegralWarManager& IntegralWarManager() { return Get<::IntegralWarManager>(); }

}  // namespace App
