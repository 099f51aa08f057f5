/*
 * Fills one cell of the inbox with a message's texts, its reward and the caption of its button. A
 * tap raises Confirmed with the cell itself, and the owner of the list decides what follows.
 * HeightFor runs the same Setup to measure a message, so it changes the cell it is called on.
 */
#include "social/mail/window/inbox_message.h"

#include "engine/canvas/layout/layout.h"
#include "garage/rewards/items/reward_looks.h"
#include "social/mail/new_email_data.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(InboxMessage);

namespace {

// A link comes before a reward: a message with both says that it opens the link.
std::string Caption(const InboxMessageServerData& message, bool hasReward) {
  return LocalizationKey(!message.LinkUrl.empty() ? "mail.openLink"
                         : hasReward              ? "mail.claim"
                                                  : "popup.ok")
      .GetLocalized();
}

ItemType TypeOfInboxReward(InboxRewardType type) {
  return type == InboxRewardType::Hard           ? ItemType::HardCurrency
         : type == InboxRewardType::GlobalPoints ? ItemType::Technology_Public
         : type == InboxRewardType::Subscription ? ItemType::VipPoint
                                                 : ItemType::SoftCurrency;
}

}  // namespace

void InboxMessage::Wire(ui::Wiring& w) {
  w.Click(_confirmButton, [this] { Confirmed.Raise(*this); });
}

void InboxMessage::Setup(const std::shared_ptr<InboxMessageServerData>& message) {
  _message = message;
  // Wrapped as a mail so that the rule for what counts as a reward stays in one place.
  const bool hasReward = App::NewEmailData{.InboxeData = message}.HasReward();
  _titleTextBox->SetText(App::GetEmailLocalizedKey(message->Title));
  _messageTextBox->SetText(App::GetEmailLocalizedKey(message->Message));
  _rewardBox->SetActive(hasReward);
  if (hasReward) {
    const RewardItemData reward(nullptr, TypeOfInboxReward(message->RewardCurrency),
                                message->CurrencyAmount);
    _rewardIcon->SetSprite(Rewards::PictureOf(reward));
    _rewardAmount->SetText(Format("{0:N0}", message->CurrencyAmount));
  }
  _confirmButtonText->SetText(Caption(*message, hasReward));
}

float InboxMessage::HeightFor(const std::shared_ptr<InboxMessageServerData>& message) {
  constexpr float kTwoLines = 54, kAround = 74;
  // The text must be set and laid out before its height is read. A preferred height of 40 is
  // raised to 54 and gives 128, while 100 gives 174.
  Setup(message);
  RebuildNow(*this);
  return std::max(_messageTextBox->PreferredHeight(), kTwoLines) + kAround;
}
