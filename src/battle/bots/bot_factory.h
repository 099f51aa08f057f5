#pragma once

#include "battle/bots/ai_controller.h"

// Gives a bot's tank its driver.
namespace BotFactory {

AIController& AddOfflineBot(TankController& tank);
// Adds the driver for the mode. `exp` influences its level as in `GetBotDifficulty`.
AIController& AddBot(TankController& tank, GameMode mode, float exp, BotChatHandlerPtr chat);
// "Easy", "Medium" or "Hard"; any other name stands for `Dummy`.
AIController& AddPveBot(TankController& tank, BotChatHandlerPtr chat, std::string_view difficulty);

// Draws a level: the larger `exp`, the weaker the bots.
BotDifficulty GetBotDifficulty(float exp);

}  // namespace BotFactory

namespace BotFlagAbTestHelper {

// The flag for a bot that meets a player with this flag; none while the A/B test is off.
Def<FlagData> GetBotFlag(const Def<FlagData>& userFlag);
// The flag of one of this flag's enemies; none if it has no enemies.
Def<FlagData> GetEnemyFlag(const Def<FlagData>& userFlag);

}  // namespace BotFlagAbTestHelper
