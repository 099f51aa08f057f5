// From the end of an online battle through its results into the garage.
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/scenes.h"
#include "app/services.h"
#include "battle/modes/game_status.h"
#include "battle/records/battle_profile.h"
#include "core/text/amount_texts.h"
#include "data/gear/ammo_data.h"
#include "data/modes/game_rules.h"
#include "data/modes/mode_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/storage/settings.h"
#include "match/hud/game_hud.h"
#include "match/leave_battle.h"
#include "match/respawn/score_screen_ammo_selector.h"
#include "match/respawn/select_tank_window.h"
#include "match/results/window/offers_controller.h"
#include "match/start_battle_controller.h"
#include "social/ranks/player_rank_up_window.h"
#include "support/engine/hand.h"
#include "support/game/app_with_rooms_test.h"
#include "support/game/battle_test.h"
#include "support/game/dead_air.h"
#include "support/game/holdings.h"
#include "support/game/pay_sheet.h"
#include "support/ui/ui_driver.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"
#include "ui/screens/keys.h"

namespace {

// Plays a battle in a fixed order: Enter finds the hud, Finish ends the fight, OpenResults leads
// to the reward window. Tap, Read and AwaitPart look for parts below that hud, so they work only
// after Enter. An ASSERT in one of these helpers returns from the helper alone, and the test that
// called it runs on.
struct ResultsWindowTest : AppWithRoomsTest {
  void Enter(std::string_view mode) {
    App::Get<StartBattleController>().FindMatch(Catalogue::Current().Find<ModeData>(mode));
    ASSERT_TRUE(PlayWithRooms(
        [] { return Session().LocalController() && !Session().StopRegisteringInputs(); }));
    // The controller can be there while the scene still changes. The hud is looked up only after
    // the change and the wait of the rules, because the tests keep it until they leave the battle.
    ASSERT_TRUE(PlayWithRooms([] { return !App::ChangingScene(); }));
    // Until the fight has begun, and the shields of the start are gone.
    PlayFor(Session().GameRules()->WaitTimeSeconds());
    hud = GameHud::Find();
  }
  // The player destroys every enemy, or else is destroyed, and the clock runs out.
  void Finish(bool win) {
    InRoom([&] {
      TankController& player = *Session().ValidPlayerControllers().front();
      for (const auto item : {MapItemType::SoftCurrencyItem, MapItemType::HardCurrencyItem})
        player.UserProfile()->Stats().AddCollected(item);
      // To win, the player deals each enemy its full energy. To lose, the first enemy deals far
      // more than the player can have, and the check for IsAlive keeps the other enemies from
      // hitting him again.
      for (const Ref<TankController>& bot : Session().ValidBotControllers()) {
        if (bot->IsAllyOf(player)) continue;
        if (win) bot->InflictDamage(bot->MaxEnergy(), player, {}, false, false, true);
        if (!win && player.IsAlive()) player.InflictDamage(1'000'000, *bot, {}, false, false, true);
      }
      Session().Status()->SetGameTime(1);
    });
    // The match has to be over and the room empty before the results are touched. The four seconds
    // after it give the timeout screen time to offer its continue button, which OpenResults taps.
    ASSERT_TRUE(PlayWithRooms([&] { return Session().IsMatchOver() && hosted->IsEmpty(); }));
    PlayFor(4);
  }
  void OpenResults() {
    Tap("_timeoutScreen/_continueButton");
    AwaitPart("_battleRewardWindow");
  }
  // Plays until the part is visible, and names the part if it never comes.
  void AwaitPart(std::string_view name) {
    ASSERT_TRUE(PlayUntil([&] { return ui.Visible(hud, name); })) << name;
  }
  void Tap(std::string_view name) { Hand(world).Tap(ui.Part(hud, name)); }
  std::string Read(std::string_view name) { return ui.TextOf(hud, name); }
  // Compares what the client believes the player owns with the server's record. Settle comes
  // first, so that requests still under way do not count as a difference. A reward that only one
  // side has paid shows up here.
  void ExpectAgreementInGarage() {
    ASSERT_TRUE(PlayUntil([] { return App::State() == App::AppState::Menus; }));
    Settle();
    EXPECT_EQ(Holdings(Profile()), Holdings(server->Player(kPlayer)));
  }

  // Puts the total score one point below the next rank, so that any score from the won battle
  // crosses the line. The old rank is kept from before the edit, and the last check makes sure
  // that the client already has the new one when Finish returns.
  void WinARank() {
    const Def<RankData> rank = Profile().Rank(), next = Profile().NextRank();
    EditPlayer([&](Json& record) { record.Set("totalScore", next->ScoreNeeded() - 1); });
    Resync();
    Enter("FreeForAll");
    Finish(true);
    ASSERT_NE(Profile().Rank(), rank);
  }
  // The calendar may open first. The player closes it.
  void AwaitCelebration() {
    // The condition also acts: at each look it goes back one screen if something lies above the
    // first one. It waits while windows move, so that one closing window does not cause a second
    // step back.
    EXPECT_TRUE(PlayUntil([this] {
      const auto celebration = ui::Find<PlayerRankUpWindow>();
      const bool isOpen = celebration && celebration->Active();
      GameScreen::ScreenManager& screens = *App::ScreenManager();
      if (!isOpen && screens.Count() > 1 && !ui.WindowsMove()) screens.Back();
      return isOpen;
    }));
  }

  Ref<GameHud> hud;
  ui::Driver ui{world};
};

TEST_F(ResultsWindowTest, ANewLevelAChestAndANewRankArePaidOnceOnBothSides) {
  SignInAs({.battles = 2});
  const auto& ranks = Catalogue::Current().ranks;
  // One point short of the rank at index 2, so this battle brings a rank as well as a level.
  EditPlayer([&](Json& record) { record.Set("totalScore", ranks[2]->ScoreNeeded() - 1); });
  Resync();
  const int rankBefore = ranks.IndexOf(Profile().Rank());
  int coins = Profile().SoftCurrency();
  Enter("FreeForAll");
  Finish(true);
  ASSERT_GT(ranks.IndexOf(Profile().Rank()), rankBefore);
  // Adds the reward of each rank that was passed: from index 1 to 3 these are the rewards of 2 and
  // 3. What the profile holds beyond this sum is the pay of the battle alone, which the column has
  // to show.
  for (int rank = rankBefore + 1; rank <= ranks.IndexOf(Profile().Rank()); ++rank)
    coins += ranks[rank]->SoftCurrencyReward();

  OpenResults();
  EXPECT_EQ(Read("_battleRewardWindow/_finalMessage"), "NO. 1");
  EXPECT_EQ(Read("_noVipColumn/_totalReward"), Utils::MinifyLong(Profile().SoftCurrency() - coins));
  // The bar starts at the old level and counts up to the new one, so the title is read before and
  // after two seconds.
  EXPECT_EQ(Read("_levelBar/_title"), "Level 2");
  PlayFor(2);
  EXPECT_EQ(Read("_levelBar/_title"), "Level 3");
  EXPECT_EQ(Read("_levelBar/_value"), "90/180");
  ui.Picture("results_counted");

  AwaitPart("_oKButton");
  // Taken again, because the battle and the rank are paid by now and the reward of the level is
  // not.
  coins = Profile().SoftCurrency();
  PlayFor(3);
  Tap("_oKButton");  // It is too early.
  PlayFor(1);
  ui.Picture("results_level");
  // The early tap must neither pay the level nor close its popup, behind which the chest waits.
  EXPECT_EQ(Profile().SoftCurrency(), coins);
  EXPECT_FALSE(ui.Visible(hud, "_chestReward"));
  Tap("_oKButton");
  // Read straight after the tap: the client adds the reward itself and does not wait for an
  // answer.
  EXPECT_EQ(Profile().SoftCurrency(), coins + Profile().PlayerLevel()->Reward().softCurrency);

  AwaitPart("_chestReward");
  PlayFor(1);
  ui.Picture("results_chest");
  // The exits stay hidden while the chest is shown.
  EXPECT_FALSE(ui.Visible(hud, "_goOnButtonGo"));
  AwaitPart("_goOnButtonGo");
  PlayFor(0.5);
  ui.Picture("results_exits");
  Tap("_detaileButton");
  PlayFor(0.5);
  ui.Picture("results_details");
  Tap("CloseDetails");
  Tap("_goOnButtonGo");
  // Had only one side paid the level or the ranks a second time, the holdings would differ here.
  ExpectAgreementInGarage();
  AwaitCelebration();
}

// Challenges lead to their next battle without a visit to the garage's home.
TEST_F(ResultsWindowTest, ARankThatWaitsForItsCelebrationSharesItWithTheNext) {
  SignInAs({.battles = 9});
  // Stands for a celebration that is still due, with the score it starts from. The rank won next
  // must leave the 7 alone, or the shared celebration would lose its beginning.
  App::LastScore() = 7;
  App::SetTriggerRankUpgradePrompt(true);
  WinARank();
  EXPECT_EQ(App::LastScore(), 7);
}

TEST_F(ResultsWindowTest, WhoQuitsAtTheResultsIsCelebratedAtTheNextStart) {
  // The settings need a file here, because what is still to be celebrated has to outlive
  // StartAgain. The same file is opened again after it and before signing in.
  Service<Settings>().Open(home / "settings.json").value();
  SignInAs({.battles = 9});
  WinARank();
  StartAgain();
  Service<Settings>().Open(home / "settings.json").value();
  SignIn();
  AwaitCelebration();
  const auto window = ui::Get<PlayerRankUpWindow>();
  // The window shows the rank first, and the level only after its button was tapped.
  EXPECT_TRUE(ui.Visible(window, "_rankIconPanel"));
  PlayFor(4);
  Hand(world).Tap(ui.Part(window, "_oKButton"));
  PlayFor(1);
  EXPECT_TRUE(ui.Visible(window, "_levelIconPanel"));
}

TEST_F(ResultsWindowTest, ALevelIsPaidInTheGarageIfItsPopupWasNeverClosed) {
  SignInAs({.battles = 9});
  Enter("FreeForAll");
  Finish(true);
  ASSERT_EQ(Profile().Level(), 5);
  // Leaves without opening the results, so the button that pays the level in the popup is never
  // tapped. The agreement in the garage then shows that the level was paid there.
  LeaveBattle();
  ExpectAgreementInGarage();
}

TEST_F(ResultsWindowTest, WhoWasCutOffBeforeTheEndFindsHisPayInTheGarage) {
  SignInAs({.battles = 9});
  const int battles = Profile().Stats().Battles;
  Enter("FreeForAll");
  // Replaced before the connection is cut, so that a new attempt to connect meets DeadAir. The
  // usual dialer returns only after the server has counted the battle, which therefore ends
  // without the player.
  world.Provide<engine::Dialer>(std::make_shared<DeadAir>());
  InRoom([] {
    const ConnectionPtr connection = Session().ValidPlayerControllers().front()->Owner();
    connection->Disconnect();
    Session().RegisterDisconnection(connection);
    Session().Status()->SetGameTime(1);
  });
  ASSERT_TRUE(PlayWithRooms(
      [&] { return server->Player(kPlayer)["totalBattles"].AsInt() == battles + 1; }));
  world.Provide<engine::Dialer>(std::make_shared<engine::Dialer>());
  ASSERT_TRUE(PlayWithRooms([&] { return ui.Visible(hud, "_errorPopup/_homeButton"); }));
  PlayFor(1);
  Tap("_errorPopup/_homeButton");
  ExpectAgreementInGarage();
  // The battle counts once on the client too, though he missed its end.
  EXPECT_EQ(Profile().Stats().Battles, battles + 1);
  AwaitCelebration();  // Of his new level.
}

TEST_F(ResultsWindowTest, AVeteranWithVipLosesAndIsPaidHisOwnColumn) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  const DateTime vipEnd = App::ServerTime().AddDays(9);
  EditPlayer([&](Json& record) {
    record.Set("totalBattles", 125);
    record.Set("vipEndingDate", WriteJson(vipEnd));
  });
  Resync();
  ASSERT_TRUE(Profile().HasVip());
  const int coins = Profile().SoftCurrency(), points = Profile().TechPoints();
  // Notes one earlier defeat under a key that begins with the player's own id, so that the defeat
  // below is his second.
  Service<Settings>().SetInt(Profile().PublicId().ToString() + "SetLoserChanges1", 1);
  Enter("TeamBattle");
  Finish(false);
  OpenResults();
  AwaitPart("_upgradeButtonGo");  // After his second defeat.
  PlayFor(0.5);
  EXPECT_FALSE(ui.Visible(hud, "_goOnButtonGo"));
  EXPECT_TRUE(ui.Visible(hud, "_quellarnPanel/_button"));  // The promoted game.
  ui.Picture("results_vip");
  EXPECT_EQ(Read("_battleRewardWindow/_loseMessage"), "DEFEAT");
  // The whole gain since the start is taken as the pay of the battle. This holds only if the
  // battle brings no rank or level with a reward of its own.
  EXPECT_EQ(Read("_vipColumn/_totalReward"), Utils::MinifyLong(Profile().SoftCurrency() - coins));
  EXPECT_EQ(Read("_vipColumn/_globalPointsReward"),
            Utils::MinifyLong(Profile().TechPoints() - points));
  EXPECT_FALSE(ui.Visible(hud, "_buyVip"));
  Tap("_upgradeButtonGo");
  ExpectAgreementInGarage();
}

TEST_F(ResultsWindowTest, TheCardOfTheFirstBattleLeadsToWhatItPromises) {
  SignInAs({});
  // Cleared on the client, so that the tutorials count as not yet seen and the card can appear.
  Profile().Tutorials().clear();
  Enter("FreeForAll");
  Finish(false);
  OpenResults();
  AwaitPart("_oKButton");
  PlayFor(4);
  Tap("_oKButton");
  AwaitPart("_goOnButtonGo");
  PlayFor(0.5);
  ui.Picture("results_promise");
  // The card has its own button, which has to lead to the garage just as the usual exit does.
  Tap("TutorialWindow/_battleButton");
  ExpectAgreementInGarage();
}

TEST_F(ResultsWindowTest, TheTutorialAboutVipReleasesTheExitsWithoutTheServersAnswer) {
  SignInAs({.battles = 1});
  Profile().Tutorials().clear();
  Enter("TeamBattle");
  Finish(false);
  OpenResults();
  AwaitPart("_vipTutorialButton");
  PlayFor(3);
  ui.Picture("results_vip_tutorial");
  EXPECT_FALSE(ui.Visible(hud, "_goOnButtonGo"));
  // The first step is noted as soon as the tutorial shows, the second only when its button is
  // tapped. Until then the exits stay hidden.
  EXPECT_TRUE(App::GetTutorialsDate(TutorialType::VIPTutorial, 1));

  Tap("_vipTutorialButton");
  ASSERT_TRUE(PlayUntil([] { return App::GetTutorialsDate(TutorialType::VIPTutorial, 2); }));
  // Takes the noted steps away again, as if the server had not confirmed them. The exits have to
  // come all the same.
  Profile().Tutorials().clear();
  AwaitPart("_buyVip");
  PlayFor(0.5);
  Tap("_buyVip");
  EXPECT_TRUE(App::IsVipconClick());
  ExpectAgreementInGarage();
}

// Loses a battle with a veteran who has no VIP but may still try it, and goes on until the offer
// is open. Each test of this fixture therefore starts with the offer on the screen. The
// constructor checks with EXPECT because ASSERT needs a function that returns void.
struct VipOfferTest : ResultsWindowTest {
  VipOfferTest() {
    SignInAs(LocalServer::ReadyPlayer::Veteran());
    EXPECT_TRUE(Profile().HasVipFreeTrial() && !Profile().HasVip());
    Enter("TeamBattle");
    Finish(false);
    OpenResults();
    AwaitPart("_goOnButtonGo");
    PlayFor(0.5);
    // With a trial to offer, this exit opens the offer first and does not lead straight to the
    // garage.
    Tap("_goOnButtonGo");
    AwaitPart("_offerOld");
    PlayFor(1);
  }
};

TEST_F(VipOfferTest, TheBackKeyLeavesThePaymentAndThenTheOffer) {
  Tap("_offerOld/_priceText");
  PlayFor(1);
  // The first press closes the payment only, the second closes the offer and leaves the battle.
  ui.PressBack();
  PlayFor(1);
  ASSERT_TRUE(ui.Visible(hud, "_offerOld"));
  ui.PressBack();
  ExpectAgreementInGarage();
  EXPECT_FALSE(Profile().HasVip());
}

TEST_F(VipOfferTest, ATrialIsOfferedOnTheWayOutAndNotAgainAfterTheNextBattle) {
  ui.Picture("results_vip_offer");
  const std::string ownLevel = Read("_offerOld/_vipLevelText");
  Tap("_offerOld/_plusButton");
  EXPECT_NE(Read("_offerOld/_vipLevelText"), ownLevel);
  Tap("_offerOld/_reduceButton");
  EXPECT_EQ(Read("_offerOld/_vipLevelText"), ownLevel);

  auto& offers = *hud->Object().GetComponentsInChildren<OffersController>().at(0);
  // Asks for a decision again while the first offer is still open. It must not bring another one,
  // and the open offer stays usable, as the purchase below shows.
  offers.Decide();
  EXPECT_FALSE(offers.IsShowing()) << "The next one waits for some battles";
  Tap("_offerOld/_priceText");
  AnswerPaySheet(*this);
  ExpectAgreementInGarage();
  EXPECT_TRUE(Profile().HasVip());
}

TEST_F(ResultsWindowTest, ShellsAreSoldDuringARespawn) {
  SignInAs(LocalServer::ReadyPlayer::Veteran());
  Enter("TeamBattle");
  InRoom([] {
    Session().ValidPlayerControllers().front()->InflictDamage(
        1'000'000, *Session().ValidBotControllers().back(), {}, false, false, true);
  });
  ASSERT_TRUE(PlayWithRooms([&] { return ui.Visible(hud, "_ammoSale"); }));
  PlayFor(0.5);
  ui.Picture("ammo_sale");
  auto& card =
      *ui.Part(hud, "_ammoSale/_container").GetComponentsInChildren<BattleAmmoCard>().at(0);
  // Looks the controller up at each call, so that the count is the present one and not that from
  // before the purchase.
  const auto held = [&] {
    return Session().LocalController()->UserProfile()->GetAmmoAmount(card.Data());
  };
  const int shells = held(), gems = Profile().HardCurrency();

  // The first tap comes without gems and must buy nothing. The gems are put back straight after
  // it, so that the sums below start from the true amount.
  Profile().SetHardCurrency(0);
  ui.Tap(card, "_buyInGamePack");
  Profile().SetHardCurrency(gems);
  // The second tap falls while the first purchase is under way. With packs of 5, the player must
  // end with 5 more shells and not 10, and pay one price.
  for (int tap = 0; tap < 2; ++tap) ui.Tap(card, "_buyInGamePack");
  // The button can be used again once the purchase is answered, so the amounts are read only then.
  ASSERT_TRUE(PlayWithRooms([&] { return ui.Get<Button>(card, "_buyInGamePack").Interactable(); }));
  PlayFor(0.5);
  EXPECT_EQ(held(), shells + card.PackageBulletAmmount());
  EXPECT_EQ(ui.TextOf(card, "_amount"), fmt::format("x{}", held()));
  EXPECT_EQ(Profile().HardCurrency(), gems - card.HardCurrencyAmmount());
  Finish(false);
  LeaveBattle();
  ExpectAgreementInGarage();
}

}  // namespace
