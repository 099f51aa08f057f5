// The identity of a bot, and its equipment besides the tanks.
#pragma once

#include "battle/bots/bot_chat.h"
#include "battle/bots/bot_setting.h"

// A bot that is ready to be put into the match.
struct NewBot {
  std::shared_ptr<TankNetwork::BattleProfile> profile;  // Null when none could be made.
  BotChatHandlerPtr chat = NullBotChatHandler::Instance();
  float exp = 0;  // The exponent that was used for the bot's last tank.
};

namespace BotProfiles {

using Tanks = std::vector<std::shared_ptr<TankItem>>;
using Ranks = std::vector<Def<RankData>>;
using Commanders = std::vector<HandlerResponses::Metagame::CommanderRoleResult>;

// The rank that unlocks the highest of the tanks, and the three major ones after it.
Ranks GetRandomRankData(const Tanks& tanks);
NewBot NameOffline(const BotSetting& setting, GameTeam team, Tanks tanks);
// Some bots get a name with a clan and a flag. Those also chat.
NewBot NameOnline(const BotSetting& setting, GameTeam team, Tanks tanks, const Ranks& ranks);

// A defence card into slot 0 and a support card into slot 1, as the driver expects them.
void DealCards(TankNetwork::BattleProfile& bot, const BotSetting& setting, bool listedOnly);
void DealAmmo(TankNetwork::BattleProfile& bot, const TankNetwork::MatchConfig& config);

Commanders CommandersOfRank(const Def<RankData>& rank);
// Draws one commander at most.
Commanders PveAddCommander(std::span<const TankNetwork::MatchBotConfig::BotWeight> weights);
// Puts the first three commanders into every tank.
void SetCommanders(TankNetwork::BattleProfile& bot, Commanders commanders);

}  // namespace BotProfiles
