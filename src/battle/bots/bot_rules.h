// The two recipes for a bot: the session's own for all modes, and the rules, of which the
// commanders' stages use theirs.
#pragma once

#include "battle/bots/bot_profiles.h"

// For the running match and its first player.
NewBot MakeMatchBot(const User::Profile& firstPlayer);

class BaseBotNetworkRule {
 public:
  virtual ~BaseBotNetworkRule() = default;
  virtual GameMode ConfigMode() const { return GameMode::FreeForAll; }

  // A rule keeps nothing, so no match reaches into the next.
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
