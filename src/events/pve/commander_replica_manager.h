#pragma once

#include "app/managers.h"
#include "engine/canvas/fwd.h"
#include "engine/storage/asset.h"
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

  // Whether the campaigns can be entered. Every entry to them stays hidden while this is false.
  static bool IsAvailable();
  // The event that runs now, else the next one to start; null when there is neither.
  const HandlerResponses::Pve::PveEvent* GetActivePveEvent() const;
  // The pictures of that event's commander and of the commander's fragment; empty without one.
  Asset<Sprite> ActiveEventPicture() const;
  Asset<Sprite> ActiveEventFragment() const;
  // Whether the campaigns forbid this card.
  bool IsLimit(UniqueId cardId) const;
  // The price of the next purchase of attempts.
  int CostPrice() const;

  void RefreshMetadata();
  void BuyTimes(int price);

  // Raised after attempts have been bought.
  Event<> CommanderReplicaBuyTimesEvent;
  HandlerResponses::Pve::PveInfo pveInfo;

  // Who is chosen for the next battle of a campaign; else empty.
  UniqueId CommanderId, CommanderStageId;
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
