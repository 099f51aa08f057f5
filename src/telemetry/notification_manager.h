#pragma once

#include "app/managers.h"

// Decides which notifications the device is to show while the game is closed.
class NotificationManager final : public Component {
 public:
  // Whether the player wants no notice of being mentioned in the chat. It is stored on the device.
  bool MentionOptOut() const;
  void SetMentionOptOut(bool optOut);
};
