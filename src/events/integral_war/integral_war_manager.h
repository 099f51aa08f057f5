#pragma once

#include <optional>

#include "app/managers.h"
#include "app/menus/feed.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/events/integral_war.h"
#include "metagame/records/fwd.h"

// The points war's battles: when they run, how many the player has left today, and the purchase of
// more. Its shop is in events/integral_shop/. See docs/points_war.md.
class IntegralWarManager final : public Component {
 public:
  using IntegralWarData = HandlerResponses::IntegralWarData;
  using CountsPtr = std::shared_ptr<HandlerResponses::IntegralWarServerData>;

  struct Config {
    int freeBattleNum = 0, limitBuyBattleNum = 0, buyBattleNumPrice = 0, buyBattleNum = 0;
    DateTime startDate, endDate;
    bool isRotative = false;
  };

  // Whether the points war can be entered. Every entry to it stays hidden while this is false.
  static bool IsAvailable() { return true; }

  // Raised after a purchase of battles, and after the player's counts have been fetched.
  Event<> BuyBattleCountScueess, RefreshPlayerData;

  // Takes the war's numbers and dates from the player's record, and fetches the counts.
  void CopyTo(const HandlerResponses::UserPlayingMode& mode);
  bool IntegralWarActive() const;
  // The time until the war ends; zero if it is not running.
  TimeSpan IntegralWarDuration() const;
  // Whether the player has a battle left, and the energy for it.
  bool IntegralWarCanInter() const;
  bool IntegralWarCanBuyNum() const;
  // The player level that opens the war.
  int LimitLevel() const;

  // Null until it has been fetched.
  const std::shared_ptr<IntegralWarData>& IntegralWarUserData() const { return _userData; }
  int BattleNum() const { return _userData ? _userData->battleNum : 0; }
  int BuyNum() const { return _userData ? _userData->buyNum : 0; }
  // When the free battles are renewed next.
  DateTime FreeUpdateTime() const;
  const Def<ModeData>& IntegralWarModeData() const { return _mode; }

  void GetGetIntegralWarData() { _counts.Refresh(); }
  void BuyIntegralWarBattleCount();

  Config integralWarConfig;

 private:
  void OnCreated() override;
  App::Feed<CountsPtr>::Options FeedOptions();
  void TakeCounts(const CountsPtr& counts);

  bool _hasConfig = false;
  Def<ModeData> _mode;
  std::shared_ptr<IntegralWarData> _userData;
  App::Feed<CountsPtr> _counts{FeedOptions()};
};

namespace App {

inline ::IntegralWarManager& IntegralWarManager() { return Get<::IntegralWarManager>(); }

}  // namespace App
