/*
 * Keeps the time at which each provider was listed; there is no timer, so an expired entry goes
 * away only when somebody asks for it.
 */
#include "commerce/ads/module/provider_blacklist.h"

#include "commerce/ads/module/ads_logger.h"

namespace ZRV::Modules {

void ProviderBlacklist::Add(const std::string& providerId, double hardTimeout) {
  // The check also removes an expired entry, so the provider then gets a new start time. With a
  // timeout of 600, one listed at 100 is still held at 699 and free at 700.
  if (!IsBlacklisted(providerId, hardTimeout)) _since[providerId] = Time::Real();
}

bool ProviderBlacklist::IsBlacklisted(const std::string& providerId, double hardTimeout) {
  const auto entry = _since.find(providerId);
  if (entry == _since.end()) return false;
  if (Time::Real() - entry->second < hardTimeout) return true;
  AdsLogger::Log("Removing provider [{}] from blacklist. Hard timeout: {}", providerId,
                 hardTimeout);
  _since.erase(entry);
  return false;
}

}  // namespace ZRV::Modules
