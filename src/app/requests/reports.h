// Reporting another player, and the captcha that proves that this one is no bot.
#pragma once

#include "app/requests/forward.h"

namespace App {

inline auto ReportAbuse(UniqueId offenderPublicId, std::optional<AbuseReason> reason = {},
                        Json metadata = {}) {
  return GetMetagameHandlerClient().ReportAbuse(offenderPublicId, reason, std::move(metadata));
}
inline std::string BuildCaptchaHttpUrl() {
  return GetMetagameHandlerClient().BuildCaptchaHttpUrl();
}
inline constexpr auto ClearBotFlag = Forward<&MetagameHandlerClient::ClearBotFlag>;

}  // namespace App
