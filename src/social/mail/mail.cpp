#include "social/mail/mail.h"

#include "app/per_world.h"

namespace App {

namespace Email = HandlerResponses::Email;

namespace {

Emails& NoticeList() { return PerWorld<NoticeList>(); }
Emails& MailboxList() { return PerWorld<MailboxList>(); }

void ReplaceEmails(Emails& list, const std::vector<Email::UserEmail>& emails) {
  list.clear();
  for (const Email::UserEmail& email : emails)
    list.push_back(std::make_shared<Email::UserEmail>(email));
  CachedMailViews() = {.noticeDatas = std::move(CachedMailViews().noticeDatas)};
}

// A mail without an annex always becomes `EMAIL_READ`.
void SetEmailStatus(const std::vector<UniqueId>& ids, int statusWithAnnex) {
  for (const auto& email : MailboxList()) {
    if (std::ranges::count(ids, email->emailId) > 0)
      email->status = email->annex ? statusWithAnnex : Email::EMAIL_READ;
  }
}

}  // namespace

const Emails& UserEmails() { return NoticeList(); }
const Emails& MailboxEmails() { return MailboxList(); }

void SetUserEmails(const std::vector<Email::UserEmail>& emails) {
  ReplaceEmails(NoticeList(), emails);
}

void SetMailboxEmails(const std::vector<Email::UserEmail>& emails) {
  ReplaceEmails(MailboxList(), emails);
}

std::vector<std::shared_ptr<InboxMessageServerData>>& Inboxes() { return PerWorld<Inboxes>(); }

void MarkEmails(const std::vector<UniqueId>& ids) {
  if (ids.empty()) return;
  SetEmailStatus(ids, Email::EMAIL_AVAILABLE_REWARD);
  UpdateMarkReadEmails().Raise();
}

void ClaimEmailRewards(const std::vector<UniqueId>& ids) {
  if (ids.empty()) return;
  SetEmailStatus(ids, Email::EMAIL_RECEIVED_REWARD);
  UpdateEmails().Raise();
}

void DeleteEmails(const std::vector<UniqueId>& ids) {
  if (ids.empty()) return;
  const auto listed = [&](UniqueId id) { return std::ranges::count(ids, id) > 0; };
  std::erase_if(MailboxList(), [&](const auto& email) { return listed(email->emailId); });
  std::erase_if(Inboxes(), [&](const auto& message) { return listed(message->InboxId); });
  CachedMailViews() = {};
  UpdateDeletedEmails().Raise();
}

MailViews& CachedMailViews() { return PerWorld<CachedMailViews>(); }

Event<>& UpdateEmails() { return PerWorld<UpdateEmails>(); }
Event<>& UpdateDeletedEmails() { return PerWorld<UpdateDeletedEmails>(); }
Event<>& UpdateMarkReadEmails() { return PerWorld<UpdateMarkReadEmails>(); }
Event<UniqueId>& UpdateEmailNotificationAction() {
  return PerWorld<UpdateEmailNotificationAction>();
}

}  // namespace App
