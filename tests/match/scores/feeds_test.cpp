/*
 * Checks the two ways in which a battle tells its news: the feed of short lines, and the banners
 * that show one at a time. Some tests build a feed or a banner manager alone and follow its timing
 * with StepFor; others play a battle and report kills through the hud, to see texts, colours and
 * room on the screen. The feed drops old lines when it is full, while banners wait in a queue.
 */
#include "engine/canvas/text/markup.h"
#include "match/feeds/accolades_manager.h"
#include "match/feeds/kill_accolade.h"
#include "match/feeds/text_feed.h"
#include "platform/localization/localization_key.h"
#include "profile/local_profile.h"
#include "support/game/hud_test.h"

namespace {

using enum KillAccolades;
using Lines = std::vector<std::string>;

struct FeedsTest : HudTest {
  // Feed lines can be out of use and still be in the list, so only those in use are counted,
  // oldest first.
  Lines LinesOf(const TextFeed& feed) {
    Lines lines;
    for (const auto& line : feed.Lines()) {
      if (line->InUse()) lines.push_back(line->Text());
    }
    return lines;
  }
  // Plays until the feed is empty.
  TankController& Begin(const char* name, const char* ally, const char* enemy) {
    TankController& own = Play();
    StopBots();
    // Longer than a line lives, so that lines from the start of the battle do not mix with those
    // of the test.
    StepFor(6);
    own.UserProfile()->Profile().SetNickname(name);
    Ally().UserProfile()->Profile().SetNickname(ally);
    Enemy().UserProfile()->Profile().SetNickname(enemy);
    return own;
  }
  // The scores that show while the player is dead lie beside the lines of the kill feed.
  void ExpectReadableAfterDeath(TankController& own, TankController* assistant) {
    own.ClientKilled(&Enemy(), false, true);
    StepFor(1.5f);
    ASSERT_TRUE(hud->IsRespwan());
    // One line with an assistant, if there is one, and one without, since the longer line reaches
    // further towards the board.
    hud->BattleLogKilled(Enemy(), own, assistant);
    hud->BattleLogKilled(Enemy(), own, nullptr);
    StepFor(0.5f);
    const Rect board = RectOf(ui.Part(hud, "_board")).ScreenRect();
    for (const auto& line : ui.Get<TextFeed>(hud, "_killFeed").Lines())
      if (line->InUse()) EXPECT_FALSE(board.Overlaps(RectOf(*line).ScreenRect())) << line->Text();
  }
  std::string Banner(const AccoladesManager& banners) {
    return banners.Showing() ? ui.TextOf(banners.Showing(), "_text") : "none";
  }
};

TEST_F(FeedsTest, AFullFeedDropsItsOldestLineAndTheRestKeepTheirTimes) {
  TextFeed& feed = ui.Build<TextFeed>();
  for (const char* line : {"1", "2", "3"}) feed.AddLine(line);
  StepFor(2);
  // Six lines are one more than the feed holds, so "1" goes at once, long before its time.
  for (const char* line : {"4", "5", "6"}) feed.AddLine(line);
  EXPECT_EQ(LinesOf(feed), (Lines{"2", "3", "4", "5", "6"}));
  // Now "2" and "3" are 5.3 seconds old and gone, while the later three are 3.3 seconds old and
  // stay. The drop of "1" has not renewed any time.
  StepFor(3.3f);
  EXPECT_EQ(LinesOf(feed), (Lines{"4", "5", "6"}));
  feed.SetShortened(true);
  // A shortened feed has two lines. Here the newest one goes, unlike in a full feed.
  EXPECT_EQ(LinesOf(feed), (Lines{"4", "5"}));
  StepFor(2);
  EXPECT_EQ(LinesOf(feed), Lines{});
}

TEST_F(FeedsTest, KillLinesColourTheSidesAndTakeNoTagsFromNames) {
  // The enemy's name looks like a tag for the text size. It has to appear letter by letter and
  // must not change the line.
  TankController& own = Begin("Me", "Pal", "<size=500>X");
  hud->BattleLogKilled(own, Enemy(), &Ally());
  hud->BattleLogKilled(own, own, nullptr);
  hud->ShowAccolade(DoubleKill, 120, "killScore");
  StepFor(0.8f);
  Picture("feed");

  const Lines lines = LinesOf(ui.Get<TextFeed>(hud, "_killFeed"));
  // The accolade goes to the banners and adds no line to the feed.
  ASSERT_EQ(lines.size(), 2u);
  const StyledText kill = StyledText::FromMarkup(lines[0], FontStyle::Normal);
  EXPECT_TRUE(kill.characters == U"Me + Pal destroyed <size=500>X");
  // The line begins with the player's side in blue and ends with the enemy in red.
  EXPECT_EQ(kill.styles.front().color, Color::Rgb(0x47BBFF));
  EXPECT_EQ(kill.styles.back().color, Color::Rgb(0xF45050));
  EXPECT_TRUE(StyledText::FromMarkup(lines[1], FontStyle::Normal).characters == U"Me blew up");
}

TEST_F(FeedsTest, TheLongestBannerLeavesRoomForAFullFeed) {
  TankController& own = Begin("Thunderfoot of Quarry", "Bumblebolt the Second", "Rookie42523");
  // Five lines fill the feed. Kills 0, 2 and 4 name an assistant, so long and short lines
  // alternate.
  for (int kill = 0; kill < 5; ++kill)
    hud->BattleLogKilled(own, Enemy(), kill % 2 == 0 ? &Ally() : nullptr);
  hud->ShowAccolade(BattleObjective, 0, LocalizationKey("mode.challenge.goal").GetLocalized());
  StepFor(0.8f);
  Picture("feed_full");
}

TEST_F(FeedsTest, WhoIsDestroyedCanReadWhoDidIt) {
  TankController& own = Begin("Thunderfoot of Quarry", "Bumblebolt the Second", "Rookie42523");
  ExpectReadableAfterDeath(own, &Ally());
  Picture("feed_destroyed");
}

TEST_F(FeedsTest, WhoIsDestroyedInAWarCanReadWhoDidItToo) {
  TankController& own = Play("PointsWarSaltpan");
  StopBots();
  own.UserProfile()->Profile().SetNickname("Thunderfoot of Quarry");
  StepFor(6);
  ExpectReadableAfterDeath(own, nullptr);
}

TEST_F(FeedsTest, BannersComeOneAfterAnotherAndAKillsScoreFollowsLate) {
  AccoladesManager& banners = ui.Build<AccoladesManager>();
  int sounds = 0;
  banners.KillStart.Bind(&banners, [&] { ++sounds; });
  // With no score and no text there is nothing to tell, so this one is passed over and the double
  // kill comes first.
  banners.ShowAccolade(CoinPickUp, 0, "", 0);
  banners.ShowAccolade(DoubleKill, 12, "killScore", 2);
  banners.ShowAccolade(CoinPickUp, 30, "", 0);
  StepFor(0.3f);
  EXPECT_EQ(Banner(banners), "DOUBLE KILL");
  // The banner is there after 0.3 seconds, its score only by 0.8.
  EXPECT_FALSE(ui.Visible(banners, "_score"));
  StepFor(0.5f);
  EXPECT_TRUE(ui.Visible(banners, "_score"));
  EXPECT_EQ(ui.TextOf(banners, "_score"), "+12");
  StepFor(1.5f);
  EXPECT_EQ(Banner(banners), "+30");
  StepFor(2);
  EXPECT_EQ(Banner(banners), "none");
  // Only the double kill calls KillStart; the coins do not.
  EXPECT_EQ(sounds, 1);
}

TEST_F(FeedsTest, NewsOfAFlagReplaceWaitingOnesExceptThatItWasCaptured) {
  AccoladesManager& banners = ui.Build<AccoladesManager>();
  banners.ShowFlagNews(FlagStolen, "own taken", true);
  StepFor(0.3f);
  // These four come while the first banner shows, so they wait. "own dropped" replaces "own taken
  // again", which is about the same flag. "own captured" stays although newer news of that flag
  // follow, and "theirs taken" stays because it is about the other flag.
  banners.ShowFlagNews(FlagCaptured, "own captured", true);
  banners.ShowFlagNews(FlagStolen, "theirs taken", false);
  banners.ShowFlagNews(FlagStolen, "own taken again", true);
  banners.ShowFlagNews(FlagDropped, "own dropped", true);
  for (const char* banner : {"own taken", "own captured", "theirs taken", "own dropped", "none"}) {
    EXPECT_EQ(Banner(banners), banner);
    // A banner lasts about two seconds, so the looks at 0.3, 2.35, 4.4, 6.45 and 8.5 seconds each
    // meet the next one.
    StepFor(2.05f);
  }
}

TEST_F(FeedsTest, EveryKindHasABannerWithAText) {
  AccoladesManager& banners = ui.Build<AccoladesManager>();
  // Runs through the numbers of the enum up to AppearIntegral. A kind added after that one would
  // not be covered.
  for (int kind = 0; kind <= std::to_underlying(AppearIntegral); ++kind) {
    banners.ShowAccolade(KillAccolades(kind), 5, "47BBFF", 3);
    Steps(8);
    ASSERT_TRUE(banners.Showing()) << kind;
    // A text that begins with "accolade." is a key that found no translation.
    EXPECT_FALSE(Banner(banners).empty() || Banner(banners).starts_with("accolade.")) << kind;
    // Put away by hand, so that the next kind need not wait for this banner to end.
    banners.Showing()->SetActive(false);
  }
}

}  // namespace
