#pragma once

#include "core/types/clan_badge_info.h"
#include "social/chat/chat_message.h"

// One message as the chat's lists show it. The sender is the new owner in a notice of a clan that
// has changed hands.
struct ChatMessageInfo {
  UniqueId messageId;
  DateTime timestamp;
  std::string playerName;
  UniqueId requestorPublicID;
  UniqueId playerPublicID;  // Whom a clan notice is about.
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

// Whether it tells of something that has happened in the clan.
bool IsClanEvent(ChatMessageType type);
