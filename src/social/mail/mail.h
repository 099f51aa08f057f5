// The player's mail as the server last told it.
#pragma once

#include <optional>
#include <vector>

#include "core/fwd.h"
#include "engine/world/event.h"
#include "metagame/records/user/email.h"

namespace App {

// An entry of a mail view: one of the two is set.
struct NewEmailData {
  DateTime StartTime() const { return UserEmailData ? UserEmailData->startTime : DateTime(); }

  std::optional<HandlerResponses::InboxMessageResponse> InboxeData;
  std::optional<HandlerResponses::Email::UserEmail> UserEmailData;
};

// Those of events and notices, and those sent to the player.
std::vector<HandlerResponses::Email::UserEmail>& UserEmails();
std::vector<HandlerResponses::Email::UserEmail>& MailboxEmails();

// The sorted views; each is none until it is asked for, and again when its mails have changed.
struct MailViews {
  std::optional<std::vector<NewEmailData>> emailDatas, cdKeyEmailDatas, noticeDatas, mailboxDaras;
};
MailViews& CachedMailViews();

Event<>& UpdateEmails();
Event<>& UpdateDeletedEmails();
Event<>& UpdateMarkReadEmails();
Event<UniqueId>& UpdateEmailNotificationAction();

}  // namespace App
