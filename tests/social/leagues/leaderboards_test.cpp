/*
 * Checks rankings, the weekly change of leagues and the made-up players, through the windows as
 * well as in the local server's data. The window tests either script the server's ranking answers
 * or use its own, then open a tab and look at what is visible. The league tests set a score, move
 * the clock past the week's end and wait for the report, closing other popups on the way. Some of
 * them run the server's sign-in step directly, so that a week can end without the client hearing
 * of it. The last tests compare the server's different views of the same made-up players.
 */
#include "app/clock.h"
#include "app/services.h"
#include "data/catalogue.h"
#include "data/modes/play_data.h"
#include "data/progress/league_data.h"
#include "data/progress/medal_data.h"
#include "engine/storage/settings.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/chat/chat.h"
#include "local_server/features/clans/clans.h"
#include "local_server/features/groups/group.h"
#include "local_server/players/made_up_players.h"
#include "local_server/players/standings.h"
#include "local_server/world/hooks.h"
#include "social/leagues/leaderboards_window.h"
#include "social/leagues/league_controller.h"
#include "social/leagues/league_popups.h"
#include "social/leagues/top_players_bar_window.h"
#include "social/mail/mail.h"
#include "social/mail/mail_entries.h"
#include "social/profiles/profile_entries.h"
#include "social/profiles/user_profile_window.h"
#include "support/game/game_test.h"
#include "support/ui/ui_driver.h"
#include "ui/screen_manager.h"
#include "ui/tabs/tab_controller.h"

namespace {

struct LeaderboardsTest : VeteranTest {
  // The signal is bound before the window is asked for, so that a load which finishes at once is
  // not missed. Half a second more lets the window come to rest before it is read or pictured.
  Ref<LeaderboardsWindow> Open(LeaderboardTabs tab) {
    const auto window = ui::Get<LeaderboardsWindow>();
    engine::Tracked listener;
    bool loaded = false;
    window->LoadedLeaderboards.Bind(&listener, [&loaded] { loaded = true; });
    App::ShowLeaderboard(tab);
    EXPECT_TRUE(PlayUntil([&] { return loaded; }, 10));
    RunFor(0.5);
    return window;
  }
  // So many rows, and the own place.
  void Answer(int rows, const char* position) {
    // Keys count from 0 and places from 1, so place "3" puts the player's own id into row "2".
    // With "-1", or with "714" among 100 rows, no row is his, and the second answer alone tells
    // his place.
    Json ranking = Json::Object{};
    // Scores fall by one from row to row (9000, 8999, ...), so the rows are already in ranking
    // order.
    for (int i = 0; i < rows; ++i)
      ranking.Set(std::to_string(i), Json::Object{{"userId", UniqueId::Generate()},
                                                  {"name", fmt::format("Player {}", i)},
                                                  {"score", std::to_string(9'000 - i)}});
    if (const int place = std::atoi(position); place > 0 && place <= rows)
      ranking.Member(std::to_string(place - 1)).Set("userId", Profile().PublicId());
    server->Answer("metagame.metagameHandler.getUsersBetweenPositionsInGlobalRanking",
                   Json::Object{{"ranking", ranking}});
    server->Answer("metagame.userHandler.getUserPositionAndScoreInGlobalRanking",
                   Json::Object{{"position", position}, {"score", "12"}});
  }

  // Finds the tab by its key, so the tests do not depend on the order of the tabs.
  void TapTab(ui::Driver::Owner window, std::string_view key) {
    ui.Get<TabController>(window, "_tabs").FindTab(key)->OnTabClick();
  }

  ui::Driver ui{world};
};

TEST_F(LeaderboardsTest, EachTabShowsItsRankingAndLeadsToTheProfiles) {
  PassTime(TimeSpan::FromDays(2));
  const auto window = Open(LeaderboardTabs::League);
  for (const char* tab :
       {"League", "Weekly", "BestPlayers", "BestLegions", "BestPlayersByLocale"}) {
    TapTab(window, tab);
    RunFor(1);
    ui.Picture(fmt::format("leaderboards_{}", tab));
  }
  TapTab(window, "BestPlayers");
  RunFor(0.5);
  // Index 1 is the second of the three best; tapping him must bring his profile to the top.
  ui.Tap(window, "_topThree/_leaderboardTopThreeItems[1]");
  EXPECT_TRUE(
      PlayUntil([] { return App::ScreenManager()->IsOnTop(ui::Find<UserProfileWindow>()); }, 5));
}

TEST_F(LeaderboardsTest, ThePlayersOwnPlaceIsAlwaysInSight) {
  // pinned says whether the own row is shown apart from the list. That is so for places 60 and
  // 714, which lie out of sight when the window opens, but not for 3 or 5, which are in view, nor
  // for "-1", where there is no place to show.
  const struct {
    int rows;
    const char* position;
    bool pinned;
  } cases[] = {{0, "-1", false},  {2, "2", false},   {100, "-1", false}, {100, "3", false},
               {100, "5", false}, {100, "60", true}, {100, "714", true}};
  for (const auto& [rows, position, pinned] : cases) {
    SCOPED_TRACE(fmt::format("{} rows, place {}", rows, position));
    Answer(rows, position);
    const auto window = Open(LeaderboardTabs::BestPlayers);
    EXPECT_EQ(ui.Visible(window, "_localPlayerItem"), pinned);
    // The three best have a display of their own, so the labels of the list appear from the fourth
    // row on.
    EXPECT_EQ(ui.Visible(window, "_playerItemLabels"), rows > 3);
    ui.Picture(fmt::format("leaderboards_{}_{}", rows, position));
    // Each case opens the window afresh, so that it loads the answers scripted for that case.
    App::ScreenManager()->Back();
    RunFor(1);
  }
}

// The week's end pays and promotes once, however often the player signs in, and is reported once.
TEST_F(LeaderboardsTest, ALeagueWeekEndsOnce) {
  const auto& leagues = Catalogue::Current().leagues;
  // A copy, because the profile's league changes during the test and the old one is compared
  // afterwards.
  const Def<LeagueData> before = Profile().League();
  const Def<LeagueData>& next = leagues[leagues.IndexOf(before) + 1];
  EditPlayer([&](Json& player) {
    // Five points above the threshold of the next league are enough for promotion. After the reset
    // the score stands at the threshold itself, so the five are gone.
    player.Set("leagueScore", std::to_string(next->LevelScore() + 5));
    player.Set("softCurrency", 1'000);
  });
  Resync();
  const DateTime reset = Profile().NextLeagueReset();
  PassTime(reset - App::ServerTime() + TimeSpan::FromMinutes(1));
  // Sign-ins from before the week's end must not count in the number of handshakes checked below.
  server->ForgetReceived();
  const auto popup = [] { return ui::Find<LeagueResetPopUp>(); };
  const auto isShown = [&] { return App::ScreenManager()->IsOnTop(popup()); };
  // Other popups greet the player, too.
  for (int i = 0; i < 40 && !PlayUntil(isShown, 1.5); ++i) App::ScreenManager()->Back();
  // The loop gives up after 40 waits of 1.5 seconds, so it may also end without the report.
  ASSERT_TRUE(isShown());
  RunFor(1);
  ui.Picture("league_reset");
  // One connect ends the week. The new day may bring another, but no row of them.
  EXPECT_THAT(server->Received("handshake").size(), testing::AnyOf(1, 2));
  EXPECT_EQ(Profile().League(), next);
  EXPECT_EQ(Profile().PreviousLeague(), before);
  EXPECT_EQ(Profile().LeagueScore(), next->LevelScore());
  EXPECT_GT(Profile().NextLeagueReset(), App::ServerTime());
  // The connect that ends the week brings its pay.
  EXPECT_GT(Profile().SoftCurrency(), 1'000);
  // The client's gems are compared with the server's record, so pay that reached one side alone
  // would show.
  EXPECT_EQ(Json(Profile().HardCurrency()), server->Player(kPlayer)["hardCurrency"]);
  ui.Tap(popup(), "_nextButton");
  RunFor(1);
  ui.Picture("league_reset_tournament");
  ui.Tap(popup(), "_nextButton");
  RunFor(1);
  server->Transact([](LocalServer::Transaction& t) {
    // A copy of the record after the week was settled. A further sign-in in the same week may
    // neither pay again nor move the league or the score.
    const Json settled = t.Record(kPlayer);
    LocalServer::OnSignIn::Run(t.LedgerOf(kPlayer));
    for (const char* key : {"softCurrency", "hardCurrency", "leagueId", "leagueScore", "subLeague"})
      EXPECT_EQ(t.Record(kPlayer)[key], settled[key]) << key;
  });
}

// Each letter is a week: f for one with a battle that brings no score, v for one in which the
// player only looks in, and a dot for one in which he is away.
TEST_F(LeaderboardsTest, ABreakFromBattlesCostsOneLeague) {
  // High enough that the worst case, a loss of two leagues, still ends at a valid index (2).
  constexpr int kStart = 4;
  const auto& leagues = Catalogue::Current().leagues;
  // In "fvv" the first v closes the week that had a battle and costs nothing, while the second
  // closes an idle one and costs a league. More idle weeks cost no more ("fvvvvv" is 1), but a new
  // battle starts the count again, so the two breaks in "f.f.f" cost 2.
  const std::pair<std::string_view, int> cases[] = {
      {"fff", 0}, {"fv", 0}, {"fvv", 1}, {"f.v", 1}, {"fvvvvv", 1}, {"f....v", 1}, {"f.f.f", 2}};
  for (const auto& [weeks, lost] : cases) {
    for (bool isFirst = true; const char week : weeks) {
      PassTime(TimeSpan::FromDays(7));
      server->Transact([&](LocalServer::Transaction& transaction) {
        LocalServer::Ledger& ledger = transaction.LedgerOf(kPlayer);
        if (week != '.') LocalServer::OnSignIn::Run(ledger);
        // The league is set after the first sign-in, so that the closing of the week before cannot
        // move it.
        if (std::exchange(isFirst, false)) {
          ledger.user.leagueId = IdOf(leagues[kStart]);
          ledger.user.leagueScore = std::to_string(leagues[kStart]->LevelScore());
        }
        const Def<PlayData> play = Catalogue::Current().playDatas[0];
        const Json results = Json::Object{{"kills", 3}};
        if (week == 'f') LocalServer::EndBattle(ledger, {*play->Mode(), results, play});
      });
    }
    EXPECT_EQ(IdOf(leagues[kStart - lost]), LocalServer::IdIn(server->Player(kPlayer)["leagueId"]))
        << weeks;
  }
}

TEST_F(LeaderboardsTest, AWeeksReportOutlastsARestart) {
  // Starts the client anew and opens the same settings file again, so what was written there
  // outlives the restart. The first call makes the client use that file before the week ends; the
  // second is the restart being tested.
  const auto startAgain = [this] {
    StartAgain();
    Service<Settings>().Open(home / "settings.json").value();
    SignIn();
  };
  startAgain();
  EditPlayer([](Json& player) { player.Set("leagueScore", "900000"); });
  // A copy of the week's group. Once the profile names another, the new week has reached the
  // client.
  const std::string week = Profile().SubLeague();
  PassTime(Profile().NextLeagueReset() - App::ServerTime() + TimeSpan::FromMinutes(1));
  ASSERT_TRUE(PlayUntil([&] { return Profile().SubLeague() != week; }, 20));
  startAgain();
  const auto isShown = [] { return App::ScreenManager()->IsOnTop(ui::Find<LeagueResetPopUp>()); };
  // Waits for the report and steps back from whatever else is on top, up to 40 times.
  for (int i = 0; i < 40 && !PlayUntil(isShown, 1.5); ++i) App::ScreenManager()->Back();
  EXPECT_TRUE(isShown());
}

TEST_F(LeaderboardsTest, AReportWaitsUntilBothOfItsPagesHaveCome) {
  const auto isShown = [] { return App::ScreenManager()->IsOnTop(ui::Find<LeagueResetPopUp>()); };
  EditPlayer([](Json& player) { player.Set("leagueScore", "900000"); });
  server->Transact([](auto& t) { LocalServer::OnSignIn::Run(t.LedgerOf(kPlayer)); });
  PassTime(TimeSpan::FromDays(7));
  // Refuses one of the report's two ranking requests in each round. The popup must then stay away
  // for ten waits of 1.5 seconds, and not come with half of its content.
  for (const char* place : {"Weekly", "League"}) {
    server->Next(fmt::format("metagame.userHandler.getUserPositionAndScoreIn{}Ranking", place),
                 LocalServer::Mishap::Refuse);
    Resync();
    for (int i = 0; i < 10; ++i) {
      EXPECT_FALSE(PlayUntil(isShown, 1.5)) << place;
      App::ScreenManager()->Back();
    }
  }
  // Nothing is refused this time. Both pages arrive, and the report that was held back is shown.
  Resync();
  for (int i = 0; i < 40 && !PlayUntil(isShown, 1.5); ++i) App::ScreenManager()->Back();
  ASSERT_TRUE(isShown());
  RunFor(1);
  ui.Tap(ui::Find<LeagueResetPopUp>(), "_nextButton");
  RunFor(1);
  EXPECT_TRUE(ui.Visible(ui::Find<LeagueResetPopUp>(), "_tournamentReport"));
}

TEST_F(LeaderboardsTest, ResultsThatWereNotReadAreShownOneAfterAnother) {
  // Two weeks end on the server with no Resync() between them, so both results are waiting when
  // the client next connects.
  for (const char* score : {"900000", "800000"}) {
    EditPlayer([&](Json& player) { player.Set("leagueScore", score); });
    PassTime(TimeSpan::FromDays(7));
    server->Transact([](auto& t) { LocalServer::OnSignIn::Run(t.LedgerOf(kPlayer)); });
  }
  const auto popup = [] { return ui::Find<LeagueResetPopUp>(); };
  const auto isShown = [&] { return App::ScreenManager()->IsOnTop(popup()); };
  // The older result comes first, and each connect brings one. The texts show the same scores with
  // separators.
  for (const char* score : {"900,000", "800,000"}) {
    Resync();
    for (int i = 0; i < 40 && !PlayUntil(isShown, 1.5); ++i) App::ScreenManager()->Back();
    ASSERT_TRUE(isShown()) << score;
    RunFor(1);
    EXPECT_EQ(ui.TextOf(popup(), "_previousLeagueScoreText"), score);
    // Taps through however many pages the report has, until it closes.
    while (isShown()) {
      ui.Tap(popup(), "_nextButton");
      RunFor(1);
    }
  }
  // Both results have been read, so a third connect must bring none.
  Resync();
  EXPECT_FALSE(PlayUntil(isShown, 5));
}

// The first of a week wears its medal and keeps the lesser one; his chests come in one letter.
TEST_F(LeaderboardsTest, TheBestOfAWeekAreHonoured) {
  // This score is meant to put him first in his week, which the gold medal below confirms.
  EditPlayer([](Json& player) { player.Set("leagueScore", "900000"); });
  PassTime(Profile().NextLeagueReset() - App::ServerTime() + TimeSpan::FromMinutes(1));
  const auto wears = [this](const char* medal) {
    return std::ranges::count(Profile().Medals(), Catalogue::Current().Find<MedalData>(medal)) > 0;
  };
  ASSERT_TRUE(PlayUntil([&] { return wears("WeekGold"); }, 20));
  EXPECT_TRUE(wears("Contender"));
  EXPECT_FALSE(wears("WeekSilver"));
  // Counts by title. Exactly one letter is expected, even if it carries several chests.
  const auto letters = [] {
    return std::ranges::count(App::MailboxDatas(), "Week's ranking: your chests",
                              &App::NewEmailData::Title);
  };
  App::ShowMailbox();
  EXPECT_TRUE(PlayUntil([&] { return letters() == 1; }, 20));
}

TEST_F(LeaderboardsTest, TheTablesAndTheBannerTellTheRewardsAndTheBest) {
  PassTime(TimeSpan::FromDays(1));
  const auto bar = ui::Get<TopPlayersBarWindow>();
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(bar, "_panel"); }, 30));
  ui.Picture("home_top_players");
  Open(LeaderboardTabs::Weekly);
  ui.Present<LeagueDescrptionPopup>("week_rewards");
  ui.Present<LeagueProgressionPopUp>("all_leagues");
  ui.Present<LeagueRewardViewController>("place_reward", [](auto& view) { view.Setup(2, true); });
}

// The made-up players go on scoring, and none of it depends on when it is asked.
TEST_F(LeaderboardsTest, MadeUpPlayersKeepScoring) {
  std::vector<int64_t> scores;
  // One made-up player is followed for three days; which one does not matter.
  const UniqueId player = LocalServer::MadeUpPlayers()[40].id;
  for (int day = 0; day < 3; ++day) {
    server->Transact([&](LocalServer::Transaction& t) {
      scores.push_back(LocalServer::TotalScoreOf(t, player));
      // The ranking has to be in falling order on each of the days, not just when it is first
      // asked for.
      const auto ranking = LocalServer::GlobalRanking(t);
      EXPECT_TRUE(
          std::ranges::is_sorted(ranking, std::greater(), &LocalServer::RankedPlayer::score));
    });
    PassTime(TimeSpan::FromDays(1));
  }
  // Equal neighbours are allowed, since a day may bring nothing, but over the whole time the score
  // must have grown.
  EXPECT_TRUE(std::ranges::is_sorted(scores));
  EXPECT_GT(scores[2], scores[0]);
}

TEST_F(LeaderboardsTest, AMadeUpPlayerIsTheSameEverywhere) {
  PassTime(TimeSpan::FromDays(3));
  server->Transact([](LocalServer::Transaction& t) {
    // The week before the present one, which is over, so its score should already be part of the
    // total.
    const auto lastWeek =
        LocalServer::LeagueWeeks().Numbered(LocalServer::LeagueWeek(t.now).number - 1);
    // Five views are compared for each player: the public card, the info, the card, the chat user
    // and the clan member. All have to name the same rank.
    for (const auto& [player, publicId] : LocalServer::MadeUpPlayers() | std::views::take(40)) {
      const Json card = LocalServer::PublicCardOf(t, player);
      const UniqueId rank = LocalServer::IdIn(card["rankId"]);
      EXPECT_EQ(LocalServer::InfoOf(t, player).rankId, rank);
      EXPECT_EQ(LocalServer::CardOf(t, player).metadata.rankId, rank);
      EXPECT_EQ(LocalServer::ChatUserOf(t, player).metadata->rankId, rank);
      EXPECT_EQ(LocalServer::MemberOf(t, {player}).rankId, rank);
      EXPECT_LE(LocalServer::WeekScoreOf(t, player, lastWeek), card["totalScore"].AsInt());
    }
  });
}

}  // namespace
