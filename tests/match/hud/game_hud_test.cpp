/*
 * Checks what the HUD shows of a battle's state: panels, clock, scores, flags, tanks left and
 * ping, and the bloom of the camera. Some tests enter a real offline battle and step it; others
 * build a bare HUD, hand it rules and feed it times directly. Showing reduces a list of part names
 * to the visible ones, so comparing its result with an expected list catches a part too many as
 * well as one missing. A time fed to the HUD is what remains, including any wait before the start.
 */
#include "core/behaviours/render_switches.h"
#include "data/modes/play_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "match/hud/bars/energy_bar.h"
#include "metagame/records/clans/clan_war.h"
#include "support/game/hud_test.h"

namespace {

using testing::IsEmpty;
using Names = std::vector<std::string_view>;

struct HudStatus : HudTest {
  // The result keeps the order of parts, so an expected list has to name its parts in that order
  // too.
  Names Showing(const Names& parts) const {
    Names shown;
    std::ranges::copy_if(parts, std::back_inserter(shown),
                         [&](std::string_view part) { return ui.Visible(hud, part); });
    return shown;
  }
};

TEST_F(HudStatus, FollowsAnOfflineBattleFromWaitingToRespawn) {
  const Names parts{"_waitingOnPlayersPanel", "_gameTime", "_localLifeBar", "_fireButton",
                    "_sightAim/_visual"};
  TankController& own = Enter();
  Steps(2);
  EXPECT_EQ(GameHud::Find(), hud.Get());
  EXPECT_EQ(hud->LocalPlayerTank(), &own);
  EXPECT_EQ(Showing(parts), Names{"_waitingOnPlayersPanel"});
  EXPECT_EQ(ui.TextOf(hud, "_tournamentTitle"), session.PlayData()->Mode()->Title());
  EXPECT_EQ(hud->EnergyBars().size(), Tanks().size());
  StepFor(0.5f);
  Picture("hud_waiting");

  // The wait comes from the rules, and one second more carries the battle safely past the start.
  StepFor(static_cast<float>(session.GameRules()->WaitTimeSeconds()) + 1);
  // Everything but the first name: the waiting panel gives way to the other four parts.
  EXPECT_EQ(Showing(parts), Names(parts.begin() + 1, parts.end()));
  EXPECT_EQ(ui.TextOf(hud, "_localPlayerName"), own.UserProfile()->Nickname());
  EXPECT_EQ(ui.TextOf(hud, "_localPlayerBlood"), "100%");
  // The player's own tank has a bar like the others, but it stays out of view; his energy is told
  // by the fixed life bar.
  EXPECT_FALSE(hud->EnergyBarOf(own.UserId())->InView());
  Picture("hud_start");

  // Of the five parts these two calls leave just the clock, and the calls below must bring the
  // other four back.
  hud->HideSightAim();
  hud->ShowBattleControls(false);
  Steps();
  EXPECT_EQ(Showing(parts), Names{"_gameTime"});
  hud->ResetAim();
  hud->ShowSightAim();
  hud->ShowBattleControls(true);
  Steps();
  EXPECT_EQ(Showing(parts), Names(parts.begin() + 1, parts.end()));
  EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(HudStatus, TheClockRunsBeforeTheHudKnowsATank) {
  BuildHud().SetGameRules({GameMode::FreeForAll, 180, 5});
  hud->ShowGameTime();
  // The battle lasts 180 seconds, so 181 remaining means one second to the start, and the panel
  // for the fight is still hidden.
  hud->UpdateGameTime(181);
  // No tank has been set yet, so this call must get by without one.
  hud->UpdateReload(0.5f, 0, 0, 1, false);
  EXPECT_EQ(ui.TextOf(hud, "_startsIn"), "1");
  EXPECT_FALSE(ui.Visible(hud, "_hudPanel"));

  hud->UpdateGameTime(180);
  EXPECT_FALSE(ui.Visible(hud, "_startsIn"));
  // 125 seconds are 2 * 60 + 5, hence 02:05, and CurrentTime counts the other way: 180 - 125 = 55.
  hud->UpdateGameTime(125);
  EXPECT_EQ(ui.TextOf(hud, "_gameTime"), "02:05");
  EXPECT_EQ(hud->CurrentTime(), 55);
  // The alert is off at 11 and on at 9; the exact second at which it starts is left open here.
  hud->UpdateGameTime(11);
  EXPECT_FALSE(ui.Visible(hud, "_gameTimeAlertLabel"));
  hud->UpdateGameTime(9);
  EXPECT_TRUE(ui.Visible(hud, "_gameTimeAlertLabel"));
  EXPECT_EQ(ui.TextOf(hud, "_gameTimeAlert"), "9");
}

TEST_F(HudStatus, TheLastSecondsOfATeamMatchStandAlone) {
  Play("TeamMatchSaltpan");
  hud->UpdateGameTime(9);
  StepFor(0.3f);
  Picture("hud_last_seconds");
}

TEST_F(HudStatus, TheWaitingPanelShowsOneBanner) {
  const Names banners{"_tournamentWaitingPanel", "_clanWarSyncBattleWaitingPanel",
                      "_bountyWarWaitingPanel"};
  Enter();
  HandlerResponses::Clans::ClanWarResult war;
  war.clanName = "Iron Geese";
  war.opponentName = "Rust Belt";
  hud->SetUpWaitingPanel(&war);
  Picture("hud_clan_war");
  EXPECT_EQ(Showing(banners), Names{"_clanWarSyncBattleWaitingPanel"});
  EXPECT_EQ(ui.TextOf(hud, "_opponentName"), "Rust Belt");

  // Null is a valid argument here. The clan war's banner is still up, so this also checks that the
  // new one replaces it.
  hud->SetUpBountyWarWaitingPanel(nullptr);
  EXPECT_EQ(Showing(banners), Names{"_bountyWarWaitingPanel"});
}

TEST_F(HudStatus, EachModeHasItsPanels) {
  const Names parts{"_teamScorePanel", "_teamMatchScorePanel", "_flagsPanel",
                    "_alivePanel",     "_teamAliveText[0]",    "_integralPanel"};
  const std::pair<GameMode, Names> cases[] = {
      {GameMode::FreeForAll, {}},
      {GameMode::Conquest, {"_teamScorePanel"}},
      {GameMode::CaptureTheFlag, {"_teamScorePanel", "_flagsPanel"}},
      {GameMode::LastManStanding, {"_alivePanel"}},
      {GameMode::HardcoreDeathMatch, {"_teamScorePanel", "_teamAliveText[0]"}},
      {GameMode::TeamMatch, {"_teamMatchScorePanel"}},
      {GameMode::BountyWarMatch, {}},
      {GameMode::IntegralWar, {"_integralPanel"}}};
  for (const auto& [mode, shown] : cases) {
    // Each mode gets a HUD of its own, so a panel opened for one mode cannot stay visible in the
    // next.
    BuildHud().SetGameRules({mode, 180, 0});
    EXPECT_EQ(Showing(parts), shown) << EnumName(mode);
    ui.Destroy(hud);
  }
}

TEST_F(HudStatus, ScoresAndFlagsAreSeenFromThePlayersSide) {
  Play("FlagsSaltpan");
  // Taking an enemy's seat puts the player on team B, which shows whether the HUD swaps the sides.
  hud->SetLocalPlayer(Enemy());
  ASSERT_EQ(hud->LocalPlayerTeam(), GameTeam::B);
  // The scores come as A, then B. For a player of team B his own 5 goes into the field named
  // _teamAScore, and the enemies have 3.
  hud->UpdateTeamsScore(3, 5);
  EXPECT_EQ(ui.TextOf(hud, "_teamAScore"), "5");
  EXPECT_EQ(hud->EnemiesScore(), 3);

  const Names flags{"_localTeamFlag", "_enemyTeamFlag", "_localTeamEnemyFlag",
                    "_enemyTeamLocalFlag"};
  // The team given to FlagStolen is the one that took the flag: B, the player's side, now holds
  // the enemy's, so _localTeamEnemyFlag shows and _enemyTeamFlag does not.
  hud->FlagStolen(GameTeam::B);
  EXPECT_EQ(Showing(flags), (Names{"_localTeamFlag", "_localTeamEnemyFlag"}));
  hud->RecoverFlagTipState(true);
  hud->UpdateGameTime(9);
  Picture("hud_flags");
  hud->FlagStolen(GameTeam::A);
  EXPECT_EQ(Showing(flags), (Names{"_localTeamEnemyFlag", "_enemyTeamLocalFlag"}));
  // Here the team is the flag's owner. B's flag lies in the field and has no mark at all, while
  // A's is home again and shows as _enemyTeamFlag.
  hud->FlagDropped(GameTeam::B);
  hud->FlagReturned(GameTeam::A, true);
  EXPECT_EQ(Showing(flags), Names{"_enemyTeamFlag"});

  EXPECT_TRUE(ui.Visible(hud, "_recoverFlagTip"));
  // The tip outlasts the flag calls and goes as the battle's time runs on.
  StepFor(0.3f);
  EXPECT_FALSE(ui.Visible(hud, "_recoverFlagTip"));
}

TEST_F(HudStatus, CountsTheTanksThatAreLeft) {
  TankController& own = Play("LastTankSaltpan");
  StopBots();
  const int before = std::stoi(ui.TextOf(hud, "_aliveText"));
  // Far more damage than the tank has energy, so it dies for certain; the count holds because it
  // will come back.
  Enemy().InflictDamage(1'000'000, own);
  Steps();
  EXPECT_EQ(ui.TextOf(hud, "_aliveText"), fmt::to_string(before));  // It has another tank.
  // Once it may not respawn, the dead tank is out and the count falls by one.
  Enemy().SetDontRespawn(true);
  Steps();
  EXPECT_EQ(ui.TextOf(hud, "_aliveText"), fmt::to_string(before - 1));
}

struct HudBloom : HudTest, testing::WithParamInterface<std::tuple<const char*, int, bool>> {};

TEST_P(HudBloom, IsForOneMapOnStrongDevices) {
  const auto [play, level, blooms] = GetParam();
  // The level is set before the battle is entered, so the scene comes up with it.
  Service<QualityLevel>().SetLevelNumber(level);
  Play(play);
  Picture(fmt::format("bloom_{}_{}", play, level));
  EXPECT_EQ(Camera::Main()->GetComponent<BloomEffect>()->Enabled(), blooms);
}

// The second and third rows each change one thing of the first, the level or the map, and either
// is enough to lose the bloom.
INSTANTIATE_TEST_SUITE_P(, HudBloom,
                         testing::Values(std::tuple("FreeForAllMillbrook", 3, true),
                                         std::tuple("FreeForAllMillbrook", 2, false),
                                         std::tuple("FreeForAllSaltpan", 3, false)));

TEST_F(HudStatus, ThePingTakesItsColour) {
  BuildHud();
  // The limits lie just above 200 and 400: up to 200 there is no red, from 201 to 400 red joins
  // green, and from 401 green is gone.
  const std::tuple<int, float, bool> cases[] = {
      {200, 0, true}, {201, 1, true}, {400, 1, true}, {401, 1, false}};
  for (const auto& [ping, red, hasGreen] : cases) {
    hud->SetPing(ping);
    const Color color = ui.Get<Image>(hud, "_networkStatus").GetColor();
    EXPECT_EQ(std::pair(color.r, color.g > 0), std::pair(red, hasGreen)) << ping;
  }
  EXPECT_EQ(ui.TextOf(hud, "_pingText"), "401 ms");
}

}  // namespace
