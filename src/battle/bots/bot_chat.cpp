/*
 * Meets about one in ten good luck messages with the same wish, posted under the bot's id by a
 * coroutine that first waits one to three seconds on the host component.
 */
#include "battle/bots/bot_chat.h"

#include "battle/modes/chat_phrases.h"
#include "battle/records/messages.h"
#include "engine/math/random.h"

namespace {

constexpr int16_t kGoodLuck = std::to_underlying(InGameChatMessageType::Good_Luck);
constexpr float kAnswerChance = 0.1f;

Routine WishGoodLuck(int16_t botId, Controller::PostMessage post) {
  co_await Seconds{Random::Shared().Range(1.f, 3.f)};
  post({.senderId = botId, .type = kGoodLuck});
}

}  // namespace

const BotChatHandlerPtr& NullBotChatHandler::Instance() {
  static const BotChatHandlerPtr kInstance = std::make_shared<NullBotChatHandler>();
  return kInstance;
}

void SimpleBotChatHandler::OnChatMessageReceived(Component& host, int16_t botId,
                                                 const TankNetwork::ChatMessage& message,
                                                 Controller::PostMessage post) const {
  // The type is tested first, so other messages use up no draw of the shared generator.
  if (message.type == kGoodLuck && Random::Shared().Value() <= kAnswerChance)
    host.Start(WishGoodLuck(botId, std::move(post)));
}
