// What the player says, and what is still unread.
#include <algorithm>

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/requests/clans.h"
#include "app/session.h"
#include "core/text/player_texts.h"
#include "data/clans/clan_badge_data.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/rank_data.h"
#include "data/progress/vip_level_data.h"
#include "engine/base/strings.h"
#include "engine/storage/settings.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/chat/chat_controller.h"
#include "social/chat/messages_controller.h"
#include "telemetry/notifications/notification_manager.h"

namespace {

// A time that is missing or cannot be parsed counts as 0, as if the player had seen nothing yet.
int64_t SeenUntil(std::string_view key) {
  return ParseNumber<int64_t>(Service<Settings>().GetString(key, "0")).value_or(0);
}

// Whether the clan takes applications or lets players join at once comes from its type in the
// catalogue. A clan without a badge gets a default one derived from its id.
ChatClanInfo InfoOf(const PlayerClan& clan) {
  const ClanData::Type type = App::Clan().GetType(clan.clanType);
  HandlerResponses::Clans::Metadata metadata;
  metadata.minimumRank = clan.minimumRank;
  metadata.badgeInfo = clan.badgeInfo.value_or(DefaultClanBadge(clan.publicId));
  return {.publicID = clan.publicId,
          .name = clan.name,
          .allowApplication = type.allowApplication,
          .autoJoin = type.autoJoin,
          .membershipCount = clan.membershipCount,
          .metadata = std::move(metadata)};
}

}  // namespace

// Describes the player as the sender, with his clan if he has one. The id and the timestamp are
// not set here.
ChatMessageObject MessagesController::BuildMessage(std::string text,
                                                   std::optional<std::vector<UniqueId>> mentions,
                                                   ChatMessageType type) {
  const User::LocalProfile& player = App::UserProfile();
  ChatUserInfo sender{.publicID = player.PublicId(), .name = player.Nickname()};
  sender.metadata = ChatUserMetadata{
      .countryFlagId = player.CountryFlag() ? player.CountryFlag()->UniqueId() : UniqueId(),
      .rankId = player.Rank() ? player.Rank()->UniqueId() : UniqueId(),
      .totalScore = player.Stats().Score,
      .isPrime = player.IsPrime(),
      .isVip = player.HasVip(),
      .vipLevel = player.VipLevel() ? player.VipLevel()->VipLevel() : 0,
      .isVipHide = player.Extratag().isVipHide};
  ChatMessageObject message{
      .type = type, .message = std::move(text), .mentions = std::move(mentions)};
  if (const auto& clans = player.PlayerClan(); clans && clans->Clan) {
    sender.membershipCount = 1;
    // The comparison becomes 1 for the owner of the clan and 0 for other members.
    sender.ownershipCount = clans->Clan->ownerPublicID == player.PublicId();
    message.clan = InfoOf(*clans->Clan);
  }
  // The sender is moved only now, because the block above still writes to it.
  message.requestor = std::move(sender);
  return message;
}

bool MessagesController::SendMessage(std::string_view text,
                                     std::optional<std::vector<UniqueId>> mentions) {
  const Room* room = RoomOf(_chatState.Get());
  return room && SendTo(room->topic, text, std::move(mentions));
}

bool MessagesController::SendTo(const std::string& topic, std::string_view text,
                                std::optional<std::vector<UniqueId>> mentions) {
  // The cleaned text serves only to find out whether anything is left to say. What is sent is the
  // original text after the black list's filter.
  if (Trim(Utils::CleanText(text)).empty()) return false;
  return App::ChatController().PublishSomething(
      topic, BuildMessage(_blackList.Filter(text), std::move(mentions), ChatMessageType::Normal));
}

// Judges by the room's list, so an invitation counts once it has been listed there and for as long
// as it stays. One sent at 12:00:00 blocks the next until 12:01:00, when exactly 60 seconds have
// passed. SendTeamRecruitMessage does not check this itself.
bool MessagesController::CanSendTeamRecruitMessage(ChatState::Type channel) const {
  const Room* room = RoomOf(channel);
  if (!room) return false;
  const DateTime since = App::ServerTime().AddSeconds(-TeamRecruitCoolingTime);
  const auto isRecent = [&](const MessageInfo& info) {
    return info.type == ChatMessageType::TeamRecruit && info.timestamp > since &&
           info.requestorPublicID == App::UserProfile().PublicId();
  };
  return std::ranges::none_of(
      room->groups, [&](const auto& group) { return std::ranges::any_of(group, isRecent); });
}

bool MessagesController::SendTeamRecruitMessage(ChatState::Type channel, int messageIndex,
                                                UniqueId teamId, int tier, int memberCount) {
  const Room* room = RoomOf(channel);
  if (!room) return false;
  // The text stays empty, because the row is made from the data of the team.
  ChatMessageObject message = BuildMessage("", {}, ChatMessageType::TeamRecruit);
  message.teamRecruitInfo = ChatTeamRecruitInfo{
      .teamId = teamId, .tier = tier, .memberCount = memberCount, .messageIndex = messageIndex};
  return App::ChatController().PublishSomething(room->topic, message);
}

bool MessagesController::SendClanWarStateUpdateMessage(bool optIn) {
  // This goes to the clan's room whichever tab is open. The type says everything, and
  // CreateMessageInfo picks the text for it on arrival.
  return App::ChatController().PublishSomething(
      RoomOf(ChatState::CLAN)->topic,
      BuildMessage("", {}, optIn ? ChatMessageType::ClanWarOptIn : ChatMessageType::ClanWarOptOut));
}

void MessagesController::MarkSeen(ChatState::Type tab, const MessageGroup& group) {
  const Room* room = RoomOf(tab);
  if (!room || group.empty()) return;
  // The messages of a group need not be in the order of their times, so the newest is searched
  // for.
  const int64_t newest = std::ranges::max(group, {}, &MessageInfo::timestamp).timestamp.Ticks();
  // The stored time only moves forward. With 500 stored, a group with the times 300 and 400
  // changes nothing, while one with 600 stores 600. Scrolling back to old messages thus does not
  // make newer ones unread again.
  if (newest <= SeenUntil(room->seenKey)) return;
  Service<Settings>().SetString(room->seenKey, std::to_string(newest));
  CalculateUnread();
}

void MessagesController::ClearHidden(ChatState::Type tab) {
  Room* room = FindRoom(tab);
  // std::exchange clears the count and returns the old one, so no event is raised if nothing was
  // hidden.
  if (!room || !std::exchange(room->hidden, 0)) return;
  Refreshed.Raise();
}

// Counts afresh from the one seen time of each room, so the result is right after rows were added,
// removed or seen. With 500 seen, messages at 400, 500 and 600 give one unread.
void MessagesController::CalculateUnread() {
  for (Room& room : _rooms) {
    const int64_t seen = SeenUntil(room.seenKey);
    room.unread = 0;
    for (const MessageGroup& group : room.groups) {
      room.unread += static_cast<int>(std::ranges::count_if(
          group, [&](const MessageInfo& info) { return info.timestamp.Ticks() > seen; }));
    }
  }
  Refreshed.Raise();
}

bool MessagesController::HasUnread() const {
  return std::ranges::any_of(_rooms, [](const Room& room) { return room.unread > 0; });
}

void MessagesController::ShowNotificationIfNecessary(const ChatMessageObject& message) {
  // Nothing is announced while the clan's tab is open, for a muted sender, or if the player has
  // opted out of mentions.
  if (_chatState.Get() == ChatState::CLAN || !message.mentions || !message.requestor ||
      App::ChatController().BanList().IsBanned(message.requestor->publicID) ||
      App::Get<NotificationManager>().MentionOptOut())
    return;
  if (std::ranges::count(*message.mentions, App::UserProfile().PublicId()) > 0)
    App::GameEventsController().ChatMention(message.requestor->name, message.message);
}

// The answer comes back as a message of the clan's room, which removes the application.
void MessagesController::AnswerApplication(UniqueId applicant, bool approve) {
  const auto& clans = App::UserProfile().PlayerClan();
  // A full clan stops an approval before any request is made. Declining is still possible.
  if (approve && clans && clans->Clan && clans->Clan->membershipCount >= App::Clan().MaxMembers()) {
    return App::GameEventsController().PlainTextPrompt(
        LocalizationKey("clans.join.full").GetLocalized());
  }
  App::Claim<bool>(this, {.id = fmt::format("application {}", applicant),
                          .request =
                              [=] {
                                // The applicant and the answer are captured by value, so the
                                // request does not depend on this function's parameters still
                                // existing.
                                return App::ApproveOrDenyMembershipApplication(
                                    App::UserProfile().ClanId(), applicant, approve);
                              },
                          // The applicant may have joined another clan.
                          .failed =
                              [] {
                                App::GameEventsController().PlainTextPrompt(
                                    LocalizationKey("clans.refused").GetLocalized());
                                // The refusal may mean that the clan data held here is out of
                                // date.
                                App::UpdatePlayerClan();
                              }});
}
