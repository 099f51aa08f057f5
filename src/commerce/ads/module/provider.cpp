/*
 * Checks a placement and turns it into text; without a provider the id is empty, so the texts can
 * still be built for the log.
 */
#include "commerce/ads/module/provider.h"

#include "commerce/ads/module/ads_logger.h"
#include "engine/base/enum_names.h"

namespace ZRV::Modules {

bool AttributedProvider::Valid() const {
  if (provider && !placement.empty()) return true;
  AdsLogger::Log("{}", provider ? "Placement is null or empty" : "Provider is null");
  return false;
}

std::string AttributedProvider::Id() const { return provider ? provider->Id() : std::string(); }

// Equality compares this text, so the same placement with another ad type is a different ad.
std::string AttributedProvider::Key() const {
  return fmt::format("{}|{}|{}", Id(), placement, EnumName(type));
}

std::string AttributedProvider::ToString() const {
  return fmt::format("provider={} placement={} ad type={}", Id(), placement, EnumName(type));
}

}  // namespace ZRV::Modules
