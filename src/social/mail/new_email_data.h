#pragma once

#include <memory>

#include "metagame/records/user/email.h"
#include "social/mail/inbox_message_data.h"

namespace App {

// Lets the mailbox treat a mail and an inbox message alike. At most one of the two is set. It is
// shared with the lists in mail.h, so a change of status shows in every copy of the entry.
struct NewEmailData {
  bool HasEmail() const { return InboxeData || UserEmailData; }
  UniqueId EmailId() const;
  // An inbox message's status is kept in the device's settings, under its id.
  int Status() const;
  bool IsReceivedStatus() const;
  bool HasReward() const;
  // These two are localized.
  std::string Title() const;
  std::string Message() const;

  // The link of an inbox message.
  bool HasLinkUrl() const;
  std::string LinkUrl() const { return InboxeData ? InboxeData->LinkUrl : ""; }

  // The rest is empty for an inbox message.
  bool HasLinkUrlForUserEmail() const { return !LinkUrlForUserEmail().empty(); }
  std::string LinkUrlForUserEmail() const { return UserEmailData ? UserEmailData->linkUri : ""; }
  std::string LinkButtonTitle() const { return UserEmailData ? UserEmailData->linkButton : ""; }
  std::string EmailLinkUrl() const { return UserEmailData ? UserEmailData->UserEmailLinkUrl : ""; }
  DateTime StartTime() const { return UserEmailData ? UserEmailData->startTime : DateTime(); }
  DateTime EndTime() const { return UserEmailData ? UserEmailData->endTime : DateTime(); }
  int Type() const { return UserEmailData ? UserEmailData->type : 0; }

  std::shared_ptr<InboxMessageServerData> InboxeData;
  std::shared_ptr<HandlerResponses::Email::UserEmail> UserEmailData;
};

// A mail's title or body is either plain text or the name of a text that the client ships under
// "mail.text.NAME".
std::string GetEmailLocalizedKey(const std::string& text);

}  // namespace App
