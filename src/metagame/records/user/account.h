#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

// The account that was found for a social id.
struct AccountLinkData {
  UniqueId userId, publicId;
  FIELDS(userId, publicId)
};

struct BotDetectorCaptchaAnswer {
  bool valid = false, banned = false;
  FIELDS(valid, banned)
};

}  // namespace HandlerResponses
