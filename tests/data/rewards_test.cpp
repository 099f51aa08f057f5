/*
 * Follows the goods attached to an e-mail from the form the server sends (Annex) to the local one
 * (LocalAnnex) and on to the lines shown to the player. Sent builds a sample, ConvertLocalAnnex
 * resolves its ids against the installed definitions, EmailAnnexMerge sums annexes of either form,
 * and Shown turns the result into comparable text.
 */
#include "data/rewards/annexes.h"
#include "data/rewards/reward_list.h"
#include "support/data/definitions_test.h"

namespace {

using HandlerResponses::Email::Annex;

class Rewards : public DefinitionsTest {
 public:
  // "Chests 1", for each entry.
  static std::vector<std::string> Shown(const LocalAnnex& reward, bool groupAmmo) {
    std::vector<std::string> lines;
    for (const auto& entry : PassportUtil::GetList(reward, groupAmmo))
      lines.push_back(Format("{0} {1}", entry.kind, entry.amount));
    return lines;
  }

  Annex Sent() {
    Annex annex;
    annex.softCurrency = 10;
    // No chest named Unknown is installed, so conversion has to drop this id.
    annex.chests = {TestId("Gold"), TestId("Unknown")};
    annex.ammos = {{TestId("Heavy"), 1}, {TestId("Light"), 2}, {TestId("Smoke"), 3}};
    annex.tokens = {{TestId("Ticket"), 4}};
    return annex;
  }

  Catalogue& catalogue = InstallDefinitions({
      {"ChestData", R"([{"name": "Gold"}])"},
      {"AmmoData", R"([{"name": "Heavy"}, {"name": "Light"}, {"name": "Smoke"}])"},
      {"TokenData", R"([{"name": "Ticket"}])"},
  });
};

// Grouping folds the three kinds of ammo into one line, 1 + 2 + 3 = 6. The order of the lines is
// fixed and differs from the order in which Sent fills the fields.
TEST_F(Rewards, KnownGoodsAreShownHeadlineFirst) {
  EXPECT_THAT(Shown(Utils::ConvertLocalAnnex(Sent()), true),
              testing::ElementsAre("TankToken 4", "Chests 1", "AmmoGroup 6", "SoftCurrency 10"));
}

TEST_F(Rewards, MergingAddsAmountsAndKeepsDoubledThings) {
  LocalAnnex local = Utils::ConvertLocalAnnex(Sent());
  // Source and target are the same object, so the merge must cope with reading what it is
  // changing.
  Utils::EmailAnnexMerge(local, local);
  EXPECT_THAT(Shown(local, false),
              testing::ElementsAre("TankToken 8", "Chests 1", "Chests 1", "Ammos 2", "Ammos 4",
                                   "Ammos 6", "SoftCurrency 20"));

  Annex sent = Sent();
  Utils::EmailAnnexMerge(sent, Sent());
  EXPECT_EQ(sent.ammos.at(2).amount, 6);
  // In the sent form equal tokens are appended as a second entry, while equal ammo is summed, 3 +
  // 3 = 6. The local form above sums both.
  EXPECT_EQ(sent.tokens.size(), 2u);
}

TEST_F(Rewards, NoAmountIsLostOnTheWayToAClaimOfAll) {
  Annex one;
  // Each amount goes through both merges, the conversion and the clone: 3 + 3 + 3 = 9. A field
  // forgotten in one of those steps shows up as a smaller number.
  one.pointCurrency = one.passScore = one.rareCards = one.vipDays = 3;
  Annex sum = one;
  Utils::EmailAnnexMerge(sum, one);
  EXPECT_EQ(sum.vipDays, 6);
  LocalAnnex local = Utils::Clone(Utils::ConvertLocalAnnex(sum));
  Utils::EmailAnnexMerge(local, Utils::ConvertLocalAnnex(one));
  EXPECT_THAT((std::array{local.pointCurrency, local.passScore, local.rareCards}),
              testing::Each(9));
}

}  // namespace
