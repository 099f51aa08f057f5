/*
 * Connects the game's notices to the device's notification service. At the start it registers the
 * schedulers that `Notifications` calls later, when it hands notices to the device. The mention
 * choice lives in the settings, and is passed on after a server sync and after a change.
 */
#include "telemetry/notifications/notification_manager.h"

#include "app/session.h"
#include "engine/math/random.h"
#include "engine/storage/settings.h"
#include "platform/localization/localization_key.h"
#include "profile/local_profile.h"
#include "telemetry/notifications/schedule.h"

using ZRV::Modules::GameNotification;
using ZRV::Modules::Notifications;

LIVES_WITH_APPLICATION(NotificationManager);

namespace {

constexpr std::string_view kMentionOptOutKey = "NotificationManager_push:mention_optOut";

}  // namespace

void NotificationManager::OnStart() {
  // Registered under a fixed name, so registering again replaces the entry and does not double the
  // notices.
  Notifications::RegisterLocalScheduler("NotificationManager", Scheduler);
  Notifications::RegisterCustomRetentationMessages(RetentionMessages);
  App::ServerSyncDone().Bind(this, &NotificationManager::ServerSyncDone);
}

void NotificationManager::ServerSyncDone() {
  std::vector<std::string> optOuts;
  if (MentionOptOut()) optOuts.emplace_back("mention");
  Notifications::UserPushData({App::UserProfile().PublicId().ToString(), std::move(optOuts)});
}

NotificationManager::Notices NotificationManager::RetentionMessages() {
  Notices notices;
  // Only the text is filled in. `ScheduleRetention` picks one for a reminder day and adds the tag
  // and the date.
  for (const char* key : {"notice.retention1", "notice.retention2", "notice.retention3"})
    notices.push_back({.Message = LocalizationKey(key).GetLocalized()});
  return notices;
}

bool NotificationManager::MentionOptOut() const {
  return Service<Settings>().GetInt(kMentionOptOutKey) == 1;
}

void NotificationManager::SetMentionOptOut(bool optOut) {
  Service<Settings>().SetInt(kMentionOptOutKey, optOut);
  Service<Settings>().Save();
  // Passes the new choice on at once, without waiting for the next sync.
  ServerSyncDone();
}
