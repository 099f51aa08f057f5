// How the session's record of a bot is made. The session itself registers its bots directly.
#pragma once

#include "battle/session/participant.h"
#include "core/types/game_mode.h"

class IBotClientFactory {
 public:
  virtual ~IBotClientFactory() = default;
  virtual std::shared_ptr<BattleParticipant> CreateClient() = 0;
  virtual void InitTankController(bool isOffline) = 0;
};

class BaseBotClientFactory : public IBotClientFactory {
 public:
  std::shared_ptr<BattleParticipant> CreateClient() override;
  void InitTankController(bool isOffline) override {}

  TankNetwork::GameMode currentMode{};
  std::shared_ptr<TankNetwork::BattleProfile> botProfile;
  Ref<TankController> controller;
};

class BotClientManager : public Tracked {
 public:
  // The scene's factory, else a default one without a bot.
  static BotClientManager& Instance();

  BaseBotClientFactory defalutClientFactory;
};
