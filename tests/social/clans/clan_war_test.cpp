// Whole clan wars on the local server, by taps.
#include "app/requests/clans.h"
#include "app/services.h"
#include "data/clans/player_clan_data.h"
#include "data/modes/play_data.h"
#include "engine/graphics/still_picture.h"
#include "garage/garage_controllers.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/features/clans/war.h"
#include "local_server/players/made_up_players.h"
#include "metagame/records/clans/clan_rankings.h"
#include "metagame/records/competition/battle_history.h"
#include "metagame/session/metagame_handler_client.h"
#include "social/chat/old_message_item.h"
#include "social/chat/window/chat_window.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_war_strips.h"
#include "social/clans/social_window.h"
#include "social/clans/war/chat/clan_war_chat.h"
#include "social/clans/war/chat/clan_war_chat_panel.h"
#include "social/clans/war/clan_war_join_popup.h"
#include "social/clans/war/clan_war_popup_screen.h"
#include "social/clans/war/history/legion_window.h"
#include "social/clans/war/legion_supremacy_window.h"
#include "social/clans/war/rewards/clan_war_results_popup.h"
#include "social/clans/war/social_battle_window.h"
#include "social/clans/war/war_facts.h"
#include "social/mail/mail.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"

namespace {

using HandlerResponses::ClanRankingEntry;

// Plays clan wars against the local server by moving the clocks to chosen hours of the week,
// tapping through the social window and comparing what the client shows with what the server
// holds. The fixture enters the game in its constructor; the tests then move time with GoTo,
// change the server's state inside Transact, and wait with PlayUntil or Resync until the client
// has caught up. In these tests a sign-up opens on Monday, its war runs from Tuesday until the
// start of Thursday, and the next sign-up is open by Thursday afternoon. Time moves forward alone,
// so the order of the GoTo calls within a test matters.
struct ClanWarTest : ClaimsTest {
  explicit ClanWarTest(bool withChat = false) {
    // The base fixture has already been built when this body runs, so the flag is set first and
    // the app is started again with it before the player enters.
    chat = withChat;
    if (chat) Restart();
    Enter();
  }

  SocialWindow& Page() { return *ui::Get<SocialWindow>(); }
  SocialBattleWindow& Tab() { return *ui::Get<SocialBattleWindow>(); }
  const PlayerClan& Clan() { return *Profile().PlayerClan()->Clan; }

  void OpenTab() {
    Stack().ShowScreen(Screens::Social);
    // The page must have finished refreshing the clan before its tab is tapped. A failed ASSERT
    // leaves this helper and not the test that called it.
    ASSERT_TRUE(PlayUntil([this] { return !Page().ClanRefreshing(); }));
    ui.Settle();
    ui.Tap(Page(), "_tabs[4].button");
    ui.Settle();
  }
  // Moves the clocks to this moment of the next week.
  void GoTo(int day, int hour) {
    const DateTime now = App::ServerTime();
    // Counts days from Monday as 0, while DayOfWeek counts from Sunday as 0. Wednesday is 3 there
    // and gives (3 + 6) % 7 = 2; Sunday is 0 and gives 6.
    const int today = (static_cast<int>(now.DayOfWeek()) + 6) % 7;
    DateTime then = now.Date().AddDays(day - today).AddHours(hour);
    // A moment that has passed, or is this very one, is moved a week on, so the clocks never stand
    // still or turn back. From Sunday 23:00, GoTo(0, 0) first finds the Monday six days ago, adds
    // seven days and so moves time by one hour.
    if (then <= now) then = then.AddDays(7);
    PassTime(then - now);
  }
  void MakeDeputy() {
    server->Transact([](LocalServer::Transaction& transaction) {
      LocalServer::Clan& clan = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
      LocalServer::SetRole(transaction, clan, kPlayer, LocalServer::kDeputy);
    });
    // The role was changed on the server behind the client's back, so the client has to fetch its
    // state anew before it treats the player as a deputy.
    Resync();
  }
  // Ends a battle in which the player has destroyed so many tanks.
  void Score(int kills) {
    server->Transact([kills](LocalServer::Transaction& transaction) {
      const Def<PlayData> play = Catalogue::Current().playDatas[0];
      // No match is played: the battle is ended straight on the server, with results that hold
      // nothing but the kills. The client learns of it later, so a test must wait before it reads
      // the new score there.
      const Json results = Json::Object{{"kills", kills}};
      LocalServer::EndBattle(transaction.LedgerOf(kPlayer), {*play->Mode(), results, play});
    });
  }
  // Gives -1 both when the player's clan has no entry and when the player is not listed in it,
  // which keeps a listed fighter without points, at 0, apart from these. The client must know a
  // war already, for it is read without a check.
  int OwnContribution() {
    const auto* clan = App::ClanWarContributionsDict().Find(App::ClanWar()->clanId);
    if (!clan) return -1;
    for (const auto& member : clan->contributions)
      if (member.publicId == Profile().PublicId()) return static_cast<int>(member.contribution);
    return -1;
  }
  int CoinsOnServer() { return server->Player(kPlayer)["softCurrency"].AsInt(); }
};

TEST_F(ClanWarTest, AWholeWeekWithThePageOpenOverEveryBorder) {
  // The rank the player starts with may not sign the clan up, as the next test shows, so he is
  // promoted before the page is opened.
  MakeDeputy();
  // One hour before the sign-up opens, so that the page is already on the screen when the week
  // turns.
  GoTo(6, 23);
  OpenTab();
  EXPECT_FALSE(ui.Visible(Tab(), "_registering"));
  GoTo(0, 0);
  ASSERT_TRUE(PlayUntil([] { return App::IsClanWarSignUp(); }));
  Settle();  // The week of the leagues ends too, for which the client connects anew.
  ASSERT_TRUE(PlayUntil([this] { return ui.Visible(Tab(), "_registering"); }));
  Wait(1);
  ui.Picture("clan_war_sign_up");

  // The clan signs up. A second tap while the first is on its way changes nothing.
  ui.Tap(Tab(), "_mainButton");
  ui.Settle();
  ui.Tap(*ClanPageSupremacy, "_signUpButton");
  ui.Settle();
  const auto join = ui::Get<ClanWarJoinPopUp>();
  Wait(2);  // The models of the chests take the place of the pictures, and burst open.
  EXPECT_FALSE(ui.Visible(join, "_picture"));
  ui.Picture("clan_war_join");
  ui.Tap(join, "_joinButton");
  ui.Tap(join, "_joinButton");
  ASSERT_TRUE(PlayUntil([] { return App::ClanWarParticipation(); }));
  // Counted on the server's side, where a second request would show even if it had changed
  // nothing.
  EXPECT_EQ(server->Received("metagame.clanHandler.setClanWarParticipation").size(), 1);
  ui.Settle();
  ui.Picture("clan_war_signed_up");
  ui.Tap(join, "_joinButton");  // To sign off costs medals, so this only asks.
  ui.Settle();
  ui.Picture("clan_war_sign_off");
  EXPECT_TRUE(App::ClanWarParticipation());
  // Back leaves the question without a yes. The clan stays signed up, which the war that begins
  // next depends on.
  ui.PressBack();
  ui.Settle();

  // The war begins, and the page for signing up goes.
  GoTo(1, 0);
  ASSERT_TRUE(PlayUntil([this] { return Page().CurrTab() == SocialTab::Campaign; }));
  ASSERT_TRUE(PlayUntil([] { return App::HasClanWar() && IsRunning(*App::ClanWar()); }));
  Wait(1.2);
  EXPECT_TRUE(ui.Visible(Tab(), "_inBattle"));
  GoTo(1, 20);
  Score(25);
  ui.Tap(Tab(), "_mainButton");
  ui.Settle();
  const auto details = ui::Get<ClanWarPopUpScreen>();
  // A kill reported without a scoreboard is worth one point, so 25 kills make exactly 25.
  ASSERT_TRUE(PlayUntil([this] { return OwnContribution() == 25; }));
  Wait(2);
  ui.Picture("clan_war_rewards");
  ui.Tap(details, "_panelButtons[1]");
  Wait(0.5);
  ui.Picture("clan_war_fighters");
  // The player alone would bring the clan to exactly 25, so a higher score proves that the made-up
  // members have fought too.
  EXPECT_GT(App::ClanWar()->clanScore, 25);
  const auto rankings =
      Await(App::GetMetagameHandlerClient().GetClanRankings(Profile().ClanId()))->Result();
  const auto own =
      std::ranges::find(rankings->clanWar, Profile().PublicId(), &ClanRankingEntry::publicId);
  // Has to stop the test here, because the entry is dereferenced in the next lines.
  ASSERT_NE(own, rankings->clanWar.end());
  // This is the player's first war in the test, so the current score and the one of all time must
  // agree.
  EXPECT_EQ(own->scoreCurrent, 25);
  EXPECT_EQ(own->scoreAllTime, 25);

  // It ends while the player looks, and pays once.
  GoTo(3, 0);
  ASSERT_TRUE(PlayUntil([] { return App::HasClanWarRewards(); }));
  EXPECT_FALSE(IsRunning(*App::ClanWar()));
  EXPECT_TRUE(PlayUntil([this] {
    // How the war ends depends on what the made-up members of both clans have scored, so each of
    // the three outcomes is accepted.
    const std::string& news = Clan().notices.at(0).type;
    return news == "warVictory" || news == "warDefeat" || news == "warDraw";
  }));
  EXPECT_TRUE(Page().SocialCheckBack());
  Wait(1.2);
  ui.Picture("clan_war_over");
  // Chests and coins are noted before the claim, since the rewards are gone from the client once
  // they have been collected.
  const size_t chests = App::ClanWarRewards()->chests.size();
  const int coins = Profile().SoftCurrency(), coinsOfServer = CoinsOnServer();
  ui.Tap(Tab(), "_collectButton");
  const auto results = ui::Get<ClanWarResultsPopUp>();
  ASSERT_TRUE(PlayUntil([&] { return ui.Visible(results, "_claimButton"); }));
  Wait(0.5);
  ui.Picture("clan_war_results");
  // Has to be set before the taps, as it applies to the next claim. With the second tap it puts
  // the rule to the test that a war pays once.
  server->Next("metagame.userHandler.claimClanWarReward", LocalServer::Mishap::Repeat);
  ui.Tap(results, "_claimButton");
  ui.Tap(results, "_claimButton");
  for (size_t i = 0; i < chests; ++i) EXPECT_FALSE(CollectRewards(*this).empty());
  EXPECT_FALSE(App::HasClanWarRewards());
  EXPECT_GT(CoinsOnServer(), coinsOfServer);
  // Compares gains and not totals: a payment counted twice on one side would make the two
  // differences unequal.
  EXPECT_EQ(Profile().SoftCurrency() - coins, CoinsOnServer() - coinsOfServer);
  EXPECT_FALSE(Await(App::ClaimClanWarRewards())->Result());

  // The second war of the week has its own sign-up.
  GoTo(3, 13);
  ASSERT_TRUE(PlayUntil([] { return App::IsClanWarSignUp(); }));
  // The yes given for the first war must not carry over to the second.
  EXPECT_TRUE(PlayUntil([] { return !App::ClanWarParticipation(); }));
  // No camera draws a chest any more. Those of the home's slots have drawn a still picture.
  EXPECT_TRUE(PlayUntil([] {
    return std::ranges::none_of(GarageControllers::Instance()->Object().Children(),
                                [](const SceneObject* child) {
                                  // A stand counts against the test if it is active and has no
                                  // still picture beneath it. Inactive stands may remain.
                                  return child->name == "ChestStand" && child->ActiveSelf() &&
                                         !child->GetComponentInChildren<StillPicture>();
                                });
  }));
}

TEST_F(ClanWarTest, ALonePlayersClanFightsByItself) {
  GoTo(0, 6);
  Resync();
  // The player has tapped nothing, so the yes must have come from the made-up members of his clan.
  ASSERT_TRUE(PlayUntil([] { return App::ClanWarParticipation(); }));
  OpenTab();
  ui.Tap(Tab(), "_scheduleButton");
  ui.Settle();
  ui.Picture("clan_war_schedule");
  ui.Tap(*ClanPageSupremacy, "Rewards");
  ui.Settle();
  ui.Picture("clan_war_tiers");
  ui.PressBack();
  ui.Settle();
  ui.PressBack();
  EXPECT_EQ(Page().CurrTab(), SocialTab::Campaign);
  ui.Tap(Tab(), "_mainButton");
  ui.Settle();
  ui.Picture("clan_war_signed_up_officer");
  ui.Tap(ui::Get<ClanWarJoinPopUp>(), "_joinButton");  // An officer may not.
  Wait(0.5);
  EXPECT_TRUE(ui.Visible(ui::Get<ClanWarJoinPopUp>(), "_insufficientRank"));
  // The client itself refuses: the tap shows the line about the rank, and no request reaches the
  // server.
  EXPECT_TRUE(server->Received("metagame.clanHandler.setClanWarParticipation").empty());

  GoTo(1, 8);
  ASSERT_TRUE(PlayUntil([] { return App::HasClanWar() && IsRunning(*App::ClanWar()); }));
  EXPECT_TRUE(PlayUntil([this] { return Page().CurrTab() == SocialTab::Campaign; }));
  ui.Tap(Tab(), "Archives");
  Wait(1);
  ui.Picture("clan_war_history");
  Stack().ShowScreen(Screens::LegionScreen);
  // The window is filled by the clan id handed to Init, here the opponent's, so the screen has to
  // be shown first and then told whose history to load.
  ui::Get<LegionWindow>()->Init(App::ClanWar()->opponentId);
  Wait(1);
  ui.Picture("clan_war_history_other");
}

TEST_F(ClanWarTest, TheTopBarTellsOfTheWar) {
  GoTo(0, 1);
  Resync();
  Wait(0.5);
  EXPECT_TRUE(App::IsClanWarStripEnabled(ClanWarStrip::Join));
  ui.Picture("clan_war_strip_join");
  GoTo(1, 9);
  ASSERT_TRUE(PlayUntil([] { return App::HasClanWar() && IsRunning(*App::ClanWar()); }));
  // These kills make the player a fighter of this war, on which the hidden "_over" below rests.
  Score(3);
  Wait(0.5);
  ui.Picture("clan_war_strip");
  GoTo(3, 1);
  ASSERT_TRUE(PlayUntil([] { return App::HasClanWarRewards(); }));
  Wait(0.5);
  ui.Picture("clan_war_strip_rewards");
  App::ShowClanWarResultsScreen();
  const Ref results = ui::Get<ClanWarResultsPopUp>();
  EXPECT_TRUE(Shows(results));
  EXPECT_FALSE(ui.Visible(*results, "_over"));
  // Closes the popup without claiming, so that the chests are still there a week later.
  ui.PressBack();
  ui.Settle();
  // Who comes back a week later has chests left, but did not fight in the last war.
  PassTime(TimeSpan::FromDays(7));
  Resync();
  ASSERT_TRUE(PlayUntil([] { return App::HasClanWarRewards(); }));
  Wait(1);
  App::ShowClanWarResultsScreen();
  EXPECT_TRUE(Shows(results));
  EXPECT_TRUE(ui.Visible(*results, "_over"));
}

TEST_F(ClanWarTest, AMadeUpDeputySignsTheClanUpForItsLeader) {
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Clan& clan = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
    // The old leader is looked up and demoted first. Were the player promoted before that,
    // Leader() could already name him.
    LocalServer::SetRole(transaction, clan, clan.Leader(), LocalServer::kDeputy);
    LocalServer::SetRole(transaction, clan, kPlayer, LocalServer::kLeader);
  });
  GoTo(0, 6);
  Resync();
  EXPECT_TRUE(PlayUntil([] { return App::ClanWarParticipation(); }));
}

TEST_F(ClanWarTest, WhoHasLeftTheClanGetsTheChestsOfItsWar) {
  GoTo(1, 9);
  // Must come before he leaves, because the points have to be earned for the old clan.
  Score(25);
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Clan& clan = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
    LocalServer::Leave(transaction, clan, kPlayer);
    // Takes the first other clan with room. The old clan has to be left out by its id, since his
    // leaving has just freed a place there.
    for (LocalServer::Clan* other : LocalServer::AllClans(transaction))
      if (other->id != clan.id && !other->IsFull())
        return LocalServer::Join(transaction, *other, kPlayer);
  });
  GoTo(3, 1);
  Resync();
  Await(App::GetMetagameHandlerClient().GetUserEmails());
  // The chests come by mail, and exactly one such mail may arrive. The mailbox is fetched just
  // before, so that the count sees it.
  EXPECT_EQ(
      std::ranges::count(App::MailboxDatas(), "Chests of a clan war", &App::NewEmailData::Title),
      1);
  EXPECT_FALSE(App::HasClanWarRewards());  // Those would be the new clan's.
}

// TEST_F builds a fixture without arguments, so the choice of chat needs a type of its own.
struct ClanWarChatTest : ClanWarTest {
  ClanWarChatTest() : ClanWarTest(true) {}
};

TEST_F(ClanWarChatTest, BothClansTalk) {
  GoTo(1, 9);
  // A reference to the live list, so the sizes read below grow as messages arrive.
  const auto& said = App::Get<ClanWarChat>().Messages();
  ASSERT_TRUE(AwaitPeer([&] { return said.size() >= 3; }));
  OpenTab();
  ui.Tap(Tab(), "_mainButton");
  ui.Settle();
  ui.Tap(ui::Get<ClanWarPopUpScreen>(), "_chatButton");
  const auto window = ui::Get<ChatWindow>();
  ASSERT_TRUE(Shows(window));
  EXPECT_TRUE(ui.Visible(window, "_clanWarPanel"));
  const size_t before = said.size();
  // Starts with 29 characters and grows by 33 a turn: five turns give 194, still under 200, and
  // the sixth ends the loop at 227.
  std::string speech = "Good luck, you will need it! ";
  while (speech.size() < 200) speech += "We have practised every evening. ";
  ui.Type(window, "_inputField", speech);
  // The field may hold less than was typed into it, so the text is read back before sending and
  // compared with the row shown later.
  const std::string typed = ui.Get<InputField>(window, "_inputField").GetText();
  ui.Tap(window, "_sendButton");
  ASSERT_TRUE(AwaitPeer([&] {
    Frames(5);
    return said.size() > before;
  }));
  // The newest message stands at the front of the list.
  EXPECT_EQ(said.front().requestorPublicID, Profile().PublicId());
  Wait(4);
  const auto rows = window->Object().GetComponentsInChildren<OldMessageItem>();
  EXPECT_TRUE(std::ranges::any_of(rows, [&](auto* row) {
    return ui.TextOf(*row, "_message") == typed;
  })) << "All that can be typed is shown";
  ui.Picture("clan_war_chat");
  ui.Tap(window, "_tabs[2].button");
  EXPECT_FALSE(ui.Visible(window, "_clanWarPanel"));
}

TEST_F(ClanWarTest, TheNextWarIsAgainstAnotherClan) {
  std::vector<UniqueId> opponents;
  // Tuesday, Saturday and the Tuesday after: the last one has passed by then, so GoTo moves into
  // the next week. That makes three wars in a row.
  for (const int day : {1, 5, 1}) {
    GoTo(day, 9);
    server->Transact([&](LocalServer::Transaction& transaction) {
      LocalServer::Clan& clan = LocalServer::OwnClan(transaction.LedgerOf(kPlayer));
      opponents.push_back(LocalServer::LatestWarOf(transaction, clan)->Against(clan.id).clan);
    });
  }
  // Finds no two neighbours that are equal. The first and the third opponent may be the same clan.
  EXPECT_EQ(std::ranges::adjacent_find(opponents), opponents.end());
}

// Whoever leads a minute before the end has as good as won.
TEST_F(ClanWarTest, TheMadeUpMembersDoNotScoreAllAtOnceAtTheEnd) {
  GoTo(1, 9);
  server->Transact([](LocalServer::Transaction& transaction) {
    const LocalServer::ClanWar& war =
        *LocalServer::LatestWarOf(transaction, LocalServer::OwnClan(transaction.LedgerOf(kPlayer)));
    for (const LocalServer::ClanWarSide& side : war.sides) {
      // Asks for the score at a moment still to come, which the server can work out while the war
      // is running.
      const int atEnd = LocalServer::ScoreIn(war, side, war.end);
      // A side that ends with 1000 points must have more than 970 a minute before.
      EXPECT_GT(LocalServer::ScoreIn(war, side, war.end.AddSeconds(-60)), atEnd * 0.97);
    }
  });
}

// A lost answer is no news.
// In a battle beside real players, a made-up member destroys what everybody has seen.
TEST_F(ClanWarTest, EveryKillOfAMemberIsSeenAtOnceAndCountsOnce) {
  GoTo(1, 12);
  Resync();
  ASSERT_TRUE(PlayUntil([this] { return App::HasClanWar() && OwnContribution() >= 0; }));
  // Both are noted before the battle, because the checks below are for exact sums.
  const int before = App::ClanWar()->clanScore, own = OwnContribution();
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::Ledger& ledger = transaction.LedgerOf(kPlayer);
    HandlerResponses::PastMatchResult board;
    for (const LocalServer::ClanMember& member : LocalServer::OwnClan(ledger).members) {
      if (LocalServer::IsMadeUp(member.player) && board.botsResults.size() < 2)
        board.botsResults.push_back({transaction.PublicIdOf(member.player), {.kills = 4}});
    }
    const Def<PlayData> play = Catalogue::Current().playDatas[0];
    const Json results = Json::Object{{"kills", 2}};
    // Both reports carry the same id, which marks them as coming from one battle.
    const UniqueId battle = UniqueId::Generate();
    for (int report = 0; report < 2; ++report)
      LocalServer::EndBattle(ledger, {.mode = *play->Mode(),
                                      .results = results,
                                      .play = play,
                                      .battleId = battle,
                                      .scoreboard = WriteJson(board)});
  });
  // Nobody asks: the server tells the members.
  EXPECT_TRUE(PlayUntil([&] { return App::ClanWar()->clanScore == before + 2 * 2 + 2 * 4; }));
  // The player's 2 kills count for both reports and give 4. The two members' 4 kills each count
  // once for the battle and give 8, so the clan gains 12 and not 20.
  EXPECT_TRUE(PlayUntil([&] { return OwnContribution() == own + 2 * 2; }));
}

TEST_F(ClanWarTest, ALostAnswerKeepsTheWar) {
  GoTo(1, 9);
  ASSERT_TRUE(PlayUntil([] { return App::HasClanWar() && IsRunning(*App::ClanWar()); }));
  OpenTab();
  // Set before the tap and twice over, so that a second request in a row goes unanswered as well.
  for (int i = 0; i < 2; ++i)
    server->Next("metagame.userHandler.getCurrentClanWar", LocalServer::Mishap::Withhold);
  ui.Tap(Tab(), "_mainButton");
  Wait(30);
  EXPECT_TRUE(App::HasClanWar());
}

}  // namespace
