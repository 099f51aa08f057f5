#include "battle/bots/bot_factory.h"
#include "battle/bots/bot_rules.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/definition_host.h"
#include "data/tanks/tank_item.h"

namespace {

// Puts a new bot into the match. Null if the bot has no profile, or if there is no free spawn
// point.
TankController* PutIn(TankNetworkManager& session, const NewBot& bot) {
  TankController* tank = bot.profile ? session.InstantiateTank(bot.profile, false) : nullptr;
  if (!tank) return nullptr;
  tank->SetIsBot(true);
  if (session.OfflineMode()) session.SetupOfflineTank(*tank, true);
  session.Register({bot.profile, {}, {}, tank, true});
  return tank;
}

}  // namespace

void TankNetworkManager::ServerAddBot() {
  if (_firstClient) ServerAddBot(MakeMatchBot(_firstClient->UserProfile->Profile()));
}

// The bot is as strong as any other of this match, but has the player's name and tanks.
void TankNetworkManager::ServerAddBotFor(std::shared_ptr<User::Profile> player, GameTeam team) {
  if (!_firstClient) return;
  NewBot bot = MakeMatchBot(_firstClient->UserProfile->Profile());
  if (!bot.profile) return;
  const Deck deck = bot.profile->BattleDeck();
  bot.profile = GeneratePlayerUserProfile(std::move(player), team);
  bot.profile->BattleDeck() = deck;
  ServerAddBot(bot);
}

void TankNetworkManager::ServerAddBot(const NewBot& bot) {
  TankController* tank = PutIn(*this, bot);
  if (!tank) return;
  if (_offlineMode) {
    BotFactory::AddOfflineBot(*tank);
  } else if (IsPveMode()) {
    // Set before the spawn, since the tank's first state carries it.
    tank->SetAiDifficult(_matchInfo->BotConfig ? _matchInfo->BotConfig->difficulty : "Dummy");
    BotFactory::AddPveBot(*tank, bot.chat, tank->AiDifficult());
  } else {
    BotFactory::AddBot(*tank, GameRules()->Mode(), bot.exp, bot.chat);
  }
  Spawn(*tank);
}

std::shared_ptr<TankItem> TankNetworkManager::TankDataToItem(const Def<TankData>& data) {
  for (const std::shared_ptr<InventoryItem>& item : DefinitionHost::Current().Items()) {
    if (auto tank = std::dynamic_pointer_cast<TankItem>(item); tank && tank->Data() == data)
      return tank;
  }
  return data->CreateItem();
}

void TankNetworkManager::HanderServerAddBot() {
  if (!IsPveMode()) return ServerAddBot();
  if (!_firstClient) return;
  const GameMode mode = GameRules()->Mode();
  const NewBot bot = BotFactoryManager::GetAddBotRule(mode).CreateBattleProfile(
      _firstClient->UserProfile->Profile(), mode, *_matchInfo);
  if (TankController* tank = PutIn(*this, bot)) {
    BotFactory::AddBot(*tank, mode, bot.exp, bot.chat);
    Spawn(*tank);
  }
}

float TankNetworkManager::TankAverageTier() const {
  float sum = 0;
  for (const ClientPtr& client : ValidClients())
    sum += static_cast<float>(client->TankController->Tank()->Tier());
  return Count() == 0 ? 1 : sum / static_cast<float>(Count());
}
