/*
 * Checks the rules for changing a player's card: nickname, rank, level, league, equipped tank and
 * decals. Setters are called with good and bad values, after which both the stored value and the
 * events heard are compared, since a refused change may be silent or still announced. The final
 * case signs a player in with the shipped catalogue instead of test definitions.
 */
#include "data/activity/activity.h"
#include "data/catalogue_loader.h"
#include "data/chests/user_chest_slots.h"
#include "data/customs/tank_customs_data.h"
#include "data/tanks/tank_item.h"
#include "support/profile/profile_test.h"

namespace {

using Card = ProfileTest;

TEST_F(Card, ANicknameIsCutBetweenCharactersAndUsesUpAChange) {
  Listen(player.AvaiableNicknameChanged, "changes");
  Listen(player.NicknameChanged, "name");
  // Without its outer blanks this is the name the player already has, so no event is sent and no
  // change used up.
  player.SetNickname("  Tester ");
  EXPECT_EQ(Heard(), Lines{});

  std::string name;
  // Each letter takes two bytes in UTF-8, 62 in total, so a cut by bytes could split one. The name
  // kept ends with the last letter, without a trailing blank.
  for (int i = 0; i < 31; ++i) name += "ж";
  player.SetNickname(name + " and more");
  EXPECT_EQ(player.Nickname(), name);
  EXPECT_EQ(player.AvaiableNicknameChanges(), 0);
  EXPECT_EQ(Heard(), (Lines{"changes", "name"}));
}

TEST_F(Card, RankAndLevelNeverGoDown) {
  User::Profile card(TestId("other"));
  card.SetRank(Get<RankData>("Recruit3"));
  card.SetPlayerLevel(Get<PlayerLevelData>("Level3"));
  // Null, a rank made without content and a lower level follow each other here, and none of them
  // replaces what is set.
  card.SetRank(nullptr);
  card.SetRank(MakeDefinition<RankData>());
  card.SetPlayerLevel(Get<PlayerLevelData>("Level2"));
  EXPECT_EQ(card.NextRank(), Get<RankData>("Corporal"));
  EXPECT_EQ(card.Level(), 3);
  EXPECT_FALSE(card.NextLevel());
}

TEST_F(Card, TheWeekComesFromTheSubLeague) {
  // The week is the number after the underscore; without an underscore or a number there it is -1.
  for (const auto& [key, week] :
       {std::pair{"gold:2026_7", 7}, {"", -1}, {"gold:2026", -1}, {"a:b_c", -1}}) {
    player.SetSubLeague(key);
    EXPECT_EQ(player.CurrentLeagueWeek(), week) << key;
  }
}

TEST_F(Card, OnlyAFilledSlotCanBeChosen) {
  const auto troop = player.EquippedTanks();
  Listen(player.EquippedTankChanged, "tank");
  // The call returns the tank equipped afterwards. Slot 0 is already chosen and the others hold no
  // tank, so the first tank comes back and no event is sent.
  for (const int slot : {-1, 0, 2, 3}) EXPECT_EQ(player.ChangeEquippedTankByIndex(slot), troop[0]);
  EXPECT_EQ(Heard(), Lines{});
  EXPECT_EQ(player.ChangeEquippedTankByIndex(1), troop[1]);
  EXPECT_EQ(Heard(), Lines{"tank"});

  // Heavy is equipped without joining the troop, so the troop stays the same and the index becomes
  // -1.
  player.SetCustomEquippedTank(Get<TankData>("Heavy")->CreateItem());
  player.UpdateEquippedTanks();
  EXPECT_EQ(player.EquippedTanks(), troop);
  EXPECT_EQ(player.EquippedTankIndex(), -1);
  // A tank outside the troop can still be dressed.
  player.SetEquippedDecal(Get<TankDecalData>("Star")->CreateDecalItem());
  EXPECT_TRUE(player.EquippedDecal());
}

TEST_F(Card, GearForAnotherTierIsRefusedAndStillAnnounced) {
  const auto decal = Get<TankDecalData>("Star")->CreateDecalItem();
  decal->SetRequiredTier(3);
  Listen(player.DecalChanged, "decal");
  player.SetEquippedDecal(decal);
  EXPECT_FALSE(player.EquippedDecal());
  EXPECT_EQ(Heard(), Lines{"decal"});

  // The decal asks for tier 3, so it is accepted once the tank of that tier is equipped. It lands
  // in the second place of the list, and null empties that place again.
  player.TryChangeEquippedTankByTier(3);
  player.SetEquippedDecal(decal);
  EXPECT_EQ(player.EquippedDecals()[1], decal);
  player.SetEquippedDecal(nullptr);
  EXPECT_FALSE(player.EquippedDecals()[1]);
}

TEST_F(Card, TheTextFormKeepsThePrivateIdToItself) {
  // Format P leaves the private id out, and an unknown format throws instead of falling back to a
  // default.
  EXPECT_FALSE(player.ToString("P").contains(player.Id().ToString()));
  EXPECT_TRUE(player.ToString().contains(player.PublicId().ToString()));
  EXPECT_THROW((void)player.ToString("X"), FormatError);
}

using ShippedGame = WorldTest;

TEST_F(ShippedGame, MakesAPlayerWhoCanFightAndWinAChest) {
  // The sign-in below needs these definitions, so a failure has to end the test here.
  ASSERT_TRUE(InstallShippedCatalogue());
  const auto player = SignInTestPlayer();
  player->Update();
  EXPECT_EQ(player->EquippedTankCount(), 2);
  EXPECT_GT(player->Energy(), 0);
  EXPECT_TRUE(player->RewardBattleChest().Succeeded());
  EXPECT_FALSE(User::Activity::Current().NoviceIds().empty());
}

}  // namespace
