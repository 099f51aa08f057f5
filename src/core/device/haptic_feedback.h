#pragma once

#include <functional>

#include "core/fwd.h"
#include "engine/world/world.h"

// Vibration on a tap or an outcome; a service. A desktop has nothing that would play it.
class HapticFeedback {
 public:
  enum class FeedbackType { LIGHT, MEDIUM, HEAVY, FAILURE, SUCCESS, SELECTION };

  static void GenerateFeedback(FeedbackType type) {
    const HapticFeedback& self = Service<HapticFeedback>();
    if (self.vibrationEnabled()) self.Generated.Raise(type);
  }

  // The player's setting; the application fills it.
  std::function<bool()> vibrationEnabled = [] { return true; };
  // For a platform that can vibrate.
  Event<FeedbackType> Generated;
};
