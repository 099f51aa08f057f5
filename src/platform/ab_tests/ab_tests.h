// The game's A/B tests. The remote configuration decides them, in a section named after each test;
// the client never draws a group itself.
#pragma once

#include "core/types/unique_id.h"
#include "platform/remote_config/remote_config.h"

namespace ABTestManager {

using ZRV::Modules::BasicRemoteConfig;

enum class Test {
  BotsCountryFlag,
  Offers,
  OfflineMatch,
  NewPopUpSubscription,
  RemoteOfferNotification,
  Onboarding,
  TowerOfFortune,
  Notifications
};

// A missing section gives the record's defaults.
template <class T>
T GetConfig(const std::string& testName) {
  return ZRV::Modules::RemoteConfig::Get<T>(testName);
}
template <class T>
T GetConfig(Test test) {
  return GetConfig<T>(EnumName(test));
}

struct BotFlagConfig : BasicRemoteConfig {
  bool EnemyFlag = false;
  FIELDS_AND(BasicRemoteConfig, EnemyFlag)
};

struct OffersConfig : BasicRemoteConfig {
  static constexpr std::string_view RankOffersTypeKey = "RankOffers";
  static constexpr std::string_view TierOffersTypeKey = "TierOffers";
  static constexpr std::string_view TierOffersWithPrivatePackTypeKey = "TierOffersWithPrivatePack";

  // 0, 1 or 2 for those three types, else -1.
  int PacksGroup() const;
  bool CanShowRemoteOffer(UniqueId id) const;

  std::string ActiveOffersType{TierOffersTypeKey};
  std::vector<std::string> ExcludedRemoteOfferIds;
  FIELDS_AND(BasicRemoteConfig, ActiveOffersType, ExcludedRemoteOfferIds)
};

struct OfflineMatchConfig : BasicRemoteConfig {
  bool ShortMatch = false;
  FIELDS_AND(BasicRemoteConfig, ShortMatch)
};

struct NewPopUpSubscriptionConfig : BasicRemoteConfig {
  int GetPopupGroup() const { return PopupGroup; }

  int PopupGroup = 0;
  FIELDS_AND(BasicRemoteConfig, PopupGroup)
};

struct RemoteOfferNotificationConfig : BasicRemoteConfig {
  bool CanShowNotification() const { return ShowNotification; }

  bool ShowNotification = false;
  FIELDS_AND(BasicRemoteConfig, ShowNotification)
};

struct OnboardingConfig : BasicRemoteConfig {
  // The name of another first lesson for new players: "arena" or "inverted".
  std::string Lesson;
  FIELDS_AND(BasicRemoteConfig, Lesson)
};

struct TowerOfFortuneConfig : BasicRemoteConfig {};

struct NotificationsConfig : BasicRemoteConfig {
  bool ShouldAskForPermissionImmediately() const { return Group == 0; }
  bool ShouldAskForPermissionDelayed() const { return Group == 1; }
  bool ShouldAskForSilentPermission() const { return Group == 2; }

  int Group = 0;
  FIELDS_AND(BasicRemoteConfig, Group)
};

}  // namespace ABTestManager
