/*
 * Checks the tables of a battle: the scores window, the small panel at the side, the rows of past
 * battles and the result screen at the end. The tests play a battle with the bots stopped and hand
 * the hud made-up scores, so that the order of the rows is known. ToggleBattleStatus opens the
 * scores window, the scores button opens the panel, and ShowTimeOut starts the result screen,
 * which shows the verdict first and the table after it.
 */
#include "match/results/mach_result_screen.h"
#include "match/scores/battle_player_info.h"
#include "match/scores/battle_player_info_panel.h"
#include "match/scores/battle_status_player_history.h"
#include "match/scores/score_window_bottom_panel_controller.h"
#include "match/scores/scores_window.h"
#include "support/engine/hand.h"
#include "support/game/hud_test.h"

namespace {

using TankNetwork::PlayerScore;

struct ScoreboardTest : HudTest {
  TankController& Begin(std::string_view play) {
    TankController& own = Play(play);
    StopBots();
    session.SetOfflineGameStatus(true);
    return own;
  }
  // Everybody, the player in this place.
  std::vector<PlayerScore> Ranking(int place) {
    // The player is taken out first, so that he is not listed twice, and then put in at his place,
    // which counts from 1 to 8. The scores fall by 135 from row to row: the first has 8 kills and
    // 1080 points, the third 6 and 810, the last 1 and 135.
    std::vector<TankController*> tanks = Tanks();
    std::erase(tanks, hud->LocalPlayer());
    tanks.insert(tanks.begin() + place - 1, hud->LocalPlayer());
    std::vector<PlayerScore> scores;
    for (int left = 8; const TankController* tank : tanks) {
      scores.push_back({tank->UserId(), left, 8 - left, left * 135});
      --left;
    }
    return scores;
  }
  BattleStatusPlayerInfo& Row(int index) { return *hud->ScoresWindow().StatusItems()[index]; }
  BattlePlayerInfoPanel& Panel() {
    return ui.Get<BattlePlayerInfoPanel>(hud, "_battlePlayerInfoPanel");
  }
};

TEST_F(ScoreboardTest, ThePlayersTeamHasTheFirstBlockAndUnknownPlayersAreSkipped) {
  TankController& own = Begin("TeamBattleSaltpan");
  // Makes this enemy the one to take revenge on, which marks his row below.
  own.SetWhoKilledMe(Enemy().UserId());
  hud->ToggleBattleStatus();
  hud->UpdateScores(std::vector<PlayerScore>{{.playerId = Enemy().UserId(), .score = 90},
                                             {.playerId = 999, .score = 80},
                                             {.playerId = Ally().UserId(), .score = 70},
                                             {.playerId = own.UserId(), .kills = 2, .score = 60}});
  std::string scores;
  for (int i = 0; i < 8; ++i) scores += ui.TextOf(Row(i), "_score") + " ";
  // Rows 0 to 3 belong to the player's team and 4 to 7 to the enemies, each block sorted by score.
  // The enemy with 90 leads the battle but still opens the second block, and the 80 of the unknown
  // player is nowhere.
  EXPECT_EQ(scores, "70 60 - - 90 - - - ");
  EXPECT_TRUE(Row(1).IsPlayer());
  EXPECT_TRUE(ui.Visible(Row(4), "_revenge"));
  EXPECT_EQ(ui.TextOf(hud, "_killText"), "2");
  // He is third among the known players but second in his team, and the team is what counts here.
  EXPECT_EQ(ui.TextOf(hud, "isPlayerRankText"), "No.2");
  EXPECT_FALSE(Panel().DielistItem()[2]->PlayerInfo());

  hud->UpdateScores(Ranking(3));
  StepFor(0.5f);
  Picture("scoreboard_teams");
  hud->ScoresWindow().SetTimedOut(true);
  // Once the time is up there is no more revenge to take, so the marks go.
  for (int i = 0; i < 8; ++i) EXPECT_FALSE(ui.Visible(Row(i), "_revenge"));
}

TEST_F(ScoreboardTest, AnArrowMarksAChangeOfPlaceForAWhile) {
  Begin("FreeForAllSaltpan");
  hud->UpdateScores(Ranking(3));
  hud->ToggleBattleStatus();
  // The first scores have no earlier place to compare with, so there is no arrow yet.
  EXPECT_FALSE(ui.Visible(Row(2), "_arrow"));
  hud->UpdateScores(Ranking(1));
  EXPECT_TRUE(ui.Visible(Row(0), "_arrow"));
  // The player rose from place 3 to 1, and his arrow is turned over. The tank he pushed from 1 to
  // 2 has the arrow the other way up.
  EXPECT_EQ(ui.Part(Row(0), "_arrow").LocalScale().y, -1);
  EXPECT_EQ(ui.Part(Row(1), "_arrow").LocalScale().y, 1);
  StepFor(0.5f);
  Picture("scoreboard");
  StepFor(3);
  // The same ranking once more, after the arrow has had its time. It must not bring the arrow
  // back.
  hud->UpdateScores(Ranking(1));
  EXPECT_FALSE(ui.Visible(Row(0), "_arrow"));
}

TEST_F(ScoreboardTest, ABoardStaysTwoSecondsAndThenClosesByItself) {
  Begin("FreeForAllSaltpan");
  hud->UpdateScores(Ranking(4));
  // The second tap must leave the board open. It is still there after 1.8 seconds and gone after
  // 2.4.
  for (int tap = 0; tap < 2; ++tap) Hand(world).Tap(ui.Part(hud, "_scoresButton"));
  StepFor(1.8f);
  Picture("status_panel");
  EXPECT_TRUE(Panel().IsOpen());
  StepFor(0.6f);
  EXPECT_FALSE(Panel().IsOpen());
  EXPECT_FALSE(ui.Visible(Panel(), "Panel"));
}

TEST_F(ScoreboardTest, APlayerWhoIsOutSeesTheBoardUntilHeChoosesToWatch) {
  TankController& own = Begin("LastTankSaltpan");
  hud->UpdateScores(Ranking(8));
  hud->SpectateGame();
  own.SetEnergy(0);
  // Longer than the two seconds after which the board closes for a player who is still in the
  // battle.
  StepFor(3);
  Picture("status_out");
  EXPECT_TRUE(Panel().IsOpen());
  EXPECT_FALSE(ui.Visible(hud, "_fireButton"));
  Hand(world).Tap(ui.Part(Panel(), "_watchButton"));
  EXPECT_FALSE(Panel().IsOpen());
  EXPECT_TRUE(ui.Visible(hud, "_spectatorUI"));
  Hand(world).Tap(ui.Part(hud, "_scoresButton"));
  EXPECT_TRUE(Panel().IsOpen());

  // From here on he counts as a spectator, and the large window has to show its part for those who
  // watch.
  own.Spectating = true;
  hud->ToggleBattleStatus();
  StepFor(2);
  Picture("scores_watching");
  EXPECT_TRUE(
      ui.Visible(world.FindFirst<ScoreWindowBottomPanelController>(), "_spectateVisualObject"));
  Hand(world).Tap(ui.Part(hud->ScoresWindow(), "_closeButton"));
  StepFor(1);
  EXPECT_FALSE(hud->ScoresWindow().IsOpen());
}

TEST_F(ScoreboardTest, WhoIsOutOfALastTankMatchTurnsGrey) {
  Begin("LastTankSaltpan");
  TankController& out = Enemy();
  out.UserProfile()->Profile().SetClanName("Old Oaks");
  out.InflictDamage(1'000'000, *hud->LocalPlayer(), {}, false, false, true);
  out.SetDontRespawn(true);
  // Only the ids are given and the scores stay at zero. The player comes first, so the destroyed
  // tank is at index 1.
  hud->UpdateScores(std::vector<PlayerScore>{{hud->LocalPlayerId()}, {out.UserId()}});
  const auto& row = Panel().DielistItem()[1];
  // The space within the clan's name becomes one that does not break, so that the name stays on
  // one line.
  EXPECT_EQ(row->PlayerInfo()->clanName, "<color=#85682b>[Old\u00A0Oaks]</color>");
  EXPECT_TRUE(ui.Part(row, "_notRevengeObj").ActiveSelf());
}

TEST_F(ScoreboardTest, AHistoryRowTellsItsPlayerUnlessItIsEmpty) {
  auto& row = ui.Build<BattleStatusPlayerHistory>();
  std::vector<UniqueId> selected;
  row._playerSelected.Bind(&row, [&](UniqueId id) { selected.push_back(id); });
  BattleStatusPlayerHistory::ResultInfo past;
  past.publicId = "5ec2e7aa-1111-4111-8111-111111111111"_id;
  row.Setup(past, true, 6, false);
  EXPECT_EQ(ui.TextOf(row, "_rank"), "3");
  row.OnClick();
  past.isEmptyResult = true;
  row.Setup(past, true, 6, false);
  row.OnClick();
  // Two clicks but one id: a row with an empty result tells nothing, even though the id is still
  // set.
  EXPECT_EQ(selected, std::vector{past.publicId});
}

// One end of a battle and what the screen has to show for it. The lead is seen from the player's
// team and is negative in a defeat; the place counts from 1. The name ends up in the names of the
// test and its pictures, so it has to be unique and made of plain letters.
struct Verdict {
  const char *play, *name;
  int lead, place;
  const char *panel, *message;
  int chests;
};

struct VerdictTest : ScoreboardTest, testing::WithParamInterface<Verdict> {};

TEST_P(VerdictTest, ComesFirstAndThenTheTable) {
  const Verdict& verdict = GetParam();
  // UpdateTeamsScore takes the score of team A first, so the lead is turned round for a player in
  // team B: a win by 3 is then 9 to 12.
  const int lead = Begin(verdict.play).Team() == GameTeam::B ? -verdict.lead : verdict.lead;
  hud->LocalPlayer()->UserProfile()->Profile().SetClanName("Iron Orchard");
  hud->UpdateScores(Ranking(verdict.place));
  hud->UpdateTeamsScore(12 + lead, 12);
  hud->ShowTimeOut();
  StepFor(1.2f);
  Picture(std::string("verdict_") + verdict.name);
  MachResultScreen& screen = hud->ResultWindow();
  EXPECT_TRUE(ui.Visible(hud, std::string("_timeoutResultPanel/") + verdict.panel));
  ASSERT_EQ(screen.Players().size(), 8u);
  // The rows are already made while the verdict shows, but even the first has no visible body yet.
  EXPECT_FALSE(ui.Visible(screen.Players().front(), "Body"));

  StepFor(3);
  Picture(std::string("table_") + verdict.name);
  EXPECT_FALSE(ui.Visible(hud, "_timeoutResultPanel"));
  EXPECT_EQ(ui.TextOf(screen, "Head"), verdict.message);
  // Battles with teams and battles without them mark a chest with different parts of the row.
  const char* chest = hud->HaveTeam() ? "_boxObj" : "_boxIcon";
  EXPECT_EQ(std::ranges::count_if(screen.Players(),
                                  [&](const auto& row) { return ui.Visible(row, chest); }),
            verdict.chests);
  // The last row is looked at here, as the first was above, so the table has to be complete.
  EXPECT_TRUE(ui.Visible(screen.Players().back(), "Body"));
}

INSTANTIATE_TEST_SUITE_P(
    All, VerdictTest,
    testing::Values(Verdict{"TeamBattleSaltpan", "win", 3, 2, "_winTextsObj", "VICTORY", 4},
                    Verdict{"TeamBattleSaltpan", "lose", -3, 5, "_loseText", "DEFEAT", 4},
                    Verdict{"TeamBattleSaltpan", "draw", 0, 5, "_endOrDraw", "DRAW", 0},
                    Verdict{"FreeForAllSaltpan", "place", 0, 2, "_endOrDraw", "NO. 2", 3}),
    [](const auto& info) { return std::string(info.param.name); });

}  // namespace
