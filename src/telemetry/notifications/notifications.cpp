/*
 * Collects notices from the registered schedulers and gives them to the device's plugin as delays
 * from now. Pausing or quitting clears the plugin, then schedules the pending notices and the
 * retention reminders; starting or resuming clears it too, but puts back just the reminders.
 * `ScheduleLocalNotification` is the one way to the plugin's display methods, so the switches in
 * the configuration are checked there. Scheduler results are asked for anew at each scheduling,
 * and are not stored apart from the test queue.
 */
#include "telemetry/notifications/notifications.h"

#include "core/device/app_date_time.h"
#include "core/device/player_profile.h"
#include "engine/fields/mapping.h"
#include "engine/math/random.h"
#include "platform/remote_config/remote_config.h"

namespace ZRV::Modules {

namespace {

constexpr std::string_view kResourcePrefix = "notification_";

// What the device draws itself, in this order of keys.
struct AndroidCustomNotification {
  std::string backgroundImage, backgroundIcon, notificationIcon, title, titleColor, description,
      descriptionColor, tag;
  // Part of the JSON because the plugin's method for custom notifications takes no separate delay.
  int delayInSeconds = 0;
  FIELDS(backgroundImage, backgroundIcon, notificationIcon, title, titleColor, description,
         descriptionColor, tag, delayInSeconds)
};

NotificationPlugin& Plugin() { return Service<NotificationPlugin>(); }

// Adds the prefix that callers leave out: "bg_blue" becomes "notification_bg_blue".
std::string Resource(const std::string& name) { return fmt::format("{}{}", kResourcePrefix, name); }

}  // namespace

NotificationsConfig Notifications::Config() {
  return RemoteConfig::Get("ZRVNotifications",
                           NotificationsData::Shared<NotificationsData>().Config);
}

void Notifications::OnCreated() {
  AutoCreateManager::OnCreated();
  PlayerProfile::PlayerIdChanged().Bind(this, [] { UpdatePlayerId(); });
  // The plugin is not initialized when notifications are switched off. The binding above is made
  // in either case.
  if (!Config().Enable) return;
  const auto& data = NotificationsData::Shared<NotificationsData>();
  Plugin().Init(data.ProjectId, data.GoogleCloudManagerAppId);
  UpdatePlayerId();
  // The game is in the foreground now, so notices left from the last session are withdrawn and
  // just the retention reminders are set.
  HandleApplicationStateChange(false);
}

void Notifications::HandleApplicationStateChange(bool scheduleNotifications) {
  if (!NotificationsData::Shared<NotificationsData>().useAutomaticScheduling) return;
  // Clearing has to come first: it would otherwise remove what the next lines schedule, and
  // without it the old notices would stay beside the new ones.
  CancelAllLocalNotifications();
  if (scheduleNotifications) ScheduleNotifications();
  ScheduleRetention();
}

void Notifications::RegisterLocalScheduler(std::string name, Scheduler scheduler) {
  auto& all = Instance()->_schedulers;
  const auto known = std::ranges::find(all, name, [](const auto& one) { return one.first; });
  if (known != all.end()) {
    // Replacing keeps the scheduler's place, so the order in which schedulers are asked stays that
    // of their first registration.
    known->second = std::move(scheduler);
  } else {
    all.emplace_back(std::move(name), std::move(scheduler));
  }
}

void Notifications::ClearRegisterLocalSchedulers() { Instance()->_schedulers.clear(); }

void Notifications::RegisterCustomRetentationMessages(Scheduler messages) {
  Instance()->_customRetentationMessages = std::move(messages);
}

std::vector<GameNotification> Notifications::Pending() const {
  std::vector<GameNotification> pending;
  const DateTime now = AppDateTime::UtcNow();
  for (const auto& [name, scheduler] : _schedulers) {
    Guarded("Notifications of " + name, [&] {
      for (GameNotification& notification : scheduler()) {
        // Schedulers may therefore add notices without checking the date: what is due now or
        // earlier is dropped here. `AddLeague`, for one, adds today's 20:00 notice even at 21:00.
        if (notification.FireUtcDate > now) pending.push_back(std::move(notification));
      }
    });
  }
  return pending;
}

void Notifications::ScheduleNotifications() {
  for (const GameNotification& notification : Instance()->Pending())
    ScheduleLocalNotification(notification);
}

void Notifications::ScheduleRetention() {
  const NotificationsConfig config = Config();
  if (!config.RetentionEnable) return;
  // Registered texts take the place of the configured ones entirely. If they turn out empty, there
  // are no reminders, and the configured texts are not used instead.
  const std::vector<GameNotification> texts =
      _customRetentationMessages ? _customRetentationMessages() : config.RetentionNotifications;
  if (texts.empty()) return;
  for (const int days : config.RetentionDays) {
    // A copy, since tag and date are changed below and the same text may be drawn again for
    // another day. The upper bound is exclusive, as the draw is used as an index.
    GameNotification reminder = texts[Service<Random>().Range(0, static_cast<int>(texts.size()))];
    // For `days` 3 the tag is "retention3" and the reminder is due 72 hours from now. It moves on
    // each time the reminders are rescheduled.
    reminder.AnalyticsId = fmt::format("retention{}", days);
    reminder.FireUtcDate = AppDateTime::UtcNow().AddDays(days);
    ScheduleLocalNotification(reminder);
  }
}

void Notifications::ScheduleLocalNotification(const GameNotification& notice) {
  // Written before the switches are checked, so the log also shows notices that are not passed on.
  Log::Debug("在{}推送消息\n{}", notice.FireUtcDate.ToString(), notice.Message);
  const NotificationsConfig config = Config();
  if (!config.Enable || !config.LocalEnable) return;
  // The plugin takes whole seconds, so the fraction is cut off: 90.7 becomes 90.
  const int delay = static_cast<int>((notice.FireUtcDate - AppDateTime::UtcNow()).TotalSeconds());
  // The first matching branch wins: a picture address before a picture name, and both before the
  // custom look. A background image or one of the two colours is needed for the custom look; icons
  // alone lead to the plain form.
  if (!notice.PictureUrl.empty()) {
    Plugin().DisplayLaterWithUrlPicture(notice.AnalyticsId, notice.Title, notice.Message, delay,
                                        notice.PictureUrl, notice.PictureTitle, notice.PictureText);
  } else if (!notice.PictureName.empty()) {
    Plugin().DisplayLaterWithLocalPicture(notice.AnalyticsId, notice.Title, notice.Message, delay,
                                          Resource(notice.PictureName), notice.PictureTitle,
                                          notice.PictureText);
  } else if (!notice.BackgroundImage.empty() || !notice.TitleColor.empty() ||
             !notice.DescriptionColor.empty()) {
    const AndroidCustomNotification custom{.backgroundImage = Resource(notice.BackgroundImage),
                                           .backgroundIcon = Resource(notice.BackgroundIcon),
                                           .notificationIcon = Resource(notice.NotificationIcon),
                                           .title = notice.Title,
                                           .titleColor = notice.TitleColor,
                                           .description = notice.Message,
                                           .descriptionColor = notice.DescriptionColor,
                                           .tag = notice.AnalyticsId,
                                           .delayInSeconds = delay};
    Plugin().DisplayLaterWithCustomNotification(WriteJson(custom).ToString());
  } else {
    Plugin().DisplayLater(notice.AnalyticsId, notice.Title, notice.Message, delay);
  }
}

void Notifications::CancelAllLocalNotifications() { Plugin().Clear(); }

void Notifications::RescheduleNotificationsManually() {
  // Works even when automatic scheduling is switched off, as `useAutomaticScheduling` is not asked
  // here. Clearing first keeps earlier notices from staying beside the new ones.
  CancelAllLocalNotifications();
  ScheduleNotifications();
  Instance()->ScheduleRetention();
}

void Notifications::TestSendNotificationAdvance() {
  auto& queue = Instance()->_testNotifications;
  // The queue is refilled once it has run empty, so repeated calls step through one snapshot of
  // the pending notices, and later changes in the game show up in the next round.
  if (queue.empty()) {
    for (GameNotification& notification : Instance()->Pending())
      queue.push_back(std::move(notification));
  }
  if (queue.empty()) return;
  GameNotification next = std::move(queue.front());
  queue.pop_front();
  // The text gets the original date in front, since the real one is replaced by five seconds from
  // now.
  next.Message = fmt::format("[{}]{}", next.FireUtcDate.ToString(), next.Message);
  next.FireUtcDate = AppDateTime::UtcNow().AddSeconds(5);
  ScheduleLocalNotification(next);
}

}  // namespace ZRV::Modules
