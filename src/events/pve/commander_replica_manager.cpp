#include "events/pve/commander_replica_manager.h"

#include "app/clock.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(CommanderReplicaManager);

void CommanderReplicaManager::RefreshMetadata() { Pending("the commanders' campaigns"); }

bool CommanderReplicaManager::StartNewCommanderBattle(AlerState place) const {
  Pending("the commanders' campaigns");
  return {};
}

bool CommanderReplicaManager::IsAvailable() {
  Pending("the commanders' campaigns");
  return false;
}

const HandlerResponses::Pve::PveEvent* CommanderReplicaManager::GetActivePveEvent() const {
  if (!Config) return nullptr;
  const HandlerResponses::Pve::PveEvent* next = nullptr;
  for (const HandlerResponses::Pve::PveEvent& event : Config->events) {
    if (event.isActive()) return &event;
    if (event.startDate > App::ServerTime() && (!next || event.startDate < next->startDate))
      next = &event;
  }
  return next;
}

Asset<Sprite> CommanderReplicaManager::ActiveEventPicture() const {
  Pending("the commanders' campaigns");
  return {};
}

void CommanderReplicaManager::ReadNewTip(AlerState place) { Pending("the commanders' campaigns"); }

Asset<Sprite> CommanderReplicaManager::ActiveEventFragment() const {
  Pending("the commanders' campaigns");
  return {};
}

bool CommanderReplicaManager::IsLimit(UniqueId cardId) const {
  Pending("the commanders' campaigns");
  return false;
}

int CommanderReplicaManager::CostPrice() const {
  if (!Config) return 0;
  const HandlerResponses::Pve::BattleInfo& rules = Config->battleInfo;
  return FloorToInt(rules.costHard * std::pow(rules.hardAdditionFactor, pveInfo.info.dailyBuyNum));
}

void CommanderReplicaManager::BuyTimes(int price) { Pending("the commanders' campaigns"); }
