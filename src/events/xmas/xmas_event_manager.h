#pragma once

#include <memory>

#include "engine/world/component.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/events/check_in.h"
#include "ui/screens/keys.h"

class XmasEventWindow;

// The Christmas check-in. The server pays a day's reward with the first fetch of that day, so it is
// booked at once and shown by the window, which opens by itself when the player is home. It lives
// with the garage.
class XmasEventManager final : public Component {
 public:
  using EventPtr = std::shared_ptr<HandlerResponses::XmasEvent>;
  using Chests = std::vector<HandlerResponses::ChestRewards>;

  // Raised when the calendar has changed.
  Event<> Changed;

  bool IsValid() const;
  // Null until the first answer.
  const EventPtr& Data() const { return _data; }
  // Whether the player has yet to be shown today's reward.
  bool HasReward() const;
  // Marks today's reward as seen, and returns the contents of its crate. They are empty if they
  // have not arrived yet.
  Chests TakeReward();
  // Whether a reward for the number of days is still to be collected.
  bool HasBigReward() const;
  // The server chooses the reward. `CollectedBigReward` follows a good answer.
  void CollectBigReward();
  void OnGarageHomeShown();
  // Whether the window will open by itself as soon as the player rests at home.
  bool IsOpening() const { return _opening.IsRunning(); }

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  // Whether anything waits to be shown: today's reward, or the contents of crates.
  bool HasUnseen() const;
  void OnServerSyncDone();
  void OnFetched(const EventPtr& event);
  Routine FetchAt(DateTime time);
  void OnGarageHomeTransitioned();
  Routine OpenAtHome();
  void Book(const HandlerResponses::XmasEventReward& reward);
  void ClaimCrates();

  UniqueId _player;  // The player to whom the calendar belongs.
  EventPtr _data;
  Chests _chests;
  RoutineHandle _nextDay, _opening;
  bool _hasResynced = false;
};

namespace Screens {
inline const ui::ScreenKey XmasEvent{
    "XmasEvent", ui::Windows<XmasEventWindow>(), {.appended = true}};
}
