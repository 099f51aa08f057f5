#pragma once

#include "metagame/records/chat/message.h"

// A message that has arrived. Making one gives a clan without a badge the badge that belongs to its
// id, and makes all texts of other people safe to show: without tags and control characters, and
// not too long.
struct ChatMessage {
  ChatMessage(std::string topic, ChatMessageObject message);

  std::string Topic;
  ChatMessageObject Message;
};
