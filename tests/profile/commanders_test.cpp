/*
 * Turns a roster of owned commanders into tank attributes, a special card cooldown and the right
 * to a fourth card, and finds store orders and fragment types by commander data. Most tests give
 * the player a roster first and then tell the modifier which ids are in use, because the sums
 * depend on both. The fixture holds that modifier by reference, so what one call sets up stays
 * until the next one replaces it.
 */
#include "data/gear/power_up_card_data.h"
#include "data/store/order_collection.h"
#include "data/tanks/tank_attributes.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/commander_modifier.h"
#include "profile/commander_utils.h"
#include "support/profile/profile_test.h"

namespace {

using Framework::MakeTask;

struct Commanders : ProfileTest {
  const UniqueId ada = TestId("Ada"), bo = TestId("Bo");
  User::ICommanderModifier& sum = *player.CommanderModifier();
};

TEST_F(Commanders, TheBestLivingEntriesOfThoseEquippedAddUp) {
  // Ada's entry with the time Now() is already over. Had it counted, the cooldown that {ada, 2, 0}
  // brings in a later test would show here too.
  player.SetUserCommanders(
      {{ada, 2, 0, Now()}, {bo, 1, 0}, {ada, 1, 0}, {bo, 0, 9}, {TestId("Unknown"), 1, 0}});
  sum.SetUpAttributesChange({ada, bo, TestId("Unknown")});
  EXPECT_EQ(sum.GetAttributesChange().Force(), ScaleBias(1.375f, 0));
  EXPECT_FALSE(sum.SpecialCardCd());
  // An empty set replaces the former sum instead of adding to it.
  sum.SetUpAttributesChange({});
  EXPECT_EQ(sum.GetAttributesChange(), TankAttributesChange::One);
}

TEST_F(Commanders, EachTankOfAGarageShowsWhatItsOwnCommandersBring) {
  const UniqueId tank = TestId("Manned"), other = TestId("Empty");
  player.SetUserCommanders({{ada, 1, 0}});
  sum.SetUpAttributesChange({ada});
  EXPECT_EQ(sum.ChangeOfTank(other), sum.GetAttributesChange()) << "a battle knows one tank only";
  sum.SetPosts({{tank, {ada}}});
  // Once posts are set, they alone decide: the manned tank keeps its bonus even when no commander
  // is in use, and the empty one gets none even when Ada is.
  for (const auto& inUse : {std::vector{ada}, {}}) {
    sum.SetUpAttributesChange(inUse);
    EXPECT_NE(sum.ChangeOfTank(tank), TankAttributesChange::One);
    EXPECT_EQ(sum.ChangeOfTank(other), TankAttributesChange::One);
  }
}

TEST_F(Commanders, OnePlayersCoolDownLeavesTheDefinitionAlone) {
  player.SetUserCommanders({{ada, 2, 0}});
  sum.SetUpAttributesChange({ada});
  EXPECT_EQ(sum.SpecialCardCd().value().value, ScaleBias(0.5f, 0));
  // The player's value is 0.5 while the shared definition still says One, so the skill must not be
  // written into the definition.
  EXPECT_EQ(Get<CommanderData>("Ada")->SpecailCardCd().value, ScaleBias::One);
  EXPECT_TRUE(sum.SingleUnlock4thSlot());
}

TEST_F(Commanders, AFourthCardAboveTheTroopsTierNeedsTheSkill) {
  struct Case {
    UniqueId equipped;
    const char* card;
    bool stays;
  };
  player.SetUserCommanders({{ada, 2, 0}, {bo, 1, 0}});
  // Bo loses the whole deck over Strike but keeps it with Mine, so both the card and the commander
  // matter.
  for (const Case c : {Case{ada, "Strike", true}, {bo, "Strike", false}, {bo, "Mine", true}}) {
    host->equippedCommanders = {c.equipped};
    player.SetBattleDeck({nullptr, nullptr, nullptr, Get<PowerUpCardData>(c.card)});
    sum.CheckUnlock4thSlot();
    EXPECT_EQ(player.HasBattleDeck(), c.stays) << c.card;
  }
}

TEST_F(Commanders, AnOrderIsFoundByItsVeryLevel) {
  const auto commander = Get<CommanderData>("Ada")->CreateCommanderItem();
  const auto ordered = commander->GetBuyableLevelUpgrade(2, 0);
  const auto order = MakeTask<StoreOrder>(ordered, Currency::Token);
  // This order for the same commander goes in first, so a lookup by commander alone would return
  // the wrong one.
  player.Orders().Add(MakeTask<StoreOrder>(commander->GetBuyableStarUpgrade(2), Currency::Token));
  player.Orders().Add(order);
  EXPECT_EQ(Utils::GetOrder(ordered->LevelData()), order);
  EXPECT_FALSE(Utils::GetOrder(commander->GetBuyableLevelUpgrade(1, 0)->LevelData()));
}

TEST_F(Commanders, OnlyAFragmentHasAFragmentType) {
  EXPECT_EQ(Utils::GetCommanderFragmentType(TestId("AdaPiece")),
            FragmentType::CommanderAaronFragment);
  EXPECT_EQ(Utils::GetCommanderFragmentType(ada), FragmentType::Null);
  EXPECT_EQ(Utils::GetCommanderFragmentType({}), FragmentType::Null);
}

}  // namespace
