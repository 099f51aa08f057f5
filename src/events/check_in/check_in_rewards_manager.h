#pragma once

#include <memory>

#include "engine/world/component.h"
#include "metagame/records/fwd.h"
#include "platform/remote_config/remote_config.h"
#include "ui/screens/keys.h"

class CheckInRewardsWindow;

// Fetches the calendar of the check-in event. The server pays a day's reward with the first fetch
// of that day, so it is booked at once and shown when the player rests at home. It lives with the
// garage.
class CheckInRewardsManager final : public Component {
 public:
  using EventPtr = std::shared_ptr<HandlerResponses::CheckInEvent>;

  // Raised when a new calendar has come.
  Event<> Changed;

  static ZRV::Modules::BasicRemoteConfig GetConfig();
  // Whether the event is switched on and running.
  bool IsValid() const;
  // Null until the first answer. Its `reward` is the one that the player has not been shown yet.
  const EventPtr& Data() const { return _data; }
  bool HasUnseenReward() const;
  void Fetch();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnFetched(const EventPtr& event);

  UniqueId _player;  // The player to whom the calendar belongs.
  EventPtr _data;
};

namespace Screens {
inline const ui::ScreenKey CheckInRewards{
    "CheckInRewards", ui::Windows<CheckInRewardsWindow>(), {.appended = true}};
}
