// Whether, and what, a bot answers in the quick chat.
#pragma once

#include <memory>

#include "battle/input/controller.h"

class BotChatHandler {
 public:
  virtual ~BotChatHandler() = default;
  // If `host` is destroyed before the bot has answered, the answer is dropped.
  virtual void OnChatMessageReceived(Component& host, int16_t botId,
                                     const TankNetwork::ChatMessage& message,
                                     Controller::PostMessage post) const = 0;
};

using BotChatHandlerPtr = std::shared_ptr<const BotChatHandler>;

class NullBotChatHandler final : public BotChatHandler {
 public:
  static const BotChatHandlerPtr& Instance();
  void OnChatMessageReceived(Component&, int16_t, const TankNetwork::ChatMessage&,
                             Controller::PostMessage) const override {}
};

// Answers a wish of good luck now and then.
class SimpleBotChatHandler final : public BotChatHandler {
 public:
  void OnChatMessageReceived(Component& host, int16_t botId,
                             const TankNetwork::ChatMessage& message,
                             Controller::PostMessage post) const override;
};
