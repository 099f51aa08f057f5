#pragma once

#include "engine/world/component.h"
#include "ui/screens/keys.h"

class CheckInRewardsWindow;

// Fetches the calendar of the check-in event, which pays one reward on each day that the player
// comes. It lives with the garage.
class CheckInRewardsManager final : public Component {
 public:
  // Raised when a new calendar has come.
  Event<> Changed;

  // Whether the event is switched on and running.
  bool IsValid() const;
};

namespace Screens {
inline const ui::ScreenKey CheckInRewards{
    "CheckInRewards", ui::Windows<CheckInRewardsWindow>(), {.appended = true}};
}
