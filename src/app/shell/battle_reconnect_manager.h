#pragma once

#include <string>

#include "app/managers.h"
#include "core/definitions/def.h"
#include "data/fwd.h"

// Stores on the device, for each player, which online battle was entered last and when. It only
// records and announces; it rejoins nothing.
class BattleReconnectManager final : public Component {
 public:
  // Raised with "host:port" in the menus while that battle may still be running, as soon as it has
  // a listener.
  Event<const std::string&> BattleReconnectEvent;

  bool ThereIsOnGoingBattle() const;

  static std::string GetLastBattlePortKey() { return KeyOf("lastBattlePortKey"); }
  static std::string GetLastBattleHostKey() { return KeyOf("lastBattleHostKey"); }
  static std::string GetLastBattleTimestampKey() { return KeyOf("lastBattleTimestampKey"); }
  static std::string GetLastBattleSecsDurationKey() { return KeyOf("lastBattleSecsDurationKey"); }

 private:
  static std::string KeyOf(std::string_view name);

  void OnCreated() override;
  void OnBattleSceneLoaded(const Def<PlayData>& data);
  void OnMenusLoaded();
  void OnPlayerWithdraw();
  Routine FollowHud();
  Routine Announce();

  RoutineHandle _waiting;  // For the HUD in a battle, and for a listener in the menus.
};
