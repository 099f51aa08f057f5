#include "support/game/battle_test.h"

#include "app/scenes.h"
#include "battle/battle_random.h"
#include "battle/modes/game_status.h"
#include "data/modes/play_data.h"

void BattleTest::EnterBattle(std::string_view play, TankNetworkManager::Deck cards) {
  BattleRandom::Current().Reseed(1);
  Session().StartOfflineClient(
      TankNetwork::MatchInfo(IdOf(Catalogue::Current().Find<PlayData>(play))), std::move(cards));
  ASSERT_TRUE(PlayUntil([] { return Session().LocalController() != nullptr; }));
  Settle();
}

void RunClockOut(AppTest& test) {
  Session().Status()->EndGame(0);
  EXPECT_TRUE(test.PlayUntil([] { return Session().IsMatchOver(); }));
}
