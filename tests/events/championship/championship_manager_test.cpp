// The championship without its windows: from the sign-up to the prize, on a bad line too.
#include "app/clock.h"
#include "app/menus/claim.h"
#include "core/server_clock.h"
#include "data/competitions/championship_rules.h"
#include "events/championship/championship_data.h"
#include "local_server/features/championships/championships.h"
#include "local_server/world/pauses.h"
#include "metagame/session/metagame_handler_client.h"
#include "support/game/claims_test.h"
#include "ui/messages/generic_message.h"

namespace {

using LocalServer::Mishap;
using Kind = ChampionshipManager::Kind;

// Names in the tests are given without this prefix, and Route puts it in front.
constexpr char kRoutes[] = "metagame.championshipHandler.";

// Drives the manager against the local server. Tests move the clock, refuse or replace answers, or
// edit the player's seat in a transaction, then Refresh and look at what the manager makes of it.
// What is edited on the server stays unknown to the client until such a refresh.
class ChampionshipManagerTest : public ClaimsTest {
 protected:
  ChampionshipManagerTest() { Enter(); }
  ChampionshipManager& Championships() { return App::ChampionshipManager(); }
  std::string Route(std::string_view name) { return kRoutes + std::string(name); }

  // Turns the refresh into a step that can be waited for: it returns once the manager has
  // announced the new list.
  void Refresh() {
    bool refreshed = false;
    Championships().ChampionshipsRefreshed.Bind(&Championships(), [&] { refreshed = true; });
    Championships().RefreshChampionships();
    ASSERT_TRUE(PlayUntil([&] { return refreshed; }));
    // The handler writes to a local of this method, so it must be unbound before the method
    // returns.
    Championships().ChampionshipsRefreshed.RemoveAll(&Championships());
  }
  void SignUp(Kind kind = Kind::Championship) {
    bool ended = false;
    Championships().SignUpPlayerInChampionship(Championships().Base(kind), [&] { ended = true; });
    // A second sign-up while the first is under way, like a double tap. The tests that compare the
    // price afterwards show that it is not charged.
    Championships().SignUpPlayerInChampionship(Championships().Base(kind));
    ASSERT_TRUE(PlayUntil([&] { return ended; }));
  }
  // There are days on which nothing begins.
  void FollowCalendar() {
    // Lets the days off count, then refreshes so that the client knows the calendar too.
    server->Transact([](auto&) { Service<LocalServer::Pauses>().areSkipped = false; });
    Refresh();
  }
};

// Three days with three tiers each must bring nine different ids, so each day has championships of
// its own.
TEST_F(ChampionshipManagerTest, OneChampionshipOfEachTierIsAlwaysOpen) {
  std::set<UniqueId> ids;
  for (int day = 0; day < 3; ++day) {
    Refresh();
    const auto all = Championships().NormalChampionships();
    ASSERT_EQ(all.size(), 3);
    for (int tier = 1; tier <= 3; ++tier) {
      const ChampionshipData& each = *all[tier - 1];
      EXPECT_EQ(each.tier, tier);
      EXPECT_TRUE(each.Signable())
          << each.round1.startDate.ToString() << each.round1.endDate.ToString();
      EXPECT_TRUE(each.Displayable());
      EXPECT_TRUE(each.mode);
      EXPECT_TRUE(ids.insert(each.id).second);
      // Each rank in the final has a prize, from the first to the last place, and the rank after
      // the last has none.
      for (int rank = 1; rank <= each.round2.numberOfPlayers; ++rank)
        EXPECT_FALSE(each.GetPrizes(rank).IsEmpty()) << rank;
      EXPECT_TRUE(each.GetPrizes(each.round2.numberOfPlayers + 1).IsEmpty());
    }
    EXPECT_TRUE(Championships().ChampionshipRunningByEventId("championship"));
    PassTime(TimeSpan::FromDays(1));
    Resync();
  }
}

TEST_F(ChampionshipManagerTest, ASignUpIsPaidOnceAndARefusedOneCostsNothing) {
  Refresh();
  const int before = Profile().SoftCurrency();
  // Refuses the next sign-up only. The one further down goes through and is paid.
  server->Next(Route("signUp"), Mishap::Refuse);
  SignUp();
  Settle();
  EXPECT_FALSE(Championships().IsPlayerSigned());
  EXPECT_EQ(Profile().SoftCurrency(), before);
  ExpectBothSidesAgree();

  SignUp();
  ASSERT_TRUE(Championships().IsPlayerSigned());
  EXPECT_EQ(Profile().SoftCurrency(), before - Championships().PlayerChampionship()->EntryCost());
  const auto entry = Championships().ChampionshipEntry();
  // The ranking is full from the sign-up on, with a line for each place in the round.
  EXPECT_EQ(std::ssize(entry->ranking), entry->round.numberOfPlayers);
  ASSERT_TRUE(PlayUntil([&] { return Championships().IsRankingDataCached(); }));
  ExpectBothSidesAgree();

  // A refresh without an answer changes nothing.
  server->Next(Route("getActiveChampionshipEntry"), Mishap::Refuse);
  // The refused answer must leave the entry as it was, not clear it.
  Championships().RefreshChampionshipEntry();
  Settle();
  EXPECT_TRUE(Championships().IsPlayerSigned());
}

TEST_F(ChampionshipManagerTest, ASignUpThatComesTooLateCostsNothingAndTellsWhy) {
  // Gems enough that a lack of them cannot be the reason for the refusal.
  EditPlayer([](Json& player) { player.Set("hardCurrency", 1000); });
  Resync();
  FollowCalendar();
  for (const Kind kind : {Kind::Championship, Kind::BountyWar}) {
    // One second after the first round has ended. There is no refresh in between, so the client
    // still holds the old championship and does try to sign up.
    PassTime(Championships().Base(kind)->round1.TimeToFinish() + TimeSpan::FromSeconds(1));
    const std::pair before(Profile().SoftCurrency(), Profile().HardCurrency());
    SignUp(kind);
    EXPECT_TRUE(PlayUntil([&] {
      // The player must read the reason, in the words of the localized text.
      return ui.TextOf(*world.FindFirst<GenericMessage>(), "_message") ==
             LocalizationKey("championship.signUpOver").GetLocalized();
    }));
    Settle();
    EXPECT_FALSE(Championships().SignedEntry(kind));
    EXPECT_EQ(std::pair(Profile().SoftCurrency(), Profile().HardCurrency()), before);
    ExpectBothSidesAgree();
  }
}

TEST_F(ChampionshipManagerTest, TheNextChampionshipIsLookedForAfterMidnightOnly) {
  FollowCalendar();
  // Counts the requests for the list that have reached the server since the last ForgetReceived.
  const auto asked = [this] { return server->Received(Route("getActiveChampionships")).size(); };
  // The day after a sign-up, and the evening before the next one.
  const DateTime opening = Championships().BaseChampionship()->round1.startDate.AddDays(7);
  // Counted from the start of the championship at hand, opening is day 7. The two moments are thus
  // day 8 plus three hours, and ten minutes before day 14.
  for (const DateTime time : {opening.AddDays(1).AddHours(3), opening.AddDays(7).AddMinutes(-10)}) {
    PassTime(time - App::ServerTime());
    Resync();
    Wait(3);
    EXPECT_FALSE(Championships().BaseChampionship()->Signable());
    // Requests made by the jump in time and the resync do not count, only those of the quiet wait
    // that follows.
    server->ForgetReceived();
    Wait(150);
    EXPECT_EQ(asked(), 0);
  }
  // For a clock that is ahead, it is midnight already.
  Service<ServerClock>().Synchronise(App::ServerTime().AddSeconds(5));
  // The client now believes that the next championship opens, while the server is still about five
  // seconds short of it.
  PassTime(opening.AddDays(7) - App::ServerTime());
  Wait(4);
  // A request at this moment would bring the old list, so the client must leave a margin after
  // midnight.
  EXPECT_EQ(asked(), 0);
  server->Next(Route("getActiveChampionships"), Mishap::Refuse);
  PassTime(TimeSpan::FromMinutes(10));
  EXPECT_TRUE(PlayUntil([&] { return Championships().BaseChampionship()->Signable(); }, 60));
  // One request was refused and the second one answered. More would mean that the client goes on
  // asking after it has its answer.
  EXPECT_EQ(asked(), 2);
}

// A tester's championship has rounds of a minute. One table of phases serves all clocks and
// captions.
TEST_F(ChampionshipManagerTest, AnEntryPassesThroughAllPhases) {
  Championships().ActivateQAChampionshipFreeForAll(60, 20);
  AwaitRequest(Route("activateQAChampionshipFreeForAll"));
  Settle();
  Refresh();
  const auto championship = Championships().BaseChampionship();
  // Makes sure that the tester's championship has taken the place of the usual one before its
  // start is used as zero.
  ASSERT_TRUE(championship && championship->eventId == ChampionshipManager::FFAEventId);
  const DateTime start = championship->round1.startDate;
  SignUp();
  server->Transact([](LocalServer::Transaction& transaction) {
    // Full scores for both rounds, written ahead of time, carry him through the first round and to
    // the top of the final.
    const auto seat = LocalServer::SeatOf(transaction, kPlayer, "championship");
    seat.contestant->rounds[0].scores = seat.contestant->rounds[1].scores = {50, 50, 50};
  });
  using enum ChampionshipPhase;
  // Seconds from the start of the first round. At 65 its minute is over but the result is still
  // being settled, at 75 he is through, and at 100 the second round is running.
  const struct {
    int second;
    ChampionshipPhase phase;
    ChampionshipRoundType round;
  } cases[] = {{30, Running, ChampionshipRoundType::Round1},
               {65, Settling, ChampionshipRoundType::Round1},
               {75, Through, ChampionshipRoundType::Round1},
               {100, Running, ChampionshipRoundType::Round2},
               {145, Settling, ChampionshipRoundType::Round2},
               {160, Results, ChampionshipRoundType::Round2}};
  for (const auto& [second, phase, round] : cases) {
    // The jump is worked out from the present time, so what the refreshes have used up does not
    // add up from case to case.
    PassTime(start.AddSeconds(second) - App::ServerTime());
    Refresh();
    const auto entry = Championships().ChampionshipEntry();
    ASSERT_TRUE(entry) << second;
    EXPECT_EQ(entry->Phase(), phase) << second;
    EXPECT_EQ(entry->round.type, round) << second;
    // There is something to claim in the last case only.
    EXPECT_EQ(entry->HasRewardsToClaim(), phase == Results) << second;
  }
  EXPECT_EQ(Championships().PlayerRankingPosition(), 1);

  // Who has done nothing is out. He is told so, however late he comes, and can then join the next.
  server->Transact([](LocalServer::Transaction& transaction) {
    // Wiping the first round after the event is enough, for the phase follows from the scores held
    // by the server.
    const auto seat = LocalServer::SeatOf(transaction, kPlayer, "championship");
    seat.contestant->rounds[0] = {};
  });
  Refresh();
  ASSERT_TRUE(Championships().IsPlayerSigned());
  EXPECT_EQ(Championships().ChampionshipEntry()->Phase(), Out);
  // Once he has been told, the entry is kept for a short while. Three minutes later it is gone and
  // the way to the next one is free.
  PassTime(TimeSpan::FromMinutes(3));
  Refresh();
  EXPECT_FALSE(Championships().IsPlayerSigned());
  EXPECT_TRUE(Championships().BaseChampionship()->Signable());
}

// An entry in the bounty war has windows told of every refresh.
TEST_F(ChampionshipManagerTest, WindowsHearOfAnEndOnlyWithTheNextChampionship) {
  Refresh();
  SignUp();
  SignUp(Kind::BountyWar);
  ASSERT_TRUE(Championships().IsBountyWarPlayerSigned());
  // One minute after the end of the first round.
  PassTime(Championships().BaseChampionship()->round1.endDate - App::ServerTime() +
           TimeSpan::FromMinutes(1));
  server->Transact([](LocalServer::Transaction& transaction) {
    // A claimed entry is finished for the server, so the next refresh brings none.
    LocalServer::SeatOf(transaction, kPlayer, "championship").contestant->claimed = true;
  });
  int told = 0;
  Championships().ChampionshipEntryRefreshed.Bind(&Championships(), [&] {
    ++told;
    // Checked at each call, not just at the end: a window must never find the player without an
    // entry and without a championship to join.
    EXPECT_TRUE(Championships().IsPlayerSigned() || Championships().BaseChampionship()->Signable());
  });
  Championships().RefreshChampionshipEntry();
  EXPECT_TRUE(PlayUntil([&] { return told > 0 && !Championships().IsPlayerSigned(); }));
  // The handler counts in a local of this test, so it is unbound before the test ends.
  Championships().ChampionshipEntryRefreshed.RemoveAll(&Championships());
}

TEST_F(ChampionshipManagerTest, APrizeWaitsForWhoeverComesBackMonthsLater) {
  Refresh();
  SignUp();
  server->Transact([](LocalServer::Transaction& transaction) {
    // Moves this one group's start back by 70 days instead of moving the clock, so the rest of the
    // world stays in the present.
    const auto seat = LocalServer::SeatOf(transaction, kPlayer, "championship");
    seat.contestant->rounds[0].scores = seat.contestant->rounds[1].scores = {50, 50, 50};
    seat.group->edition.start = seat.group->edition.start.AddDays(-70);
  });
  Refresh();
  ASSERT_TRUE(Championships().IsPlayerSigned());
  EXPECT_TRUE(Championships().ChampionshipEntry()->HasRewardsToClaim());
  EXPECT_EQ(Championships().PlayerRankingPosition(), 1);
}

// Only a bounty war pays something beside its chests.
TEST_F(ChampionshipManagerTest, AClaimBooksWhatItsKindPays) {
  Refresh();
  for (const bool isWar : {false, true}) {
    // The same answer serves both kinds and holds rewards of both sorts, so any difference in what
    // is booked comes from the client.
    server->Answer(
        Route("claimRewards"),
        Json::Object{
            {"reward",
             Json::Object{{"chestRewards", Json::Array{Json::Object{{"softCurrency", 5}}}},
                          {"playerRewards",
                           Json::Object{{"soft", 100}, {"techTreePoints", 30}, {"score", 20}}}}}});
    const auto figures = [this] {
      return std::array<int64_t, 3>{Profile().SoftCurrency(), Profile().TechPoints(),
                                    Profile().Stats().Score};
    };
    // Waits for a claim that may still be running, as a new one would be ignored.
    ASSERT_TRUE(PlayUntil([] { return !App::IsClaimingAnything(); }));
    const auto before = figures();
    Championships().ClaimChampionshipRewards(isWar ? Championships().BountyWarChampionship()
                                                   : Championships().BaseChampionship());
    // Ends as soon as one of the three figures moves, and then reads them together, so the client
    // has to book them in one go.
    ASSERT_TRUE(PlayUntil([&] { return figures() != before; }));
    const auto after = figures();
    // A war pays 100 and the chest's 5. The championship pays the chest's 5 alone, although the
    // answer names the 100 as well.
    EXPECT_EQ(after[0] - before[0], isWar ? 105 : 5);
    EXPECT_EQ(after[1] - before[1], isWar ? 30 : 0);
    EXPECT_EQ(after[2] - before[2], isWar ? 20 : 0);
    // The claim ends with the new inventory, and another one is ignored until then.
    ASSERT_TRUE(PlayUntil([] { return !App::IsClaimingAnything(); }));
    Settle();
  }
}

TEST_F(ChampionshipManagerTest, WhoWasKnockedOutIsToldHoweverLateHeComes) {
  EditPlayer([](Json& player) { player.Set("hardCurrency", 1000); });
  Resync();
  Refresh();
  for (const Kind kind : {Kind::Championship, Kind::BountyWar}) SignUp(kind);
  // Twelve days without a battle: he has no score in either competition and is out of both.
  PassTime(TimeSpan::FromDays(12));
  // Whoever goes at once may not have read it, and is told again.
  for (const int minutes : {0, 1, 1}) {
    // The minutes add up: the entries are read at 0, 1 and 2 minutes after his return, and are
    // still there each time.
    PassTime(TimeSpan::FromMinutes(minutes));
    Resync();
    Refresh();
    for (const Kind kind : {Kind::Championship, Kind::BountyWar}) {
      const auto entry = Championships().SignedEntry(kind);
      ASSERT_TRUE(entry) << minutes;
      EXPECT_TRUE(entry->PlayerDisqualified());
    }
  }
  // Five minutes after his return the entries are gone, and both competitions can be joined again.
  PassTime(TimeSpan::FromMinutes(3));
  Refresh();
  EXPECT_FALSE(Championships().IsPlayerSigned());
  EXPECT_TRUE(Championships().BaseChampionship()->Signable());
  // The bounty war too has a next one on offer.
  EXPECT_TRUE(Championships().NextBountyWar());
}

TEST_F(ChampionshipManagerTest, ThePushesBringLiveFiguresAndTheFirstPayment) {
  Refresh();
  const auto championship = Championships().BaseChampionship();
  // Both pushes are sent without a request from the client, which has to act on them by itself.
  server->Transact([&](LocalServer::Transaction& transaction) {
    transaction.Push(kPlayer, "championship.msg",
                     Json::Object{{"action", Json::Object{{"championshipId", championship->id},
                                                          {"costPool", 700}}}});
    transaction.Push(kPlayer, "web.pay", Json::Object{});
  });
  // Set before the client plays on and handles the push, so that it is the push that turns it back
  // to true.
  Profile().SetPaying(false);
  // The pointer was taken before the push, so the change must reach the same object and not a new
  // copy.
  ASSERT_TRUE(PlayUntil([&] { return championship->costPool == 700 && Profile().Paying(); }));
  // The push names only the pool, and a figure that it leaves out must not fall to zero.
  EXPECT_GT(championship->signUpNumber, 0);
}

}  // namespace
