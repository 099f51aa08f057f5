/*
 * Fills a chat row with one sender and a run of his messages, and turns clicks into events for the
 * row's owner. Show calls SetUp, which stores the sender's entry and draws the header, and then
 * AddMessage for each text. In _messageInfo the entry at index 0 therefore describes the sender,
 * and the shown messages start at index 1. Changes of the clan or of the ban list refresh the row
 * later. A smaller cell at the end shows notices of the clan.
 */
#include "social/chat/window/message_item.h"

#include <algorithm>

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "profile/local_profile.h"
#include "social/chat/chat_controller.h"
#include "social/chat/sender_look.h"
#include "social/chat/window/message_box_formatting.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/popups/forbidden_speech_popup.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/texts/user_name.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(MessageItem);
REGISTER_COMPONENT(ChatClanMemberStatus);

namespace {

constexpr int kFirstGlowingRank = 17;
constexpr float kHeader = 44, kPadding = 10, kAnswerButtons = 56;
const Color kGlowingName(1, 1, 0.345f);

std::string OneLine(const std::string& text) { return Replace(text, "\n", " "); }

}  // namespace

// Must allow for everything that AddMessage puts into the row. One short application takes 44 + 10
// + 32 + 56 = 142. A line break in the raw text counts as one unit, like the space that AddMessage
// shows in its place.
float MessageItem::HeightOf(const std::vector<MessageInfo>& group) {
  float height = kHeader + kPadding;
  for (const MessageInfo& info : group) {
    height += MessageBoxFormatting::HeightOf(info);
    if (info.showDialog) height += kAnswerButtons;
  }
  return height;
}

void MessageItem::Wire(ui::Wiring& w) {
  w.OwnClick(&MessageItem::MessageClicked);
  w.Click(_muteButton, &MessageItem::ShowForbiddenSpeechPopup);
  w.Click(_reportButton, &MessageItem::ReportClicked);
  // The answer buttons belong to the text box, which knows nothing of the row. The row passes
  // their clicks on with itself as the argument.
  w.On(_messageBoxFormatting->Accepted, &MessageItem::DialogYes);
  w.On(_messageBoxFormatting->Declined, &MessageItem::DialogNo);
  w.StartsHidden(_rankEffect);
}

void MessageItem::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, [this] {
      // Draws the row again, because the pending applications decide whether the answer buttons
      // work. The sender's entry is left out, or the first message would be handed over twice. A
      // row without messages gives an empty group, which Show ignores.
      if (!_messageInfo.empty()) Show({_messageInfo.begin() + 1, _messageInfo.end()});
    });
  });
  if (auto* chat = App::Find<ChatController>())
    chat->BanList().BanSpeak.Bind(this, &MessageItem::IsSpeak);
}

UniqueId MessageItem::Sender() const {
  return _messageInfo.empty() ? UniqueId() : _messageInfo.front().requestorPublicID;
}

void MessageItem::Show(const std::vector<MessageInfo>& group) {
  if (group.empty()) return;
  const std::vector<MessageInfo> messages = group;  // `group` may be part of `_messageInfo`.
  SetUp(messages.front());
  for (const MessageInfo& info : messages) AddMessage(info);
}

// The entry must be stored first, since Init and IsSpeak read the sender from it. The messages of
// an earlier sender are dropped here.
void MessageItem::SetUp(MessageInfo info) {
  _messageInfo = {std::move(info)};
  Init();
  IsSpeak();
}

void MessageItem::Init() {
  const MessageInfo& info = _messageInfo.front();
  const bool isOwn = info.requestorPublicID == App::UserProfile().PublicId();
  const bool showsVip = info.isVip && !info.isVipHide;
  const bool glows = SenderLook::RankNumber(info.rankID) >= kFirstGlowingRank;

  _vipContent->SetActive(showsVip);
  _vipLevel->SetText(fmt::format("VIP {}", info.vipLevel));
  _name->Setup(OneLine(info.playerName), info.isPrime);
  // Only the player's own name turns yellow from rank 17 on, and only in a row that shows a VIP
  // does the first argument hold. The rank effect below appears for every sender of such a rank.
  _name->IsVip(showsVip, isOwn && glows ? kGlowingName : Color::White());
  _flag->SetSprite(SenderLook::Flag(info.flagID));
  _rank->SetSprite(SenderLook::Rank(info.rankID));
  _rankEffect->SetActive(glows);

  // Also guards the access to legionName below, which may have no value.
  const bool showsClan = !info.hideClanInfo && info.legionName;
  _clanName->SetActive(showsClan);
  _clanBadge->SetActive(showsClan);
  if (showsClan) {
    _clanName->SetRichText(false);
    _clanName->SetText(OneLine(*info.legionName));
    ClanBadge::ShowIn(*_clanBadge, info.clanBadgeInfo);
  }
  _ownGap->SetActive(isOwn);
  _otherGap->SetActive(!isOwn);
  _tools->SetActive(!isOwn);
  _messageBoxFormatting->ItsMyMessage = isOwn;
  _messageBoxFormatting->ItsVIPMessage = showsVip;
  // Comes after the two flags, because it chooses the colours by them.
  _messageBoxFormatting->Setup();
}

void MessageItem::AddMessage(const MessageInfo& info) {
  if (_messageInfo.empty()) return;
  const auto isSame = [&](const MessageInfo& known) { return known.messageId == info.messageId; };
  // The search skips the sender's entry. Show makes that entry from the first message, so both
  // have the same id, and comparing with it would drop the first message.
  if (std::any_of(_messageInfo.begin() + 1, _messageInfo.end(), isSame)) return;
  // Only the shown copy loses its line breaks. The stored one keeps them for the click events.
  MessageInfo shown = info;
  shown.message = OneLine(info.message);
  _messageBoxFormatting->AddBody(shown);
  _messageInfo.push_back(info);
  // An application always gets its buttons, but they react only while the player has a clan and
  // the sender is among its pending applications.
  if (!info.showDialog) return;
  // The application can't be answered if the applicant has joined another clan.
  const auto& clans = App::UserProfile().PlayerClan();
  _messageBoxFormatting->AddButton(
      clans && clans->Clan &&
      std::ranges::count(clans->Clan->pendingApplications, info.requestorPublicID,
                         &PlayerClan::MembershipsMember::publicId) > 0);
}

// Runs for each new sender and whenever the ban list raises BanSpeak, so a visible row follows a
// change of the list without being built again.
void MessageItem::IsSpeak() {
  auto* chat = App::Find<ChatController>();
  if (!chat || _messageInfo.empty()) return;
  _blockImage->SetColor(chat->BanList().IsBanned(Sender()) ? _blockColor : _noBlockColor);
}

void MessageItem::MessageClicked() {
  std::string all;
  // Each text is followed by two line breaks, the last one too.
  for (const MessageInfo& info : _messageInfo | std::views::drop(1))  // Skips the sender's entry.
    all += info.message + "\n\n";
  EventItemClicked.Raise(Sender(), all);
}

void MessageItem::ReportClicked() {
  ui::Sounds().PlaySideBarButtons();
  // Reports the row's first message only, whereas a click on the row hands over all of them.
  if (!_messageInfo.empty()) EventReportClicked.Raise(Sender(), _messageInfo.front().message);
}

void MessageItem::DialogYes() {
  ui::Sounds().PlaySideBarButtons();
  EventYesClicked.Raise(*this);
}

void MessageItem::DialogNo() {
  ui::Sounds().PlaySideBarButtons();
  EventNoClicked.Raise(*this);
}

void MessageItem::ShowForbiddenSpeechPopup() {
  if (_messageInfo.empty()) return;
  // A sender who can be heard gets the popup that mutes him. One who is muted already leads to the
  // question below.
  if (!App::ChatController().BanList().IsBanned(Sender())) {
    const auto popup = ui::Get<ForbiddenSpeechPopup>();
    popup->Setup(Sender(), &App::ChatController().BanList(),
                 OneLine(_messageInfo.front().playerName));
    return App::ScreenManager()->AppendWindow(popup);
  }
  const LocalizationKey title = "chat.unmute";
  // Keeps the sender by value, because the row may show somebody else by the time the player
  // answers.
  const auto unseal = [sender = Sender()] {
    PlayerBanList& list = App::ChatController().BanList();
    // A ban that ends at the earliest possible date is over already, so this lifts it.
    list.Ban(sender, DateTime::Min());
    list.Save();
  };
  PopUp::Build()
      .WithOk(title, LocalizationKey("chat.unmuteQuestion"), title.GetLocalized(), unseal)
      .Show();
}

void ChatClanMemberStatus::Setup(const ChatMessageInfo& info) {
  _name->SetRichText(false);
  _name->SetText(info.playerName);
  _text->SetRichText(false);
  _text->SetText(info.message);
  _flag->SetSprite(SenderLook::Flag(info.flagID));
  _rank->SetSprite(SenderLook::Rank(info.rankID));
}
