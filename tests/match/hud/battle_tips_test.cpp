/*
 * Checks when the battle's hint cards come, wait, leave and release the screens. Begin writes the
 * number of past battles into the local profile and then builds a HUD, so special shells have to
 * be in the profile before it is called. After that the tests let time run, or call the HUD
 * directly, and ask the tips which hints are up. Counts for single modes lie in the settings,
 * outside the HUD, and outlive it. The turn arrows at the end are tested as a plain function,
 * without a HUD.
 */
#include "match/hud/tips/battle_tips.h"

#include "data/gear/ammo_data.h"
#include "engine/storage/settings.h"
#include "match/hud/guns/turn_arrows.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "support/engine/hand.h"
#include "support/game/hud_test.h"
#include "ui/screen_manager.h"
#include "ui/screens/keys.h"

namespace {

struct BattleTipsTest : HudTest {
  // A beginner who has learnt to drive, with so many battles behind him.
  BattleTips& Begin(GameMode mode, int battles) {
    auto& player = *User::LocalProfile::Current();
    // The record of hints already learnt is emptied, so a hint shown under an earlier HUD can come
    // again under this one; the single entry marks the driving lesson as done.
    player.Tutorials().clear();
    player.Tutorials()["TutorialRewards"] = {1};
    User::BattleStats stats = player.Stats();
    stats.Battles = battles;
    player.SetStats(stats);
    BuildHud().SetGameRules({mode, 180, 0});
    // The time given is what remains: 170 of 180 seconds means that the battle is ten seconds old.
    hud->UpdateGameTime(170);
    return *Ref(hud->Object().GetComponentInChildren<BattleTips>(Search::IncludeInactive));
  }
  // Puts five of the first shell that is not standard into the inventory and equips it alone. If
  // the catalogue had none, the profile would stay as it was.
  void TakeSpecialShells() {
    User::LocalProfile& player = *User::LocalProfile::Current();
    for (const Def<AmmoData>& ammo : TankNetworkManager::Ammo().Items()) {
      if (ammo->Standard()) continue;
      const auto shells = std::static_pointer_cast<AmmoItem>(ammo->CreateItem());
      player.Inventory().Add(shells, 5);
      player.SetEquippedAmmos({shells});
      break;
    }
  }
  // The hints that come within a while, by their texts' keys.
  std::vector<BattleTip> Collect(BattleTips& tips, float seconds = 60) {
    // Looks every half second, so 60 seconds make 120 looks. Hints are listed once each in the
    // order they appear, and those found in the same look in the order of the enum. CommonAmmo
    // bounds the loop: a hint with a higher value would go unnoticed.
    std::vector<BattleTip> shown;
    for (float time = 0; time < seconds; time += 0.5f) {
      RunFor(0.5);
      for (int i = 0; i <= static_cast<int>(BattleTip::CommonAmmo); ++i) {
        const auto tip = static_cast<BattleTip>(i);
        if (tips.Has(tip) && std::ranges::count(shown, tip) == 0) shown.push_back(tip);
      }
    }
    return shown;
  }
};

TEST_F(BattleTipsTest, TheFirstBattlesOfAModeHaveTheirHints) {
  using enum BattleTip;
  struct Case {
    GameMode mode;
    int battles, ofThisMode;
    std::vector<BattleTip> hints;
  };
  // The two death matches with 9 battles differ just in ofThisMode: after 2 the teammate hint
  // still comes, after 3 nothing does. Score and Message appear in the rows where the mode is new
  // to the player.
  for (const Case& c : {Case{GameMode::FreeForAll, 1, 0, {CriticalHit, Score}},
                        {GameMode::FreeForAll, 2, 1, {CriticalHit}},
                        {GameMode::FreeForAll, 4, 2, {}},
                        {GameMode::DeathMatch, 6, 0, {NearTeammate, Message}},
                        {GameMode::DeathMatch, 9, 2, {NearTeammate}},
                        {GameMode::DeathMatch, 9, 3, {}},
                        {GameMode::Conquest, 9, 0, {Map, Message}}}) {
    // Written before Begin builds the HUD and deleted after the case, so the count does not leak
    // into other tests.
    Service<Settings>().SetInt(EnumName(c.mode) + "_totals_", c.ofThisMode);
    EXPECT_EQ(Collect(Begin(c.mode, c.battles)), c.hints)
        << EnumName(c.mode) << " " << c.ofThisMode;
    ui.Destroy(hud);
    Service<Settings>().DeleteKey(EnumName(c.mode) + "_totals_");
  }
}

TEST_F(BattleTipsTest, AHintThatComesDueWhileThePlayerIsDeadWaitsForHisNextLife) {
  BattleTips& tips = Begin(GameMode::FreeForAll, 1);
  const GameTime begin = Time::Now();
  TankController& tank = Play("FreeForAllSaltpan");
  StopBots();
  // Waits at most 300 * 0.1 = 30 seconds and looks before each step, so it stops within a tenth of
  // a second of the goal.
  const auto reach = [&](const std::function<bool()>& goal) {
    for (int step = 0; step < 300 && !goal(); ++step) StepFor(0.1f);
    return goal();
  };
  const auto dieOnce = [&] {
    tank.ClientKilled(&Enemy(), false, true);
    EXPECT_TRUE(reach([&] { return tank.IsAlive(); }));
  };
  dieOnce();
  EXPECT_TRUE(reach([&] { return tips.Has(BattleTip::CriticalHit); }));
  // Stopping just past 44 seconds lets the next death cover the moment at which the hint is due.
  ASSERT_TRUE(reach([&] { return Time::Now() > begin + 44.0f; }));
  EXPECT_FALSE(tips.Has(BattleTip::Score));
  dieOnce();  // The hint comes due after 45 seconds.
  // Without this the test could pass with a respawn before the 45 seconds, and the waiting would
  // not have been tried.
  EXPECT_GT(Time::Now(), begin + 45.0f);
  EXPECT_TRUE(reach([&] { return tips.Has(BattleTip::Score); }));
}

TEST_F(BattleTipsTest, EachFinishedBattleCountsForItsMode) {
  // A mode not yet entered counts as -1. Entering the battle makes it 0, and the end of its time
  // makes it 1.
  EXPECT_EQ(GameHud::FinishedBattles(GameMode::Conquest), -1);
  Play("ConquestSaltpan");
  EXPECT_EQ(GameHud::FinishedBattles(GameMode::Conquest), 0);
  hud->ShowTimeOut();
  EXPECT_EQ(GameHud::FinishedBattles(GameMode::Conquest), 1);
}

// The pictures' inspection finds cards that lie on each other.
TEST_F(BattleTipsTest, HintsStandSideBySideUntilEachIsTappedAndNeverComeAgain) {
  using enum BattleTip;
  const Vector2 crosshair(640, 360);
  const std::pair<const char*, std::vector<BattleTip>> meetings[] = {
      {"battle_tips_first", {MoveJoystick, CriticalHit, Scope}},
      {"battle_tips_ffa", {CriticalHit, Score, Ammo}},
      {"battle_tips_conquest", {Map, Message, HurryUp, EnterPoint, CommonAmmo}}};
  for (const auto& [picture, hints] : meetings) {
    SCOPED_TRACE(picture);
    BattleTips& tips = Begin(GameMode::FreeForAll, 5);
    for (const BattleTip hint : hints) tips.Show(hint);
    // Half a minute passes with no tap, which shows that the cards do not leave by themselves.
    RunFor(30);
    Picture(picture);
    for (const BattleTip hint : hints) ASSERT_TRUE(tips.Has(hint));
    // No card may cover the middle of the 1280 by 720 screen, where the player aims.
    for (const Button* card : tips.Object().GetComponentsInChildren<Button>())
      EXPECT_FALSE(RectOf(*card).ScreenRect().Contains(crosshair));
    // The tap goes to whichever card the search finds first, so the check counts the hints that
    // are left instead of naming one.
    Hand(world).Tap(tips.Object().GetComponentInChildren<Button>()->Object());
    EXPECT_EQ(std::ranges::count_if(hints, [&](BattleTip hint) { return tips.Has(hint); }),
              std::ssize(hints) - 1);
    // Hiding clears the cards that are still up; showing the same hints again must then bring no
    // card back.
    for (const BattleTip hint : hints) tips.Hide(hint);
    for (const BattleTip hint : hints) tips.Show(hint);
    EXPECT_FALSE(tips.Object().GetComponentInChildren<Button>());
    ui.Destroy(hud);
  }
}

TEST_F(BattleTipsTest, AShellThatRunsOutIsNamedForAMoment) {
  BattleTips& tips = Begin(GameMode::FreeForAll, 5);

  const Def<AmmoData>& ammo = TankNetworkManager::Ammo()[0];
  // With 2 the tip stays away and with 1 it comes; four seconds later it has gone.
  hud->AmmosTip(ammo, 2, true);
  EXPECT_FALSE(ui.Visible(tips, "ammosTipGo"));
  hud->AmmosTip(ammo, 1, true);
  EXPECT_TRUE(ui.Visible(tips, "ammosTipGo"));
  RunFor(4);
  EXPECT_FALSE(ui.Visible(tips, "ammosTipGo"));
}

TEST_F(BattleTipsTest, NoHintSpeaksOfAChoiceOfShellsThatThePlayerHasNotMade) {
  TakeSpecialShells();
  BattleTips& tips = Begin(GameMode::DeathMatch, 3);
  TankController& tank = Play();
  hud->Setup(tank, tank.Object());  // As when the tank comes after the start.
  // Having special shells is not enough for the hint: it appears once the player selects the
  // standard shell.
  EXPECT_FALSE(tips.Has(BattleTip::CommonAmmo));
  tank.SelectAmmo(TankController::StandardAmmo());
  EXPECT_TRUE(tips.Has(BattleTip::CommonAmmo));
}

// The hint keeps the player from leaving; whatever ends the battle gives that back.
TEST_F(BattleTipsTest, TheAmmunitionHintLetsGoOfTheScreensHoweverItEnds) {
  static const ui::Key<GameScreen::Window> kHomeWindow{"TipsHome"};
  static const ui::ScreenKey kHome{"GarageHome", ui::Windows(kHomeWindow)};
  GameScreen::ScreenManager& screens = Add<GameScreen::ScreenManager>(kHome);
  RunFor(1);
  TakeSpecialShells();
  BattleTips& tips = Begin(GameMode::FreeForAll, 3);
  RunFor(1);
  ASSERT_TRUE(tips.Has(BattleTip::Ammo));
  EXPECT_FALSE(screens.CanDismissExternal());
  tips.Hide(BattleTip::Ammo);
  // The screens are asked again after a short run, so the release may take a frame.
  RunFor(0.1);
  EXPECT_TRUE(screens.CanDismissExternal());

  // The second round ends with the hint still up: destroying the HUD must free the screens as Hide
  // did.
  ui.Destroy(hud);
  Begin(GameMode::FreeForAll, 5);
  RunFor(1);
  EXPECT_FALSE(screens.CanDismissExternal());
  ui.Destroy(hud);
  RunFor(0.1);
  EXPECT_TRUE(screens.CanDismissExternal());
}

TEST(TurnArrowsTest, TheStickTurnsTheHullWhereTheGunAllowsIt) {
  struct Case {
    Vector2 stick;
    float muzzle;
    std::optional<TurnArrows::Turn> classic, standard;
  };
  using enum TurnArrows::Turn;
  // Empty braces mean no turn. Under the classic control the muzzle angle matters: the stick at
  // left turns the hull at 3 but not at 3.5, and the stick at right with the muzzle at -180 gives
  // Left. In the standard rows a stick straight to one side turns the hull that way, while a
  // diagonal or upright one gives nothing.
  for (const Case& c : {Case{{-1, 0}, 3, Left, Left},
                        {{-1, 0}, 3.5f, {}, Left},
                        {{1, 0}, -180, Left, Right},
                        {{0, 1}, 90, Right, {}},
                        {{0, 1}, -90, Left, {}},
                        {{1, 1}, -135, Left, {}},
                        {{0, 0}, 0, {}, {}}}) {
    EXPECT_EQ(TurnArrows::TurnFor(c.stick, c.muzzle, true), c.classic) << c.muzzle;
    EXPECT_EQ(TurnArrows::TurnFor(c.stick, c.muzzle, false), c.standard) << c.muzzle;
  }
}

}  // namespace
