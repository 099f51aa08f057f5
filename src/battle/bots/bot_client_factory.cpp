#include "battle/bots/bot_client_factory.h"

#include "battle/seat.h"
#include "battle/tank/tank_controller.h"

std::shared_ptr<BattleParticipant> BaseBotClientFactory::CreateClient() {
  return std::make_shared<BattleParticipant>(botProfile, UniqueId(), UniqueId(), controller, true);
}

BotClientManager& BotClientManager::Instance() { return Seat<BotClientManager>::Current(); }
