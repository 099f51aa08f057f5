// There are two ways to make a bot: `MakeMatchBot` is the session's own, for all modes;
// `CreateBattleProfile` goes by rules, which the commanders' stages use.
#pragma once

#include "battle/bots/bot_profiles.h"

// For the running match and its first player.
NewBot MakeMatchBot(const User::Profile& firstPlayer);

class BaseBotNetworkRule {
 public:
  virtual ~BaseBotNetworkRule() = default;
  virtual GameMode ConfigMode() const { return GameMode::FreeForAll; }

  // No state is kept between calls, so one match cannot influence the next.
  NewBot CreateBattleProfile(const User::Profile& firstPlayer, GameMode mode,
                             const TankNetwork::MatchInfo& match) const;
};

class PVEAddBot final : public BaseBotNetworkRule {
 public:
  GameMode ConfigMode() const override { return GameMode::PVEBattle; }
};

namespace BotFactoryManager {

const BaseBotNetworkRule& GetAddBotRule(GameMode mode);

}  // namespace BotFactoryManager
