#pragma once

#include "app/managers.h"
#include "metagame/records/events/pve.h"

// The commanders' campaigns against bots.
class CommanderReplicaManager final : public Component {
 public:
  // The places that mark a commander's event as new.
  enum class AlerState { ModeItem, MainMenuBattleButton };

  // The commander's first period; null when there is none.
  const HandlerResponses::Pve::PveEvent* GetPveEvent(UniqueId commanderId) const {
    if (!Config) return nullptr;
    const auto found = std::ranges::find(Config->events, commanderId,
                                         &HandlerResponses::Pve::PveEvent::commanderId);
    return found == Config->events.end() ? nullptr : &*found;
  }

  void RefreshMetadata();

  // Who is chosen for the next battle of a campaign; else empty.
  UniqueId CommanderId;
  // The player is on his way back from a battle of a campaign.
  bool isBattleBack = false;
  // Null until it has been fetched.
  std::shared_ptr<HandlerResponses::Pve::PveConfig> Config;
  // Whether an event runs whose mark at this place has not been read.
  bool StartNewCommanderBattle(AlerState place) const;
  void ReadNewTip(AlerState place);
  Event<> CommanderModeNewTip;
};

namespace App {

inline ::CommanderReplicaManager& CommanderReplicaManager() {
  return Get<::CommanderReplicaManager>();
}

}  // namespace App
