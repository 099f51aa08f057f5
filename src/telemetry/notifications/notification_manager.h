#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/managers.h"
#include "metagame/records/fwd.h"
#include "telemetry/notifications/notifications.h"

// Decides which notifications the device is to show while the game is closed: what will be
// finished, refilled, opened or lost by then.
class NotificationManager final : public Component {
 public:
  using Notices = std::vector<ZRV::Modules::GameNotification>;

  // What the player's present state calls for. A banned player only learns when the ban ends.
  static Notices Scheduler();
  // The texts of the reminders to come back.
  static Notices RetentionMessages();

  static std::string GetSpecialRemoteOfferMessage(const HandlerResponses::SpecialRemoteOffer& data);
  static bool CheckSpecialRemoteOfferCondition(const HandlerResponses::SpecialRemoteOffer& offer);

  // Whether the player wants no notice of being mentioned in the chat. It is stored on the device.
  bool MentionOptOut() const;
  void SetMentionOptOut(bool optOut);

 private:
  void OnStart() override;
  // Tells the push service who the player is, and what he does not want to hear.
  void ServerSyncDone();
};
