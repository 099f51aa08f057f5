// The championship's battles in real rooms: fought, left early, and fought again for gems.
#include "app/menu_flags.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "data/tanks/tank_item.h"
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

// Plays the client together with real rooms. A test signs up, starts a battle from the page, waits
// for it with AwaitBattle and ends it with EndBattle or by leaving. Both ways go through
// AwaitPage, which compares the client's scores with the server's after each battle.
class ChampionshipBattlesTest : public AppWithRoomsTest {
 protected:
  ChampionshipManager& Championships() { return App::ChampionshipManager(); }
  ChampionshipContent& Page() { return ui::Get<LevelSelectController>()->ChampionshipContent(); }

  // Leaves the player signed up in the championship of this tier, with its page open. Tiers count
  // from 1, and the list of championships from 0.
  void SignUp(int tier) {
    SignInAs(LocalServer::ReadyPlayer::Veteran());
    EditPlayer([&](Json& player) {
      Json::Array troop;
      // Takes the first tank of the tier, and the resize fills the other places with empty ids.
      // For tier 2 the troop is one tank of tier 2 and two empty places.
      for (const auto& tank : Profile().Inventory().Items<TankItem>())
        if (tank->Tier() == tier && troop.empty()) troop.push_back(tank->UniqueId());
      troop.resize(3, Json(UniqueId::Empty));
      player.Set("equippedTanks", troop);
      // An empty deck cannot hold a card that the championship bans.
      player.Set("battleDeck", Json::Array{});
    });
    Resync();
    PlayFor(1);
    bool ended = false;
    Championships().SignUpPlayerInChampionship(Championships().NormalChampionships().at(tier - 1),
                                               [&] { ended = true; });
    ASSERT_TRUE(PlayWithRooms([&] { return ended; }));
    ASSERT_TRUE(Championships().IsPlayerSigned());
    App::ScreenManager()->ShowScreen(Screens::LevelSelection);
    ui::Get<LevelSelectController>()->ChampionshipSelected();
    PlayFor(1);
  }
  // Waits until the battle can be played: the scene is loaded, at least seven have spawned on the
  // client and input is accepted. Ending or leaving sooner would act on a battle that is still
  // starting.
  void AwaitBattle() {
    ASSERT_TRUE(PlayWithRooms([] {
      return App::State() == App::AppState::Battle && !App::IsLoading() &&
             Session().SpawnedOnClient().size() >= 7 && !Session().StopRegisteringInputs();
    }));
    EXPECT_TRUE(Session().ChampionshipEntry);
  }
  void EndBattle() {
    // The clock is set in the room, which decides when the match is over. The client has to learn
    // of it, hence the wait on its own session next.
    InRoom([] { Session().Status()->SetGameTime(1); });
    ASSERT_TRUE(PlayWithRooms([] { return Session().IsMatchOver(); }));
    ASSERT_TRUE(PlayWithRooms(
        [&] { return ui.Visible(GameHud::Find(), "_timeoutScreen/_continueButton"); }));
    PlayFor(4);
    TapThroughResults(*this);
    AwaitPage();
  }
  // A battle of the championship leads back to its page.
  void AwaitPage() {
    // Being in the menus is not enough. The room must be gone too, before the scores of both sides
    // are compared.
    ASSERT_TRUE(
        PlayWithRooms([&] { return App::State() == App::AppState::Menus && hosted->IsEmpty(); }));
    Settle();
    ASSERT_TRUE(PlayWithRooms(
        [] { return App::ScreenManager()->IsActiveScreen(Screens::LevelSelection); }));
    PlayFor(2);
    EXPECT_EQ(ui::Get<LevelSelectController>()->Current(),
              LevelSelectController::Mode::Championship);
    ExpectSameResults();
  }
  // The client's figures are copied first, so that the transaction compares plain values.
  void ExpectSameResults() {
    const std::vector<int> scores = Championships().PlayerScores(),
                           burnt = Championships().PlayerBurntScores();
    // The comparison becomes an index into the contestant's rounds: 1 for Round2, 0 otherwise.
    const int round = Championships().PlayerRound() == ChampionshipRoundType::Round2;
    server->Transact([&](LocalServer::Transaction& transaction) {
      const auto seat = LocalServer::SeatOf(transaction, kPlayer, "championship");
      const LocalServer::RoundResults& results = seat.contestant->rounds.at(round);
      EXPECT_EQ(results.scores, scores);
      EXPECT_EQ(results.burntScores, burnt);
    });
    EXPECT_EQ(server->Player(kPlayer)["hardCurrency"].AsInt(), Profile().HardCurrency());
  }

  ui::Driver ui{world};
};

// Three battles make up the round: one fought, one left and one fought. The fourth is a retry for
// gems, and then the finals begin with an empty list.
TEST_F(ChampionshipBattlesTest, EachBattleCountsAndARetryIsPaidOnce) {
  SignUp(1);
  Page().StartChampionshipBattle(true);
  AwaitBattle();
  EndBattle();
  EXPECT_EQ(Championships().PlayerScores().size(), 1);

  // Who leaves has played the battle.
  Page().StartChampionshipBattle(true);
  AwaitBattle();
  GameHud::Find()->LeaveGame();
  AwaitPage();
  ASSERT_EQ(Championships().PlayerScores().size(), 2);
  EXPECT_EQ(Championships().PlayerScores()[1], 0);

  Page().StartChampionshipBattle(true);
  AwaitBattle();
  EndBattle();
  ASSERT_TRUE(Championships().PlayerMatchesCompleted());

  // Gems and price are read before the retry, since both may differ after it.
  const int gems = Profile().HardCurrency(), price = Championships().RetryCost();
  EXPECT_GT(price, 0);
  // With the round's matches completed, the same call opens the ranking window with the price
  // instead of going straight to a battle.
  Page().StartChampionshipBattle(true);
  PlayFor(1);
  const auto window = ui::Get<ChampionshipBattleRankingWindow>();
  ASSERT_TRUE(App::ScreenManager()->IsOnTop(window));
  ui.Tap(window, "_hcCost");
  // The second tap comes before the first is answered, and must not pay again. The sum below
  // allows for one price only.
  ui.Tap(window, "_hcCost");
  AwaitBattle();
  EndBattle();
  EXPECT_EQ(Profile().HardCurrency(), gems - price);
  EXPECT_EQ(Championships().PlayerMatchesBurnt(), 1);
  // The retry burns one earlier score and adds a new one, so there are still three.
  EXPECT_EQ(Championships().PlayerScores().size(), 3);
  EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));

  // The finals start from zero.
  server->Transact([](LocalServer::Transaction& transaction) {
    const auto seat = LocalServer::SeatOf(transaction, kPlayer, "championship");
    seat.contestant->rounds[0].scores = {50, 50, 50};
  });
  // Takes the player past the first round and into the second. The high scores just written see
  // him through.
  PassTime(TimeSpan::FromHours(26));
  Resync();
  PlayFor(2);
  ASSERT_EQ(Championships().PlayerRound(), ChampionshipRoundType::Round2);
  EXPECT_TRUE(Championships().PlayerScores().empty());
  Page().StartChampionshipBattle(true);
  AwaitBattle();
  EndBattle();
  EXPECT_EQ(Championships().PlayerScores().size(), 1);
}

// The client does not search with such a troop, but the room cannot rely on that. Bots keep to the
// tier too.
TEST_F(ChampionshipBattlesTest, TheRoomAdmitsOnlyTanksOfTheTier) {
  // SignUp puts the fitting tank of tier 2 in the first place, from where it is read below.
  SignUp(2);
  EditPlayer([&](Json& player) {
    const Json fitting = player["equippedTanks"].Items()[0];
    // A tank of tier 1 now stands in front of the fitting one. If he owns several, the last one
    // found stays.
    for (const auto& tank : Profile().Inventory().Items<TankItem>())
      if (tank->Tier() == 1)
        player.Set("equippedTanks", Json::Array{tank->UniqueId(), fitting, UniqueId::Empty});
  });
  Resync();
  PlayFor(1);
  // Starts the search directly, without the page.
  App::Get<StartBattleController>().FindChampionshipMatchNow();
  AwaitBattle();
  // Looks at the room's own players, bots included, as it is the room that must have passed over
  // the tank of tier 1.
  InRoom([] {
    for (const auto& player : Session().ValidPlayers())
      EXPECT_EQ(player->UserProfile->Profile().EquippedTank()->Tier(), 2);
  });
}

}  // namespace
