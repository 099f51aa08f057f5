#pragma once

#include <string>

#include "app/managers.h"
#include "battle/records/kept_place.h"
#include "core/definitions/def.h"
#include "data/fwd.h"

// Stores on the device, for each player, which online battle was entered last and when. It only
// records and announces; `WayBack` leads into that battle.
class BattleReconnectManager final : public Component {
 public:
  // Raised with "host:port" in the menus while that battle may still be running, as soon as it has
  // a listener.
  Event<const std::string&> BattleReconnectEvent;

  bool ThereIsOnGoingBattle() const;
  // The last online battle, until the player has seen its end.
  std::optional<TankNetwork::KeptPlace> UnseenBattle() const;
  void ForgetUnseenBattle();
  // "host:port", or empty once the player has withdrawn.
  std::string RoomOfLastBattle() const;
  // The player doesn't go back. The battle may still pay him.
  void OnPlayerWithdraw();

  // The stored settings are kept for each player.
  static std::string KeyOf(std::string_view name);
  static std::string GetLastBattlePortKey() { return KeyOf("lastBattlePortKey"); }
  static std::string GetLastBattleHostKey() { return KeyOf("lastBattleHostKey"); }
  static std::string GetLastBattleTimestampKey() { return KeyOf("lastBattleTimestampKey"); }
  static std::string GetLastBattleSecsDurationKey() { return KeyOf("lastBattleSecsDurationKey"); }

 private:
  void OnCreated() override;
  void OnBattleSceneLoaded(const Def<PlayData>& data);
  void OnMenusLoaded();
  Routine FollowBattle();
  Routine Announce();

  RoutineHandle _waiting;  // For the HUD in a battle, and for a listener in the menus.
};
