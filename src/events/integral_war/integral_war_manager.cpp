/*
 * Keeps the points war's configuration and the player's battle counts. CopyTo stores the
 * configuration and the mode, then refreshes a feed that asks the server for the counts of that
 * mode. When the feed changes, the counts are copied to _userData, from which the questions about
 * battles left and purchases are answered. A purchase brings new counts along the same way through
 * TakeCounts, without waiting for the feed.
 */
#include "events/integral_war/integral_war_manager.h"

#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/menus/gate.h"
#include "app/session.h"
#include "core/analytics/events/competition.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/progress/player_level_data.h"
#include "metagame/records/user/user_state.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(IntegralWarManager);

namespace {

// The pause after an outdated or failed answer, in seconds, before the counts are requested again.
constexpr double kLeastPause = 60;

// Both the feed and the purchase accept an answer only if it passes here. TakeCounts relies on
// this, as it reads the optional counts without a check.
bool HasCounts(const IntegralWarManager::CountsPtr& answer) {
  return answer && answer->integralWar.has_value();
}

// The renewal is due on the day after the last free update: an update on 5 May gives 6 May. A time
// that was never set gives an empty DateTime.
DateTime RenewalAfter(const HandlerResponses::IntegralWarData& counts) {
  return counts.freeUpdateTime.IsSet() ? counts.freeUpdateTime.Date().AddDays(1) : DateTime();
}

}  // namespace

App::Feed<IntegralWarManager::CountsPtr>::Options IntegralWarManager::FeedOptions() {
  return {.request = [this]() -> TaskPtr<CountsPtr> {
            // Without a mode there is nothing to ask for, so no request is made.
            if (!_mode) return nullptr;
            return App::GetMetagameHandlerClient().GetIntegralWarPlayerDataTask(IdOf(_mode));
          },
          .accepts = HasCounts,
          .expires =
              [this](const CountsPtr& counts) {
                return IntegralWarActive() ? RenewalAfter(*counts->integralWar) : DateTime();
              },
          .firstPause = kLeastPause};
}

void IntegralWarManager::OnCreated() {
  _counts.Changed.Bind(this, [this] {
    TakeCounts(_counts.Data());
    RefreshPlayerData.Raise();
    // Reported once for each war.
    const App::Gate activation("TRIGGERINTEGRALWARSTR");
    if (!IntegralWarActive() || !activation.IsOpen()) return;
    Analytics::TriggerIntegralWarThinkingLogEvent();
    // The gate stays closed until this war's end date, so a later war finds it open again.
    activation.CloseUntil(integralWarConfig.endDate);
  });
}

// Makes a copy of its own, so later changes to the answer's object do not reach _userData.
void IntegralWarManager::TakeCounts(const CountsPtr& counts) {
  _userData = std::make_shared<IntegralWarData>(*counts->integralWar);
}

void IntegralWarManager::CopyTo(const HandlerResponses::UserPlayingMode& mode) {
  integralWarConfig = {.freeBattleNum = mode.freeBattleNum,
                       .limitBuyBattleNum = mode.limitBuyBattleNum,
                       .buyBattleNumPrice = mode.buyBattleNumPrice,
                       .buyBattleNum = mode.buyBattleNum,
                       .startDate = mode.startDate.value_or(DateTime()),
                       .endDate = mode.endDate.value_or(DateTime()),
                       .isRotative = mode.isRotative};
  _hasConfig = true;
  // The mode must be set before the refresh below, since the request reads it. An unknown id gives
  // null, which also blocks entering and buying.
  _mode = mode.modeId ? Catalogue::Current().modes.Get(*mode.modeId) : nullptr;
  _counts.Refresh();
}

bool IntegralWarManager::IntegralWarActive() const {
  // One return for two cases: without a configuration the war is not active, and a war that is not
  // rotative is active whatever its dates say.
  if (!_hasConfig || !integralWarConfig.isRotative) return _hasConfig;
  const DateTime now = App::ServerTime();
  // The start itself is excluded and the end included.
  return integralWarConfig.startDate < now && now <= integralWarConfig.endDate;
}

TimeSpan IntegralWarManager::IntegralWarDuration() const {
  return IntegralWarActive() ? integralWarConfig.endDate - App::ServerTime() : TimeSpan();
}

bool IntegralWarManager::IntegralWarCanInter() const {
  // Until the counts have come, BattleNum is 0 and the answer is false. The war's dates are not
  // looked at here.
  return _mode && BattleNum() >= 1 && App::UserProfile().HasEnoughEnergy(_mode->EnergyCost());
}

bool IntegralWarManager::IntegralWarCanBuyNum() const {
  // With a limit of 3, a player who has bought 2 may buy once more, and one who has bought 3 may
  // not.
  return IntegralWarActive() && _userData && BuyNum() < integralWarConfig.limitBuyBattleNum;
}

int IntegralWarManager::LimitLevel() const {
  // Looked up by name and not through _mode, so the level is known before CopyTo has run. It is 0
  // if the mode or its level is missing.
  const Def<ModeData> mode = Catalogue::Current().Find<ModeData>("PointsWar");
  return mode && mode->UnlockedLevel() ? mode->UnlockedLevel()->Level() : 0;
}

DateTime IntegralWarManager::FreeUpdateTime() const {
  return _userData ? RenewalAfter(*_userData) : DateTime();
}

void IntegralWarManager::BuyIntegralWarBattleCount() {
  if (!_mode || !IntegralWarCanBuyNum()) return;
  // The price is fixed when the purchase starts. A configuration that arrives during the request
  // does not change what is deducted and reported.
  const int price = integralWarConfig.buyBattleNumPrice;
  App::Claim<CountsPtr>(
      this, {.id = "points war battles",
             .request =
                 [mode = IdOf(_mode)] {
                   return App::GetMetagameHandlerClient().BuyIntegralWarBattleCountTask(mode);
                 },
             .accepts = HasCounts,
             .pay =
                 [this, price](const CountsPtr& counts) {
                   // The counts are stored before the event is raised, so its listeners already
                   // read the new numbers.
                   TakeCounts(counts);
                   User::LocalProfile& player = App::UserProfile();
                   player.SetHardCurrency(player.HardCurrency() - price);
                   Analytics::BuyIntegralWarNumberThinkingLogEvent(price);
                   BuyBattleCountScueess.Raise();
                 }});
}
