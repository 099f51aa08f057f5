/*
 * Holds the settings record for a help desk and the inline functions through which the game
 * reaches it. Callers need no check of their own, because the request functions take their
 * arguments and drop them. The two log helpers do write, under a common prefix.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/app/module_data.h"

namespace ZRV::Modules {
namespace CustomerSupportModule {

class CustomerSupportData final : public ModuleData {
 public:
  static const CustomerSupportData& Data() { return Shared<CustomerSupportData>(); }

  std::string apiKey, iOSAppId, androidAppId, appName;
  int iOSLogLevel = 3;
  FIELDS(apiKey, iOSAppId, androidAppId, appName, iOSLogLevel)
};

}  // namespace CustomerSupportModule

// Where the game asks for the help desk. No help desk is connected, so asking does nothing.
namespace CustomerSupport {

// The provider is dropped without being called, so nobody may rely on its side effects.
inline void Initialize(std::function<std::string()> facebookIdProvider) {}
inline void SetTicketExtraData(const Json& extraData) {}
inline void UpdateMetadata(std::string_view text) {}
// The caller gets a default-constructed Json, with no settings in it.
inline Json CreateConfigMap() { return {}; }
inline void Show(std::string_view placement) {}
inline void ShowFAQSection(std::string_view placement, std::string_view sectionPublishId) {}
inline void ShowSingleFAQ(std::string_view placement, std::string_view questionPublishId) {}

// An absent value and a present but empty one look the same to the caller.
inline std::string MakeSafeString(const std::optional<std::string>& val) {
  return val.value_or("");
}
inline void DLog(std::string_view msg) { Log::Info("[CustomerSupport] {}", msg); }
inline void DLogError(std::string_view msg) { Log::Error("[CustomerSupport] {}", msg); }

}  // namespace CustomerSupport
}  // namespace ZRV::Modules
