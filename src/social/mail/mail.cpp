#include "social/mail/mail.h"

#include "app/per_world.h"

namespace App {

using HandlerResponses::Email::UserEmail;

std::vector<UserEmail>& UserEmails() { return PerWorld<UserEmails>(); }
std::vector<UserEmail>& MailboxEmails() { return PerWorld<MailboxEmails>(); }
MailViews& CachedMailViews() { return PerWorld<CachedMailViews>(); }

Event<>& UpdateEmails() { return PerWorld<UpdateEmails>(); }
Event<>& UpdateDeletedEmails() { return PerWorld<UpdateDeletedEmails>(); }
Event<>& UpdateMarkReadEmails() { return PerWorld<UpdateMarkReadEmails>(); }
Event<UniqueId>& UpdateEmailNotificationAction() {
  return PerWorld<UpdateEmailNotificationAction>();
}

}  // namespace App
