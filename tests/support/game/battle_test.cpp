/*
 * Brings a test into an offline battle and out of it again. Entering seeds the battle's generator
 * and waits for the player's own controller. Leaving ends the game, waits for the match to be
 * over, and then taps through whichever result popups appear until an exit has been tapped.
 */
#include "support/game/battle_test.h"

#include "app/scenes.h"
#include "battle/battle_random.h"
#include "battle/modes/game_status.h"
#include "data/modes/play_data.h"
#include "engine/canvas/controls/button.h"
#include "match/hud/game_hud.h"
#include "support/engine/hand.h"
#include "support/ui/ui_driver.h"

void BattleTest::EnterBattle(std::string_view play, TankNetworkManager::Deck cards) {
  // The seed is set before the session starts, so that the battle's own draws repeat from run to
  // run.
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

void TapThroughResults(AppTest& test, const std::function<void()>& beforeLeaving,
                       const std::function<void()>& onFeedback) {
  World& world = World::Current();
  const ui::Driver ui(world);
  const Ref<GameHud> hud = GameHud::Find();
  const auto isReady = [&](std::string_view name) {
    // The button is looked up only once its part is visible.
    return ui.Visible(hud, name) && ui.Get<Button>(hud, name).Interactable();
  };
  const auto tap = [&](std::string_view name) {
    // Half a second of game time passes before each tap, and the part is looked up after it, where
    // it then stands.
    const GameTime settled = Time::Now() + 0.5f;
    EXPECT_TRUE(test.PlayUntil([&] { return Time::Now() >= settled; }));
    Hand(world).Tap(ui.Part(hud, name));
  };
  tap("_timeoutScreen/_continueButton");
  // The last two leave the battle.
  const std::vector<std::string> buttons{"_tournamentFeedback/Continue",
                                         "_bountyWarResult/_continueButton",
                                         "_oKButton",
                                         "_vipTutorialButton",
                                         "_goOnButtonGo",
                                         "_upgradeButtonGo"};
  // Points at "_goOnButtonGo", the fifth of six. The loop goes on while the button tapped last
  // stands before it, and so ends after a tap on either exit.
  const auto exits = buttons.end() - 2;
  for (auto ready = buttons.begin(); ready < exits;) {
    ASSERT_TRUE(test.PlayUntil([&] {
      // The first ready name in the list wins, so a popup goes before an exit. With "_oKButton"
      // and "_upgradeButtonGo" both ready, the former is tapped and the search starts over.
      ready = std::ranges::find_if(buttons, isReady);
      return ready != buttons.end();
    }));
    if (ready >= exits && beforeLeaving) beforeLeaving();
    // Only the first name belongs to the tournament's feedback.
    if (ready == buttons.begin() && onFeedback) onFeedback();
    tap(*ready);
  }
  // A VIP offer may stand in the way.
  const GameTime left = Time::Now() + 1.0f;
  EXPECT_TRUE(test.PlayUntil([&] { return Time::Now() >= left; }));
  // The hud is looked up anew, because the exit may have ended the one found at the start.
  if (GameHud::Find() && ui.Visible(GameHud::Find(), "_offersController/_offerOld"))
    Hand(world).Tap(ui.Part(GameHud::Find(), "_offersController/Decline"));
}
