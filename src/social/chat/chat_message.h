#pragma once

#include "metagame/records/chat/message.h"

// A message that has arrived. Making one gives a clan without a badge the badge that belongs to its
// id.
struct ChatMessage {
  ChatMessage(std::string topic, ChatMessageObject message);

  std::string Topic;
  ChatMessageObject Message;
};
