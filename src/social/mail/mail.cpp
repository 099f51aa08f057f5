/*
 * Keeps the player's notices, mailbox mails and inbox messages, and tells listeners when they
 * change. A new list from the server replaces the old one whole, while marking, claiming and
 * deleting edit the stored entries and raise their event last, so listeners already find the new
 * state. The views are built anew at each call, but their entries share the stored mails, so a
 * later change of status shows in them too.
 */
#include "social/mail/mail.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/per_world.h"

namespace App {

namespace Email = HandlerResponses::Email;

namespace {

struct MailList {
  Emails mails;
  bool isKnown = false;
};

MailList& NoticeList() { return PerWorld<NoticeList>(); }
MailList& MailboxList() { return PerWorld<MailboxList>(); }

// Copies every mail into a new object, so entries taken from the old list don't follow the new
// one. The flag is set even for an empty answer, which tells an empty list from one not yet
// received.
void ReplaceEmails(MailList& list, const std::vector<Email::UserEmail>& emails) {
  list = {.isKnown = true};
  for (const Email::UserEmail& email : emails)
    list.mails.push_back(std::make_shared<Email::UserEmail>(email));
  UpdateEmailNotification(UniqueId::Empty);
}

// A mail without an annex always becomes `EMAIL_READ`.
void SetEmailStatus(const std::vector<UniqueId>& ids, int statusWithAnnex) {
  for (const auto& email : MailboxList().mails) {
    if (std::ranges::count(ids, email->emailId) > 0)
      email->status = email->annex ? statusWithAnnex : Email::EMAIL_READ;
  }
}

bool IsNotice(const Email::UserEmail& mail) { return mail.type == 2 || mail.type == 3; }

MailView ViewOf(const Emails& list, bool (*belongs)(const Email::UserEmail&)) {
  MailView view;
  for (const auto& mail : list)
    if (belongs(*mail)) view.push_back({.UserEmailData = mail});
  // Mails with the same start time keep the order of the list. Inbox messages have no start time,
  // so they join after the sort, and they don't pass through the filter.
  std::ranges::stable_sort(view, std::greater(), &NewEmailData::StartTime);
  for (const auto& message : Inboxes()) view.push_back({.InboxeData = message});
  return view;
}

}  // namespace

const Emails& UserEmails() { return NoticeList().mails; }
const Emails& MailboxEmails() { return MailboxList().mails; }
bool KnowsNotices() { return NoticeList().isKnown; }
bool KnowsMailbox() { return MailboxList().isKnown; }

void SetUserEmails(const std::vector<Email::UserEmail>& emails) {
  ReplaceEmails(NoticeList(), emails);
}

void SetMailboxEmails(const std::vector<Email::UserEmail>& emails) {
  ReplaceEmails(MailboxList(), emails);
}

void ForgetEmails() {
  // This also resets `isKnown`, so both lists count as not yet told until they are set again.
  NoticeList() = MailboxList() = {};
  UpdateEmailNotification(UniqueId::Empty);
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
  // An id may belong to any of the three lists, so each is searched. Ids that are found nowhere
  // are ignored.
  for (Emails* list : {&MailboxList().mails, &NoticeList().mails})
    std::erase_if(*list, [&](const auto& email) { return listed(email->emailId); });
  std::erase_if(Inboxes(), [&](const auto& message) { return listed(message->InboxId); });
  UpdateDeletedEmails().Raise();
}

MailView EmailDatas() {
  return ViewOf(UserEmails(),
                [](const auto& mail) { return mail.cdkey.empty() && !IsNotice(mail); });
}

MailView MailboxDatas() {
  MailView view = ViewOf(MailboxEmails(),
                         [](const auto& mail) { return mail.cdkey.empty() && !IsNotice(mail); });
  // The time is read once, so the whole view is judged by the same moment. An entry that ends
  // exactly now is left out.
  std::erase_if(view,
                [now = ServerTime()](const NewEmailData& mail) { return KeptUntil(mail) <= now; });
  return view;
}

MailView CDKeyEmailDatas() {
  return ViewOf(MailboxEmails(), [](const auto& mail) { return !mail.cdkey.empty(); });
}

MailView NoticeDatas() { return ViewOf(UserEmails(), IsNotice); }

// The server keeps a reward for longer if the player was away. Mails from before the mailbox was
// enabled are kept for the full time from that date on.
DateTime KeptUntil(const NewEmailData& mail) {
  const DateTime enabled = DateTime::Parse(EmilEnableTimeStr()).value_or(DateTime());
  // With 30 days of keeping, a mail from 1 March and a mailbox enabled on 10 March, the mail stays
  // until 9 April, or until its own end time if that is later.
  return std::max(std::max(mail.StartTime(), enabled).AddDays(EmilEnableSaveDays()),
                  mail.EndTime());
}

Event<>& UpdateEmails() { return PerWorld<UpdateEmails>(); }
Event<>& UpdateDeletedEmails() { return PerWorld<UpdateDeletedEmails>(); }
Event<>& UpdateMarkReadEmails() { return PerWorld<UpdateMarkReadEmails>(); }
Event<>& UpdateInboxes() { return PerWorld<UpdateInboxes>(); }
Event<UniqueId>& UpdateEmailNotificationAction() {
  return PerWorld<UpdateEmailNotificationAction>();
}

}  // namespace App
