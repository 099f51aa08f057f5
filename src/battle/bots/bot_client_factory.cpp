/*
 * Builds a participant record from the factory's stored profile and controller, and fetches the
 * manager through the current implementation.
 */
#include "battle/bots/bot_client_factory.h"

#include "battle/current_implementation.h"
#include "battle/tank/tank_controller.h"

std::shared_ptr<BattleParticipant> BaseBotClientFactory::CreateClient() {
  return std::make_shared<BattleParticipant>(botProfile, UniqueId(), UniqueId(), controller, true);
}

BotClientManager& BotClientManager::Instance() {
  return CurrentImplementation<BotClientManager>::Get();
}
