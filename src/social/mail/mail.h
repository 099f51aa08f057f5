// The player's mail as the server last told it.
#pragma once

#include <optional>
#include <vector>

#include "core/fwd.h"
#include "engine/world/event.h"
#include "social/mail/new_email_data.h"

namespace App {

using Emails = std::vector<std::shared_ptr<HandlerResponses::Email::UserEmail>>;

// Despite the name, these are the mails about events and notices.
const Emails& UserEmails();
// The mails that were sent to the player.
const Emails& MailboxEmails();
// These replace a list and drop every cached view except that of the notices.
void SetUserEmails(const std::vector<HandlerResponses::Email::UserEmail>& emails);
void SetMailboxEmails(const std::vector<HandlerResponses::Email::UserEmail>& emails);

// The messages of the inbox.
std::vector<std::shared_ptr<InboxMessageServerData>>& Inboxes();

// The mail operations call these when the server has agreed. Each changes the listed mails of the
// mailbox and raises its event; with an empty list it does nothing.
void MarkEmails(const std::vector<UniqueId>& ids);
void ClaimEmailRewards(const std::vector<UniqueId>& ids);
// Also removes inbox messages, and drops all cached views.
void DeleteEmails(const std::vector<UniqueId>& ids);

// The cached, sorted views. A view is absent while it needs to be rebuilt.
struct MailViews {
  std::optional<std::vector<NewEmailData>> emailDatas, cdKeyEmailDatas, noticeDatas, mailboxDaras;
};
MailViews& CachedMailViews();

Event<>& UpdateEmails();
Event<>& UpdateDeletedEmails();
Event<>& UpdateMarkReadEmails();
Event<UniqueId>& UpdateEmailNotificationAction();

}  // namespace App
