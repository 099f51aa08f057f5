// What travels through the chat: the messages, their JSON, and the names of the rooms.
#pragma once

#include "engine/base/expected.h"
#include "metagame/records/clans/clan.h"
#include "metagame/records/record.h"

// The numbers are those of the broker's other clients. Players send 1, 13, 14 and 17, the server
// the rest; nobody sends `TimeArrow`.
enum class ChatMessageType {
  Normal = 1,
  ClanUpdated = 4,
  ClanOwnerLeft,
  ClanOwnershipTransferred,
  MembershipCreated,
  MembershipApproved,
  MembershipDenied,
  MemberPromoted,
  MemberDemoted,
  MemberLeft,
  ClanWarOptIn,
  ClanWarOptOut,
  TimeArrow,
  MemberJoined,
  TeamRecruit,
  SyncBattleCall
};

struct ChatUserMetadata {
  UniqueId countryFlagId, rankId;
  int totalScore = 0;
  bool isPrime = false, isVip = false;
  int vipLevel = 0;
  bool isVipHide = false;
  FIELDS(countryFlagId, rankId, totalScore, isPrime, isVip, vipLevel, isVipHide)
};

struct ChatUserInfo {
  using Metadata = ChatUserMetadata;

  UniqueId PublicId() const { return publicID; }
  const std::string& Name() const { return name; }

  UniqueId publicID;
  std::string name;
  int ownershipCount = 0, membershipCount = 0;  // 1 for the owner, and for a member, of a clan.
  std::optional<ChatUserMetadata> metadata;
  FIELDS(publicID, name, ownershipCount, membershipCount, metadata)
};

struct ChatClanInfo {
  UniqueId publicID;
  std::string name;
  bool allowApplication = false, autoJoin = false;
  int membershipCount = 0;
  std::optional<HandlerResponses::Clans::Metadata> metadata;
  FIELDS(publicID, name, allowApplication, autoJoin, membershipCount, metadata)
};

struct ChatTeamRecruitInfo {
  UniqueId teamId;
  std::string version;  // Of the sender's application.
  int tier = 0, memberCount = 0, messageIndex = 0;
  FIELDS(teamId, version, tier, memberCount, messageIndex)
};

struct ChatMessageObject {
  using ChatMessageType = ::ChatMessageType;
  using UserInfo = ChatUserInfo;
  using ClanInfo = ChatClanInfo;
  using TeamRecruitInfo = ChatTeamRecruitInfo;

  ChatMessageType MsgType() const { return type; }

  UniqueId id;
  DateTime timestamp;
  std::string gameId;
  ChatMessageType type = ChatMessageType::Normal;
  std::optional<ChatClanInfo> clan;       // Of the sender, or the one that a notice is about.
  std::optional<ChatUserInfo> player;     // Whom a clan notice is about.
  std::optional<ChatUserInfo> newOwner;   // Of a clan that has changed hands.
  std::optional<ChatUserInfo> requestor;  // The sender, or who caused a clan notice.
  std::optional<ChatTeamRecruitInfo> teamRecruitInfo;
  std::string message;
  std::optional<std::vector<UniqueId>> mentions;
  FIELDS(id, timestamp, gameId, type, clan, player, newOwner, requestor, teamRecruitInfo, message,
         mentions)
};

// Anybody may have sent the text. The result is safe to show: its texts are clean, have no tags and
// are not too long.
Expected<ChatMessageObject> ReadChatMessage(std::string_view text);

struct ChatHistoryMessage {
  std::string payload, topic;
  FIELDS(payload, topic)
};

namespace ChatRoom {

// World, one for each language, one for each clan, and one for each clan war.
inline constexpr std::string_view kWorldTopic = "chat/velkrand/room/general";
std::string RegionalTopic(std::string_view language);
std::string ClanTopic(UniqueId clan);
std::string ClanWarTopic(std::string_view chatId);

}  // namespace ChatRoom
