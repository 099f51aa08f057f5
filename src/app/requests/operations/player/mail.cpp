// The player's mails, and the inbox.
#include "social/mail/mail.h"

#include "metagame/records/common/chest_rewards.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/localization/localization_manager.h"

namespace Email = HandlerResponses::Email;
using HandlerResponses::ChestRewardsContent;
using HandlerResponses::InboxMessageResponse;

namespace {

std::string JoinIds(const std::vector<UniqueId>& ids) {
  std::string text;
  // The comma depends on the text so far, so none leads or trails: ids 7 and 12 give "7,12", one
  // id gives "7", and no ids give an empty string.
  for (const UniqueId id : ids) text += (text.empty() ? "" : ",") + id.ToString();
  return text;
}

// A malformed answer gives a warning and no date, instead of a fault.
RoutineOf<std::optional<DateTime>> ClaimDateOf(TaskPtr<std::optional<DateTime>> claim) {
  co_await claim;
  // The outcome is taken from the finished task so that faults can be sorted by kind: a
  // FormatError is logged and falls through to the empty result, while any other fault is thrown
  // again for the caller.
  const Fault fault = claim->Exception();
  if (fault.Is<FormatError>())
    Log::Warning("Error during inbox claiming: {}", fault.Message());
  else if (fault)
    fault.Rethrow();
  // An empty result can mean that the claim's date was malformed, so callers should not read it as
  // proof that nothing was claimed.
  co_return claim->ResultOr(std::nullopt);
}

}  // namespace

Reply<Email::UserEmails> MetagameHandlerClient::GetUserEmails() {
  // The fetched mails are handed to SetMailboxEmails, while GetNoticeEmails hands the same type of
  // record to SetUserEmails. The two must not be swapped. The language is the one current at the
  // call.
  return Call<Email::UserEmails>(
      {.route = "metagame.metagameHandler.getUserEmails",
       .keys = {{"lang", ZRV::Modules::LocalizationManager::CurrentLanguage()}},
       .turn = Turn::Queued},
      [](Email::UserEmails& fetched) { App::SetMailboxEmails(fetched.emails); });
}

Reply<Email::UserEmails> MetagameHandlerClient::GetNoticeEmails() {
  return Call<Email::UserEmails>(
      {.route = "metagame.metagameHandler.getEventNoticeEmails",
       .keys = {{"lang", ZRV::Modules::LocalizationManager::CurrentLanguage()}},
       .turn = Turn::Queued},
      [](Email::UserEmails& fetched) { App::SetUserEmails(fetched.emails); });
}

Reply<Json> MetagameHandlerClient::MarkUserEmailsAsRead(const Ids& emailIds, bool hasAnnex) {
  // All ids travel in the single key emailId as one comma-separated string, not as a Json array.
  // The callback copies the list because the parameter is a reference that may be gone when the
  // answer comes.
  return CallAndRead<Json>({.route = "metagame.metagameHandler.markEmailAsRead",
                            .keys = {{"emailId", JoinIds(emailIds)}, {"hasAnnex", hasAnnex}},
                            .turn = Turn::Queued},
                           [emailIds](const Response& response) {
                             // The local mails are marked only when the answer is handled, so
                             // nothing changes locally while the request is under way.
                             App::MarkEmails(emailIds);
                             return std::make_shared<Json>(response.body);
                           });
}

Reply<Json> MetagameHandlerClient::MarkUserEmailAsRead(UniqueId emailId, bool hasAnnex) {
  // Wraps the id in a list of one, so 7 is sent as "7" over the same path as several.
  return MarkUserEmailsAsRead({emailId}, hasAnnex);
}

Reply<ChestRewardsContent> MetagameHandlerClient::ReceiveEmailReward(const Ids& emailIds) {
  return CallAndRead<ChestRewardsContent>({.route = "metagame.metagameHandler.receiveEmailReward",
                                           .keys = {{"emailId", JoinIds(emailIds)}},
                                           .turn = Turn::Queued},
                                          [emailIds](const Response& response) {
                                            // The mails are marked as claimed before the rewards
                                            // are read, so that local change stands even if
                                            // reading the record throws.
                                            App::ClaimEmailRewards(emailIds);
                                            return response.ReadRecord<ChestRewardsContent>();
                                          });
}

TaskPtr<bool> MetagameHandlerClient::DelEmails(const Ids& emailIds) {
  // The local copies are deleted from the callback and not before the request, using a copy of the
  // ids.
  return CallOk({.route = "metagame.metagameHandler.delEmail",
                 .keys = {{"emailId", JoinIds(emailIds)}},
                 .turn = Turn::Queued},
                [emailIds] { App::DeleteEmails(emailIds); });
}

Reply<std::vector<InboxMessageResponse>> MetagameHandlerClient::GetInboxes() {
  // The messages are taken from the answer's result member, not from the body as a whole.
  return Call<std::vector<InboxMessageResponse>>(
      {.route = "metagame.inboxHandler.getInboxMessages", .member = "result"});
}

TaskPtr<std::optional<DateTime>> MetagameHandlerClient::ClaimInboxRewards(UniqueId inboxId) {
  // CallFor makes the request, and ClaimDateOf waits on its task and filters the faults. The
  // routine takes the task by value, so it keeps it alive while suspended.
  return StartNetworkTask(*this, ClaimDateOf(CallFor<std::optional<DateTime>>(
                                     {.route = "metagame.inboxHandler.claimInboxRewards",
                                      .keys = {{"inboxId", inboxId}},
                                      .member = "claimedAt"})));
}
