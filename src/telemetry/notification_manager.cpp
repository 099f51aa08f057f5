/*
 * Keeps the player's choice about mention notices as a number in the device's settings, where 1
 * means opted out, and saves it as soon as it changes.
 */
#include "telemetry/notification_manager.h"

#include "engine/base/pending.h"
#include "engine/storage/settings.h"

LIVES_WITH_APPLICATION(NotificationManager);

namespace {

constexpr std::string_view kMentionOptOutKey = "NotificationManager_push:mention_optOut";

}  // namespace

bool NotificationManager::MentionOptOut() const {
  return Service<Settings>().GetInt(kMentionOptOutKey) == 1;
}

void NotificationManager::SetMentionOptOut(bool optOut) {
  Service<Settings>().SetInt(kMentionOptOutKey, optOut);
  Service<Settings>().Save();
  Pending("the notifications");  // Tells the push service.
}
