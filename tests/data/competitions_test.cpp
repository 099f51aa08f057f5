/*
 * Checks decorated suits, tournaments and team tiers on one small catalogue. Titles and locks are
 * worked out when asked, so the tests change a rank or tier after loading and expect the next
 * answer to follow.
 */
#include "data/competitions/bounty_war_suit_data.h"
#include "data/competitions/position_rewards.h"
#include "data/competitions/tournament_data.h"
#include "support/data/definitions_test.h"

namespace {

class Competitions : public DefinitionsTest {
 public:
  Catalogue& catalogue = InstallDefinitions({
      {"RankData", R"([{"name": "Private"}, {"name": "Major", "_scoreNeeded": 100}])"},
      {"TankDecalData", R"([{"name": "Skull", "_title": "skull"}])"},
      {"TankPatternData", R"([{"name": "Winter", "_title": "winter"}])"},
      {"BountyWarDecorateSuitData", R"([{"name": "Paint", "_title": "suit", "_price": 5,
        "_unlockedRank": "Major", "_customs": [{"Custom": "Skull"}, {"Custom": "Winter"}]}])"},
      {"TournamentData", R"([{"name": "Cup", "_title": "cup", "_tier": 1}])"},
      {"TeamTierData",
       R"([{"name": "Tier", "_rewards": [{"tokens": [{"amount": 5}]}, {}, {"tokens": [{"amount": 20}]}]}])"},
  });
};

TEST_F(Competitions, ASuitUnlocksByRankAndIsCopiedWithoutItsContents) {
  SetTexts({"suit({0})", "winter"});
  const auto suit = Get<BountyWarDecorateSuitData>("Paint");
  // The suit's text takes the title of the pattern, not that of the decal listed before it.
  EXPECT_EQ(suit->Title(), "suit(winter)");
  host.rank = Get<RankData>("Major");
  EXPECT_TRUE(suit->Unlocked());
  host.rank = Get<RankData>("Private");
  EXPECT_FALSE(suit->Unlocked());
  // A suit that asks for no rank is open even to a Private.
  suit->SetUnlockedRank(nullptr);
  EXPECT_TRUE(suit->Unlocked());

  const auto copy = MakeDefinition<BountyWarDecorateSuitData>();
  // The id and the title's key are copied, the price and customs are not, which leaves the
  // brackets empty.
  catalogue.bountyWarSuitDatas[TestId("Paint")]->CopyTo(*copy);
  EXPECT_EQ(copy->UniqueId(), suit->UniqueId());
  EXPECT_EQ(copy->Price(), 0);
  EXPECT_EQ(copy->Title(), "suit()");
}

TEST_F(Competitions, TextsShowTheValuesThatCount) {
  SetTexts({"cup({0})"});
  Get<TournamentData>("Cup")->SetTier(3);
  // The tier set at run time is shown, not the 1 from the file.
  EXPECT_EQ(Get<TournamentData>("Cup")->Title(), "cup(3)");
  // The amounts run from the last reward to the first, and the empty one between them is left out.
  EXPECT_EQ(Get<TeamTierData>("Tier")->ToString(), "20-5");
}

}  // namespace
