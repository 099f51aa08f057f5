#include "app/scenes.h"
#include "battle/records/battle_profile.h"
#include "match/leave_battle.h"
#include "support/game/battle_test.h"

namespace {

struct OfflinePayTest : BattleTest {
  auto Belongings() {
    const User::BattleStats& stats = Profile().Stats();
    return std::vector{Profile().SoftCurrency(),
                       Profile().HardCurrency(),
                       Profile().TotalTechPoints(),
                       Profile().LeagueScore(),
                       stats.Battles,
                       stats.Wins,
                       stats.Loses,
                       stats.Score};
  }
};

TEST_F(OfflinePayTest, TheServerPaysWhatTheResultsHaveShown) {
  const auto before = Belongings();
  EnterBattle();
  Own().UserProfile()->Stats().AddCollected(MapItemType::SoftCurrencyItem);
  Own().UserProfile()->Stats().AddCollected(MapItemType::HardCurrencyItem);
  for (const Ref<TankController>& bot : Session().ValidBotControllers())
    bot->InflictDamage(bot->MaxEnergy(), Own(), {}, false, false, true);
  RunClockOut(*this);
  const auto shown = Belongings();
  EXPECT_GT(shown.front(), before.front());
  EXPECT_GT(shown.back(), before.back());

  LeaveBattle();
  Settle();
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

}  // namespace
