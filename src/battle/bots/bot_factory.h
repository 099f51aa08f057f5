#pragma once

#include "battle/bots/ai_controller.h"

// Gives a bot's tank its driver.
namespace BotFactory {

AIController& AddOfflineBot(TankController& tank);
// The driver of the mode, at a level drawn with `exp`.
AIController& AddBot(TankController& tank, GameMode mode, float exp, BotChatHandlerPtr chat);
// "Easy", "Medium" or "Hard"; any other name stands for `Dummy`.
AIController& AddPveBot(TankController& tank, BotChatHandlerPtr chat, std::string_view difficulty);

// The larger `exp`, the easier the bots.
BotDifficulty GetBotDifficulty(float exp);

}  // namespace BotFactory

namespace BotFlagAbTestHelper {

// For a bot that meets a player with this flag; none while the test is off.
Def<FlagData> GetBotFlag(const Def<FlagData>& userFlag);
// None for a flag without enemies.
Def<FlagData> GetEnemyFlag(const Def<FlagData>& userFlag);

}  // namespace BotFlagAbTestHelper
