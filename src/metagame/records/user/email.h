// The mailbox, and the older inbox.
#pragma once

#include "metagame/records/common/annex.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

namespace Email {

// The values of a mail's `status`.
inline constexpr int EMAIL_UNREAD = 0, EMAIL_AVAILABLE_REWARD = 1, EMAIL_READ = 2,
                     EMAIL_RECEIVED_REWARD = 3;

// A mail may lack an annex, so `annex` needs a check before use, whatever `status` says.
struct UserEmail {
  UniqueId emailId;
  // Holds one of the `EMAIL_` values above and starts as `EMAIL_UNREAD`, which is 0.
  int status = 0;
  std::string title, body, linkButton, linkUri;
  std::optional<Annex> annex;
  DateTime startTime, endTime;
  std::string cdkey;
  int type = 0;
  // Kept apart from `linkUri`: both are members in their own right, and neither is filled from the
  // other here.
  std::string UserEmailLinkUrl;
  FIELDS(emailId, status, title, body, linkButton, linkUri, annex, startTime, endTime, cdkey, type,
         UserEmailLinkUrl)
};

struct UserEmails {
  std::vector<UserEmail> emails;
  FIELDS(emails)
};

}  // namespace Email

// The gains start at 0, so a message that sets only `xpGain` to 50 leaves the nine others at
// nothing.
struct InboxMessageResponse {
  UniqueId id;
  std::string title, message;
  int softCurrencyGain = 0, hardCurrencyGain = 0, xpGain = 0, bronzeChestGain = 0;
  int silverChestGain = 0, goldChestGain = 0, platinumChestGain = 0, diamondChestGain = 0;
  int globalPointsGain = 0, vipDaysGain = 0;
  std::string linkUrl;
  // Separate from `vipDaysGain` above; a change to one leaves the other as it was.
  int vipDays = 0;
  FIELDS(id, title, message, softCurrencyGain, hardCurrencyGain, xpGain, bronzeChestGain,
         silverChestGain, goldChestGain, platinumChestGain, diamondChestGain, globalPointsGain,
         vipDaysGain, linkUrl, vipDays)
};

}  // namespace HandlerResponses
