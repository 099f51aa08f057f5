// The settings of the ads. The keys are spelt as in stored configurations, mistakes included.
#pragma once

#include "core/app/module_data.h"
#include "metagame/records/record.h"

namespace ZRV::Modules {

// Each entry is an object whose first key names a provider, and its value the placement there. The
// providers that come first are asked first.
struct NetworkProviders {
  std::string videosTrackingId, interstitialsTrackingId, bannersTrackingId;
  std::vector<Json> videos, interstitials, banners;
  FIELDS(videosTrackingId, interstitialsTrackingId, bannersTrackingId, videos, interstitials,
         banners)
};

// Unused; it belongs to the format.
struct ProviderPriorities {
  std::vector<std::string> videos, interstitials;
  FIELDS(videos, interstitials)
};

// The section "ZorvaneAds" of the remote configuration. All times are seconds, and a limit of 0 is
// none.
struct AdsConfig {
  bool enable = true;
  int providerBlacklistTimeout = 600;

  bool bannersEnable = true, bannersShowForPayingUser = false, bannersAllowFirstSession = false;
  int64_t bannersCacheTimeout = 5, bannersReloadWait = 30;

  bool intersitialsEnable = true, intersitialsAllowFirstSession = true;
  bool intersitialsShowForPayingUser = false;
  int interstitialsMinIntervalSec = 2, interstitialsMaxImpressionsPerSession = 5;
  int64_t interstitialsCacheTimeout = 3;

  // An ad for another game, shown once for each campaign.
  bool crossPromoOpeningOneTimeAdEnable = false;
  std::string crossPromoOpeningOneTimeAdCurrentCampaign;

  bool videosEnable = true, videosAllowFirstSession = true, videosShowForPayingUser = false;
  int videosMaxImpressionsPerSession = 0;
  int64_t videosCacheTimeout = 5;

  ProviderPriorities providers, crosspromoProviders;
  NetworkProviders networks, crossPromoNetworks;
  // Settings by provider and name, which replace the shipped ones.
  TextMap<TextMap<std::string>> providersSetup;

  FIELDS(enable, providerBlacklistTimeout, bannersEnable, bannersShowForPayingUser,
         bannersCacheTimeout, bannersAllowFirstSession, bannersReloadWait, intersitialsEnable,
         intersitialsAllowFirstSession, intersitialsShowForPayingUser, interstitialsMinIntervalSec,
         interstitialsMaxImpressionsPerSession, interstitialsCacheTimeout,
         crossPromoOpeningOneTimeAdEnable, crossPromoOpeningOneTimeAdCurrentCampaign, videosEnable,
         videosAllowFirstSession, videosShowForPayingUser, videosMaxImpressionsPerSession,
         videosCacheTimeout, providers, crosspromoProviders, networks, crossPromoNetworks,
         providersSetup)
};

// The configuration that holds until a remote one has come.
struct AdsData final : ModuleData {
  static const AdsConfig& Config();
  AdsConfig adsConfig;
  FIELDS(adsConfig)
};

// The accounts at the networks.
struct AdAccountsData final : ModuleData {
  struct Account {
    std::string AppId;
    std::vector<std::string> TestDevices;
    FIELDS(AppId, TestDevices)
  };
  // The remote configuration may name another "appId".
  static Account Of(std::string_view provider);

  TextMap<Account> accounts;
  FIELDS(accounts)
};

}  // namespace ZRV::Modules
