#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/app/module_data.h"
#include "core/app/singleton.h"
#include "engine/time/date_time.h"
#include "telemetry/notifications/notification_plugin.h"

namespace ZRV::Modules {

// One notice that the device is to show while the game is away.
struct GameNotification {
  std::string Message, Title;
  std::string AnalyticsId;  // The device's name for it.
  std::string PictureTitle, PictureText, PictureUrl, PictureName, PictureExtension;
  // Names of the device's resources without "notification_", and colours like "#FFFFFF".
  std::string BackgroundImage, BackgroundIcon, NotificationIcon, TitleColor, DescriptionColor;
  DateTime FireUtcDate;
  FIELDS(Message, Title, AnalyticsId, PictureTitle, PictureText, PictureUrl, PictureName,
         PictureExtension, BackgroundImage, BackgroundIcon, NotificationIcon, TitleColor,
         DescriptionColor, FireUtcDate)
};

struct NotificationsConfig {
  bool Enable = true, PushEnable = true, LocalEnable = true, RetentionEnable = true;
  std::vector<GameNotification> RetentionNotifications;
  std::vector<int> RetentionDays{1, 2, 3, 4, 5, 6, 7, 8};
  FIELDS(Enable, PushEnable, LocalEnable, RetentionEnable, RetentionNotifications, RetentionDays)
};

struct NotificationsData : ModuleData {
  NotificationsConfig Config;
  std::string ProjectId, GoogleCloudManagerAppId, PushAuthUser, PushAuthPass;
  bool useAutomaticScheduling = true;
  FIELDS(Config, ProjectId, GoogleCloudManagerAppId, PushAuthUser, PushAuthPass,
         useAutomaticScheduling)
};

// Whom a push service may write to, and about what it must not.
struct UserData {
  std::string userId;
  std::vector<std::string> optOuts;
};

// Hands the device the notices of all schedulers whenever the game goes to the background or ends,
// and reminders for the days after. Each time it replaces what it had handed over before.
class Notifications final : public AutoCreateManager<Notifications> {
 public:
  using Scheduler = std::function<std::vector<GameNotification>()>;

  // The section "ZRVNotifications" of the remote configuration, or the shipped settings.
  static NotificationsConfig Config();
  static void Initialize() { Instance(); }

  // By name; a second one of the same name replaces the first.
  static void RegisterLocalScheduler(std::string name, Scheduler scheduler);
  static void ClearRegisterLocalSchedulers();
  // The texts of the reminders.
  static void RegisterCustomRetentationMessages(Scheduler messages);

  static void ScheduleNotifications();
  static void CancelAllLocalNotifications();
  static void ScheduleLocalNotification(const GameNotification& notification);
  static void RescheduleNotificationsManually();
  // Shows the next notice that is due within five seconds; for tests on a device.
  static void TestSendNotificationAdvance();

  // For pushes from a server. No push service belongs to the game, so these accept what they are
  // given, and do nothing.
  static void UserPushData(const UserData& user) {}
  static void PushOptOuts(const std::vector<std::string>& optOuts) {}
  static void UpdateOptOuts(const std::vector<std::string>& optOuts) {}
  static void UpdatePlayerId() {}
  static void SendRemoteNotificationToUser(const std::string& receiverId,
                                           const std::string& senderName,
                                           const std::string& message,
                                           const std::vector<std::string>& parameters) {}
  static void AskForPermission() {}
  static void AskForSilentPermission() {}

 private:
  void OnCreated() override;
  void OnPause(bool paused) override { HandleApplicationStateChange(paused); }
  void OnQuit() override { HandleApplicationStateChange(true); }
  void HandleApplicationStateChange(bool scheduleNotifications);
  void ScheduleRetention();
  std::vector<GameNotification> Pending() const;

  std::vector<std::pair<std::string, Scheduler>> _schedulers;
  Scheduler _customRetentationMessages;
  std::deque<GameNotification> _testNotifications;
};

}  // namespace ZRV::Modules
