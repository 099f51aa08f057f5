#pragma once

#include <optional>

#include "app/managers.h"
#include "engine/time/date_time.h"
#include "metagame/records/events/integral_war.h"
#include "metagame/records/fwd.h"

// The points war.
class IntegralWarManager final : public Component {
 public:
  // When the tokens of the war run out; none while that is not known.
  std::optional<DateTime> TokenExpireDate() const;

  struct Config {
    int freeBattleNum = 0, limitBuyBattleNum = 0, buyBattleNumPrice = 0, buyBattleNum = 0;
  };

  // Whether the points war can be entered. Every entry to it stays hidden while this is false.
  static bool IsAvailable();

  // Raised after a purchase of battles, and after the player's counts have been fetched.
  Event<> BuyBattleCountScueess, RefreshPlayerData;

  void CopyTo(const HandlerResponses::UserPlayingMode& mode);
  bool IntegralWarActive() const;
  // The time that is left; zero while it does not run.
  TimeSpan IntegralWarDuration() const;
  bool IntegralWarCanBuyNum() const {
    return IntegralWarActive() && integralWarUserData.buyNum < integralWarConfig.limitBuyBattleNum;
  }
  void GetGetIntegralWarData();
  void BuyIntegralWarBattleCount();

  Config integralWarConfig;
  HandlerResponses::IntegralWarData integralWarUserData;
};

namespace App {

inline ::IntegralWarManager& IntegralWarManager() { return Get<::IntegralWarManager>(); }

}  // namespace App
