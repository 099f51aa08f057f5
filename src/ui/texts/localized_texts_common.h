#pragma once

#include "platform/localization/localization_key.h"
#include "ui/fwd.h"

enum class UIAttrType;

struct ProccessingLocalizationKeys {
  LocalizationKey processing = "common.processing", canceled = "common.canceled",
                  error = "common.error", done = "common.done", iapFailed = "common.iapFailed";
};

struct ClanLogLocalizationKeys {
  // The text "clanLog.TYPE"; no key for a type that has none.
  LocalizationKey Get(std::string_view type) const;
};

struct ClanTypesLocalizationKeys {
  // For whatever has a clan's two flags.
  std::string Get(const auto& type) const {
    return (!type.allowApplication ? noOne
            : type.autoJoin        ? anyone
                                   : needPermission)
        .GetLocalized();
  }

  LocalizationKey anyone = "clanType.anyone", needPermission = "clanType.needPermission",
                  noOne = "clanType.noOne";
};

struct ClanMembershispsLocalizationKeys {
  struct ClanMembershipKey {
    int level;
    LocalizationKey key;
  };

  // For a level that is not listed, this is the text of the first entry.
  std::string Get(int membershipLevel) const;

  std::vector<ClanMembershipKey> membership{{1, "clanLevel.recruit"},
                                            {2, "clanLevel.member"},
                                            {3, "clanLevel.officer"},
                                            {4, "clanLevel.deputy"},
                                            {5, "clanLevel.leader"}};
};

struct AttrLocalizationKeys {
  // The keys are PREFIX.attack and so on.
  explicit AttrLocalizationKeys(const std::string& prefix);
  // Empty for a kind that has no name.
  std::string Get(UIAttrType attrType) const;

  LocalizationKey attack, firespeed, armor, movement;
};

// The texts that many windows share.
struct LocalizedTextsCommon {
  struct RegionLocalizationKey {
    std::string region;
    LocalizationKey key;
  };

  static LocalizedTextsCommon& Instance();

  // The region's id if it has no name.
  std::string RegionName(std::string_view region) const;

  ProccessingLocalizationKeys ProccessingKeys;
  ClanLogLocalizationKeys ClanLogKeys;
  ClanTypesLocalizationKeys ClanTypesKeys;
  ClanMembershispsLocalizationKeys ClanMembershipsKeys;
  AttrLocalizationKeys AttrKeys{"attribute"}, AttrKeysLower{"attributeLower"},
      AttrShortKeys{"attributeShort"};

  LocalizationKey PurchaseConfirmationContent = "purchase.question";
  LocalizationKey PurchaseConfirmationContentForPoint = "purchase.questionForPoints";
  LocalizationKey PurchaseConfirmationTitle = "purchase.title";
  LocalizationKey PurchaseConfirmationContentFreeTips = "purchase.questionForFree";
  LocalizationKey DroneLockedTips = "common.droneLocked", NotJoinClanTipKey = "common.notInClan";
  LocalizationKey BuySuccessTipKey = "common.bought", ClaimSuccessTipKey = "common.claimed",
                  UseSuccessTipKey = "common.used";
  LocalizationKey MachineGun = "common.machineGun", RocketLauncher = "common.rocketLauncher";

  std::vector<RegionLocalizationKey> Regions{{"eu", "region.eu"},
                                             {"us", "region.us"},
                                             {"sa", "region.sa"},
                                             {"asia", "region.asia"},
                                             {"local", "region.local"}};
};
