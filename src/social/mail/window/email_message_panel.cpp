/*
 * Shows the open mail and carries out what its buttons ask for. Setup copies the mail into
 * _userEmail, from which the other methods work, then fills in the texts, the reward rows and the
 * buttons. A mail holds either a message of the inbox (InboxeData) or a mail of the player
 * (UserEmailData), and claiming, deleting and linking branch on which it is. Claims go through
 * App::Claim, whose callbacks mark the mail as received and pay out. The two free functions also
 * serve the mailbox window, which leaves out of its bulk claim what WaitsForRoom holds back.
 */
#include "social/mail/window/email_message_panel.h"

#include "app/catalogue.h"
#include "app/links.h"
#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/vip/become_vip_popup.h"
#include "core/text/time_texts.h"
#include "core/utils/scene_objects.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_war_data.h"
#include "data/rewards/annexes.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/device/device.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/localization/time_localization.h"
#include "social/mail/inbox_message_controller.h"
#include "social/mail/mail.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EmailRewardItem);
REGISTER_COMPONENT(EmailMessagePanel);

namespace {

using ContentPtr = std::shared_ptr<HandlerResponses::ChestRewardsContent>;

// Turns the currency of an inbox message into the item type whose title and picture ShowRewards
// looks up. A kind without a case of its own is shown as soft currency.
ItemType TypeOf(InboxRewardType type) {
  switch (type) {
    case InboxRewardType::Hard:
      return ItemType::HardCurrency;
    case InboxRewardType::TankShred:
      return ItemType::TankShredCurrency;
    case InboxRewardType::GlobalPoints:
      return ItemType::Technology_Public;
    case InboxRewardType::Subscription:
      return ItemType::VipPoint;
    case InboxRewardType::PointCurrency:
      return ItemType::PointCurrency;
    default:
      return ItemType::SoftCurrency;
  }
}

// The order in which a mail names its rewards. Other kinds stand at the end.
size_t PlaceOf(const PassportUtil::RewardEntry& entry) {
  using enum PassportUtil::PassportRewardItemType;
  // The index in this array is the sort key, so moving an entry moves its row in each mail.
  constexpr std::array kOrder{SoftCurrency,
                              HardCurrency,
                              TankShredCurrency,
                              PointCurrency,
                              Energy,
                              TechTreePoints,
                              LocalTechTreePoints,
                              Score,
                              VipPoints,
                              PowerUpCards,
                              Ammos,
                              Patterns,
                              Decals,
                              UnlimitedEnergies,
                              Chests,
                              Tanks,
                              OneDayVIP,
                              Drone,
                              Trail,
                              TankToken};
  // SoftCurrency gives 0, Energy 4 and TankToken 19. A kind that isn't listed gives 20, the size
  // of the array, so it sorts behind all the listed ones.
  return std::ranges::find(kOrder, entry.kind) - kOrder.begin();
}

// The chest of a clan war is named with the level that it stands for.
std::string NameOf(const PassportUtil::RewardEntry& entry) {
  // Null for a reward that is no chest. The search below then matches no level, and the reward
  // gets its ordinary title.
  const auto chest = entry.item.As<ChestData>();
  const auto& levels = App::ClanWarData().ChestRewards();
  const auto level = std::ranges::find_if(levels, [&](const auto& reward) {
    // Both the big and the small chest of a level lead to that level, so the two are named alike.
    return chest &&
           (reward.bigChestId == chest->UniqueId() || reward.smallChestId == chest->UniqueId());
  });
  return level == levels.end() ? Rewards::TitleOf(Rewards::ItemOf(entry))
                               : chest->GetTitleLevel(std::to_string(level->level));
}

}  // namespace

void App::OpenMailLink(const std::string& url) { Service<Device>().OpenUrl(FullAddress(url)); }

bool App::WaitsForRoom(const NewEmailData& mail) {
  // Energy that isn't full, or a mail without an annex, never has to wait. The annex is
  // dereferenced only after this test.
  if (!mail.UserEmailData || !mail.UserEmailData->annex || !UserProfile().IsEnergyFull())
    return false;
  const HandlerResponses::Email::Annex& annex = *mail.UserEmailData->annex;
  // A mail with 5 energy and nothing else has one entry and waits. With soft currency beside the
  // energy there are two entries, and it can be claimed. VIP days are tested apart, as ShowRewards
  // also adds them to the entries by itself.
  return annex.energy > 0 && annex.vipDays == 0 &&
         Rewards::EntriesOf(Utils::ConvertLocalAnnex(annex)).size() == 1;
}

// Rows are used again for other mails, so this sets both the amount and the time to a known state,
// whichever of them the row showed before.
void EmailRewardItem::Setup(std::string name, int amount, Asset<Sprite> icon) {
  SetActive(true);
  _nameText->SetText(std::move(name));
  _itemIcon->SetSprite(std::move(icon));
  _amountText->SetText(Format("x{0:N0}", amount));
  _amountText->SetActive(true);
  if (_time) _time->SetActive(false);
}

void EmailRewardItem::Setup(std::string name, int amount, Asset<Sprite> icon, TimeSpan time) {
  // Has to come first: it shows the amount and hides the time, which the lines below turn round. A
  // row without a _time text ends up with neither.
  Setup(std::move(name), amount, std::move(icon));
  _amountText->SetActive(false);
  if (!_time) return;
  _time->SetActive(true);
  _time->SetText(Utils::FormatTimeSpanShorter(time));
}

void EmailMessagePanel::Wire(ui::Wiring& w) {
  w.Click(_receiveRewardButton, &EmailMessagePanel::ReceiveReward);
  w.Click(_deleteButton, &EmailMessagePanel::DeleteEmail);
  w.Click(_openLinkButton, &EmailMessagePanel::OpenUrl);
}

void EmailMessagePanel::OnCreated() {
  // The event names one mail by its id, and changes to mails other than the open one are passed
  // over. ClaimMail relies on this to swap the claim button for the received mark.
  App::UpdateEmailNotificationAction().Bind(this, [this](UniqueId id) {
    if (id == _userEmail.EmailId()) UpdateStatus();
  });
}

void EmailMessagePanel::Setup(const App::NewEmailData& mail) {
  // Compared before _userEmail is overwritten. The list opens the same mail again at each refresh,
  // and the player's place in a long text must survive that.
  const bool isOther = mail.EmailId() != _userEmail.EmailId();
  _userEmail = mail;
  _titleText->SetText(mail.Title());
  _messageText->SetText(mail.Message());
  _emailTimeText->SetActive(mail.StartTime().IsSet());
  _emailTimeText->SetText(Utils::DayText(mail.StartTime()));
  ShowRewards();
  UpdateStatus();
  // The last mail may have been scrolled down.
  if (auto* letter = _messageText->Object().GetComponentInParent<ScrollView>(); letter && isOther)
    letter->ScrollToTop();
}

// Derives each button from _userEmail alone, so it can run again at any time. An unclaimed reward
// shows the claim button, a claimed one the received mark, and a mail without a reward neither of
// them.
void EmailMessagePanel::UpdateStatus() {
  const bool hasReward = _userEmail.HasReward(), received = _userEmail.IsReceivedStatus();
  const std::string caption = _userEmail.LinkButtonTitle();
  // Without an address there is no button, whatever caption the mail has.
  _openLinkButton->SetActive(!Link().empty());
  _openLinkButtonTitle->SetText(caption.empty() ? LocalizationKey("mail.openLink").GetLocalized()
                                                : App::GetEmailLocalizedKey(caption));
  _receiveRewardButton->SetActive(hasReward && !received);
  _receivedButton->SetActive(hasReward && received);
  _rewardItemContent->SetActive(hasReward);
  // A message of the inbox goes when its reward is collected.
  _deleteButton->SetActive(_userEmail.UserEmailData || !hasReward);
}

std::string EmailMessagePanel::Link() const {
  return _userEmail.InboxeData ? _userEmail.LinkUrl() : _userEmail.LinkUrlForUserEmail();
}

// Takes the first hidden row and makes a new one only when all are in use. It therefore counts on
// ShowRewards having hidden the rows of the last mail. Each row is moved behind its siblings, so
// the rows stand in the order of the calls, not of their creation.
void EmailMessagePanel::AddRow(std::string name, int amount, Asset<Sprite> icon) {
  auto free = std::ranges::find_if(_items, [](const auto& item) { return !item->ActiveSelf(); });
  if (free == _items.end()) {
    // Growing the vector may move its elements and invalidates `free`, which is why the iterator
    // is taken anew afterwards.
    _items.emplace_back(
        &Utils::InstantiateListItem(*_emailRewardItemTemplate, *_emailRewardParent));
    free = std::prev(_items.end());
  }
  (*free)->Object().SetAsLastSibling();
  (*free)->Setup(std::move(name), amount, std::move(icon));
}

void EmailMessagePanel::ShowRewards() {
  // Hides the rows instead of destroying them. After a mail with five rewards, one with two fills
  // two of the rows and leaves three hidden.
  for (const auto& item : _items) item->Clear();
  if (const auto& message = _userEmail.InboxeData; message && _userEmail.HasReward()) {
    const RewardItemData reward(nullptr, TypeOf(message->RewardCurrency), message->CurrencyAmount);
    AddRow(Rewards::TitleOf(reward), message->CurrencyAmount, Rewards::PictureOf(reward));
  }
  if (!_userEmail.UserEmailData || !_userEmail.UserEmailData->annex) return;
  const HandlerResponses::Email::Annex& annex = *_userEmail.UserEmailData->annex;
  constexpr auto kVipDays = PassportUtil::PassportRewardItemType::OneDayVIP;
  auto entries = Rewards::EntriesOf(Utils::ConvertLocalAnnex(annex));
  // Added before the sort, so that the days take their place in the order, behind Tanks and before
  // Drone.
  if (annex.vipDays > 0) entries.push_back({nullptr, kVipDays, annex.vipDays});
  // Stable, so that several rewards of one kind, and all the unlisted kinds, keep the order in
  // which they came.
  std::ranges::stable_sort(entries, {}, PlaceOf);
  for (const auto& entry : entries) {
    // The days go into the name: 3 days make one row whose name tells of 3 and whose amount is 1.
    // For the other kinds an amount of 0 is shown as 1.
    if (entry.kind == kVipDays)
      AddRow(LocalizationKey("mail.vipDays").GetLocalized(entry.amount), 1,
             ui::Theme::Icon("crown"));
    else
      AddRow(NameOf(entry), std::max(entry.amount, 1), Rewards::LookOf(entry).picture);
  }
}

void EmailMessagePanel::ReceiveReward() {
  // "all mails" is the claim of the mailbox window's collect button. Its request may contain this
  // mail too, so the two must not run together. CollectAll keeps the other half of the rule by
  // waiting for "mail".
  if (!_userEmail.HasEmail() || App::IsClaiming("all mails")) return;
  if (_userEmail.InboxeData) {
    ui::Sounds().PlayRewardSound();
    return ClaimInboxMessage(_receiveRewardButton);
  }
  // Claims nothing: the player is told that the energy is full, and the mail stays claimable.
  if (App::WaitsForRoom(_userEmail))
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("mail.energyFull").GetLocalized());
  ui::Sounds().PlayRewardSound();
  ClaimMail();
}

// After a lost answer only the server knows whether it has paid, so the profile is loaded again.
void EmailMessagePanel::ClaimMail() {
  // The callbacks hold this record and not the panel, which may show another mail by the time the
  // answer comes. The reward is thus booked on the mail that was tapped.
  const auto mail = _userEmail.UserEmailData;
  App::Claim<ContentPtr>(
      this,
      {.id = "mail",
       .button = _receiveRewardButton,
       .forbidDismiss = true,
       .request =
           [mail] { return App::GetMetagameHandlerClient().ReceiveEmailReward({mail->emailId}); },
       .pay =
           [mail](const ContentPtr& content) {
             // Must precede the notification: UpdateStatus runs on that event and reads the status
             // from this same record.
             mail->status = HandlerResponses::Email::EMAIL_RECEIVED_REWARD;
             App::UpdateEmailNotification(mail->emailId);
             if (mail->annex)
               App::ClaimEmailAnnexRewards(*mail->annex, content->chestRewards, "EmailReward");
             // Shows nothing if a battle has begun in the meantime.
             if (mail->annex) BecomeVipPopup::Welcome(mail->annex->vipDays);
           },
       .reveal =
           [](const ContentPtr&) {
             App::GameEventsController().ReceiveRewardEmail(
                 LocalizationKey("mail.claimed").GetLocalized());
           },
       .failed = App::ResyncServer});
}

// Serves both the claim and the delete button, and the caller passes the one that was tapped.
// Whether mails are left is asked only once the claim is done.
void EmailMessagePanel::ClaimInboxMessage(Ref<Button> button) {
  InboxMessageController::Claim(*this, _userEmail.InboxeData, button, [this] {
    (App::MailboxDatas().empty() ? ChangedTabAction : UpdateTabAction).Raise();
  });
}

void EmailMessagePanel::DeleteEmail() {
  // A message of the inbox is removed by claiming it, without a question first. UpdateStatus shows
  // the delete button only for those that bring no reward.
  if (_userEmail.InboxeData) return ClaimInboxMessage(_deleteButton);
  const auto mail = _userEmail.UserEmailData;
  if (!mail) return;
  std::string question = LocalizationKey("mail.deleteOne").GetLocalized();
  // A second line warns of the loss when the reward hasn't been collected.
  if (_userEmail.HasReward() && !_userEmail.IsReceivedStatus())
    question += "\r\n" + LocalizationKey("mail.deleteUnclaimed").GetLocalized();
  // Runs when the player confirms, by which time the panel may be gone or show another mail. Hence
  // the weak hold on the panel, and the id taken when the question was asked.
  const auto remove = [self = Ref(this), id = mail->emailId] {
    if (!self) return;
    App::Claim<bool>(self.Get(),
                     {.id = "delete mail",
                      .button = self->_deleteButton,
                      .forbidDismiss = true,
                      .request = [id] { return App::GetMetagameHandlerClient().DelEmails({id}); },
                      .reveal =
                          [](bool) {
                            App::GameEventsController().ReceiveRewardEmail(
                                LocalizationKey("mail.deleted").GetLocalized());
                          }});
  };
  PopUp::Build()
      .WithNoYes(LocalizationKey("mail.deleteTitle"), question, remove)
      .Destructive()
      .Show();
}

void EmailMessagePanel::OpenUrl() { App::OpenMailLink(Link()); }
