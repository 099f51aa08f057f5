// The battles of the points war: so many a day, and a few more for gems.
#include "local_server/features/points_war/content.h"
#include "local_server/features/points_war/points_war.h"
#include "local_server/world/hooks.h"
#include "metagame/records/events/integral_war.h"
#include "metagame/records/user/user_state.h"

namespace LocalServer {
namespace {

// The battles left, the purchases made today and the time of the last refill.
struct Warrior {
  static constexpr char kKey[] = "pointsWarBattles";
  HandlerResponses::IntegralWarData counts;
  FIELDS(counts)
};

const WarBattles& BattleRules() { return ContentOf<PointsWarContent>().battles; }

HandlerResponses::IntegralWarData& CountsOf(Ledger& ledger) {
  HandlerResponses::IntegralWarData& counts = ledger.State<Warrior>().counts;
  // Calendar days are compared, so the refill comes with the first access after midnight, not 24
  // hours later.
  if (counts.freeUpdateTime.Date() != ledger.now.Date())
    counts = {std::max(counts.battleNum, BattleRules().free), 0, ledger.now};
  return counts;
}

Json Answer(Ledger& ledger) {
  return WriteJson(HandlerResponses::IntegralWarServerData{CountsOf(ledger)});
}

Json BuyBattles(Ledger& ledger, const Json&) {
  auto& counts = CountsOf(ledger);
  // CountsOf has already reset the number if a new day began, so the limit holds per day.
  if (counts.buyNum >= BattleRules().purchases) throw Refusal{"no more battles are sold today"};
  Ledger::Take(ledger.user.hardCurrency, BattleRules().price);
  ++counts.buyNum;
  counts.battleNum += BattleRules().perPurchase;
  return Answer(ledger);
}

const Routes kWarRoutes("metagame.userHandler",
                        {{"getIntegralWar",
                          Booked([](Ledger& ledger, const Json&) { return Answer(ledger); })},
                         {"buyIntegralWar", Booked(BuyBattles)}});

const OnUserAnswer kListWar(
    [](Ledger& ledger, Json& answer) {
      const Period season = ContentOf<PointsWarContent>().Season(ledger.now);
      const HandlerResponses::UserPlayingMode mode{.modeId = IdOf(BattleRules().mode),
                                                   .isRotative = true,
                                                   .startDate = season.start,
                                                   .endDate = season.end,
                                                   .freeBattleNum = BattleRules().free,
                                                   .limitBuyBattleNum = BattleRules().purchases,
                                                   .buyBattleNumPrice = BattleRules().price,
                                                   .buyBattleNum = BattleRules().perPurchase};
      // The user is taken out, extended and set back, so modes that are already listed remain.
      Json user = answer["user"];
      Json::Array modes = user["playModes"].Items();
      modes.push_back(WriteJson(mode));
      user.Set("playModes", std::move(modes));
      answer.Set("user", std::move(user));
    },
    1);

constexpr std::string_view kWarBattle = "pointsWarBattle";

const OnEntryReturned kGiveBattleBack([](Ledger& ledger, const Json& stake) {
  // Adds 1 if the stake carries the mark and 0 otherwise, so entries to other battles change
  // nothing. CountsOf refills first: a battle begun yesterday and returned today comes on top of
  // the free ones.
  CountsOf(ledger).battleNum += stake[kWarBattle].AsBool();
});
const OnEntryTakenAgain kTakeBattleAgain([](Ledger& ledger, const Json& stake) {
  CountsOf(ledger).battleNum -= stake[kWarBattle].AsBool();
});

}  // namespace

Seating SeatingForWarBattle(Ledger& ledger) {
  // A reference into the saved state, so the decrement below is what books the battle.
  int& left = CountsOf(ledger).battleNum;
  if (left < 1) throw Refusal{"no battles of the points war are left today"};
  --left;
  // The mark in the stake lets the handlers above give this battle back or take it again, so all
  // three must use the same key.
  return {.stake = Json::Object{{std::string(kWarBattle), true}}};
}

}  // namespace LocalServer
