// The game's main loop: from the garage through a battle and back, with a finger on the screen.
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/overlays.h"
#include "app/overlays/loading.h"
#include "app/overlays/session_panels.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/session/tank_network_manager.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "data/tanks/tank_item.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "match/hud/game_hud.h"
#include "match/leave_battle.h"
#include "match/results/mach_result_screen.h"
#include "match/search/auto_play.h"
#include "match/search/download_map_handler.h"
#include "match/start_battle_controller.h"
#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"
#include "support/game/holdings.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"

namespace {

// Plays the app and the battle rooms together in stepped time. A test gets into a battle by taps
// in the garage or with BeginSearch, then calls AwaitBattle, EndBattle and AwaitHome in that
// order; each of them waits for a condition instead of a fixed time. An ASSERT inside a helper
// leaves just that helper, which must return void for it, and the test goes on with its next line.
class MainLoopTest : public AppWithRoomsTest {
 protected:
  void TapAndWait(ui::Driver::Owner owner, std::string_view part) {
    hand.Tap(ui.Part(owner, part));
    PlayFor(0.5);
  }
  void ChooseMode(const Def<ModeData>& mode) {
    const auto window = ui::Get<ModeSelectWindow>();
    window->GetModeItem(window->GetModeItemData(mode)->ModeType);  // Scrolls there.
    const std::vector<ModeItem*> cards = window->Cards();
    // Looks for the card by its mode and not by its position, so the order of the cards does not
    // matter.
    const auto card = std::ranges::find_if(
        cards, [&](ModeItem* shown) { return shown->ItemData()->ModeData == mode; });
    ASSERT_NE(card, cards.end());
    ui.Tap(*card, "_button");
    PlayFor(0.5);
  }
  // Until the room is known, and its map is being revealed.
  void BeginSearch() {
    IDownloadMapHandler::Open(GameMode::FreeForAll);
    App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>("FreeForAll"));
    PlayFor(0.5);
  }
  // A battle has begun when the app is in its battle state, the loading screen is gone, at least
  // seven tanks have spawned on the client and input is accepted. Checks made earlier could meet a
  // half-built battle.
  void AwaitBattle() {
    ASSERT_TRUE(PlayWithRooms([] {
      return App::State() == App::AppState::Battle && !App::IsLoading() &&
             Session().SpawnedOnClient().size() >= 7 && !Session().StopRegisteringInputs();
    }));
  }
  // Sets the clock inside the room and then waits until the client's session reports the end,
  // which spares the test the full length of a match.
  void EndBattle() {
    InRoom([] { Session().Status()->SetGameTime(1); });
    ASSERT_TRUE(PlayWithRooms([] { return Session().IsMatchOver(); }));
  }
  // Being back in the menus is not enough: the hosted room must be empty too, or the next battle
  // of the same test could start while the last one still holds its player.
  void AwaitHome() {
    ASSERT_TRUE(
        PlayWithRooms([&] { return App::State() == App::AppState::Menus && hosted->IsEmpty(); }));
    Settle();
  }

  ui::Driver ui{world};
  Hand hand{world};
};

TEST_F(MainLoopTest, EveryModeIsPlayedByTapsAndBothSidesAgreeAfterwards) {
  // The second battle brings a new level.
  const int battles = Catalogue::Current().playerLevels[6]->BattlesNeeded() - 2;
  SignInAs({.battles = battles});
  const int level = Profile().Level();
  size_t fought = 0;
  // The list is read again on each pass and the mode is held in a local Def, because a whole
  // battle and a return to the garage lie between two passes.
  for (size_t index = 0; index < App::PlayingModes().PlayingModes().size(); ++index) {
    const Def<ModeData> mode = App::PlayingModes().PlayingModes()[index]->ModeData;
    // These battles start from pages of their own.
    if (mode->GameMode() == GameMode::PVEBattle || mode->GameMode() == GameMode::IntegralWar)
      continue;
    SCOPED_TRACE(mode->Title());
    ReachHome();
    TapAndWait(ui::Get<GarageBottonBar>(), "_battleButton");
    ASSERT_TRUE(App::ScreenManager()->IsActiveScreen(Screens::SelectionMode));
    ChooseMode(mode);
    const int energy = Profile().Energy();
    // The spot is taken once, so the second tap lands in the same place whatever the first one has
    // opened there. Two quick taps must still cost one entry and send one request, which the
    // energy and the request count below confirm.
    const Spot battleButton = ui.Part(ui::Get<LevelSelectController>(), "_singleBattleButton");
    hand.Tap(battleButton);
    hand.Tap(battleButton);

    ASSERT_TRUE(PlayWithRooms(App::IsLoading));
    const Loading* loading = world.FindFirst<Loading>();
    EXPECT_EQ(ui.TextOf(loading, "_battleMode"), ToUpper(mode->Title()));
    EXPECT_EQ(ui.Get<Image>(loading, "_mapImage").GetSprite(),
              Session().PlayData()->BlurredThumbnail());
    AwaitBattle();
    EXPECT_EQ(Session().PlayData()->Mode(), mode);
    EXPECT_EQ(Profile().Energy(), energy - mode->EnergyCost());
    EXPECT_EQ(server->Player(kPlayer)["energy"].AsInt(), Profile().Energy());
    EndBattle();
    ASSERT_TRUE(PlayWithRooms(
        [&] { return ui.Visible(GameHud::Find(), "_timeoutScreen/_continueButton"); }));
    PlayFor(4);
    TapThroughResults(*this);
    AwaitHome();
    EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
    // The server's log is not cleared between battles, so the expected count grows with them: 1
    // after the first, 2 after the second. Modes skipped above do not raise it.
    EXPECT_EQ(server->Received("metagame.metagameHandler.getRoomServer").size(), ++fought);
  }
  EXPECT_EQ(Profile().Stats().Battles, battles + fought);
  EXPECT_EQ(Profile().Level(), level + 1);
  // The client's own figures are noted before Resync and compared after it, so what he was shown
  // must match what the server holds.
  const auto shown = std::pair(Profile().Stats().Score, Profile().Energy());
  Resync();
  EXPECT_EQ(std::pair(Profile().Stats().Score, Profile().Energy()), shown);
}

TEST_F(MainLoopTest, AnUpgradeCountsInTheNextBattle) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  EditPlayer([](Json& player) {
    player.Set("pendingOrders", Json::Array{});
    player.Set("softCurrency", 900'000);
    player.Set("hardCurrency", 9'000);
  });
  Resync();
  ReachHome();
  const int before = Profile().EquippedTank()->TotalEnergy();
  TapAndWait(ui::Get<GarageBottonBar>(), "_upgradeButton");
  UpgradeItemList* row = nullptr;
  // Asks for rows by number until the chassis comes up. The null check stands first, so row 0 is
  // fetched before a type is read; the loop relies on the list having a chassis row.
  for (int i = 0; !row || row->Type() != TankPartName::Chassis; ++i)
    row = ui::Get<UpgradeListWindow>()->GetUpgradeItem(i);
  TapAndWait(row, "_button");
  TapAndWait(ui::Get<BuyButtonWindow>(), "_buyButton");
  PlayFor(1);  // A button that costs something takes no tap before it could be read.
  TapAndWait(ui::Get<BuyButtonWindow>(), "_claimForHC");
  // This is the tank's energy, not the player's energy that pays for battles. Since it must have
  // grown, the check in the battle cannot pass with the figure from before the upgrade.
  const int energy = Profile().EquippedTank()->TotalEnergy();
  EXPECT_GT(energy, before);

  ReachHome();
  TapAndWait(ui::Get<GarageBottonBar>(), "_battleButton");
  ChooseMode(App::PlayingModes().PlayingModes().front()->ModeData);
  hand.Tap(ui.Part(ui::Get<LevelSelectController>(), "_singleBattleButton"));
  AwaitBattle();
  EXPECT_EQ(Session().LocalController()->MaxEnergy(), energy);
}

// The game connects anew when the leagues begin another week.
TEST_F(MainLoopTest, ASearchAtTheEndOfTheWeekStillLeadsIntoItsBattle) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  ReachHome();
  // Stops a tenth of a second before the reset, so that it falls into the half second that
  // BeginSearch plays after asking for a match.
  PassTime(Profile().NextLeagueReset() - App::ServerTime() - TimeSpan::FromSeconds(0.1));
  BeginSearch();
  AwaitBattle();
  EXPECT_TRUE(App::IsMetagameConnected());
}

TEST_F(MainLoopTest, ASpectatorGetsTheEntryBack) {
  SignInAs({.battles = 8});
  const int energy = Profile().Energy();
  App::Get<StartBattleController>().OnSpectatorMode(App::PlayingModes().PlayingModes()[0]);
  ASSERT_TRUE(PlayWithRooms([&] { return App::IsLoading() && world.FindFirst<GameHud>(); }));
  ui.Picture("loading");
  ASSERT_TRUE(PlayWithRooms([] { return !App::IsLoading(); }));
  // The entry of 2 is taken while he watches. It comes back after he leaves, so the profile must
  // show the full amount again after Resync.
  EXPECT_EQ(server->Player(kPlayer)["energy"].AsInt(), energy - 2);
  world.FindFirst<GameHud>()->Exit();
  AwaitHome();
  Resync();
  EXPECT_EQ(Profile().Energy(), energy);
  EXPECT_FALSE(Session().SpectatorMode);
}

TEST_F(MainLoopTest, ABattleThatBeginsWithoutTheServerIsNotCovered) {
  SignInAs({.battles = 8});
  BeginSearch();
  // Silence comes before the drop, so that the client's attempts to connect again find no
  // answering server while the battle starts.
  server->SetSilent(true);
  server->DropConnections();
  ASSERT_TRUE(AwaitPeer([] { return App::Connecting() > 0; }));
  AwaitBattle();
  EXPECT_EQ(App::Connecting(), 0);
  EXPECT_FALSE(App::ConnectionError());
  // The server must answer again before he leaves, as the end of the test expects a connected
  // client at home.
  server->SetSilent(false);
  LeaveBattle();
  AwaitHome();
  EXPECT_TRUE(App::IsMetagameConnected());
}

TEST_F(MainLoopTest, WhoIsKickedOnTheWayIntoABattleFightsNoneAndReturnsOnlyWhenHeAsks) {
  SignInAs({.battles = 8});
  size_t connects = 1;
  // The kick comes once while the search is still in the menus and once when the app has just
  // entered its battle state. Both times that state must stay as it was until he taps to
  // reconnect.
  for (const auto moment : {App::AppState::Menus, App::AppState::Battle}) {
    BeginSearch();
    ASSERT_TRUE(PlayWithRooms([&] { return App::State() == moment; }));
    server->Kick("account share");
    ASSERT_TRUE(AwaitPeer(App::UserKicked));
    PlayFor(10);
    EXPECT_EQ(App::State(), moment);
    EXPECT_TRUE(App::UserKicked());
    EXPECT_FALSE(Session().ClientConnection() || App::Get<StartBattleController>().IsSearching());
    // The sign-in made the first handshake, so the first pass expects 1. The tap below adds
    // another, so the second pass expects 2; a connection made without his asking would break the
    // count.
    EXPECT_EQ(server->Received("handshake").size(), connects++);
    ui.Tap(world.FindFirst<GameKick>(), "Reconnect");
    AwaitHome();
    EXPECT_TRUE(App::IsMetagameConnected());
  }
}

TEST_F(MainLoopTest, UnattendedPlayFindsABattleAndLeavesItAtItsEnd) {
  SignInAs({.battles = 8});
  AutoPlay& player = App::GetInstance().Object().AddComponent<AutoPlay>();
  player.Start(player.StartAutoPlay());
  AwaitBattle();
  EndBattle();
  AwaitHome();
  EXPECT_EQ(Profile().Stats().Battles, 9);
}

}  // namespace
