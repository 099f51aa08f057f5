// The player's mail as the server last told it.
#pragma once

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
// Whether the server has told them yet. Until then the list is empty.
bool KnowsNotices();
bool KnowsMailbox();
// These replace a list, and raise `UpdateEmailNotificationAction` without an id.
void SetUserEmails(const std::vector<HandlerResponses::Email::UserEmail>& emails);
void SetMailboxEmails(const std::vector<HandlerResponses::Email::UserEmail>& emails);
// Deletes the lists when another player signs in.
void ForgetEmails();

// The messages of the inbox.
std::vector<std::shared_ptr<InboxMessageServerData>>& Inboxes();

// The mail operations call these when the server has agreed. Each changes the listed mails of the
// mailbox and raises its event; with an empty list it does nothing.
void MarkEmails(const std::vector<UniqueId>& ids);
void ClaimEmailRewards(const std::vector<UniqueId>& ids);
// Also removes notices and inbox messages.
void DeleteEmails(const std::vector<UniqueId>& ids);

// Sorted views: the mails from the newest to the oldest, and then the messages of the inbox.
using MailView = std::vector<NewEmailData>;
MailView EmailDatas();       // Mails about events.
MailView MailboxDatas();     // What was sent to the player, while it is kept.
MailView CDKeyEmailDatas();  // Mails that carry a gift code; the player sees them by typing it.
MailView NoticeDatas();
// Until when the mailbox keeps a mail.
DateTime KeptUntil(const NewEmailData& mail);

Event<>& UpdateEmails();
Event<>& UpdateDeletedEmails();
Event<>& UpdateMarkReadEmails();
// The state of this mail has changed.
Event<UniqueId>& UpdateEmailNotificationAction();
inline void UpdateEmailNotification(UniqueId id) { UpdateEmailNotificationAction().Raise(id); }
// New messages may have come into the inbox.
Event<>& UpdateInboxes();

}  // namespace App
