/*
 * Loads the inbox into `App::Inboxes()`, remembers which messages were seen, and puts claimed
 * rewards on the local profile. A first call to `CheckForNewInboxes` starts the loading, and later
 * sync and inbox events repeat it. Each record is reduced to one reward, a link or neither, and
 * that kind decides its further way: messages with a reward wait for `Claim`, the others can be
 * marked as seen. Changes to the list or to the seen marks are followed by an update of the mail
 * notification.
 */
#include "social/mail/inbox_message_controller.h"

#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "data/changes.h"
#include "engine/canvas/controls/button.h"
#include "engine/storage/settings.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "social/mail/mail.h"

LIVES_WITH_GARAGE(InboxMessageController);

namespace {
std::string SeenKey(UniqueId id) {
  return std::string(InboxMessageController::InboxKeyPrefix) + id.ToString();
}
}  // namespace

void InboxMessageController::OnCreated() {
  for (Event<>* mayBringNew : {&App::ServerSyncDone(), &App::UpdateInboxes()}) {
    mayBringNew->Bind(this, [this] {
      // The flag is both memory and gate. Before the first check it is false, and the event does
      // nothing; afterwards it is reset here, because `CheckForNewInboxes` would otherwise turn
      // back.
      if (std::exchange(_hasCheckedInbox, false)) CheckForNewInboxes();
    });
  }
}

void InboxMessageController::CheckForNewInboxes() {
  // The connection is tested first, so a call while offline leaves the flag unset and a later call
  // can still fetch.
  if (!App::IsMetagameConnected() || std::exchange(_hasCheckedInbox, true)) return;
  Start(GetInboxes());
}

Routine InboxMessageController::GetInboxes() {
  const auto request = App::GetMetagameHandlerClient().GetInboxes();
  co_await request;
  const auto records = request->ResultOr(nullptr);
  // Leaving before the list is cleared keeps the earlier messages when the request fails.
  if (!records) co_return;
  App::Inboxes().clear();
  for (const auto& record : *records)
    if (auto message = SetupServerData(record)) App::Inboxes().push_back(std::move(message));
  App::UpdateEmailNotification(UniqueId::Empty);
}

std::shared_ptr<InboxMessageServerData> InboxMessageController::SetupServerData(
    const HandlerResponses::InboxMessageResponse& record) {
  using enum InboxRewardType;
  if (record.message.empty()) return nullptr;
  // The order is the priority, since a message shows a single reward. With 0 hard currency, 50
  // soft and 10 global points, it becomes 50 soft, and the points are not shown.
  const std::pair<InboxRewardType, int> rewards[] = {{Hard, record.hardCurrencyGain},
                                                     {Soft, record.softCurrencyGain},
                                                     {GlobalPoints, record.globalPointsGain},
                                                     {Subscription, record.vipDaysGain},
                                                     {Subscription, record.vipDays}};
  // A link excludes a reward: if the record has one, the gains are not looked at and the amount
  // stays 0.
  std::pair<InboxRewardType, int> reward{record.linkUrl.empty() ? None : LinkMessage, 0};
  if (record.linkUrl.empty()) {
    const auto found = std::ranges::find_if(rewards, [](const auto& r) { return r.second >= 1; });
    if (found != std::end(rewards)) reward = *found;
  }
  return std::make_shared<InboxMessageServerData>(
      InboxMessageServerData{.InboxId = record.id,
                             .Title = record.title,
                             .Message = record.message,
                             .LinkUrl = record.linkUrl,
                             .CurrencyAmount = reward.second,
                             .RewardCurrency = reward.first});
}

void InboxMessageController::SetInboxMessagesAsSeen() {
  bool any = false;
  for (const auto& message : App::Inboxes()) {
    // Messages with a reward are left alone here, however often the inbox is opened.
    const bool hasReward = message->RewardCurrency != InboxRewardType::LinkMessage &&
                           message->RewardCurrency != InboxRewardType::None;
    if (hasReward || IsInboxSeen(message->InboxId)) continue;
    Service<Settings>().SetInt(SeenKey(message->InboxId), 1);
    any = true;
  }
  // Without a new mark, there is nothing to save and the notification stays as it is.
  if (!any) return;
  Service<Settings>().Save();
  App::UpdateEmailNotification(UniqueId::Empty);
}

bool InboxMessageController::IsInboxSeen(UniqueId id) {
  // Messages without a reward can also be opened among the mails and the notices.
  return Service<Settings>().HasKey(SeenKey(id)) ||
         Service<Settings>().GetInt(id.ToString()) ==
             HandlerResponses::Email::EMAIL_RECEIVED_REWARD;
}

// `claimed` is called without a test, so it must not be empty.
void InboxMessageController::Claim(Component& owner,
                                   const std::shared_ptr<InboxMessageServerData>& message,
                                   Ref<Button> button, std::function<void()> claimed) {
  using Date = std::optional<DateTime>;
  App::Claim<Date>(
      &owner, {.id = "inbox",
               .button = button,
               .request =
                   [id = message->InboxId] {
                     return App::GetMetagameHandlerClient().ClaimInboxRewards(id);
                   },
               .pay =
                   [message](const Date&) {
                     // The shared pointer in the capture keeps the message alive after `Remove`
                     // has taken it out of the list; `reveal` still reads it.
                     Book(*message);
                     Remove(message->InboxId);
                   },
               .reveal =
                   [message, claimed = std::move(claimed)](const Date&) {
                     // Messages without a reward take the same path, where claiming amounts to
                     // deleting, so the player gets a different text.
                     const bool paid = App::NewEmailData{.InboxeData = message}.HasReward();
                     App::GameEventsController().ReceiveRewardEmail(
                         LocalizationKey(paid ? "mail.claimed" : "mail.deleted").GetLocalized());
                     claimed();
                   },
               .failed = App::ResyncServer});
}

// The answer to the claim carries only a date, so the amount comes from the message itself.
void InboxMessageController::Book(const InboxMessageServerData& message) {
  User::LocalProfile& player = App::UserProfile();
  const int amount = message.CurrencyAmount;
  switch (message.RewardCurrency) {
    case InboxRewardType::Hard:
      // Soft currency is the first argument and hard the second: 50 hard is (0, 50), and 50 soft
      // is (50, 0).
      return player.ApplyCurrencyChange(CurrencyChange(0, amount));
    case InboxRewardType::Soft:
      return player.ApplyCurrencyChange(CurrencyChange(amount, 0));
    case InboxRewardType::GlobalPoints:
      return player.ApplyTechPointsChange(TechPointsChange(amount));
    case InboxRewardType::Subscription:
      // For a subscription the amount is a number of days.
      return player.ApplyVipChange(VipChange(TimeSpan::FromDays(amount)));
    // Links and messages without a reward change nothing on the profile.
    default:
      return;
  }
}

void InboxMessageController::Remove(UniqueId id) {
  std::erase_if(App::Inboxes(), [&](const auto& message) { return message->InboxId == id; });
  // Drops the state that `IsInboxSeen` reads under the plain id, which has no use once the message
  // is gone.
  Service<Settings>().DeleteKey(id.ToString());
  App::UpdateEmailNotification(id);
}
