// Whole conquests by eight bots, who are as good on average in both teams.
#include "battle/battle_random.h"
#include "battle/session/match/match_standing.h"
#include "support/battle/shipped_match_test.h"

namespace {

class BotConquest : public ShippedMatchTest {
 public:
  BotConquest(std::string_view play, int seed) {
    const int16_t player = StartRoom(play).UserId();
    BattleRandom::Current().Reseed(seed);
    // The bots are made to fit a player. He would be in one of the teams, so another bot takes his
    // place.
    while (session.Count() < session.MaxCount()) session.ServerAddBot();
    session.RemovePlayer(session.FindClient(player));
    session.ServerAddBot();
  }

  void Play() {
    bool ended = false;
    session.ServerMatchEnded.Bind(&session, [&](const MatchStanding&) { ended = true; });
    GameTeam leader = GameTeam::None;
    while (!ended) {
      a = session.TeamScores().ValueOr(GameTeam::A);
      b = session.TeamScores().ValueOr(GameTeam::B);
      if (a != b) {
        const GameTeam ahead = a > b ? GameTeam::A : GameTeam::B;
        leadChanged |= leader != GameTeam::None && leader != ahead;
        leader = ahead;
      }
      Steps();
    }
  }

  int a = 0, b = 0;
  bool leadChanged = false;

 private:
  void TestBody() override {}
};

// Single matches may be one-sided, but neither a team nor whoever comes first may hold the area for
// good.
TEST(ConquestMatchTest, BothTeamsGetTheirShareOnEveryMapAndMostMatchesTurn) {
  constexpr int kMatches = 4;
  int oneSided = 0, turned = 0;
  for (const std::string_view play :
       {"ConquestMillbrook", "ConquestSaltpan", "ConquestFrostdock"}) {
    int a = 0, b = 0;
    std::string scores;
    for (int seed = 1; seed <= kMatches; ++seed) {
      BotConquest match(play, seed);
      match.Play();
      a += match.a;
      b += match.b;
      oneSided += std::max(match.a, match.b) > 5 * std::min(match.a, match.b);
      turned += match.leadChanged;
      scores += fmt::format(" {}:{}", match.a, match.b);
    }
    EXPECT_GT(std::min(a, b), (a + b) / 4) << play << scores;
    EXPECT_GT(a + b, kMatches * 60) << play << scores;
  }
  EXPECT_LE(oneSided, kMatches);
  EXPECT_GE(turned, 3 * kMatches / 2);
}

}  // namespace
