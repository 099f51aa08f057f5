/*
 * Reads the stored ad settings; an account comes from the module data, and a non-empty "appId" in
 * the current configuration replaces its app id but leaves the test devices.
 */
#include "commerce/ads/module/ads_config.h"

#include "commerce/ads/module/ads.h"

namespace ZRV::Modules {

const AdsConfig& AdsData::Config() { return Shared<AdsData>().adsConfig; }

AdAccountsData::Account AdAccountsData::Of(std::string_view provider) {
  const std::string id(provider);
  Account account = Shared<AdAccountsData>().accounts.ValueOr(id);
  const std::string appId = Ads::Config().providersSetup.ValueOr(id).ValueOr("appId");
  if (!appId.empty()) account.AppId = appId;
  return account;
}

}  // namespace ZRV::Modules
