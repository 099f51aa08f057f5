/*
 * Plays an offline battle until the clock runs out and checks that the results on screen, the
 * profile after the way home and the profile after a Resync agree. Belongings takes the snapshots
 * that are compared.
 */
#include "app/scenes.h"
#include "battle/records/battle_profile.h"
#include "data/progress/player_level_data.h"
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
  // Destroying all the bots makes sure that there is score to be paid.
  for (const Ref<TankController>& bot : Session().ValidBotControllers())
    bot->InflictDamage(bot->MaxEnergy(), Own(), {}, false, false, true);
  RunClockOut(*this);
  auto shown = Belongings();
  EXPECT_GT(shown.front(), before.front());
  EXPECT_GT(shown.back(), before.back());

  // The player leaves before the popup of his new level, so the garage pays its reward.
  LeaveBattle();
  Settle();
  // Places 0 and 1 are the soft and the hard currency in Belongings. Only these two are raised by
  // the level's reward.
  shown[0] += Profile().PlayerLevel()->Reward().softCurrency;
  shown[1] += Profile().PlayerLevel()->Reward().hardCurrency;
  EXPECT_EQ(Belongings(), shown);
  Resync();
  EXPECT_EQ(Belongings(), shown);
}

}  // namespace
