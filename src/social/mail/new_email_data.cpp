/*
 * Answers the same questions for a mail and for an inbox message by asking whichever of the two
 * pointers is set. With neither set, the texts are empty, the status is 0 and there is no reward.
 */
#include "social/mail/new_email_data.h"

#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "platform/localization/localization_key.h"

namespace App {

UniqueId NewEmailData::EmailId() const {
  if (InboxeData) return InboxeData->InboxId;
  return UserEmailData ? UserEmailData->emailId : UniqueId();
}

int NewEmailData::Status() const {
  if (UserEmailData) return UserEmailData->status;
  return InboxeData ? Service<Settings>().GetInt(EmailId().ToString()) : 0;
}

bool NewEmailData::IsReceivedStatus() const {
  return Status() == HandlerResponses::Email::EMAIL_RECEIVED_REWARD;
}

bool NewEmailData::HasReward() const {
  // A link message has a currency other than `None` too, so it must be ruled out first.
  if (InboxeData) return !HasLinkUrl() && InboxeData->RewardCurrency != InboxRewardType::None;
  return UserEmailData && UserEmailData->annex;
}

std::string NewEmailData::Title() const {
  if (!HasEmail()) return "";
  return GetEmailLocalizedKey(InboxeData ? InboxeData->Title : UserEmailData->title);
}

std::string NewEmailData::Message() const {
  if (!HasEmail()) return "";
  return GetEmailLocalizedKey(InboxeData ? InboxeData->Message : UserEmailData->body);
}

bool NewEmailData::HasLinkUrl() const {
  return InboxeData && InboxeData->RewardCurrency == InboxRewardType::LinkMessage;
}

std::string GetEmailLocalizedKey(const std::string& text) {
  if (text.empty()) {
    Log::Warning("param {} is null or empty", text);
    return "";
  }
  // The text "welcome" is looked up as "mail.text.welcome". If that has no translations, "welcome"
  // itself is shown, which is how plain text passes through.
  const LocalizationKey key("mail.text." + text);
  return key.Translations().empty() ? text : key.GetLocalized();
}

}  // namespace App
