// How messages become the rows of a room.
#include <algorithm>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "commerce/offers/date_time_recorder.h"
#include "core/device/build_info.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "platform/localization/localization_key.h"
#include "profile/local_profile.h"
#include "social/chat/chat_controller.h"
#include "social/chat/messages_controller.h"
#include "social/clans/facts/clan_members.h"

namespace {

using MessageGroup = MessagesController::MessageGroup;
using MessageGroups = MessagesController::MessageGroups;
using enum ChatMessageType;

// The client's clock may be slow by the duration of the login, so messages may seem to come from
// the future.
constexpr double kClockTolerance = 10;

// "chat.notice.MemberLeft.0"
std::string Notice(ChatMessageType type, int index, const std::string& name = {}) {
  // The name of the enum value is part of the key, so renaming a ChatMessageType also changes
  // which text is looked up.
  return LocalizationKey(fmt::format("chat.notice.{}.{}", EnumName(type), index))
      .GetLocalized(name);
}

// A sender without metadata gets the values of a default ChatUserMetadata, so the fields below are
// filled either way.
void SetSender(ChatMessageInfo& info, const ChatUserInfo& sender) {
  info.playerName = sender.name;
  info.requestorPublicID = sender.publicID;
  const ChatUserMetadata metadata = sender.metadata.value_or(ChatUserMetadata());
  info.flagID = metadata.countryFlagId;
  info.rankID = metadata.rankId;
  info.isPrime = metadata.isPrime;
  info.isVip = metadata.isVip;
  info.vipLevel = metadata.vipLevel;
  info.isVipHide = metadata.isVipHide;
}

// The sign must be tested before std::isalnum, which is undefined for negative values other than
// EOF.
bool IsWordPart(char c) {
  // All bytes of a letter beyond ASCII are negative.
  return c < 0 || c == '_' || c == '-' || std::isalnum(c) != 0;
}

// A web address is a host with a dot in it, with or without "http://" and a path.
std::string WithoutUrls(std::string_view text) {
  constexpr std::string_view kInPath = ".,@?^=%&;:/~+#", kNeverLast = ".,:";
  const auto wordEnd = [&](size_t at) {
    while (at < text.size() && IsWordPart(text[at])) ++at;
    return at;
  };
  std::string clean;
  for (size_t at = 0; at < text.size();) {
    // `start` is where the host would begin, behind the scheme if there is one, while `at` stays
    // at the scheme so that it is replaced or copied together with the host.
    size_t start = at;
    for (const std::string_view scheme : {"http://", "https://"})
      if (text.substr(at).starts_with(scheme)) start += scheme.size();
    const size_t name = wordEnd(start);
    size_t end = name;
    // Each dot must have a word part on both sides. "end." and "a..b" are therefore kept, while
    // "a.com" is taken as an address, and so is "3.5".
    while (end > start && end < text.size() && text[end] == '.' && wordEnd(end + 1) > end + 1)
      end = wordEnd(end + 1);
    // No dot was accepted, so this is plain text. A word is copied whole, which keeps the scan
    // from starting again in its middle, and `at + 1` moves on by one character where no word
    // starts, such as at a space. Without it the loop would not end.
    if (end == name) {
      end = std::max(name, at + 1);
      clean += text.substr(at, end - at);
    } else {
      // `end` moves only past characters that may be last, while `i` runs ahead. Trailing dots,
      // commas and colons thus stay in the text.
      for (size_t i = end; i < text.size() && (IsWordPart(text[i]) || kInPath.contains(text[i]));
           ++i)
        if (!kNeverLast.contains(text[i])) end = i + 1;
      clean += "***";
    }
    at = end;
  }
  return clean;
}

bool IsListed(const MessageGroups& groups, UniqueId message) {
  return std::ranges::any_of(groups, [&](const MessageGroup& group) {
    return std::ranges::count(group, message, &ChatMessageInfo::messageId) > 0;
  });
}

// Counts messages, not groups. The empty group that may wait at the end adds nothing.
int RowCount(const MessageGroups& groups) {
  int count = 0;
  for (const MessageGroup& group : groups) count += static_cast<int>(group.size());
  return count;
}

// Whether the message opens a group in place of joining the last one.
bool StartsGroup(const MessageGroup& last, const ChatMessageInfo& info, ChatMessageType sentAs) {
  // The empty group left behind by a clan event takes the next message, whoever sent it.
  if (last.empty()) return false;
  const ChatMessageInfo& first = last.front();
  // Comparing with the first message is enough, because a message of another sender would have
  // opened its own group. `sentAs` is needed beside `info.type`, since CreateMessageInfo may list
  // a message under another type.
  return info.requestorPublicID != first.requestorPublicID || IsClanEvent(first.type) ||
         IsClanEvent(sentAs) || info.type == MembershipCreated || info.type == TeamRecruit ||
         first.type == TeamRecruit;
}

}  // namespace

bool IsClanEvent(ChatMessageType type) {
  // The range relies on the order of the enum: a value inserted between MembershipApproved and
  // MemberJoined becomes a clan event too.
  return type == ClanOwnerLeft || type == ClanOwnershipTransferred || type == SyncBattleCall ||
         (type >= MembershipApproved && type <= MemberJoined);
}

// Picks the sender, the text and the extra data by the type of the message. An empty result means
// that the message gets no row, and AddToList then leaves the list as it is.
std::optional<ChatMessageInfo> MessagesController::CreateMessageInfo(
    const ChatMessageObject& message) {
  MessageInfo info{.messageId = message.id, .timestamp = message.timestamp, .type = message.type};
  // The requestor is the sender of the row. The new owner stands in when the message names no
  // requestor.
  if (message.requestor)
    SetSender(info, *message.requestor);
  else if (message.newOwner)
    SetSender(info, *message.newOwner);
  if (message.player) info.playerPublicID = message.player->publicID;

  const std::string name = message.player ? message.player->name : "";
  // True when the player acted for himself. It selects the wording: for MemberLeft, text 0 is used
  // if he is the requestor too, and text 1 if somebody else is. It is false if either of the two
  // is missing.
  const bool sameplayer = message.player && message.requestor &&
                          message.player->publicID == message.requestor->publicID;
  // Other types get no clan name, and OldMessageItem hides the clan's name and badge for a row
  // without one.
  if (message.clan && (message.type == Normal || message.type == TeamRecruit)) {
    info.legionName = message.clan->name;
    info.clanID = message.clan->publicID;
    if (message.clan->metadata && message.clan->metadata->badgeInfo)
      info.clanBadgeInfo = *message.clan->metadata->badgeInfo;
  }
  switch (message.type) {
    case Normal:
      info.message = message.message;
      break;
    case ClanUpdated:
      return std::nullopt;
    case ClanOwnerLeft:
    case ClanWarOptIn:
    case ClanWarOptOut:
    case SyncBattleCall:
      info.message = Notice(message.type, 0);
      break;
    case ClanOwnershipTransferred:
      info.message = Notice(message.type, 0, message.newOwner ? message.newOwner->name : "");
      break;
    case MembershipCreated:
      // An application is shown only if the applicant sent it. FindTriggerMessage relies on this
      // when it compares the sender of the row with the player of the decision.
      if (!sameplayer) return std::nullopt;
      if (message.clan && message.clan->autoJoin) {
        // With automatic joining there is nothing to answer. The changed type keeps
        // RemoveTriggerMessage and UpdateApplications, which look for MembershipCreated, away from
        // this row.
        info.type = MemberJoined;
        info.message = Notice(message.type, 0);
      } else {
        info.message = Notice(message.type, 1);
        // This holds for the player's rights at this moment. UpdateApplications sets it again when
        // they may have changed.
        info.showDialog = MayAcceptApplications();
      }
      break;
    case MembershipApproved:
      info.message = Notice(message.type, sameplayer ? 1 : 0, name);
      break;
    case MembershipDenied:
      if (sameplayer) return std::nullopt;
      info.message = Notice(message.type, 0, name);
      break;
    case MemberPromoted:
    case MemberDemoted:
      info.message = Notice(message.type, 0, name);
      break;
    case MemberLeft:
      info.message = Notice(message.type, sameplayer ? 0 : 1, name);
      break;
    case MemberJoined:
      // Uses the same text as an application that was accepted automatically.
      info.message = Notice(MembershipCreated, 0);
      break;
    case TeamRecruit:
      // The row gets the data of the team instead of a text.
      if (const auto& team = message.teamRecruitInfo) {
        info.teamId = team->teamId;
        info.teamTier = team->tier;
        info.teamMemberCount = team->memberCount;
        info.teamMessageIndex = team->messageIndex;
      }
      break;
    default:
      break;
  }
  return info;
}

// Makes all its checks before it touches the groups, so a refused message changes nothing. The
// callers add the result to a count, where true is one new row.
bool MessagesController::AddToList(MessageGroups& groups, const ChatMessage& arrived,
                                   bool removeUrls) {
  const ChatMessageObject& message = arrived.Message;
  // An application is listed however often it is told.
  if (message.type != MembershipCreated && IsListed(groups, message.id)) return false;
  // With a tolerance of 10 seconds, a message stamped 8 seconds ahead is accepted and one stamped
  // 12 seconds ahead is dropped.
  if (message.timestamp > App::ServerTime().AddSeconds(kClockTolerance)) return false;
  if (message.requestor) {
    const UniqueId sender = message.requestor->publicID;
    // A current mute alone does not drop a message. Its time is also passed to DateTimeRecorder,
    // where PlayerBanList::Ban had the start of the mute saved.
    if (App::ChatController().BanList().IsBanned(sender) &&
        DateTimeRecorder::IsStartBanTimeExpired(sender, message.timestamp))
      return false;
  }
  // An invitation to a team is listed only if its version equals that of this app.
  if (message.type == TeamRecruit &&
      (!message.teamRecruitInfo ||
       message.teamRecruitInfo->version != ZRV::Core::BuildInfo::AppVersion()))
    return false;
  std::optional<MessageInfo> info = CreateMessageInfo(message);
  if (!info) return false;
  if (removeUrls) info->message = WithoutUrls(info->message);

  if (groups.empty() || StartsGroup(groups.back(), *info, message.type)) groups.emplace_back();
  groups.back().push_back(std::move(*info));
  // Closes the group of a clan event, so that the next message does not join it.
  if (IsClanEvent(message.type)) groups.emplace_back();
  // The oldest rows go as a whole group: with 101 rows and three in the oldest group, 98 remain. A
  // group that holds more than the limit by itself loses just its first message.
  if (RowCount(groups) > kMaxMessages) {
    // If one player has written all messages, there is only one group. It must not be deleted as a
    // whole.
    MessageGroup& oldest = groups.front();
    if (std::ssize(oldest) > kMaxMessages)
      oldest.erase(oldest.begin());
    else
      groups.erase(groups.begin());
  }
  return true;
}

std::vector<UniqueId> MessagesController::FindTriggerMessage(const ChatMessageObject& message,
                                                             const MessageGroups& groups) {
  std::vector<UniqueId> answered;
  // Only a decision made by somebody other than the applicant answers an application. Here
  // `player` is the applicant and `requestor` the one who decided.
  const bool decides = message.type == MembershipApproved || message.type == MembershipDenied;
  if (!decides || !message.player || !message.requestor ||
      message.player->publicID == message.requestor->publicID)
    return answered;
  for (const MessageGroup& group : groups) {
    for (const MessageInfo& info : group) {
      // The application must be older than the decision. If one is sent at 12:00, denied at 12:05
      // and sent again at 12:10, the second one stays open.
      if (info.type == MembershipCreated && info.timestamp < message.timestamp &&
          info.requestorPublicID == message.player->publicID)
        answered.push_back(info.messageId);
    }
  }
  return answered;
}

int MessagesController::RemoveTriggerMessage(MessageGroups& groups, const ChatMessage& message) {
  const std::vector<UniqueId> answered = FindTriggerMessage(message.Message, groups);
  if (answered.empty()) return 0;
  for (MessageGroup& group : groups) {
    std::erase_if(group, [&](const MessageInfo& info) {
      return std::ranges::count(answered, info.messageId) > 0;
    });
  }
  // This also drops the empty group waiting at the end. A clan event before it still stays alone,
  // because StartsGroup looks at the type of the last group's first message as well.
  std::erase_if(groups, std::mem_fn(&MessageGroup::empty));
  return static_cast<int>(answered.size());
}

// Moves whole groups by the time of their first message. The order inside a group is not changed,
// and groups with equal times keep their order.
void MessagesController::SortHistoryList(MessageGroups& groups) {
  std::ranges::stable_sort(groups, {}, [](const MessageGroup& group) {
    return group.empty() ? DateTime() : group.front().timestamp;
  });
}

void MessagesController::AddMessage(Room& room, const ChatMessage& message) {
  int added = AddToList(room.groups, message);
  // Done even if the message itself was not listed, so a decision that gets no row still removes
  // the application. One row added and one removed leave a count of 0.
  if (room.tab == ChatState::CLAN) added -= RemoveTriggerMessage(room.groups, message);
  Changed(room, added);
}

void MessagesController::AddHistory(Room& room, const std::vector<ChatMessage>& messages) {
  // AddToList appends and groups by the previous message, so it has to receive the history from
  // the oldest to the newest.
  std::vector<ChatMessage> sorted = messages;
  std::ranges::stable_sort(sorted, {},
                           [](const auto& message) { return message.Message.timestamp; });
  int added = 0;
  // AddToList lets a repeated application through, so without this check a history received again
  // would list it twice.
  for (const ChatMessage& message : sorted)
    if (!IsListed(room.groups, message.Message.id)) added += AddToList(room.groups, message);
  // The decisions are applied once all messages are listed. Their order does not matter, since
  // FindTriggerMessage compares the times.
  if (room.tab == ChatState::CLAN)
    for (const ChatMessage& message : messages) added -= RemoveTriggerMessage(room.groups, message);
  // Empty groups have no time to sort by, so they must go before the sorting.
  std::erase_if(room.groups, std::mem_fn(&MessageGroup::empty));
  // The history may be older than messages that arrived before it, but was appended after them.
  SortHistoryList(room.groups);
  Changed(room, added);
}

// The player's rank in the clan may have changed, or has only now been loaded.
void MessagesController::UpdateApplications() {
  const bool mayAnswer = MayAcceptApplications();
  bool changed = false;
  for (MessageGroup& group : FindRoom(ChatState::CLAN)->groups) {
    for (MessageInfo& info : group) {
      // `|=` does not stop at the first change, so each application gets the new value.
      // std::exchange returns the old one, which tells whether this row was switched.
      if (info.type == MembershipCreated)
        changed |= std::exchange(info.showDialog, mayAnswer) != mayAnswer;
    }
  }
  if (changed) ListChanged.Raise(ChatState::CLAN);
}

void MessagesController::Changed(Room& room, int added) {
  // Counts for the open tab only. The limits matter at both ends: 99 hidden and 3 added give 100,
  // and 0 hidden with 1 removed stays 0.
  if (room.tab == _chatState.Get()) room.hidden = Clamp(room.hidden + added, 0, kMaxMessages);
  // The counts must be right before ListChanged tells the listeners to look at the room.
  CalculateUnread();
  ListChanged.Raise(room.tab);
}
