// The bounty war's battles in real rooms, with what the war lends.
#include "app/menu_flags.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "data/tanks/tank_item.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "events/championship/championship_content.h"
#include "events/championship/championship_data.h"
#include "events/championship/rankings/championship_battle_ranking_window.h"
#include "garage/level_select/level_select_controller.h"
#include "local_server/features/championships/championships.h"
#include "match/hud/game_hud.h"
#include "match/start_battle_controller.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"
#include "support/game/holdings.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

using HandlerResponses::BountyItemType;

// Signs a veteran up for the war and takes him through whole battles against a hosted room. A
// failed ASSERT in a helper leaves just that helper, and the test itself goes on.
class BountyWarBattlesTest : public AppWithRoomsTest {
 protected:
  ChampionshipManager& Championships() { return App::ChampionshipManager(); }
  // Asks the manager on each call, so that a war replaced by newer data is not held on to.
  std::shared_ptr<ChampionshipData> War() { return Championships().BountyWarChampionship(); }

  void Buy(const auto& suits, size_t index) {
    const int before = static_cast<int>(War()->battleInfo->stock.size());
    ASSERT_TRUE(Championships().BountyWarBuySuit(War()->id, IdOf(suits.at(index))));
    // The purchase has arrived once the stock has grown. Callers can then take stock.back() for
    // the new item.
    ASSERT_TRUE(PlayWithRooms([&] { return std::ssize(War()->battleInfo->stock) > before; }));
  }

  void EnterWar() {
    SignInAs(LocalServer::ReadyPlayer::Veteran());
    // The gems are set before Resync, so that the client has them when the war appears.
    EditPlayer([](Json& player) { player.Set("hardCurrency", 1000); });
    Resync();
    ASSERT_TRUE(PlayWithRooms([&] { return War() != nullptr; }));
    bool ended = false;
    Championships().SignUpPlayerInChampionship(War(), [&] { ended = true; });
    ASSERT_TRUE(PlayWithRooms([&] { return ended; }));
  }
  // The banner's button leads to the preparation page, and the button there asks for the battle.
  // If the round's matches are already played, that second tap brings up the retry window instead.
  void GoToBattle() {
    App::ScreenManager()->ShowScreen(Screens::LevelSelection);
    ui::Get<LevelSelectController>()->BountyWarChampionshipSelected();
    PlayFor(1);
    const auto levels = ui::Get<LevelSelectController>();
    ui.Tap(levels, "_bountyWarBanner.place/_championshipBattleButton");
    PlayFor(1);
    ui.Tap(levels, "_bountyWar.battleButton");
    PlayFor(1);
  }
  void AwaitBattle() {
    ASSERT_TRUE(PlayWithRooms([] {
      // Being in the battle state is not enough: the tanks must have spawned and input must be
      // accepted.
      return App::State() == App::AppState::Battle && !App::IsLoading() &&
             Session().SpawnedOnClient().size() >= 7 && !Session().StopRegisteringInputs();
    }));
  }
  void EndBattle() {
    // The room winds its clock up when the match begins.
    ASSERT_TRUE(PlayWithRooms([&] {
      // This is tried on each poll until the client sees the end of the match, because the room
      // may not have a world or a status yet.
      if (!Session().IsMatchOver() && !hosted->Worlds().empty())
        InRoom([] {
          // Inside InRoom, Session() is the room's; outside it is the client's. A clock that reads
          // 100 or more is left alone.
          if (const auto& status = Session().Status(); status && status->CurrentTime() < 100)
            status->SetGameTime(1);
        });
      return Session().IsMatchOver();
    }));
    ASSERT_TRUE(PlayWithRooms(
        [&] { return ui.Visible(GameHud::Find(), "_timeoutScreen/_continueButton"); }));
    PlayFor(4);
    TapThroughResults(*this);
    // Waits for the room to empty as well, so that the comparison with the server's books comes
    // after the battle is over on both sides.
    ASSERT_TRUE(
        PlayWithRooms([&] { return App::State() == App::AppState::Menus && hosted->IsEmpty(); }));
    Settle();
    PlayFor(3);
  }

  // Made from the fixture's world, which the base class has already built.
  ui::Driver ui{world};
};

TEST_F(BountyWarBattlesTest, ABattleIsFoughtWithTheLentTroopAndCountsTwice) {
  EnterWar();
  Buy(War()->Extend()->StoreDroneDatas, 0);
  // The drone goes to slot 0, and so it is looked for on the first tank of the battle card.
  War()->Equip(BountyItemType::Drone, 0, War()->battleInfo->stock.back().uniqueId);
  Buy(War()->Extend()->StoreAmmoDatas, 0);
  Championships().BountyWarSetIsDouble(War()->id, true);
  PlayFor(2);
  ASSERT_TRUE(War()->battleInfo->isDouble);

  // Read after both purchases, so that the double battle's price is the only difference left to
  // explain.
  const int gems = Profile().HardCurrency(), price = War()->DoubleCost();
  EXPECT_GT(price, 0);
  GoToBattle();
  AwaitBattle();
  ASSERT_TRUE(Session().BountyWarChampionshipEntry);
  // The card that the battle uses has to carry the war's three tanks, in the order of their slots,
  // and not those of the player's own garage.
  const User::Profile& card = Session().LocalController()->UserProfile()->Profile();
  ASSERT_EQ(card.EquippedTanks().size(), 3);
  for (int slot = 0; slot < 3; ++slot)
    EXPECT_EQ(card.EquippedTanks()[slot]->UniqueId(), War()->ActivateTanks()[slot]->UniqueId());
  EXPECT_TRUE(card.EquippedTanks()[0]->EquippedDrone());
  // The shells bought above arrive as 30 rounds.
  EXPECT_EQ(card.Ammo().ValueOr(Catalogue::Current().ammo.Get(BountyWar::kAmmoSort[0])), 30);
  EXPECT_TRUE(PlayWithRooms(
      [&] { return ui.Visible(GameHud::Find(), "_scoresWindow/_bountyWarWinningDisplay"); }));
  ui.Picture("bounty_war_battle");

  EndBattle();
  EXPECT_EQ(ui::Get<LevelSelectController>()->Current(), LevelSelectController::Mode::BountyWar);
  EXPECT_EQ(Profile().HardCurrency(), gems - price);
  const std::vector<int> scores = Championships().BountyWarPlayerScores();
  server->Transact([&](LocalServer::Transaction& transaction) {
    const auto seat = LocalServer::SeatOf(transaction, kPlayer, "bountyWar");
    // The server keeps the first round at index 0. One battle has been fought, so there is one
    // entry in each list, marked as double, and its score is what the client shows.
    const LocalServer::RoundResults& results = seat.contestant->rounds[0];
    EXPECT_EQ(results.scores, scores);
    EXPECT_EQ(results.doubles, std::vector<bool>{true});
    EXPECT_EQ(seat.contestant->loadout.doubleNum, 1);
  });
  EXPECT_EQ(War()->battleInfo->doubleNum, 1);
  // What the player owns must be the same on the client and on the server.
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
}

TEST_F(BountyWarBattlesTest, ARetryReplacesTheWorstBattleAndIsPaidOnce) {
  EnterWar();
  server->Transact([&](LocalServer::Transaction& transaction) {
    // Three matches complete the round. The middle one is the worst, with no score and five
    // deaths, so it is the one a retry should replace.
    auto& results = LocalServer::SeatOf(transaction, kPlayer, "bountyWar").contestant->rounds[0];
    results.scores = results.kills = {2, 0, 3};
    results.deaths = {1, 5, 1};
    results.doubles = {false, false, false};
  });
  // The books were changed behind the client's back, so it has to ask for them.
  Championships().RefreshChampionshipEntry();
  PlayFor(2);
  ASSERT_TRUE(Championships().BountyWarPlayerMatchesCompleted());
  const int gems = Profile().HardCurrency(), price = Championships().BountyWarRetryCost();
  EXPECT_GT(price, 0);
  GoToBattle();
  PlayFor(1);
  ui.Picture("bounty_war_retry");
  const auto window = BountyWarBattleRankingPopup.Get();
  // Tapped twice on purpose: the gems counted after the battle show a single payment.
  ui.Tap(window, "_hcCost");
  ui.Tap(window, "_hcCost");
  AwaitBattle();
  EndBattle();
  EXPECT_EQ(Profile().HardCurrency(), gems - price);
  const std::vector<int> scores = Championships().BountyWarPlayerScores();
  server->Transact([&](LocalServer::Transaction& transaction) {
    const auto seat = LocalServer::SeatOf(transaction, kPlayer, "bountyWar");
    // The new score takes the place of the old one, so both sides still list the same matches.
    EXPECT_EQ(seat.contestant->rounds[0].scores, scores);
    // The replaced score of 0 is kept apart as burnt.
    EXPECT_EQ(seat.contestant->rounds[0].burntScores, std::vector<int>{0});
    // Index 1 held the five deaths; fewer now mean that the new battle took that very place.
    EXPECT_LT(seat.contestant->rounds[0].deaths[1], 5);
  });
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
}

}  // namespace
