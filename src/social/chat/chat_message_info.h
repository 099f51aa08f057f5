#pragma once

#include "core/types/clan_badge_info.h"
#include "social/chat/chat_message.h"

// One message as the chat's lists show it. For a notice that the clan has a new owner, the sender
// is that owner.
struct ChatMessageInfo {
  UniqueId messageId;
  DateTime timestamp;
  std::string playerName;
  UniqueId requestorPublicID;
  UniqueId playerPublicID;  // The subject of a notice.
  UniqueId flagID, rankID;
  bool isPrime = false;
  std::optional<std::string> legionName;  // None for a sender without a clan.
  UniqueId clanID;
  ClanBadgeInfo clanBadgeInfo;
  std::string message;
  ChatMessageType type = ChatMessageType::Normal;
  bool showDialog = false;    // The player may answer this application to the clan.
  bool hideClanInfo = false;  // Everybody in the list has the same clan.
  bool isVip = false;
  int vipLevel = 0;
  bool isVipHide = false;
  UniqueId teamId;
  int teamTier = 0, teamMemberCount = 0, teamMessageIndex = 0;
};

// Whether the message is a notice about an event in the clan.
bool IsClanEvent(ChatMessageType type);
