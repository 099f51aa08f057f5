/*
 * Follows a profile as its stats, currencies, tutorial, season, party and clan change, and checks
 * which events are raised, in which order, and what is paid. Several tests create a second profile
 * to show what is remembered outside the object itself. The order of calls is part of many checks,
 * since an event may fire before the new value is stored or only on a real change.
 */
#include "data/clans/player_clan_data.h"
#include "data/gear/ammo_data.h"
#include "data/modes/mode_data.h"
#include "data/modes/playing_modes.h"
#include "data/progress/medal_data.h"
#include "data/tanks/tank_item.h"
#include "metagame/records/parties/team_party.h"
#include "support/profile/profile_test.h"

namespace {

using Progress = ProfileTest;

TEST_F(Progress, EveryRankPassedPaysUnlessTheProfileIsStillBeingBuilt) {
  const auto current = User::LocalProfile::Current();
  // With no current profile, reaching a score of 100 pays nothing and the 50 stay as they are. The
  // former profile is put back for the steps below.
  User::LocalProfile::SetCurrent(nullptr);
  player.SetStats({.Score = 100});
  User::LocalProfile::SetCurrent(current);
  EXPECT_EQ(player.HardCurrency(), 50);

  Listen(player.RankChanged, "rank");
  Listen(player.GradeChanged, "grade");
  Listen(player.PlayerLevelChanged, "level");
  Listen(player.BattleStatsChanged, "stats");
  // The rank event comes before the new stats are stored, so a listener still reads the old score
  // of 100 and can compare.
  player.RankChanged.Bind(this, [&] { EXPECT_EQ(player.Stats().Score, 100); });
  // Going from 100 to 300 pays 4 in all, from 50 to 54, with a single rank event.
  player.SetStats({.Battles = 3, .Score = 300});
  EXPECT_EQ(Heard(), (Lines{"rank", "level", "stats"}));
  EXPECT_EQ(player.HardCurrency(), 54);

  // Of these two calls just one raises an event: equal stats are silent, and a fall in rank or
  // level is not announced as such.
  player.SetStats(player.Stats());
  player.SetStats({});
  EXPECT_EQ(Heard(), Lines{"stats"});
}

// Payment must not hang on the rank event having a listener.
TEST_F(Progress, ARankPaysWhenNobodyListens) {
  player.SetStats({.Score = 100});
  EXPECT_GT(player.HardCurrency(), 50);
}

TEST_F(Progress, AGainIsToldBeforeItIsStored) {
  std::vector<int> told;
  // The handler notes the gain together with the amount still stored at that moment.
  player.TankShredCurrencyNewAdded.Bind(this, [&](int gain) {
    told = {gain, player.TankShredCurrency()};
  });
  Listen(player.TankShredCurrencyChanged, "changed");
  // Three of the four steps are changes, as the second 15 repeats the first. The last gain told is
  // 5 on top of 10; the drop back to 10 is no gain and leaves that note alone.
  for (const int amount : {10, 15, 15, 10}) player.SetTankShredCurrency(amount);
  EXPECT_EQ(told, (std::vector{5, 10}));
  EXPECT_EQ(Heard().size(), 3);
}

TEST_F(Progress, TheTanksChangesArePassedOnWhileTheyAreOwned) {
  const auto reserve = player.EquippedTanks()[1];
  Listen(player.TankTechPointsChanged, "tank");
  Listen(player.TechPointsChanged, "player");
  player.StartInventoryMonitor();
  // A reserve tank raises only the tank's event; the equipped one raises the player's as well.
  // After its removal the reserve is no longer listened to, though the test still holds it.
  reserve->SetTechPoints(1);
  player.EquippedTank()->SetTechPoints(1);
  inventory.Remove(reserve->Data()->CreateItem());
  reserve->SetTechPoints(2);
  EXPECT_EQ(Heard(), (Lines{"tank", "tank", "player"}));
}

TEST_F(Progress, EachChapterOfTheTutorialHasItsOwnFlagAndEvent) {
// The included list expands this once per chapter. Setting a flag twice raises one event, and
// clearing Finished also clears Done without another.
#define TUTORIAL_FLAG(Name, ...)           \
  Listen(player.Name##DoneChanged, #Name); \
  player.Set##Name##Done(true);            \
  player.Set##Name##Done(true);            \
  player.Set##Name##Finished(false);       \
  EXPECT_EQ(Heard(), Lines{#Name});        \
  EXPECT_FALSE(player.Name##Done());
#include "metagame/session/tutorial_flags.def"
}

TEST_F(Progress, TheTutorialPaysOnce) {
  // Paid at the first completion only: 1000 becomes 1500, and undoing and repeating it adds
  // nothing.
  for (const bool done : {true, false, true}) player.SetTutorialDone(done);
  EXPECT_EQ(player.SoftCurrency(), 1500);

  User::LocalProfile known;
  // A profile marked as finished beforehand gets no payment when Done is set later.
  known.SetTutorialFinished(true);
  for (const bool done : {false, true}) known.SetTutorialDone(done);
  EXPECT_EQ(known.SoftCurrency(), 0);
}

TEST_F(Progress, SeasonsAreNoticedFromConnectToConnect) {
  struct Case {
    const char *subLeague, *league;
    bool newSeason, newLeague;
  };
  // Each row is compared with what the row before it left behind, so their order matters. The
  // first has nothing to differ from, and the row after an empty sub-league starts no season
  // either.
  for (const Case c : {Case{"a:1_1", "Bronze", false, false},
                       {"a:1_1", "Bronze", false, false},
                       {"a:1_2", "Steel", true, true},
                       {"", "Steel", true, false},
                       {"a:1_3", "Steel", false, false}}) {
    User::LocalProfile connected;
    connected.SetSubLeague(c.subLeague);
    connected.SetLeague(Get<LeagueData>(c.league));
    connected.SetNextLeagueReset(Now());
    connected.SetNextTeamRankingsReset(Now());
    EXPECT_EQ(std::tuple(connected.NewLeagueStarted(), connected.NewTeamRankingsStarted(),
                         connected.LeagueChanged()),
              std::tuple(c.newSeason, c.newSeason, c.newLeague))
        << c.subLeague;
  }
}

TEST_F(Progress, LocksOpenWithLevelAndMedals) {
  const std::vector required{Get<MedalData>("Finalist")};
  int level = 0;
  // While locked, the needed level comes back through the pointer; further down the call is made
  // without one.
  EXPECT_FALSE(player.AmmoUnlocked(Get<AmmoData>("Piercing"), &level));
  EXPECT_EQ(level, 2);
  EXPECT_FALSE(player.IsPlayerLevelUnlockedForTeamWar() || player.UnlockedDrone() ||
               player.HasMedalRequirements(required));

  // Three battles are enough to raise the level, which opens the features that were locked above.
  player.SetStats({.Battles = 3});
  // The list asks for Finalist, and the Winner medal satisfies it. Adding the same medal again
  // returns false.
  EXPECT_TRUE(player.AddMedal(TestId("Winner")));
  EXPECT_FALSE(player.AddMedal(TestId("Winner")));
  EXPECT_TRUE(player.IsPlayerLevelUnlockedForTeamWar() && player.UnlockedDrone() &&
              player.HasMedalRequirements(required));
  EXPECT_TRUE(player.AmmoUnlocked(Get<AmmoData>("Piercing")));
  EXPECT_FALSE(player.AmmoUnlocked(Get<AmmoData>("Plain")));
}

TEST_F(Progress, APartyIsAsLowAsItsLowestCountedMember) {
  const auto party = std::make_shared<FriendlyBattleParty::Party>();
  // A member with an unknown level is passed over; the one at Level1 holds the party back until
  // all maps are unlocked for that member.
  party->members = {{.levelId = TestId("Unknown")}, {.levelId = TestId("Level1")}};
  player.SetCurrentParty(party);
  EXPECT_FALSE(player.IsPartyLevelUnlocked(Get<ModeData>("Teams").get()));
  party->members[1].isAllMapsUnlocked = true;
  EXPECT_TRUE(player.IsPartyLevelUnlocked(Get<ModeData>("Teams").get()));

  Listen(player.CurrentPartyChanged, "party");
  Listen(player.CurrentPartyModeChanged, "mode");
  player.SetCurrentParty(std::make_shared<FriendlyBattleParty::Party>(UniqueId(), TestId("Teams")));
  player.SetCurrentParty(nullptr);
  EXPECT_EQ(Heard(), (Lines{"party", "mode", "party"}));
}

TEST_F(Progress, TheLastPlayedModeIsRemembered) {
  auto& modes = Service<CurrentPlayingModes>();
  for (const char* name : {"Teams", "Brawl"})
    modes.AddPlayingMode({.ModeData = Get<ModeData>(name)});
  // With nothing chosen yet, the later of the two modes is the answer.
  EXPECT_EQ(player.LastPlay(), modes.PlayingModes()[1]);
  player.SetLastPlay(modes.PlayingModes()[0].get());
  // A new profile object finds the same mode, so the choice is kept outside the profile.
  EXPECT_EQ(User::LocalProfile().LastPlay(), modes.PlayingModes()[0]);
}

TEST_F(Progress, AnotherClanBindsForSixCalendarDays) {
  player.SetClanId(TestId("new"));
  player.SetPlayerClan(
      std::make_shared<PlayerClanData>(PlayerClanData{.Clan = std::make_shared<PlayerClan>()}));
  player.SetClanIdContributingTo(TestId("old"));
  // 6.4 days become 6.9 after twelve hours, still less than seven full days, yet the answer
  // changes. Dates are counted, not elapsed time.
  player.SetLastClanMissionContributionDate(Now().AddDays(-6.4));
  EXPECT_FALSE(player.ContributingToClan());
  Pass(TimeSpan::FromHours(12));
  EXPECT_TRUE(player.ContributingToClan());
}

}  // namespace
